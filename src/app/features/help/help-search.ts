/*
 * Finds the help articles that fit a question, and those that fit a page, without a server.
 * Question and articles pass through the same steps: spelling is evened out, stop words are
 * dropped, and each remaining word becomes one canonical form. The search then weighs every asked
 * word against the title, keywords and steps of each article, and decides whether the best one is
 * clear enough to be the answer. Canonical forms and article indexes are kept between searches, so
 * articles must not be changed once they have been searched.
 */
import type { HelpArticle } from './help-article';
import { STOP_WORDS, SYNONYMS } from './help-words';

/** From this score on, an article is an answer and no longer a guess. */
export const CONFIDENT_SCORE = 0.55;

const MAX_RESULTS = 3;
const MAX_SUGGESTIONS = 4;

/**
 * Prefixes and suffixes are compared with normalised words, so they must be written in that
 * spelling: the ending ه also covers ة.
 */
const PREFIXES = ['وبال', 'وال', 'بال', 'لل', 'كال', 'فال', 'ال', 'و', 'ب', 'ل', 'ف', 'ع', 'ك'];
const SUFFIXES = 'اتها اتهم ات ون ين ها هم كم نا ني لي ه ي ا'.split(' ');
/** What is left of a word without its prefix or suffix. */
const MIN_STEM = 3;

const stopWords = new Set(STOP_WORDS.split(/\s+/).map(normalize));
/**
 * Both sides are normalised, or lookups would miss. A word listed twice takes its last canonical
 * form.
 */
const synonyms = new Map(
  SYNONYMS.flatMap(([canonicalForm, words]) =>
    words.split(' ').map((word) => [normalize(word), normalize(canonicalForm)] as const),
  ),
);

export interface HelpSearchResult {
  /** The first result answers the question; otherwise all of them are offered. */
  confident: boolean;
  /**
   * Best first, at most three, each above 0.2; a confident result still carries the runners-up.
   */
  results: { article: HelpArticle; score: number }[];
}

/**
 * Canonical words by how much a match is worth: 1 in the title, 0.85 in the keywords, 0.35 in the
 * steps.
 */
interface ArticleIndex {
  title: Set<string>;
  strong: Set<string>;
  weak: Set<string>;
}

/** A text without what people spell in different ways. */
export function normalize(text: unknown): string {
  // Vowel marks have to go before the step that turns everything but letters and digits into
  // spaces, or a mark would split its word in two.
  return String(text ?? '')
    .toLowerCase()
    .replace(/[\u064B-\u0652\u0670\u0640]/g, '')
    .replace(/[أإآٱ]/g, 'ا')
    .replace(/ة/g, 'ه')
    .replace(/ى/g, 'ي')
    .replace(/ؤ/g, 'و')
    .replace(/ئ/g, 'ي')
    .replace(/ء/g, '')
    .replace(/[٠-٩]/g, (digit) => String(digit.charCodeAt(0) - 0x0660))
    .replace(/[^\p{L}\p{N}]+/gu, ' ')
    .trim();
}

const canonicalForms = new Map<string, string>();

/** The one word for all that people call the same; takes a word that is normalised. */
export function canonical(token: string): string {
  // The articles share most of their words.
  let form = canonicalForms.get(token);
  if (form === undefined) canonicalForms.set(token, (form = findCanonical(token)));
  return form;
}

function findCanonical(token: string): string {
  const known = synonyms.get(token);
  if (known !== undefined) return known;
  // At most one prefix is taken off, and at least three letters must remain.
  const withoutPrefix = [
    token,
    ...PREFIXES.filter(
      (prefix) => token.startsWith(prefix) && token.length - prefix.length >= MIN_STEM,
    ).map((prefix) => token.slice(prefix.length)),
  ];
  const withoutSuffix = withoutPrefix.flatMap((form) =>
    SUFFIXES.filter(
      (suffix) => form.endsWith(suffix) && form.length - suffix.length >= MIN_STEM,
    ).map((suffix) => form.slice(0, -suffix.length)),
  );
  // The first form with a synonym wins: the whole word, then those without a prefix, then those
  // that also lost a suffix.
  const form = [...withoutPrefix, ...withoutSuffix].find((other) => synonyms.has(other));
  if (form !== undefined) return synonyms.get(form)!;
  // Without a synonym only the prefix goes, since a suffix was cut merely to look the word up.
  return withoutPrefix.reduce((shortest, other) =>
    other.length < shortest.length ? other : shortest,
  );
}

/** What a text is about, each thing once. */
export function tokens(text: unknown): string[] {
  // Stop words are filtered twice, because some only appear once their prefix is gone. Single
  // characters are dropped unless they are digits.
  const words = normalize(text)
    .split(' ')
    .filter((word) => !stopWords.has(word) && (word.length > 1 || /^\d$/.test(word)))
    .map(canonical)
    .filter((word) => !stopWords.has(word));
  return [...new Set(words)];
}

const indexes = new WeakMap<HelpArticle, ArticleIndex>();

/** Both languages, whichever the page shows: people mix them. */
function articleIndex(article: HelpArticle): ArticleIndex {
  let index = indexes.get(article);
  if (!index) {
    const { ar, en, keywords } = article;
    index = {
      title: new Set([...tokens(ar?.q), ...tokens(en?.q)]),
      strong: new Set(tokens(keywords)),
      weak: new Set([...(ar?.steps ?? []), ...(en?.steps ?? [])].flatMap(tokens)),
    };
    indexes.set(article, index);
  }
  return index;
}

function matchWeight(token: string, { title, strong, weak }: ArticleIndex): number {
  if (title.has(token)) return 1;
  if (strong.has(token)) return 0.85;
  // Either word may be the beginning of the other, as with banana and bananas; under four letters
  // too many words would match by chance.
  const isNear = (word: string) =>
    word.length >= 4 && (word.startsWith(token) || token.startsWith(word));
  if (token.length >= 4 && ([...title].some(isNear) || [...strong].some(isNear))) return 0.6;
  return weak.has(token) ? 0.35 : 0;
}

export function search(articles: readonly HelpArticle[], question: string): HelpSearchResult {
  const asked = tokens(question);
  const weights = articles.map((article) => {
    const index = articleIndex(article);
    return { article, title: index.title, of: asked.map((token) => matchWeight(token, index)) };
  });
  // Known means that at least one of the given articles matches, so the same question can score
  // differently for another user's list.
  const known = asked.map((_, at) => weights.some(({ of }) => of[at]! > 0));
  const knownCount = known.filter(Boolean).length;
  // An empty question ends here too, which keeps the division below from being by zero.
  if (knownCount === 0) return { confident: false, results: [] };
  // A word that no article knows counts little against each of them.
  const full = knownCount + 0.35 * (asked.length - knownCount);

  const results = weights
    .map(({ article, title, of }) => {
      // Two known words, one in the title and one only in the steps, give (1 + 0.35) / 2 = 0.675,
      // and no bonus.
      let score = of.reduce((sum, weight) => sum + weight, 0) / full;
      if (of.every((weight) => weight >= 0.85)) score += 0.1;
      if (title.size > 0) {
        // Favours the title that says little else: one word asked of a two-word title adds 0.04,
        // of a one-word title 0.08.
        score += (0.08 * asked.filter((token) => title.has(token)).length) / title.size;
      }
      return { article, score };
    })
    .filter(({ score }) => score > 0.2)
    .sort(
      (a, b) =>
        b.score - a.score ||
        Number(!!b.article.starter) - Number(!!a.article.starter) ||
        (a.article.order ?? 0) - (b.article.order ?? 0),
    )
    .slice(0, MAX_RESULTS);
  return { confident: isConfident(results), results };
}

/**
 * A lead of 0.1 is enough from 0.55 on. A closer race needs 0.95 and either a lead above 0.02 or a
 * starter ahead of an article that is none.
 */
function isConfident([first, second]: HelpSearchResult['results']): boolean {
  if (!first || first.score < CONFIDENT_SCORE) return false;
  if (!second) return true;
  const lead = first.score - second.score;
  if (lead >= 0.1) return true;
  const isPreferred = !!first.article.starter && !second.article.starter;
  return first.score >= 0.95 && (lead > 0.02 || isPreferred);
}

/** The articles about a page, then those for everybody. */
export function suggestionsFor(
  articles: readonly HelpArticle[],
  url: string | undefined,
  limit?: number,
): HelpArticle[] {
  const path = url?.split(/[?#]/)[0] || '/';
  const isAbout = (page: string) => path === page || path.startsWith(`${page}/`);
  const found = [
    ...articles.filter(({ pages }) => pages?.some(isAbout)),
    ...articles.filter(({ starter }) => starter),
  ];
  // The set keeps the first place of an article that is both about the page and a starter, so it
  // takes up one suggestion only.
  return [...new Set(found)].slice(0, limit || MAX_SUGGESTIONS);
}
