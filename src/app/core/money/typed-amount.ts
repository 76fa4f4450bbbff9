import type { CurrencyCode } from '../records/values';
import type { CurrencyService } from './currency.service';

/** The rate that an entry is sent with: 1 in the base currency, else today's. Read when sending. */
export function entryRate(money: CurrencyService, currency: CurrencyCode): number {
  return currency === money.getBaseCurrency() ? 1 : money.getRateValue();
}

/** An entry in the base currency. */
export function inBase(money: CurrencyService, amount: number, currency: CurrencyCode): number {
  return money.fromDocument(amount, {
    currencyMode: currency,
    currencyRate: entryRate(money, currency),
  });
}

/** A typed amount as a question repeats it: "15000 SYP ≈ $1.00". */
export function typedAmount(
  money: CurrencyService,
  amount: number,
  currency: CurrencyCode,
  fixed = false,
): string {
  const base = money.formatBase(inBase(money, amount, currency), fixed);
  return currency === money.getBaseCurrency() ? base : `${amount} ${currency} ≈ ${base}`;
}
