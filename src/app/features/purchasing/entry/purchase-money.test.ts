/*
 * Pins the arithmetic of purchase money with worked figures: conversion between pounds and
 * dollars, rounding, totals, discounts and the spreading of costs. The cases share no state; two
 * small helpers supply the currencies and the rate, with dollars as the base in both.
 */
import type { DiscountType } from '../../../core/records/values';
import {
  bookedTotal,
  costForTotal,
  costInBase,
  landedRatio,
  netOf,
  proposedAmount,
  type PurchaseMoney,
  recordedCost,
  subtotalOf,
  switchedAmount,
} from './purchase-money';

const inPounds = (rate: number): PurchaseMoney => ({ base: 'USD', currency: 'SYP', rate });
const inDollars = (rate: number): PurchaseMoney => ({ base: 'USD', currency: 'USD', rate });
const none = { discountType: 'NONE', discountValue: null } as const;

it.each([
  ['a box of 12 at half a dollar', 6, 15_000, 90_000],
  ['less than a hundred pounds', 0.005, 15_000, 75],
  ['next to nothing', 0.0001, 15_000, 1.5],
  ['less than a coin', 1e-7, 140, 0.000014],
])('proposes whole pounds: %s', (_, dollars, rate, pounds) => {
  expect(proposedAmount(dollars, 'USD', 'SYP', rate)).toBe(pounds);
});

// 8000 / 14,000 is kept as 0.571429, which multiplies back to 8000.006; the typed 8000 must still
// be found.
it.each([
  ['typed', 370, 300, 1.233333],
  ['shared by many', 8000, 14_000, 0.571429],
])(
  'keeps six decimals of a cost in pounds and finds the pounds again: %s',
  (_, cost, rate, kept) => {
    expect(costInBase(cost, 'SYP', inPounds(rate))).toBe(kept);
    expect(recordedCost(kept, 'SYP', inPounds(rate))).toBe(cost);
  },
);

// The charger adds 5 × 11 × 14,000 = 770,000 pounds. A null quantity counts as zero, which leaves
// 55 dollars.
it('adds up what stands on the screen, also for goods priced in the other currency', () => {
  const sugar = { quantity: 1000, costPerItem: 8000, currency: 'SYP' } as const;
  const charger = { quantity: 5, costPerItem: 11, currency: 'USD' } as const;
  expect(subtotalOf([sugar], inPounds(14_000))).toBe(8_000_000);
  expect(subtotalOf([sugar, charger], inPounds(14_000))).toBe(8_770_000);
  expect(subtotalOf([{ ...sugar, quantity: null }, charger], inDollars(14_000))).toBe(55);
});

// 1000 × 0.571429 × 14,000 = 8,000,006, six pounds more than the screen's 8,000,000: the rounding
// of one cost grows with the quantity.
it('knows where the kept costs come to another total', () => {
  const item = { quantity: 1000, costPerItem: 0.571429 };
  expect(bookedTotal([item], none, inPounds(14_000))).toBe(8_000_006);
  expect(bookedTotal([{ quantity: 3, costPerItem: 2.5 }], none, inDollars(14_000))).toBe(7.5);
});

// The discount is held between zero and the subtotal, so 150 percent leaves 0 and -5 takes nothing
// off.
it.each<[string, number, DiscountType, number | null, number]>([
  ['nothing bought', 0, 'FIXED', 5, 0],
  ['none', 200, 'NONE', null, 200],
  ['an amount', 200, 'FIXED', 20, 180],
  ['more than all of it', 200, 'PERCENTAGE', 150, 0],
  ['less than nothing', 200, 'FIXED', -5, 200],
])('takes a discount off: %s', (_, subtotal, discountType, discountValue, net) => {
  expect(netOf(subtotal, { discountType, discountValue })).toBe(net);
});

it('converts what was typed when the currency is switched', () => {
  expect(switchedAmount(1.234, 'USD', inPounds(300), 2)).toBe(370.2);
  expect(switchedAmount(370.2, 'SYP', inDollars(300), 2)).toBe(1.23);
  // Fifty pounds are not given away for nothing.
  expect(switchedAmount(50, 'SYP', inDollars(14_000), 2)).toBe(0.003571);
});

// A total of zero is a valid cost of 0, while a zero quantity or a negative total gives null.
it.each([
  [10, 3, 3.333333],
  [10, 0, null],
  [-1, 3, null],
  [null, 3, null],
  [0, 3, 0],
])('works the cost out of a total of %s for %s', (total, quantity, cost) => {
  expect(costForTotal(total, quantity)).toBe(cost);
});

// (900 + 50) / 1000 = 0.95. Without goods of value the ratio is 1, which avoids dividing by zero.
it('spreads discount and extra costs over the goods by their value', () => {
  expect(landedRatio(1000, 900, 50)).toBe(0.95);
  expect(landedRatio(0, 0, 50)).toBe(1);
});
