/*
 * Turns the data of one payment into a complete HTML page. Labels, values and the amount arrive as
 * finished text, so nothing is translated, converted or rounded here. The styles are embedded in
 * the page's head, so the page needs no style sheet from elsewhere.
 */
import type { InvoiceSettings } from '../core/records/settings';
import { css, html, type Markup } from '../core/text/html';

/** The shop as it stands at the head of a receipt. */
export interface ReceiptBusinessInfo extends InvoiceSettings {
  storeName: string;
}

export interface PaymentReceipt {
  business: ReceiptBusinessInfo;
  /**
   * Becomes the dir of the whole page, which decides the side that table cells align to and
   * whether the heading is letter-spaced.
   */
  direction: 'rtl' | 'ltr';
  heading: string;
  receiptNumber: string;
  /** Stands where a receipt no longer counts. */
  mark: string | null;
  /** Label and value; rows without a value are left out. */
  rows: readonly { label: string; value: string | null }[];
  amount: { label: string; value: string };
  footer: string;
}

/**
 * Keeps the order phones, address, tax number and drops null, undefined and empty entries: with
 * just phone1 and an address set, two lines come back. The type predicate lets the filtered list
 * count as string[].
 */
export function businessLines({ phone1, phone2, address, taxNumber }: InvoiceSettings): string[] {
  return [phone1, phone2, address, taxNumber].filter((line): line is string => !!line);
}

/**
 * Right-to-left headings reset the letter spacing because it would pull joined Arabic letters
 * apart. Borders name no colour and so take that of the text.
 */
const styles = css`
  body {
    max-width: 420px;
    margin: 0 auto;
    padding: 16px;
    font: 14px/1.5 sans-serif;
  }
  header {
    padding-bottom: 10px;
    border-bottom: 2px solid;
    text-align: center;
  }
  h1 {
    margin: 16px 0 0;
    font-size: 16px;
    letter-spacing: 0.12em;
    text-align: center;
    text-transform: uppercase;
  }
  [dir='rtl'] h1 {
    letter-spacing: 0;
  }
  .number,
  footer {
    font-size: 12px;
    text-align: center;
  }
  .mark {
    width: fit-content;
    margin: 10px auto 0;
    padding: 2px 14px;
    border: 2px solid;
    font-weight: bold;
  }
  table {
    width: 100%;
    margin: 14px 0;
    border-collapse: collapse;
  }
  th,
  td {
    padding: 6px 0;
    text-align: start;
    vertical-align: top;
  }
  th {
    width: 36%;
    font-weight: normal;
  }
  .amount > * {
    padding-top: 10px;
    border-top: 2px solid;
    font-size: 18px;
    font-weight: bold;
  }
  footer {
    padding-top: 8px;
    border-top: 1px solid;
  }
`;

/** The receipt for money that changed hands, on a small page of its own. */
export function paymentReceiptPage(receipt: PaymentReceipt): Markup {
  const { business, direction, heading, receiptNumber, mark, rows, amount, footer } = receipt;
  // Names, contact lines and row values sit in bdi so that text of the other direction cannot
  // reorder what is around it. The amount is also forced left to right, which keeps its sign,
  // digits and currency in order on an Arabic page.
  return html`<!doctype html>
    <html dir="${direction}">
      <head>
        <meta charset="utf-8" />
        <title>${heading}</title>
        <style>
          ${styles}
        </style>
      </head>
      <body>
        <header>
          <b><bdi>${business.storeName}</bdi></b>
          ${businessLines(business).map((line) => html`<div><bdi>${line}</bdi></div>`)}
        </header>
        <h1>${heading}</h1>
        <div class="number">${receiptNumber}</div>
        ${mark && html`<div class="mark">${mark}</div>`}
        <table>
          ${rows
            .filter(({ value }) => value)
            .map(
              ({ label, value }) =>
                html`<tr>
                  <th>${label}</th>
                  <td><bdi>${value}</bdi></td>
                </tr>`,
            )}
          <tr class="amount">
            <th>${amount.label}</th>
            <td><bdi dir="ltr">${amount.value}</bdi></td>
          </tr>
        </table>
        <footer>${footer}</footer>
      </body>
    </html>`;
}
