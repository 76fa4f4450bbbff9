import type { DiscountType } from '../records/values';
import { changeDue, discountAmount, isWithinRoundingCap, paidTowards } from './sale-totals';

it.each<[string, DiscountType, number | null, number, number]>([
  ['10 %', 'PERCENTAGE', 10, 20.3, 2.03],
  ['more than everything', 'PERCENTAGE', 150, 20, 20],
  ['an amount', 'FIXED', 5, 20, 5],
  ['an amount above the subtotal', 'FIXED', 25, 20, 20],
  ['a negative one', 'FIXED', -5, 20, 0],
  ['an emptied field', 'PERCENTAGE', null, 20, 0],
  ['a number left over from a discount that was taken back', 'NONE', 10, 20, 0],
])('discount of %s', (_, type, value, subtotal, expected) => {
  expect(discountAmount(subtotal, type, value)).toBeCloseTo(expected, 9);
});

// 13 are due in cash; a total of 18 may lie behind it, of which the client's credit pays 5.
it.each([
  ['nothing typed pays what is due', null, 13, 0],
  ['a typed 0 pays later', 0, 0, 0],
  ['a part', 10, 10, 0],
  ['a large note', 20, 13, 7],
  ['less than a coin short', 12.996, 13, 0],
])('%s', (_, typed, paid, change) => {
  expect(paidTowards(13, typed, 2)).toBe(paid);
  expect(changeDue(13, typed, 2)).toBeCloseTo(change, 9);
});

it.each([
  [0.5, 0.5, true],
  [-0.5 - 1e-12, 0.5, true],
  [0.51, 0.5, false],
  [99, 0, true],
  [99, null, true],
])('a difference of %d under a limit of %d: %s', (difference, cap, expected) => {
  expect(isWithinRoundingCap(difference, cap)).toBe(expected);
});
