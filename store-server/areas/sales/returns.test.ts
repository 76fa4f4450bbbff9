/*
 * Checks returns and cancellations through the server's own requests, then looks at the sale, the
 * client's balance, the stock, the drawer and the ledger. The common thread is that money and
 * goods end where they began: once all is back, nothing is owed and the drawer holds nothing from
 * the sale. Several cases use amounts that do not divide evenly, to show that the last return
 * takes up what rounding left over.
 */
import { expect, it } from 'vitest';

import { openStore } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';
import { aSale, openShop } from '../../support/sales.ts';

/** Six packets for 30, less 3: 15 paid at once in pounds, 12 owed. */
async function openShopWithSale() {
  const shop = await openShop();
  const sale = await shop.admin.post(
    '/sales',
    aSale([{ ...shop.line, quantity: 6 }], 2100, {
      clientId: shop.layla.id,
      currencyMode: 'SYP',
      discountType: 'PERCENTAGE',
      discountValue: 10,
      saleDate: '2026-01-05T10:00:00',
    }),
  );
  const [item] = sale.items;
  // Builds the body of a return for the one line of this sale.
  const back = (quantity: number) => ({ items: [{ saleItemId: item.id, quantity }] });
  return { ...shop, sale, item, back, path: `/sales/${sale.id}` };
}

// With the discount a packet is worth 4.5. Two packets take 9 off the debt of 12 and leave 3. The
// third takes off those 3 and hands back 1.5, which is 210 pounds at 140.
it('takes goods back: off the debt first, then in cash, ending on the total', async () => {
  const { admin, books, back, item, layla, path, tea, ...shop } = await openShopWithSale();
  await admin.post(`${path}/return`, { ...back(2), reason: 'رطب' });
  expect(await shop.balanceOf(layla.id)).toBe(3);
  await admin.post(`${path}/return`, back(1));
  expect(await admin.get(path)).toMatchObject({
    returnIds: [2, 3],
    returnedAmount: 13.5,
    returnedDebtReduction: 12,
    paymentStatus: 'PAID',
    editable: false,
    editableBlockedReason: 'HAS_LINKED_RETURN',
  });
  // Returns are numbered along with sales, so the second return is document 3. Its 630 pounds are
  // 4.5 at the rate of the sale.
  expect(await admin.get(`/sales/3`)).toMatchObject({
    type: 'RETURN',
    originalSaleId: 1,
    originalSaleStatus: 'ACTIVE',
    totalAmount: 630,
    paidAmountDisplay: 210,
    paidAmount: 1.5,
    items: [{ quantity: 1 }],
  });
  expect(await admin.get(`${path}/returnable-items`)).toEqual([
    {
      saleItemId: item.id,
      productName: 'شاي أسود',
      packaging: null,
      originalQuantity: 6,
      alreadyReturned: 3,
      availableToReturn: 3,
      pricePerItem: 5,
    },
  ]);
  // Three packets are left, so 3.5 are refused, and the figures below show that the attempt booked
  // nothing.
  expect((await admin.send('POST', `${path}/return`, back(3.5))).status).toBe(409);
  // The debt is gone by now, so these 13.5 all leave the drawer: 1890 pounds, which with the
  // earlier 210 make the 2100 that were paid.
  await admin.post(`${path}/return`, back(3));
  expect(await admin.get(path)).toMatchObject({ returnedAmount: 27 });
  expect(await shop.stockOf(tea.id)).toBe(10);
  expect(await shop.balanceOf(layla.id)).toBe(0);
  expect(books().cash.SYP).toBe(0);
});

// One packet back lowers the debt from 12 to 7.5. The cancellation covers the other five, worth
// 22.5: 7.5 clears the debt and 15, or 2100 pounds, is handed back.
it('cancels what is left of a sale, on its own day if that was the mistake', async () => {
  const { admin, books, back, layla, path, tea, ...shop } = await openShopWithSale();
  await admin.post(`${path}/return`, back(1));
  await admin.post(`${path}/cancel`, { itemIds: [], backdateToOriginal: true });
  expect(await admin.get(path)).toMatchObject({ status: 'CANCELLED', returnIds: [2] });
  expect(await admin.get('/sales/3')).toMatchObject({
    originalSaleStatus: 'CANCELLED',
    saleDate: '2026-01-05T10:00:00',
    paidAmountDisplay: 2100,
    items: [{ quantity: 5 }],
  });
  expect(await shop.stockOf(tea.id)).toBe(10);
  expect(await shop.balanceOf(layla.id)).toBe(0);
  expect(books().cash.SYP).toBe(0);
  expect(books().account('5100')).toBe(0);

  const ids = async (query: string) =>
    (await admin.get(`/sales${query}`)).content.map(({ id }: { id: number }) => id);
  // Document 3, made by the cancellation, stays hidden unless the query asks for it. It then sorts
  // by the day of the sale, ahead of the return made today.
  expect(await ids('')).toEqual([2, 1]);
  expect(await ids('?includeCancelReversals=true&sortOrder=asc')).toEqual([1, 3, 2]);
  // Neither the cancelled sale nor the document that cancelled it can be cancelled again.
  for (const [sale, request] of [
    [1, { itemIds: [] }],
    [3, { itemIds: [] }],
  ] as const) {
    expect((await admin.send('POST', `/sales/${sale}/cancel`, request)).status).toBe(409);
  }
  expect((await admin.send('POST', `${path}/return`, back(1))).status).toBe(409);
});

// The number says how many single pieces go back before the rest is cancelled, if it is.
it.each([
  ['piece by piece', 3, false],
  ['in part, then cancelled', 1, true],
  ['cancelled', 0, true],
])('hands back every pound that was paid: %s', async (_, pieces, isCancelled) => {
  const { admin, books, line } = await openShop();
  // 300 pounds are no round number of dollars at this rate, and no third of them is one of cents.
  const { items } = await admin.post(
    '/sales',
    aSale([{ ...line, quantity: 3, unitPrice: 100 / 13333 }], 300, {
      currencyMode: 'SYP',
      currencyRate: 13333,
      amountToCharge: 300,
    }),
  );
  const back = { items: [{ saleItemId: items[0].id, quantity: 1 }] };
  for (let piece = 0; piece < pieces; piece++) await admin.post('/sales/1/return', back);
  if (isCancelled) await admin.post('/sales/1/cancel', { itemIds: [] });
  expect(books().cash.SYP).toBe(0);
});

// The sale comes to 10, with 4 paid and 6 owed. The first 3.33 leaves a debt of 2.67; the second
// clears that and takes 0.66 from the drawer; the last hands back the remaining 3.34.
it('splits what comes back between a debt and the drawer to the cent', async () => {
  const { admin, books, layla, line } = await openShop();
  const { items } = await admin.post(
    '/sales',
    aSale([{ ...line, quantity: 3, unitPrice: 10 / 3 }], 4, { clientId: layla.id }),
  );
  const back = { items: [{ saleItemId: items[0].id, quantity: 1 }] };
  const standing = async () => {
    await admin.post('/sales/1/return', back);
    return [(await admin.get(`/clients/${layla.id}`)).nativeBalanceAmount ?? 0, books().cash.USD];
  };
  // The calls are awaited from left to right, so the rows show the state after the first, second
  // and third return.
  expect([await standing(), await standing(), await standing()]).toEqual([
    [2.67, 4],
    [0, 3.34],
    [0, 0],
  ]);
});

it('neither hands back nor credits what had been written off', async () => {
  const { admin, books, back, layla, path, ...shop } = await openShopWithSale();
  await admin.post(`/clients/${layla.id}/adjustments`, { saleId: 1 });
  expect(await admin.get(path)).toMatchObject({ writtenOffAmount: 12, paymentStatus: 'PAID' });
  // Goods for 18 come back: nothing needs to be forgiven any more, and 6 were paid too much.
  await admin.post(`${path}/return`, back(4));
  // Of the 18, 12 undo the write-off and 6 are paid out: 2100 pounds less 840 leaves 1260.
  expect([books().cash.SYP, books().account('5400')]).toEqual([1260, 0]);
  await admin.post(`${path}/cancel`, { itemIds: [] });
  expect(books().cash.SYP).toBe(0);
  expect(books().account('5400')).toBe(0);
  expect(await shop.balanceOf(layla.id)).toBe(0);
});

// Each line is worth 19,062.5 pounds. The first return hands back 19,063 and the second 19,062, so
// the two make up the full 38,125.
it.each([
  ['SYP', 1],
  ['USD', 140],
])(
  'hands back no halves of a pound, with %s as base, and ends on the total',
  async (base, rate) => {
    const admin = await openStore();
    const setup = { baseCurrency: base, appName: 'دكان', phone: '', address: '' };
    await admin.post('/installation-setup/complete', setup);
    const { id: productId } = await admin.post('/products', aProduct({ trackStock: false }));
    // Unit prices are in the base currency, hence the division by the rate.
    const rice = { productId: productId as number, quantity: 1.25, unitPrice: 15_250 / rate };
    const pounds = { currencyMode: 'SYP', currencyRate: rate } as const;
    const { items } = await admin.post('/sales', aSale([rice, rice], 38_125, pounds));
    const paid = [];
    for (const { id } of items) {
      const back = { items: [{ saleItemId: id, quantity: 1.25 }] };
      await admin.post('/sales/1/return', back);
      paid.push(admin.store.books().cash.SYP);
    }
    expect(paid).toEqual([19_062, 0]);
    const { returnedAmount } = await admin.get('/sales/1');
    // returnedAmount is in the base currency, so it is compared in pounds and with a small
    // tolerance.
    expect(returnedAmount * rate).toBeCloseTo(38_125, 3);
  },
);
