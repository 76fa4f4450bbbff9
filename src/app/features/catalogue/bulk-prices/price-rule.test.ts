/*
 * Runs buildRequest over a table of rules and compares the whole request, or null where no request
 * can be made. Each row gives just the part that varies, an amount or the adjustments by currency,
 * and the test body puts the shared head around it.
 */
import {
  type Adjustments,
  buildRequest,
  type CurrencyKey,
  type PriceBasis,
  type PriceMode,
} from './price-rule';

const both: CurrencyKey[] = ['BASE', 'SYP'];

it.each<[string, PriceBasis, PriceMode, CurrencyKey[], number | null, Adjustments, object | null]>([
  ['cost + 30 %', 'COST', 'PERCENTAGE', both, 30, {}, { amount: 30 }],
  ['the bare cost', 'COST', 'PERCENTAGE', ['BASE'], 0, {}, { amount: 0 }],
  ['cost + 2 dollars', 'COST', 'FIXED', ['BASE'], 2, {}, { amount: 2 }],
  ['cost + 2 of what?', 'COST', 'FIXED', both, 2, {}, null],
  [
    'price + 10 %',
    'CURRENT_PRICE',
    'PERCENTAGE',
    both,
    10,
    {},
    { adjustments: { BASE: 10, SYP: 10 } },
  ],
  ['price + nothing', 'CURRENT_PRICE', 'PERCENTAGE', both, 0, {}, null],
  [
    'price by currency',
    'CURRENT_PRICE',
    'FIXED',
    both,
    9,
    { BASE: 2, SYP: -500 },
    { adjustments: { BASE: 2, SYP: -500 } },
  ],
  [
    'a price for some',
    'COST',
    'SET_TO',
    both,
    null,
    { BASE: 0, SYP: null },
    { adjustments: { BASE: 0 } },
  ],
  ['nothing found', 'COST', 'PERCENTAGE', [], 30, {}, null],
])('%s', (_, basis, mode, currencyKeys, amount, adjustmentValues, expected) => {
  // With no chosen products, category 3 is the target, so the head below expects productIds to be
  // null and not an empty list.
  const rule = {
    categoryId: 3,
    productIds: [],
    basis,
    mode,
    currencyKeys,
    amount,
    adjustmentValues,
  };
  const head = {
    categoryId: 3,
    productIds: null,
    basis,
    mode,
    isPercentage: mode === 'PERCENTAGE',
  };
  // A null expectation stays null here, so the head is added just where a request should come out.
  expect(buildRequest(rule)).toEqual(expected && { ...head, ...expected });
});
