import type { CurrencyCode } from '../records/values';

export function isCurrencyCode(code: unknown): code is CurrencyCode {
  return code === 'USD' || code === 'SYP';
}

/**
 * An amount in another currency. The rate is pounds per dollar, whichever of them is the base;
 * an amount that cannot be converted stays as it is.
 */
export function convert(amount: number, from: string, to: string, rate: number): number {
  if (from === 'USD' && to === 'SYP') return amount * rate;
  if (from === 'SYP' && to === 'USD' && rate > 0) return amount / rate;
  return amount;
}
