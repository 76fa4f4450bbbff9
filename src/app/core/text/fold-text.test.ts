import { foldText } from './fold-text';

it.each([
  ['forms of a letter', 'أرزّ مُجفَّف إلى مدرسة رؤى', 'ارز مجفف الي مدرسه روي'],
  ['a lengthened line and Arabic digits', 'ســكر ٥٠', 'سكر 50'],
  ['capitals, accents and blanks around', ' Café CRÈME ', 'cafe creme'],
])('%s', (_, text, folded) => {
  expect(foldText(text)).toBe(folded);
});
