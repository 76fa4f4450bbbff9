import { dateText, readTime } from '../../../core/days/days';
import type { DateTime, Day } from '../../../core/records/values';

/** 1/5/2024 09:05 AM */
export function formatDateTime(time: DateTime): string {
  return `${dateText(time, 'date')} ${dateText(time, 'clock')}`.trim();
}

/** The clock alone on the day itself, with month and day when it was entered on another. */
export function formatEntryTime(time: DateTime | null | undefined, day: DateTime | Day): string {
  if (!time || !readTime(time)) return '—';
  const clock = dateText(time, 'clock');
  return time.slice(0, 10) === day.slice(0, 10) ? clock : `${dateText(time, 'monthDay')} ${clock}`;
}
