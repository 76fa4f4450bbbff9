import { latinDigits } from '../numbers/latin-digits.ts';

/** Letters that people write one for the other, and the one they are compared by. */
const sameLetters: Record<string, string> = {
  أ: 'ا',
  إ: 'ا',
  آ: 'ا',
  ٱ: 'ا',
  ى: 'ي',
  ئ: 'ي',
  ؤ: 'و',
  ة: 'ه',
};

const arabicForms =
  /[أإآٱىئؤة\u064b-\u065f\u0670\u0640٠-٩۰-۹\u200e\u200f\u202a-\u202e\u2060\u2066-\u2069]/g;
const accentedLatin = /[\u00c0-\u024f\u0300-\u036f]/;

/**
 * A text as it is searched: small letters, without accents, vowel marks and lengthened lines, digits
 * as 0 to 9, and one letter for the forms of alef, yaa, waw and taa marbuta. What was copied from a page
 * or a message may hold signs of its direction; those are left out too.
 */
export function foldText(text: string): string {
  const small = text.trim().toLowerCase();
  // Few names have accents, and taking letters apart is slow.
  const plain = accentedLatin.test(small)
    ? small.normalize('NFD').replace(/[\u0300-\u036f]/g, '')
    : small;
  return plain.replace(arabicForms, (char) => {
    const digit = latinDigits(char);
    return digit === char ? (sameLetters[char] ?? '') : digit;
  });
}
