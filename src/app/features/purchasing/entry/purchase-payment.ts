import { computed, signal, type Signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { fillText } from '../../../core/i18n/fill-text';
import type { TranslationService } from '../../../core/i18n/translation.service';
import { convert } from '../../../core/money/conversion';
import type { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { Purchase } from '../../../core/records/purchases';
import type { RoundingSettings } from '../../../core/records/settings';
import { dueAfterCredit, isWithinRoundingCap, paidTowards } from '../../../core/sales/sale-totals';
import type { PurchaseCurrency } from './purchase-currency';
import type { PurchaseTotals } from './purchase-totals';

interface Party {
  supplierId: Signal<number | null>;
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
  /** Opened by hand; it also opens by itself when there is something to see. */
  readonly debtSectionOpen = signal(false);
  private readonly roundingCaps = signal<RoundingSettings | null>(null);

  readonly total = computed(() => this.amountToPay() ?? this.totals.roundedGrandTotal());
  readonly roundingDelta = computed(() =>
    this.totals.inCoins(this.total() - this.totals.roundedGrandTotal()),
  );
  /** Until the limit is known, nobody is held up by it. */
  readonly roundingWithinCap = computed(() => {
    const caps = this.roundingCaps();
    const cap = this.currency.code() === 'USD' ? caps?.capUsd : caps?.capSyp;
    return isWithinRoundingCap(this.roundingDelta(), cap ?? null);
  });

  private readonly credit = computed(() => {
    const credit = this.party.availableSupplierCredit();
    const { base, currency, rate } = this.currency.money();
    return this.money.baseAmountSign(credit) > 0
      ? this.totals.inCoins(convert(credit, base, currency, rate))
      : 0;
  });
  /** What is due beside the credit that the supplier owes the shop. */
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
  readonly debtSectionExpanded = computed(() => this.debtSectionOpen() || this.hasShortfall());

  /** Why it can't be paid like this; null when it can. */
  readonly validationError = computed(() => {
    if (!this.hasShortfall()) return null;
    if (!this.ledgerEnabled) return this.texts.instant('shortfallRequiresSettlement');
    return this.party.supplierId() === null
      ? this.texts.instant('debtRequiresPartySelection')
      : null;
  });

  /** How the total was rounded; empty when it was not. */
  readonly roundingHint = computed(() => {
    const delta = this.roundingDelta();
    if (delta === 0) return '';
    const amount = this.money.formatInCurrency(Math.abs(delta), this.currency.code());
    const key = delta > 0 ? 'roundingHintExtra' : 'roundingHintDeficit';
    return fillText(this.texts.instant(key), { amount });
  });

  constructor(
    private readonly totals: PurchaseTotals,
    private readonly currency: PurchaseCurrency,
    private readonly party: Party,
    private readonly money: CurrencyService,
    private readonly texts: TranslationService,
    readonly ledgerEnabled: boolean,
  ) {}

  /** For each opening of the confirmation. `caps` that fail to come limit nothing. */
  start(caps: Observable<RoundingSettings>, purchase: Purchase | null): void {
    this.reset();
    if (purchase) this.paidAmountInput.set(this.recordedPayment(purchase));
    this.roundingCaps.set(null);
    caps.subscribe({ next: (reply) => this.roundingCaps.set(reply), error: () => undefined });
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
