/*
 * Checks what a shift expects in its drawer, what closing it records, and which shift a sale,
 * return or cancellation belongs to. The tests open shifts for one or more users, move cash
 * through sales, purchases and expenses, and compare expectedCash with a sum worked out by hand.
 * Several replace the clock, because the day and hour of a move decide whose drawer it touches.
 * Ids are often written as plain numbers, so the order of the calls within a test matters.
 */
import { expect, it, onTestFinished, vi } from 'vitest';

import { addDays } from '../../money.ts';
import { openStore } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';
import { aPurchase } from '../../support/purchases.ts';
import { aSale, openShop } from '../../support/sales.ts';

/**
 * The given fields come last, so a test can replace the dollars with another currency.
 */
const counted = (fields: object) => ({ currencyMode: 'USD', currencyRate: 140, ...fields });

it('expects in the drawer what the cashier took in, and says how far the count is off', async () => {
  const { admin, line } = await openShop();
  const cashier = await admin.withRights('ADD_SALE', 'RETURN_SALE');
  expect(await cashier.get('/shifts/my/open')).toBeUndefined();
  const opening = { startingCash: 1400, currencyMode: 'SYP', notes: 'صباحاً' };
  const shift = await cashier.post('/shifts/open', counted(opening));
  // 1400 pounds at 140 are reported as 10 dollars, together with the rate, since the books are
  // kept in dollars.
  expect(shift).toMatchObject({ status: 'OPEN', startingCash: 10, openingRate: 140 });

  // With the shift named, without it, and for a day on which this drawer was not touched.
  await cashier.post('/sales', aSale([line], 5, { shiftId: shift.id }));
  await cashier.post('/sales', aSale([line], 700, { currencyMode: 'SYP' }));
  const yesterday = `${addDays(admin.today(), -1)}T20:00:00`;
  await cashier.post('/sales', aSale([line], 5, { shiftId: shift.id, saleDate: yesterday }));
  await admin.post('/sales', aSale([line], 5));
  await cashier.post('/sales/1/return', { items: [{ saleItemId: 1, quantity: 1 }] });
  // 10 at the start, 5 in dollars, 700 pounds worth 5, less the 5 returned: 15. Yesterday's sale
  // and the administrator's own sale are not in this drawer.
  expect((await cashier.get('/shifts/my/open')).expectedCash).toBe(15);

  const closing = counted({ actualCash: 14.5, notes: 'نقص' });
  // The closing notes are added below the opening notes and do not replace them.
  const closed = { status: 'CLOSED', expectedCash: 15, difference: -0.5, notes: 'صباحاً\nنقص' };
  expect(await cashier.post(`/shifts/${shift.id}/close`, closing)).toMatchObject(closed);
  // The closed shift is named on purpose: its figures were stored at closing and must still read
  // 15 afterwards.
  await admin.post('/sales', aSale([line], 5, { shiftId: shift.id }));
  expect(await cashier.get('/shifts/my')).toMatchObject([closed]);
  expect(await cashier.get('/shifts/my/open')).toBeUndefined();
});

it('expects less after midnight when a sale of the evening is taken back for its day', async () => {
  // Only Date is replaced, so real timers go on working for the calls. The clock is put back even
  // if the test fails.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-07T20:00:00') });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, line } = await openShop();
  await admin.post('/shifts/open', counted({ startingCash: 10 }));
  const { id } = await admin.post('/sales', aSale([line], 5));
  vi.setSystemTime(new Date('2026-03-08T00:10:00'));
  await admin.post(`/sales/${id}/cancel`, { itemIds: [], backdateToOriginal: true });
  // The sale had raised the drawer from 10 to 15. Its cancellation is booked for the day before,
  // but the same shift is still open and the notes leave this drawer.
  expect((await admin.get('/shifts/my/open')).expectedCash).toBe(10);
});

// In the second row 1,400,000 pounds and 100 dollars at 15,130 make 2,913,000. In the third the
// same cash is 192.531 dollars, which can only be counted as 192.53; the missing fraction must not
// appear as a shortage.
it.each([
  ['pounds at another rate than in the morning', 'USD', 'SYP', 1_400_000, 145],
  ['pounds and dollars in pound books', 'SYP', 'SYP', 2_913_000, 15_130],
  ['the same in dollars', 'SYP', 'USD', 192.53, 15_130],
] as const)(
  'finds no difference in %s',
  async (_, baseCurrency, currencyMode, actualCash, rate) => {
    const admin = await openStore();
    const setup = { baseCurrency, appName: 'دكان', phone: '', address: '' };
    await admin.post('/installation-setup/complete', setup);
    const { id } = await admin.post('/products', aProduct({ trackStock: false }));
    const opening = { startingCash: 1_400_000, currencyMode: 'SYP', currencyRate: 140 };
    await admin.post('/shifts/open', opening);
    if (baseCurrency === 'SYP') {
      const line = { productId: id as number, quantity: 1, unitPrice: 1_525_000 };
      // The 100 dollars are taken at 15,250 and pay the price of 1,525,000 exactly. The rate then
      // falls before the count, so the drawer is worth less although no note is missing.
      await admin.post('/sales', aSale([line], 100, { currencyRate: 15_250 }));
      await admin.put('/exchange-rate-settings', { rate: 15_130 });
    }
    const counted = { actualCash, currencyMode, currencyRate: rate };
    // Cash counted in the currency of the books needs no rate, so none is recorded.
    const closingRate = currencyMode === baseCurrency ? null : rate;
    const closed = { difference: 0, closingRate };
    expect(await admin.post('/shifts/1/close', counted)).toMatchObject(closed);
  },
);

it('leaves the new shift alone when a sale of last night is cancelled for its own day', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-08T01:00:00') });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, line } = await openShop();
  const night = await admin.post('/shifts/open', counted({ startingCash: 0 }));
  const { id } = await admin.post('/sales', aSale([line], 5));
  await admin.post(`/shifts/${night.id}/close`, counted({ actualCash: 5 }));
  vi.setSystemTime(new Date('2026-03-08T09:00:00'));
  await admin.post('/shifts/open', counted({ startingCash: 10 }));
  await admin.post(`/sales/${id}/cancel`, { itemIds: [], backdateToOriginal: true });
  // Unlike the cancellation after midnight above, the shift that took the money is closed by now.
  // The refund belongs to that earlier time, so the 10 in the new drawer stay untouched.
  expect((await admin.get('/shifts/my/open')).expectedCash).toBe(10);
});

it('gives a sale that waited on a device to the shift it was made in, whoever sends it', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-07T08:00:00') });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, line } = await openShop();
  // withRights names the user after the right, which is why the expected usernames below look like
  // rights.
  const [morning, evening] = [
    await admin.withRights('ADD_SALE'),
    await admin.withRights('PAGE_QUICK_SALE'),
  ];
  const { id: shiftId } = await morning.post('/shifts/open', counted({ startingCash: 0 }));
  vi.setSystemTime(new Date('2026-03-07T16:00:00'));
  await morning.post(`/shifts/${shiftId}/close`, counted({ actualCash: 5 }));
  await evening.post('/shifts/open', counted({ startingCash: 0 }));
  // The evening user sends each of these sales and always names the morning shift. Only the key
  // differs, so the key decides who gets the sale.
  const sell = async (key: string) => {
    const body = aSale([line], 5, { shiftId });
    const { status, body: sale } = await evening.send('POST', '/sales', body, {
      'Idempotency-Key': key,
    });
    return [status, sale.username];
  };
  // The key carries the moment of the sale in milliseconds. Noon lies within the morning shift,
  // which ran from 8:00 to 16:00; 16:30 does not.
  const madeAt = (time: string) => `sale_${new Date(time).getTime()}_a`;
  expect(await sell(madeAt('2026-03-07T12:00:00'))).toEqual([200, 'ADD_SALE']);
  // Nobody can put his own cash into a colleague's drawer.
  expect(await sell(madeAt('2026-03-07T16:30:00'))).toEqual([200, 'PAGE_QUICK_SALE']);
  // A key without a time proves nothing about when the sale was made, so the sale goes to the
  // sender.
  expect(await sell('any')).toEqual([200, 'PAGE_QUICK_SALE']);
  // Two of the three sales of 5 ended up in the evening drawer; the one made at noon counts for
  // the morning.
  expect((await evening.get('/shifts/my/open')).expectedCash).toBe(10);
  expect((await admin.get(`/shifts/${shiftId}/detail`)).salesCount).toBe(1);
  const [history] = (await admin.get('/audit-logs?entityType=Sale&entityId=1')).content;
  // The sale belongs to the morning user, but the history names the one who sent it.
  expect(history.username).toBe('PAGE_QUICK_SALE');
});

it('lists what a shift sold, bought and spent, without what was undone', async () => {
  const { admin, line, tea } = await openShop();
  await admin.post('/shifts/open', counted({ startingCash: 0 }));
  const { items } = await admin.post('/sales', aSale([{ ...line, quantity: 3 }], 15));
  await admin.post('/sales', aSale([line], 5));
  await admin.post('/sales/1/return', { items: [{ saleItemId: items[0].id, quantity: 1 }] });
  await admin.post('/sales/2/cancel', { itemIds: [] });
  await admin.post(
    '/purchases',
    aPurchase({
      items: [{ productId: tea.id, quantity: 1, costPerItem: 2 }],
      extraCosts: [{ label: 'نقل', amount: 1 }],
    }),
  );
  const expense = { category: 'Personal', ...counted({ amount: 4 }) };
  await admin.post('/expenses', expense);
  await admin.post('/expenses', expense);
  // Number 3 is the second personal expense, because the transport cost of the purchase was stored
  // as the first expense.
  await admin.put('/expenses/3/cancel');
  // Cash: 15 - 5 returned - 2 for goods - 1 for transport - 4 personal = 3; the cancelled sale and
  // expense add nothing. The return lowers the sales total from 15 to 10 without counting as a
  // sale. Undone documents drop out of the sums but stay in the lists.
  expect(await admin.get('/shifts/1/detail')).toMatchObject({
    expectedCash: 3,
    salesCount: 1,
    totalSalesAmount: 10,
    purchasesCount: 1,
    totalPurchasesAmount: 2,
    totalExpensesAmount: 5,
    totalOperatingExpenses: 1,
    totalPersonalWithdrawals: 4,
    sales: [{ type: 'RETURN' }, { id: 2, status: 'CANCELLED' }, { id: 1 }],
    purchases: [{ id: 1 }],
    expenses: [{ status: 'CANCELLED' }, { category: 'Personal' }, { category: 'PurchaseCost' }],
  });
});

it('keeps a sale in its shift when somebody else corrects it', async () => {
  const { admin, line } = await openShop();
  const cashier = await admin.withRights('ADD_SALE');
  for (const each of [admin, cashier]) {
    await each.post('/shifts/open', counted({ startingCash: 0 }));
  }
  const { items, ...sale } = await cashier.post('/sales', aSale([line], 5));
  const edit = { ...aSale([], 4), items: [{ ...line, id: items[0].id, unitPrice: 4 }] };
  const correct = (change: object) =>
    admin.put(`/sales/${sale.id}`, { ...edit, settleRemainderAsDiscount: false, ...change });
  // The newest shift comes first, so the cashier's drawer is the first figure and the
  // administrator's the second.
  const expected = async () =>
    (await admin.get('/shifts')).content.map(
      (shift: { expectedCash: number }) => shift.expectedCash,
    );
  await correct({});
  // The price falls from 5 to 4 in the cashier's drawer, although the administrator made the
  // change.
  expect(await expected()).toEqual([4, 0]);
  await correct({ saleDate: addDays(admin.today(), -1) });
  // Moved to yesterday, the sale leaves the cashier's shift without entering the administrator's.
  expect(await expected()).toEqual([0, 0]);
});

it('refuses what cannot be counted, a second shift and the shifts of others', async () => {
  const { admin } = await openShop();
  const cashier = await admin.withRights('ADD_SALE');
  const open = (startingCash: unknown) =>
    cashier.send('POST', '/shifts/open', counted({ startingCash }));
  for (const missing of [null, -1]) {
    expect(await open(missing)).toMatchObject({ status: 400, body: { message: /drawer/ } });
  }
  expect((await open(0)).status).toBe(200);
  expect((await open(0)).status).toBe(409);
  const other = await admin.post('/shifts/open', counted({ startingCash: 0 }));
  const close = `/shifts/${other.id}/close`;
  // The cashier holds no right over shifts, so closing or reading a colleague's shift and listing
  // all of them are each refused.
  const refused = [
    await cashier.send('POST', close, counted({ actualCash: 0 })),
    await cashier.send('GET', `/shifts/${other.id}`),
    await cashier.send('GET', '/shifts'),
  ];
  expect(refused.map(({ status }) => status)).toEqual([403, 403, 403]);
  // The count claims that 5 was expected, while the shift now expects 0.
  const before = counted({ actualCash: 0, shown: 5 });
  // Somebody else has sold while the cash was being counted.
  expect(await admin.send('POST', '/shifts/1/close', before)).toMatchObject({
    status: 409,
    body: { code: 'CHANGED_MEANWHILE', current: { id: 1, status: 'OPEN' } },
  });
  // Without a shown figure the close goes through, and an administrator may close a shift that is
  // not his own. The second attempt meets a closed shift.
  await admin.post('/shifts/1/close', counted({ actualCash: 0 }));
  expect((await admin.send('POST', '/shifts/1/close', counted({ actualCash: 0 }))).status).toBe(
    409,
  );
});
