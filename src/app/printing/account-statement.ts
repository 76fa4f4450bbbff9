import { fillText } from '../core/i18n/fill-text';
import { html, type Markup } from '../core/text/html';
import type { CurrencyPart } from '../core/records/accounts';
import type { CurrencyCode, Day } from '../core/records/values';
import type { DocumentFrame } from './document-frame';
import { figure } from './document-money';

/** A client's or supplier's account over a period, worded by the screen that prints it. */
export interface AccountStatementPrint {
  accountName: string;
  /** "Client" or "Supplier" in the reader's language. */
  accountTypeLabel: string;
  accountType: string;
  startDate: Day;
  endDate: Day;
  /** The period in words; without it the two days are printed. */
  rangeLabel?: string;
  /** All amounts are in `currency`. Above 0, a balance is owed: by the client, or to the supplier. */
  openingBalance: number;
  totalDebits: number;
  totalCredits: number;
  closingBalance: number;
  /** What it is owed in, where that is not `currency` alone. */
  closingByCurrency?: CurrencyPart[];
  /** Sign of the closing balance as it is shown: less than a cent is nothing. */
  closingSign?: number;
  currency: CurrencyCode;
  rows: AccountStatementPrintRow[];
  summary?: {
    prior: number;
    charges: number;
    returns: number;
    paid: number;
    adjustments: number;
  };
  openInvoices?: { label: string; remaining: number; ageDays: number }[];
  /** On pages: list the goods under each document. */
  showItems?: boolean;
}

export interface AccountStatementPrintRow {
  date: string;
  time: string;
  referenceLabel: string;
  description: string;
  /** On the side "Owes" of whoever the account belongs to; at most one of the two is above 0. */
  debit: number;
  /** On the side "Credit". */
  credit: number;
  runningBalance: number;
  /** The movement's own currency and amount, where it differs from the statement's. */
  currencyMode?: CurrencyCode | null;
  originalAmount?: number | null;
  /** Goods, or the parts of a receipt that paid several invoices. */
  itemsPreview?: string[];
}

/** What the statement calls its parts, depending on who owes whom. */
export function statementWording(frame: DocumentFrame, statement: AccountStatementPrint) {
  const isSupplier = statement.accountType === 'SUPPLIER';
  const sign = Math.sign(statement.closingSign ?? statement.closingBalance);
  const owed = isSupplier ? 'stmtPrintRemainingSupplier' : 'stmtPrintRemainingClient';
  const credit = isSupplier ? 'stmtPrintCreditSupplier' : 'stmtPrintCreditClient';
  return {
    title: frame.text(isSupplier ? 'stmtPrintTitleSupplier' : 'stmtPrintTitleClient'),
    charges: frame.text(isSupplier ? 'stmtPeriodPurchases' : 'stmtPeriodInvoices'),
    remaining: frame.text(sign > 0 ? owed : sign < 0 ? credit : 'stmtPrintSettled'),
    sign: frame.text(isSupplier ? 'stmtPrintSignSupplier' : 'stmtPrintSignClient'),
  };
}

/** Balance before the period and what changed it, in words with their signs. */
export function statementSummary(
  frame: DocumentFrame,
  statement: AccountStatementPrint,
): [label: string, amount: Markup][] {
  const { summary, currency } = statement;
  if (!summary) return [];
  const rows: [string, number][] = [
    [frame.text('stmtPrintPrior'), summary.prior],
    [`+ ${statementWording(frame, statement).charges}`, summary.charges],
    [`− ${frame.text('stmtPrintReturns')}`, summary.returns],
    [`− ${frame.text('stmtPrintPaid')}`, summary.paid],
    [`± ${frame.text('stmtPrintAdjust')}`, summary.adjustments],
  ];
  return rows.map(([label, amount]) => [label, figure(fixedAmount(frame, amount, currency))]);
}

/**
 * A movement's debit or credit as it was paid, and below it in the statement's currency where that is
 * another one.
 */
export function statementAmount(
  frame: DocumentFrame,
  row: AccountStatementPrintRow,
  amount: number,
  currency: CurrencyCode,
): { main: string; sub: string | null } {
  const { currencyMode, originalAmount, debit, credit } = row;
  const own = fixedAmount(frame, amount, currency);
  if (originalAmount == null || !currencyMode || currencyMode === currency) {
    return { main: own, sub: null };
  }
  const share = debit === credit ? 1 : Math.abs(amount / (debit - credit));
  return { main: fixedAmount(frame, originalAmount * share, currencyMode), sub: own };
}

/** A closing balance, and below it what explains it. What is owed in one currency alone is told in that one. */
export function closingAmount(
  money: Pick<DocumentFrame['currencyService'], 'formatInCurrency'>,
  {
    closingBalance: amount,
    closingByCurrency: parts = [],
    currency: currencyMode,
  }: Pick<AccountStatementPrint, 'closingBalance' | 'closingByCurrency' | 'currency'>,
): { main: string; sub: string | null; currency: CurrencyCode } {
  const text = (part: CurrencyPart) => money.formatInCurrency(part.amount, part.currencyMode, true);
  const total = { amount, currencyMode };
  const [main, below] = parts.length === 1 ? [parts[0]!, [total]] : [total, parts];
  return {
    main: text(main),
    // Where it goes on in a new line, a currency takes its figure along.
    sub: below.map((part) => text(part).replace(' ', '\u00a0')).join(' · ') || null,
    currency: main.currencyMode,
  };
}

/** The same without a sign: on paper, words say who owes it. */
export function statementClosing(frame: DocumentFrame, statement: AccountStatementPrint) {
  const { closingBalance, closingByCurrency, currency } = statement;
  const sign = closingBalance < 0 ? -1 : 1;
  return closingAmount(frame.currencyService, {
    closingBalance: closingBalance * sign,
    closingByCurrency: closingByCurrency?.map((part) => ({ ...part, amount: part.amount * sign })),
    currency,
  });
}

export function fixedAmount(frame: DocumentFrame, amount: number, currency: CurrencyCode): string {
  return frame.currencyService.formatInCurrency(amount, currency, true);
}

export function statementAgeText(frame: DocumentFrame, days: number): string {
  return fillText(frame.text('stmtDaysValue'), { n: days });
}

export function statementPeriod(frame: DocumentFrame, statement: AccountStatementPrint): Markup {
  const { rangeLabel, startDate, endDate } = statement;
  const onward = frame.direction() === 'rtl' ? '←' : '→';
  const period = rangeLabel
    ? html`<bdi>${rangeLabel}</bdi>`
    : html`${figure(startDate)} ${onward} ${figure(endDate)}`;
  return html`${frame.text('stmtPrintPeriod')}: ${period}`;
}
