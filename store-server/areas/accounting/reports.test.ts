/*
 * Sends requests to the report routes of a real store and compares the answers with figures worked
 * out by hand. The first case builds one month of known sales, a purchase and expenses; the second
 * lets a sample shop check its own breakdowns against its totals; the third corrects costs after
 * the goods were sold. Requests are awaited one by one, since later steps build on the ids, stock
 * and cash that earlier ones left.
 */
import { expect, it } from 'vitest';

import { openStore } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';
import { aPurchase, openShopWithSupplier } from '../../support/purchases.ts';
import { aSale } from '../../support/sales.ts';

const march = 'startDate=2026-03-01&endDate=2026-03-31';

it('tells how a month went, and the parts add up to the whole', async () => {
  const { admin, buy, layla, line, sami, tea } = await openShopWithSupplier();
  const drinks = await admin.post('/categories', { name: 'مشروبات' });
  // Tea gets a category and bread stays without one, so the breakdown has both a named group and
  // the null group to show.
  await admin.put(`/products/${tea.id}`, { ...tea, ...aProduct(), categoryId: drinks.id });
  const bread = await admin.post('/products', aProduct({ name: 'خبز', openingQuantity: 5 }));

  const sell = (items: (typeof line)[], paid: number, saleDate: string, change = {}) =>
    admin.post('/sales', aSale(items, paid, { saleDate, ...change }));
  const loaf = { ...line, productId: bread.id, unitPrice: 3 };
  // 13 less a discount of 10 percent, and 1.7 left owing.
  await sell([{ ...line, quantity: 2 }, loaf], 10, '2026-03-02T10:00:00', {
    clientId: layla.id,
    discountType: 'PERCENTAGE',
    discountValue: 10,
  });
  await sell([loaf], 450, '2026-03-02T11:00:00', { currencyMode: 'SYP', currencyRate: 150 });
  // The reversal is backdated to the day of the sale, so 5 and -5 cancel on 5 March and that day
  // has no row in dailyRevenue.
  const wrong = await sell([line], 5, '2026-03-05T10:00:00');
  await admin.post(`/sales/${wrong.id}/cancel`, { itemIds: [], backdateToOriginal: true });
  // A day before the period: it must stay out of the revenue for March, yet its 5 dollars are
  // still in the vault at the end of the month.
  await sell([line], 5, '2026-02-28T10:00:00');
  await buy({
    supplierId: sami.id,
    purchaseDate: '2026-03-06T10:00:00',
    items: [{ productId: tea.id, quantity: 4, costPerItem: 2 }],
  });
  const spend = (category: string, amount: number) =>
    admin.post('/expenses', {
      category,
      amount,
      currencyMode: 'USD',
      currencyRate: 1,
      expenseDate: '2026-03-07T10:00:00',
    });
  await spend('Rent', 2);
  // A personal withdrawal lowers the cash and raises totalExpenses to 3, but netProfit deducts the
  // rent alone: 6.7 - 2 = 4.7.
  await spend('Personal', 1);

  // Two teas at 5 less 10 percent make 9; the loaves make 2.7 and 3, so 5.7 and 14.7 in all. The
  // four pieces cost 2 apiece, which gives the cost of 8.
  const report = await admin.get(`/reports/summary?${march}&displayCurrency=USD&todaysRate=100`);
  // The cash of the month is 10 + 3 + 5 - 5 - 8 - 3 = 2. The vault holds 4 dollars, with those
  // from February, and 450 pounds worth 4.50 at today's 100, so 8.5.
  expect(report).toMatchObject({
    totalRevenue: 14.7,
    totalCost: 8,
    grossProfit: 6.7,
    profitMargin: 45.58,
    operatingExpenses: 2,
    netProfit: 4.7,
    totalExpenses: 3,
    personalWithdrawals: 1,
    salesCount: 2,
    returnsCount: 0,
    cancelledCount: 1,
    itemsSold: 4,
    averageOrderValue: 7.35,
    totalPurchasesAmount: 8,
    purchasesCount: 1,
    // 450 pounds were 3 dollars and would be 4.50 today.
    cashCollected: 2,
    fxRateDifference: 1.5,
    vaultBalance: 8.5,
    outstandingClientDebt: 1.7,
    monthlyRevenue: [],
    dailyRevenue: [{ date: '2026-03-02', revenue: 14.7, transactionCount: 2 }],
    categoryBreakdown: [
      { categoryId: drinks.id, categoryName: 'مشروبات', revenue: 9, quantitySold: 2 },
      { categoryId: null, categoryName: 'Uncategorized', revenue: 5.7, quantitySold: 2 },
    ],
    topProducts: [{ revenue: 9 }, { productName: 'خبز', quantitySold: 2, revenue: 5.7 }],
    expensesBreakdown: [
      { category: 'Rent', totalAmount: 2, count: 1 },
      { category: 'Personal', totalAmount: 1, count: 1 },
    ],
  });

  // Without a categoryId the products of no category are meant, here the bread: 5.7 at 100 is 570,
  // less a cost of 400 leaves 170. The clients' debt stays 1.7, as it is not converted.
  const inPounds = `${march}&displayCurrency=SYP&todaysRate=100`;
  expect(await admin.get(`/reports/category-products?${inPounds}`)).toEqual([
    { productName: 'خبز', quantitySold: 2, revenue: 570, profit: 170 },
  ]);
  expect(await admin.get(`/reports/summary?${inPounds}`)).toMatchObject({
    totalRevenue: 1470,
    vaultBalance: 850,
    outstandingClientDebt: 1.7,
  });
  // Several months fill monthlyRevenue. April sold nothing and has no row, and the cancelled sale
  // is missing from the count for March.
  const quarter = await admin.get('/reports/summary?startDate=2026-02-01&endDate=2026-04-30');
  expect(quarter.monthlyRevenue).toEqual([
    { year: 2026, month: 2, revenue: 5, transactionCount: 1 },
    { year: 2026, month: 3, revenue: 14.7, transactionCount: 2 },
  ]);
});

it('agrees with itself over the life of a shop, prints it, and refuses a period that runs backwards', async () => {
  const admin = await openStore({ start: 'sample' });
  const always = 'startDate=2000-01-01&endDate=2100-01-01';
  const report = await admin.get(`/reports/summary?${always}`);
  const total = (rows: { revenue: number }[]) => rows.reduce((sum, row) => sum + row.revenue, 0);
  for (const list of ['dailyRevenue', 'monthlyRevenue', 'categoryBreakdown']) {
    // Rows are rounded one by one, so their sum may differ a little from the total; three digits
    // allow less than 0.0005.
    expect(total(report[list]), list).toBeCloseTo(report.totalRevenue, 3);
  }
  for (const { categoryId, revenue } of report.categoryBreakdown) {
    // The null group is asked for by leaving the parameter out, not by sending the word null.
    const chosen = categoryId === null ? always : `${always}&categoryId=${categoryId}`;
    const products = await admin.get(`/reports/category-products?${chosen}`);
    expect(total(products), categoryId).toBeCloseTo(revenue, 3);
  }
  // The period ends far in the future, so the vault of the report covers the same cash as the safe
  // on the dashboard.
  const { totalSafeBalance } = await admin.get('/dashboard/stats');
  expect(report.vaultBalance).toBeCloseTo(totalSafeBalance, 3);

  const file = await admin.download(`/reports/export-pdf?${always}&lang=ar&currency=SYP&rate=140`);
  // Latin-1 turns each byte into one character, so the signature can be compared whatever binary
  // data follows it.
  expect(new TextDecoder('latin1').decode(file.slice(0, 5))).toBe('%PDF-');
  const backwards = '/reports/summary?startDate=2026-02-02&endDate=2026-02-01';
  expect(await admin.send('GET', backwards)).toMatchObject({ status: 400 });
});

it('names the profit of products whose cost was known only after the sale', async () => {
  const { admin, buy, line, sami, tea } = await openShopWithSupplier();
  const bill = (costPerItem: number, id?: number) =>
    aPurchase({ items: [{ id, productId: tea.id, quantity: 10, costPerItem }] });
  const { items } = await buy(bill(20));
  await admin.post('/sales', aSale([line], 5));
  // Sending the id of the line corrects the bought goods in place, from 20 to 2 apiece, after one
  // of them has been sold.
  await admin.put('/purchases/1', bill(2, items[0].id));
  const soap = await admin.post('/products', aProduct({ name: 'صابون' }));
  const lot = { supplierId: sami.id, commissionType: 'PERCENTAGE', commissionValue: 20 };
  const consigned = [{ productId: soap.id, quantityReceived: 1 }];
  await admin.post('/consignment/lots', { ...lot, items: consigned });
  await admin.post('/sales', aSale([{ ...line, productId: soap.id }], 5));
  // The soap was sold before this settlement. At 20 percent commission the shop keeps 1 of the 5,
  // and the other 4 become its cost here.
  await admin.post('/consignment/lots/1/settlement/finalize', { expenses: [] });
  const always = 'startDate=2000-01-01&endDate=2100-01-01';
  const [{ grossProfit }, products] = [
    await admin.get(`/reports/summary?${always}`),
    await admin.get(`/reports/category-products?${always}`),
  ];
  // Tea earns 5 - 2 = 3 and soap 5 - 4 = 1, which must add up to the gross profit of 4.
  expect([grossProfit, products]).toMatchObject([4, [{ profit: 3 }, { profit: 1 }]]);
});
