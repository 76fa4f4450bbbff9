/*
 * Checks rounding, and how quantities and signs are written, with figures that binary fractions or
 * a lost sign could spoil.
 */
import { formatQty, roundTo, signedQty, signedText } from './numbers';

// Halves go upwards, not away from zero: 2.5 gives 3 and -2.5 gives -2. `toBe` tells 0 from −0,
// which the last row relies on.
it.each([
  [0.1 + 0.2 - 0.1, 6, 0.2],
  [0.086 * 2.5, 2, 0.22],
  [0.5 * 1.15, 2, 0.58],
  [-0.5 * 1.15, 2, -0.57],
  [2.5, 0, 3],
  [-2.5, 0, -2],
  [-0.0000001, 6, 0],
])('rounds %s to %s decimals', (value, decimals, expected) => {
  expect(roundTo(value, decimals)).toBe(expected);
});

it.each([
  [1234.5678, '1,234.568', '+1,234.568'],
  [2, '2', '+2'],
  [-3, '-3', '−3'],
  [-0.0004, '0', '0'],
  [undefined, '', ''],
  [NaN, '', ''],
])('writes the quantity %s', (value, plain, signed) => {
  expect([formatQty(value), signedQty(value)]).toEqual([plain, signed]);
});

it('writes the sign that a screen asks for', () => {
  const dollars = (size: number) => `$${size}`;
  const asShifts = { minus: '-', zero: '+' };
  expect([-5, 0].map((value) => signedText(value, dollars))).toEqual(['−$5', '$0']);
  expect([-5, 0].map((value) => signedText(value, dollars, asShifts))).toEqual(['-$5', '+$0']);
});
