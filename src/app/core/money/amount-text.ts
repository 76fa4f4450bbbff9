import { roundTo } from '../numbers/numbers.ts';

/** Decimals of a base amount as the server stores it; no amount shows more. */
export const BASE_STORAGE_SCALE = 6;

/** Decimals that keep a small amount from reading as nothing: [from this size on, at least so many]. */
const SMALL_AMOUNTS = [
  [10, 0],
  [1, 2],
  [0.1, 3],
  [0.01, 4],
  [0.001, 5],
] as const;

function decimalsShown(amount: number, decimals: number): number {
  if (amount === 0) return decimals;
  const size = Math.abs(amount);
  const [, least] = SMALL_AMOUNTS.find(([from]) => size >= from) ?? [0, BASE_STORAGE_SCALE];
  return Math.max(decimals, least);
}

// Making a number format costs a hundred times as much as using one.
const formats = new Map<number, Intl.NumberFormat>();

function numberFormat(least: number, most: number): Intl.NumberFormat {
  const key = least * 10 + most;
  let format = formats.get(key);
  if (!format) {
    format = new Intl.NumberFormat('en-US', {
      minimumFractionDigits: least,
      maximumFractionDigits: most,
    });
    formats.set(key, format);
  }
  return format;
}

/**
 * "$1,234.50" or "SYP 1,234.50", the same in both languages. `fixed` shows the currency's own
 * decimals also for small amounts.
 */
export function amountText(
  amount: number,
  currency: string,
  decimals: number,
  fixed: boolean,
): string {
  const shown = fixed ? decimals : decimalsShown(amount, decimals);
  const rounded = roundTo(amount, shown);
  const sign = rounded < 0 ? '-' : '';
  const text = numberFormat(decimals, shown).format(Math.abs(rounded));
  return currency === 'USD' ? `${sign}$${text}` : `SYP ${sign}${text}`;
}

/** "SYP 35 / SYP 140" may take two lines, but no amount loses its currency to the line above. */
export const amountsUnbroken = (amounts: string): string =>
  amounts.replace(/(?<![/+]) /g, '\u00a0');
