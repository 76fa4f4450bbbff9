// Without imports: the store server reads this file too.

/** Rounds to a number of decimals, halves upwards, judged on the decimal figure: 1.005 is 1.01. Never gives −0. */
export function roundTo(value: number, decimals: number): number {
  const factor = 10 ** decimals;
  const shifted = value * factor;
  // One part in 10^15 lifts figures such as 100.49999999999999 that stand for a half. Of a billion
  // pounds that would be a millionth more each time.
  const lift = Math.min(Math.abs(shifted) * 4 * Number.EPSILON, 0.1);
  return Math.round(shifted + lift) / factor + 0;
}

const quantityFormat = new Intl.NumberFormat('en-US', { maximumFractionDigits: 3 });

/** A quantity as text, "1,234.568" in both languages; empty when there is none. */
export function formatQty(value: number | null | undefined): string {
  if (typeof value !== 'number' || !Number.isFinite(value)) return '';
  return quantityFormat.format(roundTo(value, 3));
}

/**
 * An amount or quantity with its sign in front: "+$5.00", "−3". The default minus is U+2212, as wide
 * as the plus.
 */
export function signedText(
  value: number,
  format: (size: number) => string,
  { minus = '−', zero = '' } = {},
): string {
  const sign = value > 0 ? '+' : value < 0 ? minus : zero;
  return sign + format(Math.abs(value));
}

/** A change of quantity as text, "+2" or "−3"; empty when there is none. */
export function signedQty(value: number | null | undefined): string {
  // Rounded first: what reads as 0 has no sign.
  return value == null ? '' : signedText(roundTo(value, 3), formatQty);
}

export type BalanceTone = 'balance-positive' | 'balance-negative' | 'balance-zero';

/** Who owes whom, as a class. Takes the sign of the amount shown (`CurrencyService.baseAmountSign`). */
export function balanceTone(sign: number): BalanceTone {
  if (sign === 0) return 'balance-zero';
  return sign > 0 ? 'balance-positive' : 'balance-negative';
}
