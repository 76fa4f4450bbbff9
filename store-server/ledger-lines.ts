import type { CurrencyCode } from '../src/app/core/records/values';
import { bookable, sum } from './money.ts';

export interface LedgerLine {
  accountCode: string;
  debitAmount: number;
  creditAmount: number;
  /** A text of the dictionary, without its beginning "journal"; wins over `description`. */
  descriptionKey?: string;
  descriptionParam?: string;
  description?: string;
  clientId?: number;
  supplierId?: number;
  shareholderId?: number;
  /** On 1200 and 2100: the amount in one currency, signed like its effect on the balance. */
  currency?: CurrencyCode;
  native?: number;
}

export interface LedgerEntry {
  id: number;
  entryDate: string;
  referenceType: string;
  referenceId: number | null;
  receiptNumber: string | null;
  paymentGroupId: string | null;
  settledSaleId: number | null;
  settledPurchaseId: number | null;
  status: 'POSTED' | 'REVERSED';
  /** Of the document; the store's rate is read from here when nobody has set one. */
  currencyMode: CurrencyCode | null;
  currencyRate: number | null;
  document: string;
  lines: LedgerLine[];
}

/** One line of an entry; `turnover` is its debit less its credit. */
export type LedgerPiece = LedgerEntry & LedgerLine & { turnover: number };

type Side = 'debitAmount' | 'creditAmount';
type LineDetails = Omit<LedgerLine, 'accountCode' | 'descriptionKey' | Side>;

const line =
  (side: Side, other: Side) =>
  (accountCode: string, amount: number, descriptionKey?: string, details?: LineDetails) => ({
    accountCode,
    // A side below zero stands on the other one.
    [side]: Math.max(bookable(amount), 0),
    [other]: Math.max(bookable(-amount), 0),
    ...(descriptionKey && { descriptionKey }),
    ...details,
  });

/** A ledger line. `descriptionKey` goes without its beginning "journal". */
export const debit = line('debitAmount', 'creditAmount') as NewLine;
export const credit = line('creditAmount', 'debitAmount') as NewLine;
type NewLine = (
  accountCode: string,
  amount: number,
  descriptionKey?: string,
  details?: LineDetails,
) => LedgerLine;

export const imbalance = (lines: LedgerLine[]): number =>
  sum(lines, (each) => each.debitAmount - each.creditAmount);
