import type { DateTime, Day } from '../records/values';

/** What a date field holds while it is no day yet. Later than every day, and refused like a later one. */
export const UNFINISHED_DAY = 'unfinished';

type Time = Date | string | null | undefined;

function twoDigits(part: number): string {
  return String(part).padStart(2, '0');
}

/** A day alone is its midnight here; null for what is no time. */
export function readTime(time: Time): Date | null {
  if (!time) return null;
  // A day alone would be read as midnight in Greenwich, which is another day in half the world.
  const read = new Date(isDay(time) ? `${time}T00:00:00` : time);
  return Number.isNaN(read.getTime()) ? null : read;
}

function isDay(time: Date | string): boolean {
  return typeof time === 'string' && /^\d{4}-\d\d-\d\d$/.test(time);
}

/** The day by the clock on the wall. */
export function calendarDayKey(date: Date): Day {
  const year = String(date.getFullYear()).padStart(4, '0');
  return `${year}-${twoDigits(date.getMonth() + 1)}-${twoDigits(date.getDate())}`;
}

/** The day of an instant in Greenwich; only for rules that say so. */
export function utcDay(time = new Date()): Day {
  return time.toISOString().slice(0, 10);
}

/**
 * The shop's day of a time: one that opens in the evening and closes after midnight still works on
 * yesterday's day until it closes. Empty for an unreadable time.
 */
export function businessDayKey(time: Time, openHour: number | null, closeHour: number): Day | '' {
  const date = readTime(time);
  if (!date) return '';
  const closesAfterMidnight = openHour !== null && openHour > closeHour;
  if (closesAfterMidnight && date.getHours() < closeHour) date.setDate(date.getDate() - 1);
  return calendarDayKey(date);
}

export function isDifferentBusinessDay(
  a: Time,
  b: Time,
  openHour: number | null,
  closeHour: number,
): boolean {
  const [dayA, dayB] = [a, b].map((time) => businessDayKey(time, openHour, closeHour));
  return dayA !== '' && dayB !== '' && dayA !== dayB;
}

/** Whether a chosen day is another one than today; none chosen means today. */
export function isOtherDay(day: Day | '' | null | undefined): day is Day {
  return !!day && day !== calendarDayKey(new Date());
}

/** The date of a record moved to another day, at the present time of day. None for today: the server dates it. */
export function backdatedDateTime(day: Day | null | undefined): DateTime | undefined {
  if (!isOtherDay(day)) return undefined;
  const now = new Date();
  return `${day}T${[now.getHours(), now.getMinutes(), now.getSeconds()].map(twoDigits).join(':')}`;
}

const DATE_FORMS = {
  /** 3/7/2026 */
  date: {},
  /** 3/7/2026, 9:05:09 PM */
  dateTime: {
    year: 'numeric',
    month: 'numeric',
    day: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
    second: '2-digit',
  },
  /** 3/7/26, 9:05 PM */
  short: { dateStyle: 'short', timeStyle: 'short' },
  /** 3/7/26 */
  shortDay: { dateStyle: 'short' },
  /** Mar 7, 2026 */
  medium: { dateStyle: 'medium' },
  /** Mar 7, 2026, 9:05:09 PM */
  mediumTime: { dateStyle: 'medium', timeStyle: 'medium' },
  /** 09:05 PM */
  clock: { hour: '2-digit', minute: '2-digit' },
  /** 21:05 */
  clock24: { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' },
  /** March 7, 2026 */
  long: { dateStyle: 'long' },
  /** Saturday, March 7, 2026 */
  weekday: { dateStyle: 'full' },
  /** Mar 7 */
  monthDay: { month: 'short', day: 'numeric' },
} satisfies Record<string, Intl.DateTimeFormatOptions>;

/** "isoClock" is 2026-03-07 21:05, "dayFirst" 07/03/2026 21:05. */
export type DateForm = keyof typeof DATE_FORMS | 'isoClock' | 'dayFirst';

const dateFormats = new Map<DateForm, Intl.DateTimeFormat>();

function dateFormat(form: keyof typeof DATE_FORMS): Intl.DateTimeFormat {
  let format = dateFormats.get(form);
  if (!format) {
    format = new Intl.DateTimeFormat('en-US', DATE_FORMS[form]);
    dateFormats.set(form, format);
  }
  return format;
}

/** Some browsers put a narrow blank before AM and PM, which receipt printers do not know. */
export function withPlainBlanks(time: string): string {
  return time.replace(/\u202f/g, ' ');
}

/** A date as text, in English in both languages; an unreadable one stays as it is. */
export function dateText(time: Time, form: DateForm, missing = ''): string {
  if (!time) return missing;
  const date = readTime(time);
  if (!date) return String(time);
  if (form === 'isoClock' || form === 'dayFirst') {
    const day = calendarDayKey(date);
    const dayText = form === 'isoClock' ? day : day.split('-').reverse().join('/');
    return `${dayText} ${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
  }
  return withPlainBlanks(dateFormat(form).format(date));
}
