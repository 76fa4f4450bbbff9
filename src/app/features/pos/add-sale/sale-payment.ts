import { computed, signal } from '@angular/core';

import type { ClientConfigService } from '../../../core/config/client-config.service';
import { fillText } from '../../../core/i18n/fill-text';
import type { TranslationService } from '../../../core/i18n/translation.service';
import {
  changeDue,
  discountAmount,
  dueAfterCredit,
  paidTowards,
} from '../../../core/sales/sale-totals';
import { creditIn } from '../../../core/money/account-balance';
import type { CurrencyService } from '../../../core/money/currency.service';
import type { DiscountType } from '../../../core/records/values';
import type { RoundingSettingsService } from '../../../core/settings/rounding-settings.service';
import type { SaleCart } from './sale-cart';
import type { SalePrices } from './sale-prices';

/** From the price of the lines to what the client pays now and owes. */
export class SalePayment {
  readonly clientLedgerEnabled = computed(() => this.config.isFeatureEnabled('clientLedger'));
  /** Opened by hand; it also opens by itself when there is something to see. */
  readonly debtSectionOpen = signal(false);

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

  readonly roundingWithinCap = computed(() =>
    this.roundingSettings.allows(this.roundingDeltaDisplay(), this.currency.getModeValue()),
  );

  // What is paid, all in the display currency

  readonly availableClientCreditDisplay = computed(() => {
    const credit = this.cart.availableClientCredit();
    if (this.currency.baseAmountSign(credit) <= 0) return 0;
    const wanted = {
      currency: this.currency.getModeValue(),
      base: this.currency.getBaseCurrency(),
      rate: this.currency.getRateValue(),
    };
    return this.prices.roundDisplay(creditIn(credit, this.cart.selectedClient(), wanted));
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
    private readonly roundingSettings: Pick<RoundingSettingsService, 'allows' | 'learn'>,
  ) {
    roundingSettings.learn();
  }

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

  start(): void {
    this.debtSectionOpen.set(false);
    this.roundingSettings.learn();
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
