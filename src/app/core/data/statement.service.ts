/*
 * Fetches the detailed statement of one client or one supplier, with the same choices for both;
 * only the address and the name of the id field differ.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { DetailedStatement } from '../records/accounts';
import type { Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

/**
 * Account statements over a range of days, both included. `includeCancelled` also gives cancelled
 * invoices, `fullItems` every line of every document.
 */
@Service()
export class StatementService {
  private readonly api = inject(ApiService);

  getClientStatementDetailed(
    clientId: number,
    startDate: Day,
    endDate: Day,
    includeCancelled = false,
    fullItems = false,
  ): Observable<DetailedStatement> {
    // Both switches are sent even when false, because `path` drops only null, undefined and empty
    // text: by default the query ends in `&includeCancelled=false&fullItems=false`. The supplier's
    // statement below works the same way.
    const query = { clientId, startDate, endDate, includeCancelled, fullItems };
    return this.api.get(path`/reports/client-statement/detailed${query}`);
  }

  getSupplierStatementDetailed(
    supplierId: number,
    startDate: Day,
    endDate: Day,
    includeCancelled = false,
    fullItems = false,
  ): Observable<DetailedStatement> {
    const query = { supplierId, startDate, endDate, includeCancelled, fullItems };
    return this.api.get(path`/reports/supplier-statement/detailed${query}`);
  }
}
