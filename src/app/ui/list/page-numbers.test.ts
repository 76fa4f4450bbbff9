/*
 * Checks which page buttons stand at the start, middle and end of a list, counted from 0 and cut
 * to the pages that exist.
 */
import { type PageNumbers, pageNumbers } from './page-numbers';

it.each<[PageNumbers, number, number, number[]]>([
  ['five', 0, 23, [0, 1, 2, 3, 4]],
  ['five', 12, 23, [10, 11, 12, 13, 14]],
  ['five', 22, 23, [18, 19, 20, 21, 22]],
  ['five', 2, 3, [0, 1, 2]],
  ['near', 0, 12, [0, 1, 2]],
  ['near', 6, 12, [4, 5, 6, 7, 8]],
  ['near', 11, 12, [9, 10, 11]],
  ['all', 1, 3, [0, 1, 2]],
])('%s on page %i of %i', (kind, page, totalPages, expected) => {
  expect(pageNumbers(kind, page, totalPages)).toEqual(expected);
});
