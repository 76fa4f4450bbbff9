/*
 * Calculates the month, its days, its labels and its sums for the workers' page, without any
 * shared state. A month is a local Date on its first day; monthsLater moves it and daysOf turns it
 * into the two days a request names.
 */
import { calendarDayKey } from '../../../core/days/days';
import type { Language } from '../../../core/i18n/dictionary';
import type { Day } from '../../../core/records/values';
import type { WorkerCommissionSummary } from '../../../core/records/workers';

/** A calendar month, by its first day at midnight. */
export const monthOf = (date: Date): Date => new Date(date.getFullYear(), date.getMonth(), 1);

/**
 * Date carries a month outside 0 to 11 into the next or previous year: one before January 2028 is
 * December 2027.
 */
export const monthsLater = (month: Date, count: number): Date =>
  new Date(month.getFullYear(), month.getMonth() + count, 1);

/** Its first and last day. */
export function daysOf(month: Date): [from: Day, to: Day] {
  // Day 0 of the following month is the last day of this one, 29 for February 2028.
  const last = new Date(month.getFullYear(), month.getMonth() + 1, 0);
  return [calendarDayKey(month), calendarDayKey(last)];
}

/**
 * The Arabic locale asks for Latin digits beside Arabic month names.
 */
const LOCALES: Record<Language, string> = { ar: 'ar-SY-u-nu-latn', en: 'en-GB' };

export const monthLabel = (month: Date, language: Language): string =>
  month.toLocaleDateString(LOCALES[language], { month: 'long', year: 'numeric' });

/** "7 Mar 21:05" */
export function lineDate(text: string | null | undefined, language: Language): string {
  if (!text) return '';
  // With a T in place of the blank and no offset, the text is read as local time.
  const date = new Date(text.replace(' ', 'T'));
  const day = date.toLocaleDateString(LOCALES[language], { day: 'numeric', month: 'short' });
  const clock = { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' } as const;
  return `${day} ${date.toLocaleTimeString(LOCALES[language], clock)}`;
}

type Figures = Pick<WorkerCommissionSummary, 'workTotal' | 'earned' | 'paid' | 'balance'>;

/** Of all workers. Whoever has had too much in advance lowers nobody else's due. */
export function totals(rows: readonly Partial<Figures>[]) {
  const sum = (amount: (row: Partial<Figures>) => number | undefined) =>
    rows.reduce((total, row) => total + (amount(row) ?? 0), 0);
  // Balances of 12 and -4 give 12 owed, not 8.
  return {
    work: sum((row) => row.workTotal),
    earned: sum((row) => row.earned),
    paid: sum((row) => row.paid),
    owed: sum((row) => Math.max(row.balance ?? 0, 0)),
  };
}
