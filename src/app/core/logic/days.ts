import type { Day } from '../records/values';

/** The day of an instant in Greenwich; for rules that say so. The shop's own day is `calendarDayKey`. */
export function utcDay(time = new Date()): Day {
  return time.toISOString().slice(0, 10);
}
