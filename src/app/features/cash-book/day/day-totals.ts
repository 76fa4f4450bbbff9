import { roundTo } from '../../../core/numbers/numbers';
import type { Payment } from '../../../core/records/accounts';
import type { CashRefund, Expense } from '../../../core/records/cash';
import type { ShareholderTransaction } from '../../../core/records/equity';
import type { CurrencyCode } from '../../../core/records/values';
import type { CurrencyTotal } from '../../../printing/cash-book-summary';
import { type Dealt, isReturn, type OriginalField, reversalOf } from './reversal-pairs';

interface InCurrency {
  /** Missing: the base currency. */
  currencyMode?: CurrencyCode | null;
}

/** One sum for each currency, in the order in which they first occur. */
export function sumByCurrency<T extends InCurrency>(
  rows: readonly T[],
  amount: (row: T) => number | null | undefined,
  base: CurrencyCode,
): CurrencyTotal[] {
  const totals = new Map<CurrencyCode, number>();
  for (const row of rows) {
    const currency = row.currencyMode || base;
    totals.set(currency, (totals.get(currency) ?? 0) + (Number(amount(row)) || 0));
  }
  return [...totals].map(([currency, total]) => ({ currency, total: roundTo(total, 6) }));
}

type Document = Dealt & InCurrency & { totalAmount: number };

/**
 * What the sales or purchases shown come to. What was cancelled the same day comes to nothing, less
 * what had been returned before: that return counts by itself. `all` are those of the whole day.
 */
export function documentTotals(
  shown: readonly Document[],
  all: readonly Document[],
  field: OriginalField,
  base: CurrencyCode,
): CurrencyTotal[] {
  const kept = (document: Document) =>
    roundTo(document.totalAmount - (reversalOf(document, all, field)?.totalAmount ?? 0), 6);
  return sumByCurrency(
    shown.filter((document) => document.status !== 'CANCELLED' || kept(document) !== 0),
    (document) => (isReturn(document) ? -document.totalAmount : kept(document)),
    base,
  );
}

const standing = <T extends { status: string }>(rows: readonly T[]): T[] =>
  rows.filter(({ status }) => status !== 'CANCELLED');

export const expensesTotals = (expenses: readonly Expense[], base: CurrencyCode): CurrencyTotal[] =>
  sumByCurrency(standing(expenses), ({ amount }) => amount, base);

export const paymentsTotals = (
  payments: readonly Payment[],
  type: Payment['type'],
  base: CurrencyCode,
): CurrencyTotal[] =>
  sumByCurrency(
    standing(payments).filter((payment) => payment.type === type),
    ({ totalAmount }) => totalAmount,
    base,
  );

export const shareholderTotals = (
  moved: readonly ShareholderTransaction[],
  base: CurrencyCode,
): CurrencyTotal[] =>
  sumByCurrency(
    moved,
    ({ type, totalAmount }) => (type === 'WITHDRAWAL' ? -totalAmount : totalAmount),
    base,
  );

/** Below 0 the shop paid a client, above 0 a supplier paid the shop. */
export function cashRefundSignedAmount({ party, displayAmount }: CashRefund): number {
  return party === 'CLIENT' ? -displayAmount : displayAmount;
}

export const cashRefundTotals = (
  refunds: readonly CashRefund[],
  base: CurrencyCode,
): CurrencyTotal[] => sumByCurrency(refunds, cashRefundSignedAmount, base);
