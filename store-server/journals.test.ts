/*
 * Checks the rules for posting to stock, cash and ledger: entries balance, unpost removes a
 * document's rows, mirror cancels them with opposite ones, and a closed year refuses such changes.
 * Each test works on the store in shop, which beforeEach builds anew, so ids such as ledger entry
 * 1 are predictable. A string like "sale:1" ties the rows of one document together across the
 * three places.
 */
import { beforeEach, describe, expect, it } from 'vitest';

import { createAccount } from './areas/accounts/accounts.ts';
import { newStore } from './areas/index.ts';
import { checkBooks } from './books.ts';
import { addCash, addEntry, addStock, mirror, unpost } from './journals.ts';
import { credit, debit } from './ledger-lines.ts';
import type { Shop } from './shop.ts';

let shop: Shop;
beforeEach(() => {
  const data = newStore().begin();
  shop = { data, user: data.users[0]!, now: '2026-03-07T14:05:09' };
});

/** A cash sale of 3 pieces at 4, that cost 2.5 each. */
function sell(document: string, date = shop.now): void {
  addStock(shop, document, { productId: 1, reason: 'SALE', quantity: -3, unitCostBase: 2.5, date });
  addCash(shop, document, { currency: 'USD', amount: 12, baseAmount: 12, kind: 'SALE', date });
  // Both sides come to 19.5: 12 + 0 + 7.5 in debit, 12 + 7.5 in credit.
  addEntry(shop, document, {
    entryDate: date,
    referenceType: 'SALE',
    lines: [
      debit('1100', 12, 'CashCollected'),
      debit('1200', 0, 'AmountOnAccount'),
      credit('4100', 12, 'SalesRevenue'),
      debit('5100', 7.5, 'Cogs'),
      credit('1300', 7.5, 'InventoryReduced'),
    ],
  });
}

it('refuses an entry whose sides differ', () => {
  const lines = [debit('1100', 12), credit('4100', 11.99)];
  expect(() => addEntry(shop, 'sale:1', { referenceType: 'SALE', lines })).toThrow('0.01');
});

it('writes an amount below 0 on the other side and leaves out what is 0', () => {
  sell('sale:1');
  // Five lines go in; the debit of 0 on 1200 is not kept.
  expect(shop.data.ledger.get(1)!.lines).toHaveLength(4);
  expect(debit('1200', -5, 'AmountOnAccount')).toMatchObject({ debitAmount: 0, creditAmount: 5 });
});

it('drops every trace of a document that is posted anew', () => {
  sell('sale:1');
  // "sale:11" begins with "sale:1", so matching documents by prefix would drop its rows as well.
  sell('sale:11');
  unpost(shop, 'sale:1');
  const { stock, cash, ledger } = shop.data;
  const left = [...stock, ...cash, ...ledger].map(({ document }) => document);
  expect(left).toEqual(Array(3).fill('sale:11'));
});

it('takes a cancelled payment out of its own day and out of the balance', () => {
  createAccount(shop, 'client', { name: 'Layla' });
  addCash(shop, 'payment:1', { currency: 'USD', amount: 20, baseAmount: 20, kind: 'PAYMENT_IN' });
  addEntry(shop, 'payment:1', {
    referenceType: 'PAYMENT_IN',
    paymentGroupId: 'G1',
    lines: [
      debit('1100', 20, 'CashReceived'),
      credit('1200', 20, 'ArSettled', { clientId: 1, currency: 'USD', native: -20 }),
    ],
  });
  mirror(shop, 'payment:1', '2026-03-07');

  const books = checkBooks(shop.data);
  expect(books.faults).toEqual([]);
  expect(books.cash.USD).toBe(0);
  const [entry, mirrored] = shop.data.ledger.where({});
  expect(entry).toMatchObject({ status: 'REVERSED', paymentGroupId: 'G1' });
  expect(mirrored).toMatchObject({ status: 'POSTED', paymentGroupId: null });
  // The credit of 20 becomes a debit of 20 and native turns from -20 to 20, so both entries
  // together leave the client's balance as it was.
  expect(mirrored!.lines[1]).toMatchObject({ debitAmount: 20, creditAmount: 0, native: 20 });
});

describe('a closed year', () => {
  beforeEach(() => {
    sell('sale:1', '2025-12-31T23:00:00');
    // The year is closed after the sale, since sell would be refused otherwise.
    shop.data.closedYears = [2025];
  });

  // 2024 is not in closedYears itself, yet a date before a closed year is refused too, with 2025
  // in the message. The mirror is dated 2026, which is open, but the sale it would reverse lies in
  // 2025.
  it.each([
    ['written', () => sell('sale:2', '2025-06-01T10:00:00')],
    ['written before it', () => sell('sale:2', '2024-06-01T10:00:00')],
    ['dropped', () => unpost(shop, 'sale:1')],
    ['mirrored', () => mirror(shop, 'sale:1', '2026-01-01')],
  ])('stays as it is: nothing is %s', (_, change) => {
    expect(change).toThrow('The year 2025 is closed');
  });
});
