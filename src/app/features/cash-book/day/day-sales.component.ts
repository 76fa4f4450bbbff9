/*
 * Gives the sales table its rows, its totals by currency and the hint for sales entered under
 * another day. Rows and totals both start from the filtered sales, but the totals also look into
 * the unfiltered ones for reversals.
 */
import { Component, computed, inject, input } from '@angular/core';

import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { effectivePaymentStatus } from '../../../core/money/payment-status';
import type { Sale } from '../../../core/records/sales';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { PaymentChipComponent } from '../../../ui/payment-chip/payment-chip.component';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import type { CashBookDay } from './cash-book-day';
import { formatDateTime } from './day-dates';
import { DayPartComponent } from './day-part.component';
import { documentTotals } from './day-totals';
import { DayTotalsComponent } from './day-totals.component';
import { isReturn } from './reversal-pairs';

/** The day's sales and returns. */
@Component({
  selector: 'app-day-sales',
  imports: [
    AmountComponent,
    DayPartComponent,
    DayTotalsComponent,
    MoneyInPipe,
    PaymentChipComponent,
  ],
  templateUrl: './day-sales.component.html',
  styleUrl: './day-table.css',
})
export class DaySalesComponent {
  readonly day = input.required<CashBookDay>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  protected readonly rows = computed(() => this.day().shown(this.day().filteredSales()));
  /**
   * A sale of 100 whose cancelling return of 70 is among the day's rows counts as 30, the part
   * that an earlier return of 30 then takes off by itself.
   */
  protected readonly salesTotals = computed(() =>
    documentTotals(
      this.day().filteredSales(),
      this.day().sales.rows(),
      'originalSaleId',
      this.money.getBaseCurrency(),
    ),
  );

  protected readonly isReturn = isReturn;
  protected readonly formatDateTime = formatDateTime;
  protected readonly effectiveSalePaymentStatus = effectivePaymentStatus;

  /**
   * The first ten characters are compared as text, so the time of day plays no part: entered on
   * the 5th for the 4th is backdated. If either date is missing, the sale is not marked.
   */
  protected isBackdated({ createdAt, saleDate }: Sale): boolean {
    return !!createdAt && !!saleDate && createdAt.slice(0, 10) !== saleDate.slice(0, 10);
  }

  /**
   * The hint names the moment of entry, not the date of the sale.
   */
  protected backdatedHint({ createdAt }: Sale): string {
    const entered = formatDateTime(createdAt);
    return fillText(this.texts.instant('cashBookBackdatedTooltip'), { entered });
  }
}
