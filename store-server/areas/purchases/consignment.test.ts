/*
 * Checks goods left by a supplier from arrival to settlement: which packets go first, what he is
 * owed for them and what is handed back. The shop has ten packets of tea of its own in each test,
 * so the figures show whose goods were used. Most expectations are amounts that can be worked out
 * by hand from the quantities and prices posted before them.
 */
import { expect, it } from 'vitest';

import type { CommissionType } from '../../../src/app/core/records/consignment';
import type { Sale } from '../../../src/app/core/records/sales';
import { aProduct } from '../../support/catalogue.ts';
import { openShopWithSupplier } from '../../support/purchases.ts';
import { aSale } from '../../support/sales.ts';

/** Sami left two boxes of six beside the ten packets of the shop. Seven packets sold for 31.5. */
async function openShopWithLot(commissionType: CommissionType, commissionValue: number) {
  const shop = await openShopWithSupplier();
  const { admin, sami, tea, line } = shop;
  await admin.post('/consignment/lots', {
    supplierId: sami.id,
    commissionType,
    commissionValue,
    items: [
      {
        productId: tea.id,
        packagingId: tea.packagings[1].id,
        quantityReceived: 2,
        referencePrice: 24,
      },
    ],
  });
  // Eight packets at 5 less 10 percent come to 36, or 4.5 each. One is returned, which leaves
  // seven sold for 31.5.
  const discount = { discountType: 'PERCENTAGE', discountValue: 10 } as const;
  const { items } = await admin.post('/sales', aSale([{ ...line, quantity: 8 }], 36, discount));
  await admin.post('/sales/1/return', { items: [{ saleItemId: items[0].id, quantity: 1 }] });
  return shop;
}

it('sells goods of a supplier first, credits him with what they brought and hands back the rest', async () => {
  const { admin, books, costOf, owedTo, sami, stockOf, tea } = await openShopWithLot(
    'PERCENTAGE',
    20,
  );
  // Ten and twelve packets less seven sold leave 15. The cost of 2 is that of the shop's own
  // goods, and no cost of sales is booked before the settlement.
  expect([await stockOf(tea.id), await costOf(tea.id), books().account('5100')]).toEqual([
    15, 2, 0,
  ]);
  // What is sold of them is owed to him, so it goes on being counted.
  const uncounted = aProduct({ trackStock: false });
  expect((await admin.send('PUT', `/products/${tea.id}`, uncounted)).status).toBe(409);
  const [lot] = await admin.get(`/consignment/lots?supplierId=${sami.id}`);
  expect(lot).toMatchObject({
    supplierName: 'سامي',
    status: 'OPEN',
    items: [{ quantityReceived: 2, referencePrice: 24, averageSoldPrice: 27 }],
  });
  // Five of his twelve packets are left, counted in boxes of six.
  expect(lot.items[0].quantityRemaining).toBeCloseTo(5 / 6, 5);

  // Nothing is owed to him yet, but it will be.
  expect((await admin.send('DELETE', `/suppliers/${sami.id}`)).status).toBe(409);

  const expenses = [{ expenseType: 'TRANSPORT', amount: 1.2 }];
  const settle = () =>
    admin.send('POST', `/consignment/lots/${lot.id}/settlement/finalize`, { expenses });
  // The second call is refused, so a lot cannot be settled and credited twice.
  expect([(await settle()).status, (await settle()).status]).toEqual([200, 409]);
  // Of 31.5, a commission of 6.3 and expenses of 1.2 are taken off, which leaves 24. His five
  // unsold packets go back, so the stock falls from 15 to the ten of the shop.
  expect([await owedTo(sami.id), await stockOf(tea.id), books().account('5100')]).toEqual([
    24, 10, 24,
  ]);
  const costs = ((await admin.get('/sales')).content as Sale[]).map((each) => each.totalCost);
  // The 24 owed is spread over the seven packets sold. The return comes first in the list with the
  // cost of one, then the sale with the cost of eight.
  expect(costs).toEqual([24 / 7, (8 * 24) / 7].map((cost) => expect.closeTo(cost, 4)));
  expect(await admin.get(`/consignment/lots/${lot.id}/settlement/preview`)).toMatchObject({
    status: 'FINALIZED',
    grossSalesAmount: 31.5,
    commissionAmount: 6.3,
    netPayableAmount: 24,
    expenses,
  });
  expect(await admin.get(`/consignment/lots/${lot.id}`)).toMatchObject({
    status: 'SETTLED',
    items: lot.items,
  });
  // The terms of a settled lot can no longer be changed.
  const change = { commissionType: 'PERCENTAGE', commissionValue: 10 };
  expect((await admin.send('PUT', `/consignment/lots/${lot.id}`, change)).status).toBe(409);
});

// The unit of the commission is the box he left: seven packets are 7/6 of a box, which at 6 a box
// gives 7. A fixed total does not depend on what was sold.
it.each([
  ['FIXED_PER_UNIT', 6, 7],
  ['FIXED_TOTAL', 5, 5],
] as const)('reckons a commission of the kind %s', async (type, value, commissionAmount) => {
  const { admin } = await openShopWithLot(type, 1);
  await admin.put('/consignment/lots/1', { commissionType: type, commissionValue: value });
  const preview = await admin.get('/consignment/lots/1/settlement/preview');
  expect(preview.commissionAmount).toBeCloseTo(commissionAmount, 4);
});

it('pays a supplier for no more than he left when a sale of his goods gets another line', async () => {
  const { admin, sami, tea, line } = await openShopWithSupplier();
  await admin.post('/consignment/lots', {
    supplierId: sami.id,
    commissionType: 'PERCENTAGE',
    commissionValue: 0,
    items: [{ productId: tea.id, quantityReceived: 12 }],
  });
  const ten = { ...line, quantity: 10 };
  const { id, items } = await admin.post('/sales', aSale([ten], 50));
  // The first line has no id and is therefore new; the second keeps the line already sold.
  // Together they need 15 packets.
  const edited = [
    { ...line, quantity: 5 },
    { ...ten, id: items[0].id },
  ];
  await admin.put(`/sales/${id}`, { ...aSale(edited, 75), settleRemainderAsDiscount: false });
  const preview = await admin.get('/consignment/lots/1/settlement/preview');
  // Only twelve of the fifteen were his, and twelve at 5 make 60.
  expect(preview.grossSalesAmount).toBe(60);
});

it('owes for goods that were used or taken, but not for damaged ones, and leaves nothing of the lot', async () => {
  const { admin, books, line, owedTo, sami, stockOf, tea } = await openShopWithSupplier();
  // A price of 6, unlike the 5 of the sale below, shows which of his packets are reckoned by the
  // price list instead of by a sale.
  await admin.put('/price-lists/1/packagings', { packagingId: tea.packagings[0].id, price: 6 });
  await admin.post('/accounting/shareholders/default-owner');
  const recipe = { ingredients: [{ ingredientProductId: tea.id, quantity: 1 }], recipeYield: 1 };
  const glass = await admin.post('/products', aProduct({ name: 'كأس شاي', ...recipe }));
  const tin = await admin.post(
    '/products',
    aProduct({ name: 'علبة', ...recipe, makeToStock: true }),
  );
  await admin.post('/consignment/lots', {
    supplierId: sami.id,
    commissionType: 'PERCENTAGE',
    commissionValue: 0,
    items: [{ productId: tea.id, quantityReceived: 10 }],
  });
  // One of Sami's is sold; then the ten of the shop go first, and one more of his each time.
  await admin.post('/sales', aSale([line], 5));
  const correct = (quantityChange: number) => {
    const change = { productId: tea.id, quantityChange, reason: 'DAMAGED', currencyRate: 140 };
    return admin.post('/stock-adjustments', change);
  };
  // This leaves one packet of the shop. The two glasses then take that one and one of Sami's.
  await correct(-9);
  await admin.post('/sales', aSale([{ ...line, productId: glass.id, quantity: 2 }], 10));
  await admin.post('/manufacturing', { productId: tin.id, quantityProduced: 1 });
  const items = [{ productId: tea.id, quantityChange: -1 }];
  const taken = { shareholderId: 1, currencyRate: 140, items };
  await admin.post('/stock-adjustments/owner-withdrawal', taken);
  await correct(-1);
  await admin.post('/stocktake-sessions', { currencyRate: 140 });
  // Five packets should be there, so counting four loses one more of his.
  const counted = { items: [{ productId: tea.id, actualQuantity: 4 }], currencyRate: 140 };
  await admin.post('/stocktake-sessions/1/submit', counted);

  // The sold packet counts at 5; those used for the glass and the tin and the one the owner took
  // count at 6. The damaged packet and the one missing from the count add nothing.
  expect(await admin.get('/consignment/lots/1/settlement/preview')).toMatchObject({
    grossSalesAmount: 5 + 3 * 6,
  });
  await admin.post('/consignment/lots/1/settlement/finalize', { expenses: [] });
  // Without commission or expenses he is owed the full 23. His last four packets go back, which
  // leaves no stock and no value in 1300.
  expect([await owedTo(sami.id), await stockOf(tea.id)]).toEqual([23, 0]);
  expect(books().account('1300')).toBe(0);
});
