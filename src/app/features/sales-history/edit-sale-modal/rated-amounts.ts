import { computed, signal } from '@angular/core';

import { convert } from '../../../core/money/conversion';
import { enteredAmount } from '../../../core/money/entered-amount';
import { roundTo } from '../../../core/numbers/numbers';
import type { CurrencyCode } from '../../../core/records/values';

/** An amount of a sale. What it is worth in the base currency stays when the sale's rate is corrected. */
export interface RatedAmount {
  base: number;
  /** As somebody entered it; it reads like that for as long as the rate is the same. */
  entered?: { amount: number; rate: number };
}

export interface SaleMoney {
  base: CurrencyCode;
  currency: CurrencyCode;
  decimals: number;
  rate: number;
}

/** The amounts of a sale in its own currency, at a rate that can be corrected. */
export class RatedAmounts {
  /** As typed; null is an empty field. */
  readonly rateInput = signal<number | null>(null);
  private readonly goodRate = signal(1);
  /** The last one that can be reckoned with: 14500 begins as 1, an emptied field is none. */
  readonly rate = this.goodRate.asReadonly();
  readonly isRateGood = computed(() => isRate(this.rateInput()));
  readonly isRateEditable: boolean;

  constructor(private readonly money: SaleMoney) {
    this.isRateEditable = money.currency !== money.base;
    this.rateInput.set(money.rate);
    this.goodRate.set(money.rate);
  }

  setRate(rate: number | null): void {
    this.rateInput.set(rate);
    if (isRate(rate)) this.goodRate.set(rate);
  }

  enter(amount: number): RatedAmount {
    const { currency, base } = this.money;
    const rate = this.rate();
    return { base: convert(amount, currency, base, rate), entered: { amount, rate } };
  }

  /** What somebody entered, by what is recorded of it. */
  typed(base: number): number {
    const [{ base: own, currency }, rate] = [this.money, this.rate()];
    return enteredAmount(
      base,
      (kept) => convert(kept, own, currency, rate),
      (amount) => convert(amount, currency, own, rate),
    );
  }

  /** With all decimals: six at a third of a dollar are two dollars. */
  exact({ base, entered }: RatedAmount): number {
    const rate = this.rate();
    if (entered?.rate === rate) return entered.amount;
    return convert(base, this.money.base, this.money.currency, rate);
  }

  /** As a field shows it. */
  shown(amount: RatedAmount): number {
    const exact = this.exact(amount);
    return amount.entered?.rate === this.rate() ? exact : this.round(exact);
  }

  round(amount: number): number {
    return roundTo(amount, this.money.decimals);
  }
}

const isRate = (rate: number | null): rate is number => rate !== null && rate > 0;
