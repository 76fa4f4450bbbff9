/*
 * Turns the records of a statement into the texts and figures that the panes show and the printer
 * gets, so both read alike. The print method builds the rows first, adds up their two sides and
 * hands one finished document to the print service. Underneath, rowCurrency decides whether a
 * movement is told in its own currency or the statement's, and rowNet decides on which side it
 * stands. The class keeps no state besides its injected services, so the statement is passed to
 * the methods that need it.
 */
import { inject, Service } from '@angular/core';

import { readTime, withPlainBlanks } from '../../../core/days/days';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { isCurrencyCode } from '../../../core/money/conversion';
import { CurrencyService } from '../../../core/money/currency.service';
import type {
  DetailedStatement,
  StatementItemPreview,
  StatementMovement,
  StatementPayment,
  StatementPaymentPiece,
} from '../../../core/records/accounts';
import type { CurrencyCode, DateTime, Day } from '../../../core/records/values';
import { asFigure, asName } from '../../../core/text/direction';
import {
  type AccountStatementPrint,
  type AccountStatementPrintRow,
  closingAmount,
} from '../../../printing/account-statement';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { systemNoteKey } from '../system-notes';

export interface StatementPrintOptions {
  /** The period has no beginning. */
  allTime?: boolean;
  /** On pages: the goods under each document. */
  showItems?: boolean;
}

/** An amount with the same in the statement's currency, where that is another one. */
export interface AmountPair {
  main: string;
  sub: string | null;
}

const DATE_AND_TIME: Intl.DateTimeFormatOptions = {
  year: 'numeric',
  month: 'numeric',
  day: 'numeric',
  hour: 'numeric',
  minute: '2-digit',
  second: '2-digit',
};

/** Words and figures of an account statement, the same on the screen and on paper. */
@Service()
export class StmtPrint {
  private readonly texts = inject(TranslationService);
  private readonly currency = inject(CurrencyService);
  private readonly paper = inject(ReceiptPrintService);

  print(
    statement: DetailedStatement,
    { allTime = false, showItems = false }: StatementPrintOptions = {},
  ): Promise<boolean> {
    const { header, summary } = statement;
    const isSupplier = this.isSupplier(statement);
    // Rows come first, as the totals are taken from them and not from the summary.
    const rows = statement.movements.map((movement) => this.printRow(statement, movement));
    // Sums the netted sides: for a client, a movement with debit 10 and credit 4 adds 6 to the
    // debits and 0 to the credits. For a supplier the sides are swapped, so a debit of 100 counts
    // in totalCredits.
    const sum = (side: 'debit' | 'credit') => rows.reduce((total, row) => total + row[side], 0);
    // closingSign is judged on the closing balance in the base currency, while closingBalance is
    // passed as it is in the header. The sums stay plain numbers with the currency beside them.
    const document: AccountStatementPrint = {
      accountName: header.accountName,
      accountTypeLabel: this.texts.instant(isSupplier ? 'supplier' : 'client'),
      accountType: header.accountType,
      startDate: header.startDate,
      endDate: header.endDate,
      rangeLabel: this.rangeText(statement, allTime),
      openingBalance: header.openingBalance,
      totalDebits: sum('debit'),
      totalCredits: sum('credit'),
      closingBalance: header.closingBalance,
      closingByCurrency: header.closingByCurrency,
      closingSign: this.currency.baseAmountSign(header.baseClosingBalance),
      currency: this.statementCurrency(statement) ?? this.currency.getBaseCurrency(),
      rows,
      summary: {
        prior: summary.priorBalance,
        charges: summary.periodCharges,
        returns: summary.periodReturns,
        paid: summary.periodPayments,
        adjustments: summary.periodAdjustments,
      },
      openInvoices: statement.openInvoices.map(({ label, remaining, ageDays }) => ({
        label: this.docRef(label, isSupplier),
        remaining,
        ageDays,
      })),
      showItems,
    };
    return this.paper.printAccountStatement(document);
  }

  private printRow(
    statement: DetailedStatement,
    movement: StatementMovement,
  ): AccountStatementPrintRow {
    const isSupplier = this.isSupplier(statement);
    return {
      date: this.formatDay(movement.dateTime),
      time: this.formatTime(movement.dateTime),
      referenceLabel: this.printRowLabel(movement),
      description: this.rowDetail(movement, isSupplier),
      debit: this.onHimAmount(movement, isSupplier),
      credit: this.forHimAmount(movement, isSupplier),
      runningBalance: movement.runningBalance,
      currencyMode: this.rowCurrency(statement, movement),
      originalAmount: movement.originalAmount,
      itemsPreview: this.isSplitReceipt(movement)
        ? movement.pieces!.map((piece) => this.pieceLine(statement, piece, movement))
        : this.documentLines(statement, movement),
    };
  }

  // Days

  /** Arabic, with the digits that shops write. */
  get dateLocale(): string {
    // The nu-latn part asks for the digits 0 to 9 under Arabic; any other language gets the en-US
    // order, month first.
    return this.texts.getCurrentLanguageValue() === 'ar' ? 'ar-u-nu-latn' : 'en-US';
  }

  /**
   * An empty form makes Intl write year, month and day as numbers, as in 12/1/2026.
   */
  formatDay(time: DateTime | Day | null | undefined): string {
    return this.inLocale(time, {});
  }

  formatDateTime(time: DateTime | null | undefined): string {
    return this.inLocale(time, DATE_AND_TIME);
  }

  formatTime(time: DateTime | null | undefined): string {
    // An unreadable time gives an empty text here. inLocale alone would return it as it came, and
    // a printed row would show it twice, as date and as time.
    return readTime(time) ? this.inLocale(time, { hour: '2-digit', minute: '2-digit' }) : '';
  }

  private inLocale(
    time: DateTime | Day | null | undefined,
    form: Intl.DateTimeFormatOptions,
  ): string {
    const date = readTime(time);
    if (!date) return time ?? '';
    return withPlainBlanks(new Intl.DateTimeFormat(this.dateLocale, form).format(date));
  }

  rangeText({ header }: DetailedStatement, allTime: boolean): string {
    const days = { start: this.formatDay(header.startDate), end: this.formatDay(header.endDate) };
    return fillText(this.texts.instant(allTime ? 'stmtRangeAll' : 'stmtRangeFromTo'), days);
  }

  // Amounts

  /** None: the statement is in the base currency. */
  statementCurrency({ header }: DetailedStatement): CurrencyCode | null {
    return this.asMode(header.currency);
  }

  /**
   * Narrows a loose code to a known one; a missing or unknown code becomes null, which callers
   * treat as no separate currency.
   */
  asMode(code: string | null | undefined): CurrencyCode | null {
    return isCurrencyCode(code) ? code : null;
  }

  /** An amount of the statement. */
  money(statement: DetailedStatement, amount: number | null | undefined): string {
    const currency = this.statementCurrency(statement);
    return currency
      ? this.currency.formatInCurrency(amount, currency, true)
      : this.currency.format(amount, true);
  }

  /** The closing balance as the lists show it, and below it what explains that. */
  closing(statement: DetailedStatement): AmountPair {
    const currency = this.statementCurrency(statement) ?? this.currency.getBaseCurrency();
    // The currency is put after the spread so that it replaces the header's, which may be none.
    return closingAmount(this.currency, { ...statement.header, currency });
  }

  /** What a movement was made in, where that is not the statement's currency. */
  rowCurrency(
    { header }: DetailedStatement,
    { originalAmount, currencyMode }: StatementMovement,
  ): CurrencyCode | null {
    // Without an original amount there is nothing to show in another currency, so the statement's
    // is kept even when the two codes differ.
    if (originalAmount == null || currencyMode === header.currency) return null;
    return this.asMode(currencyMode);
  }

  /** What a movement came to; `amount` is the same in the statement's currency. */
  rowAmount(statement: DetailedStatement, movement: StatementMovement, amount: number): string {
    // The amount passed in is used only when this is null; otherwise the stored original is shown,
    // not one converted from it. 600 in SYP booked as 4 reads SYP 600.00.
    const currency = this.rowCurrency(statement, movement);
    return currency
      ? this.currency.formatInCurrency(movement.originalAmount, currency, true)
      : this.money(statement, amount);
  }

  /**
   * Goes with rowAmount, so both need the same amount; null when rowAmount already shows the
   * statement's currency.
   */
  rowAmountSub(
    statement: DetailedStatement,
    movement: StatementMovement,
    amount: number,
  ): string | null {
    return this.rowCurrency(statement, movement) && this.money(statement, amount);
  }

  /**
   * Does for payments what rowAmount and rowAmountSub do for movements: the native total leads and
   * the statement's amount goes with it, but only if the payment has a known other currency and a
   * native total.
   */
  paymentAmount(statement: DetailedStatement, payment: StatementPayment): AmountPair {
    const total = this.money(statement, payment.total);
    const currency = this.asMode(payment.currencyMode);
    if (!currency || payment.nativeTotal == null || currency === statement.header.currency) {
      return { main: total, sub: null };
    }
    return {
      main: this.currency.formatInCurrency(payment.nativeTotal, currency, true),
      sub: total,
    };
  }

  /** From the statement's currency to the movement's own. */
  rowRatio(statement: DetailedStatement, movement: StatementMovement): number {
    // The debit unless it is 0, then the credit. The original amount divided by it is the rate,
    // 600 / 4 = 150.
    const amount = movement.debit || movement.credit;
    // 1 leaves values unchanged where no other currency applies, and a movement of 0 never becomes
    // the divisor.
    if (!this.rowCurrency(statement, movement) || !amount) return 1;
    return movement.originalAmount! / amount;
  }

  /** Above 0 it stands under "Owes": debits raise a supplier's balance too, but there the shop owes. */
  rowNet({ debit, credit }: StatementMovement, isSupplier: boolean): number {
    return isSupplier ? credit - debit : debit - credit;
  }

  /**
   * The part above 0; a net of -6 gives 0 here and 6 in forHimAmount, so at most one of the two
   * columns is filled.
   */
  onHimAmount(movement: StatementMovement, isSupplier: boolean): number {
    return Math.max(this.rowNet(movement, isSupplier), 0);
  }

  forHimAmount(movement: StatementMovement, isSupplier: boolean): number {
    return Math.max(-this.rowNet(movement, isSupplier), 0);
  }

  // Words

  isSupplier({ header }: DetailedStatement): boolean {
    return header.accountType === 'SUPPLIER';
  }

  /** The server's "SALE #12" in the reader's language. */
  docRef(label: string | null | undefined, isSupplier: boolean): string {
    // The digits right after a # are the number; a label without them, such as "by hand", is
    // returned unchanged.
    const number = /#(\d+)/.exec(label ?? '')?.[1];
    if (!label || !number) return label ?? '';
    // Returns are picked out before the side is looked at, since they read the same for clients
    // and suppliers. For the rest the word in the label is ignored and isSupplier picks the text.
    if (label.startsWith('RETURN')) return this.numbered('statementKind_RETURN', number);
    return fillText(this.texts.instant(isSupplier ? 'stmtPurchaseNo' : 'stmtInvoiceNo'), {
      n: number,
    });
  }

  private numbered(label: string, number: string | number | null): string {
    const text = this.texts.translate(label);
    return number === null ? text : `${text} ${asFigure(`#${number}`)}`;
  }

  /** The number under the kind of a movement. */
  rowCode({ kind, documentId, labelKey }: StatementMovement): string {
    // Cash at the counter carries the number of its invoice and a refund that of its return, so
    // both are named after that document and not after their own kind.
    switch (kind) {
      case 'SALE':
      case 'CANCELLED_PAIR':
      case 'COUNTER_CASH':
        return fillText(this.texts.instant('stmtInvoiceNo'), { n: documentId ?? '' });
      case 'RETURN':
      case 'REFUND':
        return this.numbered('statementKind_RETURN', documentId);
      default:
        return this.numbered(labelKey, documentId);
    }
  }

  /**
   * Kinds in the default branch get no number here, so a caller that needs it adds rowCode. A
   * sale's title is its rowCode already.
   */
  rowTitle(movement: StatementMovement): string {
    const { kind, documentId, labelKey } = movement;
    switch (kind) {
      case 'SALE':
        return this.rowCode(movement);
      case 'CANCELLED_PAIR':
        return fillText(this.texts.instant('stmtInvoiceCancelled'), { n: documentId ?? '' });
      case 'RETURN':
        return this.numbered(labelKey, documentId);
      default:
        return this.texts.translate(labelKey);
    }
  }

  /** On paper kind and number are one text. */
  printRowLabel(movement: StatementMovement): string {
    const title = this.rowTitle(movement);
    if (movement.documentId == null) return title;
    // The titles of the first three hold the number already. Counter cash and refunds name only
    // the kind, so the document is added: Paid at the counter · Invoice #12. For the rest rowCode
    // has the kind and the number in one, as in Payment #12, and replaces the title.
    switch (movement.kind) {
      case 'SALE':
      case 'CANCELLED_PAIR':
      case 'RETURN':
        return title;
      case 'COUNTER_CASH':
      case 'REFUND':
        return `${title} · ${this.rowCode(movement)}`;
      default:
        return this.rowCode(movement);
    }
  }

  /**
   * A true result also means that pieces is not null, on which the callers' non-null assertions
   * rest. One piece is not a split; rowDetail then names the single settled document.
   */
  isSplitReceipt({ kind, pieces }: StatementMovement): boolean {
    return kind === 'PAYMENT' && (pieces?.length ?? 0) > 1;
  }

  /** What a movement belongs to, its receipt, its note; empty when there is nothing to say. */
  rowDetail(movement: StatementMovement, isSupplier: boolean): string {
    const { kind, pieces, settledDocumentLabel, receiptNumber, description } = movement;
    const details: string[] = [];
    if (this.isSplitReceipt(movement)) {
      details.push(`${pieces!.length} ${this.texts.instant('invoicesCovered')}`);
    } else if (kind === 'PAYMENT' || kind === 'ADJUSTMENT') {
      details.push(this.docRef(settledDocumentLabel, isSupplier));
    }
    if (kind === 'PAYMENT') details.push(this.receipt(receiptNumber));
    if (kind === 'ADJUSTMENT') details.push(this.adjustmentNote(description));
    return details.filter(Boolean).join(' · ');
  }

  private receipt(number: string | number | null): string {
    return number ? `${this.texts.instant('stmtColReceipt')} ${asFigure(number)}` : '';
  }

  adjustmentNote(note: string | null | undefined): string {
    const key = systemNoteKey(note);
    if (key) return this.texts.instant(key);
    const text = note?.trim() ?? '';
    // An empty note stays empty instead of going through asName, so rowDetail can drop it.
    return text && asName(text);
  }

  // Lines under a movement

  quantityText(quantity: number | null | undefined): string {
    // Null, undefined, NaN and the infinities give an empty text; 0 gives "0", which itemLine
    // still counts as a quantity.
    return Number.isFinite(quantity) ? String(quantity) : '';
  }

  /** "Rice — 2 × $1.25 = $2.50", in the currency of the movement that it belongs to. */
  itemLine(
    statement: DetailedStatement,
    { name, quantity, unitPrice, lineTotal }: StatementItemPreview,
    movement?: StatementMovement,
  ): string {
    const currency = movement && this.rowCurrency(statement, movement);
    // Preview prices are in the statement's currency, so the movement's rate turns them into its
    // own: 2 × 150 = 300.
    const ratio = movement ? this.rowRatio(statement, movement) : 1;
    const amount = (value: number) =>
      currency
        ? this.currency.formatInCurrency(value * ratio, currency, true)
        : this.money(statement, value);

    const count = this.quantityText(quantity);
    const price = count && unitPrice != null ? ` × ${amount(unitPrice)}` : '';
    const total = lineTotal == null ? '' : ` = ${amount(lineTotal)}`;
    // Broken anywhere else than before its result, the end of a sum reads as another one.
    const sum = `${count}${price}${total}`.replace(/ (?!=)/g, '\u00a0');
    if (!count) return `${asName(name)}${total && asFigure(total)}`;
    return `${asName(name)} — ${asFigure(sum)}`;
  }

  documentLines(statement: DetailedStatement, movement: StatementMovement): string[] {
    const items = movement.itemsPreview ?? [];
    const lines = items.map((item) => this.itemLine(statement, item, movement));
    // Counts what the preview leaves out: 4 items with 2 previewed give 2. Without an itemCount
    // the preview is taken as complete.
    const more = (movement.itemCount ?? items.length) - items.length;
    if (more > 0) lines.push(fillText(this.texts.instant('stmtItemsMore'), { n: more }));
    return lines;
  }

  /** One invoice's share of a receipt. */
  pieceLine(
    statement: DetailedStatement,
    { label, amount, originalAmount, receiptNumber }: StatementPaymentPiece,
    movement: StatementMovement,
  ): string {
    const target = label
      ? this.docRef(label, this.isSupplier(statement))
      : this.texts.instant('unlinkedPayment');
    const currency = this.rowCurrency(statement, movement);
    // A share brings its own original amount, so it is not worked out by the movement's rate;
    // without one it stays in the statement's currency.
    const share =
      currency && originalAmount != null
        ? this.currency.formatInCurrency(originalAmount, currency, true)
        : this.money(statement, amount);
    const line = `${target} — ${asFigure(share)}`;
    return [line, this.receipt(receiptNumber)].filter(Boolean).join(' · ');
  }
}
