/*
 * Checks the reports on cash through their routes: the drawer of one day, the cash refunds of a
 * span of days, and the balance of the safe. Each test opens a shop of its own, enters sales,
 * expenses or adjustments there, and compares the rows that come back with sums worked out by
 * hand.
 */
import { expect, it } from 'vitest';

import { addDays } from '../../money.ts';
import { aSale, openShop } from '../../support/sales.ts';

const day = '2026-03-07';

// The day opens at 8 and closes at 2 the next morning. Of the four sales, those at 07:59:59 and
// 02:00:00 fall just outside, which leaves 5 USD and 700 SYP.
it('shows the cash of a business day that ends after midnight', async () => {
  const { admin, line, layla } = await openShop();
  const sell = (saleDate: string, paid: number, change = {}) =>
    admin.post('/sales', aSale([line], paid, { saleDate, ...change }));
  await sell(`${day}T07:59:59`, 5);
  await sell(`${day}T08:00:00`, 5);
  const { id } = await sell(`${addDays(day, 1)}T01:59:00`, 700, { currencyMode: 'SYP' });
  await sell(`${addDays(day, 1)}T02:00:00`, 5);
  // Backdating puts the refund into the same night, so the pounds show 700 in, 700 out and no
  // sale.
  await admin.post(`/sales/${id}/cancel`, { itemIds: [], backdateToOriginal: true });
  // A refund of a balance knows its day only.
  await admin.post(`/clients/${layla.id}/adjustments`, {
    type: 'CORRECTION',
    direction: 'DEBIT',
    amount: 3,
    currencyMode: 'USD',
    currencyRate: 1,
    effectiveDate: day,
    cashRefund: true,
    note: 'رصيده',
  });

  const drawer = (query: string) => admin.get(`/dashboard/cash-drawer?${query}`);
  const [dollars, pounds] = await drawer(`date=${day}&openHour=8&businessDayStartHour=2`);
  expect(dollars).toMatchObject({
    currencyMode: 'USD',
    collected: 5,
    clientCashRefunds: 3,
    net: 2,
    salesCount: 1,
  });
  expect(pounds).toMatchObject({ collected: 700, refunded: 700, net: 0, salesCount: 0 });
  // Equal hours mean the calendar day, even 4 and 4. Both dollar sales of that date count, 5 + 5 -
  // 3 = 7, and the pounds belong to the next date.
  for (const wholeDay of [`date=${day}`, `date=${day}&openHour=4&businessDayStartHour=4`]) {
    expect(await drawer(wholeDay)).toMatchObject([{ collected: 10, clientCashRefunds: 3, net: 7 }]);
  }
  expect(await drawer('')).toEqual([]);
  expect(await admin.get(`/balance-adjustments/cash-refunds?from=${day}&to=${day}`)).toEqual([
    {
      effectiveDate: day,
      party: 'CLIENT',
      partyName: 'ليلى',
      displayAmount: 3,
      currencyMode: 'USD',
      note: 'رصيده',
    },
  ]);
});

// An asset is part of cashOut and is named again in assetsBought: 3 + 120 = 123.
it('names what was paid for assets among all that went out', async () => {
  const { admin } = await openShop();
  const money = { amount: 120, currencyMode: 'USD', currencyRate: 1 };
  await admin.post('/expenses', { ...money, amount: 3, category: 'Rent' });
  const fridge = { name: 'براد', purchaseDate: admin.today(), usefulLifeMonths: 12 };
  await admin.post('/fixed-assets', { ...fridge, ...money });
  expect(await admin.get('/dashboard/cash-drawer')).toMatchObject([
    { cashOut: 123, assetsBought: 120, net: -123 },
  ]);
});

it('counts all the cash in the safe at the rate of the day', async () => {
  const { admin, line } = await openShop();
  await admin.post('/sales', aSale([line], 5));
  await admin.post('/sales', aSale([line], 700, { currencyMode: 'SYP' }));
  const balances = [
    { currency: 'USD', amount: 5 },
    { currency: 'SYP', amount: 700 },
  ];
  // At 140 pounds to the dollar, 700 SYP add 5 USD to the other 5. In pounds at 100 it is 5 * 100
  // + 700 = 1200. A rate of 0 gives the same total as no query.
  for (const [query, totalSafeBalance] of [
    ['', 10],
    ['displayCurrency=SYP&todaysRate=100', 1200],
    ['displayCurrency=SYP&todaysRate=0', 10],
  ] as const) {
    const stats = await admin.get(`/dashboard/stats?${query}`);
    expect(stats, query).toEqual({ totalSafeBalance, safeBalanceByCurrency: balances });
  }
});
