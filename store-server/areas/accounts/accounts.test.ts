/*
 * Drives the account routes over requests to a freshly opened store in each test: creating,
 * searching, editing, deleting, exporting and importing accounts, then the adjustments that change
 * what they owe. The later tests also look into the books, to see that a changed balance has its
 * counterpart in the right ledger account. Balances are in USD, and amounts in SYP are turned into
 * it at 140.
 */
import { expect, it } from 'vitest';

import type { AmountAdjustmentRequest } from '../../../src/app/core/records/accounts';
import { openStore } from '../../support/caller.ts';
import { aSale, openShop } from '../../support/sales.ts';

it.each([
  ['clients', 'receivables-by-currency', 'credit'],
  ['suppliers', 'payables-by-currency', 'advance'],
])('keeps %s and what they began with', async (path, totals, advance) => {
  const admin = await openStore();
  const add = (name: string, openingBalance: number, currency = 'USD') =>
    admin.post(`/${path}`, {
      name,
      openingBalance,
      openingBalanceCurrency: currency,
      openingBalanceRate: 140,
    });
  // 7000 SYP at 140 comes to a balance of 50, while the native amount stays 7000 because only one
  // currency is open.
  const samer = await add('سامر', 7000, 'SYP');
  expect(samer).toMatchObject({
    id: 1,
    phoneNumber: null,
    balance: 50,
    balanceByCurrency: [{ amount: 7000, currencyMode: 'SYP' }],
    nativeBalanceAmount: 7000,
    nativeBalanceCurrency: 'SYP',
    balanceMixed: false,
  });
  // A negative opening balance is stored as a positive amount, 20, with the word for the side's
  // credit in its note.
  await add('هدى', -20);
  expect(await admin.get(`/${path}/2/adjustments`)).toMatchObject([
    { type: 'OPENING_BALANCE', amount: 20, note: `Opening balance (${advance})` },
  ]);
  // The two accounts are not set off within the totals: 50 is debt, 20 is credit, and only `net`
  // brings them together as 30.
  expect(await admin.get(`/${path}/${totals}`)).toEqual({
    totalDebt: 50,
    totalCredit: 20,
    net: 30,
    currency: 'USD',
  });
  // A balance of 50 is still open, so the account can't be deleted.
  expect((await admin.send('DELETE', `/${path}/1`)).status).toBe(409);
  // An edit ignores the opening balance: sending 1 leaves 50 as it was.
  const edited = await admin.put(`/${path}/1`, { name: 'سامر', openingBalance: 1 });
  expect(edited).toMatchObject({ balance: 50 });
});

it('knows a name and a phone number only once, until the account is deleted', async () => {
  const admin = await openStore();
  // The blanks around the name are dropped on saving, which is why "RIMA" collides with it and the
  // search below gives back "Rima".
  const rima = await admin.post('/clients', { name: ' Rima ', phoneNumber: '0933221456' });
  const send = (body: object) => admin.send('POST', '/clients', body);
  expect(await send({ name: 'RIMA' })).toMatchObject({
    status: 409,
    body: { message: expect.stringContaining('name already exists') },
  });
  expect(await send({ name: 'Hala', phoneNumber: '0933221456 ' })).toMatchObject({
    status: 409,
    body: { message: expect.stringContaining('phone number already exists') },
  });
  expect((await send({ name: 'Hala', phoneNumber: '12a' })).status).toBe(400);
  expect((await send({ name: ' ' })).status).toBe(400);
  expect(await admin.get('/clients/search?q=rim')).toMatchObject([{ name: 'Rima' }]);
  // The search also looks for digits in the middle of a phone number.
  expect(await admin.get('/clients/search?q=3221')).toHaveLength(1);
  await admin.delete(`/clients/${rima.id}`);
  expect(await admin.get('/clients/search?q=')).toEqual([]);
  // Deleting frees the name for a new account.
  expect((await send({ name: 'Rima' })).status).toBe(200);
});

it('reads back into another shop the accounts it exported', async () => {
  const admin = await openStore();
  await admin.post('/suppliers', { name: 'شركة الشام', phoneNumber: '0112214567', notes: 'نقداً' });
  await admin.post('/suppliers', { name: 'المخزن', address: 'حلب' });
  const file = await admin.download('/suppliers/export-excel');

  const other = await openStore();
  await other.post('/suppliers', { name: 'مورد', phoneNumber: '0112214567' });
  // Row 2 is the first account, as row 1 holds the headings. Its phone number belongs to another
  // supplier here, so that row fails while the next one is still created.
  expect((await other.upload('/suppliers/import-excel', file)).body).toEqual({
    created: 1,
    skipped: 0,
    errors: 1,
    errorMessages: [expect.stringMatching(/Row 2 \(شركة الشام\): .*phone number/)],
  });
  expect(await other.get('/suppliers')).toMatchObject([{}, { name: 'المخزن', address: 'حلب' }]);
  // The second time, the account created before is skipped by its name.
  expect((await other.upload('/suppliers/import-excel', file)).body).toMatchObject({ skipped: 1 });
  // Nine zero bytes are no spreadsheet, and the upload is refused as a bad request.
  expect((await other.upload('/clients/import-excel', new Uint8Array(9))).status).toBe(400);
});

it('keeps the price list of a client that a till edits', async () => {
  const admin = await openStore();
  const { id } = await admin.post('/clients', { name: 'هدى', priceListId: 1 });
  const edit = (change: object) => admin.put(`/clients/${id}`, { name: 'هدى', ...change });
  // Leaving the price list out keeps it; the explicit null in the next edit takes it away.
  expect(await edit({})).toMatchObject({ preferredPriceListNameEn: 'Retail' });
  expect(await edit({ priceListId: null })).toMatchObject({ preferredPriceListId: null });

  await admin.post('/price-lists', { nameEn: 'Wholesale', nameAr: 'جملة', isDefault: false });
  await edit({ priceListId: 2 });
  await admin.delete('/price-lists/2');
  // Once its price list is deleted, the client can still be edited and shows no list.
  expect(await edit({})).toMatchObject({ preferredPriceListId: null });
});

it('lets a till add clients but neither suppliers nor payments', async () => {
  const admin = await openStore();
  const cashier = await admin.withRights('ADD_SALE');
  const { id } = await cashier.post('/clients', { name: 'هدى' });
  for (const [method, path] of [
    ['POST', '/suppliers'],
    ['DELETE', `/clients/${id}`],
    ['POST', `/clients/${id}/adjustments`],
    ['POST', '/payments'],
  ] as const) {
    expect((await cashier.send(method, path, { name: 'هدى' })).status, path).toBe(403);
  }
});

// Each row gives the change to the request, the client's new balance, the ledger account on the
// other side and its turnover. 1400 SYP at 140 is 10, and the turnover always mirrors the balance
// with the opposite sign.
it.each<[string, Partial<AmountAdjustmentRequest>, number, string, number]>([
  ['a correction', {}, -10, '5450', 10],
  ['a debit', { direction: 'DEBIT', type: 'DEBIT_MEMO' }, 10, '5450', -10],
  ['a refund in cash', { direction: 'DEBIT', cashRefund: true }, 10, '1100', -10],
])('books %s against its own account', async (_, change, balance, account, turnover) => {
  const { admin, books, layla, balanceOf } = await openShop();
  const request = {
    amount: 1400,
    direction: 'CREDIT',
    type: 'CORRECTION',
    currencyMode: 'SYP',
    currencyRate: 140,
    effectiveDate: '',
    ...change,
  };
  expect(await admin.post(`/clients/${layla.id}/adjustments`, request)).toMatchObject({
    amount: 10,
    balanceAfter: balance,
  });
  expect(await balanceOf(layla.id)).toBe(balance);
  expect(books().account(account)).toBe(turnover);
});

it('takes a whole balance as an exchange difference, and nothing less', async () => {
  const { admin, books, layla } = await openShop();
  const adjust = (amount: number, type: string, direction = 'CREDIT') =>
    admin.post(`/clients/${layla.id}/adjustments`, {
      ...{ amount, type, direction, currencyMode: 'USD', currencyRate: 1 },
    });
  // Makes the client owe 10, the balance that the exchange differences below are measured against.
  await adjust(10, 'CORRECTION', 'DEBIT');
  // 4 is only part of the 10, so nothing is booked.
  expect(await adjust(4, 'FX_DIFFERENCE')).toMatchObject({ amount: 0, balanceAfter: 10 });
  // The amount is right but a debit would raise the debt instead of closing it, so again nothing
  // is booked.
  expect(await adjust(10, 'FX_DIFFERENCE', 'DEBIT')).toMatchObject({ amount: 0, balanceAfter: 10 });
  expect(await adjust(10, 'FX_DIFFERENCE')).toMatchObject({ amount: 10, balanceAfter: 0 });
  expect(books().account('5350')).toBe(10);
});

it('writes an invoice off once, however often that is asked', async () => {
  const { admin, layla, line } = await openShop();
  // The client pays 2 when buying, which leaves 3 open for the write-off.
  await admin.post('/sales', aSale([line], 2, { clientId: layla.id }));
  const writeOff = () => admin.post(`/clients/${layla.id}/adjustments`, { saleId: 1 });
  expect(await writeOff()).toMatchObject({ type: 'CREDIT_MEMO', amount: 3, balanceAfter: 0 });
  // With nothing left to clear, the reply is a success with amount 0 instead of an error.
  expect(await writeOff()).toMatchObject({ amount: 0, balanceAfter: 0 });
  // What was written off closes the invoice as a payment would, yet is kept apart from the 2 paid.
  expect(await admin.get('/sales/1')).toMatchObject({
    paidAmount: 2,
    writtenOffAmount: 3,
    paymentStatus: 'PAID',
  });
  expect(await admin.get(`/clients/${layla.id}/adjustments`)).toHaveLength(1);
});
