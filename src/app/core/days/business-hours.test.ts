/*
 * Checks the range of a business day, whether a time lies in it, and the text of an hour. The
 * range cases use the last day of a year, so one that ends on the next day must change month and
 * year too.
 */
import { businessDayRange, formatHour12, withinBusinessDay } from './business-hours';

it.each<[string, number | null, number, string | null, string?]>([
  ['no hours', null, 5, null],
  ['open day and night', 6, 6, null],
  ['one day', 9, 23, '2026-12-31T09:00:00', '2026-12-31T23:00:00'],
  ['past midnight and New Year', 10, 2, '2026-12-31T10:00:00', '2027-01-01T02:00:00'],
  ['until midnight', 8, 0, '2026-12-31T08:00:00', '2027-01-01T00:00:00'],
  ['nights only', 0, 5, '2026-12-31T00:00:00', '2026-12-31T05:00:00'],
])('business day: %s', (_, openHour, businessDayStartHour, from, until) => {
  const range = businessDayRange('2026-12-31', { openHour, businessDayStartHour });
  // Rows without a range have null as `from`, which makes the expected value null and not an
  // object.
  expect(range).toEqual(from && { from, until });
});

it('begins with the hour it opens at and ends before the one it closes at', () => {
  const hours = businessDayRange('2026-03-07', { openHour: 10, businessDayStartHour: 2 })!;
  const times = ['07T09:59:59', '07T10:00:00', '08T01:59:59', '08T02:00:00'];
  const isIn = (time: string) => withinBusinessDay(time, hours);
  expect(times.map((time) => isIn(`2026-03-${time}`))).toEqual([false, true, true, false]);
  // The empty text is refused before any comparison; "unknown" sorts after the digits and so fails
  // against `until`.
  expect(['', 'unknown'].map(isIn)).toEqual([false, false]);
});

it('writes hours as people say them', () => {
  expect([0, 9, 12, 23, 24, -1].map(formatHour12)).toEqual([
    '12:00 AM',
    '9:00 AM',
    '12:00 PM',
    '11:00 PM',
    '12:00 AM',
    '11:00 PM',
  ]);
});
