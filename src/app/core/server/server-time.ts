/** A smaller difference comes from the way that an answer has taken. */
const LEAST_MS = 30_000;

/** How far the store's clock is ahead of this device's. */
let aheadMs = 0;

/** Somebody, or the network, may set the clock of a till while goods are being counted at it. */
export function noteServerTime(date: string | null): void {
  const difference = Date.parse(date ?? '') - serverNow();
  if (Math.abs(difference) > LEAST_MS) aheadMs += difference;
}

/** By the store's clock, in milliseconds. */
export const serverNow = (): number => Date.now() + aheadMs;
