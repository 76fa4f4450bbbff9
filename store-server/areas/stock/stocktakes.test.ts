/*
 * Runs whole stocktakes through the shop's routes and checks what ends up on the shelf and in the
 * books. Each test opens a shop of its own, in which ten of tea at a cost of 2 are there from the
 * start, opens a session, submits counts and then compares the stock, account 5250 and the
 * adjustments. The later tests set a count against sales, purchases and commission lots that are
 * entered, corrected or cancelled around it. There the order of entry must not matter: a
 * difference that a document explains is neither loss nor gain. Where moments matter, only the
 * clock is faked and moved by hand.
 */
import { expect, it, onTestFinished, vi } from 'vitest';

import { aProduct } from '../../support/catalogue.ts';
import { openShopWithSupplier } from '../../support/purchases.ts';
import { aSale, openShop } from '../../support/sales.ts';

const sessions = '/stocktake-sessions';

// Tea shows the rule: 10 at the opening, 3 sold, 7 counted, so nothing is missing although the
// session still expects 10. Only sugar, 4.5 instead of 5, is adjusted.
it('compares the counts with the stock at their moment, not with that of the opening', async () => {
  const { admin, books, tea, line, stockOf } = await openShop();
  const sugar = await admin.post('/products', aProduct({ name: 'سكر', openingQuantity: 5 }));
  const rice = await admin.post('/products', aProduct({ name: 'أرز', openingQuantity: 5 }));
  // A product without stock keeping must not show up among the items, which is why the session
  // below has three and not four.
  await admin.post('/products', aProduct({ name: 'توصيل', trackStock: false }));
  expect((await admin.send('GET', `${sessions}/active`)).status).toBe(404);
  const session = await admin.post(sessions, { note: ' ربع سنوي ', currencyRate: 140 });
  expect(session).toMatchObject({
    status: 'OPEN',
    note: 'ربع سنوي',
    items: [
      { productName: 'أرز', expectedQty: 5, actualQty: null },
      { productName: 'سكر', expectedQty: 5 },
      { productName: 'شاي أسود', expectedQty: 10, packagingOptions: [{}, { conversionFactor: 6 }] },
    ],
  });
  // A second session is refused while the first is open, since both would count the same shelves.
  expect((await admin.send('POST', sessions, { currencyRate: 140 })).status).toBe(409);

  await admin.post('/sales', aSale([{ ...line, quantity: 3 }], 15));
  const submit = (...counts: [productId: number, actualQuantity: number][]) =>
    admin.send('POST', `${sessions}/${session.id}/submit`, {
      items: counts.map(([productId, actualQuantity]) => ({ productId, actualQuantity })),
      currencyRate: 140,
    });
  // Sugar is worked through before product 1 turns out not to be in the session. The refused
  // request must leave no trace of it, and the adjustment further down does start from 5 again.
  expect((await submit([sugar.id, 4], [1, 3])).status).toBe(400);
  expect((await submit([sugar.id, -1])).status).toBe(400);
  expect(await submit([tea.id, 7], [sugar.id, 4.5])).toMatchObject({ body: { sessionId: 1 } });
  // Rice was not in the submission. A product that nobody counted keeps its 5 and is not taken for
  // missing.
  expect([await stockOf(tea.id), await stockOf(sugar.id), await stockOf(rice.id)]).toEqual([
    7, 4.5, 5,
  ]);
  // Half a unit of sugar at 2 is missing, which makes 1.
  expect(books().account('5250')).toBe(1);
  expect(await admin.get(`${sessions}/1`)).toMatchObject({
    status: 'APPROVED',
    approvedBy: 'admin',
    items: [
      { actualQty: null },
      { actualQty: 4.5, liveQtyAtApproval: 5 },
      { actualQty: 7, liveQtyAtApproval: 7 },
    ],
    adjustments: [{ productId: sugar.id, quantityChange: -0.5, stockBefore: 5, unitCostBase: 2 }],
  });
  // The empty list shows that the refusal comes from the closed session and not from a count in
  // it.
  expect((await submit()).status).toBe(409);

  const other = await admin.post(sessions, { currencyRate: 140 });
  expect(await admin.get(`${sessions}/active`)).toEqual(other);
  await admin.post(`${sessions}/2/cancel`);
  expect((await admin.send('POST', `${sessions}/2/cancel`)).status).toBe(409);
  // Newest first: the cancelled session 2 stands before 1. The impact of -1 is the change of -0.5
  // times the cost of 2.
  const { content } = await admin.get(`${sessions}?page=0&size=15`);
  expect(content).toMatchObject([
    { id: 2, status: 'CANCELLED', adjustedProducts: 0 },
    { id: 1, adjustedProducts: 1, totalProducts: 3, netImpactBase: -1 },
  ]);
  expect(content[0]).not.toHaveProperty('items');
});

it('takes a count for the moment in which it was typed: what is sold afterwards is no gain', async () => {
  // Only Date is faked. Timers stay real, so that requests which wait for them can still finish.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, books, tea, line, stockOf } = await openShop();
  await admin.post(sessions, { currencyRate: 140 });
  // The first sale falls a minute after the opening and before the count, so the count has to be
  // held against 8 and not 10.
  vi.setSystemTime(Date.now() + 60_000);
  await admin.post('/sales', aSale([{ ...line, quantity: 2 }], 10));
  // Counted between the two sales, a second and a half before the later one: one of the eight is missing.
  const counted = Math.ceil(Date.now() / 1000) * 1000 + 60_100;
  // The count lies 0.1 seconds into its second and this sale 1.6, so they differ even when parts
  // of a second are dropped. In the same second the sale would pass for one made before the count.
  vi.setSystemTime(counted + 1500);
  await admin.post('/sales', aSale([{ ...line, quantity: 3 }], 15));
  // 9.9 seconds back from here is exactly the moment of the count.
  vi.setSystemTime(counted + 9900);
  const items = [{ productId: tea.id, actualQuantity: 7, countedAgo: 9.9 }];
  await admin.post(`${sessions}/1/submit`, { items, currencyRate: 140 });
  // 7 were counted where 8 should be, so one at 2 is lost. The later sale of 3 then leaves 4. Held
  // against the 5 left at approval, the count would have looked like a gain of 2.
  expect([await stockOf(tea.id), books().account('5250')]).toEqual([4, 2]);
  expect(await admin.get(`${sessions}/1`)).toMatchObject({
    items: [{ expectedQty: 10, actualQty: 7, liveQtyAtApproval: 8 }],
    adjustments: [{ quantityChange: -1, stockBefore: 8 }],
  });
});

// Both orders must give the same end. When the sales arrive after the approval, what was booked
// for the count has to be revised: at first 4 of 10 seem to be missing, then three of them turn
// out to be sold.
it.each(['before', 'after'])(
  'does not miss what a till out of reach had sold before the count, and sends %s the approval',
  async (arrives) => {
    vi.useFakeTimers({ toFake: ['Date'] });
    onTestFinished(() => void vi.useRealTimers());
    const { admin, books, tea, line, stockOf } = await openShop();
    await admin.post(sessions, { currencyRate: 140 });
    // An hour passes, so that the older sale falls on the opening and the count, ten minutes ago,
    // lies between the two sales.
    vi.setSystemTime(Date.now() + 3_600_000);
    // Ten were there: three were sold an hour ago, one is missing, two more are sold after the count.
    const send = async () => {
      await admin.post('/sales?madeAgo=3600', aSale([{ ...line, quantity: 3 }], 15));
      await admin.post('/sales?madeAgo=60', aSale([{ ...line, quantity: 2 }], 10));
    };
    // The 600 seconds lie between the 3600 and the 60 of the sales. Only the first sale may lower
    // what the count is compared with.
    const items = [{ productId: tea.id, actualQuantity: 6, countedAgo: 600 }];
    const approve = () => admin.post(`${sessions}/1/submit`, { items, currencyRate: 140 });
    if (arrives === 'before') await send();
    await approve();
    if (arrives === 'after') await send();
    // 10 less 3 sold, 1 missing and 2 sold leaves 4. The missing one costs 2, and the five sold
    // cost 10 on account 5100.
    expect([await stockOf(tea.id), books().account('5250'), books().account('5100')]).toEqual([
      4, 2, 10,
    ]);
    // The session itself must tell the revised story as well: 7 before the count and not the 10
    // that the books may have shown at approval.
    expect(await admin.get(`${sessions}/1`)).toMatchObject({
      items: [{ actualQty: 6, liveQtyAtApproval: 7 }],
      adjustments: [{ quantityChange: -1, stockBefore: 7 }],
    });
  },
);

it('books nothing for a product that was deleted during the count', async () => {
  const { admin, books } = await openShop();
  const { id } = await admin.post('/products', aProduct({ name: 'سكر' }));
  await admin.post(sessions, { currencyRate: 140 });
  // The product was in the session when it opened and is deleted before the approval. Its count is
  // accepted without an error, but moves nothing.
  await admin.send('DELETE', `/products/${id}`);
  const items = [{ productId: id, actualQuantity: 3 }];
  await admin.post(`${sessions}/1/submit`, { items, currencyRate: 140 });
  expect(books().stock(id)).toBe(0);
});

/** Three of ten were sold in the morning; the count and what is done with the sale come later. */
it.each([
  // A sale by mistake: the goods have never left.
  { counted: 10, then: 'cancel', stock: 10 },
  { counted: 10, then: 'cancel', days: 3, backdateToOriginal: true, stock: 10 },
  { counted: 9, then: 'cancel', stock: 9, lost: 2 },
  { counted: 9, then: 'correct', to: 1, stock: 9 },
  { counted: 8, then: 'correct', to: 1, stock: 8, lost: 2 },
  { counted: 5, then: 'correct', to: 5, stock: 5 },
  { counted: 1, then: 'correct', to: 9, stock: 1 },
  // They have left, and came back after the count.
  { counted: 7, then: 'cancel', stock: 10 },
  { counted: 7, then: 'cancel', days: 3, stock: 10 },
  { counted: 7, then: 'return', stock: 10 },
  { counted: 7, then: 'correct', to: 4, stock: 6 },
])('knows by the count whether sold goods had left: $counted, then $then', async (row) => {
  // The books say 7 at the count. Anything above that means that goods of the sale were still
  // there: with 9 counted and the sale cancelled, 10 should be there, so one at 2 is lost. A count
  // of exactly 7 means that they had left, and a cancellation brings three back.
  const { counted, then, stock, lost = 0, to = 3, days = 0, backdateToOriginal } = row;
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // Each row runs in both orders in a new shop, with the sale changed after the approval or before
  // it. The results must not differ.
  for (const approved of ['before', 'after']) {
    // From nine in the morning the two hours that pass stay within one day, so only `days` decides
    // whether the cancellation falls on a later one.
    vi.setSystemTime(new Date('2026-12-14T09:00:00'));
    const { admin, books, tea, line, stockOf } = await openShop();
    const sold = await admin.post('/sales', aSale([{ ...line, quantity: 3 }], 15));
    vi.setSystemTime(Date.now() + (days * 24 + 1) * 3_600_000);
    await admin.post(sessions, { currencyRate: 140 });
    vi.setSystemTime(Date.now() + 3_600_000);
    // 3000 seconds ago is ten minutes after the opening, and so after the sale and before whatever
    // is done with it, in both orders.
    const items = [{ productId: tea.id, actualQuantity: counted, countedAgo: 3000 }];
    const approve = () => admin.post(`${sessions}/1/submit`, { items, currencyRate: 140 });
    if (approved === 'before') await approve();
    const [{ id: saleItemId }] = sold.items;
    if (then === 'cancel') await admin.post(`/sales/${sold.id}/cancel`, { backdateToOriginal });
    else if (then === 'return')
      await admin.post(`/sales/${sold.id}/return`, { items: [{ saleItemId, quantity: 3 }] });
    else {
      // The line keeps its id, so this corrects the sold line and does not replace it by another.
      // The sale date stays as well, and the payment follows the quantity at 5 each.
      const items = [{ ...line, id: saleItemId, quantity: to }];
      const change = { settleRemainderAsDiscount: false, saleDate: sold.saleDate };
      await admin.put(`/sales/${sold.id}`, { ...aSale(items, 5 * to), ...change });
    }
    vi.setSystemTime(Date.now() + 1000);
    if (approved === 'after') await approve();
    // `approved` stands on both sides only so that a failure names the order in which it happened.
    expect([approved, await stockOf(tea.id), books().account('5250')]).toEqual([
      approved,
      stock,
      lost,
    ]);
  }
});

/** Beside the ten that were there. One of the purchases never came. */
it.each([
  { typed: 20, is: 2 },
  { typed: 2, is: 20 },
  { typed: 20, is: 0 },
])('counts goods once whose purchase is corrected from $typed to $is', async ({ typed, is }) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  for (const approved of ['before', 'after']) {
    const { admin, books, sami, stockOf, tea } = await openShopWithSupplier();
    // Serves for the purchase and for its correction. The first time there is no id; the
    // correction passes that of the stored line.
    const purchase = (quantity: number, id?: number) => ({
      supplierId: sami.id,
      ...{ currencyMode: 'USD', currencyRate: 1, discountType: 'NONE', paidAmount: 0 },
      items: [{ id, productId: tea.id, quantity, costPerItem: 2 }],
    });
    const { items } = await admin.post('/purchases', purchase(typed));
    await admin.post(sessions, { currencyRate: 140 });
    vi.setSystemTime(Date.now() + 60_000);
    // Counted half a minute after the opening, when the wrong purchase was in the books and its
    // correction was not. With 20 typed for 2 the books say 30 and the count 12; those 18 must go
    // once, by the count or by the correction.
    const counts = [{ productId: tea.id, actualQuantity: 10 + is, countedAgo: 30 }];
    const approve = () => admin.post(`${sessions}/1/submit`, { items: counts, currencyRate: 140 });
    if (approved === 'before') await approve();
    // A purchase that never came is cancelled, as a correction to zero.
    if (is === 0) await admin.post('/purchases/1/cancel');
    else await admin.put('/purchases/1', purchase(is, items[0].id));
    vi.setSystemTime(Date.now() + 1000);
    if (approved === 'after') await approve();
    // The shelf holds what was counted, and account 5250 ends at 0, since the wrong entry explains
    // the whole difference.
    expect([await stockOf(tea.id), books().account('5250')]).toEqual([10 + is, 0]);
  }
});

it('takes back what it made of a count when the correction of a sale is corrected', async () => {
  const { admin, line, stockOf, tea } = await openShop();
  const { id, items } = await admin.post('/sales', aSale([{ ...line, quantity: 3 }], 15));
  await admin.post(sessions, { currencyRate: 140 });
  const counts = [{ productId: tea.id, actualQuantity: 10 }];
  await admin.post(`${sessions}/1/submit`, { items: counts, currencyRate: 140 });
  // With ten counted, the three sold had never left. Corrected to 1, the stock must stay at 10;
  // corrected back to 3, what the first correction drew from the count has to be undone, or two
  // more would go off and leave 8.
  for (const quantity of [1, 3]) {
    const changed = aSale([{ ...line, ...{ id: items[0].id, quantity } }], 5 * quantity);
    await admin.put(`/sales/${id}`, { ...changed, settleRemainderAsDiscount: false });
    expect(await stockOf(tea.id)).toBe(10);
  }
});

it('finds no gain or loss in a delivery that came at another price before the mistake was cancelled', async () => {
  const { admin, books, costOf, sami, tea } = await openShopWithSupplier();
  // The count finds these three again and books them as a gain of 6, at the cost of 2 that holds
  // then.
  const item = { productId: tea.id, quantity: 3, unitPrice: 5 };
  await admin.post('/sales', aSale([item], 15));
  await admin.post(sessions, { currencyRate: 140 });
  const items = [{ productId: tea.id, actualQuantity: 10 }];
  await admin.post(`${sessions}/1/submit`, { items, currencyRate: 140 });
  await admin.post('/purchases', {
    supplierId: sami.id,
    ...{ currencyMode: 'USD', currencyRate: 1, discountType: 'NONE', paidAmount: 0 },
    items: [{ productId: tea.id, quantity: 20, costPerItem: 30 }],
  });
  await admin.post('/sales/1/cancel', {});
  // The gain must go back at the 2 at which it was booked. By now the average is about 20.67, and
  // at that price a difference would stay on the account.
  expect(books().account('5250')).toBe(0);
  // Ten at 2 and twenty at 30.
  expect(30 * (await costOf(tea.id))).toBeCloseTo(620, 2);
});

/** Ten were there. A delivery of eight was booked twice, and a sale of three by mistake. */
it.each([
  { counts: [18], cancelled: ['/sales/1', '/purchases/2'] },
  { counts: [18], cancelled: ['/purchases/2', '/sales/1'] },
  // Somebody wrote down what the books said.
  { counts: [23, 18], cancelled: ['/sales/1', '/purchases/2'] },
  { counts: [23, 18], cancelled: ['/purchases/2', '/sales/1'] },
])('ends with what was counted, $counts, once $cancelled are cancelled', async (row) => {
  const { admin, books, buy, stockOf, tea } = await openShopWithSupplier();
  const items = [{ productId: tea.id, quantity: 8, costPerItem: 2 }];
  // 10 and twice 8, less 3 sold, makes 23 in the books, where 18 are really there. The 5 too many
  // are the second delivery less the sale.
  for (const _ of [1, 2]) await buy({ items });
  await admin.post('/sales', aSale([{ productId: tea.id, quantity: 3, unitPrice: 5 }], 15));
  // Each count needs a session of its own, the ids of which run from 1. In the rows with 23 the
  // first count agrees with the books and must not stand in the way of the second.
  for (const [at, actualQuantity] of row.counts.entries()) {
    await admin.post(sessions, { currencyRate: 140 });
    const items = [{ productId: tea.id, actualQuantity }];
    await admin.post(`${sessions}/${at + 1}/submit`, { items, currencyRate: 140 });
  }
  for (const invoice of row.cancelled) await admin.post(`${invoice}/cancel`, {});
  expect([await stockOf(tea.id), books().account('5250')]).toEqual([18, 0]);
});

it('lets the first count after a sale tell whether its goods had left, not what later ones found', async () => {
  const { admin, line, stockOf, tea } = await openShop();
  await admin.post('/sales', aSale([{ ...line, quantity: 3 }], 15));
  // The books say 7 after the sale. The first count finds 5, so the sold goods had left and two
  // more are missing; the second only finds those two again.
  for (const [at, actualQuantity] of [5, 7].entries()) {
    await admin.post(sessions, { currencyRate: 140 });
    const items = [{ productId: tea.id, actualQuantity }];
    await admin.post(`${sessions}/${at + 1}/submit`, { items, currencyRate: 140 });
  }
  await admin.post('/sales/1/cancel', {});
  // 7 and the three that come back. If the two found by the second count passed for goods of the
  // sale, only 8 would be there.
  expect(await stockOf(tea.id)).toBe(10);
});

it('leaves goods on commission aside when a purchase is cancelled that a count had not found', async () => {
  const { admin, books, buy, sami, tea } = await openShopWithSupplier();
  const lot = { supplierId: sami.id, commissionType: 'PERCENTAGE', commissionValue: 10 };
  const items = [{ productId: tea.id, quantityReceived: 1 }];
  await admin.post('/consignment/lots', { ...lot, items });
  await buy({ items: [{ productId: tea.id, quantity: 5, costPerItem: 2 }] });
  await admin.post(sessions, { currencyRate: 140 });
  // The count writes off all 16: the shop's ten, the five bought and the one on commission. The
  // cancelled purchase accounts for five of them and may not touch the supplier's one.
  const counts = [{ productId: tea.id, actualQuantity: 0 }];
  await admin.post(`${sessions}/1/submit`, { items: counts, currencyRate: 140 });
  await admin.post('/purchases/1/cancel');
  expect(books().faults).toEqual([]);
});

it.each([false, true])(
  'counts goods on commission once that are entered after the count, approved by then: %s',
  async (isApproved) => {
    vi.useFakeTimers({ toFake: ['Date'] });
    onTestFinished(() => void vi.useRealTimers());
    const { admin, books, sami, stockOf, tea } = await openShopWithSupplier();
    await admin.post(sessions, { currencyRate: 140 });
    // The moment of the count is the same both times: at once, or five seconds later with
    // `countedAgo` at 5. The lot is entered after it in either case.
    const approve = (countedAgo: number) => {
      const items = [{ productId: tea.id, actualQuantity: 16, countedAgo }];
      return admin.post(`${sessions}/1/submit`, { items, currencyRate: 140 });
    };
    if (isApproved) await approve(0);
    vi.setSystemTime(Date.now() + 5000);
    const lot = { supplierId: sami.id, commissionType: 'PERCENTAGE', commissionValue: 10 };
    const items = [{ productId: tea.id, quantityReceived: 6 }];
    await admin.post('/consignment/lots', { ...lot, items });
    if (!isApproved) await approve(5);
    // Six more than the ten were counted, and the lot explains them. They must neither be there
    // twice, as 22, nor stay a gain.
    expect([await stockOf(tea.id), books().account('5250')]).toEqual([16, 0]);
  },
);

it('pays a supplier for goods that were found and sold before their lot was entered', async () => {
  const { admin, books, owedTo, sami, stockOf, tea } = await openShopWithSupplier();
  await admin.post(sessions, { currencyRate: 140 });
  const counts = [{ productId: tea.id, actualQuantity: 16 }];
  await admin.post(`${sessions}/1/submit`, { items: counts, currencyRate: 140 });
  // With 14 of 16 sold, more have gone than the shop's own ten, so four of the supplier's were
  // sold before his lot was known.
  await admin.post('/sales', aSale([{ productId: tea.id, quantity: 14, unitPrice: 5 }], 70));
  const lot = { supplierId: sami.id, commissionType: 'PERCENTAGE', commissionValue: 10 };
  const items = [{ productId: tea.id, quantityReceived: 6 }];
  await admin.post('/consignment/lots', { ...lot, items });
  expect(await stockOf(tea.id)).toBe(2);
  await admin.post('/consignment/lots/1/settlement/finalize', { expenses: [] });
  const accounts = ['1300', '5100', '5250'].map((code) => books().account(code));
  // Four at 5 make 20, less 10 percent commission 18 for the supplier. With the shop's ten at 2
  // that is the 38 on account 5100. The two left are his, so 1300 is 0, and the gain from the
  // count is gone.
  expect([await owedTo(sami.id), accounts]).toEqual([18, [0, 38, 0]]);
});

it("gives a supplier's goods back to his lot when the next count finds them", async () => {
  const { admin, owedTo, stockOf, sami, tea } = await openShopWithSupplier();
  const lot = { supplierId: sami.id, commissionType: 'PERCENTAGE', commissionValue: 10 };
  const items = [{ productId: tea.id, quantityReceived: 10, referencePrice: 5 }];
  await admin.post('/consignment/lots', { ...lot, items });
  // Ten of the shop's own are gone, and two of his, of which one turns up.
  for (const [at, actualQuantity] of [8, 9].entries()) {
    await admin.post(sessions, { currencyRate: 140 });
    const items = [{ productId: tea.id, actualQuantity }];
    await admin.post(`${sessions}/${at + 1}/submit`, { items, currencyRate: 140 });
  }
  await admin.post('/sales', aSale([{ productId: tea.id, quantity: 9, unitPrice: 5 }], 45));
  await admin.post('/consignment/lots/1/settlement/finalize', { expenses: [] });
  // All nine sold were his: 45 less 10 percent is 40.5. Had the ninth been taken for the shop's
  // own, he would be owed for eight only.
  expect([await stockOf(tea.id), await owedTo(sami.id)]).toEqual([0, 40.5]);
});
