/*
 * Pins down which typed values `parseTableCount` takes as a number of tables and which it refuses.
 */
import { parseTableCount } from './table-count';

it.each([
  [12, 12],
  [' 12 ', 12],
  [200, 200],
  [201, null],
  [0, null],
  [-3, null],
  [12.5, null],
  ['', null],
  ['1 2', null],
  ['1,000', null],
  [undefined, null],
  [true, null],
])('number of tables %j', (typed, expected) => {
  expect(parseTableCount(typed)).toBe(expected);
});
