/*
 * Checks the clock text for zero, negative, non-finite, fractional and longer than an hour.
 */
import { formatElapsed } from './elapsed-format';

it.each([
  [0, '0:00'],
  [-5, '0:00'],
  [NaN, '0:00'],
  [Infinity, '0:00'],
  [59.9, '0:59'],
  [61, '1:01'],
  [7325, '122:05'],
])('%d seconds are %s', (seconds, expected) => {
  expect(formatElapsed(seconds)).toBe(expected);
});
