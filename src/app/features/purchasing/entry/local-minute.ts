import { dateText, readTime } from '../../../core/days/days';

/** A time as a date-and-time field holds it, "2026-03-07T14:05"; empty for none. */
export function localMinute(time: Date | string | null | undefined): string {
  return readTime(time) ? dateText(time, 'isoClock').replace(' ', 'T') : '';
}
