/*
 * Checks workers' commissions, payments and refusals through the store's routes. Each test opens
 * its own salon in February with the workers Rami, id 1, and Noor, id 2, then moves the date to
 * March to tell a period's figures from today's balance. The amounts follow from the rates in
 * aWorker and the sales each test makes.
 */
import { afterEach, expect, it, vi } from 'vitest';

import type { WorkerRequest } from '../../../src/app/core/records/workers';
import { aProduct } from '../../support/catalogue.ts';
import { aSale, openShop } from '../../support/sales.ts';

afterEach(() => vi.useRealTimers());

/**
 * Fakes Date alone, so real timers still run and requests can finish.
 */
const setDay = (day: string) =>
  vi.useFakeTimers({ now: new Date(`${day}T12:00:00`), toFake: ['Date'] });

const aWorker = (change: Partial<WorkerRequest> = {}): WorkerRequest => ({
  name: 'Rami',
  serviceRate: 40,
  goodsRate: 10,
  active: true,
  ...change,
});

const february = 'from=2026-02-01&to=2026-02-28';
const march = 'from=2026-03-01&to=2026-03-31';

/** In February, with a haircut and two workers. */
async function openSalon() {
  // The date comes first, so that sales made before a test changes it fall in February.
  setDay('2026-02-10');
  const shop = await openShop();
  const { admin } = shop;
  await admin.post('/workers', aWorker());
  await admin.post('/workers', aWorker({ name: 'Noor', serviceRate: 50 }));
  // Without tracked stock the haircut earns the service rate; tea earns the goods rate.
  const haircut = await admin.post('/products', aProduct({ name: 'Haircut', trackStock: false }));
  const summary = async (month: string) => {
    // The summary is sorted by name, so Noor comes before Rami although her id is higher.
    const [noor, rami] = await admin.get(`/workers/summary?${month}`);
    return { rami, noor };
  };
  return { ...shop, summary, cut: { productId: haircut.id as number, quantity: 1, unitPrice: 20 } };
}

it('credits workers with a share of what was paid, and takes back what is returned', async () => {
  const { admin, line, cut, summary } = await openSalon();
  const discount = { discountType: 'PERCENTAGE', discountValue: 10 } as const;
  // 20 for the haircut and 2 × 5 for tea make 30, and 10% off leaves 27. The sale's worker gets
  // the haircut, while the tea line names its own.
  const sale = await admin.post(
    '/sales',
    aSale([cut, { ...line, quantity: 2, workerId: 2 }], 27, { workerId: 1, ...discount }),
  );
  // 40% of 18, and 10% of 9.
  const before = await summary(february);
  expect(before.rami).toMatchObject({ lineCount: 1, workTotal: 18, earned: 7.2, balance: 7.2 });
  expect(before.noor).toMatchObject({ lineCount: 1, workTotal: 9, earned: 0.9, balance: 0.9 });

  setDay('2026-03-02');
  const [, tea] = sale.items;
  await admin.post(`/sales/${sale.id}/return`, { items: [{ saleItemId: tea.id, quantity: 1 }] });
  // One of two teas comes back: 10% of 4.5 is 0.45. The return belongs to March, so February's
  // earnings stay at 0.9, but the balance runs to today and falls to 0.45.
  expect((await summary(february)).noor).toMatchObject({ earned: 0.9, balance: 0.45 });
  expect((await summary(march)).noor).toMatchObject({ lineCount: 0, earned: -0.45 });
  expect(await admin.get(`/workers/2/statement?${march}`)).toMatchObject({
    openingBalance: 0.9,
    earned: -0.45,
    closingBalance: 0.45,
    lines: [{ type: 'RETURN', quantity: 1, amount: -4.5, commission: -0.45 }],
  });

  // What came back goes with the line, at the other worker's rate.
  await admin.put(`/workers/sale-lines/${tea.id}/worker`, { workerId: 1 });
  expect((await summary(march)).noor).toMatchObject({ earned: 0, balance: 0 });
  // 7.2 for the haircut, plus 0.9 for the tea sold, less 0.45 for the one returned.
  expect((await summary(march)).rami).toMatchObject({ earned: -0.45, balance: 7.65 });
  await admin.put(`/workers/sale-lines/${tea.id}/worker`, { workerId: null });
  expect((await summary(march)).rami).toMatchObject({ earned: 0, balance: 7.2 });

  // With no items named, the whole sale is cancelled and the haircut no longer counts in February.
  await admin.post(`/sales/${sale.id}/cancel`, { itemIds: [] });
  expect((await summary(february)).rami).toMatchObject({ lineCount: 0, earned: 0, balance: 0 });
});

it('counts a line for who did it when the sale is corrected, and new rates from then on', async () => {
  const { admin, cut, line, summary } = await openSalon();
  const sale = await admin.post('/sales', aSale([{ ...cut, workerId: 1 }], 20));
  // The line keeps the rate it was sold at: still 40% of 20, which is 8, though the worker's rate
  // is now 90.
  await admin.put('/workers/1', aWorker({ serviceRate: 90, goodsRate: 20 }));
  expect((await summary(february)).rami).toMatchObject({ serviceRate: 90, earned: 8 });
  // The first line keeps the old id but now holds tea. The correction uses the rates in force now:
  // 20% of 10 is 2.
  await admin.put(`/sales/${sale.id}`, {
    ...aSale([{ ...line, id: sale.items[0].id } as typeof line, line], 10),
    settleRemainderAsDiscount: false,
  });
  expect((await summary(february)).rami).toMatchObject({ workTotal: 10, earned: 2 });
});

it("pays out of the drawer, and knows today's balance whatever month is shown", async () => {
  const { admin, cut, summary, books } = await openSalon();
  await admin.post('/sales', aSale([{ ...cut, workerId: 1 }], 20));
  setDay('2026-03-01');
  // 1120 at a rate of 140 is 8 in the base currency, just what the haircut earned.
  const payment = { amount: 1120, currencyMode: 'SYP', currencyRate: 140, notes: 'February' };
  // Both requests carry the same key, so the second must not pay again; account 5200 shows 8
  // below, not 16.
  for (let times = 0; times < 2; times++) {
    await admin.send('POST', '/workers/1/payments', payment, { 'Idempotency-Key': 'once' });
  }
  // Paid is 0 because the payment falls in March, yet the balance is 0 because it includes
  // payments up to today.
  expect((await summary(february)).rami).toMatchObject({ earned: 8, paid: 0, balance: 0 });
  expect(await admin.get(`/workers/1/statement?${february}`)).toMatchObject({ closingBalance: 8 });
  expect(await admin.get(`/workers/1/statement?${march}`)).toMatchObject({
    openingBalance: 8,
    paid: 8,
    closingBalance: 0,
    payments: [{ baseAmount: 8, notes: 'February' }],
  });
  expect(books().account('5200')).toBe(8);
  // A payment is stored as an expense, so cancelling that expense brings the debt of 8 back.
  const [expense] = (await admin.get('/expenses')).content;
  await admin.put(`/expenses/${expense.id}/cancel`);
  expect((await summary(march)).rami).toMatchObject({ paid: 0, balance: 8 });
});

// " rami " matches Rami because spaces around a name and capitals make no difference.
it.each([
  ['a name that another has', { name: ' rami ' }, 'WORKER_NAME_TAKEN'],
  ['the login of another', { name: 'Hadi', userId: 1 }, 'WORKER_USER_TAKEN'],
  ['more than everything', { name: 'Hadi', goodsRate: 100.5 }, 'WORKER_RATE_RANGE'],
])('refuses %s', async (_, change, word) => {
  const { admin } = await openSalon();
  // Gives login 1 to Rami, so that the second case has someone to collide with.
  await admin.put('/workers/1', aWorker({ userId: 1 }));
  const refused = await admin.send('PUT', '/workers/2', aWorker(change));
  expect(refused.body.message).toContain(word);
  // An inactive worker leaves the picker and frees the login, which Noor can then take.
  await admin.put('/workers/1', aWorker({ userId: 1, active: false }));
  expect((await admin.get('/workers/picker')).map((each: WorkerRequest) => each.name)).toEqual([
    'Noor',
  ]);
  await admin.put('/workers/2', aWorker({ name: 'Noor', userId: 1 }));
});
