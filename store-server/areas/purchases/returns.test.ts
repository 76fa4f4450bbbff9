/*
 * Exercises returning and cancelling purchases through the shop's routes, then compares stock,
 * supplier debt, cash and ledger with figures worked out by hand. The first three tests start from
 * ten packets bought at 3 beside the ten already there, while the last two buy for themselves.
 * Within a test the steps build on one another, so a changed amount or order moves the figures
 * expected after it.
 */
import { expect, it } from 'vitest';

import { aPurchase, openShopWithSupplier } from '../../support/purchases.ts';
import { aSale } from '../../support/sales.ts';

/** Ten packets for 30, 12 of it paid. With the ten at 2 that were there they cost 2.5 each. */
async function openShopWithPurchase() {
  const shop = await openShopWithSupplier();
  // The goods come to 30, so 18 stays owed. Cash falls by 12.5, because the transport of 0.5 is
  // paid on top of the 12.
  const purchase = await shop.buy({
    supplierId: shop.sami.id,
    paidAmount: 12,
    extraCosts: [{ label: 'نقل', amount: 0.5 }],
    purchaseDate: '2026-02-05T10:00:00',
    items: [{ productId: shop.tea.id, quantity: 10, costPerItem: 3 }],
  });
  const path = `/purchases/${purchase.id}`;
  const sendBack = (quantity: number) =>
    shop.admin.send('POST', `${path}/return`, {
      items: [{ purchaseItemId: purchase.items[0].id, quantity }],
    });
  return { ...shop, purchase, path, sendBack };
}

it('sends goods back: off the debt first, then for cash, and only what is still there', async () => {
  const shop = await openShopWithPurchase();
  const { admin, books, owedTo, path, sami, sendBack, stockOf, tea } = shop;
  // Four at 3 are worth 12, which only lowers the debt from 18 to 6, so no cash moves.
  await sendBack(4);
  expect([await owedTo(sami.id), books().cash.USD]).toEqual([6, -12.5]);
  // Of these 9, the first 6 clear the debt and the other 3 come back in cash.
  await sendBack(3);
  expect([await owedTo(sami.id), books().cash.USD]).toEqual([0, -9.5]);
  expect(await admin.get(path)).toMatchObject({
    returnIds: [2, 3],
    returnedAmount: 21,
    returnedDebtReduction: 18,
    paymentStatus: 'PAID',
    editable: false,
  });
  expect(await admin.get(`${path}/returnable-items`)).toMatchObject([
    { originalQuantity: 10, alreadyReturned: 7, availableToReturn: 3, costPerItem: 3 },
  ]);
  // Three of the ten are left to return, so four are refused although 13 are on the shelf.
  expect((await sendBack(4)).status).toBe(409);
  // Selling 11 of those 13 leaves 2, fewer than the 3 that the purchase still allows, so now the
  // shelf sets the limit.
  await admin.post('/sales', aSale([{ ...shop.line, quantity: 11 }], 55));
  expect(await sendBack(3)).toMatchObject({ status: 409, body: { available: 2 } });
  expect(await stockOf(tea.id)).toBe(2);
});

it('cancels what is left of a purchase on its own day, but leaves the transport paid', async () => {
  const shop = await openShopWithPurchase();
  const { admin, books, owedTo, path, purchase, sami, sendBack, stockOf, tea } = shop;
  // One return of 21 clears the debt of 18 and brings 3 in cash, which then stands at -9.5.
  await sendBack(7);
  const pay = { type: 'OUT', currencyMode: 'USD', currencyRate: 1, totalAmount: 1 };
  await admin.post('/payments', { ...pay, supplierId: sami.id, purchaseId: purchase.id });
  const cancel = () => admin.send('POST', `${path}/cancel`, { backdateToOriginal: true });
  expect((await cancel()).body).toMatchObject({ code: 'LINKED_PAYMENT_BLOCK', amount: 1 });
  const [payment] = await admin.get(`/payments/purchase/${purchase.id}`);
  await admin.post(`/payments/${payment.id}/cancel`, { reason: 'خطأ' });

  expect((await cancel()).status).toBe(200);
  // The last three packets go back for 9: stock falls from 13 to 10 and cash rises from -9.5 to
  // -0.5, which is the transport.
  expect([await stockOf(tea.id), await owedTo(sami.id), books().cash.USD]).toEqual([10, 0, -0.5]);
  expect(await admin.get(path)).toMatchObject({ status: 'CANCELLED', editable: false });
  // The purchase and its return took the first two ids, so the cancellation is document 3.
  expect(await admin.get('/purchases/3')).toMatchObject({
    type: 'RETURN',
    purchaseDate: '2026-02-05T10:00:00',
    originalPurchaseStatus: 'CANCELLED',
    items: [],
  });
  expect([(await cancel()).status, (await sendBack(1)).status]).toEqual([409, 409]);
});

it('refuses for goods that are gone before anybody frees a payment', async () => {
  const { admin, path, purchase, sami, ...shop } = await openShopWithPurchase();
  const pay = { type: 'OUT', currencyMode: 'USD', currencyRate: 1, totalAmount: 1 };
  await admin.post('/payments', { ...pay, supplierId: sami.id, purchaseId: purchase.id });
  await admin.post('/sales', aSale([{ ...shop.line, quantity: 11 }], 55));
  // Nine packets are left where ten must go back. The payment is tied as well, yet the stock has
  // to be named first.
  const { body } = await admin.send('POST', `${path}/cancel`, {});
  expect(body).toMatchObject({ code: 'INSUFFICIENT_STOCK', available: 9 });
});

it('forgets the price of a purchase that was entered by mistake', async () => {
  const { admin, books, buy, costOf, stockOf, tea } = await openShopWithSupplier();
  const before = books().account('1300');
  const line = { productId: tea.id, packagingId: tea.packagings[1].id, quantity: 2 };
  const extraCosts = [{ label: 'نقل', amount: 5 }];
  // Cancelling must take out what these lines were bought for, not the average they led to, or the
  // cost would not return to 2.
  const { id } = await buy({
    extraCosts,
    items: [
      { ...line, costPerItem: 150 },
      { ...line, costPerItem: 15 },
    ],
  });
  await admin.post(`/purchases/${id}/cancel`);
  expect(await stockOf(tea.id)).toBe(10);
  expect(await costOf(tea.id)).toBeCloseTo(2, 5);
  expect(books().account('1300')).toBeCloseTo(before, 4);
  expect(books().faults).toEqual([]);
});

it('sends nobody the goods that another supplier left to be sold', async () => {
  const { admin, buy, line, sami, tea } = await openShopWithSupplier();
  const { id, items } = await buy({ items: [{ productId: tea.id, quantity: 5, costPerItem: 2 }] });
  // All 15 of the shop's own are sold, so the 20 that arrive next are on the shelf but belong to
  // the lot.
  await admin.post('/sales', aSale([{ ...line, quantity: 15 }], 75));
  const lot = { commissionType: 'PERCENTAGE', commissionValue: 10 };
  const left = [{ productId: tea.id, quantityReceived: 20 }];
  await admin.post('/consignment/lots', { ...lot, supplierId: sami.id, items: left });
  const back = { items: [{ purchaseItemId: items[0].id, quantity: 1 }] };
  const fewer = [{ id: items[0].id, productId: tea.id, quantity: 4, costPerItem: 2 }];
  // As each request is refused, the next one starts from the same state.
  const asked = [
    await admin.send('POST', `/purchases/${id}/return`, back),
    await admin.send('PUT', `/purchases/${id}`, aPurchase({ items: fewer })),
    await admin.send('POST', `/purchases/${id}/cancel`, {}),
  ];
  expect(asked.map(({ status }) => status)).toEqual([409, 409, 409]);
});
