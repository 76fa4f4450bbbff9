/*
 * Compares the free and the fixed way of writing the same amount.
 */
import { amountText } from './amount-text';

// Free, 0.125 gets three decimals and 0.0004 up to six; fixed, −0.125 becomes −0.12 because halves
// go upwards. What rounds to zero loses its minus, and a code other than USD is written as SYP.
it.each([
  [1234.5, 'USD', 2, '$1,234.50', '$1,234.50'],
  [-1234.5, 'USD', 2, '-$1,234.50', '-$1,234.50'],
  [1234.5, 'SYP', 2, 'SYP 1,234.50', 'SYP 1,234.50'],
  [-1234.5, 'SYP', 2, 'SYP -1,234.50', 'SYP -1,234.50'],
  [1234.5, 'USD', 3, '$1,234.500', '$1,234.500'],
  [1234.5, 'SYP', 0, 'SYP 1,235', 'SYP 1,235'],
  [2.5, 'SYP', 0, 'SYP 2.5', 'SYP 3'],
  [9.999, 'USD', 2, '$10.00', '$10.00'],
  [0.125, 'USD', 2, '$0.125', '$0.13'],
  [-0.125, 'USD', 2, '-$0.125', '-$0.12'],
  [0.0004, 'USD', 2, '$0.0004', '$0.00'],
  [-0.0000004, 'USD', 2, '$0.00', '$0.00'],
  [0, 'SYP', 0, 'SYP 0', 'SYP 0'],
  [5, 'EUR', 2, 'SYP 5.00', 'SYP 5.00'],
])('writes %s %s with %s decimals as "%s", fixed "%s"', (amount, code, decimals, free, fixed) => {
  expect(amountText(amount, code, decimals, false)).toBe(free);
  expect(amountText(amount, code, decimals, true)).toBe(fixed);
});
