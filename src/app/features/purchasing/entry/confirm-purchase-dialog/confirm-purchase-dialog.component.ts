/*
 * Shows the entered purchase once more before it is confirmed. Lines, sums and payment are not
 * held here but read from the injected PurchaseScreen, so what the handlers change is changed in
 * the entry itself. The dialog's own state is how far the list is drawn, a count that grows in
 * steps and that the computed rows follow. Two handlers also place the focus after they have
 * changed the screen.
 */
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { HandCoins, Truck } from 'lucide';

import { dateText } from '../../../../core/days/days';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { SeenDirective } from '../../../../ui/layer/seen.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { MoneyInPipe } from '../../../../ui/pipes/money.pipes';
import { roundingHint } from '../../../pos/rounding-hint';
import type { PurchaseLine } from '../purchase-lines';
import { lineTotal } from '../purchase-money';
import { PurchaseScreen } from '../purchase-screen';

/** Rows drawn at first, and more each time the list is scrolled to their end. */
const ROWS_AT_ONCE = 40;

/** Last look at the purchase: the goods, what they cost, and what is paid now. */
@Component({
  selector: 'app-confirm-purchase-dialog',
  imports: [
    AmountComponent,
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FocusSoonDirective,
    IconDirective,
    MoneyInPipe,
    NumberDirective,
    SeenDirective,
    SubmitDirective,
  ],
  templateUrl: './confirm-purchase-dialog.component.html',
  styleUrl: './confirm-purchase-dialog.component.css',
})
export class ConfirmPurchaseDialogComponent {
  protected readonly icons = { handCoins: HandCoins, truck: Truck };

  readonly confirmed = output();

  /**
   * Has to stand above the fields below: initializers run from top to bottom, and totals, payment
   * and code are taken from it.
   */
  protected readonly screen = inject(PurchaseScreen);
  protected readonly totals = this.screen.totals;
  protected readonly payment = this.screen.payment;
  protected readonly code = this.screen.currency.code;
  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);

  protected readonly day = computed(() => dateText(this.screen.purchaseDateInput(), 'date'));

  protected readonly roundingHint = computed(() => {
    const rounding = {
      difference: this.payment.roundingDelta(),
      total: this.totals.roundedGrandTotal(),
      currency: this.code(),
    };
    // Without "this." the name means the imported function, not the field being defined here.
    return roundingHint(rounding, this.texts, this.money);
  });

  private readonly injector = inject(Injector);
  private readonly due = viewChild<ElementRef<HTMLElement>>('due');
  private readonly paid = viewChild<ElementRef<HTMLElement>>('paid');

  private readonly scrolledTo = signal(ROWS_AT_ONCE);
  /**
   * Of 100 filled lines, 40 are mapped at first, 80 after one drawMore() and all 100 after two;
   * slice() stops at the end by itself.
   */
  protected readonly rows = computed(() =>
    this.screen.lines
      .filled()
      .slice(0, this.scrolledTo())
      .map((line) => this.confirmRow(line)),
  );
  protected readonly showLandedCost = computed(() => this.totals.extraCostsTotal() > 0);

  private confirmRow(line: PurchaseLine) {
    const { filling, currency } = this.screen;
    const product = filling.productOf(line);
    // A line without a packaging of its own borrows the product's first one for the unit label;
    // failing that, the base unit is used, then 'unit'.
    const packaging = filling.packagingOf(line) ?? product?.packagings[0];
    // An empty cost counts as 0, and so does its landed cost; a cost of 4 at a ratio of 1.25 gives
    // 5.
    const cost = line.costPerItem ?? 0;
    return {
      id: line.id,
      name: filling.nameOf(line) || '—',
      quantity: line.quantity ?? 0,
      unit: this.texts.unitLabel(packaging?.name ?? product?.baseUnit ?? 'unit'),
      cost,
      total: lineTotal(line),
      sellingPrice: line.sellingPriceOverride || filling.presentPrice(line),
      expiryDate: dateText(line.expiryDate, 'date', '—'),
      currency: currency.typedIn(product),
      landedCost: cost * this.totals.landedRatio(),
    };
  }

  /** The button goes, and with it the focus would. */
  protected resetToToday(): void {
    this.screen.resetToToday();
    this.due()?.nativeElement.focus();
  }

  protected togglePayment(): void {
    this.payment.toggleDebtSection();
    // Looked up only after the render that follows the toggle, as the element may not exist
    // before. Handlers run outside an injection context, hence the explicit injector.
    afterNextRender(() => this.paid()?.nativeElement.focus(), { injector: this.injector });
  }

  protected drawMore(): void {
    this.scrolledTo.update((count) => count + ROWS_AT_ONCE);
  }
}
