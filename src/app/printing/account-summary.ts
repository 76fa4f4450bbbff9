import { html, type Markup } from '../core/text/html';
import type { DateTime } from '../core/records/values';
import type { DocumentFrame } from './document-frame';
import { type DocumentMoney, NO_MONEY } from './document-money';

/** A balance of the client or supplier, in the document's currency. Above 0 it is a debt. */
export interface AccountBalanceRow {
  /** Before the document, right after it, and today. */
  kind: 'previous' | 'atIssue' | 'live';
  amount: number;
  dateIso: DateTime;
}

const LABELS = {
  previous: 'previousBalance',
  atIssue: 'balanceAfterThisInvoice',
  live: 'accountBalanceToday',
} as const;

/** The balances worth telling: none at all when nobody owes anything. */
export function statementBalanceRows(balances: {
  before: number | null;
  after: number | null;
  live: number | null;
  documentDateIso: DateTime;
  nowIso: DateTime;
}): AccountBalanceRow[] {
  const { before, after, live, documentDateIso, nowIso } = balances;
  const rows: AccountBalanceRow[] = [];
  if (before !== null && after !== null) {
    rows.push({ kind: 'previous', amount: before, dateIso: documentDateIso });
    rows.push({ kind: 'atIssue', amount: after, dateIso: documentDateIso });
  }
  if (live !== null) rows.push({ kind: 'live', amount: live, dateIso: nowIso });
  return rows.some(({ amount }) => Math.abs(amount) >= NO_MONEY) ? rows : [];
}

type Party = 'client' | 'supplier';

/** The account of the document's client or supplier; balances come in the base currency. */
export function accountSummaryHtml(
  frame: DocumentFrame,
  money: DocumentMoney,
  documentDateIso: DateTime,
  balances: Record<'before' | 'after' | 'live', number | null | undefined>,
  party: Party = 'client',
): Markup | '' {
  const converted = (balance: number | null | undefined) =>
    balance == null ? null : money.converted(balance);
  const rows = statementBalanceRows({
    before: converted(balances.before),
    after: converted(balances.after),
    live: converted(balances.live),
    documentDateIso,
    nowIso: new Date().toISOString(),
  });
  return accountBlockHtml(frame, rows, (amount) => money.own(amount), party);
}

export function accountBlockHtml(
  frame: DocumentFrame,
  rows: AccountBalanceRow[],
  format: (amount: number) => Markup,
  party: Party = 'client',
): Markup | '' {
  if (!rows.length) return '';
  return html`<section class="iv-account">
    <div class="iv-account-title">${frame.text('accountSummary')}</div>
    ${rows.map(
      ({ kind, amount, dateIso }) =>
        html`<div class="iv-account-line iv-${kind}">
          <span>
            ${frame.text(LABELS[kind])}
            <small>(<bdi>${frame.formatDateOnly(dateIso)}</bdi>)</small>
          </span>
          <span>${format(Math.abs(amount))} ${balanceTag(frame, amount, party)}</span>
        </div>`,
    )}
  </section>`;
}

/** Arabic names the side that owes, so a debt to the supplier reads the other way round. */
const TAGS = {
  client: { credit: 'invoiceBalanceCredit', due: 'invoiceBalanceDue' },
  supplier: { credit: 'supplierBalanceCredit', due: 'supplierBalanceDue' },
} as const;

function balanceTag(frame: DocumentFrame, amount: number, party: Party): Markup {
  if (Math.abs(amount) < NO_MONEY) {
    return html`<b class="iv-tag iv-settled">${frame.text('balanceSettled')}</b>`;
  }
  const state = amount < 0 ? 'credit' : 'due';
  return html`<b class="iv-tag iv-${state}">${frame.text(TAGS[party][state])}</b>`;
}
