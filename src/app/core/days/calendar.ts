import type { DateTime, Day } from '../records/values';

/** Days as text, counted without a clock: no time zone and no summer time can shift them. */
const midnight = (day: Day | DateTime): Date => new Date(`${day.slice(0, 10)}T00:00:00Z`);
const dayOf = (date: Date): Day => date.toISOString().slice(0, 10);

export function addDays(day: Day | DateTime, days: number): Day {
  const date = midnight(day);
  date.setUTCDate(date.getUTCDate() + days);
  return dayOf(date);
}

export interface Period {
  durationValue: number;
  durationUnit: 'MONTH' | 'DAY';
}

/** The last day of a period. A day that the last month lacks rolls over into the next one. */
export function periodEnd(startDate: Day, { durationValue, durationUnit }: Period): Day {
  if (durationUnit === 'DAY') return addDays(startDate, durationValue - 1);
  const next = midnight(startDate);
  next.setUTCMonth(next.getUTCMonth() + durationValue);
  return addDays(dayOf(next), -1);
}

/** Whole years on a day; none without a birth date or with one still to come. */
export function ageOn(today: Day, birthDate: Day | null | undefined): number | null {
  if (!birthDate || birthDate > today) return null;
  const years = Number(today.slice(0, 4)) - Number(birthDate.slice(0, 4));
  return today.slice(5) < birthDate.slice(5) ? years - 1 : years;
}
