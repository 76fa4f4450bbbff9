/*
 * Checks that unknown shop types become general, even "constructor", which plain objects inherit,
 * and that names match whatever their blanks and capitals.
 */
import { normalizeBusinessType, normalizeName } from './business-types';

it.each([
  [' Grocery ', 'supermarket'],
  ['FastFood', 'restaurant'],
  ['barber', 'barber'],
  ['salon', 'general'],
  ['constructor', 'general'],
  [undefined, 'general'],
])('a shop called %j is of the type %s', (storeType, expected) => {
  expect(normalizeBusinessType(storeType)).toBe(expected);
});

it('takes names for the same whatever their blanks and capital letters', () => {
  expect(normalizeName('  Hot \u00a0\t Drinks ')).toBe('hot drinks');
});
