/*
 * Enters sales and products through the API and compares the whole reply of the dashboard with
 * figures worked out by hand. One sale out of three is left to count for today: 4 items at 5 make
 * 20, and at a rate of 150 that is 3000.
 */
import { expect, it } from 'vitest';

import { aProduct } from '../../support/catalogue.ts';
import { aSale, openShop } from '../../support/sales.ts';

it('tells how today is going, in the currency of the screen', async () => {
  const { admin, layla, line } = await openShop();
  const sell = (quantity: number, paid: number, change = {}) =>
    admin.post('/sales', aSale([{ ...line, quantity }], paid, change));
  // Dated on an earlier day, so it adds nothing to today's revenue, items or transactions.
  await sell(1, 5, { saleDate: '2026-01-01T10:00:00' });
  // Of the 20 due, 6 are paid: cash collected is 6 × 150 = 900, and 14 stay open as the client's
  // debt.
  await sell(4, 6, { clientId: layla.id });
  await sell(2, 10);
  // Sales are numbered as they are entered, so this takes back the one paid with 10.
  await admin.post('/sales/3/cancel', { itemIds: [] });
  const expiry = { openingQuantity: 3, openingStockExpiryDate: '2026-01-01' };
  await admin.post('/products', aProduct({ name: 'لبن', ...expiry }));
  await admin.post('/products', aProduct({ name: 'خبز' }));

  const inPounds = '?displayCurrency=SYP&todaysRate=150';
  expect(await admin.get(`/dashboard/business-metrics${inPounds}`)).toEqual({
    todayRevenue: 3000,
    todayProfit: 1800,
    todayNetProfit: 1800,
    todayOperatingExpenses: 0,
    todayWastageCost: 0,
    todayInventoryGain: 0,
    todayFxGainLoss: 0,
    todayPurchases: 0,
    todayCashCollected: 900,
    todayCreditSales: 14,
    todayPurchaseCredit: 0,
    outstandingClientDebt: 14,
    outstandingSupplierDebt: 0,
    todayItemsSold: 4,
    todayTransactions: 1,
    todayPurchasesCount: 0,
    lowStockProductsCount: 2,
    outOfStockProductsCount: 1,
    expiredBatchesCount: 1,
    expiringSoonBatchesCount: 0,
  });
  expect(await admin.get('/dashboard/business-metrics')).toMatchObject({ todayRevenue: 20 });
});
