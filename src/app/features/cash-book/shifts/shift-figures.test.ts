/*
 * Checks the wording of a shift's length and of its difference, together with the tone that goes
 * with it.
 */
import type { Shift } from '../../../core/records/cash';
import { differenceText, differenceTone, duration } from './shift-figures';

it.each([
  ['2025-03-07T09:00:00', '2025-03-07T11:05:00', '2h 5m'],
  ['2025-03-07T09:00:00', '2025-03-07T12:00:00', '3h 0m'],
  ['2025-03-07T09:00:00', '2025-03-07T09:59:59', '59m'],
  ['2025-03-07T13:00:00', null, '1h 30m'],
  ['', null, '—'],
])('a shift from %s to %s lasts %s', (openedAt, closedAt, expected) => {
  // Stands in for the end of a shift that is still open: 13:00 to 14:30 is 1h 30m. Begun minutes
  // are dropped, so 59m 59s reads 59m.
  const now = new Date(2025, 2, 7, 14, 30);
  expect(duration({ openedAt, closedAt } as Shift, now)).toBe(expected);
});

// Zero has a sign and a tone of its own, whereas null has neither. String serves as the formatter,
// so the bare number shows.
it.each([
  [0, '+0', 'balance-zero'],
  [-0.004, '-0.004', 'down'],
  [5, '+5', 'up'],
  [null, '0', undefined],
])('a difference of %s reads %s', (difference, text, tone) => {
  expect([differenceText(difference, String), differenceTone(difference)]).toEqual([text, tone]);
});
