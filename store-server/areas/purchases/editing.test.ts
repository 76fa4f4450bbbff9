/*
 * Buys goods in a test shop, corrects or cancels the purchase by request, and reads stock, cost
 * prices, debts and books to see that they stand as if it had been entered rightly at first. Tests
 * that need only the usual purchase start from `openShopWithPurchase`, whose `edit` resends the
 * bought line with changes; the others set up credit, currencies or products of their own first.
 * Most expected figures build on ten packets of tea at 2 that are there beforehand, so ten more at
 * 3 make an average of 2.5. Where goods are sold, made into others or returned between purchase
 * and correction, the order of the requests is what is tested.
 */
import { expect, it } from 'vitest';

import type { PurchaseRequest } from '../../../src/app/core/records/purchases';
import type { Revised } from '../../../src/app/core/records/server';
import { aProduct } from '../../support/catalogue.ts';
import { aPurchase, openShopWithSupplier } from '../../support/purchases.ts';
import { aSale } from '../../support/sales.ts';

/**
 * At this rate the usual purchase of 30 comes to 4200 pounds, while `costPerItem` is still sent in
 * base.
 */
const inPounds = { currencyMode: 'SYP', currencyRate: 140 } as const;

/** Ten packets for 30 from Sami. */
async function openShopWithPurchase(change: Partial<PurchaseRequest> = {}) {
  const shop = await openShopWithSupplier();
  const { admin, tea, sami } = shop;
  const line = { productId: tea.id as number, quantity: 10, costPerItem: 3 };
  const purchase = await shop.buy({ supplierId: sami.id, items: [line], ...change });
  // The id marks the line as the one already bought. Without it `editedItem` would make a new line
  // and the old one would drop out of the purchase.
  const kept = { ...line, id: purchase.items[0].id as number };
  // Sends the kept line unless `edited` brings its own `items`, which then replace the whole list.
  // It uses `send`, so that tests can read the status and body of a refusal too.
  const edit = (edited: Partial<PurchaseRequest & Revised>) =>
    admin.send(
      'PUT',
      `/purchases/${purchase.id}`,
      aPurchase({ supplierId: sami.id, items: [kept], ...edited }),
    );
  return { ...shop, purchase, kept, edit };
}

it('moves stock, cost and money to what the purchase should have been', async () => {
  const { admin, books, costOf, edit, kept, owedTo, sami, stockOf, tea } =
    await openShopWithPurchase({ extraCosts: [{ label: 'نقل', amount: 2 }] });
  // Ten at 2 and ten at 3 with 2 for transport: (20 + 32) / 20 = 2.6.
  expect(await costOf(tea.id)).toBe(2.6);
  // Has no id, so it becomes a second line of the same product beside the kept one.
  const added = { productId: tea.id, quantity: 5, costPerItem: 2 };
  // Without an id this is a new cost: `replaceExtraCosts` cancels the expense that is no longer
  // listed and pays this one.
  const extraCosts = [{ label: 'عتالة', amount: 1 }];
  const { body } = await edit({
    paidAmount: 20,
    extraCosts,
    items: [{ ...kept, quantity: 5, costPerItem: 2.8 }, added],
  });
  expect(body).toMatchObject({
    baseAmount: 24,
    paidAmount: 20,
    revisionCount: 1,
    extraCosts,
    items: [{ id: kept.id, quantity: 5 }, { quantity: 5 }],
  });
  // The lines come to 5 × 2.8 + 5 × 2 = 24, and the extra cost makes it 25. With the 20 that the
  // first ten packets are worth, that is 45 / 20 = 2.25.
  expect([await stockOf(tea.id), await costOf(tea.id)]).toEqual([20, 2.25]);
  // The drawer gave 20 for the goods and 1 for the extra cost; 24 less 20 is still owed. The first
  // payment and the cancelled expense must leave no trace in cash.
  expect([books().cash.USD, await owedTo(sami.id)]).toEqual([-21, 4]);
  expect((await admin.get('/expenses')).content).toMatchObject([
    { notes: 'عتالة', status: 'ACTIVE' },
    { notes: 'نقل', status: 'CANCELLED' },
  ]);
});

it('changes nothing but the note when only that was edited', async () => {
  const shop = await openShopWithPurchase();
  const { admin, books, sami, tea } = shop;
  // Sami owed 4 when 5 more packets were bought, for 10.25 rounded to 10.
  await admin.post('/payments', {
    type: 'OUT',
    currencyMode: 'USD',
    currencyRate: 1,
    totalAmount: 4,
    supplierId: sami.id,
  });
  const items = [{ productId: tea.id as number, quantity: 5, costPerItem: 2.05 }];
  // The supplier's credit of 4 and 6 in cash make up the 10. The edit has to find the same split
  // again, or cash and debt would move.
  const bought = await shop.buy({ supplierId: sami.id, amountToPay: 10, paidAmount: 6, items });
  // Leaves a debt open after the purchase under test, so that posting that one anew could wrongly
  // shift credit between the two.
  await shop.buy({ supplierId: sami.id, paidAmount: 0, items });
  const state = async () => [
    books().cash.USD,
    await shop.owedTo(sami.id),
    await shop.costOf(tea.id),
    (await admin.get(`/purchases/${bought.id}`)).paymentStatus,
  ];
  const before = await state();
  const edited = { supplierId: sami.id, notes: 'دفعة الربيع' };
  const reply = await admin.put(
    `/purchases/${bought.id}`,
    aPurchase({ ...edited, items: [{ ...items[0]!, id: bought.items[0].id }] }),
  );
  // The rounding is derived again as the old total less the lines, 10 − 10.25, because the request
  // names no amount to pay.
  expect(reply).toMatchObject({ notes: 'دفعة الربيع', roundingAmount: -0.25, creditApplied: 4 });
  expect(await state()).toEqual(before);
});

// In the first case 26 of 30 is written off and the total keeps room for it beside the 4 paid. In
// the second, 20 / 3 packets at 3 come to 20, which the cash already covers, so no room is left
// for the 10 written off.
it.each([
  ['stays as it is', 4, 10],
  // The supplier has got 20 in cash, which is all that the rest is worth.
  ['shrinks to what was paid', 20, 20 / 3],
])(
  'counts what was written off as no cash when the purchase %s',
  async (_, paidAmount, quantity) => {
    const shop = await openShopWithPurchase({ paidAmount });
    const { admin, books, edit, kept, purchase, sami } = shop;
    await admin.post(`/suppliers/${sami.id}/adjustments`, { purchaseId: purchase.id });
    const { body } = await edit({ notes: 'دفعة الربيع', items: [{ ...kept, quantity }] });
    expect(body).toMatchObject({ paymentStatus: 'PAID' });
    // Had the write-off been taken for a payment, the drawer would have given the full total
    // instead of `paidAmount`.
    expect(books().cash.USD).toBe(-paidAmount);
  },
);

it('comes to the same however often a correction is sent, also where the supplier has a credit', async () => {
  const { admin, books, buy, owedTo, sami, tea } = await openShopWithSupplier();
  const advance = { type: 'OUT', currencyMode: 'USD', currencyRate: 1, totalAmount: 60 };
  await admin.post('/payments', { ...advance, supplierId: sami.id });
  const line = { productId: tea.id as number, quantity: 10, costPerItem: 3 };
  // Nothing is paid in cash, so 30 of the advance of 60 is used up here and 30 stays open as
  // credit.
  const bought = await buy({ supplierId: sami.id, paidAmount: 0, items: [line] });
  const items = [{ ...line, id: bought.items[0].id as number, costPerItem: 10 }];
  // Sent back as it was before the correction. Afterwards the purchase uses 50 of the credit, and
  // reckoning with that figure would leave only 80 − 50 = 30 as cash.
  const { creditApplied } = bought;
  // 50 more in cash than the 30 that his credit had paid; it has 30 left for what that leaves open.
  const body = aPurchase({ supplierId: sami.id, paidAmount: 80, creditApplied, items });
  for (const _ of ['answer lost', 'sent again']) {
    await admin.put(`/purchases/${bought.id}`, body);
    // The drawer gave 60 in advance and 50 now. Goods worth 100 against 110 paid leave the
    // supplier with a credit of 10, after the second sending as after the first.
    expect([books().cash.USD, await owedTo(sami.id)]).toEqual([-110, -10]);
  }
});

it('moves no coin for credit in dollars that comes to no whole pounds', async () => {
  const { admin, books, buy, sami, tea } = await openShopWithSupplier();
  const advance = { type: 'OUT', currencyMode: 'USD', currencyRate: 1, totalAmount: 5.01 };
  await admin.post('/payments', { ...advance, supplierId: sami.id });
  const line = { productId: tea.id as number, quantity: 10, costPerItem: 3 };
  const of = { supplierId: sami.id, ...inPounds };
  const bought = await buy({ ...of, paidAmount: 1000, items: [line] });
  const { creditApplied, paidAmountDisplayTotal } = bought;
  // 1000 in cash and the credit of 5.01 × 140 = 701.4.
  expect(paidAmountDisplayTotal).toBe(1701.4);
  const items = [{ ...line, id: bought.items[0].id as number }];
  // Whole pounds, as a screen without fractions would send them. Less the credit this gives 999.6,
  // which is 0.4 off the 1000 handed over; as that comes to no coin, `editedTotals` keeps the old
  // cash.
  const edited = { paidAmount: 1701, creditApplied, notes: 'دفعة الربيع', items };
  await admin.put(`/purchases/${bought.id}`, aPurchase({ ...of, ...edited }));
  expect(books().cash.SYP).toBe(-1000);
});

it('works out anew what pounds were worth when the rate is corrected', async () => {
  const { books, edit, kept } = await openShopWithPurchase(inPounds);
  const corrected = { currencyMode: 'SYP', currencyRate: 150 } as const;
  // The second round guards against taking old costs for new ones: the line now stands at 2.8, so
  // the 3 that is sent again would look typed anew. `editPurchase` returns early when revision and
  // request match the last correction.
  for (const _ of ['answer lost', 'sent again']) {
    expect((await edit(corrected)).body).toMatchObject({
      totalAmount: 4200,
      baseAmount: 28,
      items: [{ costPerItem: 2.8 }],
    });
  }
  // Typed anew it is worth what the old number of pounds was.
  const { revision } = (await edit(corrected)).body;
  // The same 3 as before, but compared with the stored 2.8 it now counts as a new cost.
  const changed = { ...kept, costPerItem: 3 };
  // The newer revision sets this request apart from the one sent before, so it is carried out: 10
  // × 3 × 150 = 4500 pounds.
  const typed = await edit({ ...corrected, revision, items: [changed] });
  expect(typed.body).toMatchObject({ baseAmount: 30 });
  expect(books().cash.SYP).toBe(-4500);
});

it('keeps a total that was rounded by hand, at a corrected rate too', async () => {
  // The lines come to 4200, so 100 pounds were taken off by hand.
  const { edit, kept } = await openShopWithPurchase({ ...inPounds, amountToPay: 4100 });
  const more = { ...kept, quantity: 11 };
  // 11 × 420 = 4620, less the same 100.
  expect((await edit({ ...inPounds, items: [more] })).body).toMatchObject({ totalAmount: 4520 });
  const corrected = { currencyMode: 'SYP', currencyRate: 150 } as const;
  // The untouched cost stays 420 pounds at the new rate, so the total in pounds does not move;
  // only its worth in base does.
  expect((await edit({ ...corrected, items: [more] })).body).toMatchObject({ totalAmount: 4520 });
});

it('finds the pounds again that a thousand pieces cost', async () => {
  const { admin, buy, tea } = await openShopWithSupplier();
  const rate = { currencyMode: 'SYP', currencyRate: 14_000 } as const;
  // 8000 / 14,000, cut to six places. Multiplied back it gives 8000.006, which would make
  // 8,000,006 of a thousand pieces; `enteredAmount` has to find the 8000 that was typed.
  const line = { productId: tea.id as number, quantity: 1000, costPerItem: 0.571429 };
  const bought = await buy({ ...rate, amountToPay: 8_000_000, items: [line] });
  const totalOf = async (quantity: number) => {
    const items = [{ ...line, id: bought.items[0].id as number, quantity }];
    return (await admin.put(`/purchases/${bought.id}`, aPurchase({ ...rate, items }))).totalAmount;
  };
  expect([await totalOf(1000), await totalOf(1100)]).toEqual([8_000_000, 8_800_000]);
});

it('tells a cost that was typed anew from one that is worth the same by chance', async () => {
  const { edit, kept } = await openShopWithPurchase(inPounds);
  const corrected = { currencyMode: 'SYP', currencyRate: 150 } as const;
  // At 150 these 450 pounds are worth 3, just like the old 420 at 140. Only the amount in pounds
  // shows that the cost was changed; by its worth alone the line would stay at 420 and the total
  // at 4200.
  const typed = { ...kept, costPerItemNative: 450 };
  expect((await edit({ ...corrected, items: [typed] })).body).toMatchObject({ totalAmount: 4500 });
});

it('blends no cost anew for goods in pounds that were only looked at', async () => {
  const { admin, buy, costOf } = await openShopWithSupplier();
  await admin.put('/exchange-rate-settings', { rate: 140 });
  const bread = await admin.post(
    '/products',
    aProduct({ name: 'خبز', pricingCurrency: 'SYP', costPrice: 350, openingQuantity: 5 }),
  );
  const line = { productId: bread.id as number, quantity: 10, costPerItem: 3 };
  const bought = await buy({ items: [{ ...line, costPerItemNative: 420 }] });
  const cost = await costOf(bread.id);
  await admin.put('/exchange-rate-settings', { rate: 200 });
  // The untouched cost of 3 as it reads at the rate of 200. Taken at its word, 600 would be
  // blended in place of 420 and raise the average from about 397 to about 517.
  const kept = { ...line, id: bought.items[0].id as number, costPerItemNative: 600 };
  await admin.put(`/purchases/${bought.id}`, aPurchase({ items: [kept] }));
  expect(await costOf(bread.id)).toBe(cost);
});

it('corrects the cost of goods that are priced in pounds by the pounds, whatever the rate is by now', async () => {
  const { admin, books, buy, costOf } = await openShopWithSupplier();
  const bread = aProduct({ name: 'خبز', pricingCurrency: 'SYP', costPrice: 1400 });
  const { id } = await admin.post('/products', { ...bread, openingQuantity: 10 });
  // Read after the opening stock is booked, so that the difference below is that of the purchase
  // alone.
  const before = books().account('1300');
  const line = { productId: id as number, quantity: 10, costPerItem: 10 };
  const bought = await buy({ items: [{ ...line, costPerItemNative: 1400 }] });
  await admin.put('/exchange-rate-settings', { rate: 150 });
  const corrected = { ...line, id: bought.items[0].id as number, costPerItem: 20 };
  const items = [{ ...corrected, costPerItemNative: 3000 }];
  await admin.put(`/purchases/${bought.id}`, aPurchase({ items }));
  // (10 × 1400 + 10 × 3000) / 20, in pounds. The change of rate between purchase and correction
  // must not touch the first ten.
  expect(await costOf(id)).toBe(2200);
  // In base the purchase adds 10 × 20 = 200, and since nothing was sold, no difference may end up
  // in 5100.
  expect([books().account('1300') - before, books().account('5100')]).toEqual([200, 0]);
});

it('refuses to take back goods that were sold, and names them', async () => {
  const { admin, edit, kept, line, stockOf, tea } = await openShopWithPurchase();
  await admin.post('/sales', aSale([{ ...line, quantity: 15 }], 75));
  // 5 of the 20 packets are left after the sale. Going down to 4 would take back 6 and is refused;
  // going down to 5 takes back just what is there.
  const less = (quantity: number) => edit({ items: [{ ...kept, quantity }] });
  expect((await less(4)).body).toMatchObject({
    code: 'PURCHASE_EDIT_REJECTED',
    issues: [{ code: 'INSUFFICIENT_STOCK', productName: tea.name }],
  });
  expect((await less(5)).status).toBe(200);
  expect(await stockOf(tea.id)).toBe(0);
});

it('asks nobody to free payments for a correction that a closed year forbids', async () => {
  const { admin, buy, sami, line } = await openShopWithSupplier();
  // The purchase has to lie in a year that can be closed while the payment is still tied to it.
  const year = Number(admin.today().slice(0, 4)) - 1;
  const purchase = aPurchase({
    supplierId: sami.id,
    purchaseDate: `${year}-06-01T10:00:00`,
    paidAmount: 0,
    items: [{ productId: line.productId, quantity: 1, costPerItem: 2 }],
  });
  const { id: purchaseId } = await buy(purchase);
  const payment = { type: 'OUT', supplierId: sami.id, purchaseId, totalAmount: 2 };
  await admin.post('/payments', { ...payment, currencyMode: 'USD', currencyRate: 1 });
  const correct = () => admin.send('PUT', `/purchases/${purchaseId}`, purchase);
  expect((await correct()).body.code).toBe('LINKED_PAYMENT_BLOCK');
  await admin.post(`/accounting/reports/period-close?year=${year}`);
  // The payment is still tied, yet the closed year is named now: `editPurchase` checks the years
  // of the old and new dates before it looks at tied payments.
  expect((await correct()).body.message).toContain(`${year}`);
});

it('shows what sold goods have truly cost once their purchase is corrected', async () => {
  const { admin, books, edit, kept, line } = await openShopWithPurchase();
  // 10 at 2 and 10 at 3, which should have been 1.
  const sale = await admin.post('/sales', aSale([{ ...line, quantity: 4 }], 20));
  // The average falls from 2.5 to (20 + 10) / 20 = 1.5, and the four packets already sold have to
  // follow: 6 instead of 10.
  await edit({ items: [{ ...kept, costPerItem: 1 }] });
  const back = { items: [{ saleItemId: sale.items[0].id, quantity: 1 }] };
  await admin.post(`/sales/${sale.id}/return`, back);
  expect((await admin.get('/sales')).content).toMatchObject([
    { type: 'RETURN', totalCost: 1.5 },
    { type: 'SALE', totalCost: 6, totalProfit: 14 },
  ]);
  // 6 for the sale less 1.5 for the packet that came back at the corrected cost.
  expect(books().account('5100')).toBe(4.5);
});

it('takes back goods that nobody counted when they came, once they are counted and were others', async () => {
  const { admin, books, buy, line, stockOf } = await openShopWithSupplier();
  const milk = aProduct({ name: 'حليب', trackStock: false });
  const { id } = await admin.post('/products', milk);
  const item = { quantity: 4, costPerItem: 5 };
  const purchase = await buy({ items: [{ ...item, productId: id }] });
  await admin.put(`/products/${id}`, { ...milk, trackStock: true });
  // The four that were bought while nobody counted are taken over into the count, so the
  // correction has something to take out again.
  expect(await stockOf(id)).toBe(4);
  // The line has no id, so the milk is removed and tea comes in its place.
  const corrected = aPurchase({ items: [{ ...item, productId: line.productId }] });
  await admin.put(`/purchases/${purchase.id}`, corrected);
  expect([await stockOf(id), await stockOf(line.productId)]).toEqual([0, 14]);
  expect(books().account('1300')).toBe(10 * 2 + 4 * 5);
});

it('corrects the cost of what was made of the goods meanwhile, and of that in turn', async () => {
  const { admin, books, costOf, edit, kept, tea } = await openShopWithPurchase();
  // Each piece takes two of the ingredient and four are made at a time, so one call uses up eight.
  const make = async (name: string, ingredientProductId: number) => {
    const ingredients = [{ ingredientProductId, quantity: 2 }];
    const recipe = { makeToStock: true, recipeYield: 1, ingredients };
    const made = await admin.post('/products', aProduct({ name, ...recipe }));
    await admin.post('/manufacturing', { productId: made.id, quantityProduced: 4 });
    return made.id as number;
  };
  // Of 10 at 2 and 10 at 3, which should have been 1.
  const mixture = await make('خلطة', tea.id);
  // The gifts need eight of the mixture, hence a second batch. Together they use 16 of the 20
  // packets of tea and leave 4.
  await admin.post('/manufacturing', { productId: mixture, quantityProduced: 4 });
  const gift = await make('هدية', mixture);
  await admin.post('/sales', aSale([{ productId: gift, quantity: 1, unitPrice: 20 }], 20));
  await edit({ items: [{ ...kept, costPerItem: 1 }] });
  // Each stage takes two of the one before, so the corrected 1.5 doubles to 3 and then to 6.
  expect([await costOf(tea.id), await costOf(mixture), await costOf(gift)]).toEqual([1.5, 3, 6]);
  // 4 packets of tea and 3 gifts are left, worth 24, and the gift that was sold cost 6. Together
  // that is the 30 paid in all, so nothing is lost on the way through the mixture.
  expect([books().account('1300'), books().account('5100')]).toEqual([4 * 1.5 + 3 * 6, 6]);
  expect((await admin.get('/sales')).content).toMatchObject([{ totalCost: 6, totalProfit: 14 }]);
});

it('charges no product for goods that only became others, and takes those back at their right cost', async () => {
  const { admin, books, costOf, edit, kept, tea } = await openShopWithPurchase();
  const ingredients = [{ ingredientProductId: tea.id, quantity: 2 }];
  const recipe = { makeToStock: true, recipeYield: 1, ingredients };
  const { id } = await admin.post('/products', aProduct({ name: 'خلطة', ...recipe }));
  await admin.post('/manufacturing', { productId: id, quantityProduced: 4 });
  const line = { productId: id, quantity: 4, unitPrice: 10 };
  const sale = await admin.post('/sales', aSale([line], 40));
  // The packets cost 2.5 each, and should 1.5.
  await edit({ items: [{ ...kept, costPerItem: 1 }] });
  const period = `startDate=${admin.today()}&endDate=${admin.today()}`;
  // The list has to hold this one product. The eight packets of tea went into the mixture and were
  // not sold, so their change of cost shows only in its profit.
  expect(await admin.get(`/reports/category-products?${period}`)).toMatchObject([
    { productName: 'خلطة', profit: 4 * (10 - 3) },
  ]);
  const back = { items: [{ saleItemId: sale.items[0].id, quantity: 1 }] };
  await admin.post(`/sales/${sale.id}/return`, back);
  // Four sold at 3 come to 12, less 3 for the one that was returned.
  expect([await costOf(id), books().account('5100')]).toEqual([3, 9]);
});

it.each([
  ['goods that nobody counts', { trackStock: false }, 0],
  ['pieces that a count has found since', {}, 2],
])('corrects the cost of %s', async (_, change, found) => {
  const { admin, books, buy, costOf } = await openShopWithSupplier();
  const { id } = await admin.post('/products', aProduct({ name: 'بقدونس', ...change }));
  const line = { productId: id, quantity: 10 };
  const purchase = await buy({ items: [{ ...line, costPerItem: 30 }] });
  await admin.post('/sales', aSale([{ ...line, unitPrice: 5 }], 50));
  const count = { productId: id, quantityChange: found, reason: 'FOUND', currencyRate: 140 };
  // In the first case there is nothing to find, and no count is sent. The two pieces of the second
  // come in while the cost is still 30 and must be worth 3 each afterwards.
  if (found) await admin.post('/stock-adjustments', count);
  const items = [{ ...line, id: purchase.items[0].id, costPerItem: 3 }];
  await admin.put(`/purchases/${purchase.id}`, aPurchase({ items }));
  // Beside ten packets of tea at 2
  expect([await costOf(id), books().account('1300')]).toEqual([3, 20 + found * 3]);
  expect((await admin.get('/sales')).content).toMatchObject([{ totalCost: 30, totalProfit: 20 }]);
});

it('charges what was paid for the delivery before, once a wrong one is cancelled', async () => {
  const { admin, books, buy, costOf } = await openShopWithSupplier();
  const { id } = await admin.post('/products', aProduct({ name: 'بقدونس', trackStock: false }));
  const line = { productId: id, quantity: 10 };
  await buy({ items: [{ ...line, costPerItem: 3 }] });
  // Where nothing is counted costs are not blended, so 30 replaces 3 as the cost price until this
  // purchase is cancelled.
  const wrong = await buy({ items: [{ ...line, costPerItem: 30 }] });
  await admin.post('/sales', aSale([{ ...line, quantity: 2, unitPrice: 5 }], 10));
  await admin.post(`/purchases/${wrong.id}/cancel`, {});
  // Beside ten packets of tea at 2
  expect([await costOf(id), books().account('1300')]).toEqual([3, 20 + 24]);
  // Two at 3, though 30 was the cost price when they were sold. The eight that are left account
  // for the 24 above.
  expect((await admin.get('/sales')).content).toMatchObject([{ totalCost: 6 }]);
});

it('forgets a cancelled purchase of which some had gone back before', async () => {
  const { admin, books, buy, costOf } = await openShopWithSupplier();
  const { id } = await admin.post('/products', aProduct({ name: 'بقدونس' }));
  const line = { productId: id, quantity: 10 };
  await buy({ items: [{ ...line, costPerItem: 3 }] });
  const wrong = await buy({ items: [{ ...line, costPerItem: 30 }] });
  // Four go back while the average is 16.5, though they were bought at 30. Returning and
  // cancelling together must leave no part of that gap in the books.
  const back = { items: [{ purchaseItemId: wrong.items[0].id, quantity: 4 }] };
  await admin.post(`/purchases/${wrong.id}/return`, back);
  await admin.post(`/purchases/${wrong.id}/cancel`, {});
  // Beside ten packets of tea at 2
  const accounts = ['1300', '5100', '5250'].map((code) => books().account(code));
  expect([await costOf(id), ...accounts]).toEqual([3, 20 + 30, 0, 0]);
});

it('keeps the worth of goods priced in pounds once they are counted', async () => {
  const { admin, books, buy } = await openShopWithSupplier();
  await admin.put('/exchange-rate-settings', { rate: 100 });
  const parsley = aProduct({ name: 'بقدونس', pricingCurrency: 'SYP', trackStock: false });
  const { id } = await admin.post('/products', parsley);
  const line = { productId: id, quantity: 10 };
  await buy({ items: [{ ...line, costPerItem: 3 }] });
  await admin.post('/sales', aSale([{ ...line, quantity: 2, unitPrice: 5 }], 10));
  // The cost is sent back as it was read, so that the update below starts the count without
  // changing the cost as well.
  const { costPrice } = await admin.get(`/products/${id}`);
  await admin.put(`/products/${id}`, { ...parsley, costPrice, trackStock: true });
  // Beside ten packets of tea at 2
  expect(books().account('1300')).toBe(20 + 24);
});

it('corrects what was sold since nobody counts the goods on the shelf', async () => {
  const { admin, books, buy } = await openShopWithSupplier();
  const parsley = aProduct({ name: 'بقدونس' });
  const { id } = await admin.post('/products', parsley);
  const line = { productId: id, quantity: 10 };
  const purchase = await buy({ items: [{ ...line, costPerItem: 30 }] });
  // Switches the count off with the goods still on the shelf, at the cost they have. The sale
  // after it is thus one of uncounted goods from a purchase that was counted.
  await admin.put(`/products/${id}`, { ...parsley, costPrice: 30, trackStock: false });
  await admin.post('/sales', aSale([{ ...line, quantity: 2, unitPrice: 5 }], 10));
  const items = [{ ...line, id: purchase.items[0].id, costPerItem: 3 }];
  await admin.put(`/purchases/${purchase.id}`, aPurchase({ items }));
  // Beside ten packets of tea at 2
  expect([books().account('1300'), books().account('5100')]).toEqual([20 + 24, 6]);
});
