/*
 * Drives the purchase routes through a shop opened afresh in each test, then checks the replies
 * together with their effects on stock, cost prices, cash, ledger accounts and supplier debts. The
 * shop starts with 10 packets of tea at a cost of 2, and many expected figures build on that. The
 * steps within a test depend on each other, because later checks count what earlier purchases left
 * behind.
 */
import { expect, it } from 'vitest';

import { addDays } from '../../money.ts';
import { aProduct } from '../../support/catalogue.ts';
import { aPurchase, openShopWithSupplier } from '../../support/purchases.ts';

/**
 * Amounts paid and extra costs are then in pounds, while costPerItem stays in base: 1400 pounds
 * paid are 10.
 */
const inPounds = { currencyMode: 'SYP', currencyRate: 140 } as const;

it('values goods at what it took to get them, and blends that into their cost', async () => {
  const { admin, books, buy, costOf, owedTo, sami, stockOf, tea } = await openShopWithSupplier();
  const [piece, box] = tea.packagings;
  const expiryDate = addDays(admin.today(), 90);
  // 2 boxes at 15 and 10 packets at 2 make 50; 10 percent less, and 5 for transport.
  const purchase = await buy({
    ...inPounds,
    supplierId: sami.id,
    paidAmount: 1400,
    discountType: 'PERCENTAGE',
    discountValue: 10,
    extraCosts: [{ label: 'نقل', amount: 700 }],
    items: [
      { productId: tea.id, packagingId: box.id, quantity: 2, costPerItem: 15, expiryDate },
      { productId: tea.id, packagingId: piece.id, quantity: 10, costPerItem: 2 },
    ],
  });
  // The discount takes 5 off 50, which leaves 45, or 6300 pounds at 140. Transport of 700 pounds
  // is 5 in base and is not part of that total. It brings the goods back to 50, so each landed
  // cost equals the typed cost again.
  expect(purchase).toMatchObject({
    status: 'RECEIVED',
    supplierName: 'سامي',
    totalAmount: 6300,
    baseAmount: 45,
    discountAmount: 5,
    paidAmount: 10,
    paidAmountDisplayTotal: 1400,
    paymentStatus: 'PARTIAL',
    extraCosts: [{ label: 'نقل', amount: 700 }],
    extraCostsAmountDisplay: 700,
    supplierBalanceBefore: 0,
    supplierBalanceAfter: 35,
    editable: true,
    items: [
      { quantity: 2, costPerItem: 15, landedCostPerItem: 15, totalCost: 30, expiryDate },
      { quantity: 10, costPerItem: 2, landedCostPerItem: 2, packaging: { name: 'piece' } },
    ],
  });
  // 10 packets at 2 were there, 22 came for 50.
  expect([await stockOf(tea.id), await costOf(tea.id)]).toEqual([32, 2.1875]);
  // The till gave 1400 to the supplier and 700 for transport. Only the goods count towards the
  // debt: 45 less 10 leaves 35.
  expect([books().cash.SYP, await owedTo(sami.id)]).toEqual([-2100, 35]);
  // Two boxes of 6 carry the expiry date; the loose packets have none. A date exactly 90 days
  // ahead still falls within the 90 days.
  expect((await admin.get('/products/expiry-alerts?withinDays=90')).content).toMatchObject([
    { quantity: 12, expiryDate },
  ]);
  // The transport is kept as an expense tied to the purchase, and cancelling it on its own is
  // refused with a conflict.
  const [cost] = (await admin.get('/expenses')).content;
  expect(cost).toMatchObject({ category: 'PurchaseCost', purchaseId: purchase.id, amount: 700 });
  expect((await admin.send('PUT', `/expenses/${cost.id}/cancel`)).status).toBe(409);
});

it('keeps the cost of goods priced in pounds as it was typed', async () => {
  const { admin, buy, costOf } = await openShopWithSupplier();
  const bread = aProduct({ name: 'خبز', pricingCurrency: 'SYP', costPrice: 28 });
  const { id } = await admin.post('/products', bread);
  const line = { productId: id, quantity: 30, costPerItem: 0.235714 };
  // 0.235714 at 140 gives 32.99996 pounds, so the cost can only come out as 33 if the typed native
  // figure is used.
  await buy({ items: [{ ...line, costPerItemNative: 33 }] });
  expect(await costOf(id)).toBe(33);
  // No native cost is sent this time, so it follows from the rate of this purchase: 0.24 at 150 is
  // 36. Thirty at 33 and thirty at 36 average 34.5.
  await buy({ ...inPounds, currencyRate: 150, items: [{ ...line, costPerItem: 0.24 }] });
  expect(await costOf(id)).toBe(34.5);
});

it('takes over new selling prices, but not those that were only converted', async () => {
  const { admin, buy, tea } = await openShopWithSupplier();
  const [piece, box] = tea.packagings;
  const set = (packagingId: number, price: number) =>
    admin.put('/price-lists/1/packagings', { packagingId, price, currency: 'SYP' });
  await set(piece.id, 433);
  await set(box.id, 2500);
  const line = { productId: tea.id, quantity: 1, costPerItem: 2 };
  // 3.092857 is 433 pounds at 140, cut to six decimals, so the piece keeps its price of 433. The
  // box goes from 2500 to 2520, because 18 at 140 is a different price.
  await buy({
    items: [
      { ...line, sellingPriceOverride: 3.092857 },
      { ...line, packagingId: box.id, sellingPriceOverride: 18 },
    ],
  });
  expect((await admin.get(`/products/${tea.id}`)).packagings).toMatchObject([
    { retailPrice: 433, priceCurrency: 'SYP' },
    { retailPrice: 2520, priceCurrency: 'SYP' },
  ]);
});

// Each pair is a price in pounds and the same price in base at 14,000, rounded to six decimals.
// 500 becomes 0.035714, which converts back to only 499.996, so the pounds must be recovered from
// the rounded figure. 500.5 shows that halves survive and are not rounded to whole pounds.
it.each([
  [500, 0.035714],
  [540, 0.038571],
  [500.5, 0.03575],
])('takes a typed price of %s pounds as it is', async (pounds, sellingPriceOverride) => {
  const { admin, buy, tea } = await openShopWithSupplier();
  // The tea gets a price in base close to the new ones, so that a small change is seen to be taken
  // over. The bread is priced in pounds and covers the other direction.
  await admin.put('/price-lists/1/packagings', { packagingId: tea.packagings[0].id, price: 0.035 });
  const bread = await admin.post('/products', aProduct({ name: 'خبز', pricingCurrency: 'SYP' }));
  const line = { quantity: 1, costPerItem: 0.02, sellingPriceOverride };
  const items = [tea, bread].map(({ id }) => ({ ...line, productId: id }));
  await buy({ currencyMode: 'SYP', currencyRate: 14_000, items });
  const priceOf = async (id: number) =>
    (await admin.get(`/products/${id}`)).packagings[0].retailPrice;
  expect([await priceOf(tea.id), await priceOf(bread.id)]).toEqual([sellingPriceOverride, pounds]);
});

it('pays with what the supplier owes the shop, and rounds a total by hand', async () => {
  const { admin, books, buy, owedTo, sami, tea } = await openShopWithSupplier();
  const paid = { type: 'OUT', currencyMode: 'USD', currencyRate: 1, supplierId: sami.id };
  // Paying 4 before anything was bought makes the supplier owe the shop, hence the balance of -4
  // below.
  await admin.post('/payments', { ...paid, totalAmount: 4 });
  const purchase = await buy({
    supplierId: sami.id,
    amountToPay: 10,
    paidAmount: 5,
    items: [{ productId: tea.id, quantity: 5, costPerItem: 2.05 }],
  });
  // Five at 2.05 make 10.25, and the agreed 10 leaves a rounding of -0.25. The credit of 4 and the
  // 5 in cash cover 9, so 1 stays owed.
  expect(purchase).toMatchObject({
    baseAmount: 10,
    roundingAmount: -0.25,
    creditApplied: 4,
    paidAmount: 9,
    supplierBalanceBefore: -4,
    supplierBalanceAfter: 1,
  });
  // Cash went out twice, 4 in advance and 5 now; using the credit moves no money.
  expect([await owedTo(sami.id), books().cash.USD]).toEqual([1, -9]);
  const unpaid = await admin.get(`/purchases/unpaid?supplierId=${sami.id}`);
  expect(unpaid).toMatchObject([{ id: purchase.id }]);
  const writeOff = { purchaseId: purchase.id, note: 'مسامحة' };
  // No amount is sent, and the whole remainder of 1 is forgiven. The reply counts it as paid,
  // although no cash moved.
  await admin.post(`/suppliers/${sami.id}/adjustments`, writeOff);
  expect(await admin.get(`/purchases/${purchase.id}`)).toMatchObject({
    paymentStatus: 'PAID',
    paidAmount: 10,
    writeOffs: [{ amount: 1, effectiveDate: admin.today(), note: 'مسامحة' }],
  });
  expect(await admin.get('/purchases/unpaid')).toEqual([]);
});

it('books services, gifts and the transport of gifts without losing track of the stock', async () => {
  const { admin, books, buy, costOf, tea } = await openShopWithSupplier();
  const cleaning = aProduct({ name: 'تنظيف', trackStock: false, costPrice: 1 });
  const { id } = await admin.post('/products', cleaning);
  await buy({ items: [{ productId: id, quantity: 2, costPerItem: 4 }] });
  // The service has no stock to blend with, so the new cost replaces the old one.
  expect(await costOf(id)).toBe(4);
  const gift = { productId: tea.id, quantity: 10, costPerItem: 0 };
  await buy({ items: [gift], extraCosts: [{ label: 'نقل', amount: 3 }] });
  // Ten at 2 and ten for nothing average 1. Had the transport of 3 gone into the cost, it would be
  // 1.15.
  expect(await costOf(tea.id)).toBe(1);
  // 28 matches 20 packets at 1 plus the two cleanings at 4; the transport of the gift is booked
  // apart, as 3.
  expect([books().account('1300'), books().account('5250')]).toEqual([28, 3]);
});

it('refuses debts that nobody is owed, and callers without the right', async () => {
  const { admin, books, tea } = await openShopWithSupplier();
  const cashier = await admin.withRights('ADD_SALE');
  const items = [{ productId: tea.id, quantity: 1, costPerItem: 2 }];
  const send = async (change: object, caller = admin) =>
    (await caller.send('POST', '/purchases', aPurchase({ items, ...change }))).status;
  // The goods cost 2, so paying 1 without naming a supplier would leave a debt to nobody.
  expect(await send({ paidAmount: 1 })).toBe(400);
  expect(await send({ supplierId: 99 })).toBe(404);
  expect(await send({ items: [] })).toBe(400);
  expect(await send({}, cashier)).toBe(403);
  // None of the refused requests may have added stock.
  expect(books().stock(tea.id)).toBe(10);
});

it('lists purchases and what they came to, without those that were cancelled', async () => {
  const { admin, buy, sami, tea } = await openShopWithSupplier();
  const line = { productId: tea.id, quantity: 1, costPerItem: 7 };
  const on = (day: string) => ({ purchaseDate: `${day}T10:00:00` });
  await buy({ items: [line], ...on('2026-02-02') });
  const { items } = await buy({ items: [{ ...line, quantity: 3 }], supplierId: sami.id });
  await buy({ items: [line], ...on('2026-02-01') });
  // Numbers are given in the order of booking: this return becomes 4, and the reversal of purchase
  // 3 becomes 5.
  await admin.post('/purchases/2/return', {
    items: [{ purchaseItemId: items[0].id, quantity: 1 }],
  });
  await admin.post('/purchases/3/cancel', { backdateToOriginal: true });
  const found = async (query: string) =>
    (await admin.get(`/purchases?${query}`)).content.map(({ id }: { id: number }) => id);
  // The cancelled purchase 3 is still listed, but its reversal 5 is not.
  expect(await found('')).toEqual([4, 2, 1, 3]);
  // Backdating gives the reversal the date of purchase 3, so both fall in the range, the later
  // entry first.
  expect(await found('endDate=2026-02-02&includeCancelReversals=true')).toEqual([1, 5, 3]);
  // Pages count from 0: page 1 of size 1 skips the return and shows the purchase.
  expect(await found(`supplierId=${sami.id}&size=1&page=1`)).toEqual([2]);
  // 7 and 21 were bought and 7 went back; the cancelled purchase adds nothing.
  expect(await admin.get('/purchases/total-amount')).toBe(21);
  const inPoundsOfSami = `supplierId=${sami.id}&displayCurrency=SYP&todaysRate=100`;
  // For this supplier 21 less 7 leaves 14, shown at a rate of 100.
  expect(await admin.get(`/purchases/total-amount?${inPoundsOfSami}`)).toBe(1400);
});
