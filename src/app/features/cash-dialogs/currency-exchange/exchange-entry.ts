import { computed, signal, type WritableSignal } from '@angular/core';

import { roundTo } from '../../../core/numbers/numbers';
import { convert } from '../../../core/money/conversion';
import type { CurrencyExchangeRequest } from '../../../core/records/cash';
import type { CurrencyCode } from '../../../core/records/values';

export type ExchangeSide = 'from' | 'to';

export const LEAST_AMOUNT = 0.01;
export const LEAST_RATE = 0.000001;
/** Base amounts below it come from rounding and are neither gain nor loss. */
const REMAINDER = 0.0001;

export function isAtLeast(amount: number | null, least: number): boolean {
  return (amount ?? 0) >= least;
}

/** An amount in the other currency, to the cent; null where there is nothing to convert. */
function exchanged(
  amount: number | null,
  from: CurrencyCode,
  to: CurrencyCode,
  rate: number | null,
): number | null {
  const isKnown = (amount ?? 0) > 0 && (rate ?? 0) > 0 && from !== to;
  return isKnown ? roundTo(convert(amount!, from, to, rate!), 2) : null;
}

/** Whether a base amount that an exchange brought counts: above 0 a gain, below a loss. */
export function isGainOrLoss(amount: number | null | undefined): amount is number {
  return Math.abs(amount ?? 0) >= REMAINDER;
}

/**
 * Two amounts and a rate that fill each other. The amount typed first drives the other one, until
 * that is typed as well: the rate was another deal then, and both stay as they are.
 */
export class ExchangeEntry {
  readonly fromCurrency: WritableSignal<CurrencyCode>;
  readonly toCurrency: WritableSignal<CurrencyCode>;
  readonly fromAmount = signal<number | null>(null);
  readonly toAmount = signal<number | null>(null);
  readonly rate: WritableSignal<number | null>;
  readonly note = signal('');

  private activeSource: ExchangeSide = 'from';
  private dependentOverridden = false;

  readonly sameCurrencySelected = computed(() => this.fromCurrency() === this.toCurrency());
  readonly isValid = computed(
    () =>
      isAtLeast(this.fromAmount(), LEAST_AMOUNT) &&
      isAtLeast(this.toAmount(), LEAST_AMOUNT) &&
      isAtLeast(this.rate(), LEAST_RATE) &&
      !this.sameCurrencySelected(),
  );

  /** What comes in less what goes out, in the base currency at the rate typed; null for nothing. */
  readonly previewGainLossBase = computed(() => {
    const [from, to, rate] = [this.fromAmount(), this.toAmount(), this.rate()];
    if (!from || !to || !rate || this.sameCurrencySelected()) return null;
    const inBase = (amount: number, currency: CurrencyCode) =>
      convert(amount, currency, this.baseCurrency, rate);
    const difference = inBase(to, this.toCurrency()) - inBase(from, this.fromCurrency());
    return isGainOrLoss(difference) ? difference : null;
  });

  /** `rate` is null while none is known. */
  constructor(
    private readonly baseCurrency: CurrencyCode,
    rate: number | null,
  ) {
    this.fromCurrency = signal(baseCurrency);
    this.toCurrency = signal(baseCurrency === 'USD' ? 'SYP' : 'USD');
    this.rate = signal(rate || null);
  }

  typeAmount(side: ExchangeSide, amount: number | null): void {
    this.amountOf(side).set(amount);
    const other = side === 'from' ? 'to' : 'from';
    this.dependentOverridden = this.activeSource === other && (this.amountOf(other)() ?? 0) > 0;
    if (this.dependentOverridden) return;
    this.activeSource = side;
    this.recompute();
  }

  typeRate(rate: number | null): void {
    this.rate.set(rate);
    this.fillAgain();
  }

  choose(side: ExchangeSide, currency: CurrencyCode): void {
    (side === 'from' ? this.fromCurrency : this.toCurrency).set(currency);
    this.fillAgain();
  }

  toRequest(): CurrencyExchangeRequest {
    const rateOf = (currency: CurrencyCode) =>
      currency === this.baseCurrency ? undefined : this.rate()!;
    return {
      fromCurrency: this.fromCurrency(),
      fromAmount: this.fromAmount()!,
      fromRate: rateOf(this.fromCurrency()),
      toCurrency: this.toCurrency(),
      toAmount: this.toAmount()!,
      toRate: rateOf(this.toCurrency()),
      note: this.note() || undefined,
    };
  }

  private amountOf(side: ExchangeSide) {
    return side === 'from' ? this.fromAmount : this.toAmount;
  }

  private fillAgain(): void {
    this.dependentOverridden = false;
    this.recompute();
  }

  /** Without a result the driven amount stays as it is. */
  private recompute(): void {
    const [from, to] = [this.fromCurrency(), this.toCurrency()];
    const isFrom = this.activeSource === 'from';
    const result = isFrom
      ? exchanged(this.fromAmount(), from, to, this.rate())
      : exchanged(this.toAmount(), to, from, this.rate());
    if (result !== null) this.amountOf(isFrom ? 'to' : 'from').set(result);
  }
}
