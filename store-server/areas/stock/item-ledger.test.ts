/*
 * Enters purchases and sales of one product out of order through the routes and checks that its
 * stock card puts them back in the order of their days. It also checks the refusals for an unknown
 * product and for missing days.
 */
import { expect, it } from 'vitest';

import { aSale, openShop } from '../../support/sales.ts';
import { aPurchase } from '../../support/purchases.ts';

it('tells how the stock of a product came about, day by day', async () => {
  const { admin, tea, line } = await openShop();
  const buy = (day: string, quantity: number) =>
    admin.post(
      '/purchases',
      aPurchase({
        purchaseDate: `${day}T09:00:00`,
        items: [{ productId: tea.id, quantity, costPerItem: 2 }],
      }),
    );
  const sell = (day: string, quantity: number) =>
    admin.post(
      '/sales',
      aSale([{ ...line, quantity }], 5 * quantity, { saleDate: `${day}T23:59:00` }),
    );
  // Entered late: the card is in the order of the days.
  await sell('2026-03-02', 4);
  await buy('2026-03-01', 6);
  await buy('2026-02-28', 5);
  await sell('2026-03-03', 1);
  const card = (productId: number) =>
    admin.send(
      'GET',
      `/reports/item-ledger?productId=${productId}&startDate=2026-03-01&endDate=2026-03-02`,
    );
  // The 5 of February at 2 make the opening 10. Then 5 + 6 - 4 is 7, worth 14. The sale of 3 March
  // lies past the range but still counts in currentStock, as does the stock the product was opened
  // with.
  expect((await card(tea.id)).body).toMatchObject({
    productName: tea.name,
    openingQuantity: 5,
    openingValue: 10,
    totalIn: 6,
    totalValueIn: 12,
    totalOut: 4,
    totalValueOut: 8,
    closingQuantity: 7,
    closingValue: 14,
    currentStock: 16,
    inByReason: { PURCHASE: 6 },
    outByReason: { SALE: 4 },
    movements: [
      { reason: 'PURCHASE', stockBefore: 5, stockAfter: 11, valueChange: 12, referenceId: 1 },
      { reason: 'SALE', quantityChange: -4, stockBefore: 11, stockAfter: 7, referenceId: 1 },
    ],
  });
  expect((await card(99)).status).toBe(404);
  // Without both days there is no range to add up, so the request is refused.
  expect((await admin.send('GET', `/reports/item-ledger?productId=${tea.id}`)).status).toBe(400);
});
