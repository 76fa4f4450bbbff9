import type { Revised } from './server';
import type { CurrencyCode, DateTime, Day, RecordStatus } from './values';

/** An owner of the business. */
export interface Shareholder extends Revised {
  id: number;
  name: string;
  /** 0 to 100. */
  ownershipPercentage: number;
  /** Inactive partners stay for the history. */
  active: boolean;
  /** Contributions and profit less withdrawals, in the base currency; null for users who may not see it. */
  capitalBalance: number | null;
  /** The same in one currency, while all movements were in it. */
  nativeCapitalBalanceAmount: number | null;
  nativeCapitalBalanceCurrency: CurrencyCode | null;
  capitalBalanceMixed: boolean;
}

export interface ShareholderRosterRow {
  /** Null: a new partner. */
  id: number | null;
  name: string;
  ownershipPercentage: number;
  active: boolean;
}

/** Cash that an owner puts in or takes out. */
export interface ShareholderTransaction extends Revised {
  id: number;
  shareholderId: number;
  shareholderName: string;
  type: 'CONTRIBUTION' | 'WITHDRAWAL';
  status: RecordStatus;
  /** In `currencyMode`. */
  totalAmount: number;
  baseAmount: number;
  currencyMode: CurrencyCode;
  currencyRate: number;
  notes: string | null;
  transactionDate: DateTime;
  createdAt: DateTime;
  cancelReason: string | null;
  cancelledAt: DateTime | null;
}

export interface ShareholderTransactionRequest {
  /** At least 0.01, in `currencyMode`. */
  amount: number;
  currencyMode: CurrencyCode;
  currencyRate: number;
  notes?: string | null;
  /** Only when back-dated. */
  transactionDate?: Day | null;
}
export type OwnerWithdrawalRequest = ShareholderTransactionRequest;
export type CapitalContributionRequest = ShareholderTransactionRequest;

export interface ShareholderTransactionEdit extends ShareholderTransactionRequest {
  /** The partner it belongs to from now on. */
  shareholderId: number;
}

/** A partner's capital account in the base currency. */
export interface ShareholderStatement {
  openingBalance: number;
  totalDebits: number;
  totalCredits: number;
  closingBalance: number;
  /** Oldest first. */
  transactions: ShareholderStatementRow[];
}

/** A credit raises the capital; a withdrawal with a credit was put back. */
export interface ShareholderStatementRow {
  date: DateTime;
  type:
    | 'SHAREHOLDER_CONTRIBUTION'
    | 'SHAREHOLDER_WITHDRAWAL'
    | 'SHAREHOLDER_RETAINED_EARNINGS_ALLOCATION'
    | 'SHAREHOLDER_PROFIT_SHARE'
    | 'SHAREHOLDER_LOSS_SHARE';
  referenceLabel: string;
  description: string;
  debit: number;
  credit: number;
  runningBalance: number;
}

export interface OwnershipPeriod {
  ownershipPercentage: number;
  validFrom: Day;
  /** Null: in force. */
  validTo: Day | null;
}
export type OwnershipHistoryEntry = OwnershipPeriod;

/** What the owners may still take, in the base currency: the profit of all time less what they took. */
export interface WithdrawableBreakdown {
  netProfit: number;
  shareholderWithdrawals: number;
  /** Personal expenses. */
  legacyPersonalWithdrawals: number;
  /** At cost. */
  goodsWithdrawals: number;
  /** May be negative. */
  available: number;
}
export type AvailableToWithdrawBreakdown = WithdrawableBreakdown;

/** Gives a partner a part of the earnings that belong to nobody yet. */
export interface RetainedEarningsAllocationRequest {
  amount: number;
  /** The base currency, at rate 1. */
  currencyMode: CurrencyCode;
  currencyRate: number;
  notes?: string | null;
}

export interface ShareholderDashboardSummary {
  partners: {
    shareholderId: number;
    shareholderName: string;
    ownershipPercentage: number;
    capitalAccountBalance: number;
    active: boolean;
  }[];
}

/** The partners' capital over some days, in the base currency. */
export interface EquityStatement {
  rows: EquityStatementRow[];
  total: EquityAmounts;
}

export interface EquityAmounts {
  openingBalance: number;
  contributions: number;
  profitShare: number;
  retainedEarningsAllocation: number;
  withdrawals: number;
  closingBalance: number;
}

export interface EquityStatementRow extends EquityAmounts {
  shareholderName: string;
}
