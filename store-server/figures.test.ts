import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';

import { expect, it, onTestFinished } from 'vitest';

import { State, type StoreData } from './state.ts';
import { startStore } from './store.ts';
import { Caller, openStore } from './support/caller.ts';
import { aProduct } from './support/catalogue.ts';
import { aSale } from './support/sales.ts';
import { version } from './version.ts';
import { blankData } from './areas/index.ts';

function newFolder(): string {
  const folder = mkdtempSync(join(tmpdir(), 'store-test-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  return folder;
}

/** Earlier versions took off an account, and off an invoice, what the money was worth that day. */
function bookAsBefore(data: StoreData): void {
  data.figuresOf = '';
  for (const sale of data.sales.where({})) {
    if (sale.creditApplied === 0) continue;
    Object.assign(sale, {
      creditApplied: 93.333333,
      remainder: 6.666667,
      paymentStatus: 'PARTIAL',
    });
    for (const entry of data.ledger.where({ document: `sale:${sale.id}` })) {
      entry.lines = entry.lines.filter(({ accountCode }) => accountCode !== '5350');
      entry.lines.find(({ accountCode }) => accountCode === '1200')!.debitAmount = 100;
    }
  }
  for (const payment of data.payments.where({})) {
    const { baseAmount, invoiceId } = payment;
    if (invoiceId === null) continue;
    payment.settled = Math.min(baseAmount, 100);
    const remainder = 100 - payment.settled;
    const sale = data.sales.get(invoiceId!)!;
    Object.assign(sale, { remainder, paymentStatus: remainder > 0 ? 'PARTIAL' : 'PAID' });
    for (const entry of data.ledger.where({ document: `payment:${payment.id}` })) {
      entry.lines = entry.lines.filter(({ accountCode }) => accountCode !== '5350');
      entry.lines[1]!.creditAmount = baseAmount;
    }
  }
  // Where a payment was spread over two sales by its value, the second got too few pounds.
  data.payments.where({ partyId: 4 }).at(-1)!.settledNative = 13_000;
  for (const client of data.clients) {
    const { balance, native, currency } = client.standing;
    Object.assign(client, { standing: { balance, native, currency, day: '2026-01-01' } });
  }
}

it('puts right, once, what earlier versions made of debts in pounds', async () => {
  const dataFile = join(newFolder(), 'store.db');
  const first = await startStore({ port: 0, dataFile, start: 'empty' });
  const admin = await new Caller(first, '').signIn('admin', 'admin1234');
  await admin.put('/exchange-rate-settings', { rate: 140 });
  const { id: productId } = await admin.post('/products', aProduct({ trackStock: false }));
  const inPounds = { currencyMode: 'SYP', currencyRate: 140 } as const;
  // The first pays to the pound after the pound has fallen, the second too little after it has risen.
  for (const [totalAmount, currencyRate] of [
    [14_000, 145],
    [13_300, 130],
  ]) {
    const { id: clientId } = await admin.post('/clients', { name: `${totalAmount}` });
    const line = { productId, quantity: 1, unitPrice: 100 };
    await admin.post('/sales', aSale([line], 0, { ...inPounds, clientId }));
    const payment = { totalAmount, currencyMode: 'SYP', currencyRate, type: 'IN', clientId };
    await admin.post('/payments', payment);
  }
  // The third had paid in advance, when a pound was worth less.
  const { id: clientId } = await admin.post('/clients', { name: 'deposit' });
  const deposit = { totalAmount: 14_000, currencyMode: 'SYP', currencyRate: 150, type: 'IN' };
  await admin.post('/payments', { ...deposit, clientId });
  const goods = [{ productId, quantity: 1, unitPrice: 100 }];
  await admin.post('/sales', aSale(goods, 0, { ...inPounds, clientId }));
  const { id: other } = await admin.post('/clients', { name: 'two sales' });
  for (const _ of [1, 2]) {
    await admin.post('/sales', aSale(goods, 0, { ...inPounds, clientId: other }));
  }
  await admin.post('/payments', { ...deposit, totalAmount: 28_000, clientId: other });
  await first.stop();
  const state = State.open(dataFile, blankData(), () => new Uint8Array());
  state.change(bookAsBefore);
  state.close();

  for (const _ of ['first', 'second']) {
    const store = await startStore({ port: 0, dataFile, start: 'empty' });
    const caller = await new Caller(store, '').signIn('admin', 'admin1234');
    // A difference in dollars alone stays until somebody writes it off.
    expect(await caller.get('/clients')).toMatchObject([
      { balance: 3.448276, nativeBalanceAmount: 0, unpaidCount: 0 },
      { balance: 5, nativeBalanceAmount: 700 },
      { balance: 6.666667, nativeBalanceAmount: 0, unpaidCount: 0 },
      { balance: 13.333333, nativeBalanceAmount: 0, unpaidCount: 0 },
    ]);
    const { totalElements } = await caller.get('/accounting/reports/journal-entries?size=1');
    expect(totalElements).toBe(11);
    expect(store.books().faults).toEqual([]);
    await store.stop();
  }
});

it('counts and indexes anew what the version before has counted in its own way', async () => {
  const dataFile = join(newFolder(), 'store.db');
  const first = await startStore({ port: 0, dataFile });
  await first.stop();
  const state = State.open(dataFile, blankData(), () => new Uint8Array());
  state.change((data) => {
    data.figuresOf = '1.0.0';
    for (const { shelf } of data.products) shelf.quantity += 1;
    for (const { standing } of data.clients) standing.balance += 1;
    data.safe.USD = 0;
  });
  state.close();
  const database = new DatabaseSync(dataFile);
  database.exec(`UPDATE forms SET form = replace(form, '${version}', '1.0.0');
    UPDATE ledger_by SET turnover = 1`);
  database.close();

  const { store } = await openStore({ dataFile });
  expect(store.books().faults).toEqual([]);
});
