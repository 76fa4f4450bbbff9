/*
 * Checks rounding, conversion between the two currencies, the choice of the shared rate and the
 * limit on business dates. Each shop is built in memory; the rate test books real ledger entries,
 * because the rate is picked up as they are added.
 */
import { expect, it } from 'vitest';

import type { CurrencyCode } from '../src/app/core/records/values';
import { newStore } from './areas/index.ts';
import { addEntry } from './journals.ts';
import { credit, debit } from './ledger-lines.ts';
import { businessDate, convertPrice, denomination, round, sharedRate, toBase } from './money.ts';

/**
 * Half an hour before a new year, so that "a day ahead" crosses the year.
 */
function shopIn(baseCurrency: CurrencyCode) {
  const data = newStore().begin();
  data.setup.baseCurrency = baseCurrency;
  return { data, user: data.users[0]!, now: '2026-12-31T23:30:00' };
}

it.each([
  [1.005, 2, 1.01],
  [-1.005, 2, -1.01],
  [2.675, 2, 2.68],
  [1.0049, 2, 1],
  [-0.001, 2, 0],
  [0.0000005, 6, 0.000001],
  [123456789.125, 2, 123456789.13],
  [1674483260, 6, 1674483260],
])('rounds %d to %d decimals: %d', (value, decimals, expected) => {
  expect(round(value, decimals)).toBe(expected);
});

// Pounds are divided by the rate and dollars multiplied, whichever is the base. In the base
// currency the 140 is ignored.
it.each([
  ['USD', 'USD', 5, 140, 5],
  ['USD', 'SYP', 14000, 140, 100],
  ['USD', 'SYP', 100, 3, 33.333333],
  ['SYP', 'USD', 5, 140, 700],
  ['SYP', 'SYP', 700, 140, 700],
] as const)(
  'with base %s, an amount in %s of %d at %d is worth %d',
  (base, mode, amount, rate, worth) => {
    const { data } = shopIn(base);
    expect(toBase(data, amount, denomination(data, mode, rate))).toBe(worth);
  },
);

it('refuses an amount in the other currency without a rate', () => {
  const { data } = shopIn('USD');
  expect(() => denomination(data, 'SYP', 0)).toThrow('exchange rate');
  expect(denomination(data, 'USD', 0)).toEqual({ currencyMode: 'USD', currencyRate: 1 });
});

// On the same day the later entry wins, so 143 replaces 142. The 141 is dated earlier and the
// dollar entry is in the base currency, so neither counts. A saved 140 then goes before them all:
// 700 / 140 = 5.
it('takes the rate of the latest record in the other currency until one is saved', () => {
  const shop = shopIn('USD');
  const book = (entryDate: string, currencyMode: CurrencyCode, currencyRate: number) =>
    addEntry(shop, 'sale:1', {
      referenceType: 'SALE',
      entryDate,
      currencyMode,
      currencyRate,
      lines: [debit('1100', 1), credit('4100', 1)],
    });
  expect(convertPrice(shop.data, 700, 'SYP', null)).toBeNull();
  book('2026-03-02', 'SYP', 142);
  book('2026-03-02', 'SYP', 143);
  book('2026-03-01', 'SYP', 141);
  book('2026-03-03', 'USD', 1);
  expect(sharedRate(shop.data)).toEqual({ rate: 143, source: 'TRANSACTION' });
  shop.data.exchangeRate = 140;
  expect(convertPrice(shop.data, 700, 'SYP', null)).toBe(5);
  expect(convertPrice(shop.data, 5, null, 'SYP')).toBe(700);
});

// Only the day is compared: 08:00 tomorrow passes, midnight of the day after does not.
it('takes a business date up to a day ahead', () => {
  const shop = shopIn('USD');
  expect(businessDate(shop, null)).toBe(shop.now);
  expect(businessDate(shop, '2027-01-01T08:00:00')).toBe('2027-01-01T08:00:00');
  expect(() => businessDate(shop, '2027-01-02T00:00:00')).toThrow('future');
});
