/*
 * Wraps the payment requests of the server: recording, looking up, unlinking, cancelling and
 * searching. It keeps no list and announces no changes, so a screen that records or cancels a
 * payment has to refresh what it shows itself. The paged search and its summary build their
 * conditions with one shared function, so rows and totals follow the same filter.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Payment, PaymentFilter, PaymentRequest, PaymentSummary } from '../records/accounts';
import type { PagedResult } from '../records/server';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** Money from clients and to suppliers, outside of a sale or purchase. */
@Service()
export class PaymentService {
  private readonly api = inject(ApiService);

  recordPayment(body: PaymentRequest): Observable<Payment> {
    return this.api.post('/payments', body);
  }

  getById(id: number): Observable<Payment> {
    return this.api.get(path`/payments/${id}`);
  }

  getClientPayments(clientId: number): Observable<Payment[]> {
    return this.api.get(path`/payments/client/${clientId}`);
  }

  getSupplierPayments(supplierId: number): Observable<Payment[]> {
    return this.api.get(path`/payments/supplier/${supplierId}`);
  }

  /** In base; what a new sale can be paid with. */
  getAvailableCreditForClient(clientId: number): Observable<number> {
    return this.api.get(path`/payments/client/${clientId}/available-credit`);
  }

  getAvailableCreditForSupplier(supplierId: number): Observable<number> {
    return this.api.get(path`/payments/supplier/${supplierId}/available-credit`);
  }

  getSalePayments(saleId: number): Observable<Payment[]> {
    return this.api.get(path`/payments/sale/${saleId}`);
  }

  getPurchasePayments(purchaseId: number): Observable<Payment[]> {
    return this.api.get(path`/payments/purchase/${purchaseId}`);
  }

  /** Frees a payment from its invoice, which is open again. */
  unlink(id: number): Observable<Payment> {
    // The payment is named by the address alone, so the body is an empty object.
    return this.api.post(path`/payments/${id}/unlink`, {});
  }

  /**
   * The reason travels in the body, and the reply is the payment itself, not an empty answer.
   */
  cancel(id: number, reason: string): Observable<Payment> {
    return this.api.post(path`/payments/${id}/cancel`, { reason });
  }

  /**
   * Page and size are added after the shared conditions, because the summary must not receive
   * them.
   */
  search(filter: PaymentFilter): Observable<PagedResult<Payment>> {
    const { page, size } = filter;
    return this.api.get(path`/payments${{ ...matching(filter), page, size }}`);
  }

  /** Over all matches, whatever the page. */
  searchSummary(filter: Partial<PaymentFilter>): Observable<PaymentSummary> {
    return this.api.get(path`/payments/summary${matching(filter)}`);
  }
}

/**
 * Copies the eight conditions by name instead of passing the filter on. A filter with page 3 and
 * type set thus gives the summary the type but no page. A new condition in PaymentFilter has no
 * effect on either request until it is added here.
 */
function matching(filter: Partial<PaymentFilter>) {
  const { from, to, clientId, supplierId, type, status, category, search } = filter;
  return { from, to, clientId, supplierId, type, status, category, search };
}
