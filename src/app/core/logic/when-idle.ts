/** Runs something that nobody waits for once the page has nothing better to do. */
export const whenIdle: (work: () => void) => void =
  // Safari has no idle time to offer.
  globalThis.requestIdleCallback ?? setTimeout;
