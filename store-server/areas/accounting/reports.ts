/*
 * Answers the report requests: a summary of a period, the products behind one category, and the
 * summary as a PDF. A request becomes a checked period, SalesFigures is fed its sales month by
 * month, and the result is joined with profit, expenses, cash and balances. Amounts stay in the
 * base currency while they are added up and are converted when the answer is put together. The
 * product list also takes in costs that became known after the sale, so that its profits agree
 * with the gross profit of the summary.
 */
import { setImmediate } from 'node:timers/promises';

import { isPersonalExpenseCategory } from '../../../src/app/core/data/expense-categories.ts';
import type {
  CategoryProductStat,
  CategoryRevenue,
  ReportSummary,
} from '../../../src/app/core/records/reports';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import {
  addDays,
  baseCurrency,
  convert,
  currencies,
  exact,
  fromBase,
  round,
  sharedRate,
  sum,
  type Denomination,
} from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { route, type Query, type Right } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { days } from '../../table.ts';
import { balanceTotals } from '../accounts/accounts.ts';
import { spentOn } from '../cash/expenses.ts';
import { ingredientsOf, isMadeAtSale } from '../catalogue/data.ts';
import { soldUncounted } from '../sales/data.ts';
import { chargedAnew } from '../stock/movements.ts';
import { sellingValue, stockValue } from '../stock/alerts.ts';
import { assetsBookValue } from './fixed-assets.ts';
import { profitOf } from './profit.ts';
import { SalesFigures, type SoldProduct } from './sales-figures.ts';
import { traded } from './trade.ts';

/**
 * Both days belong to the period. They are written as YYYY-MM-DD, so comparing them as text puts
 * them in calendar order.
 */
interface Period {
  from: string;
  to: string;
}

function periodOf(query: Query): Period {
  const [from, to] = [query.requiredDay('startDate'), query.requiredDay('endDate')];
  // A period of a single day passes, as equal days are not refused.
  if (to < from)
    throw badRequest({ en: 'The period ends before it begins.', ar: 'تنتهي الفترة قبل بدايتها.' });
  return { from, to };
}

/** Month by month: the tills are served in between, however much an old shop has sold. */
async function salesFiguresOf(shop: Shop, { from, to }: Period): Promise<SalesFigures> {
  const { data } = shop;
  const figures = new SalesFigures(data);
  const tomorrow = addDays(today(shop), 1);
  // Nothing is dated any later.
  const end = to < tomorrow ? to : tomorrow;
  // From 2026-01-15 to 2026-03-10 the rounds cover 15 to 31 January, all of February, and 1 to 10
  // March. The windows must not overlap, or a sale would be added twice. A period that starts
  // after tomorrow runs no round and leaves the figures at zero.
  for (let first = from; first <= end;) {
    // The 28th and four days more always lie in the next month.
    const next = `${addDays(`${first.slice(0, 8)}28`, 4).slice(0, 8)}01`;
    const last = addDays(next, -1);
    figures.add(data.sales.where({ date: days(first, last < end ? last : end) }));
    first = next;
    // Gives the event loop a turn, so waiting requests are handled before the next month is added
    // up.
    await setImmediate();
  }
  return figures;
}

/** How the business did over some days, in a currency at the rate of the day. */
async function reportSummary(
  shop: Shop,
  { from, to }: Period,
  display: Denomination,
): Promise<ReportSummary> {
  const { data } = shop;
  // The one wait in this function comes first. What follows runs without a pause, so profit, cash,
  // balances and stock are read from the same state of the data.
  const sales = await salesFiguresOf(shop, { from, to });
  const date = days(from, to);
  // Sums and quotients are formed in base before they pass through here, so a conversion is not
  // applied twice.
  const shown = (amount: number) => fromBase(data, amount, display);
  const bought = traded(data.purchases, data.purchases.where({ date }));
  const profit = profitOf(data, date);
  const spent = spentOn(data, date);
  // Personal spending is a part of totalExpenses and is also shown by itself; it is picked out by
  // the name of its category.
  const personal = spent.breakdown.filter(({ category }) => isPersonalExpenseCategory(category));
  // Sorted by revenue, largest first, which is why the first ten can serve as topProducts below.
  const products = sales.soldProducts();
  const grossProfit = exact(profit.revenue - profit.cost);
  const deposits = data.cash.total('baseAmount', { date, kind: ['OWNER_IN', 'ASSET_IN'] });
  // Balances take no period: they tell how the accounts stand, whatever days were asked for. They
  // go into the answer without conversion.
  const [clients, suppliers] = [balanceTotals(data, 'client'), balanceTotals(data, 'supplier')];
  // Without revenue the margin is 0, and without sales the average is 0, so nothing is divided by
  // zero. With 14.7 from 2 sales the average is 7.35, and a gross profit of 6.7 gives a margin of
  // 45.58. Months are listed when the period touches more than one, as a single month would repeat
  // totalRevenue.
  return {
    totalRevenue: shown(profit.revenue),
    totalCost: shown(profit.cost),
    grossProfit: shown(grossProfit),
    profitMargin: profit.revenue ? round((100 * grossProfit) / profit.revenue, 2) : 0,
    operatingExpenses: shown(profit.operatingExpenses),
    totalWastageCost: shown(profit.wastage),
    totalInventoryGain: shown(profit.gain),
    fxGainLoss: shown(profit.exchangeResult),
    netProfit: shown(profit.netProfit),
    totalExpenses: shown(spent.totalBaseAmount),
    personalWithdrawals: shown(sum(personal, ({ totalBaseAmount }) => totalBaseAmount)),
    salesCount: sales.salesCount,
    returnsCount: sales.returnsCount,
    cancelledCount: sales.cancelledCount,
    itemsSold: sales.itemsSold,
    averageOrderValue: sales.salesCount && shown(exact(profit.revenue / sales.salesCount)),
    totalPurchasesAmount: shown(bought.total),
    purchasesCount: bought.count,
    cashCollected: shown(data.cash.total('baseAmount', { date })),
    totalGeneralDeposits: shown(deposits),
    totalSettlementDiscounts: shown(exact(sales.settlementDiscounts)),
    fxRateDifference: shown(rateEffect(data, { from, to }, display.currencyRate)),
    vaultBalance: vaultOn(data, to, display),
    outstandingClientDebt: clients.totalDebt,
    outstandingSupplierDebt: suppliers.totalDebt,
    clientCreditBalances: clients.totalCredit,
    supplierAdvances: suppliers.totalCredit,
    inventoryCostValue: stockValue(data),
    inventorySellingValue: sellingValue(data),
    fixedAssetsNetBookValue: assetsBookValue(data),
    dailyRevenue: sales.revenueBy('YYYY-MM-DD').map(({ time, revenue, transactionCount }) => ({
      date: time,
      revenue: shown(revenue),
      transactionCount,
    })),
    monthlyRevenue:
      from.slice(0, 7) === to.slice(0, 7)
        ? []
        : sales.revenueBy('YYYY-MM').map(({ time, revenue, transactionCount }) => ({
            year: Number(time.slice(0, 4)),
            month: Number(time.slice(5)),
            revenue: shown(revenue),
            transactionCount,
          })),
    categoryBreakdown: revenueByCategory(products).map((category) => ({
      ...category,
      revenue: shown(category.revenue),
    })),
    topProducts: products.slice(0, 10).map(({ name, quantity, revenue }) => ({
      productName: name,
      quantitySold: quantity,
      revenue: shown(revenue),
    })),
    expensesBreakdown: spent.breakdown.map(({ category, totalBaseAmount, count }) => ({
      category,
      totalAmount: shown(totalBaseAmount),
      count,
    })),
  };
}

/** What the cash that moved in the other currency is worth at a rate beyond its worth on its own days. */
function rateEffect(data: StoreData, { from, to }: Period, rate: number): number {
  // The second currency is the one that is not the base; cash in the base currency has no rate
  // effect.
  const moved = { date: days(from, to), currency: currencies(data)[1] };
  const amount = data.cash.total('amount', moved);
  // Inside this function the name hides the imported today(). 450 pounds booked as 3 dollars are
  // worth 4.50 at a rate of 100, so the effect is 1.50.
  const today = convert(amount, moved.currency!, baseCurrency(data), rate);
  return exact(today - data.cash.total('baseAmount', moved));
}

/** The cash of both currencies at the end of a day. */
function vaultOn(data: StoreData, day: string, display: Denomination): number {
  const { currencyMode, currencyRate } = display;
  // The span has no beginning, since the vault holds what moved on any day up to this one. Each
  // currency is converted by itself: 4 dollars and 450 pounds at 100 are 8.50 dollars or 850
  // pounds.
  const cash = data.cash.totals('currency', 'amount', { date: days(null, day) });
  return sum(cash, ([currency, amount]: [CurrencyCode, number]) =>
    convert(amount, currency, currencyMode, currencyRate),
  );
}

function revenueByCategory(products: SoldProduct[]): CategoryRevenue[] {
  // Map.groupBy compares keys by identity, so products of one category must carry the same
  // category object. Null is a key too and becomes the uncategorized row.
  return [...Map.groupBy(products, ({ category }) => category)]
    .map(([category, sold]) => ({
      categoryId: category?.id ?? null,
      categoryName: category?.name ?? 'Uncategorized',
      revenue: sum(sold, ({ revenue }) => revenue),
      quantitySold: sum(sold, ({ quantity }) => quantity),
    }))
    .sort((a, b) => b.revenue - a.revenue);
}

/** What ingredients cost less or more than thought belongs to the products that were made of them at their sale. */
function chargedToRecipes(
  data: StoreData,
  isInDays: (date: string) => boolean,
): [productId: number, cost: number][] {
  const recipes = data.products.filter(isMadeAtSale);
  const used = recipes.flatMap((recipe) => ingredientsOf(data, recipe));
  // An ingredient may be in several recipes; the set names it once.
  const productId = [...new Set(used.map(({ ingredient }) => ingredient.id))];
  return data.saleCosts.copies({ productId }).flatMap(({ saleId, productId, value }) => {
    // A cost without its sale would throw here, so a recorded cost relies on its sale being kept.
    const { type, date, items } = data.sales.get(saleId)!;
    if (!isInDays(date)) return [];
    // Finds how much of the ingredient went into each line, from counted and uncounted goods
    // alike. Absolute quantities let sales and returns be shared out by the same sum.
    const takenBy = items.map((item) => {
      const uncounted = soldUncounted({ type, items: [item] });
      const taken = [...item.goods, ...uncounted].filter((each) => each.productId === productId);
      const quantity = sum(taken, (each) => Math.abs(each.quantity));
      return { productId: item.productId, quantity };
    });
    const all = sum(takenBy, ({ quantity }) => quantity);
    return takenBy.flatMap(({ productId: soldId, quantity }): [number, number][] => {
      // A value of -6 over lines that took 2 and 1 gives parts of -4 and -2. The ingredient's cost
      // falls by 6, and the products sold rise by 4 and 2, so the total is unchanged. An
      // ingredient sold as itself gets both entries and keeps its share. If nothing was taken, the
      // part is 0.
      const part = all && (value * quantity) / all;
      return [
        [productId, part],
        [soldId, -part],
      ];
    });
  });
}

/** The products behind one category of the summary. */
async function categoryProducts(shop: Shop, query: Query): Promise<CategoryProductStat[]> {
  const { data } = shop;
  const sales = await salesFiguresOf(shop, periodOf(query));
  const wanted = { ...chargedAnew, date: query.span('startDate', 'endDate') };
  // Value that leaves the stock is negative, while a cost is positive: -2 becomes a cost of 2.
  // This charges ingredients themselves; the next call moves their part on to what was made of
  // them.
  sales.addCosts(
    [...data.stock.totals('productId', 'value', wanted)].map(([id, value]) => [id, -value]),
  );
  const isInDays = query.days('startDate', 'endDate');
  sales.addCosts(chargedToRecipes(data, isInDays));
  // A lot counts on the day it was charged, not on the day its goods were sold. All costs must be
  // in before soldProducts() is called, because it returns rounded copies.
  for (const { charged } of data.lots)
    if (charged && isInDays(charged.date)) sales.addCosts(charged.costs);
  const display = query.display(data);
  // Null when the request names no category, which then matches the products that have none.
  const categoryId = query.num('categoryId');
  return sales
    .soldProducts()
    .filter(({ category }) => (category?.id ?? null) === categoryId)
    .map(({ name, quantity, revenue, cost }) => ({
      productName: name,
      quantitySold: quantity,
      revenue: fromBase(data, revenue, display),
      profit: fromBase(data, exact(revenue - cost), display),
    }));
}

async function reportFile(shop: Shop, query: Query) {
  const { data } = shop;
  const period = periodOf(query);
  const currencyMode = query.currency('currency') ?? baseCurrency(data);
  // With the base currency comes a rate of 1, which is none.
  const isBase = currencyMode === baseCurrency(data);
  // In base the shared rate is needed all the same, because the vault and the rate effect use it
  // to convert cash of the other currency. A rate that is absent or 0 falls back to 1.
  const currencyRate = (isBase ? sharedRate(data).rate : query.num('rate')) || 1;
  // The PDF writer is loaded on the first request for a file, so starting the server does not wait
  // for it.
  const { writeReport } = await import('./report-file.ts');
  const report = await reportSummary(shop, period, { currencyMode, currencyRate });
  return writeReport(report, {
    ...period,
    currency: currencyMode,
    language: query.choice('lang', ['en'], 'ar'),
    storeName: query.text('storeName'),
  });
}

const needs: Right[] = ['PAGE_REPORTS'];

/**
 * The summary reads its currency and rate through query.display, whereas the PDF reads them from
 * the parameters currency and rate.
 */
export const reportRoutes = [
  route('GET', '/reports/summary', { needs }, (shop, { query }) =>
    reportSummary(shop, periodOf(query), query.display(shop.data)),
  ),
  route('GET', '/reports/category-products', { needs }, (shop, { query }) =>
    categoryProducts(shop, query),
  ),
  route('GET', '/reports/export-pdf', { needs }, (shop, { query }) => reportFile(shop, query)),
];
