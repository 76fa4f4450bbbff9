/*
 * Backs the payment part of the sale screen: discount choice, rounding hint and the foldable
 * payment section. The sale's state lives in the `payment` object of the injected SaleScreen; this
 * class adds display values and scrolling. Signals read there flow into a computed hint, while an
 * effect after rendering brings alerts into view. Unfolding goes through `payment` first, and the
 * scroll follows once the section has grown.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  viewChild,
} from '@angular/core';
import { HandCoins, User } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { DiscountType } from '../../../../core/records/values';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { ClientPickerComponent } from '../../client-picker/client-picker.component';
import { roundingHint } from '../../rounding-hint';
import { SaleScreen } from '../sale-screen';

/** By then the section stands in its full height. */
const UNFOLDED_MS = 260;

/** Discount, the total that is charged, and what of it is paid now. */
@Component({
  selector: 'app-payment-block',
  imports: [
    AmountComponent,
    ClientPickerComponent,
    FocusSoonDirective,
    IconDirective,
    NumberDirective,
  ],
  templateUrl: './payment-block.component.html',
  styleUrl: './payment-block.component.css',
})
export class PaymentBlockComponent {
  protected readonly icons = { handCoins: HandCoins, user: User };

  protected readonly sale = inject(SaleScreen);
  /**
   * Taken from `sale` while the fields are initialised, so it has to stay below that field.
   */
  protected readonly payment = this.sale.payment;
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);

  protected readonly discountTypes: readonly DiscountType[] = ['NONE', 'PERCENTAGE', 'FIXED'];

  protected readonly roundingHint = computed(() => {
    const rounding = {
      difference: this.payment.roundingDeltaDisplay(),
      total: this.payment.computedTotalDisplay(),
      currency: this.currency.getModeValue(),
    };
    // Without `this`, the name means the imported function, not the field being defined here.
    return roundingHint(rounding, this.texts, this.currency);
  });

  private readonly paid = viewChild.required<ElementRef<HTMLElement>>('paid');

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    // On a phone, what keeps the sale from going on would lie under the foot.
    afterRenderEffect(() => {
      // The results of these two reads are dropped on purpose: reading them makes the effect run
      // again when either changes. Without them it would track nothing and would not follow an
      // alert that appears later.
      this.payment.saleDebtValidationError();
      this.payment.roundingWithinCap();
      // With no alert on show the query gives null and nothing scrolls. The second `?.` covers a
      // DOM that lacks scrollIntoView, as some test environments do.
      host.querySelector('[role="alert"]')?.scrollIntoView?.({ block: 'nearest' });
    });
  }

  protected togglePayment(): void {
    this.payment.toggleDebtSection();
    // Read after the toggle, so this is the new state: a section that was just closed ends here
    // without scrolling.
    if (!this.payment.debtSectionOpen()) return;
    const { nativeElement } = this.paid();
    // Scrolling at once would measure a section that is still unfolding, and 'nearest' would stop
    // short of its lower edge.
    setTimeout(
      () => nativeElement.scrollIntoView?.({ block: 'nearest', behavior: 'smooth' }),
      UNFOLDED_MS,
    );
  }

  protected discountText(type: DiscountType): string {
    if (type === 'NONE') return this.texts.instant('discountNone');
    return type === 'PERCENTAGE' ? '%' : this.currency.getModeValue();
  }
}
