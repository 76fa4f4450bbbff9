/*
 * Runs the correction routes against an open shop that holds 10 pieces of tea at a cost of 2. The
 * tests check stock and ledger together, since the routes differ mainly in who bears the
 * difference: account 5250 for losses, finds and new costs, account 3300 for a wrong opening
 * stock. Balances are debit less credit, so a gain or capital shows as a negative number.
 */
import { expect, it } from 'vitest';

import { aProduct } from '../../support/catalogue.ts';
import { aSale, openShop } from '../../support/sales.ts';

it('books what was lost or found against the profit', async () => {
  const { admin, books, tea, stockOf } = await openShop();
  const correct = (quantityChange: number, reason: string, productId = tea.id) =>
    admin.send('POST', '/stock-adjustments', {
      productId,
      quantityChange,
      reason,
      note: 'رطوبة',
      currencyRate: 140,
    });
  await correct(-3, 'DAMAGED');
  await correct(1, 'FOUND');
  // Accepted, but it books nothing, so no row of it appears in the history below.
  await correct(0, 'MANUAL_CORRECTION');
  // 10 - 3 + 1 leaves 8. At a cost of 2 the damage puts 6 on 5250 and the find takes 2 off again,
  // which makes 4.
  expect([await stockOf(tea.id), books().account('5250')]).toEqual([8, 4]);

  expect(await correct(-9, 'LOSS')).toMatchObject({
    status: 409,
    body: { code: 'INSUFFICIENT_STOCK', available: 8, baseUnit: 'piece' },
  });
  const service = await admin.post('/products', aProduct({ name: 'توصيل', trackStock: false }));
  // A change of +1 cannot run short, so these refusals come from the check that stock is kept of
  // the product at all.
  for (const id of [service.id, 1]) expect((await correct(1, 'FOUND', id)).status).toBe(409);

  const history = await admin.get(`/stock-adjustments?productId=${tea.id}`);
  expect(history).toMatchObject([
    { reason: 'FOUND', quantityChange: 1, stockAfter: 8, unitCost: 2, unitCostBase: 2 },
    { reason: 'DAMAGED', quantityChange: -3, stockAfter: 7, note: 'رطوبة' },
    { reason: 'OPENING_STOCK', quantityChange: 10, stockAfter: 10 },
  ]);
  const day = admin.today();
  // Just the two corrections: the opening stock, which the history of the product does list, is
  // not among them.
  expect(await admin.get(`/stock-adjustments/range?start=${day}&end=${day}`)).toHaveLength(2);
});

it('corrects an opening stock by a count, off the capital, and says what would be wrong', async () => {
  const { admin, books, tea, line, stockOf } = await openShop();
  await admin.post('/sales', aSale([{ ...line, quantity: 2 }], 10));
  const count = (countedQuantity: number, productId = tea.id) =>
    admin.send('POST', '/stock-adjustments/opening-stock-correction', {
      productId,
      countedQuantity,
      currencyRate: 140,
    });
  expect((await count(5)).status).toBe(200);
  // The opening 10 at a cost of 2 stood as -20 on 3300. Counting 5 where 8 were left after the
  // sale takes off 3, worth 6, which makes -14.
  expect([await stockOf(tea.id), books().account('3300'), books().account('5250')]).toEqual([
    5, -14, 0,
  ]);
  const refused = async (countedQuantity: number, productId?: number) => {
    const { status, body } = await count(countedQuantity, productId);
    expect(status).toBe(400);
    return body;
  };
  expect(await refused(5)).toMatchObject({ reason: 'NO_CHANGE', onHand: 5 });
  const bought = await admin.post('/products', aProduct({ name: 'سكر' }));
  expect(await refused(5, bought.id)).toMatchObject({ reason: 'NO_OPENING_STOCK' });
  // It has an opening entry and the count of 5 differs from the 3 on hand, so the request gets
  // past the earlier checks and fails on the cost of 0.
  const gift = aProduct({ name: 'هدية', costPrice: 0, openingQuantity: 3 });
  const { id } = await admin.post('/products', gift);
  expect(await refused(5, id)).toMatchObject({ reason: 'NO_COST_BASIS' });

  // More was found than there ever was to begin with, and sold: the shop cannot have begun with less.
  const adjustment = { productId: tea.id, quantityChange: 20, reason: 'FOUND', currencyRate: 140 };
  await admin.post('/stock-adjustments', adjustment);
  // With 5 + 20 on hand, a count of 0 is a change of -25. Together with the earlier -3 the opening
  // would have been 10 - 3 - 25 = -18.
  expect(await refused(0)).toMatchObject({
    reason: 'NEGATIVE_IMPLIED_OPENING',
    openingQuantity: 10,
    impliedOpening: -18,
  });
});

it('rewrites an opening entry while nothing else has moved the stock', async () => {
  const { admin, books, tea, line } = await openShop();
  // The packaging at index 1 holds 6 pieces, as the stock of 6 below shows, while costPrice is for
  // a single piece.
  const rewrite = (change: object) =>
    admin.send('POST', `/products/${tea.id}/correct-opening-stock`, {
      costPrice: 3,
      openingQuantity: 2,
      openingPackagingIndex: 1,
      ...change,
    });
  await rewrite({ openingStockExpiryDate: '2027-05-01' });
  // Sends no date, so the one from the rewrite before has to survive.
  await rewrite({ openingQuantity: 1 });
  expect(await admin.get(`/products/${tea.id}`)).toMatchObject({
    quantityInStock: 6,
    costPrice: 3,
    nearestExpiryDate: '2027-05-01',
  });
  // 6 pieces at 3 make 18. The entries before it, worth 20 and then 36, are replaced and not added
  // to.
  expect(books().account('3300')).toBe(-18);
  expect(await rewrite({ openingQuantity: 1 })).toMatchObject({
    status: 400,
    body: { reason: 'NO_CHANGE' },
  });
  // One sale is enough to close this way, though two packs would have been a real change from one.
  await admin.post('/sales', aSale([line], 5));
  expect((await rewrite({})).status).toBe(409);
});

it('gives goods on hand a new cost, in the currency they are priced in', async () => {
  const { admin, books } = await openShop();
  const bread = aProduct({
    name: 'خبز',
    costPrice: 28,
    openingQuantity: 100,
    pricingCurrency: 'SYP',
  });
  const { id } = await admin.post('/products', bread);
  // The tea gives 10 × 2 = 20. At 140 to the base a cost of 28 is 0.2, so the 100 loaves give
  // another 20.
  expect(await admin.get('/dashboard/inventory-value')).toBe(40);
  await admin.post(`/products/${id}/adjust-cost`, { newCostPrice: 35, note: 'غلاء' });
  expect(await admin.get('/dashboard/inventory-value')).toBe(45);
  // Each loaf rises from 0.2 to 0.25, so the stock gains 5, which the profit account shows as -5.
  expect(books().account('5250')).toBe(-5);
  const [row] = await admin.get(`/stock-adjustments?productId=${id}`);
  expect(row).toMatchObject({ reason: 'COST_REVALUATION', quantityChange: 0, unitCost: 35 });
  const empty = await admin.post('/products', aProduct({ name: 'سكر' }));
  const refused = await admin.send('POST', `/products/${empty.id}/adjust-cost`, {
    newCostPrice: 1,
  });
  expect(refused.status).toBe(409);
});
