/*
 * Checks the money partners put into the business and take out of it, by calling the routes of a
 * shop opened anew in each test. The tests start from openPartnership, send moves as an
 * administrator or a bookkeeper, and read back capital balances, the cash of the books and the
 * list of entries. Partners and entries are addressed by number, so the order in which they are
 * created matters.
 */
import { expect, it } from 'vitest';

import { aSale, openShop } from '../../support/sales.ts';

const partners = '/accounting/shareholders';
const inDollars = { currencyMode: 'USD', currencyRate: 140 };
const inPounds = { currencyMode: 'SYP', currencyRate: 140 };

/** Samir owns 60 percent, Layla 40. */
async function openPartnership() {
  const shop = await openShop();
  const roster = [
    { id: null, name: 'سمير', ownershipPercentage: 60, active: true },
    { id: null, name: 'ليلى', ownershipPercentage: 40, active: true },
  ];
  // The null ids make both partners new; the tests rely on the 60 percent partner becoming number
  // 1 and the other number 2.
  await shop.admin.put(partners, roster);
  const capital = async () =>
    (await shop.admin.get(partners)).map(
      (partner: { capitalBalance: number }) => partner.capitalBalance,
    );
  const entries = (query = '') => shop.admin.get(`${partners}/transactions?${query}`);
  return { ...shop, capital, entries };
}

it('moves cash in and out on the capital of each partner', async () => {
  const { admin, books, capital, entries } = await openPartnership();
  await admin.post(`${partners}/1/contributions`, {
    ...inPounds,
    amount: 14000,
    transactionDate: '2026-03-01',
    notes: 'رأس مال',
  });
  await admin.post(`${partners}/withdrawals/split`, { ...inDollars, amount: 33.33 });
  // 14000 pounds at 140 are 100 dollars. Of 33.33 the first partner takes 60 percent, 19.998,
  // which becomes 20, and the last one the remaining 13.33: 100 - 20 = 80 and 0 - 13.33.
  expect(await capital()).toEqual([80, -13.33]);
  // Cash is kept per currency, so the pounds do not make up for the dollars, which go below zero.
  expect(books().cash).toEqual({ USD: -33.33, SYP: 14000 });
  const put = {
    shareholderName: 'سمير',
    type: 'CONTRIBUTION',
    totalAmount: 14000,
    baseAmount: 100,
  };
  expect(await entries('from=2026-03-01&to=2026-03-01')).toMatchObject([put]);
  expect(await admin.get(`/dashboard/cash-drawer?date=2026-03-01`)).toMatchObject([
    { currencyMode: 'SYP', deposits: 14000 },
  ]);
});

it('keeps the rate of the day when only notes or partner change, and hides what was cancelled', async () => {
  const { admin, books, capital, entries } = await openPartnership();
  const request = { ...inPounds, amount: 1400 };
  await admin.post(`${partners}/1/withdrawals`, request);
  // The path goes on naming partner 1, even after the entry has passed to partner 2.
  const edit = (change: object) =>
    admin.put(`${partners}/1/transactions/1`, { ...request, shareholderId: 1, ...change });
  await edit({ currencyRate: 100, notes: 'للعائلة', transactionDate: admin.today() });
  // Day, amount and currency are unchanged, so the rate of 100 is ignored and 1400 / 140 stays 10.
  expect(await entries()).toMatchObject([{ baseAmount: 10, currencyRate: 140, notes: 'للعائلة' }]);
  // The second time because the answer was lost: the entry is his partner's by then.
  for (const _ of [1, 2]) await edit({ currencyRate: 100, amount: 2000, shareholderId: 2 });
  // A new amount takes the rate sent with it: 2000 / 100 = 20. Notes left out of an edit are
  // cleared.
  expect(await entries()).toMatchObject([{ baseAmount: 20, shareholderId: 2, notes: null }]);
  expect(await capital()).toEqual([0, -20]);

  const cancel = (reason: string) =>
    admin.send('POST', `${partners}/2/transactions/1/cancel`, { reason });
  expect((await cancel(' ')).status).toBe(400);
  expect((await cancel('خطأ')).status).toBe(200);
  expect((await cancel('خطأ')).status).toBe(409);
  expect([await capital(), books().cash.SYP, await entries()]).toEqual([[0, 0], 0, []]);
  expect(await entries('includeCancelled=true')).toMatchObject([{ cancelReason: 'خطأ' }]);
});

it('tells what of the profit the owners may still take', async () => {
  const { admin, line } = await openPartnership();
  // 15 of profit, 1 of it spent, 2 lent to the owner, 3 taken.
  await admin.post('/sales', aSale([{ ...line, quantity: 5 }], 25));
  await admin.post('/expenses', { ...inDollars, category: 'Rent', amount: 1 });
  await admin.post('/expenses', { ...inDollars, category: 'PersonalLoan', amount: 2 });
  await admin.post(`${partners}/2/withdrawals`, { ...inDollars, amount: 3 });
  // The rent lowers the profit from 15 to 14. The personal loan does not; it counts as taken by
  // the owners instead, so 14 - 3 - 2 - 0 = 9.
  expect(await admin.get(`${partners}/available-to-withdraw/breakdown`)).toEqual({
    netProfit: 14,
    shareholderWithdrawals: 3,
    legacyPersonalWithdrawals: 2,
    goodsWithdrawals: 0,
    available: 9,
  });
  expect(await admin.get(`${partners}/available-to-withdraw`)).toBe(9);
});

it('lets the bookkeeper take money from partners, but only an administrator hand it out', async () => {
  const { admin } = await openPartnership();
  const bookkeeper = await admin.withRights('PAGE_ACCOUNTING');
  const move = async (what: string, caller = admin) =>
    (await caller.send('POST', `${partners}/${what}`, { ...inDollars, amount: 1 })).status;
  expect(await move('1/contributions', bookkeeper)).toBe(200);
  expect(await move('1/withdrawals', bookkeeper)).toBe(403);
  expect(await move('withdrawals/split', bookkeeper)).toBe(403);
  // Leaving partner 1 out of the new roster makes him inactive, but his record can still be found.
  await admin.put(partners, [{ id: 2, name: 'ليلى', ownershipPercentage: 100, active: true }]);
  // What is left to somebody who has gone can still be paid out.
  expect(await move('1/contributions')).toBe(409);
  expect(await move('1/withdrawals')).toBe(200);
});
