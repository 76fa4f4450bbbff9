const MINUTE_MS = 60_000;

/** How long ago a draft was saved; null for no readable time, or one that is still to come. */
export function draftAge(savedAt: string, now: Date) {
  const minutes = Math.floor((now.getTime() - new Date(savedAt).getTime()) / MINUTE_MS);
  if (!(minutes >= 0)) return null;
  if (minutes < 1) return { count: null, unit: 'draftAgeJustNow' } as const;
  if (minutes < 60) return { count: minutes, unit: 'draftAgeMinutes' } as const;
  const hours = Math.floor(minutes / 60);
  if (hours < 24) return { count: hours, unit: 'draftAgeHours' } as const;
  return { count: Math.floor(hours / 24), unit: 'draftAgeDays' } as const;
}
