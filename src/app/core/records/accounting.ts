import type { CurrencyCode, Day } from './values';

/** Reduces revenue when it is `CONTRA_REVENUE`. */
export type AccountType =
  'ASSET' | 'LIABILITY' | 'EQUITY' | 'REVENUE' | 'CONTRA_REVENUE' | 'EXPENSE';

/** An account of the shop's books in both languages. All amounts here are in the base currency. */
export interface AccountName {
  code: string;
  nameAr: string;
  nameEn: string;
}

export interface LedgerAccount extends AccountName {
  type: AccountType;
  /** Null for an account that only sums up others. */
  parentCode: string | null;
  /** Above 0 on the side where accounts of its type usually stand; exactly 0 without activity. */
  balance: number;
  /** Worked out, such as one partner's part of the capital: it has no entries of its own. */
  synthetic: boolean;
  system: boolean;
}

export interface ChartOfAccounts {
  asOf: Day;
  accounts: LedgerAccount[];
}

export interface TrialBalanceLine extends AccountName {
  accountType: AccountType;
  totalDebit: number;
  totalCredit: number;
  /** Debit less credit. */
  netBalance: number;
}

/** What moved on each account in some days. */
export interface TrialBalance {
  lines: TrialBalanceLine[];
  totalDebit: number;
  totalCredit: number;
  balanced: boolean;
}

export interface ProfitAndLossLine extends AccountName {
  /** A negative expense is a gain. */
  amount: number;
}

export interface ProfitAndLoss {
  grossRevenue: number;
  salesDiscounts: number;
  salesReturns: number;
  netRevenue: number;
  cogs: number;
  grossProfit: number;
  /** Null without revenue. */
  grossMarginPct: number | null;
  operatingExpenseLines: ProfitAndLossLine[];
  totalOperatingExpenses: number;
  operatingIncome: number;
  otherLines: ProfitAndLossLine[];
  totalOtherExpenses: number;
  netIncome: number;
}

export interface BalanceSheetLine extends AccountName {
  balance: number;
  /** Derived, not one account's posted balance. */
  computed: boolean;
}

export interface BalanceSheet {
  assets: BalanceSheetLine[];
  liabilities: BalanceSheetLine[];
  equity: BalanceSheetLine[];
  totalAssets: number;
  totalLiabilities: number;
  totalEquity: number;
  balanced: boolean;
}

export interface JournalLine {
  accountCode: string;
  accountNameAr: string;
  accountNameEn: string;
  debitAmount: number;
  creditAmount: number;
  description?: string | null;
  /** A text of the dictionary; wins over `description`. */
  descriptionKey?: string | null;
  descriptionParam?: string | null;
}

export interface JournalEntry {
  id: number;
  entryDate: Day;
  referenceType: string;
  /** Opens the sale, purchase, payment or expense. */
  referenceId: number | null;
  receiptNumber: string | null;
  /** Shared by the entries of one payment that settled several invoices. */
  paymentGroupId: string | null;
  status: 'POSTED' | 'REVERSED';
  description?: string | null;
  settledSaleId: number | null;
  settledPurchaseId: number | null;
  lines: JournalLine[];
}

/** One figure as the documents have it, and as the ledger has it. */
export interface ReconciliationItem {
  /** Texts of the dictionary. */
  check: string;
  operationalSource: string;
  operational: number;
  accounting: number;
  difference: number;
  ok: boolean;
}

export interface ReconciliationReport {
  items: ReconciliationItem[];
  allOk: boolean;
  checkedAt: string;
}

export interface DeletedClientBalance {
  clientId: number;
  clientName: string;
  outstandingBalance: number;
}

/** What clients owe who were deleted. */
export interface BadDebtPreview {
  gap: number;
  deletedClients: DeletedClientBalance[];
}

export interface BadDebtWriteOffResult {
  amountWrittenOff: number;
  journalEntryId: number;
}

export interface LastRevaluation {
  currency: CurrencyCode;
  /** As it was typed. */
  rate: number;
  asOf: Day;
  journalEntryId: number;
}

/** What open invoices in the other currency were worth (`ar…` clients', `ap…` suppliers'), and are now. */
export interface FxRevaluationResult {
  currency: CurrencyCode;
  newRate: number;
  asOf: Day;
  arCurrentBase: number;
  arNewBase: number;
  arAdjustment: number;
  apCurrentBase: number;
  apNewBase: number;
  apAdjustment: number;
  /** Below 0 is a loss. */
  netGainLoss: number;
  /** Null when nothing had to be booked. */
  journalEntryId: number | null;
}

export interface PeriodCloseLine {
  accountCode: string;
  accountName: string;
  balance: number;
  side: 'DEBIT' | 'CREDIT';
}

export interface PeriodClosePreview {
  fiscalYear: number;
  accountLines: PeriodCloseLine[];
  netIncome: number;
  shareholderShares?: { name: string; ownershipPercentage: number; shareAmount: number }[] | null;
}

export interface PeriodCloseResult {
  fiscalYear: number;
  closedAt: string;
  netIncomeTransferred: number;
}

/** Earnings of closed years that belong to no partner. */
export interface UnallocatedRetainedEarnings {
  amount: number;
}
