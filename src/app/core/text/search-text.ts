import { foldText } from './fold-text.ts';

const isPhone = (folded: string): boolean => /\d/.test(folded) && /^[\d\s()+-]+$/.test(folded);

/** The text as it is searched. People write phones in groups, so their digits stand there alone as well. */
function formsOf(text: string): string[] {
  const folded = foldText(text);
  return isPhone(folded) ? [folded, folded.replace(/\D/g, '')] : [folded];
}

/** What a record is found by, in one text. It is made once for each record, not once for each search. */
export const wordsOf = (...texts: (string | null | undefined)[]): string =>
  texts.flatMap((text) => (text ? formsOf(text) : [])).join('\n');

/** What somebody looks for, however they write it. */
export class SearchText {
  /** Any of them will do. */
  readonly forms: string[];

  constructor(typed: string) {
    this.forms = formsOf(typed);
  }

  isIn(words: string): boolean {
    return this.forms.some((form) => words.includes(form));
  }
}
