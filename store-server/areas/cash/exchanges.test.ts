/*
 * Checks swaps of cash between two currencies: the gain or loss in the reply, the cash and ledger
 * accounts behind it, the list by day, and the requests that are refused.
 */
import { expect, it } from 'vitest';

import { openShop } from '../../support/sales.ts';

const dollarsToPounds = { fromCurrency: 'USD', fromAmount: 100, toCurrency: 'SYP' };
const poundsToDollars = { fromCurrency: 'SYP', fromAmount: 14000, toCurrency: 'USD' };

// At 140, 13930 SYP are worth 99.5 USD, half a dollar less than was given. At 145, 14500 are
// exactly 100. The rate of 7 belongs to the base currency and is ignored. 14000.01 / 140 exceeds
// 100 by 0.00007, which counts as rounding.
it.each([
  ['at the rate of the store', { ...dollarsToPounds, toAmount: 13930 }, -0.5],
  ['at a rate of its own', { ...dollarsToPounds, toAmount: 14500, toRate: 145 }, 0],
  ['with a gain', { ...poundsToDollars, toAmount: 101, fromRate: 140 }, 1],
  ['with a rate on the wrong side', { ...poundsToDollars, toAmount: 101, toRate: 7 }, 1],
  ['rounded', { ...poundsToDollars, fromAmount: 14000.01, toAmount: 100 }, 0],
])('swaps cash between the currencies %s', async (_, request, realizedGainLoss) => {
  const { admin, books } = await openShop();
  const made = await admin.post('/currency-exchanges', { ...request, note: 'صراف' });
  const { fromCurrency, fromAmount, toCurrency, toAmount } = request;
  expect(made).toMatchObject({ effectiveDate: admin.today(), note: 'صراف', realizedGainLoss });
  expect(books().cash).toEqual({ [fromCurrency]: -fromAmount, [toCurrency]: toAmount });
  // A gain is a credit, hence the opposite sign. The ledger is handed even a difference that the
  // reply gives as 0, so the match is not exact.
  expect(books().account('5350')).toBeCloseTo(-realizedGainLoss, 3);
  const day = admin.today();
  expect(await admin.get(`/currency-exchanges?from=${day}&to=${day}`)).toEqual([made]);
  expect(await admin.get('/currency-exchanges?from=2026-01-01&to=2026-01-02')).toEqual([]);
});

it('refuses to swap a currency for itself, nothing, or without the right', async () => {
  const { admin } = await openShop();
  const cashier = await admin.withRights('ADD_SALE');
  const request = { ...dollarsToPounds, toAmount: 14000 };
  const send = async (change: object, caller = admin) =>
    (await caller.send('POST', '/currency-exchanges', { ...request, ...change })).status;
  expect(await send({ toCurrency: 'USD' })).toBe(400);
  expect(await send({ toAmount: 0 })).toBe(400);
  expect(await send({}, cashier)).toBe(403);
});
