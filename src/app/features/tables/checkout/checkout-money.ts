import { computed, linkedSignal, type Signal, signal, untracked } from '@angular/core';

import { convert } from '../../../core/money/conversion';
import type { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { Client } from '../../../core/records/accounts';
import type { TableCheckoutRequest } from '../../../core/records/table-orders';
import type { DiscountType } from '../../../core/records/values';
import { changeDue, discountAmount, paidTowards } from '../../../core/sales/sale-totals';
import type { RoundingSettingsService } from '../../../core/settings/rounding-settings.service';

/**
 * From the price of the goods to what is paid now and owed. Typed and shown amounts are in the display
 * currency.
 */
export class CheckoutMoney {
  readonly discountType = signal<DiscountType>('NONE');
  /** Percent or an amount. It outlives a checkout that was left. */
  readonly discountValue = signal<number | null>(null);

  /** Base. */
  readonly discountAmountBase = computed(() => this.discountOn(this.subtotalBase()));
  /** In coins, before the cashier rounds it. */
  readonly roundedTotal = computed(() => this.totalInCoins(this.subtotalBase()));

  /** What the cashier makes of the total. Other goods set it anew: nothing is given away as rounding. */
  readonly amountToCharge = linkedSignal<number, number | null>({
    source: () => this.subtotalBase(),
    computation: () => untracked(this.roundedTotal),
  });
  private isPaidTyped = false;
  /** What the customer has handed over stays, whatever else is bought. */
  readonly paidAmountInput = linkedSignal<number, number | null>({
    source: () => this.subtotalBase(),
    computation: (_, before) =>
      this.isPaidTyped && before ? before.value : untracked(this.roundedTotal),
  });

  readonly totalToPay = computed(() => this.amountToCharge() ?? this.roundedTotal());
  readonly roundingDelta = computed(() => this.inCoins(this.totalToPay() - this.roundedTotal()));
  readonly isWithinCap = computed(() =>
    this.roundingSettings.allows(this.roundingDelta(), this.currency.getModeValue()),
  );

  /** What stays in the drawer. */
  readonly paidAmount = computed(() =>
    paidTowards(this.totalToPay(), this.paidAmountInput(), this.decimals()),
  );
  readonly change = computed(() =>
    changeDue(this.totalToPay(), this.paidAmountInput(), this.decimals()),
  );
  readonly shortfall = computed(() => this.inCoins(this.totalToPay() - this.paidAmount()));

  /** Which currency, and pounds per dollar, a discount was typed in. */
  private typedAt: [currency: string, rate: number] | null = null;

  constructor(
    private readonly subtotalBase: Signal<number>,
    private readonly currency: CurrencyService,
    private readonly roundingSettings: Pick<RoundingSettingsService, 'allows'>,
  ) {}

  private decimals(): number {
    return this.currency.decimalPlaces(this.currency.getModeValue());
  }

  private inCoins(amount: number): number {
    return roundTo(amount, this.decimals());
  }

  private discountOn(subtotalBase: number): number {
    const [type, value] = [this.discountType(), this.discountValue()];
    const isAmount = type === 'FIXED' && value !== null;
    return discountAmount(subtotalBase, type, isAmount ? this.currency.toBase(value) : value);
  }

  /** What is asked for goods that come to this much in the base currency. */
  private totalInCoins(subtotalBase: number): number {
    return this.inCoins(this.currency.toDisplay(subtotalBase - this.discountOn(subtotalBase)));
  }

  /** The checkout opens: all that is due is paid, unless the cashier says otherwise. */
  start(): void {
    this.keepDiscountWorth();
    this.amountToCharge.set(this.roundedTotal());
    this.setPaidFull();
  }

  /** A discount of a dollar is no discount of a pound once the display has changed. */
  private keepDiscountWorth(): void {
    const [from, rate] = this.typedAt ?? [];
    const value = this.discountValue();
    const to = this.currency.getModeValue();
    if (!from || !rate || from === to || this.discountType() !== 'FIXED' || value === null) return;
    this.discountValue.set(this.inCoins(convert(value, from, to, rate)));
    this.noteCurrency();
  }

  private noteCurrency(): void {
    this.typedAt = [this.currency.getModeValue(), this.currency.getRateValue()];
  }

  setDiscountType(type: DiscountType): void {
    this.discountType.set(type);
    this.onDiscountChange(type === 'NONE' ? null : this.discountValue());
  }

  /** The total follows, and so does what is paid, but only down: money is not taken from nobody. */
  onDiscountChange(value: number | null): void {
    this.discountValue.set(value);
    this.noteCurrency();
    this.amountToCharge.set(this.roundedTotal());
    this.paidAmountInput.update((paid) => paid && Math.min(paid, this.totalToPay()));
  }

  resetDiscount(): void {
    this.discountType.set('NONE');
    this.discountValue.set(null);
  }

  onAmountToChargeChange(typed: number | null): void {
    const amount = typed === null ? null : this.inCoins(Math.max(typed, 0));
    this.amountToCharge.set(amount);
    if (amount !== null) this.setPaidFull();
  }

  onPaidAmountChange(typed: number | null): void {
    this.isPaidTyped = typed !== null;
    this.paidAmountInput.set(typed === null ? null : this.inCoins(Math.max(typed, 0)));
  }

  setPaidFull(): void {
    this.isPaidTyped = false;
    this.paidAmountInput.set(this.totalToPay());
  }

  setAllOnDebt(): void {
    this.onPaidAmountChange(0);
  }

  /**
   * What was agreed, as the store server takes it. `sentSubtotalBase` is what the goods come to as they
   * are sent: prices lose decimals on the way, and a thousand times that is money.
   */
  terms(debtor: Client | null, sentSubtotalBase = this.subtotalBase()): TableCheckoutRequest {
    const total = this.totalToPay();
    return {
      currencyMode: this.currency.getModeValue(),
      currencyRate: this.currency.getEffectiveRate(),
      discountType: this.discountType(),
      discountValue: this.discountValue() ?? undefined,
      paidAmount: this.paidAmount(),
      clientId: this.shortfall() > 0 ? debtor?.id : undefined,
      amountToCharge: total === this.totalInCoins(sentSubtotalBase) ? undefined : total,
    };
  }
}
