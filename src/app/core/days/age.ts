import type { Day } from '../records/values';

/** Whole years on a day; none without a birth date or with one still to come. */
export function ageOn(today: Day, birthDate: Day | null | undefined): number | null {
  if (!birthDate || birthDate > today) return null;
  const years = Number(today.slice(0, 4)) - Number(birthDate.slice(0, 4));
  return today.slice(5) < birthDate.slice(5) ? years - 1 : years;
}
