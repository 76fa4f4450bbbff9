/*
 * Lists the payments of a sale: the amount taken at the till, read from the sale itself, followed
 * by the later ones fetched from the payment service. The `sale` input drives a stream that
 * fetches again whenever it changes, and `entries` joins both sources into one shape. The template
 * tells three cases apart: null shows a spinner, an empty list a note, anything else the rows.
 */
import { Component, computed, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { catchError, of, startWith, switchMap } from 'rxjs';

import { PaymentService } from '../../../core/data/payment.service';
import { dateText } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Sale } from '../../../core/records/sales';
import type { CurrencyCode, DateTime } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';

/**
 * The common shape of a till payment and a later one, so that the template need not know which it
 * shows.
 */
interface SalePaymentEntry {
  label: string;
  date: DateTime;
  /** In `currencyMode`. */
  amount: number;
  currencyMode: CurrencyCode | null;
}

/** What was paid for a sale, at the till and later. */
@Component({
  selector: 'app-sale-payments',
  imports: [AmountComponent, MoneyInPipe],
  template: `
    <h3>{{ texts.instant('paymentHistory') }}</h3>
    @if (entries(); as entries) {
      <ul>
        @for (entry of entries; track $index) {
          <li>
            <span>{{ entry.label }}</span>
            <b><app-amount [text]="entry.amount | moneyIn: entry.currencyMode" /></b>
            <small class="n">{{ dateText(entry.date, 'medium') }}</small>
          </li>
        } @empty {
          <li class="muted">{{ texts.instant('noPayments') }}</li>
        }
      </ul>
    } @else {
      <span class="spin"></span>
    }
  `,
  styles: `
    :host {
      flex: 0 0 240px;
      overflow-y: auto;
    }
    ul {
      list-style: none;
    }
    li {
      display: grid;
      grid-template-columns: 1fr auto;
      padding-block: var(--s2);
      border-block-end: 1px solid var(--border-color-soft);
    }
    small {
      justify-self: start;
      color: var(--text-3);
    }
    .spin {
      display: block;
      margin: var(--s3);
    }
    @media (max-width: 700px) {
      :host {
        flex: 0 1 auto;
        max-block-size: 30dvh;
      }
    }
  `,
  host: { tabindex: '0' },
})
export class SalePaymentsComponent {
  readonly sale = input.required<Sale>();

  protected readonly texts = inject(TranslationService);
  protected readonly dateText = dateText;
  /**
   * Called by `later` for each sale the input gives, where `switchMap` drops the reply for the
   * sale before. The `catchError` sits on the inner call: a failure counts as no payments and
   * leaves the outer stream alive for the next sale.
   */
  private readonly payments = inject(PaymentService);
  /** Null while they are being fetched. */
  private readonly later = toSignal(
    toObservable(this.sale).pipe(
      switchMap(({ id }) =>
        this.payments.getSalePayments(id).pipe(
          catchError(() => of([])),
          startWith(null),
        ),
      ),
    ),
    { initialValue: null },
  );

  /**
   * Null as long as `later` is null, including after a change of sale, when `startWith` puts it
   * back. The till payment thus waits for the others and the list appears in one piece.
   */
  protected readonly entries = computed<SalePaymentEntry[] | null>(() => {
    const { paidAmountDisplay, saleDate, currencyMode } = this.sale();
    const atSale: SalePaymentEntry = {
      label: this.texts.instant('paymentHistoryAtSale'),
      date: saleDate,
      amount: paidAmountDisplay,
      currencyMode,
    };
    // The optional call passes the null on. A payment with receipt number 17 is labelled `#17`,
    // and one without gets the general word for a settlement.
    const later = this.later()?.map((payment): SalePaymentEntry => ({
      label: payment.receiptNumber
        ? `#${payment.receiptNumber}`
        : this.texts.instant('paymentHistorySettlement'),
      date: payment.paymentDate,
      amount: payment.totalAmount,
      currencyMode: payment.currencyMode,
    }));
    // Nothing paid at the till gives no row, so a sale without any payment ends as an empty list
    // and not as a row of 0.
    return later ? [...(paidAmountDisplay > 0 ? [atSale] : []), ...later] : null;
  });
}
