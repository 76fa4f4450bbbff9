import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { ItemLedger } from '../records/stock';
import type { Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

@Service()
export class LedgerService {
  private readonly api = inject(ApiService);

  /** The stock card of one product; both days belong to it. */
  getItemLedger(productId: number, startDate: Day, endDate: Day): Observable<ItemLedger> {
    return this.api.get(path`/reports/item-ledger${{ productId, startDate, endDate }}`);
  }
}
