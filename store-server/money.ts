import { addDays } from '../src/app/core/days/calendar.ts';
import { roundTo } from '../src/app/core/numbers/numbers.ts';
import type { ExchangeRateSettings } from '../src/app/core/records/settings';
import type { CurrencyCode } from '../src/app/core/records/values';
import { badRequest, conflict } from './refusals.ts';
import type { Shop } from './shop.ts';
import type { StoreData } from './state.ts';

export { addDays };

/** How a document counts: its currency, and pounds per dollar (1 in the base currency). */
export interface Denomination {
  currencyMode: CurrencyCode;
  currencyRate: number;
}

/** As the tills round, but alike on both sides of zero: what is taken back must be what was booked. */
export function round(value: number, decimals: number): number {
  const size = roundTo(Math.abs(value), decimals);
  return value < 0 && size > 0 ? -size : size;
}

/** Base amounts, quantities and unit costs are kept to 6 decimals. */
export const exact = (value: number): number => round(value, 6);

/** Beyond it, amounts could no longer be kept exactly enough for the books to add up. */
export const largestAmount = 10_000_000_000;

/** For sentences, in either language. */
export const grouped = (value: number): string =>
  value.toLocaleString('en', { maximumFractionDigits: 6 });

/** An amount or a quantity that goes into the journals. */
export function bookable(value: number): number {
  if (Math.abs(value) <= largestAmount) return exact(value);
  throw badRequest({
    en: `Nothing larger than ${grouped(largestAmount)} can be booked.`,
    ar: `لا يمكن تسجيل ما هو أكبر من ${grouped(largestAmount)}.`,
  });
}

/** Amounts in a document's own currency. */
export const cents = (value: number): number => round(value, 2);

/** As it changes hands: nobody has half a pound. */
export const inCash = (amount: number, currency: CurrencyCode): number =>
  round(amount, currency === 'SYP' ? 0 : 2);

/** What remains of rounding is no debt. */
export const isNothing = (amount: number): boolean => Math.abs(amount) < 0.00005;

export const sum = <T>(rows: Iterable<T>, amount: (row: T) => number): number => {
  let total = 0;
  for (const row of rows) total += amount(row);
  return exact(total);
};

export const baseCurrency = (data: StoreData): CurrencyCode => data.setup.baseCurrency ?? 'USD';

/** Both, the base currency first. */
export const currencies = (data: StoreData): CurrencyCode[] =>
  baseCurrency(data) === 'USD' ? ['USD', 'SYP'] : ['SYP', 'USD'];

/** The one that the books are not kept in. */
export const otherCurrency = (data: StoreData): CurrencyCode => currencies(data)[1]!;

export const convert = (
  amount: number,
  from: CurrencyCode,
  to: CurrencyCode,
  rate: number,
): number => (from === to ? amount : exact(to === 'USD' ? amount / rate : amount * rate));

/** Some screens send the day's rate with the base currency as well; it means nothing there. */
export function denomination(
  data: StoreData,
  currencyMode: CurrencyCode,
  currencyRate: number | null,
): Denomination {
  if (currencyMode === baseCurrency(data)) return { currencyMode, currencyRate: 1 };
  if (!currencyRate || currencyRate <= 0) {
    throw badRequest({
      en: 'An amount in the other currency needs an exchange rate above 0.',
      ar: 'أدخل سعر صرف أكبر من الصفر للمبلغ بالعملة الأخرى.',
    });
  }
  return { currencyMode, currencyRate };
}

export const toBase = (data: StoreData, amount: number, money: Denomination): number =>
  exact(convert(amount, money.currencyMode, baseCurrency(data), money.currencyRate));

export const fromBase = (data: StoreData, amount: number, money: Denomination): number =>
  convert(amount, baseCurrency(data), money.currencyMode, money.currencyRate);

/** The rate an administrator saved, else that of the latest record made in the other currency. */
export function sharedRate(data: StoreData): ExchangeRateSettings {
  if (data.exchangeRate !== null) return { rate: data.exchangeRate, source: 'SETTING' };
  return data.latestRate
    ? { rate: data.latestRate.rate, source: 'TRANSACTION' }
    : { rate: null, source: 'NONE' };
}

/**
 * An amount kept in a product's pricing currency (none is the base), in another currency at the
 * store's rate. Null while that needs a rate and the store knows none.
 */
export function convertPrice(
  data: StoreData,
  amount: number,
  from: CurrencyCode | null,
  to: CurrencyCode | null,
  rate = sharedRate(data).rate,
): number | null {
  const [source, target] = [from ?? baseCurrency(data), to ?? baseCurrency(data)];
  if (source === target) return exact(amount);
  return rate ? convert(amount, source, target, rate) : null;
}

/** A value that is about to be booked: it must be known. */
export function known(value: number | null): number {
  if (value === null) {
    throw conflict(
      { en: 'Set the exchange rate first.', ar: 'حدّد سعر الصرف أولاً.' },
      { code: 'EXCHANGE_RATE_NOT_SET' },
    );
  }
  return value;
}

const two = (value: number): string => String(value).padStart(2, '0');

/** The store's local time without a zone; screens cut characters out of it. */
export function localTime(date: Date): string {
  const day = `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())}`;
  return `${day}T${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`;
}

/** The business date of a record: as sent, else its arrival. */
export function businessDate(shop: Shop, sent: string | null | undefined): string {
  if (!sent) return shop.now;
  // A device may live in another zone, so that its day has begun before the store's.
  if (sent.slice(0, 10) > addDays(shop.now, 1))
    throw badRequest({
      en: 'The date lies in the future.',
      ar: 'لا يمكن أن يكون التاريخ في المستقبل.',
    });
  return sent;
}

/** The business date of a record for which only the day was chosen. */
export const businessDay = (shop: Shop, sent: string | null | undefined): string =>
  businessDate(shop, sent && sent !== shop.now.slice(0, 10) ? `${sent}T00:00:00` : null);

/** Order of records by date, then as they were made. */
export const oldestFirst = (
  a: { date: string; id: number },
  b: { date: string; id: number },
): number => (a.date === b.date ? a.id - b.id : a.date < b.date ? -1 : 1);

/** Whole days from one date to a later one. */
export const daysBetween = (from: string, to: string): number =>
  Math.round((Date.parse(to.slice(0, 10)) - Date.parse(from.slice(0, 10))) / 86_400_000);
