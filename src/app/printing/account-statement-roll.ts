/*
 * Lays an account statement out for a thermal roll: whose account it is, an optional summary of
 * the period, a block for each movement, the closing balance and a footer. Wording and currency
 * rules come from the account-statement helpers, so what is decided here is the sign of a movement
 * and which optional sections appear. The finished markup goes to the frame's thermal page, which
 * returns the document as a string.
 */
import { html, type Markup } from '../core/text/html';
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
import type { DocumentFrame } from './document-frame';
import { figure } from './document-money';
import { DIVIDER, factRow, totalRow } from './thermal-rows';

/** An account statement on a roll; it has no room for goods. */
export function buildAccountStatementHtml(
  frame: DocumentFrame,
  statement: AccountStatementPrint,
  widthMm: number,
): string {
  const { title, remaining } = statementWording(frame, statement);
  const { rows, summary, openInvoices } = statement;
  // The words in `remaining` tell who owes whom, so this amount comes without its sign: a closing
  // balance of −40 picks the credit wording and prints 40.
  const closing = statementClosing(frame, statement);
  return frame.thermalPage(
    title,
    widthMm,
    html`<h1 class="r-title">${frame.text('accountStatementPrintTitle')}</h1>
      ${DIVIDER}
      <div class="r-centred">
        <div class="r-small">${statement.accountTypeLabel}</div>
        <b><bdi>${statement.accountName}</bdi></b>
        <div>${statementPeriod(frame, statement)}</div>
      </div>
      ${
        summary && [
          DIVIDER,
          statementSummary(frame, statement).map(([label, amount]) => factRow(label, amount)),
        ]
      }
      ${DIVIDER}
      ${
        rows.length
          ? rows.map((row) => movement(frame, statement, row))
          : html`<div class="r-small">${frame.text('cashBookNoActivity')}</div>`
      }
      ${DIVIDER} ${totalRow(remaining, figure(closing.main))}
      ${closing.sub && factRow('', figure(closing.sub))}
      ${!!openInvoices?.length && openInvoicesLine(frame, statement)}
      <div class="r-small">${frame.printedOnHtml()}</div>
      ${DIVIDER}
      <footer class="r-footer">
        <div class="r-small">${frame.text('accountStatementConfirmBalance')}</div>
        ${frame.brandFooterHtml()}
      </footer>`,
  );
}

function movement(
  frame: DocumentFrame,
  { accountType, currency }: AccountStatementPrint,
  row: AccountStatementPrintRow,
): Markup {
  const { date, time, referenceLabel, description, debit, credit, runningBalance } = row;
  // What raises the balance has a plus: a client's debt, or the shop's debt to a supplier.
  const net = accountType === 'SUPPLIER' ? credit - debit : debit - credit;
  // The amount below is formatted from the absolute net, so this sign alone tells the direction.
  // Equal debit and credit give 0 and no sign.
  const sign = net > 0 ? '+' : net < 0 ? '−' : '';
  const { main, sub } = statementAmount(frame, row, Math.abs(net), currency);
  // The sign goes inside figure() to stay with its number in right-to-left text. A debit of 100
  // paid as 1,500,000 SYP prints both amounts with a plus, while the running balance keeps
  // whatever sign it has.
  return html`<section class="r-item">
    <div class="r-item-row">
      <b><bdi>${[date, time].filter(Boolean).join(' ')}</bdi></b>
      <b><bdi>${referenceLabel}</bdi></b>
    </div>
    ${description && html`<div class="r-small"><bdi>${description}</bdi></div>`}
    <div class="r-item-row">
      <div>${figure(sign + main)}</div>
      <div>${figure(fixedAmount(frame, runningBalance, currency))}</div>
    </div>
    ${sub && html`<div class="r-small">${figure(sign + sub)}</div>`}
  </section>`;
}

/**
 * Call this with a non-empty list: the builder checks the length first, and the `!` below relies
 * on that.
 */
function openInvoicesLine(frame: DocumentFrame, statement: AccountStatementPrint): Markup {
  const invoices = statement.openInvoices!.map(({ label, remaining, ageDays }, index) => {
    const amount = figure(fixedAmount(frame, remaining, statement.currency));
    const age = statementAgeText(frame, ageDays);
    return html`${index > 0 && '، '}<bdi>${label}</bdi> ${amount} (${age})`;
  });
  return html`<div class="r-small">${frame.text('stmtWhyOpen')}: ${invoices}</div>`;
}
