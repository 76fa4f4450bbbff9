import type { Shareholder } from '../../../../core/records/equity';
import { isDivided, sharesAfterLeaving, sharesBesideNew, shareTotal } from './shares';

/** The last name comes first: the order of the names decides who takes the rest. */
const partners = (...shares: number[]) =>
  shares
    .map((ownershipPercentage, index) => ({
      id: index + 1,
      name: 'ABCD'[index]!,
      ownershipPercentage,
      active: true,
    }))
    .reverse() as Shareholder[];

const shares = (rows: { newPercentage: number | null }[]) => rows.map((row) => row.newPercentage);

it.each([
  [[50, 30, 20], 10, [45, 27, 18]],
  [[50, 50], 33.33, [33.34, 33.33]],
  [[33.33, 33.33, 33.34], 10, [30, 30, 30]],
  [[60, 40], 100, [0, 0]],
])('of %s, a new partner with %d leaves %s', (before, newShare, expected) => {
  const rows = sharesBesideNew(partners(...before), newShare);
  expect(shares(rows)).toEqual(expected);
  expect(isDivided(rows, newShare)).toBe(true);
});

it.each([
  [
    [50, 30],
    [62.5, 37.5],
  ],
  [
    [33.33, 33.34],
    [49.99, 50.01],
  ],
  [
    [30, 30, 30],
    [33.33, 33.33, 33.34],
  ],
  [[0], [100]],
  // Nobody else had anything: they have to say who takes it.
  [
    [0, 0],
    [null, null],
  ],
  // He has left already, and only the answer was lost.
  [
    [60, 40],
    [60, 40],
  ],
])('when a partner with the rest of %s leaves, the others have %s', (before, expected) => {
  expect(shares(sharesAfterLeaving(partners(...before)))).toEqual(expected);
});

it('takes no share below nothing, although the sum is right', () => {
  const rows = sharesBesideNew(partners(50, 50), 0);
  rows[0]!.newPercentage = 110;
  rows[1]!.newPercentage = -10;
  expect([shareTotal(rows), isDivided(rows)]).toEqual([100, false]);
});
