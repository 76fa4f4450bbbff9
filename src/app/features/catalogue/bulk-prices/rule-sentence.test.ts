/*
 * Checks the English sentence for percentages, fixed changes and set prices, with one currency or
 * two. Each row changes a base rule of cost plus a percentage that has no amount yet, so the row
 * {} shows the "…" of an unfinished rule.
 */
import { coreTexts } from '../../../core/i18n/core-texts';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import type { PriceRule } from './price-rule';
import { ruleSentence } from './rule-sentence';

const texts: Record<string, { en: string }> = { ...coreTexts, ...catalogueTexts };
const both = { currencyKeys: ['BASE', 'SYP'] } as const;

it.each<[Partial<PriceRule>, string]>([
  [{ amount: 30 }, 'New price = cost + 30%'],
  [{ amount: 0 }, 'New price = cost + 0%'],
  [{}, 'New price = cost …'],
  [{ mode: 'FIXED', amount: -2.5 }, 'New price = cost - 2.5 USD'],
  [{ basis: 'CURRENT_PRICE', amount: 0 }, 'New price = current price …'],
  [
    { ...both, basis: 'CURRENT_PRICE', mode: 'FIXED', adjustmentValues: { BASE: 2, SYP: -500 } },
    'New price = current price USD + 2 · SYP - 500',
  ],
  [
    { ...both, mode: 'SET_TO', adjustmentValues: { BASE: 5, SYP: 750 } },
    'New price = 5 USD · 750 SYP per single unit',
  ],
])('%j reads "%s"', (change, expected) => {
  const rule: PriceRule = {
    categoryId: 3,
    productIds: [],
    basis: 'COST',
    mode: 'PERCENTAGE',
    currencyKeys: ['BASE'],
    amount: null,
    adjustmentValues: {},
    ...change,
  };
  const sentence = ruleSentence(
    rule,
    (key) => texts[key].en,
    (key) => (key === 'BASE' ? 'USD' : key),
  );
  // Strips the invisible Unicode isolates U+2066 and U+2069, which would make the comparison fail
  // although both texts look alike.
  expect(sentence.replace(/[\u2066\u2069]/g, '')).toBe(expected);
});
