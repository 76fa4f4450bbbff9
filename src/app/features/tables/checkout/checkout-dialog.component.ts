/*
 * Puts a `Checkout` on the screen without keeping any state of the sale itself: stage, amounts and
 * the closing all belong to the object passed in. What is added here is for display, such as the
 * rounding hint and the unit of a discount, and one shortcut: Enter, caught on the whole document,
 * closes the card of a finished sale.
 */
import { Component, computed, DOCUMENT, inject, input, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Check, CircleCheckBig, HandCoins } from 'lucide';
import { fromEvent } from 'rxjs';

import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import { tablesTexts } from '../../../core/i18n/tables-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { DiscountType } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogStack } from '../../../ui/dialog/dialog-stack';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { ClientPickerComponent } from '../../pos/client-picker/client-picker.component';
import { roundingHint } from '../../pos/rounding-hint';
import type { Checkout } from './checkout';

// Runs when the module is loaded, so before any instance asks for a text such as `discountNone`.
addTexts(posTexts, tablesTexts);

export interface CheckoutLine {
  name: string;
  quantity: number;
  /** Base. */
  total: number;
}

/**
 * Asks what is charged and paid, and shows the sale that was made. Buttons for that sale are written
 * inside, with `checkoutDone`.
 */
@Component({
  selector: 'app-checkout-dialog',
  imports: [
    AmountComponent,
    BannerComponent,
    BusyComponent,
    ClientPickerComponent,
    DialogComponent,
    FocusSoonDirective,
    IconDirective,
    NumberDirective,
  ],
  templateUrl: './checkout-dialog.component.html',
  // The same figures as when the sale screen asks for them.
  styleUrls: [
    '../../pos/add-sale/payment-block/payment-block.component.css',
    './checkout-dialog.component.css',
  ],
})
export class CheckoutDialogComponent {
  protected readonly icons = { check: Check, circleCheckBig: CircleCheckBig, handCoins: HandCoins };

  readonly checkout = input.required<Checkout>();
  readonly lines = input.required<readonly CheckoutLine[]>();
  /** Base. */
  readonly subtotal = input.required<number>();
  /** Whose order it is. */
  readonly subtitle = input('');
  /** Heads the card of the sale. */
  readonly doneText = input.required<string>();

  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  /**
   * Computed, because a required input can't be read while the fields are being set up; it also
   * follows when another checkout is bound.
   */
  protected readonly money = computed(() => this.checkout().money);

  protected readonly discountTypes: readonly DiscountType[] = ['NONE', 'PERCENTAGE', 'FIXED'];
  protected readonly roundingHint = computed(() => {
    // `total` is the sum before the cashier rounds it, not what is charged: with 330 due and 325
    // charged, the difference is -5 and the total 330.
    const rounding = {
      difference: this.money().roundingDelta(),
      total: this.money().roundedTotal(),
      currency: this.currency.getModeValue(),
    };
    return roundingHint(rounding, this.texts, this.currency);
  });

  private readonly dialog = viewChild(DialogComponent);

  constructor() {
    const dialogs = inject(DialogStack);
    // Subscribed in the constructor because `takeUntilDestroyed` without an argument needs the
    // injection context; the listener goes when the dialog is destroyed.
    fromEvent<KeyboardEvent>(inject(DOCUMENT), 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => {
        // Enter belongs to a dialog lying on top of this one, or to whatever has already used it.
        // Repeats are left out so that a key still held down from confirming doesn't close the
        // card as soon as it appears.
        const isOurs = dialogs.top() === this.dialog() && !event.defaultPrevented && !event.repeat;
        if (event.key === 'Enter' && isOurs) this.pressEnter(event);
      });
  }

  /** Goes on to the next customer, wherever the focus is; a button has its own use for the key. */
  private pressEnter(event: KeyboardEvent): void {
    const isDone = this.checkout().checkoutDialogStage() === 'success';
    // `closest` also finds the button when the target is an element inside it. The browser clicks
    // a focused button on Enter, so going on here as well would act twice.
    if (!isDone || (event.target as Element).closest('button')) return;
    event.preventDefault();
    this.checkout().finishCheckout();
  }

  protected discountText(type: DiscountType): string {
    if (type === 'NONE') return this.texts.instant('discountNone');
    // A fixed discount is typed in the display currency, so its unit changes with the mode.
    return type === 'PERCENTAGE' ? '%' : this.currency.getModeValue();
  }
}
