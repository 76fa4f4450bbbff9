import type { DiscountType } from '../records/values';
import { roundTo } from '../numbers/numbers';

/** A difference that only arithmetic makes must not put an amount outside of its limit. */
const TOLERANCE = 1e-9;

/**
 * What a discount takes off, in the currency of the subtotal. `value` is a percentage or an amount in
 * that currency; it never takes more than there is.
 */
export function discountAmount(subtotal: number, type: DiscountType, value: number | null): number {
  if (type === 'NONE' || value === null || !(value > 0) || subtotal <= 0) return 0;
  return Math.min(type === 'PERCENTAGE' ? (subtotal * value) / 100 : value, subtotal);
}

/** What is left to pay in cash once the client's credit is used up; never below 0. */
export function dueAfterCredit(total: number, credit: number): number {
  return Math.max(total - Math.max(credit, 0), 0);
}

/**
 * What of the cash that is due counts as paid. Nothing typed pays all of it, a typed 0 pays later; more
 * is change, and a rest below the smallest coin is none.
 */
export function paidTowards(due: number, typed: number | null, decimals: number): number {
  const paid = Math.min(Math.max(typed ?? due, 0), due);
  return roundTo(due - paid, decimals) === 0 ? due : paid;
}

/** Change for the client; 0 while the price is not covered. */
export function changeDue(due: number, typed: number | null, decimals: number): number {
  const change = (typed ?? due) - due;
  return roundTo(change, decimals) > 0 ? change : 0;
}

/** Whether a total may be rounded by this much; a limit of 0 or none allows everything. */
export function isWithinRoundingCap(difference: number, cap: number | null): boolean {
  return !cap || cap < 0 || Math.abs(difference) <= cap + TOLERANCE;
}
