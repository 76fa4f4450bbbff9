/*
 * Wraps the purchase requests of the server, from recording to cancelling and returning goods. A
 * purchase that is created or edited takes one more step: once the server has answered, it is
 * published to whoever listens, and the caller gets the same purchase. Cancelling and returning
 * bring no purchase back and are not published.
 */
import { inject, Service } from '@angular/core';
import { type Observable, Subject, tap } from 'rxjs';

import type {
  Purchase,
  PurchaseCancelRequest,
  PurchaseRequest,
  PurchaseReturnRequest,
  ReturnablePurchaseItem,
} from '../records/purchases';
import type { PagedResult, Revised } from '../records/server';
import type { CurrencyCode, Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** Purchases and returns to suppliers. */
@Service()
export class PurchaseService {
  private readonly api = inject(ApiService);

  /**
   * A plain Subject keeps nothing: a page that subscribes later does not get earlier purchases and
   * has to load them.
   */
  private readonly recorded = new Subject<Purchase>();
  /** Every purchase that is recorded or corrected on this device, also when its answer comes late. */
  readonly recorded$ = this.recorded.asObservable();

  /** With `includeCancelReversals` also the money back from cancelled purchases, as the cash book needs it. */
  getAll(
    page = 0,
    size = 20,
    supplierId?: number | null,
    startDate?: Day | null,
    endDate?: Day | null,
    includeCancelReversals = false,
  ): Observable<PagedResult<Purchase>> {
    // A supplier id of 0 counts as no supplier and becomes null, like a missing one. The flag is
    // sent as true or as null, so the value false does not reach the query.
    const query = {
      page,
      size,
      supplierId: supplierId || null,
      startDate,
      endDate,
      includeCancelReversals: includeCancelReversals || null,
    };
    return this.api.get(path`/purchases${query}`);
  }

  getById(id: number): Observable<Purchase> {
    return this.api.get(path`/purchases/${id}`);
  }

  getUnpaidForSupplier(supplierId: number): Observable<Purchase[]> {
    return this.api.get(path`/purchases/unpaid${{ supplierId }}`);
  }

  /** In the display currency given, else in base. */
  getTotalAmount(
    supplierId?: number | null,
    displayCurrency?: CurrencyCode | null,
    todaysRate?: number | null,
  ): Observable<number> {
    // Here too a supplier id of 0 asks for the total of all suppliers.
    const query = { supplierId: supplierId || null, displayCurrency, todaysRate };
    return this.api.get(path`/purchases/total-amount${query}`);
  }

  create(body: PurchaseRequest): Observable<Purchase> {
    return this.tell(this.api.post('/purchases', body));
  }

  edit(id: number, body: PurchaseRequest & Revised): Observable<Purchase> {
    return this.tell(this.api.put(path`/purchases/${id}`, body));
  }

  /** Books the reversal today, or on the purchase's own day. */
  cancel({ id, revision }: Purchase, backdateToOriginal = false): Observable<void> {
    // Spreading false adds nothing, so an ordinary cancellation sends the revision alone, and the
    // flag appears in the body only when it is true.
    const body: PurchaseCancelRequest & Revised = {
      revision,
      ...(backdateToOriginal && { backdateToOriginal }),
    };
    return this.api.post(path`/purchases/${id}/cancel`, body);
  }

  getReturnableItems(id: number): Observable<ReturnablePurchaseItem[]> {
    return this.api.get(path`/purchases/${id}/returnable-items`);
  }

  /**
   * The body names what goes back and carries the purchase's revision.
   */
  returnItems(id: number, body: PurchaseReturnRequest & Revised): Observable<void> {
    return this.api.post(path`/purchases/${id}/return`, body);
  }

  /**
   * Publishes from within the caller's own stream, so the notice goes out just before the caller
   * receives the purchase. A failure reaches only the caller; unlike ExpenseService, nothing is
   * published for it.
   */
  private tell(request: Observable<Purchase>): Observable<Purchase> {
    return request.pipe(tap((purchase) => this.recorded.next(purchase)));
  }
}
