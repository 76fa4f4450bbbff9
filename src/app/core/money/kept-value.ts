import { roundTo } from '../numbers/numbers.ts';

/** What is owed in the currency that is not the books' own, and the value in base that it is kept at. */
export interface Kept {
  native: number;
  value: number;
}

/** Something that raises what is owed; below 0 it lowers it. */
export interface KeptChange {
  native: number;
  /** In base, what it is worth today. */
  worth: number;
  /** In base: money for an invoice takes off the account what the invoice is booked with. */
  booked?: number;
}

/**
 * What an account is kept at after a change in its own currency. A debt is cleared at the value it is kept
 * at, so that it is gone once it is paid; only what comes in anew counts at today's.
 */
export function valueAfter({ native, value }: Kept, change: KeptChange): number {
  const { worth, booked = NaN } = change;
  const left = roundTo(native + change.native, 2);
  if (left === 0) return 0;
  const isLess = Math.abs(left) < Math.abs(native);
  const kept = isLess ? [value + booked, (value * left) / native] : [value + worth];
  const isTurned = native * left <= 0;
  const sound = isTurned ? undefined : kept.find((each) => each * left > 0);
  return sound ?? (worth * left) / change.native;
}
