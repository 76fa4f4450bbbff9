/*
 * Builds the printable account statement as HTML: a header with name and period, an optional
 * summary, the table of movements, the open invoices and lines for both signatures. The wording,
 * amounts and closing balance come from the account statement helpers and the page shell from the
 * frame; the functions here only arrange them. Parts without data return an empty string and so
 * leave no trace on the page. Statement and frame are passed down through each function, and
 * nothing is kept between calls.
 */
import { fillText } from '../core/i18n/fill-text';
import { css, html, type Markup } from '../core/text/html';
import {
  type AccountStatementPrint,
  type AccountStatementPrintRow,
  fixedAmount,
  statementAgeText,
  statementAmount,
  statementClosing,
  statementPeriod,
  statementSummary,
  statementWording,
} from './account-statement';
import { cashBookA4Styles } from './cash-book-page';
import type { DocumentFrame } from './document-frame';
import { figure } from './document-money';
import { signatureLines, signedPageHeader, signedPageStyles } from './signed-page';

/**
 * These rules come after those of the signed page and the cash book, so they win where specificity
 * is equal. The iv- and cb- classes used in the markup are not defined here.
 */
const styles = css`
  .st-name {
    font-weight: bold;
    color: #0f172a;
  }
  .st-summary {
    width: 100%;
    max-width: 110mm;
    margin-bottom: 6mm;
    padding: 2.5mm 3.5mm;
    border: 0.3mm solid #e2e8f0;
    border-radius: 2mm;
    break-inside: avoid;
  }
  .st-summary div {
    display: flex;
    justify-content: space-between;
    gap: 5mm;
  }
  .st-remaining {
    margin-top: 1.5mm;
    padding-top: 1.5mm;
    border-top: 0.3mm solid #0f172a;
    font-size: 11pt;
    font-weight: bold;
  }
  .st-own-amount {
    font-size: 7pt;
    color: #64748b;
  }
  /* Goods stay with their document. */
  .st-movement {
    break-inside: avoid;
  }
  .st-items td {
    padding-top: 1mm;
    border-top: 0.2mm dotted #94a3b8;
    font-size: 8pt;
    color: #64748b;
  }
  .st-items td:first-child {
    border-top: 0;
  }
  .st-totals td {
    border-top: 0.3mm solid #0f172a;
    font-weight: bold;
  }
  .st-open {
    margin-bottom: 4mm;
    font-size: 9pt;
  }
  .st-currency {
    margin-bottom: 1mm;
    font-size: 7.5pt;
  }
`;

/** An account statement on A4 or A5, to be signed by both sides. */
export function buildAccountStatementA4Html(
  frame: DocumentFrame,
  statement: AccountStatementPrint,
  logo: string | null,
  pageWidthMm = 210,
): string {
  // Title and signature wording are taken from one call, so the page title and the printed heading
  // cannot differ. The width defaults to A4; a caller wanting A5 passes its own.
  const { title, sign } = statementWording(frame, statement);
  return frame.a4Page(
    title,
    pageWidthMm,
    html`${signedPageHeader(
      frame,
      logo,
      title,
      html`<div class="st-name"><bdi>${statement.accountName}</bdi></div>
        <div>${statementPeriod(frame, statement)}</div>
        <div>${frame.printedOnHtml()}</div>`,
    )}
    ${summaryPanel(frame, statement)} ${movementsTable(frame, statement)}
    ${openInvoicesLine(frame, statement)}`,
    {
      logo,
      styles: css`
        ${signedPageStyles(frame, 16)}
        ${cashBookA4Styles}
        ${styles}
      `,
      closing: signatureLines(sign, frame.text('stmtPrintSignAccountant')),
      footNote: html`<div class="st-currency">${currencyNote(frame, statement)}</div>`,
    },
  );
}

/**
 * Lists the summary lines, then sets the remaining balance apart in bold. Without a summary in the
 * statement the whole panel is left out, the remaining balance included.
 */
function summaryPanel(frame: DocumentFrame, statement: AccountStatementPrint): Markup | '' {
  if (!statement.summary) return '';
  const { remaining } = statementWording(frame, statement);
  // sub is a second figure for the same balance; its row, with an empty label, is built only when
  // there is one.
  const { currency, main, sub } = statementClosing(frame, statement);
  return html`<section class="st-summary">
    ${statementSummary(frame, statement).map(
      ([label, amount]) =>
        html`<div>
          <span>${label}</span>
          <span>${amount}</span>
        </div>`,
    )}
    <div class="st-remaining">
      <span>${remaining} (${currency})</span>
      <span>${figure(main)}</span>
    </div>
    ${
      sub &&
      html`<div>
        <span></span>
        <span>${figure(sub)}</span>
      </div>`
    }
  </section>`;
}

/**
 * Five columns: date, text, debit, credit and running balance. The totals row keeps to them with
 * one cell over two columns and three amounts, so a new column means changing both colspans as
 * well.
 */
function movementsTable(frame: DocumentFrame, statement: AccountStatementPrint): Markup {
  const { rows, totalDebits, totalCredits, closingBalance, currency } = statement;
  // The totals stand in a last tbody and not in a tfoot, which browsers may repeat on every
  // printed page.
  return html`<table>
    <thead>
      <tr>
        <th>${frame.text('date')}</th>
        <th>${frame.text('stmtPrintStatement')}</th>
        <th class="iv-num">${frame.text('stmtColOnHim')}</th>
        <th class="iv-num">${frame.text('stmtColForHim')}</th>
        <th class="iv-num">${frame.text('balance')}</th>
      </tr>
    </thead>
    ${
      rows.length
        ? rows.map((row) => movement(frame, statement, row))
        : html`<tr>
            <td colspan="5" class="cb-empty">${frame.text('cashBookNoActivity')}</td>
          </tr>`
    }
    <tbody class="iv-totals">
      <tr class="st-totals">
        <td colspan="2">${frame.text('stmtPrintTotal')}</td>
        ${[totalDebits, totalCredits, closingBalance].map(
          (amount) => html`<td>${figure(fixedAmount(frame, amount, currency))}</td>`,
        )}
      </tr>
    </tbody>
  </table>`;
}

/**
 * Each movement is a tbody of its own, holding its row and the row of its goods, so the rule
 * against page breaks covers both together. A table may have many such bodies.
 */
function movement(
  frame: DocumentFrame,
  { currency, showItems }: AccountStatementPrint,
  row: AccountStatementPrintRow,
): Markup {
  const { date, referenceLabel, description, debit, credit, runningBalance, itemsPreview } = row;
  const cell = (amount: number) => {
    // Usually one side of a movement is 0, and a dash keeps it from reading as an amount.
    if (!amount) return html`<td class="iv-num">—</td>`;
    // The helper may give a second figure beside the main one; it is printed small beneath it, and
    // its presence is also what currencyNote looks for.
    const { main, sub } = statementAmount(frame, row, amount, currency);
    return html`<td class="iv-num">
      ${figure(main)} ${sub && html`<div class="st-own-amount">${figure(sub)}</div>`}
    </td>`;
  };
  // Filtering out empty parts keeps a lone label or description free of a stray dot. The bdi
  // elements stop Arabic and Latin text from reordering each other. The double negation turns the
  // item count into a boolean, so a 0 never reaches the markup.
  return html`<tbody class="st-movement">
    <tr>
      <td><bdi>${date}</bdi></td>
      <td><bdi>${[referenceLabel, description].filter(Boolean).join(' · ')}</bdi></td>
      ${cell(debit)} ${cell(credit)}
      <td class="iv-num iv-sum">${figure(fixedAmount(frame, runningBalance, currency))}</td>
    </tr>
    ${
      showItems &&
      !!itemsPreview?.length &&
      html`<tr class="st-items">
        <td></td>
        <td colspan="4">${itemsPreview.map((item) => html`<div><bdi>${item}</bdi></div>`)}</td>
      </tr>`
    }
  </tbody>`;
}

/**
 * Names the invoices that make up the open balance, each with its remaining amount and age; with
 * none, the paragraph is left out.
 */
function openInvoicesLine(
  frame: DocumentFrame,
  { openInvoices, currency }: AccountStatementPrint,
): Markup | '' {
  if (!openInvoices?.length) return '';
  const invoices = openInvoices.map(({ label, remaining, ageDays }, index) => {
    const amount = figure(fixedAmount(frame, remaining, currency));
    const age = statementAgeText(frame, ageDays);
    // The bar goes before each invoice but the first, so three invoices get two bars. Its
    // non-breaking spaces keep it from standing alone at the end or start of a line.
    return html`${index > 0 && '\u00a0|\u00a0'}<bdi>${label}</bdi> — ${amount} (${age})`;
  });
  return html`<p class="st-open"><b>${frame.text('stmtWhyOpen')}:</b> ${invoices}</p>`;
}

/**
 * Chooses the note on currency under the page. One movement with a second figure is enough for the
 * mixed note, because the reader then sees two amounts in a cell.
 */
function currencyNote(frame: DocumentFrame, { rows, currency }: AccountStatementPrint): string {
  const isMixed = rows.some((row) => {
    // Takes the debit, or the credit where the debit is 0: with 0 and 500 it tests 500. A row with
    // neither is skipped, as its cells show dashes and no second figure.
    const amount = row.debit || row.credit;
    return amount && statementAmount(frame, row, amount, currency).sub;
  });
  const note = isMixed ? 'stmtPrintMixedCurrencyNote' : 'stmtPrintCurrencyNote';
  return fillText(frame.text(note), { cur: currency });
}
