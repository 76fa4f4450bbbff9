import type { TextKey } from '../../../../core/i18n/dictionary';

/** What posts entries, in the order of the filter. Others, and the last one, go by their code. */
export const JOURNAL_REFERENCE_TYPES = [
  'SALE',
  'RETURN',
  'PURCHASE',
  'PAYMENT_IN',
  'PAYMENT_OUT',
  'EXPENSE',
  'STOCK_ADJUSTMENT',
  'STOCKTAKE',
  'SHIFT',
  'FX_REVALUATION',
  'PERIOD_CLOSE',
  'BAD_DEBT_WRITE_OFF',
  'BALANCE_ADJUSTMENT',
  'SUPPLIER_BALANCE_ADJUSTMENT',
  'COST_ADJUSTMENT',
  'CURRENCY_EXCHANGE',
] as const;

export type JournalReferenceType = (typeof JOURNAL_REFERENCE_TYPES)[number];

export const referenceTypeKeys: Readonly<Partial<Record<string, TextKey>>> = {
  SALE: 'accRefSale',
  RETURN: 'accRefReturn',
  PURCHASE: 'accRefPurchase',
  PAYMENT_IN: 'accRefPaymentIn',
  PAYMENT_OUT: 'accRefPaymentOut',
  EXPENSE: 'accRefExpense',
  STOCK_ADJUSTMENT: 'accRefStockAdjustment',
  STOCKTAKE: 'accRefStocktake',
  SHIFT: 'accRefShift',
  FX_REVALUATION: 'accRefFxRevaluation',
  PERIOD_CLOSE: 'accRefPeriodClose',
  BAD_DEBT_WRITE_OFF: 'accRefBadDebtWriteOff',
  BALANCE_ADJUSTMENT: 'accRefBalanceAdjustment',
  SUPPLIER_BALANCE_ADJUSTMENT: 'accRefSupplierBalanceAdjustment',
  COST_ADJUSTMENT: 'accRefCostAdjustment',
  // Not in the filter, but in the books.
  FIXED_ASSET: 'fixedAssetsTitle',
  SHAREHOLDER_CONTRIBUTION: 'shareholderContribution',
  SHAREHOLDER_WITHDRAWAL: 'shareholderWithdrawal',
  SHAREHOLDER_RETAINED_EARNINGS_ALLOCATION: 'retainedEarningsAllocation',
};

/** Entries of these open the document behind them. */
const DRILLABLE_REFERENCE_TYPES: ReadonlySet<string> = new Set([
  'SALE',
  'PURCHASE',
  'PAYMENT_IN',
  'PAYMENT_OUT',
  'EXPENSE',
]);

export const isDrillable = (code: string): boolean => DRILLABLE_REFERENCE_TYPES.has(code);
