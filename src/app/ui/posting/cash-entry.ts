import { inject, signal } from '@angular/core';

import { calendarDayKey, isOtherDay } from '../../core/days/days';
import { CurrencyService } from '../../core/money/currency.service';
import { entryRate, inBase, typedAmount } from '../../core/money/typed-amount';
import type { CurrencyCode, Day } from '../../core/records/values';

const LEAST_AMOUNT = 0.01;

/** What every entry of cash has: an amount in a currency of its own, a day and a note. */
export class CashEntry {
  private readonly money = inject(CurrencyService);

  readonly amount = signal<number | null>(null);
  readonly currencyMode = signal<CurrencyCode>(this.money.getModeValue());
  /** Empty means today. One left open over midnight keeps the day it began on. */
  readonly day = signal<Day | ''>(calendarDayKey(new Date()));
  readonly notes = signal('');

  /** Without a rate, an amount in the other currency would be booked one to one. */
  readonly isValid = (): boolean =>
    (this.amount() ?? 0) >= LEAST_AMOUNT &&
    this.money.isUsable(this.currencyMode()) &&
    this.day() <= calendarDayKey(new Date());

  /** The day, unless it is today: that one is for the server to say. */
  backdatedDay(): Day | undefined {
    const day = this.day();
    return isOtherDay(day) ? day : undefined;
  }

  /** 0 without an amount. */
  amountInBase(): number {
    return inBase(this.money, Math.max(this.amount() ?? 0, 0), this.currencyMode());
  }

  /** The amount as a question repeats it. */
  amountText(fixed = false): string {
    return typedAmount(this.money, this.amount() ?? 0, this.currencyMode(), fixed);
  }

  /** What every request sends of it, at the rate of this moment. */
  toRequest() {
    return {
      amount: this.amount()!,
      currencyMode: this.currencyMode(),
      currencyRate: entryRate(this.money, this.currencyMode()),
      notes: this.notes() || undefined,
    };
  }
}
