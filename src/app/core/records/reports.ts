import type { Day } from './values';

/**
 * How the business did over some days. Amounts are in the display currency asked for, those of
 * `ReportSummaryBalances` but the vault in base.
 */
export interface ReportSummary extends ReportSummaryBalances {
  /** After returns and all discounts. */
  totalRevenue: number;
  /** Of the goods sold. */
  totalCost: number;
  grossProfit: number;
  /** Gross profit in percent of the revenue. */
  profitMargin: number;
  /** Gross profit less operating expenses and stock losses, with stock gains and the exchange result. */
  netProfit: number;
  salesCount: number;
  returnsCount: number;
  cancelledCount: number;
  itemsSold: number;
  averageOrderValue: number;
  /** All expenses, the owner's private ones included. */
  totalExpenses: number;
  operatingExpenses: number;
  personalWithdrawals: number;
  /** Stock lost and found at cost, both above 0. */
  totalWastageCost: number | null;
  totalInventoryGain: number | null;
  totalPurchasesAmount: number;
  purchasesCount: number;
  /** All cash, in less out. */
  cashCollected: number | null;
  /** Money put into the drawer that is no revenue. */
  totalGeneralDeposits: number | null;
  /** Forgiven at the till; the revenue is already without it. */
  totalSettlementDiscounts: number | null;
  /** Above 0 a gain; the net profit is already with it. */
  fxGainLoss: number | null;
  /** What the cash that moved is worth today beyond its worth on its own days. */
  fxRateDifference: number | null;
  /** Days, products and categories without movement are left out. */
  dailyRevenue: DayRevenue[] | null;
  /** Only for a period that touches several months. */
  monthlyRevenue: MonthRevenue[] | null;
  /** Largest first, as are the next two. */
  categoryBreakdown: CategoryRevenue[] | null;
  topProducts: TopProduct[] | null;
  expensesBreakdown: ExpenseCategoryTotal[] | null;
}

/** What there is and what is owed: the vault at the end of the period, all else today. */
export interface ReportSummaryBalances {
  /** Cash of both currencies, in the display currency. */
  vaultBalance: number;
  outstandingClientDebt: number | null;
  outstandingSupplierDebt: number | null;
  /** Paid to suppliers ahead of the goods. */
  supplierAdvances: number | null;
  /** Owed back to clients who paid too much. */
  clientCreditBalances: number | null;
  inventoryCostValue: number | null;
  inventorySellingValue: number;
  /** Null where no fixed assets are kept. */
  fixedAssetsNetBookValue: number | null;
}

interface RevenuePoint {
  revenue: number;
  /** The sales behind it. */
  transactionCount: number;
}

export interface DayRevenue extends RevenuePoint {
  date: Day;
}

export interface MonthRevenue extends RevenuePoint {
  year: number;
  /** From 1 to 12. */
  month: number;
}

export interface CategoryRevenue {
  /** Null: the products without a category. */
  categoryId: number | null;
  categoryName: string;
  revenue: number;
  quantitySold: number;
}

export interface TopProduct {
  productName: string;
  quantitySold: number;
  revenue: number;
}

export interface ExpenseCategoryTotal {
  /** A built-in key such as "Rent", or the name of a custom type. */
  category: string;
  totalAmount: number;
  count: number;
}

/** What one product of a category brought in. */
export interface CategoryProductStat extends TopProduct {
  /** Above its cost; may be negative. */
  profit: number;
}
