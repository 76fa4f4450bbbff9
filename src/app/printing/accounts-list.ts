/*
 * Builds a complete HTML document that lists accounts in a table, with the store name, date and
 * number of rows above it. The caller supplies the finished texts, and the direction picks both
 * the layout and the language tag, Arabic for rtl and English otherwise.
 */
import { css, html, type Markup } from '../core/text/html';

/** The list of clients or suppliers, worded by the page that prints it. */
export interface AccountsListPrint {
  direction: 'rtl' | 'ltr';
  storeName: string;
  /** "Clients" or "Suppliers". */
  heading: string;
  date: string;
  columns: readonly { label: string; isFigure?: boolean }[];
  /**
   * Cells match `columns` by position, so both must keep the same order.
   */
  rows: readonly (readonly (string | number)[])[];
}

/**
 * `break-inside: avoid` on rows keeps an entry from being split across two sheets.
 */
const styles = css`
  @page {
    margin: 1.5cm;
  }
  body {
    margin: 0;
    font: 13px/1.5 sans-serif;
  }
  h1 {
    margin: 0;
    font-size: 17px;
  }
  p {
    margin: 2px 0 12px;
    color: #666;
    font-size: 12px;
  }
  table {
    width: 100%;
    border-collapse: collapse;
  }
  th,
  td {
    padding: 4px 7px;
    border: 1px solid #bbb;
    text-align: start;
  }
  th {
    background: #eee;
  }
  tr {
    break-inside: avoid;
  }
  tbody tr:nth-child(even) {
    background: #f7f7f7;
  }
  .figure {
    text-align: right;
    white-space: nowrap;
  }
`;

/**
 * Figures are isolated as left-to-right so that signs and separators keep their order on an rtl
 * page. Other cells take the direction of their own text. A cell without a matching column is
 * treated as text.
 */
export function accountsListPage(list: AccountsListPrint): Markup {
  const { direction, storeName, heading, date, columns, rows } = list;
  return html`<!doctype html>
    <html dir="${direction}" lang="${direction === 'rtl' ? 'ar' : 'en'}">
      <head>
        <meta charset="utf-8" />
        <title>${heading} - ${storeName}</title>
        <style>
          ${styles}
        </style>
      </head>
      <body>
        <h1><bdi>${storeName}</bdi> — ${heading}</h1>
        <p><bdi dir="ltr">${date}</bdi> • ${rows.length} ${heading}</p>
        <table>
          <thead>
            <tr>
              ${columns.map(
                ({ label, isFigure }) => html`<th class="${isFigure && 'figure'}">${label}</th>`,
              )}
            </tr>
          </thead>
          <tbody>
            ${rows.map(
              (row) =>
                html`<tr>
                  ${row.map((text, index) =>
                    columns[index]?.isFigure
                      ? html`<td class="figure"><bdi dir="ltr">${text}</bdi></td>`
                      : html`<td><bdi>${text}</bdi></td>`,
                  )}
                </tr>`,
            )}
          </tbody>
        </table>
      </body>
    </html>`;
}
