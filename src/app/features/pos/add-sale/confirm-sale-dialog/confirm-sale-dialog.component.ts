/*
 * Shows the summary that the checkout has made of the sale, and lets unit prices be changed in it.
 * Long sales are drawn in portions that grow as the list is scrolled. A price being typed stays in
 * this component, shown in place of the summary's, and reaches the checkout only when it is
 * committed.
 */
import { Component, computed, inject, signal } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { SeenDirective } from '../../../../ui/layer/seen.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { PaymentBlockComponent } from '../payment-block/payment-block.component';
import { SaleScreen } from '../sale-screen';
import type { SaleSummaryLine } from '../sale-summary';

/** Rows drawn at first, and more each time the list is scrolled to their end. */
const ROWS_AT_ONCE = 30;

/** Last look at the sale: prices, discount, payment, note. */
@Component({
  selector: 'app-confirm-sale-dialog',
  imports: [
    AmountComponent,
    BannerComponent,
    DialogComponent,
    NumberDirective,
    PaymentBlockComponent,
    SeenDirective,
  ],
  templateUrl: './confirm-sale-dialog.component.html',
  styleUrl: './confirm-sale-dialog.component.css',
})
export class ConfirmSaleDialogComponent {
  protected readonly sale = inject(SaleScreen);
  protected readonly checkout = this.sale.checkout;
  protected readonly payment = this.sale.payment;
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);

  private readonly scrolledTo = signal(ROWS_AT_ONCE);
  /**
   * Follows the summary as well as the scrolling: a changed sale is cut anew at the count reached
   * so far.
   */
  protected readonly drawn = computed(() =>
    this.checkout.saleSummary().items.slice(0, this.scrolledTo()),
  );

  /** A price that is being typed; it counts once its field is left. */
  private readonly typed = signal<{ lineId: number; price: number | null } | null>(null);

  /**
   * 30 rows become 60, then 90. The count may pass the number of items, since slice ends at the
   * last one.
   */
  protected drawMore(): void {
    this.scrolledTo.update((count) => count + ROWS_AT_ONCE);
  }

  protected priceOf({ lineId, displayUnitPrice }: SaleSummaryLine): number | null {
    const typed = this.typed();
    // An emptied field has a typed price of null, which must be shown as it is and not fall back
    // to the summary's price.
    return typed?.lineId === lineId ? typed.price : displayUnitPrice;
  }

  protected typePrice({ lineId }: SaleSummaryLine, price: number | null): void {
    this.typed.set({ lineId, price });
  }

  protected commitPrice({ lineId }: SaleSummaryLine): void {
    const typed = this.typed();
    // A field that was left without typing has nothing to commit, and the checkout hears nothing
    // of it.
    if (typed?.lineId !== lineId) return;
    // From here on priceOf reads the summary again, so the field shows what the checkout has made
    // of the price.
    this.typed.set(null);
    this.checkout.onModalUnitPriceCommit(lineId, typed.price);
  }
}
