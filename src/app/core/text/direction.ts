const arabic = /\p{Script=Arabic}/u;
const codeOrPhone = /(?:\+|\b0)\d(?:[ -]?\d){6,}|[A-Za-z0-9]+(?:[-/._+#&:]+[A-Za-z0-9]+)+/;
const number = '\\d+(?:[.,]\\d+)*';
const unit = '(?:[cmk]?[gml]|[kmgt]b|m?ah|k?[wv]|a|oz|pcs?)(?![A-Za-z\\d])';
const measure = `${number}(?:\\s?${unit})?`;
/** "400 ml", "2 x 400 ml" or "3 in 1". "24×330" without a Latin letter takes the order of Arabic words. */
const size = `(?:${measure}(?:\\s?(?:[x×*]|in)\\s?${measure})+|${number}\\s${unit})(?<=[A-Za-z]\\P{L}*)(?![\\w/-])`;
/** Beside Latin words a size has their order. */
const sizeInArabic = `(?<=\\p{Script=Arabic}[^\\p{L}\u2066\u2068]*)${size}`;
const heldTogether = new RegExp(`${sizeInArabic}|${codeOrPhone.source}`, 'giu');
/** What begins with a letter, and digits with points or colons, stay in order by themselves. */
const settled = /^(?:[A-Za-z]|[\d.:]+$)/;
/** "Found: Sham Market Co." in Arabic, and an Arabic name in English. */
const nameAtEnd = {
  arabic: /(: | — )([A-Za-z][^\p{Script=Arabic}]*)$/u,
  english: /(: | — )(\p{Script=Arabic}.*)$/u,
};
const signs = /[\u061c\u200e\u200f\u202a-\u202e\u2060\u2066-\u2069]/g;

/** No line ends behind a sign in it. */
const unbroken = (code: string): string => code.replace(/[-/]/g, '$&\u2060');

/** A name, an address or a note inside a sentence: it reads in its own direction. */
export const asName = (text: string | number): string => `\u2068${text}\u2069`;

/** An amount, a code or a telephone number inside a sentence: it reads from left to right. */
export const asFigure = (text: string | number): string => `\u2066${text}\u2069`;

/** A maker and a model, say, of which either may be missing and each may be in another language. */
export const namesBeside = (...names: (string | null | undefined)[]): string =>
  names.flatMap((name) => (name ? asName(name) : [])).join(' ');

/**
 * A text as it is shown or printed: in an Arabic one "123-ABC/45" would read "ABC/45-123", and a telephone
 * number back to front. The signs that hold them together belong to what is drawn, and nowhere else.
 */
export function drawnText(text: string): string {
  if (!arabic.test(text)) return text;
  const language = /^\P{L}*[A-Za-z]/u.test(text) ? 'english' : 'arabic';
  return text
    .replace(heldTogether, (code) => (settled.test(code) ? code : asFigure(unbroken(code))))
    .replace(nameAtEnd[language], (_, before: string, name: string) => before + asName(name));
}

const code = '\u2066[^\u2069]*\u2069';
const outsideCodes = '(?<!\u2066[^\u2069]*)';

/**
 * What a cut would leave half of: codes, numbers, and what runs against the name, as "25W USB-C (2 m)" does in an
 * Arabic one. It holds both brackets of a pair or neither, as browsers do.
 */
const partsOf = (foreign: string, own: string): RegExp => {
  const plain = `[^${own}\\p{Ps}\\p{Pe}\u2066-\u2069]`;
  const run = `(?:\\d[\\d.,]*)?[${foreign}](?:${plain}|${code}|\\p{Ps}${plain}*\\p{Pe})*`;
  const wholeRun = `(?<![${foreign}\\d])${run}(?<=[${foreign}\\d\\p{Pe}]|\\d%)(?![${foreign}${own}\\d])`;
  const rest = `[^\\s${foreign}\u2066-\u2069]*`;
  const number = `(?<=\\s)${rest}\\p{Nd}${rest}(?!\\S)`;
  return new RegExp(
    `(${code}|${outsideCodes}(?:${wholeRun}|(?<=\\s)${size}(?!\\S)|${number}))`,
    'iu',
  );
};
const latin = 'A-Za-z';
const arabicLetters = '\\p{Script=Arabic}';
const inArabic = partsOf(latin, arabicLetters);
const inLatin = partsOf(arabicLetters, latin);

/** Neither a plain number nor a word with letters: "25%" and "(24×330)" take the order of the letters around them. */
const signed = /^(?=.*[^\p{Nd}.,])[^\p{L}\u2066]+$/u;

const partsOfName = (name: string): string[] =>
  /^\P{L}*\p{Script=Arabic}/u.test(name)
    ? name.split(inArabic).map((part, at) => (at % 2 && signed.test(part) ? `\u061c${part}` : part))
    : name.split(inLatin);

const names = new RegExp(`(\u2068(?:[^\u2066-\u2069]|${code})*\u2069)`);

/** A text as it is drawn, taken apart: every other part is never cut. Names in it read in their own direction. */
export function wholeParts(drawn: string): string[] {
  const parts = [''];
  for (const piece of drawn.split(names)) {
    const [, start, name, end] = /^(\u2068?)(.*?)(\u2069?)$/s.exec(piece)!;
    const isName = start !== '';
    const [text, ...rest] = partsOfName(isName ? name! : piece);
    parts.push(parts.pop()! + (isName ? start! : '') + text!, ...rest);
    if (isName) parts.push(parts.pop()! + end!);
  }
  return parts;
}

/** Telephone numbers and sizes keep their blanks. */
export const wordsOf = (drawn: string): string[] => drawn.match(words) ?? [];
const words = new RegExp(`(?:${code}|${size}|\\S)+`, 'giu');

/** What people copy from a page, or from their messages, brings such signs along. */
export const withoutSigns = (text: string): string => text.replace(signs, '');
