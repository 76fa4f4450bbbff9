/*
 * Reads the cash refunds between two days. Both days are required and become the query of a single
 * GET, whose reply goes to the caller unchanged.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { CashRefund } from '../records/cash';
import type { Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** Balances of clients and suppliers that were settled in cash. */
@Service()
export class CashRefundService {
  private readonly api = inject(ApiService);

  findInRange(from: Day, to: Day): Observable<CashRefund[]> {
    return this.api.get(path`/balance-adjustments/cash-refunds${{ from, to }}`);
  }
}
