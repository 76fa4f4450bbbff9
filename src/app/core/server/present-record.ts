import { hasChangedMeanwhile } from './error-text';

/** What a request was about, as it is now, when it was refused for being out of date; else null. */
export const presentRecord = <Found>(failure: unknown): Found | null =>
  hasChangedMeanwhile(failure) ? ((failure.error.current ?? null) as Found | null) : null;
