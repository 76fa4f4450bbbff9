import type { ApiError } from '../records/server';

/** What a request was about, as it is now, when it was refused for being out of date; else null. */
export function presentRecord<Found>(failure: unknown): Found | null {
  const refusal = (failure as { error?: Partial<ApiError> | null } | null)?.error;
  return refusal?.code === 'CHANGED_MEANWHILE' ? ((refusal.current ?? null) as Found | null) : null;
}
