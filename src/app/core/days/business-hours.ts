import type { CashBookSettings } from '../records/settings';
import type { DateTime, Day } from '../records/values';
import { calendarDayKey } from './days';

/** The hours of one business day, written like the times they are compared with. */
export interface BusinessHours {
  from: DateTime;
  /** No longer a part of it. */
  until: DateTime;
}

export function nextCalendarDate(day: Day): Day {
  const [year = 0, month = 0, date = 0] = day.split('-').map(Number);
  return calendarDayKey(new Date(year, month - 1, date + 1));
}

/** Null where the calendar day counts: without an opening hour, or when the shop never closes. */
export function businessDayRange(
  day: Day,
  { openHour, businessDayStartHour: closeHour }: CashBookSettings,
): BusinessHours | null {
  if (openHour === null || openHour === closeHour) return null;
  const at = (onDay: Day, hour: number) => `${onDay}T${String(hour).padStart(2, '0')}:00:00`;
  const lastDay = openHour > closeHour ? nextCalendarDate(day) : day;
  return { from: at(day, openHour), until: at(lastDay, closeHour) };
}

/** The server's times have no zone, so that they compare as texts. */
export function withinBusinessDay(
  time: DateTime | null | undefined,
  { from, until }: BusinessHours,
): boolean {
  return !!time && time >= from && time < until;
}

/** "9:00 AM", in both languages. */
export function formatHour12(hour: number): string {
  const ofDay = ((hour % 24) + 24) % 24;
  return `${ofDay % 12 || 12}:00 ${ofDay < 12 ? 'AM' : 'PM'}`;
}
