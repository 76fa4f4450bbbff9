import type { Day } from '../records/values';
import { calendarDayKey } from './days';

export type Period =
  | 'today'
  | 'yesterday'
  | 'thisWeek'
  | 'last7Days'
  | 'last30Days'
  | 'thisMonth'
  | 'lastMonth'
  | 'thisYear'
  | 'lastYear'
  | 'allTime';

/** First and last day of a period, both inside it; weeks begin on Monday. */
export function periodRange(period: Period, today: Day): [from: Day, to: Day] {
  const [year = 0, month = 0, date = 0] = today.split('-').map(Number);
  // Days before the first of a month count back into the one before.
  const day = (monthOffset: number, dayOfMonth: number) =>
    calendarDayKey(new Date(year, month - 1 + monthOffset, dayOfMonth));
  const daysSinceMonday = (new Date(year, month - 1, date).getDay() + 6) % 7;
  const ranges: Record<Period, [Day, Day]> = {
    today: [today, today],
    yesterday: [day(0, date - 1), day(0, date - 1)],
    thisWeek: [day(0, date - daysSinceMonday), today],
    last7Days: [day(0, date - 6), today],
    last30Days: [day(0, date - 29), today],
    thisMonth: [day(0, 1), today],
    lastMonth: [day(-1, 1), day(0, 0)],
    thisYear: [`${year}-01-01`, today],
    lastYear: [`${year - 1}-01-01`, `${year - 1}-12-31`],
    allTime: ['2000-01-01', today],
  };
  return ranges[period];
}
