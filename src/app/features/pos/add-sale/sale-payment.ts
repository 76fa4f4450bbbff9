import { computed, signal } from '@angular/core';
import type { Observable } from 'rxjs';

import type { ClientConfigService } from '../../../core/config/client-config.service';
import { fillText } from '../../../core/i18n/fill-text';
import type { TranslationService } from '../../../core/i18n/translation.service';
import {
  changeDue,
  discountAmount,
  dueAfterCredit,
  isWithinRoundingCap,
  paidTowards,
} from '../../../core/sales/sale-totals';
import type { CurrencyService } from '../../../core/money/currency.service';
import type { RoundingSettings } from '../../../core/records/settings';
import type { DiscountType } from '../../../core/records/values';
import type { SaleCart } from './sale-cart';
import type { SalePrices } from './sale-prices';

/** From the price of the lines to what the client pays now and owes. */
export class SalePayment {
  readonly clientLedgerEnabled = computed(() => this.config.isFeatureEnabled('clientLedger'));
  /** Opened by hand; it also opens by itself when there is something to see. */
  readonly debtSectionOpen = signal(false);
  private readonly roundingCaps = signal<RoundingSettings | null>(null);

  // What the sale comes to

  readonly subtotalBase = computed(() => this.prices.calculateTotal());

  readonly discountAmountBase = computed(() => this.discountOn(this.subtotalBase()));

  /** In coins, before the cashier rounds it. */
  readonly computedTotalDisplay = computed(() => this.totalInCoins(this.subtotalBase()));

  readonly saleTotalForPaymentDisplay = computed(
    () => this.cart.amountToCharge() ?? this.computedTotalDisplay(),
  );

  readonly roundingDeltaDisplay = computed(() =>
    this.prices.roundDisplay(this.saleTotalForPaymentDisplay() - this.computedTotalDisplay()),
  );

  /** Until the limit is known, nobody is held up by it. */
  readonly roundingWithinCap = computed(() => {
    const caps = this.roundingCaps();
    const cap = this.currency.getModeValue() === 'USD' ? caps?.capUsd : caps?.capSyp;
    return isWithinRoundingCap(this.roundingDeltaDisplay(), cap ?? null);
  });

  // What is paid, all in the display currency

  readonly availableClientCreditDisplay = computed(() => {
    const credit = this.cart.availableClientCredit();
    return this.currency.baseAmountSign(credit) > 0
      ? this.prices.roundDisplay(this.prices.usdToDisplay(credit))
      : 0;
  });

  readonly requiredPaymentAfterCreditDisplay = computed(() =>
    this.prices.roundDisplay(
      dueAfterCredit(
        this.saleTotalForPaymentDisplay(),
        this.clientLedgerEnabled() ? this.availableClientCreditDisplay() : 0,
      ),
    ),
  );

  /** The cash that stays in the drawer; the client's credit pays beside it. */
  readonly paidAmount = computed(() =>
    paidTowards(
      this.requiredPaymentAfterCreditDisplay(),
      this.cart.paidAmountInput(),
      this.prices.displayDecimals(),
    ),
  );

  readonly changeDueDisplay = computed(() =>
    changeDue(
      this.requiredPaymentAfterCreditDisplay(),
      this.cart.paidAmountInput(),
      this.prices.displayDecimals(),
    ),
  );

  readonly debtRemainderDisplay = computed(
    () => this.requiredPaymentAfterCreditDisplay() - this.paidAmount(),
  );
  readonly rawShortfallExists = computed(() => this.debtRemainderDisplay() > 0);
  readonly saleHasDebt = computed(() => this.clientLedgerEnabled() && this.rawShortfallExists());
  readonly saleDebtNeedsClientSelection = computed(
    () => this.saleHasDebt() && !this.cart.selectedClient(),
  );

  /** Why the sale can't be paid like this; null when it can. */
  readonly saleDebtValidationError = computed(() => {
    if (this.saleDebtNeedsClientSelection())
      return this.texts.instant('debtRequiresPartySelection');
    return this.rawShortfallExists() && !this.clientLedgerEnabled()
      ? this.texts.instant('shortfallRequiresSettlement')
      : null;
  });

  readonly debtSectionExpanded = computed(
    () => this.debtSectionOpen() || this.rawShortfallExists() || this.changeDueDisplay() > 0,
  );

  /** How far the client's credit goes; null without any. */
  readonly clientCreditCoversSaleLabel = computed(() => {
    const credit = this.availableClientCreditDisplay();
    const total = this.saleTotalForPaymentDisplay();
    if (!this.clientLedgerEnabled() || credit <= 0 || total <= 0) return null;
    const amount = this.currency.formatInMode(credit, true);
    const remaining = this.currency.formatInMode(this.requiredPaymentAfterCreditDisplay(), true);
    return credit >= total
      ? fillText(this.texts.instant('clientCreditCoversFullSale'), { amount })
      : fillText(this.texts.instant('clientCreditCoversPartialSale'), {
          covered: amount,
          remaining,
        });
  });

  constructor(
    private readonly cart: SaleCart,
    private readonly prices: SalePrices,
    private readonly currency: CurrencyService,
    private readonly config: Pick<ClientConfigService, 'isFeatureEnabled'>,
    private readonly texts: TranslationService,
  ) {}

  private discountOn(subtotalBase: number): number {
    const type = this.cart.discountType();
    const value = this.cart.discountValue();
    const isAmount = type === 'FIXED' && value !== null;
    return discountAmount(subtotalBase, type, isAmount ? this.prices.worthOf(value) : value);
  }

  /** What the client pays, in the display currency, for lines that come to this much in the base currency. */
  totalInCoins(subtotalBase: number): number {
    const total = subtotalBase - this.discountOn(subtotalBase);
    return this.prices.roundDisplay(this.prices.usdToDisplay(total));
  }

  // What the cashier changes

  setDiscountType(type: DiscountType): void {
    const value = type === 'NONE' ? null : this.cart.discountValue();
    this.onDiscountChange({ discountType: type, discountValue: value });
  }

  setDiscountValue(value: number | null): void {
    this.onDiscountChange({ discountValue: value });
  }

  /** The total follows the discount, and what was typed as paid is no more than it. */
  private onDiscountChange(changes: {
    discountType?: DiscountType;
    discountValue?: number | null;
  }) {
    this.cart.set({ ...changes, amountToCharge: null });
    const paid = this.cart.paidAmountInput();
    if (paid !== null) {
      this.cart.set({ paidAmountInput: Math.min(paid, this.saleTotalForPaymentDisplay()) });
    }
  }

  onAmountToChargeChange(amount: number | null): void {
    const typed = this.typedAmount(amount, this.computedTotalDisplay());
    this.cart.set({ amountToCharge: typed, paidAmountInput: null });
  }

  onPaidAmountChange(amount: number | null): void {
    const typed = this.typedAmount(amount, this.requiredPaymentAfterCreditDisplay());
    this.cart.set({ paidAmountInput: typed });
  }

  setPaidFull(): void {
    this.cart.set({ paidAmountInput: null });
  }

  setAllOnDebt(): void {
    this.cart.set({ paidAmountInput: 0 });
  }

  toggleDebtSection(): void {
    this.debtSectionOpen.update((open) => !open);
  }

  /** In coins. What would apply anyway counts as not typed, and goes on following the cart. */
  private typedAmount(amount: number | null, otherwise: number): number | null {
    const coins = this.prices.roundDisplay(Math.max(amount ?? otherwise, 0));
    return coins === otherwise ? null : coins;
  }

  // The confirmation

  /** `caps` is asked anew each time; an answer that fails to come limits nothing. */
  start(caps: Observable<RoundingSettings>): void {
    this.debtSectionOpen.set(false);
    this.roundingCaps.set(null);
    caps.subscribe({ next: (reply) => this.roundingCaps.set(reply), error: () => undefined });
  }

  /** Takes back what was entered for this confirmation. */
  reset(): void {
    this.cart.set({
      discountType: 'NONE',
      discountValue: null,
      amountToCharge: null,
      paidAmountInput: null,
    });
  }
}
