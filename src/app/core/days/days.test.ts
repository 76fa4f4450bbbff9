/*
 * Checks which business day a time belongs to, how dates are written, and what time a record moved
 * to another day gets. The times have no zone and are read as local ones, so the results don't
 * depend on where the tests run.
 */
import {
  backdatedDateTime,
  businessDayKey,
  type DateForm,
  dateText,
  isDifferentBusinessDay,
} from './days';

it.each([
  ['a night shop before it closes', '2026-03-05T01:59:00', 16, 2, '2026-03-04'],
  ['a night shop once closed', '2026-03-05T02:00:00', 16, 2, '2026-03-05'],
  ['a night shop before midnight', '2026-03-04T23:30:00', 16, 2, '2026-03-04'],
  ['the first of a month', '2026-03-01T00:30:00', 18, 3, '2026-02-28'],
  ['a shop open by day', '2026-03-05T07:00:00', 8, 23, '2026-03-05'],
  ['no hours set', '2026-03-05T01:00:00', null, 2, '2026-03-05'],
  ['an unreadable time', 'soon', 16, 2, ''],
])('business day: %s', (_, time, open, close, expected) => {
  // Only an opening hour above the closing hour moves a time back. With 16 and 2, 01:59 has hour
  // 1, below 2, and goes to 4 March, while 02:00 stays on the 5th.
  expect(businessDayKey(time, open, close)).toBe(expected);
});

it('compares business days only where both are known', () => {
  const night = ['2026-03-04T20:00:00', '2026-03-05T01:59:00'] as const;
  expect(isDifferentBusinessDay(...night, 16, 2)).toBe(false);
  expect(isDifferentBusinessDay(...night, null, 0)).toBe(true);
  // An unreadable time has an empty day, and with one of those the answer is false.
  expect(isDifferentBusinessDay(night[0], 'soon', null, 0)).toBe(false);
});

it.each([
  ['date', '3/7/2026'],
  ['dateTime', '3/7/2026, 9:05:09 PM'],
  ['short', '3/7/26, 9:05 PM'],
  ['medium', 'Mar 7, 2026'],
  ['mediumTime', 'Mar 7, 2026, 9:05:09 PM'],
  ['clock', '09:05 PM'],
  ['clock24', '21:05'],
  ['long', 'March 7, 2026'],
  ['weekday', 'Saturday, March 7, 2026'],
  ['monthDay', 'Mar 7'],
  ['dayFirst', '07/03/2026 21:05'],
  ['isoClock', '2026-03-07 21:05'],
] as [DateForm, string][])('writes a date as "%s"', (form, expected) => {
  expect(dateText('2026-03-07T21:05:09', form)).toBe(expected);
});

it.each([
  ['a day is that day everywhere', '2026-03-07', '3/7/2026'],
  ['nothing', null, '—'],
  ['an unreadable text', 'soon', 'soon'],
])('writes a date: %s', (_, time, expected) => {
  // The dash stands only for a missing time; a text that is no date comes back unchanged.
  expect(dateText(time, 'date', '—')).toBe(expected);
});

describe('moving a record to another day', () => {
  // Just after midnight, the day in Greenwich is still yesterday for places east of it. Today must
  // be the local day here.
  beforeEach(() => vi.useFakeTimers({ now: new Date('2024-03-12T00:05:09') }));
  afterEach(() => vi.useRealTimers());

  it.each([
    ['2024-03-10', '2024-03-10T00:05:09'],
    ['2024-03-12', undefined],
    ['', undefined],
  ])('"%s" is sent as %s', (day, expected) => {
    expect(backdatedDateTime(day)).toBe(expected);
  });
});
