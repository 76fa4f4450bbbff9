/*
 * Gives the purchases table its rows and its totals by currency. Both start from the day's
 * filtered purchases, but only the rows go through `shown`, so the totals don't depend on where
 * the table stops.
 */
import { Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { PaymentChipComponent } from '../../../ui/payment-chip/payment-chip.component';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { effectivePaymentStatus } from '../../purchasing/purchase-state';
import type { CashBookDay } from './cash-book-day';
import { formatDateTime } from './day-dates';
import { DayPartComponent } from './day-part.component';
import { documentTotals } from './day-totals';
import { DayTotalsComponent } from './day-totals.component';
import { isReturn } from './reversal-pairs';

/** The day's purchases and what went back to suppliers. */
@Component({
  selector: 'app-day-purchases',
  imports: [
    AmountComponent,
    DayPartComponent,
    DayTotalsComponent,
    MoneyInPipe,
    PaymentChipComponent,
  ],
  templateUrl: './day-purchases.component.html',
  styleUrl: './day-table.css',
})
export class DayPurchasesComponent {
  readonly day = input.required<CashBookDay>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  protected readonly rows = computed(() => this.day().shown(this.day().filteredPurchases()));
  /**
   * The second list is there to find reversals that the filtered one lacks. A purchase of 100,
   * cancelled and undone by a reversal of 100, comes to 0 and is left out; without that list it
   * would still count as 100.
   */
  protected readonly purchasesTotals = computed(() =>
    documentTotals(
      this.day().filteredPurchases(),
      this.day().purchases.rows(),
      'originalPurchaseId',
      this.money.getBaseCurrency(),
    ),
  );

  /**
   * A template reaches only members of its class, so imported functions need a field here.
   */
  protected readonly isReturn = isReturn;
  protected readonly formatDateTime = formatDateTime;
  protected readonly purchasePaymentStatus = effectivePaymentStatus;
}
