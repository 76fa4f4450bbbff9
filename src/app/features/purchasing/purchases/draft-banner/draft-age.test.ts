/*
 * Checks that a draft's age is rounded down to whole units and that a future or unreadable time
 * has none.
 */
import { draftAge } from './draft-age';

// 23 h 59 min counts as 23 hours, 49 h as 2 days.
it.each([
  ['2026-03-07T09:59:30Z', 'draftAgeJustNow', null],
  ['2026-03-07T09:01:00Z', 'draftAgeMinutes', 59],
  ['2026-03-06T10:01:00Z', 'draftAgeHours', 23],
  ['2026-03-05T09:00:00Z', 'draftAgeDays', 2],
  ['2026-03-07T10:01:00Z', undefined, undefined],
  ['yesterday', undefined, undefined],
])('a draft saved at %s', (savedAt, unit, count) => {
  const age = draftAge(savedAt, new Date('2026-03-07T10:00:00Z'));
  expect([age?.unit, age?.count]).toEqual([unit, count]);
});
