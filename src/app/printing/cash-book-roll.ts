/*
 * Turns a finished day's summary into one HTML page for a paper roll. Nothing is added up here:
 * totals, net figures and sales groups arrive reckoned, and the code only chooses sections, labels
 * and currency formatting. The entry function asks the section builders for markup, which bring
 * their own divider and heading, and hands the whole to the frame's roll page. Amounts of
 * different currencies are never merged, so rows repeat for each currency.
 */
import { html, type Insert, type Markup } from '../core/text/html';
import {
  cashAmount,
  type CashBookDetailedSummary,
  type CashFlowLine,
  type CurrencyTotal,
  expenseCategoryLabel,
  formatQty,
  inCurrency,
  returnedNote,
  type SalesByProductGroup,
  salesReconcileRowsHtml,
  type SummaryMode,
} from './cash-book-summary';
import type { DocumentFrame } from './document-frame';
import { figure, written } from './document-money';
import { DIVIDER, sumRow, totalRow, totalsRow } from './thermal-rows';

/** A day's cash on a roll. */
export function buildDetailedSummaryHtml(
  frame: DocumentFrame,
  summary: CashBookDetailedSummary,
  widthMm: number,
  mode: SummaryMode = 'detailed',
): string {
  // Decides both the title and whether sales, expenses and refunds appear; cash in, cash out and
  // net print in either mode.
  const isDetailed = mode === 'detailed';
  const title = frame.text(
    isDetailed ? 'cashBookPrintDetailedSummary' : 'cashBookPrintSimpleSummary',
  );
  const { cashIn, cashOut, netByCurrency } = summary;
  return frame.thermalPage(
    title,
    widthMm,
    html`<h1 class="r-title">${title}</h1>
      <div class="r-small r-centred">${figure(summary.date)}</div>
      ${
        isDetailed && [
          salesSection(frame, summary.salesByProduct),
          expensesSection(frame, summary),
          refundsSection(frame, summary),
        ]
      }
      ${section(frame.text('cashBookCashInSection'), cashRows(frame, cashIn))}
      ${section(frame.text('cashBookCashOutSection'), cashRows(frame, cashOut))} ${DIVIDER}
      ${netByCurrency.map(({ currency, total }) =>
        totalRow(inCurrency(frame.text('net'), currency), cashAmount(frame, total, currency)),
      )}
      ${DIVIDER}
      <footer class="r-footer">${frame.brandFooterHtml()}</footer>`,
  );
}

/**
 * The divider comes with the section, so a section left out takes its line along. Callers add a
 * divider only where no section follows, as around the net rows.
 */
function section(title: string, content: Insert): Markup {
  return html`${DIVIDER}
    <h2 class="r-section">${title}</h2>
    ${content}`;
}

function noActivity(frame: DocumentFrame): Markup {
  return html`<div class="r-small">${frame.text('cashBookNoActivity')}</div>`;
}

/**
 * A day without movement keeps its heading and gets the notice in place of rows.
 */
function cashRows(frame: DocumentFrame, lines: CashFlowLine[]): Insert {
  if (!lines.length) return noActivity(frame);
  // The type is already in the reader's language and needs no lookup; only the currency is
  // appended, as in "Cash from sales (USD)".
  return lines.map(({ type, currency, total }) =>
    sumRow(inCurrency(type, currency), cashAmount(frame, total, currency)),
  );
}

/**
 * The default covers the optional refund totals; an empty list adds no rows.
 */
function totalsByCurrency(frame: DocumentFrame, totals: CurrencyTotal[] = []): Insert {
  return totals.map(({ currency, total }) =>
    sumRow(inCurrency(frame.text('total'), currency), cashAmount(frame, total, currency)),
  );
}

/**
 * The section has drawn a divider above the first group, so only later groups get one: two
 * currencies give one line between them.
 */
function salesSection(frame: DocumentFrame, groups: SalesByProductGroup[]): Markup {
  return section(
    frame.text('cashBookSalesByProduct'),
    groups.length
      ? groups.map((group, index) => [index > 0 && DIVIDER, salesOfCurrency(frame, group)])
      : noActivity(frame),
  );
}

function salesOfCurrency(frame: DocumentFrame, group: SalesByProductGroup): Insert {
  const { currency, rows } = group;
  const times = frame.text('cashBookSalesCount');
  // Items come first, then the steps from their prices to the net sales. Ordinary steps go through
  // totalsRow and the closing net through sumRow; without discounts or rounding a single total
  // remains.
  return [
    html`<b>${currency}</b>`,
    rows.map((row) =>
      line(
        html`<b><bdi>${row.name}</bdi></b>`,
        html`${figure(formatQty(row.quantitySold))} × (${row.saleCount} ${times})`,
        cashAmount(frame, row.revenue, currency),
        returnedNote(frame, row),
      ),
    ),
    salesReconcileRowsHtml(frame, group, totalsRow, sumRow),
  ];
}

function expensesSection(
  frame: DocumentFrame,
  { expenses, expensesTotals }: CashBookDetailedSummary,
): Markup {
  // The null leaves out the line above, since the category itself is the label beside the amount.
  // Totals follow even after the notice, as far as the summary holds any.
  return section(frame.text('cashBookExpensesSection'), [
    expenses.length
      ? expenses.map(({ category, notes, amount, currencyMode }) =>
          line(
            null,
            html`<b><bdi>${expenseCategoryLabel(frame, category)}</bdi></b>`,
            cashAmount(frame, amount, currencyMode),
            notes && written(notes),
          ),
        )
      : noActivity(frame),
    totalsByCurrency(frame, expensesTotals),
  ]);
}

function refundsSection(
  frame: DocumentFrame,
  { balanceRefunds, balanceRefundsTotals }: CashBookDetailedSummary,
): Markup | '' {
  // Unlike the other sections, this one vanishes with its heading when the list is missing or
  // empty.
  if (!balanceRefunds?.length) return '';
  return section(frame.text('drawerBalanceRefunds'), [
    balanceRefunds.map(({ party, partyName, notes, amount, currencyMode }) =>
      line(
        null,
        html`<b><bdi>${partyName}</bdi> (${party})</b>`,
        cashAmount(frame, amount, currencyMode),
        notes && written(notes),
      ),
    ),
    totalsByCurrency(frame, balanceRefundsTotals),
  ]);
}

/** Something with an amount, and small print below it. */
function line(above: Insert, label: Insert, amount: Markup, below: Insert): Markup {
  // Above and below may be null, false or an empty text, as with a missing note or nothing
  // returned; their div is then left out, so no blank line uses up paper.
  return html`<section class="r-item">
    ${above && html`<div>${above}</div>`}
    <div class="r-item-row">
      <div>${label}</div>
      <div>${amount}</div>
    </div>
    ${below && html`<div class="r-small">${below}</div>`}
  </section>`;
}
