/** Leaves work for a moment in which the page has nothing else to do. */
export function whenIdle(work: () => void): void {
  // Safari has no idle time to offer.
  (globalThis.requestIdleCallback ?? setTimeout)(work);
}
