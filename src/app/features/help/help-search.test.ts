/*
 * Checks the help search from the bottom up: spelling is evened out, words are reduced to one
 * form, articles are scored and ranked, and suggestions are picked by page. The ranking and
 * suggestion cases build tiny articles, so that expected scores can be worked out by hand. The
 * last case asks a table of questions of the real articles, so a change to their wording or to the
 * word lists can break it.
 */
import type { HelpArticle } from './help-article';
import { HELP_ARTICLES } from './help-articles';
import { HELP_QUESTIONS } from './help-questions';
import { canonical, normalize, search, suggestionsFor, tokens } from './help-search';

const nothing = { q: '', steps: [] };

function article(id: string, { q = '', ...facts }: Partial<HelpArticle> & { q?: string } = {}) {
  // The facts are spread last, so a case can replace the whole English text and bring its own
  // steps.
  return { id, category: 'start', ar: nothing, en: { q, steps: [] }, ...facts } as HelpArticle;
}

const idsOf = (articles: readonly HelpArticle[]) => articles.map(({ id }) => id);

it.each([
  [undefined, ''],
  ['  كيفَ أُضيفُ مادّة جديدة؟ ', 'كيف اضيف ماده جديده'],
  ['e-mail_address', 'e mail address'],
  ['٣ Café', '3 café'],
])('normalises %s', (text, expected) => {
  expect(normalize(text)).toBe(expected);
});

// The cola loses a real first letter because it looks like a prefix; articles go through the same
// rule, so both sides still match.
it.each([
  ['كيف أضيف مادة جديدة؟', 'اضافه ماده'],
  ['How do I add a new product?', 'اضافه ماده'],
  ['كيف أعمل عملية بيع؟', 'بيع'],
  ['How do I make a sale?', 'بيع'],
  ['كولا 330 مل', 'ولا 330 مل'],
  ['٣ a ۳', '3'],
  ['والعمل', ''],
])('finds what "%s" is about', (text, expected) => {
  expect(tokens(text).join(' ')).toBe(expected);
});

it('looks a word up without its prefix and suffix, and gives it back without its prefix only', () => {
  expect(canonical('المنتجات')).toBe('ماده');
  expect(canonical('بالاجمالي')).toBe('اجمالي');
});

it('counts a word that no article knows a little, and gives no bonus then', () => {
  const articles = [article('tea', { q: 'apple banana' })];
  // One word in the title, one unknown: 1 / 1.35, and half the title was asked for.
  expect(search(articles, 'apple zebra').results[0]!.score).toBeCloseTo(1 / 1.35 + 0.04);
  expect(search(articles, 'zebra')).toEqual({ confident: false, results: [] });
  expect(search(articles, 'how do I')).toEqual({ confident: false, results: [] });
});

// By hand: 1 + 0.1 + 0.08 for the title, 0.85 + 0.1 for the keyword, 0.6 for the near match. The
// steps reach 0.35, but come fourth and are cut off.
it('weighs title, keywords, related words and steps', () => {
  const articles = [
    article('steps', { en: { q: '', steps: ['banana'] } }),
    article('related', { keywords: 'bananas' }),
    article('keyword', { keywords: 'banana' }),
    article('title', { q: 'banana' }),
  ];
  const { results } = search(articles, 'banana');
  expect(results.map((result) => [result.article.id, +result.score.toFixed(2)])).toEqual([
    ['title', 1.18],
    ['keyword', 0.95],
    ['related', 0.6],
  ]);
});

// All three score 1.18, so the lead is 0 and only the starter flag can make the search sure. It
// also outranks the order number.
it('is sure of a starter among equals, and offers equals without one', () => {
  const equals = (starter?: boolean) => [
    article('later', { q: 'banana', order: 2 }),
    article('first', { q: 'banana', order: 3, starter }),
    article('sooner', { q: 'banana', order: 1 }),
  ];
  const sure = search(equals(true), 'banana');
  expect([sure.confident, sure.results[0]!.article.id]).toEqual([true, 'first']);
  const unsure = search(equals(), 'banana');
  expect(unsure.confident).toBe(false);
  expect(idsOf(unsure.results.map((result) => result.article))).toEqual([
    'sooner',
    'later',
    'first',
  ]);
});

// A limit of 0 counts as none given, and a longer name such as /products-old is not a page below
// /products.
it.each([
  ['/products?search=tea', undefined, 'products everywhere'],
  ['/products/7', 0, 'products everywhere'],
  ['/products-old', 4, 'everywhere'],
  ['/sales#top', 1, 'sales'],
  [undefined, 4, 'everywhere'],
])('suggests for %s', (url, limit, expected) => {
  const articles = [
    article('everywhere', { starter: true }),
    article('products', { pages: ['/products'] }),
    article('sales', { pages: ['/sales'] }),
  ];
  expect(idsOf(suggestionsFor(articles, url, limit)).join(' ')).toBe(expected);
});

it.each(HELP_QUESTIONS)('answers "%s"', (question, expected) => {
  expect(search(HELP_ARTICLES, question).results[0]?.article.id).toBe(expected);
});
