/*
 * Builds the A4 or A5 paper for a day's cash. Both modes print cash in, cash out and the net for
 * each currency; the detailed mode puts sales by product, expenses and balance refunds before
 * them. The builder takes the summary apart and gives each section its share, and the sections in
 * turn use one table helper and one subtotal row. Totals arrive already computed, so this code
 * formats amounts and does not add them up or convert them.
 */
import { css, html, type Insert, type Markup } from '../core/text/html';
import {
  cashAmount,
  type CashBookDetailedSummary,
  type CashFlowLine,
  currencyName,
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
import { grandRow } from './page-totals';

/** Added to the page styles by the papers about a day's or an account's money. */
export const cashBookA4Styles = css`
  .cb-section-title {
    margin: 6mm 0 2mm;
    font-size: 9pt;
    font-weight: bold;
    break-after: avoid;
  }
  [dir='ltr'] .cb-section-title {
    text-transform: uppercase;
    letter-spacing: 0.04em;
  }
  .iv-heading + .cb-section-title {
    margin-top: 0;
  }
  .cb-section-title + table {
    margin-bottom: 2mm;
  }
  .cb-subtotal-row {
    display: flex;
    justify-content: space-between;
    gap: 5mm;
    margin-bottom: 2mm;
    padding: 0 2.5mm;
    break-before: avoid;
    font-size: 9.5pt;
    font-weight: bold;
  }
  .cb-empty {
    padding: 3mm;
    text-align: center;
    font-size: 9pt;
    color: #64748b;
  }
  .cb-net {
    margin-top: 6mm;
  }
  .cb-net td:first-child {
    width: 100%;
  }
  .cb-returned {
    font-size: 7.5pt;
    font-weight: normal;
    color: #64748b;
  }
`;

/** Lines so close that the net of an ordinary day stands on the same sheet. */
const summaryStyles = css`
  ${cashBookA4Styles}
  td {
    padding-block: 1.5mm;
  }
`;

/** A day's cash on A4 or A5. */
export function buildDetailedSummaryA4Html(
  frame: DocumentFrame,
  summary: CashBookDetailedSummary,
  logo: string | null,
  mode: SummaryMode = 'detailed',
  pageWidthMm = 210,
): string {
  // The mode changes the title and whether the three detail sections are printed. The cash
  // sections and the net are the same in both.
  const isDetailed = mode === 'detailed';
  const title = frame.text(
    isDetailed ? 'cashBookDetailedSummaryTitle' : 'cashBookSimpleSummaryTitle',
  );
  // The net is a list with one entry per currency, since amounts in different currencies can't
  // share a sum. An empty list leaves out the whole net table.
  const { date, cashIn, cashOut, netByCurrency } = summary;
  return frame.a4Page(
    title,
    pageWidthMm,
    html`${frame.a4HeaderHtml(logo)}
    ${frame.a4HeadingHtml(title, null, [[frame.text('date'), figure(date)]])}
    ${
      isDetailed && [
        salesSection(frame, summary.salesByProduct),
        expensesSection(frame, summary),
        refundsSection(frame, summary),
      ]
    }
    ${cashSection(frame, frame.text('cashBookCashInSection'), cashIn)}
    ${cashSection(frame, frame.text('cashBookCashOutSection'), cashOut)}
    ${
      !!netByCurrency.length &&
      html`<table class="cb-net">
        <tbody class="iv-totals">
          ${netByCurrency.map(({ currency, total }) =>
            grandRow(
              inCurrency(frame.text('net'), currency),
              cashAmount(frame, total, currency),
              1,
            ),
          )}
        </tbody>
      </table>`
    }`,
    { logo, styles: summaryStyles },
  );
}

function sectionTitle(title: string): Markup {
  return html`<h2 class="cb-section-title">${title}</h2>`;
}

/** Texts first, figures in the last columns. */
function table(frame: DocumentFrame, head: string[], figures: number, rows: Insert[][]): Markup {
  // `figures` counts from the end of the row. With four headings and three figures the limit is 4
  // − 3 = 1, so column 0 stays plain and columns 1 to 3 get the number style. Heading and body
  // cells use the same rule, which keeps them aligned as long as each row has as many cells as
  // `head`.
  const className = (column: number) => (column < head.length - figures ? '' : 'iv-num');
  return html`<table>
    <thead>
      <tr>
        ${head.map((text, column) => html`<th class="${className(column)}">${text}</th>`)}
      </tr>
    </thead>
    <tbody>
      ${
        rows.length
          ? rows.map(
              (cells) =>
                html`<tr>
                  ${cells.map((cell, column) => html`<td class="${className(column)}">${cell}</td>`)}
                </tr>`,
            )
          : html`<tr>
              <td colspan="${head.length}" class="cb-empty">${frame.text('cashBookNoActivity')}</td>
            </tr>`
      }
    </tbody>
  </table>`;
}

/**
 * Stands outside the table as a flex row. The styles forbid a page break before it, so that a
 * total is not parted from the table it belongs to.
 */
function subtotalRow(label: string, amount: Markup): Markup {
  return html`<div class="cb-subtotal-row">
    <span>${label}</span>
    <span>${amount}</span>
  </div>`;
}

/**
 * Missing totals count as an empty list and print nothing. Otherwise each currency gets its own
 * row, with the currency named in the label.
 */
function totalsByCurrency(frame: DocumentFrame, totals: CurrencyTotal[] = []): Insert {
  return totals.map(({ currency, total }) =>
    subtotalRow(inCurrency(frame.text('total'), currency), cashAmount(frame, total, currency)),
  );
}

function salesSection(frame: DocumentFrame, groups: SalesByProductGroup[]): Insert {
  const title = frame.text('cashBookSalesByProduct');
  // Without groups there is no currency to put in the title, so an empty day gets the bare title
  // and a short note in place of a table.
  if (!groups.length) {
    return [
      sectionTitle(title),
      html`<div class="cb-empty">${frame.text('cashBookNoActivity')}</div>`,
    ];
  }
  const head = [
    frame.text('product'),
    frame.text('quantity'),
    frame.text('cashBookSalesCount'),
    frame.text('itemTotal'),
  ];
  // Each currency has its own title, table and closing rows, because revenue is formatted in the
  // group's currency. The cells must follow the order of `head`: the name first, then the three
  // figures. `subtotalRow` is passed on so that the closing rows get this page's markup.
  return groups.map((group) => [
    sectionTitle(`${title} (${currencyName(frame, group.currency)})`),
    table(
      frame,
      head,
      3,
      group.rows.map((row) => [
        html`<span class="iv-name"><bdi>${row.name}</bdi></span>
          <div class="cb-returned">${returnedNote(frame, row)}</div>`,
        figure(formatQty(row.quantitySold)),
        row.saleCount,
        html`<b>${cashAmount(frame, row.revenue, group.currency)}</b>`,
      ]),
    ),
    salesReconcileRowsHtml(frame, group, subtotalRow),
  ]);
}

function expensesSection(
  frame: DocumentFrame,
  { expenses, expensesTotals }: CashBookDetailedSummary,
): Insert {
  // Expenses in several currencies share one table, each amount formatted in its own, and the
  // totals below are split by currency. With no expenses the title stays, and the table shows its
  // no-activity row.
  return [
    sectionTitle(frame.text('cashBookExpensesSection')),
    table(
      frame,
      [frame.text('category'), frame.text('notes'), frame.text('amount')],
      1,
      expenses.map(({ category, notes, amount, currencyMode }) => [
        html`<bdi>${expenseCategoryLabel(frame, category)}</bdi>`,
        notes ? written(notes) : '—',
        html`<b>${cashAmount(frame, amount, currencyMode)}</b>`,
      ]),
    ),
    totalsByCurrency(frame, expensesTotals),
  ];
}

function refundsSection(
  frame: DocumentFrame,
  { balanceRefunds, balanceRefundsTotals }: CashBookDetailedSummary,
): Insert {
  // Unlike sales and expenses, this section disappears entirely, title included, when the list is
  // missing or empty.
  if (!balanceRefunds?.length) return null;
  return [
    sectionTitle(frame.text('drawerBalanceRefunds')),
    table(
      frame,
      [frame.text('cashBookRefundParty'), frame.text('notes'), frame.text('amount')],
      1,
      balanceRefunds.map(({ party, partyName, notes, amount, currencyMode }) => [
        html`<bdi>${partyName}</bdi> (${party})`,
        notes ? written(notes) : '—',
        html`<b>${cashAmount(frame, amount, currencyMode)}</b>`,
      ]),
    ),
    totalsByCurrency(frame, balanceRefundsTotals),
  ];
}

function cashSection(frame: DocumentFrame, title: string, lines: CashFlowLine[]): Insert {
  // Used for both cash in and cash out; just the title and the lines differ. `type` is printed as
  // it comes, so it must already be in the reader's language. `currency` is shown as its code and
  // also decides how the total is formatted.
  return [
    sectionTitle(title),
    table(
      frame,
      [frame.text('type'), frame.text('currency'), frame.text('amount')],
      1,
      lines.map(({ type, currency, total }) => [
        type,
        currency,
        html`<b>${cashAmount(frame, total, currency)}</b>`,
      ]),
    ),
  ];
}
