import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  DepreciationRun,
  Disposal,
  FixedAsset,
  FixedAssetDetail,
  FixedAssetImportResult,
  FixedAssetRequest,
} from '../records/fixed-assets';
import type { Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { Changes } from './changes';
import { fileForm, path } from './request';

/** What the shop keeps and uses for years, and what that is still worth. */
@Service()
export class FixedAssetService {
  private readonly api = inject(ApiService);

  private readonly changes = new Changes();
  /** This device has added, charged or disposed of assets. */
  readonly changes$ = this.changes.changes$;

  getAll(): Observable<FixedAsset[]> {
    return this.api.get('/fixed-assets');
  }

  create(request: FixedAssetRequest): Observable<unknown> {
    return this.changes.tell(this.api.post('/fixed-assets', request));
  }

  getById(id: number): Observable<FixedAssetDetail> {
    return this.api.get(path`/fixed-assets/${id}`);
  }

  /** Charges every month that has ended by a day and was not charged yet. */
  runDepreciation(asOf: Day): Observable<DepreciationRun> {
    return this.changes.tell(this.api.post(path`/fixed-assets/run-depreciation${{ asOf }}`, {}));
  }

  dispose(id: number, disposal: Disposal): Observable<unknown> {
    return this.changes.tell(this.api.post(path`/fixed-assets/${id}/dispose`, disposal));
  }

  exportExcel(): Observable<Blob> {
    return this.api.getBlob('/fixed-assets/export-excel');
  }

  importExcel(file: File): Observable<FixedAssetImportResult> {
    return this.api.postFormData('/fixed-assets/import-excel', fileForm(file));
  }
}
