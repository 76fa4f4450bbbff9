import type { Revised } from './server';
import type { CurrencyCode, DateTime, Day, RecordStatus } from './values';

/** What is owed in one of the currencies. */
export interface CurrencyPart {
  amount: number;
  currencyMode: CurrencyCode;
}

/**
 * What clients and suppliers have in common. Above 0, `balance` is owed: by the client to the shop,
 * by the shop to the supplier. Below 0 it is a credit.
 */
export interface Account extends Revised {
  id: number;
  name: string;
  phoneNumber: string | null;
  address: string | null;
  /** The currency in which amounts are entered and shown for this account. */
  preferredCurrency: CurrencyCode | null;
  /** In the base currency. */
  balance: number;
  /** The balance split by the currency of its entries. */
  balanceByCurrency: CurrencyPart[];
  /** The same balance in one currency, while all of it arose there. */
  nativeBalanceAmount: number | null;
  nativeBalanceCurrency: CurrencyCode | null;
  /** The balance arose in both currencies: only the base amount holds. */
  balanceMixed: boolean;
  /** Open invoices. */
  unpaidCount: number;
  createdAt: DateTime;
}

export interface Client extends Account {
  preferredPriceListId: number | null;
  preferredPriceListNameEn: string | null;
  preferredPriceListNameAr: string | null;
}

export interface Supplier extends Account {
  notes: string | null;
}

interface AccountRequest {
  name: string;
  phoneNumber?: string | null;
  address?: string | null;
  preferredCurrency?: CurrencyCode | null;
  /** The three opening fields count on creating only. */
  openingBalance?: number | null;
  openingBalanceCurrency?: CurrencyCode | null;
  openingBalanceRate?: number | null;
}

export interface ClientRequest extends AccountRequest {
  /** Comes back as `preferredPriceListId`. Left out, an edit keeps it; null clears it. */
  priceListId?: number | null;
}

export interface SupplierRequest extends AccountRequest {
  notes?: string | null;
}

/** What all clients owe the shop, or the shop all suppliers. */
export interface AccountBalanceTotals {
  /** Sum of the balances above 0. */
  totalDebt: number;
  /** Size of the sum of those below 0. */
  totalCredit: number;
  net: number;
  /** Of the three amounts; none is the base currency. */
  currency?: CurrencyCode | null;
}
export type BalanceTotals = AccountBalanceTotals;

export interface AccountImportResult {
  created: number;
  skipped: number;
  errors: number;
  errorMessages: string[];
}

/** Raises or lowers: "DEBIT" raises a client's debt, "CREDIT" what the shop owes a supplier. */
export type AdjustmentDirection = 'DEBIT' | 'CREDIT';

export type AdjustmentEntryType =
  'OPENING_BALANCE' | 'CREDIT_MEMO' | 'DEBIT_MEMO' | 'CORRECTION' | 'FX_DIFFERENCE';

/** The last two are written by the server alone. */
export type AdjustmentType = AdjustmentEntryType | 'SALE_CANCEL_CREDIT' | 'OVERPAYMENT_CREDIT';

export type BalanceAdjustmentRequest = AmountAdjustmentRequest | InvoiceAdjustmentRequest;

/** Changes a balance by an amount. */
export interface AmountAdjustmentRequest {
  /** Above 0, in `currencyMode`. */
  amount: number;
  direction: AdjustmentDirection;
  type: AdjustmentEntryType;
  currencyMode: CurrencyCode;
  currencyRate: number;
  note?: string | null;
  /** Left out: today. */
  effectiveDate?: Day | null;
  /** Hands the amount over in cash as well. */
  cashRefund?: boolean | null;
  /** The balance on the screen, in the base currency, where the amount was worked out from it. */
  shown?: number | null;
}

/** Clears what is open on one invoice; the server knows the amount. Without a type it is written off. */
export interface InvoiceAdjustmentRequest {
  saleId?: number | null;
  purchaseId?: number | null;
  type?: 'FX_DIFFERENCE' | null;
  note?: string | null;
  effectiveDate?: Day | null;
}

/** An entry on an account that is neither invoice nor payment. */
export interface BalanceAdjustment {
  id: number;
  type: AdjustmentType;
  direction: AdjustmentDirection;
  /** Size in the base currency. */
  amount: number;
  /** As entered, in `currencyMode`. */
  displayAmount: number | null;
  currencyMode: CurrencyCode | null;
  effectiveDate: Day;
  note: string | null;
  /** The account's balance afterwards, in the reply to a new entry. */
  balanceAfter?: number | null;
}

/** "IN" from a client, "OUT" to a supplier. */
export type PaymentType = 'IN' | 'OUT';

/** Money on an account. Without an invoice the server spreads it over the open ones, oldest first. */
export interface PaymentRequest {
  /** Above 0, in `currencyMode`. */
  totalAmount: number;
  currencyMode: CurrencyCode;
  currencyRate: number;
  type: PaymentType;
  notes?: string | null;
  shiftId?: number | null;
  /** Only when back-dated. */
  paymentDate?: DateTime | null;
  /** Exactly one of the two. */
  clientId?: number | null;
  supplierId?: number | null;
  /** The invoice it pays; neither: on account. */
  saleId?: number | null;
  purchaseId?: number | null;
}

export interface Payment {
  id: number;
  receiptNumber: string;
  /** Shared by the records of one receipt that paid several invoices. */
  paymentGroupId: string | null;
  type: PaymentType;
  status: RecordStatus;
  /** In `currencyMode`. */
  totalAmount: number;
  currencyMode: CurrencyCode;
  currencyRate: number;
  baseAmount: number;
  paymentDate: DateTime;
  notes: string | null;
  cancelReason: string | null;
  clientId: number | null;
  clientName: string | null;
  supplierId: number | null;
  supplierName: string | null;
  saleId: number | null;
  purchaseId: number | null;
  username: string;
  /** The account's base balance afterwards, in the replies to recording and cancelling. */
  balanceAfter?: number | null;
}

export interface PaymentFilter {
  from?: Day | null;
  to?: Day | null;
  clientId?: number | null;
  supplierId?: number | null;
  type?: PaymentType | null;
  status?: RecordStatus | null;
  category?: string | null;
  /** Looked for in receipt numbers and notes. */
  search?: string | null;
  page: number;
  size: number;
}
export type PaymentSearchFilters = PaymentFilter;

/** Sums of all payments that match a search, in the base currency. */
export interface PaymentSummary {
  totalIn: number;
  totalOut: number;
}
export type PaymentSearchSummary = PaymentSummary;

/** An account over a range of days, with its position today. Amounts are in `header.currency` unless said. */
export interface DetailedStatement {
  header: StatementHeader;
  position: StatementPosition;
  summary: StatementSummary;
  /** Oldest first. */
  movements: StatementMovement[];
  /** Open today, whatever the range. */
  openInvoices: StatementOpenInvoice[];
  /** One row for each receipt. */
  payments: StatementPayment[];
}

export interface StatementHeader {
  accountName: string;
  accountType: 'CLIENT' | 'SUPPLIER';
  startDate: Day;
  endDate: Day;
  currency: CurrencyCode;
  openingBalance: number;
  closingBalance: number;
  /** In the base currency; its sign says who owes whom. */
  baseClosingBalance: number;
  /** What today's balance is owed in, where that is not the statement's currency alone. */
  closingByCurrency?: CurrencyPart[];
  /** The account has entries in both currencies. */
  multiCurrency: boolean;
  /** All entries are in one currency, and the statement is in it at the documents' own rates. */
  nativeDenominated: boolean;
  /** The ledger's balance and how far it is off, in the base currency; null when there is nothing to report. */
  ledgerBalance: number | null;
  ledgerDifference: number | null;
}

/** How today's balance is made up, whatever the range. */
export interface StatementPosition {
  asOfDate: Day;
  balance: number;
  openInvoicesRemaining: number;
  /** Lower the balance. */
  unlinkedPayments: number;
  unlinkedAdjustments: number;
  /** Lower the balance. */
  unsettledReturns: number;
  cancelledPairsNet: number;
  /** The parts add up to the balance. */
  identityHolds: boolean;
}

export interface StatementSummary {
  priorBalance: number;
  periodCharges: number;
  periodReturns: number;
  periodPayments: number;
  /** Signed. */
  periodAdjustments: number;
  closingBalance: number;
  avgDaysToPay: number | null;
}

export type StatementMovementKind =
  'SALE' | 'COUNTER_CASH' | 'CANCELLED_PAIR' | 'RETURN' | 'REFUND' | 'PAYMENT' | 'ADJUSTMENT';

/** `debit` raises the balance, on suppliers' accounts too. */
export interface StatementMovement {
  dateTime: DateTime;
  kind: StatementMovementKind;
  /** Dictionary key of the kind. */
  labelKey: string;
  documentId: number | null;
  debit: number;
  credit: number;
  runningBalance: number;
  currencyMode: CurrencyCode;
  /** In `currencyMode`. */
  originalAmount: number | null;
  /** "SALE #12"; none: on account. */
  settledDocumentLabel: string | null;
  receiptNumber: string | null;
  description: string | null;
  /** The invoices that a receipt was spread over. */
  pieces: StatementPaymentPiece[] | null;
  itemsPreview: StatementItemPreview[] | null;
  /** Lines of the whole document. */
  itemCount: number | null;
}

export interface StatementPaymentPiece {
  /** None: kept on account. */
  label: string | null;
  amount: number;
  /** In the movement's own currency. */
  originalAmount: number | null;
  receiptNumber: string | null;
}

export interface StatementItemPreview {
  name: string;
  quantity: number | null;
  unitPrice: number | null;
  lineTotal: number | null;
}

export interface StatementOpenInvoice {
  label: string;
  dateTime: DateTime;
  itemCount: number | null;
  total: number;
  paid: number;
  returned: number;
  remaining: number;
  status: 'PARTIAL' | 'UNPAID';
  ageDays: number;
}

export interface StatementPayment {
  dateTime: DateTime;
  currencyMode: CurrencyCode;
  total: number;
  /** In `currencyMode`. */
  nativeTotal: number | null;
  settledDocumentLabels: string[] | null;
  /** Taken on an invoice that was cancelled later: no part of the balance. */
  balanceNeutral: boolean;
  receiptNumber: string | null;
}
