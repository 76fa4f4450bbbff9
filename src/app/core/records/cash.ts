import type { Purchase } from './purchases';
import type { Sale } from './sales';
import type { Revised } from './server';
import type { CurrencyCode, DateTime, Day, RecordStatus } from './values';

/** A cashier's turn at the drawer. Amounts are in the base currency. */
export interface Shift {
  id: number;
  status: 'OPEN' | 'CLOSED';
  username: string;
  openedAt: DateTime;
  closedAt: DateTime | null;
  startingCash: number;
  /** What the drawer should hold: as of now while open, fixed at closing. */
  expectedCash: number;
  /** Counted at closing. */
  actualCash: number | null;
  /** Counted less expected. */
  difference: number | null;
  /** At which the drawer was counted, where that was not in the base currency. */
  openingRate?: number | null;
  closingRate?: number | null;
  notes: string | null;
}

export interface ShiftDetail extends Shift {
  salesCount: number;
  purchasesCount: number;
  totalSalesAmount: number;
  totalPurchasesAmount: number;
  totalExpensesAmount: number;
  /** The two parts of the expenses: the business's, and what the owner took for private ends. */
  totalOperatingExpenses: number;
  totalPersonalWithdrawals: number;
  /** Whoever counts drawers need not know what was earned. */
  sales: Omit<Sale, 'totalCost' | 'totalProfit'>[];
  purchases: Purchase[];
  expenses: Expense[];
}

interface CountedCash {
  /** The currency the cash was counted in. */
  currencyMode: CurrencyCode;
  currencyRate: number;
  notes?: string | null;
}

export interface ShiftOpenRequest extends CountedCash {
  startingCash: number;
}

export interface ShiftCloseRequest extends CountedCash {
  actualCash: number;
  /** What the dialog said that should be there, in the base currency. */
  shown?: number | null;
}

export interface Expense extends Revised {
  id: number;
  /** A built-in key such as "Rent", or the name of a custom type. */
  category: string;
  /** In `currencyMode`. */
  amount: number;
  currencyMode: CurrencyCode;
  currencyRate: number;
  baseAmount: number;
  notes: string | null;
  expenseDate: DateTime;
  status: RecordStatus;
  username: string;
  /** An extra cost of that purchase: it is changed there. */
  purchaseId: number | null;
  /** A payment to that worker. */
  workerId: number | null;
}

export interface ExpenseRequest {
  category: string;
  /** At least 0.01, in `currencyMode`. */
  amount: number;
  currencyMode: CurrencyCode;
  currencyRate: number;
  notes?: string | null;
  /** Left out: now; on an edit the date stays. */
  expenseDate?: DateTime | null;
}

export interface ExpenseSummary {
  totalBaseAmount: number;
  currencyTotals: ExpenseCurrencyTotal[];
  breakdown: ExpenseCategorySummary[];
}

export interface ExpenseCurrencyTotal {
  currency: CurrencyCode;
  /** As entered in `currency`. */
  totalAmount: number;
}

export interface ExpenseCategorySummary {
  category: string;
  count: number;
  currencyTotals: ExpenseCurrencyTotal[];
  totalBaseAmount: number;
}

/** An expense type that the shop added itself. */
export interface ExpenseCategory extends Revised {
  id: number;
  name: string;
  /** One emoji. */
  icon: string | null;
}

export interface ExpenseCategoryRequest {
  name: string;
  icon?: string | null;
}

/** Cash taken out of the drawer in one currency and put in in the other. */
export interface CurrencyExchangeRequest {
  fromCurrency: CurrencyCode;
  fromAmount: number;
  /** Pounds per dollar, on the side that is not the base currency; neither: the shared rate. */
  fromRate?: number | null;
  toCurrency: CurrencyCode;
  toAmount: number;
  toRate?: number | null;
  note?: string | null;
}

export interface CurrencyExchange {
  id: number;
  effectiveDate: Day;
  createdAt: DateTime;
  fromCurrency: CurrencyCode;
  fromAmount: number;
  fromRate: number | null;
  toCurrency: CurrencyCode;
  toAmount: number;
  toRate: number | null;
  note: string | null;
  /** Above 0 a gain, in the base currency. */
  realizedGainLoss: number;
}

/** A day's cash in one currency. All but `net` and `purchases` are sizes without sign. */
export interface CashDrawerRow {
  currencyMode: CurrencyCode;
  /** Cash for sales, and handed back on returns. */
  collected: number;
  refunded: number;
  /** On accounts: from clients, to suppliers. */
  paymentsIn: number;
  paymentsOut: number;
  deposits: number;
  withdrawals: number;
  exchangeIn: number;
  exchangeOut: number;
  /** Credit paid out to clients, and got back from suppliers. */
  clientCashRefunds: number;
  supplierCashRefunds: number;
  /** Expenses and assets bought. */
  cashOut: number;
  /** The assets among them. */
  assetsBought?: number;
  /** Paid less got back; below 0 on a day with returns only. */
  purchases: number;
  net: number;
  salesCount: number;
}

/** A balance settled in cash. */
export interface CashRefund {
  effectiveDate: Day;
  /** "CLIENT": the shop paid; "SUPPLIER": the shop was paid. */
  party: 'CLIENT' | 'SUPPLIER';
  partyName: string | null;
  /** Without sign, in `currencyMode`. */
  displayAmount: number;
  currencyMode: CurrencyCode;
  note: string | null;
}
