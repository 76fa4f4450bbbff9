/*
 * Records consignment lots, changes their terms and settles them with the server. Requests that
 * write run through one Changes instance, which announces them on `changes$`; reads go straight to
 * ApiService and announce nothing. A page can therefore load its lots again whenever `changes$`
 * emits, without causing another announcement.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  ConsignmentLot,
  ConsignmentLotRequest,
  ConsignmentSettlement,
  ConsignmentSettlementRequest,
  ConsignmentTerms,
} from '../records/consignment';
import type { Revised } from '../records/server';
import { ApiService } from '../server/api.service';
import { Changes } from './changes';
import { path } from './request';

/** Goods that suppliers leave in the shop to be sold on commission. */
@Service()
export class ConsignmentService {
  private readonly api = inject(ApiService);

  /**
   * An instance of its own keeps writes told by other services out of this stream, though those of
   * LostEntries are merged in. It has to be built in a field initializer, where inject works, and
   * before `changes$` reads it.
   */
  private readonly changes = new Changes();
  /** A lot was recorded, changed or settled on this device, also when the answer comes late. */
  readonly changes$ = this.changes.changes$;

  createLot(request: ConsignmentLotRequest): Observable<unknown> {
    return this.changes.tell(this.api.post('/consignment/lots', request));
  }

  updateLot(id: number, body: ConsignmentTerms & Revised): Observable<unknown> {
    return this.changes.tell(this.api.put(path`/consignment/lots/${id}`, body));
  }

  getLots(supplierId?: number | null): Observable<ConsignmentLot[]> {
    return this.api.get(path`/consignment/lots${{ supplierId }}`);
  }

  getLot(id: number): Observable<ConsignmentLot> {
    return this.api.get(path`/consignment/lots/${id}`);
  }

  previewSettlement(id: number): Observable<ConsignmentSettlement> {
    return this.api.get(path`/consignment/lots/${id}/settlement/preview`);
  }

  finalizeSettlement(id: number, request: ConsignmentSettlementRequest): Observable<unknown> {
    // A refusal is announced too, since the lot on the page may be outdated, and the failure still
    // reaches the caller.
    return this.changes.tell(
      this.api.post(path`/consignment/lots/${id}/settlement/finalize`, request),
    );
  }
}
