import { Component, inject, signal } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { PaymentBlockComponent } from '../payment-block/payment-block.component';
import { Sale } from '../sale';
import type { SaleSummaryLine } from '../sale-summary';

/** Last look at the sale: prices, discount, payment, note. */
@Component({
  selector: 'app-confirm-sale-dialog',
  imports: [
    AmountComponent,
    BannerComponent,
    DialogComponent,
    NumberDirective,
    PaymentBlockComponent,
  ],
  templateUrl: './confirm-sale-dialog.component.html',
  styleUrl: './confirm-sale-dialog.component.css',
})
export class ConfirmSaleDialogComponent {
  protected readonly sale = inject(Sale);
  protected readonly checkout = this.sale.checkout;
  protected readonly payment = this.sale.payment;
  protected readonly texts = inject(TranslationService);

  /** A price that is being typed; it counts once its field is left. */
  private readonly typed = signal<{ lineId: number; price: number | null } | null>(null);

  protected priceOf({ lineId, displayUnitPrice }: SaleSummaryLine): number | null {
    const typed = this.typed();
    return typed?.lineId === lineId ? typed.price : displayUnitPrice;
  }

  protected typePrice({ lineId }: SaleSummaryLine, price: number | null): void {
    this.typed.set({ lineId, price });
  }

  protected commitPrice({ lineId }: SaleSummaryLine): void {
    const typed = this.typed();
    if (typed?.lineId !== lineId) return;
    this.typed.set(null);
    this.checkout.onModalUnitPriceCommit(lineId, typed.price);
  }
}
