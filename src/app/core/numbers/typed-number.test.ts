import { typedNumberText } from './typed-number';

it.each([
  ['12.5', '12.5'],
  ['12,5', '12.5'],
  [',', '.'],
  ['٣', '3'],
  ['١٢٫٥', '12.5'],
  ['۷', '7'],
  ['1,234', '1234'],
  ['SYP 1,234,567.50', 'SYP 1234567.50'],
  ['١٬٢٣٤', '1234'],
  ['0,125', '0.125'],
  ['−3', '-3'],
  ['-', '-'],
])('typed %j reads %j', (typed, text) => {
  expect(typedNumberText(typed)).toBe(text);
});
