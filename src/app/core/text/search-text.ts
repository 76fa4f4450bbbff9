import { foldText } from './fold-text.ts';

/** Also within a note. */
const phones = /\d(?:[\s()-]*\d){6,}/g;
const digitsOf = (text: string): string => text.replace(/\D/g, '');

/** The text as it is searched. People write phones in groups, so their digits stand there alone as well. */
function formsOf(text: string): string[] {
  const folded = foldText(text);
  return [...new Set([folded, ...(folded.match(phones) ?? []).map(digitsOf)])];
}

/** What a record is found by, in one text. It is made once for each record, not once for each search. */
export const wordsOf = (...texts: (string | null | undefined)[]): string =>
  texts.flatMap((text) => (text ? formsOf(text) : [])).join('\n');

/** What somebody looks for, however they write it. */
export class SearchText {
  /** Any of them will do. */
  readonly forms: string[];

  constructor(typed: string) {
    const folded = foldText(typed);
    const isPhone = /\d/.test(folded) && /^[\d\s()+-]+$/.test(folded);
    this.forms = isPhone ? [folded, digitsOf(folded)] : [folded];
  }

  isIn(words: string): boolean {
    return this.forms.some((form) => words.includes(form));
  }
}
