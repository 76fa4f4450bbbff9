/*
 * Sends corrections of sales to a shop through its admin requests and checks what they leave
 * behind: totals, credit, stock, cash, balances and the audit history. Several tests start from
 * openShopWithSale, whose edit function sends the untouched request with a few fields replaced, so
 * that a test states just what it alters. The tests about credit, pounds and write-offs build
 * their own sale from openShop, because there the order of sale, payment and write-off decides the
 * outcome. Each test opens its own shop, so none depends on what another has done.
 */
import { expect, it } from 'vitest';

import type { SaleEditRequest } from '../../../src/app/core/records/sales';
import { aProduct } from '../../support/catalogue.ts';
import { aSale, openShop } from '../../support/sales.ts';

/** Two packets at 5 and a service at 8, rounded from 18 to 17 and paid. */
async function openShopWithSale() {
  const shop = await openShop();
  const wrapping = await shop.admin.post(
    '/products',
    aProduct({ name: 'تغليف', trackStock: false, costPrice: 140, pricingCurrency: 'SYP' }),
  );
  const sale = await shop.admin.post(
    '/sales',
    aSale(
      [
        { ...shop.line, quantity: 2 },
        { productId: wrapping.id, quantity: 1, unitPrice: 8 },
      ],
      17,
      { amountToCharge: 17, saleDate: '2026-01-05T10:00:00' },
    ),
  );
  // The destructuring relies on the sale listing its lines in the order they were sent. Keeping
  // each id matters: a line sent without one counts as newly added.
  const [tea, service] = sale.items.map(
    (item: { id: number; productId: number; quantity: number; priceAtSale: number }) => ({
      id: item.id,
      productId: item.productId,
      quantity: item.quantity,
      unitPrice: item.priceAtSale,
    }),
  );
  /** What the dialog sends when nothing was touched. */
  const unchanged: SaleEditRequest = {
    currencyMode: 'USD',
    currencyRate: 1,
    discountType: 'NONE',
    settleRemainderAsDiscount: false,
    paidAmount: 17,
    items: [tea, service],
  };
  // Gives status and body, so refused edits can be examined too. Each call starts from `unchanged`
  // again, not from what an earlier edit left.
  const edit = (change: Partial<SaleEditRequest>) =>
    shop.admin.send('PUT', `/sales/${sale.id}`, { ...unchanged, ...change });
  return { ...shop, sale, unchanged, teaLine: tea, service, edit };
}

// The lines add up to 2 × 5 + 8 = 18 and no amountToCharge is sent, so the 17 survives just
// because nothing it was made from has changed. Comparing the whole sale also catches any other
// field that moves.
it('keeps a rounded total when only the note changes', async () => {
  const { sale, edit } = await openShopWithSale();
  const { body } = await edit({ notes: ' هدية ' });
  expect(body).toEqual({
    ...sale,
    notes: 'هدية',
    revision: 2,
    revisionCount: 1,
    lastRevisedAt: expect.any(String),
  });
});

// The 1400 pounds cover 2 × 5 × 140 exactly, although at the payment's own rate of 150 they would
// come to less than 10. Credit in pounds therefore has to be matched in pounds.
it('leaves a sale the credit that has paid it, up to its new total', async () => {
  const { admin, line, layla, balanceOf } = await openShop();
  const money = { currencyMode: 'SYP', currencyRate: 150, type: 'IN', clientId: layla.id };
  await admin.post('/payments', { ...money, totalAmount: 1400 });
  const inPounds = { clientId: layla.id, currencyMode: 'SYP', currencyRate: 140 } as const;
  const sale = await admin.post('/sales', aSale([{ ...line, quantity: 2 }], 0, inPounds));
  expect(sale).toMatchObject({ creditApplied: 10, paymentStatus: 'PAID' });
  // By now the same client owes something else.
  await admin.post('/sales', aSale([line], 0, inPounds));
  // Both sales together use 2100 pounds against 1400 paid. An edit that released the first sale's
  // credit could lose it to the second, which this balance would not reveal by itself;
  // creditApplied does.
  const before = await balanceOf(layla.id);
  const edit = (quantity: number, notes: string) =>
    admin.put('/sales/1', {
      ...{ ...inPounds, notes, discountType: 'NONE', settleRemainderAsDiscount: false },
      ...{ paidAmount: 0, items: [{ ...line, id: sale.items[0].id, quantity }] },
    });
  expect(await edit(2, 'هدية')).toMatchObject({ creditApplied: 10, paymentStatus: 'PAID' });
  expect(await balanceOf(layla.id)).toBe(before);
  // One packet needs 700 pounds, so the other 700 pass to the second sale, which costs just that.
  // Nothing is left over or owed in pounds.
  expect(await edit(1, 'هدية')).toMatchObject({ creditApplied: 5, paymentStatus: 'PAID' });
  expect(await admin.get(`/clients/${layla.id}`)).toMatchObject({ nativeBalanceAmount: 0 });
});

it('moves stock, money and debt to what the sale should have been', async () => {
  const { admin, books, stockOf, balanceOf, edit, ...shop } = await openShopWithSale();
  const { tea, layla, teaLine, service, line } = shop;
  // What was sold keeps the cost it was sold at.
  await admin.put('/exchange-rate-settings', { rate: 280 });
  // The added packet has no id and stands between the two old lines. In the answer it comes last,
  // since lines are sorted by id.
  const items = [{ ...teaLine, quantity: 3 }, { ...line, unitPrice: 4 }, service];
  const { body } = await edit({ clientId: layla.id, items, saleDate: '2026-01-04T09:00:00' });
  // 3 × 5 + 8 + 4 makes 27, and the 17 already paid leaves 10 for the client to owe. The wrapping
  // is costed in pounds, so its share of totalCost would shift if the new rate of 280 were applied
  // to it.
  expect(body).toMatchObject({
    saleDate: '2026-01-04T09:00:00',
    totalAmount: 27,
    paidAmount: 17,
    paymentStatus: 'PARTIAL',
    totalCost: 9,
    items: [{ id: teaLine.id, quantity: 3 }, { id: service.id }, { priceAtSale: 4 }],
  });
  expect(await stockOf(tea.id)).toBe(6);
  expect(await balanceOf(layla.id)).toBe(10);
  expect(books().cash.USD).toBe(17);

  // The newest entry comes first. The added line shows 0 as its quantity before, and amounts are
  // stored as finished text in the currency of the sale.
  const history = await admin.get('/audit-logs?entityType=Sale&entityId=1&page=0&size=20');
  expect(history.content).toMatchObject([
    {
      username: 'admin',
      action: 'SALE_EDITED',
      snapshot: {
        before: { client: null, totalAmount: '$17.00' },
        after: { client: 'ليلى', totalAmount: '$27.00' },
        items: [
          { productName: 'شاي أسود', quantityBefore: 2, quantityAfter: 3 },
          { productName: 'تغليف', quantityBefore: 1, quantityAfter: 1 },
          { productName: 'شاي أسود', quantityBefore: 0, quantityAfter: 1 },
        ],
      },
    },
    { action: 'SALE_CREATED' },
  ]);
});

// Prices are sent in the base currency: 5 × 140 is the 700 at first, and 200 / 140 has to come
// back as exactly 200 in spite of its endless fraction.
it('tells the prices of a sale in pounds in pounds', async () => {
  const { admin, line } = await openShop();
  const inPounds = { currencyMode: 'SYP', currencyRate: 140 } as const;
  const { id, items } = await admin.post('/sales', aSale([line], 700, inPounds));
  await admin.put(`/sales/${id}`, {
    ...inPounds,
    discountType: 'NONE',
    settleRemainderAsDiscount: false,
    items: [{ ...line, id: items[0].id, unitPrice: 200 / 140 }],
  });
  const history = await admin.get(`/audit-logs?entityType=Sale&entityId=${id}&page=0&size=20`);
  expect(history.content[0].snapshot).toMatchObject({
    after: { totalAmount: 'SYP 200' },
    items: [{ unitPriceBefore: 'SYP 700', unitPriceAfter: 'SYP 200' }],
  });
});

it('forgives a shortfall as a discount, and credits what was paid too much', async () => {
  const { books, balanceOf, layla, edit } = await openShopWithSale();
  // The three figures explain the way from 18 to 15: 1 was rounded off at the till and 2 are
  // forgiven now. The forgiven part is booked to an account of its own.
  expect((await edit({ paidAmount: 15, settleRemainderAsDiscount: true })).body).toMatchObject({
    totalAmount: 15,
    settlementDiscountAmount: 2,
    roundingAmount: -1,
    paymentStatus: 'PAID',
  });
  expect(books().account('4150')).toBe(2);
  // The total is 17 again, not 15, so the rounded amount has to outlive the forgiveness of the
  // edit before. Paying 20 then leaves the client 3 in credit, which is a negative balance.
  const overpaid = await edit({ paidAmount: 20, clientId: layla.id });
  expect(overpaid.body).toMatchObject({ totalAmount: 17, clientBalanceAfter: -3 });
  expect(await balanceOf(layla.id)).toBe(-3);
});

// The last column is the code in the answer; undefined stands for a refusal that carries none.
it.each<[string, Partial<SaleEditRequest>, string | undefined]>([
  ['no lines', { items: [] }, 'CANNOT_REMOVE_ALL_ITEMS'],
  ['more paid than it costs, by nobody', { paidAmount: 18 }, 'OVERPAID_REDUCTION_NO_CLIENT'],
  ['less paid than it costs, by nobody', { paidAmount: 16 }, undefined],
])('refuses an edit with %s', async (_, change, code) => {
  const { admin, sale, edit } = await openShopWithSale();
  const { status, body } = await edit(change);
  expect(status).toBeGreaterThanOrEqual(400);
  expect(body.code).toBe(code);
  // Some refusals come after the sale has been taken out of the journals, so this proves that a
  // failed edit is undone as a whole.
  expect(await admin.get(`/sales/${sale.id}`)).toEqual(sale);
});

it('names the lines that stand in the way of an edit', async () => {
  const { admin, line, tea, unchanged } = await openShopWithSale();
  const ingredients = [{ ingredientProductId: tea.id, quantity: 1 }];
  const glass = await admin.post('/products', aProduct({ name: 'كأس', ingredients }));
  const sale = await admin.post(
    '/sales',
    aSale([{ productId: glass.id, quantity: 2, unitPrice: 1 }, line], 7),
  );
  const [glasses, packet] = sale.items;
  // The sale before took 2 packets and this one takes 3, two of them inside the glasses. With its
  // own goods back, 8 of the 10 can be used here.
  const request = (quantity: number, packets: number) => ({
    ...unchanged,
    paidAmount: null,
    items: [
      { id: glasses.id, productId: glass.id, quantity, unitPrice: 1 },
      { ...line, id: packet.id, quantity: packets },
    ],
  });
  // The locked glasses still count with their old 2, so 9 packets exceed the 6 that remain. Both
  // problems have to be told in one answer.
  const rejected = await admin.send('PUT', `/sales/${sale.id}`, request(3, 9));
  expect(rejected).toMatchObject({ status: 409, body: { code: 'SALE_EDIT_REJECTED' } });
  expect(rejected.body.issues).toEqual([
    {
      saleItemId: glasses.id,
      productName: 'كأس',
      code: 'BOM_LINE_LOCKED',
      message: expect.stringMatching(/./),
    },
    {
      saleItemId: packet.id,
      productName: 'شاي أسود',
      code: 'INSUFFICIENT_STOCK',
      message: expect.stringMatching(/./),
    },
  ]);
  // 2 glasses and 6 packets use up the 8 to the last one, and an unchanged locked line is no
  // obstacle.
  expect((await admin.send('PUT', `/sales/${sale.id}`, request(2, 6))).status).toBe(200);
});

it('leaves a client his credit when a sale that was written off is corrected', async () => {
  const { admin, balanceOf, layla, line } = await openShop();
  const ten = { ...line, quantity: 10, unitPrice: 10 };
  const sale = await admin.post('/sales', aSale([ten], 0, { clientId: layla.id }));
  await admin.post(`/clients/${layla.id}/adjustments`, { saleId: sale.id });
  const money = { totalAmount: 30, currencyMode: 'USD', currencyRate: 1 };
  await admin.post('/payments', { type: 'IN', clientId: layla.id, ...money });
  // The debt of 100 was written off before the 30 came in. At 8 pieces 80 are written off again,
  // and the 30 must not be drawn into the sale.
  const items = [{ ...ten, id: sale.items[0].id, quantity: 8 }];
  const sent = { ...aSale(items, 0, { clientId: layla.id }), items };
  const edited = await admin.put(`/sales/${sale.id}`, {
    ...sent,
    settleRemainderAsDiscount: false,
  });
  expect(edited).toMatchObject({ writtenOffAmount: 80, creditApplied: 0, paymentStatus: 'PAID' });
  expect(await balanceOf(layla.id)).toBe(-30);
});

it('gives nobody a credit for a debt that was written off, when fewer goods had been sold', async () => {
  const { admin, balanceOf, books, layla, line } = await openShop();
  const ten = { ...line, quantity: 10, unitPrice: 10 };
  const sale = await admin.post('/sales', aSale([ten], 0, { clientId: layla.id }));
  await admin.post(`/clients/${layla.id}/adjustments`, { saleId: sale.id });
  const edit = (quantity: number, paidAmount: number) => {
    const items = [{ ...ten, id: sale.items[0].id, quantity }];
    const sent = { ...aSale(items, paidAmount, { clientId: layla.id }), items };
    return admin.put(`/sales/${sale.id}`, { ...sent, settleRemainderAsDiscount: false });
  };
  // Of the 100 written off just 50 remain as a loss. The other 50 were never owed, so they must
  // not turn into credit.
  expect(await edit(5, 0)).toMatchObject({ writtenOffAmount: 50, paymentStatus: 'PAID' });
  expect([await balanceOf(layla.id), books().account('5400')]).toEqual([0, 50]);
  // Now that the 50 are paid in money, nothing is left to write off and the loss account returns
  // to 0.
  expect(await edit(5, 50)).toMatchObject({ writtenOffAmount: 0, paymentStatus: 'PAID' });
  expect([await balanceOf(layla.id), books().account('5400')]).toEqual([0, 0]);
});
