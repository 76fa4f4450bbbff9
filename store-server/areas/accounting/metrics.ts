/*
 * Answers the dashboard's request for today's figures. Profit and trade are worked out for a span
 * of one day, while the debts and the stock alerts describe how things stand now. What the user
 * may do then decides the shape: stock counts go to whoever is signed in, revenue needs one of
 * several rights, and the remaining figures need the right to today's performance. A figure that
 * is withheld is sent as null, so the reply has the same keys for everyone.
 */
import type { BusinessMetrics } from '../../../src/app/core/records/dashboard';
import { fromBase } from '../../money.ts';
import { route, signedIn, type Query } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { days } from '../../table.ts';
import { balanceTotals } from '../accounts/accounts.ts';
import type { Side } from '../accounts/data.ts';
import { invoicesOf } from '../accounts/invoices.ts';
import { mayDo } from '../permissions.ts';
import { expiring, lowStock } from '../stock/alerts.ts';
import { profitOf } from './profit.ts';
import { tradeOf } from './trade.ts';

/**
 * Null tells a hidden figure from a true 0. Today's revenue is not listed because its right is
 * decided separately in metrics.
 */
const noFigures = {
  todayProfit: null,
  todayNetProfit: null,
  todayOperatingExpenses: null,
  todayWastageCost: null,
  todayInventoryGain: null,
  todayFxGainLoss: null,
  todayPurchases: null,
  todayCashCollected: null,
  todayCreditSales: null,
  todayPurchaseCredit: null,
  outstandingClientDebt: null,
  outstandingSupplierDebt: null,
  todayItemsSold: null,
  todayTransactions: null,
  todayPurchasesCount: null,
};

/** How today is going. The home page asks right after each sale. */
function metrics(shop: Shop, query: Query): { [Figure in keyof BusinessMetrics]: number | null } {
  const { data } = shop;
  const display = query.display(data);
  const shown = (amount: number) => fromBase(data, amount, display);
  const date = days(today(shop), today(shop));
  const profit = profitOf(data, date);
  const trade = tradeOf(data, date);
  // Counts what remains unpaid on today's invoices, not on older ones. Unlike the figures that
  // pass through shown, this sum goes out as it comes.
  const leftOpen = (side: Side) => invoicesOf(data, side).total('remainder', { date });
  // Each pair adds up to the list that opens from it.
  const low = lowStock(data, 10).length;
  // The longer list includes these products too, hence the subtraction below: with 3 in the first
  // list and 1 in this one, the reply says 2 low and 1 sold out.
  const soldOut = lowStock(data, 0).length;
  const batches = expiring(shop, 30);
  // Batches already expired are in the same list, so what is left after taking them off is
  // expiring soon.
  const expired = batches.filter(({ severity }) => severity === 'EXPIRED').length;
  const goods = {
    lowStockProductsCount: low - soldOut,
    outOfStockProductsCount: soldOut,
    expiredBatchesCount: expired,
    expiringSoonBatchesCount: batches.length - expired,
  };
  const isOpen = mayDo(shop.user, ['DASHBOARD_TODAY_PERFORMANCE']);
  // Revenue can be read without the other figures, by users of the order tables or of the quick
  // sale total.
  const mayReadRevenue =
    isOpen || mayDo(shop.user, ['PAGE_TABLE_ORDERS', 'QUICK_SALE_TODAY_TOTAL']);
  const todayRevenue = mayReadRevenue ? shown(profit.revenue) : null;
  if (!isOpen) return { ...noFigures, ...goods, todayRevenue };
  // Profit is revenue less cost alone; net profit also counts expenses, wastage, stock found and
  // exchange results, as profitOf adds them up.
  return {
    todayRevenue,
    todayProfit: shown(profit.revenue - profit.cost),
    todayNetProfit: shown(profit.netProfit),
    todayOperatingExpenses: shown(profit.operatingExpenses),
    todayWastageCost: shown(profit.wastage),
    todayInventoryGain: shown(profit.gain),
    todayFxGainLoss: shown(profit.exchangeResult),
    todayPurchases: shown(trade.purchasesAmount),
    todayCashCollected: shown(trade.cashCollected),
    todayCreditSales: leftOpen('client'),
    todayPurchaseCredit: leftOpen('supplier'),
    outstandingClientDebt: balanceTotals(data, 'client').totalDebt,
    outstandingSupplierDebt: balanceTotals(data, 'supplier').totalDebt,
    todayItemsSold: trade.itemsSold,
    todayTransactions: trade.salesCount,
    todayPurchasesCount: trade.purchasesCount,
    ...goods,
  };
}

export const metricsRoutes = [
  route('GET', '/dashboard/business-metrics', signedIn, (shop, { query }) => metrics(shop, query)),
];
