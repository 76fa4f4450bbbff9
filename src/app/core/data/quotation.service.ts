/*
 * Reads and writes quotations through ApiService, each method turning its arguments into one
 * request under `/quotations`. It keeps no state of its own, so a caller that changes a quotation
 * has to use the reply or load again.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Quotation, QuotationRequest, QuotationStatus } from '../records/quotations';
import type { PagedResult } from '../records/server';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** Written price offers. */
@Service()
export class QuotationService {
  private readonly api = inject(ApiService);

  getAll(
    page = 0,
    size = 20,
    status?: QuotationStatus | null,
    search?: string | null,
  ): Observable<PagedResult<Quotation>> {
    // Status and search drop out when null, undefined or empty, while page 0 stays: `getAll()`
    // asks for `/quotations?page=0&size=20`.
    return this.api.get(path`/quotations${{ page, size, status, search }}`);
  }

  getById(id: number): Observable<Quotation> {
    return this.api.get(path`/quotations/${id}`);
  }

  create(request: QuotationRequest): Observable<Quotation> {
    return this.api.post('/quotations', request);
  }

  updateStatus(id: number, status: QuotationStatus): Observable<Quotation> {
    return this.api.put(path`/quotations/${id}/status`, { status });
  }

  delete(id: number): Observable<void> {
    return this.api.delete(path`/quotations/${id}`);
  }
}
