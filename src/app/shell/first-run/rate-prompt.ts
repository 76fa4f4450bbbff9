/** What is known about the exchange rate, as `CurrencyService` reports it. */
export interface RateFacts {
  /** A rate was ever stored on this device. */
  rateEverSet?: boolean;
  /** Where the server's shared rate comes from; null while the server has not answered. */
  serverSource?: string | null;
  /** Pounds per dollar. */
  serverRate?: number | null;
  rateSetToday?: boolean;
  snoozed?: boolean;
}

export type RatePrompt = 'FIRST_TIME' | 'SERVER_MISSING' | 'DAILY' | 'NONE';

/** Whether an administrator is asked for the day's exchange rate, and why. */
export function decideRatePrompt(facts: RateFacts = {}): RatePrompt {
  if (!facts.rateEverSet) return 'FIRST_TIME';
  if (facts.serverSource != null && !hasUsableServerRate(facts)) return 'SERVER_MISSING';
  return facts.rateSetToday || facts.snoozed ? 'NONE' : 'DAILY';
}

function hasUsableServerRate({ serverSource, serverRate }: RateFacts): boolean {
  // 1 is what a server answers that was never told a rate.
  return serverSource !== 'NONE' && Number.isFinite(serverRate) && serverRate! > 1;
}
