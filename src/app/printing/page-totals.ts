/*
 * Builds the HTML rows that stand below the lines of an item table. One factory fixes the two
 * class names, and the functions it returns take a label, a value and the number of columns the
 * label covers. The totals of a return combine those functions with a formatter passed in by the
 * caller, so amounts arrive as plain numbers and leave as markup.
 */
import { html, type Insert, type Markup } from '../core/text/html';
import type { DocumentFrame } from './document-frame';
import { NO_MONEY } from './document-money';

/** A total under an item table: its label spans all columns but the last. */
function row(className: string, valueClass: string) {
  return (label: Insert, value: Insert, labelColumns: number): Markup =>
    html`<tr class="${className}">
      <td colspan="${labelColumns}">${label}</td>
      <td class="${valueClass}">${value}</td>
    </tr>`;
}

export const footRow = row('', '');
export const grandRow = row('iv-grand-row', 'iv-grand-value');
export const paidRow = row('iv-paid-row', '');
export const debtRow = row('iv-debt-row', '');
const settledRow = row('iv-paid-row', 'iv-fully-paid');

export function fullyPaidRow(frame: DocumentFrame, labelColumns: number): Markup {
  return settledRow(frame.text('paid'), frame.text('fullyPaid'), labelColumns);
}

/** The totals of goods that came back; amounts are in the document's currency. */
export function returnTotalsRowsHtml(
  frame: DocumentFrame,
  returned: number,
  refunded: number,
  credited: number,
  labelColumns: number,
  format: (amount: number) => Markup,
): Insert {
  // The returned total has its row even at zero; a refund or credit not above NO_MONEY puts false
  // in the list instead of a row.
  return [
    grandRow(frame.text('totalReturned'), format(returned), labelColumns),
    refunded > NO_MONEY && paidRow(frame.text('refundedInCash'), format(refunded), labelColumns),
    credited > NO_MONEY && paidRow(frame.text('creditedToAccount'), format(credited), labelColumns),
  ];
}
