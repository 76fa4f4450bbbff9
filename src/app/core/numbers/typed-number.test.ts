/*
 * Checks how written numbers are read, first by rows of single cases, then by random amounts that
 * are written out in several ways and must come back unchanged. The rows settle what a comma or
 * point means where it could either group thousands or start a fraction.
 */
import * as fc from 'fast-check';

import { readNumber } from './typed-number';

// Exactly three digits behind a comma are thousands, unless the figure starts with 0: `1,400` is
// 1400, but `0,500` is 0.5 and `1,4000` is 1.4.
it.each([
  ['1,400', 1400],
  ['45,000', 45000],
  ['1,500,000', 1500000],
  ['١٬٤٠٠', 1400],
  ['1 400', 1400],
  ['12,5', 12.5],
  ['12،5', 12.5],
  ['١٢٫٥', 12.5],
  ['۱۲٫۵', 12.5],
  ['0,500', 0.5],
  ['1,4000', 1.4],
  [',5', 0.5],
  ['1,234.5', 1234.5],
  ['1.234,5', 1234.5],
  ['1.400', 1.4],
  ['١٫٤٠٠', 1.4],
  ['1.500.000', 1500000],
  ['SYP 1,400', 1400],
  ['1,400 ل.س', 1400],
  ['ل.س 1,400.50', 1400.5],
  ['−$3.00', -3],
  ['12.', 12],
  ['1,400,', 1400],
  ['12..5', 12.5],
])('%j is %s', (text, expected) => {
  expect(readNumber(text)).toBe(expected);
});

it.each(['', ' ', '-', '.', 'SYP', '1,500,00', '1.2.3', '12 5', '1e5', '2027-01-31'])(
  '%j is no number',
  (text) => {
    expect(readNumber(text)).toBeNull();
  },
);

// A quantity's only comma is a decimal one; with two commas, or a point as well, it groups.
it.each([
  ['1,250', 1.25],
  ['1.250', 1.25],
  ['1,250.5', 1250.5],
  ['1,250,000', 1250000],
  ['1 250', 1250],
])('%j kilograms are %s', (text, expected) => {
  expect(readNumber(text, { measured: true })).toBe(expected);
});

it('reads every amount as it was meant, however people write it', () => {
  // Puts the sign before each block of three digits counted from the end: 1234567 becomes
  // 1,234,567.
  const grouped = (sign: string) => (whole: string) => whole.replace(/\B(?=(\d{3})+$)/g, sign);
  const ways: [group: (whole: string) => string, decimal: string][] = [
    [(whole) => whole, '.'],
    [(whole) => whole, ','],
    [grouped(','), '.'],
    [grouped(' '), ','],
    [grouped('.'), ','],
    [grouped('٬'), '٫'],
  ];
  const arabic = (text: string) => text.replace(/\d/g, (digit) => '٠١٢٣٤٥٦٧٨٩'[Number(digit)]!);
  const amount = fc.record({
    whole: fc.integer({ min: 0, max: 9_999_999_999 }),
    cents: fc.constantFrom('', '5', '50', '05', '99'),
    way: fc.constantFrom(...ways),
    digits: fc.constantFrom(String, arabic),
    around: fc.constantFrom(['', ''], ['SYP ', ''], ['$', ''], ['', ' ل.س']),
  });
  fc.assert(
    fc.property(amount, ({ whole, cents, way: [group, decimal], digits, around }) => {
      // A single point never groups: nobody could tell 1.400 from 1.4.
      fc.pre(cents !== '' || group('1400') !== '1.400' || whole < 1000 || whole > 999_999);
      const figures = group(String(whole)) + (cents && decimal + cents);
      const text = around[0] + digits(figures) + around[1];
      // Without cents this reads `1400.`, which is 1400.
      expect(readNumber(text)).toBe(Number(`${whole}.${cents}`));
    }),
  );
});
