// Without imports: the store server reads this file too.

/** Half of the last decimal that is kept, and what arithmetic adds. */
const KEPT = 5.001e-7;

/**
 * The amount that somebody typed, worked out from what the books keep of it: 6 decimals in the base
 * currency. 0.571429 dollars at 14,000 were 8,000 pounds and not 8,000.006.
 */
export function enteredAmount(
  kept: number,
  fromKept: (kept: number) => number,
  toKept: (entered: number) => number,
): number {
  const exact = fromKept(kept);
  for (let factor = 1; factor < 1e6; factor *= 10) {
    const entered = Math.round(exact * factor) / factor;
    if (Math.abs(toKept(entered) - kept) <= KEPT) return entered;
  }
  return Math.round(exact * 1e6) / 1e6;
}
