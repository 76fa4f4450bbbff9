import { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, inject, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, defer, from, fromEvent, map, type Observable, switchMap, tap } from 'rxjs';

import { path } from '../data/request';
import { TranslationService } from '../i18n/translation.service';
import type {
  ProvisionalSale,
  ReturnableSaleItem,
  Sale,
  SaleCancelRequest,
  SaleEditRequest,
  SaleRequest,
  SaleReturnRequest,
} from '../records/sales';
import type { ApiError, PagedResult, Revised } from '../records/server';
import type { Day, PaymentStatus } from '../records/values';
import { askBeforeLeaving } from '../run/ask-before-leaving';
import { ApiService } from '../server/api.service';
import { ConnectionStatusService } from '../server/connection-status.service';
import { EntryKeys } from '../server/entry-keys';
import type { SentEntry } from '../server/lost-entries';
import { isUnanswered } from '../server/patience';
import { InvoiceSettingsService } from '../settings/invoice-settings.service';
import { lastingStorage } from '../storage/lasting-storage';
import { OfflineStorageService } from './offline-storage.service';
import { newSaleId, postSale } from './sale-posting';
import { SyncService } from './sync.service';

/** Makes sales, also while the store server is out of reach, and works with those made. */
@Service()
export class SaleService {
  private readonly api = inject(ApiService);
  private readonly connection = inject(ConnectionStatusService);
  private readonly storage = inject(OfflineStorageService);
  private readonly sync = inject(SyncService);
  private readonly invoiceSettings = inject(InvoiceSettingsService);
  private readonly texts = inject(TranslationService);

  private readonly ids = new EntryKeys(newSaleId);
  /** By cart: a sale that got no answer, and that the device had no room for. It may be booked. */
  private readonly unkept = new Map<string, SentEntry>();
  /** Sales that wait for their reply, by id. */
  private readonly underWay = new Map<string, SaleRequest>();

  constructor() {
    inject(DestroyRef).onDestroy(askBeforeLeaving(() => !this.queueUnderWay()));
    // Phones leave without asking.
    fromEvent(window, 'pagehide')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.queueUnderWay());
  }

  /**
   * Without an answer the sale waits on this device, and what is known of it comes back. Any error
   * means that there is no sale for the till: the cart stays, and can be sent again.
   */
  createSale(request: SaleRequest, cartId = ''): Observable<Sale | ProvisionalSale> {
    // The next customer may buy just the same, and that is another sale.
    const id = this.ids.keyOf(cartId, request);
    const sent = defer(() =>
      this.connection.getCurrentStatus().isOnline
        ? this.post(id, request).pipe(
            catchError((failure: HttpErrorResponse) => {
              this.unkept.delete(cartId);
              if (!isUnanswered(failure)) throw failure;
              this.sync.sendSoon();
              const lost = () => this.unkept.set(cartId, this.lostSale(id, cartId, request));
              return defer(() => this.keepForSure(id, request)).pipe(tap({ error: lost }));
            }),
          )
        : this.keepForSure(id, request),
    );
    const before = this.unkept.get(cartId);
    const isChanged = before && before.key !== id;
    return (isChanged ? this.settle(before).pipe(switchMap(() => sent)) : sent).pipe(
      tap(() => {
        this.unkept.delete(cartId);
        this.ids.forget(cartId, request);
      }),
    );
  }

  /** Sales and returns; both days are included. */
  getSales(
    page = 0,
    size = 10,
    search?: string | null,
    startDate?: Day | null,
    endDate?: Day | null,
    sortBy: 'date' | 'amount' = 'date',
    sortOrder: 'asc' | 'desc' = 'desc',
    clientId?: number | null,
    paymentStatus?: PaymentStatus | null,
    includeCancelReversals = false,
  ): Observable<PagedResult<Sale>> {
    const query = {
      page,
      size,
      search: search?.trim() ? search : null,
      startDate,
      endDate,
      sortBy,
      sortOrder,
      clientId,
      paymentStatus,
      includeCancelReversals: includeCancelReversals || null,
    };
    return this.api.get(path`/sales${query}`);
  }

  getById(id: number): Observable<Sale> {
    return this.api.get(path`/sales/${id}`);
  }

  getReturnableItems(id: number): Observable<ReturnableSaleItem[]> {
    return this.api.get(path`/sales/${id}/returnable-items`);
  }

  cancelSale(id: number, body: SaleCancelRequest & Revised): Observable<unknown> {
    return this.api.post(path`/sales/${id}/cancel`, body);
  }

  returnItems(id: number, body: SaleReturnRequest & Revised): Observable<unknown> {
    return this.api.post(path`/sales/${id}/return`, body);
  }

  edit(id: number, body: SaleEditRequest & Revised): Observable<unknown> {
    return this.api.put(path`/sales/${id}`, body);
  }

  /** The invoice as the server draws it, for devices that cannot print their own to a file. */
  getInvoiceBlob(id: number, language?: 'ar' | 'en'): Observable<Blob> {
    const { phone1, phone2, address, taxNumber } = this.invoiceSettings.get();
    const query = {
      language,
      phone1: phone1?.trim(),
      phone2: phone2?.trim(),
      address: address?.trim(),
      taxNumber: taxNumber?.trim(),
    };
    return this.api.getBlob(path`/sales/${id}/invoice${query}`);
  }

  private lostSale(id: string, cartId: string, request: SaleRequest): SentEntry {
    const settle = () =>
      this.api.settleEntry(id).pipe(
        tap(({ recorded }) => {
          this.unkept.delete(cartId);
          // Its id is spent, also for the same goods.
          if (!recorded) this.ids.forget(cartId, request);
        }),
      );
    return { key: id, path: '/sales', state: 'lost', settle };
  }

  /** Before a changed cart is sold, the store is asked whether it was sold as it stood before. */
  private settle(before: SentEntry): Observable<unknown> {
    return this.api.lost.settle([before]).pipe(
      catchError((failure: HttpErrorResponse) => {
        throw isUnanswered(failure) ? this.notSaved() : failure;
      }),
    );
  }

  private notSaved(): HttpErrorResponse {
    const error: ApiError = { message: this.texts.instant('saleNotSavedOffline') };
    return new HttpErrorResponse({ error });
  }

  private post(id: string, request: SaleRequest): Observable<Sale> {
    this.underWay.set(id, request);
    const replied = () => {
      this.underWay.delete(id);
      if (!this.isQueued(id)) return;
      // The page has stayed, or was shown again.
      this.storage.removePendingSale(id);
      this.sync.updatePendingCount();
    };
    return postSale(this.api, id, request).pipe(tap({ next: replied, error: replied }));
  }

  /**
   * Whoever leaves the page before the reply finds the sale in the queue. False when the device can't
   * keep it.
   */
  private queueUnderWay(): boolean {
    try {
      for (const [id, request] of this.underWay) if (!this.isQueued(id)) this.keep(id, request);
      return true;
    } catch {
      return false;
    }
  }

  private isQueued(id: string): boolean {
    return this.storage.getPendingSales().some((sale) => sale.id === id);
  }

  /** The cashier lets the customer go once this answers. */
  private keepForSure(id: string, request: SaleRequest): Observable<ProvisionalSale> {
    const sale = this.keep(id, request);
    return from(lastingStorage.settled()).pipe(map(() => sale));
  }

  private keep(id: string, request: SaleRequest): ProvisionalSale {
    try {
      this.storage.savePendingSale(request, id);
    } catch {
      throw this.notSaved();
    }
    this.sync.updatePendingCount();
    return {
      id: Number(id.split('_')[1]),
      saleDate: new Date().toISOString(),
      totalAmount: undiscountedTotal(request),
      status: 'ACTIVE',
      type: 'SALE',
    };
  }
}

/** In the base currency. */
function undiscountedTotal({ items }: SaleRequest): number {
  return items.reduce(
    (total, { unitPrice, quantity }) => total + (unitPrice > 0 ? unitPrice * quantity : 0),
    0,
  );
}
