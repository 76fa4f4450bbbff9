/*
 * Sends entries with an `Idempotency-Key` through a whole shop and compares its books before and
 * after. The first test repeats each kind of entry under one key; the second asks about keys that
 * were used, answered with nothing, or never seen.
 */
import { expect, it } from 'vitest';

import { aPurchase } from './support/purchases.ts';
import { aSale, openShop } from './support/sales.ts';

const dollars = { currencyMode: 'USD', currencyRate: 1 };

// Each row is an address and a body that is accepted once in the shop set up below.
it.each([
  ['/payments', { ...dollars, type: 'IN', clientId: 1, totalAmount: 4 }],
  ['/payments/1/cancel', { reason: 'خطأ' }],
  ['/clients/1/adjustments', { ...dollars, type: 'CORRECTION', direction: 'DEBIT', amount: 2 }],
  ['/expenses', { ...dollars, category: 'Rent', amount: 3 }],
  ['/currency-exchanges', { fromCurrency: 'USD', fromAmount: 1, toCurrency: 'SYP', toAmount: 141 }],
  ['/accounting/shareholders/1/withdrawals', { ...dollars, amount: 5 }],
  ['/purchases', aPurchase({ items: [{ productId: 2, quantity: 5, costPerItem: 2 }] })],
  ['/sales/1/return', { items: [{ saleItemId: 1, quantity: 1 }] }],
  ['/stock-adjustments', { productId: 2, quantityChange: -1, reason: 'LOSS', currencyRate: 140 }],
  ['/products/2/adjust-cost', { newCostPrice: 3 }],
])('books a repeated %s once and answers as before', async (path, body) => {
  const { admin, layla, line } = await openShop();
  // The rows that name a record by its number need it to exist: the owner to withdraw, the sale to
  // return, the payment to cancel.
  await admin.post('/accounting/shareholders/default-owner');
  await admin.post('/sales', aSale([{ ...line, quantity: 3 }], 0, { clientId: layla.id }));
  await admin.post('/payments', { ...dollars, type: 'IN', clientId: 1, totalAmount: 1 });
  // Reads the books anew at each call, so a second booking would show as a difference.
  const journals = () => {
    const { cash, stock, account } = admin.store.books();
    const accounts = ['1100', '1200', '1300', '5200', '5250'].map(account);
    return { cash, stock: stock(line.productId), accounts };
  };

  const before = journals();
  const once = await admin.send('POST', path, body, { 'Idempotency-Key': 'a' });
  // A refusal is not kept as an answer, and its repeat would be refused alike: without this check
  // the comparison below could pass with nothing booked.
  expect(once).toMatchObject({ status: 200 });
  const booked = journals();
  // The entry must move one of these figures, or the last comparison would prove nothing.
  expect(booked).not.toEqual(before);
  expect(await admin.send('POST', path, body, { 'Idempotency-Key': 'a' })).toEqual(once);
  expect(journals()).toEqual(booked);
});

it('tells a device without an answer what became of its entry, and spends the key of what never came', async () => {
  const { admin, line } = await openShop();
  const send = (path: string, body: unknown, key: string) =>
    admin.send('POST', path, body, { 'Idempotency-Key': key });
  const settle = (key: string) => admin.post(`/entries/${key}/settle`);
  const expense = { ...dollars, category: 'Rent', amount: 3 };

  const { body: sale } = await send('/sales', aSale([line], 5), 'sold');
  expect(await settle('sold')).toEqual({ recorded: true, reply: sale });
  // Its reply was empty.
  await send('/sales/1/return', { items: [{ saleItemId: 1, quantity: 1 }] }, 'returned');
  // An empty reply is kept as null; `recorded` alone tells it from an entry that never came.
  expect(await settle('returned')).toEqual({ recorded: true, reply: null });

  // The first question spends the key by keeping `given-up late`; the second finds that record
  // under the same key and answers alike.
  expect([await settle('late'), await settle('late')]).toEqual([
    { recorded: false },
    { recorded: false },
  ]);
  const { cash } = admin.store.books();
  // The entry arrives after its key was given up: it is refused before its work runs, so the cash
  // stays as it was.
  expect((await send('/expenses', expense, 'late')).status).toBe(409);
  expect(admin.store.books().cash).toEqual(cash);
});
