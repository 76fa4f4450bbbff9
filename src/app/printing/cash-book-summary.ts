import { html, type Insert, type Markup } from '../core/text/html';
import { roundTo } from '../core/numbers/numbers';
import type { CurrencyCode, Day } from '../core/records/values';
import type { DocumentFrame } from './document-frame';
import { figure, NO_MONEY } from './document-money';

/** A day's cash. Each amount is in the currency beside it. */
export interface CashBookSummary {
  date: Day;
  cashIn: CashFlowLine[];
  cashOut: CashFlowLine[];
  netByCurrency: CurrencyTotal[];
}

/** With what was sold, and where cash went. */
export interface CashBookDetailedSummary extends CashBookSummary {
  expenses: SummaryExpenseLine[];
  expensesTotals: CurrencyTotal[];
  balanceRefunds?: SummaryRefundLine[];
  balanceRefundsTotals?: CurrencyTotal[];
  /** One group for each currency that was sold in. */
  salesByProduct: SalesByProductGroup[];
}

export interface CurrencyTotal {
  currency: CurrencyCode;
  total: number;
}

export interface CashFlowLine extends CurrencyTotal {
  /** "Cash from sales" and the like, in the reader's language. */
  type: string;
}

export interface SummaryExpenseLine {
  /** A built-in key such as "Rent", or the name of a custom type. */
  category: string;
  notes?: string | null;
  amount: number;
  currencyMode: CurrencyCode;
}

/** A balance settled in cash. */
export interface SummaryRefundLine {
  /** "Client" or "Supplier" in the reader's language. */
  party: string;
  partyName: string;
  notes?: string | null;
  /** Below 0 when a client was paid, above 0 when a supplier paid. */
  amount: number;
  currencyMode: CurrencyCode;
}

export interface SalesByProductGroup {
  currency: CurrencyCode;
  rows: SalesByProductRow[];
  totalRevenue: number;
  totalQuantitySold: number;
  totalReturnedQuantity: number;
  discounts?: number;
  settlementDiscounts?: number;
  /** Signed. */
  rounding?: number;
  /** What the sales came to in the end. */
  netRevenue: number;
}

export interface SalesByProductRow {
  name: string;
  quantitySold: number;
  saleCount: number;
  revenue: number;
  returnedQuantity: number;
  returnCount: number;
}

export type SummaryMode = 'detailed' | 'simple';

/** A quantity on a summary: whole, or with three decimals. */
export function formatQty(quantity: number): string {
  const rounded = roundTo(quantity, 3);
  return Number.isInteger(rounded) ? String(rounded) : rounded.toFixed(3);
}

export function cashAmount(frame: DocumentFrame, amount: number, currency: CurrencyCode): Markup {
  return figure(frame.currencyService.formatInCurrency(amount, currency));
}

/** "Total (USD)" */
export function inCurrency(label: string, currency: CurrencyCode): string {
  return `${label} (${currency})`;
}

export function expenseCategoryLabel(frame: DocumentFrame, category: string): string {
  return translatedOr(frame, `expenseCat${category}`, category);
}

export function currencyName(frame: DocumentFrame, currency: CurrencyCode): string {
  return translatedOr(frame, `currencyName${currency}`, currency);
}

function translatedOr(frame: DocumentFrame, key: string, otherwise: string): string {
  const text = frame.translationService.translate(key);
  return text === key ? otherwise : text;
}

/** How much of a product came back; empty when nothing did. */
export function returnedNote(frame: DocumentFrame, { returnedQuantity }: SalesByProductRow) {
  return (
    returnedQuantity > 0 &&
    html`${frame.text('cashBookQtyReturned')}: ${figure(formatQty(returnedQuantity))}`
  );
}

/**
 * Leads from the price of the lines to what was charged for them: the figures of the cash book, not
 * reckoned anew.
 */
export function salesReconcileRowsHtml(
  frame: DocumentFrame,
  group: SalesByProductGroup,
  row: (label: string, amount: Markup) => Insert,
  sumRow = row,
): Insert {
  const { currency, totalRevenue, netRevenue } = group;
  const { discounts = 0, settlementDiscounts = 0, rounding = 0 } = group;
  const changed = (label: string, amount: number, sign: string) =>
    Math.abs(amount) > NO_MONEY &&
    row(label, html`<bdi dir="ltr">${sign}${cashAmount(frame, Math.abs(amount), currency)}</bdi>`);
  const changes = [
    changed(frame.text('discount'), discounts, '−'),
    changed(frame.text('settlementDiscount'), settlementDiscounts, '−'),
    changed(frame.text('roundingLabel'), rounding, rounding < 0 ? '−' : '+'),
  ].filter(Boolean);
  const total = cashAmount(frame, totalRevenue, currency);
  if (!changes.length) return row(frame.text('total'), total);
  return [
    row(frame.text('subtotal'), total),
    changes,
    sumRow(frame.text('cashBookNetSales'), cashAmount(frame, netRevenue, currency)),
  ];
}
