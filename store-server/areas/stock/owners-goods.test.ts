/*
 * Takes goods for a partner through the routes, puts them back, and compares stock, ledger
 * accounts and his capital along the way. The first test covers goods the shop owns; the second
 * adds goods from a supplier's lot, before and after it is settled. The steps of a test build on
 * each other, so the figures expected later depend on the earlier bookings.
 */
import { expect, it } from 'vitest';

import { aProduct } from '../../support/catalogue.ts';
import { openShopWithSupplier } from '../../support/purchases.ts';
import { openShop } from '../../support/sales.ts';

it('takes goods off the capital of a partner at cost, all or none, and puts them back', async () => {
  const { admin, books, tea, stockOf } = await openShop();
  const sugar = await admin.post('/products', aProduct({ name: 'سكر', openingQuantity: 1 }));
  const gift = aProduct({ name: 'هدية', costPrice: 0, openingQuantity: 3 });
  const { id: giftId } = await admin.post('/products', gift);
  await admin.post('/accounting/shareholders/default-owner');
  const take = (...items: [productId: number, quantityChange: number][]) =>
    admin.send('POST', '/stock-adjustments/owner-withdrawal', {
      shareholderId: 1,
      note: 'للبيت',
      currencyRate: 140,
      items: items.map(([productId, quantityChange]) => ({ productId, quantityChange })),
    });
  // The tea alone would pass, but there is only one sugar, and that refuses both items.
  expect(await take([tea.id, -4], [sugar.id, -2])).toMatchObject({
    status: 409,
    body: { code: 'INSUFFICIENT_STOCK', productName: 'سكر' },
  });
  // Three are on hand, so it is the missing cost that refuses this one.
  expect((await take([tea.id, -4], [giftId, -1])).body.message).toContain('هدية');
  expect(await stockOf(tea.id)).toBe(10);

  expect((await take([tea.id, -4], [sugar.id, -1])).status).toBe(200);
  const capital = async () => (await admin.get('/accounting/shareholders'))[0].capitalBalance;
  // Four tea and one sugar at 2 take 10 off the capital, and the six tea left are worth 12.
  expect([await capital(), books().account('1300')]).toEqual([-10, 12]);
  // Newest first, so the sugar, taken last, stands before the tea.
  const [, taken] = await admin.get('/stock-adjustments/owner-withdrawals');
  expect(taken).toMatchObject({ quantityChange: -4, shareholderName: 'Owner', note: 'للبيت' });

  // What they are worth by now does not matter.
  await admin.post(`/products/${tea.id}/adjust-cost`, { newCostPrice: 3 });
  const undo = () => admin.send('POST', `/stock-adjustments/${taken.id}/undo-owner-withdrawal`);
  expect([(await undo()).status, (await undo()).status]).toEqual([200, 409]);
  // The tea comes back at the 2 it left with, not at 3: -10 + 4 * 2 = -2.
  expect([await capital(), await stockOf(tea.id)]).toEqual([-2, 10]);
  const [back] = await admin.get(`/stock-adjustments/owner-withdrawals?from=${admin.today()}`);
  expect(back).toMatchObject({ referenceId: taken.id, quantityChange: 4, unitCostBase: 2 });
  const breakdown = await admin.get('/accounting/shareholders/available-to-withdraw/breakdown');
  expect(breakdown.goodsWithdrawals).toBe(2);
});

it("lets a partner pay for what he took of a supplier's goods, and puts all of it back at once", async () => {
  const { admin, books, sami, stockOf, tea } = await openShopWithSupplier();
  await admin.put('/price-lists/1/packagings', { packagingId: tea.packagings[0].id, price: 6 });
  await admin.post('/accounting/shareholders/default-owner');
  await admin.post('/consignment/lots', {
    supplierId: sami.id,
    commissionType: 'PERCENTAGE',
    commissionValue: 50,
    items: [{ productId: tea.id, quantityReceived: 6 }],
  });
  // The ten of the shop at 2, and then two of Sami's.
  const taken = { shareholderId: 1, currencyRate: 140 };
  const items = [{ productId: tea.id, quantityChange: -12 }];
  const list = () => admin.get('/stock-adjustments/owner-withdrawals');
  const putBack = async () => {
    // Has to follow a taking directly, while the newest row is still one that took goods. Its id
    // is enough to bring back the rest of the same document.
    const [{ id }] = await list();
    await admin.post(`/stock-adjustments/${id}/undo-owner-withdrawal`);
  };
  // Jam has no cost: the shop has none of its own.
  const jam = await admin.post('/products', aProduct({ name: 'مربى', costPrice: 0 }));
  await admin.post('/consignment/lots', {
    supplierId: sami.id,
    commissionType: 'PERCENTAGE',
    commissionValue: 50,
    items: [{ productId: jam.id, quantityReceived: 1 }],
  });
  const one = [{ productId: jam.id, quantityChange: -1 }];
  await admin.post('/stock-adjustments/owner-withdrawal', { ...taken, items: one });
  expect(await stockOf(jam.id)).toBe(0);

  await admin.post('/stock-adjustments/owner-withdrawal', { ...taken, items });
  await putBack();
  expect([await stockOf(tea.id), books().account('3150')]).toEqual([16, 0]);

  await admin.post('/stock-adjustments/owner-withdrawal', { ...taken, items });
  await admin.post('/consignment/lots/1/settlement/finalize', { expenses: [] });
  // Half the price of 6 goes to the supplier, so his two cost 3 each.
  expect(books().account('3150')).toBe(10 * 2 + 2 * 3);
  expect(books().account('5100')).toBe(0);
  expect((await list())[0]).toMatchObject({ quantityChange: -2, unitCostBase: 3 });
  await putBack();
  // Ten of the shop and two of the lot; the other four went out with the settlement. All twelve
  // are the shop's now, which makes the 26 below.
  expect([await stockOf(tea.id), books().account('3150')]).toEqual([12, 0]);
  expect(books().account('1300')).toBe(26);
});
