/*
 * Checks expenses from entry to cancellation through the routes, together with what they do to the
 * drawer and the ledger. Further tests cover what a cashier may undo, how expenses are searched
 * and summed up, and how the names of expense types are kept apart. Ids are written out as 1, 2
 * and so on, since each test opens a new shop and counts from there.
 */
import { expect, it } from 'vitest';

import type { ExpenseRequest } from '../../../src/app/core/records/cash';
import { openShop } from '../../support/sales.ts';

/**
 * The rate of 140 matters for pounds only; an expense in dollars is kept with a rate of 1.
 */
const anExpense = (change: Partial<ExpenseRequest> = {}): ExpenseRequest => ({
  category: 'Rent',
  amount: 50,
  currencyMode: 'USD',
  currencyRate: 140,
  ...change,
});

it('pays expenses out of the drawer of their day, and puts the money back when cancelled', async () => {
  const { admin, books } = await openShop();
  const rent = await admin.post('/expenses', anExpense({ notes: ' آذار ' }));
  expect(rent).toMatchObject({ baseAmount: 50, currencyRate: 1, notes: 'آذار', status: 'ACTIVE' });
  const edit = { category: 'Personal', amount: 1400, currencyMode: 'SYP' as const };
  const past = { expenseDate: '2026-02-03T10:00:00' };
  // 1400 SYP at 140 are 10 in base. The edit sends no notes, which clears those that were there.
  expect(await admin.put('/expenses/1', anExpense({ ...edit, ...past }))).toMatchObject({
    ...edit,
    ...past,
    baseAmount: 10,
    notes: null,
  });
  // Without a date in the request, the expense stays on the day it had.
  expect(await admin.put('/expenses/1', anExpense(edit))).toMatchObject(past);
  expect(await admin.get('/dashboard/cash-drawer?date=2026-02-03')).toMatchObject([
    { currencyMode: 'SYP', cashOut: 1400, net: -1400 },
  ]);
  // The new category moves the cost from 5200 to 3100, and nothing of the first posting is left
  // behind.
  expect([books().account('3100'), books().account('5200')]).toEqual([10, 0]);

  // Cancelling again changes nothing. Were it posted twice, 3100 would end at -10.
  for (let times = 0; times < 2; times++) {
    expect(await admin.put('/expenses/1/cancel')).toMatchObject({ status: 'CANCELLED' });
  }
  expect(books().account('3100')).toBe(0);
  expect(await admin.get('/dashboard/cash-drawer?date=2026-02-03')).toEqual([]);
  expect((await admin.send('PUT', '/expenses/1', anExpense())).status).toBe(409);
});

// The cashier may enter an expense for an earlier day, but needs PAGE_EXPENSES to cancel it.
it('lets a cashier take back expenses of today, but not of a day that has been counted', async () => {
  const { admin } = await openShop();
  const cashier = await admin.withRights('ADD_SALE');
  await cashier.post('/expenses', anExpense());
  await cashier.post('/expenses', anExpense({ expenseDate: '2026-02-03T10:00:00' }));
  await cashier.put('/expenses/1/cancel');
  expect((await cashier.send('PUT', '/expenses/2/cancel')).status).toBe(403);
});

it('finds expenses and sums them up by category and currency', async () => {
  const { admin } = await openShop();
  await admin.post('/expenses', anExpense({ expenseDate: '2026-01-31T23:59:59' }));
  await admin.post(
    '/expenses',
    anExpense({ expenseDate: '2026-02-01T08:00:00', notes: 'Main St' }),
  );
  const fuel = { category: 'وقود', amount: 8400, currencyMode: 'SYP' as const };
  await admin.post('/expenses', anExpense({ ...fuel, expenseDate: '2026-02-28T08:00:00' }));
  await admin.post('/expenses', anExpense({ amount: 9, expenseDate: '2026-02-02T08:00:00' }));
  await admin.put('/expenses/4/cancel');

  const found = async (query: string) =>
    (await admin.get(`/expenses?${query}`)).content.map(({ id }: { id: number }) => id);
  // Newest first by date, not by id, and the cancelled one is still listed. The first expense
  // misses the span by one second.
  expect(await found('startDate=2026-02-01&endDate=2026-02-28')).toEqual([3, 4, 2]);
  expect(await found('search=main')).toEqual([2]);
  // Pages count from 0. Rent has the expenses 4, 2 and 1, so the second page of two holds the
  // last.
  expect(await found('category=Rent&page=1&size=2')).toEqual([1]);
  // 8400 SYP at 140 are 60, and with the 50 USD that makes 110. The cancelled 9 is left out, and
  // fuel comes first for its worth in base.
  expect(await admin.get('/expenses/summary?startDate=2026-02-01')).toEqual({
    totalBaseAmount: 110,
    currencyTotals: [
      { currency: 'USD', totalAmount: 50 },
      { currency: 'SYP', totalAmount: 8400 },
    ],
    breakdown: [
      {
        category: 'وقود',
        count: 1,
        currencyTotals: [{ currency: 'SYP', totalAmount: 8400 }],
        totalBaseAmount: 60,
      },
      {
        category: 'Rent',
        count: 1,
        currencyTotals: [{ currency: 'USD', totalAmount: 50 }],
        totalBaseAmount: 50,
      },
    ],
  });
});

it('keeps the names of expense types apart, and renames what was recorded under one', async () => {
  const { admin } = await openShop();
  const cashier = await admin.withRights('ADD_SALE');
  const fuel = await cashier.post('/expense-categories', { name: '  Car   fuel ', icon: '⛽' });
  expect(fuel).toMatchObject({ id: 1, name: 'Car fuel', icon: '⛽' });
  // A name is taken whatever its capitals, and a built-in one both as its key and as the label
  // with spaces.
  for (const [name, refusal] of [
    [' ', 'REQUIRED'],
    ['x'.repeat(51), 'TOO_LONG'],
    ['CAR fuel', 'TAKEN'],
    ['personalloan', 'TAKEN'],
    ['personal loan', 'TAKEN'],
    ['medical (personal)', 'TAKEN'],
  ]) {
    const { body } = await cashier.send('POST', '/expense-categories', { name });
    expect(body.message, name).toContain(`EXPENSE_TYPE_NAME_${refusal}`);
  }
  await cashier.post('/expenses', anExpense({ category: 'Car fuel' }));
  // Changing only the capitals is a real rename: the expense entered before takes the new
  // spelling, and keeps it after the type is deleted.
  const rename = { id: 1, name: 'car fuel', icon: null };
  expect((await cashier.send('PUT', '/expense-categories/1', rename)).status).toBe(403);
  await admin.put('/expense-categories/1', rename);
  await admin.delete('/expense-categories/1');
  expect(await admin.get('/expenses/1')).toMatchObject({ category: 'car fuel' });
  expect(await admin.get('/expense-categories')).toEqual([]);
  // This category is for the store's own entries, so it is refused by hand.
  const own = await cashier.send('POST', '/expenses', anExpense({ category: 'WorkerPay' }));
  expect(own.status).toBe(400);
});
