/*
 * Keeps the state of the correction dialog: the sale it shows, the text of a refusal and whether a
 * request is under way. `open` and `close` set that state and tell the `DialogBooking` made for
 * the page; `save` hands the booking a request, with callbacks that close the dialog on success or
 * fill `error` on refusal. A refused sale stays set, so the dialog remains. The fields use
 * `inject`, so an instance must be made in an injection context.
 */
import { inject, type Signal, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Sale, SaleEditRequest } from '../../../core/records/sales';
import type { Revised } from '../../../core/records/server';
import { SaleService } from '../../../core/sales/sale.service';
import { DialogBooking, type ListPage } from '../../documents/dialog-booking';
import { saleEditRefusal } from './sale-edit-refusal';

/** Corrects a listed sale. Belongs to the page, which shows the dialog while there is a `sale`. */
export class SaleEditing {
  private readonly sales = inject(SaleService);
  private readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  readonly sale = signal<Sale | null>(null);
  readonly error = signal('');
  private readonly booking: DialogBooking;
  readonly busy: Signal<boolean>;

  constructor(page: ListPage) {
    this.booking = new DialogBooking(page);
    this.busy = this.booking.busy;
  }

  open(sale: Sale): void {
    this.booking.open();
    // Cleared before the sale is set, so that a refusal of the previous sale is not shown with
    // this one.
    this.error.set('');
    this.sale.set(sale);
  }

  close(): void {
    this.booking.close();
    this.sale.set(null);
  }

  /** The sale as the server has it now. */
  present(id: number): Observable<Sale> {
    return this.sales.getById(id);
  }

  edit(id: number, request: SaleEditRequest & Revised): Observable<unknown> {
    return this.sales.edit(id, request);
  }

  save(request: Observable<unknown>): void {
    // A second save during a running one is dropped, and its request is never handed to the
    // booking.
    if (this.busy()) return;
    this.error.set('');
    this.booking.send(request, {
      failure: (error) => saleEditRefusal(error, this.texts, this.money),
      saved: () => this.close(),
      refused: (text) => this.error.set(text),
    });
  }
}
