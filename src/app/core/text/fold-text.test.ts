/*
 * Compares foldText's result with the expected search form; the first entry of a row only names
 * the test, and the callback skips it.
 */
import { foldText } from './fold-text';

it.each([
  ['forms of a letter', 'أرزّ مُجفَّف إلى مدرسة رؤى', 'ارز مجفف الي مدرسه روي'],
  ['a lengthened line and Arabic digits', 'ســكر ٥٠', 'سكر 50'],
  ['signs of direction', '\u202a0933\u202c \u2068شاي\u2069', '0933 شاي'],
  ['capitals, accents and blanks around', ' Café CRÈME ', 'cafe creme'],
])('%s', (_, text, folded) => {
  expect(foldText(text)).toBe(folded);
});
