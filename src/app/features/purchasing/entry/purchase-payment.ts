import { computed, signal, type Signal } from '@angular/core';

import type { TranslationService } from '../../../core/i18n/translation.service';
import { creditIn } from '../../../core/money/account-balance';
import { convert } from '../../../core/money/conversion';
import type { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { Supplier } from '../../../core/records/accounts';
import type { Purchase } from '../../../core/records/purchases';
import { dueAfterCredit, paidTowards } from '../../../core/sales/sale-totals';
import type { RoundingSettingsService } from '../../../core/settings/rounding-settings.service';
import type { PurchaseCurrency } from './purchase-currency';
import type { PurchaseTotals } from './purchase-totals';

interface Party {
  supplierId: Signal<number | null>;
  supplier: Signal<Supplier | null>;
  /** In the base currency. */
  availableSupplierCredit: Signal<number>;
}

/**
 * What the shop pays its supplier now and owes afterwards, in the purchase's currency. An amount that
 * nobody typed follows the total.
 */
export class PurchasePayment {
  /** Typed over the total; null is the total. */
  readonly amountToPay = signal<number | null>(null);
  /** Typed; null is all that is due. */
  readonly paidAmountInput = signal<number | null>(null);
  /** Opened by hand. */
  readonly debtSectionOpen = signal(false);

  readonly total = computed(() => this.amountToPay() ?? this.totals.roundedGrandTotal());
  readonly roundingDelta = computed(() =>
    this.totals.inCoins(this.total() - this.totals.roundedGrandTotal()),
  );
  readonly roundingWithinCap = computed(() =>
    this.roundingSettings.allows(this.roundingDelta(), this.currency.code()),
  );

  /** What the supplier owes the shop. */
  readonly credit = computed(() => {
    const credit = this.party.availableSupplierCredit();
    return this.money.baseAmountSign(credit) > 0
      ? this.totals.inCoins(creditIn(credit, this.party.supplier(), this.currency.money()))
      : 0;
  });
  /** What is due beside that. */
  readonly required = computed(() =>
    this.totals.inCoins(dueAfterCredit(this.total(), this.ledgerEnabled ? this.credit() : 0)),
  );
  readonly remainder = computed(() => {
    const due = this.required();
    const paid = paidTowards(due, this.paidAmountInput(), this.currency.decimals());
    return this.totals.inCoins(due - paid);
  });
  readonly hasShortfall = computed(() => this.remainder() > 0);
  readonly hasDebt = computed(() => this.ledgerEnabled && this.hasShortfall());
  /** Beside a credit it says how much cash the supplier gets. */
  readonly debtSectionExpanded = computed(
    () => this.debtSectionOpen() || this.hasShortfall() || this.required() < this.total(),
  );

  /** Why it can't be paid like this; null when it can. */
  readonly validationError = computed(() => {
    if (!this.hasShortfall()) return null;
    if (!this.ledgerEnabled) return this.texts.instant('shortfallRequiresSettlement');
    return this.party.supplierId() === null
      ? this.texts.instant('debtRequiresPartySelection')
      : null;
  });

  constructor(
    private readonly totals: PurchaseTotals,
    private readonly currency: PurchaseCurrency,
    private readonly party: Party,
    private readonly money: CurrencyService,
    private readonly texts: TranslationService,
    private readonly roundingSettings: Pick<RoundingSettingsService, 'allows' | 'learn'>,
    readonly ledgerEnabled: boolean,
  ) {
    roundingSettings.learn();
  }

  /** For each opening of the confirmation. */
  start(purchase: Purchase | null): void {
    this.reset();
    if (purchase) this.paidAmountInput.set(this.recordedPayment(purchase));
    this.roundingSettings.learn();
  }

  reset(): void {
    this.amountToPay.set(null);
    this.paidAmountInput.set(null);
  }

  /** Goods that nobody can be owed for were paid in full, and will be. */
  private recordedPayment(purchase: Purchase): number | null {
    if (this.party.supplierId() === null) return null;
    const { base, currency, rate } = this.currency.money();
    const paid =
      purchase.paidAmountDisplayTotal ?? convert(purchase.paidAmount ?? 0, base, currency, rate);
    return Math.min(Math.max(this.totals.inCoins(paid), 0), this.total());
  }

  onAmountToPayChange(amount: number | null): void {
    const typed = amount === null ? null : this.totals.inCoins(Math.max(amount, 0));
    this.amountToPay.set(typed === this.totals.roundedGrandTotal() ? null : typed);
    this.paidAmountInput.set(null);
  }

  onPaidAmountChange(amount: number | null): void {
    const typed =
      amount === null ? null : this.totals.inCoins(Math.min(Math.max(amount, 0), this.total()));
    this.paidAmountInput.set(typed);
  }

  toggleDebtSection(): void {
    this.debtSectionOpen.set(!this.debtSectionExpanded());
  }

  /** What the request says of the payment: nothing for a purchase that is paid in full. */
  sentPaidAmount(): number | undefined {
    const paid = Math.min(this.paidAmountInput() ?? this.required(), this.total());
    const isFull = roundTo(this.total() - paid, this.currency.decimals()) === 0;
    return this.ledgerEnabled && !isFull ? paid : undefined;
  }
}
