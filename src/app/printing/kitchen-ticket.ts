/*
 * Builds the HTML page that tells the kitchen what to prepare, from order lines, a table name and
 * an optional order number. The frame gives the words, the date and the page around the body,
 * while the order lines become blocks of name, amount and notes. One markup serves receipt rolls
 * and page sizes alike, and the width decides which styles join it. The order number is left out
 * for null and undefined, but 0 would print.
 */
import { css, html, type Markup } from '../core/text/html';
import { roundTo } from '../core/numbers/numbers';
import type { TableOrderItem } from '../core/records/table-orders';
import type { DocumentFrame } from './document-frame';
import { documentNo, figure, written } from './document-money';
import { isPageSize, pageSizeName } from './paper';
import { DIVIDER } from './thermal-rows';
import { thermalStyles } from './thermal-styles';

/** A line of an order, as tables and the quick sale hand it to the kitchen. */
export type KitchenTicketLine = TableOrderItem;

const ticketStyles = css`
  body {
    font-size: 13pt;
  }
  .kt-title {
    text-align: center;
    font-size: 16pt;
  }
  .kt-order {
    text-align: center;
    font-size: 22pt;
    font-weight: 800;
  }
  .kt-facts {
    display: flex;
    flex-wrap: wrap;
    justify-content: space-between;
    column-gap: 2mm;
    font-size: 10pt;
  }
  .kt-line {
    margin-bottom: 2.5mm;
    break-inside: avoid;
  }
  .kt-name {
    font-size: 14pt;
    font-weight: bold;
  }
  .kt-quantity {
    font-size: 12pt;
  }
  .kt-notes {
    font-size: 10pt;
    font-style: italic;
    color: #444;
  }
  /* Arabic letters have no italics. */
  [dir='rtl'] .kt-notes {
    font-style: normal;
  }
`;

/** What the kitchen has to prepare; readable from the stove, and without prices. */
export function buildKitchenTicketHtml(
  frame: DocumentFrame,
  tableLabel: string,
  items: KitchenTicketLine[],
  widthMm: number,
  orderId?: number | null,
): string {
  // Two things hang on this: a page size gets sheetStyles and no roll class, any other width gets
  // the class and no sheet styles.
  const isPage = isPageSize(widthMm);
  const title = frame.text('kitchenTicket');
  return frame.page(
    title,
    [thermalStyles(widthMm), ticketStyles, isPage && sheetStyles(widthMm)],
    html`<body class="${isPage ? '' : 'roll'}">
      <h1 class="kt-title">${title}</h1>
      ${
        orderId != null &&
        html`<div class="kt-order">${frame.text('order')} ${documentNo(orderId)}</div>`
      }
      <div class="kt-facts">
        <div>${frame.text('table')}: <bdi>${tableLabel}</bdi></div>
        <div><bdi>${frame.formatDate(new Date().toISOString())}</bdi></div>
      </div>
      ${DIVIDER} ${items.map(ticketLine)}
    </body>`,
  );
}

/**
 * Stands last in the list of styles, so that its automatic body width wins over one of equal
 * weight set before it.
 */
function sheetStyles(widthMm: number): Markup {
  return css`
    @page {
      size: ${pageSizeName(widthMm)};
      margin: 20mm;
    }
    body {
      width: auto;
    }
  `;
}

function ticketLine({ customName, productName, quantity, sentQuantity, notes }: KitchenTicketLine) {
  // Only what was not sent yet counts: 5 ordered and 3 sent give × 2. Rounding removes the noise
  // of binary fractions: 0.3 - 0.1 is 0.19999999999999998 and prints as 0.2.
  const toPrepare = roundTo(quantity - sentQuantity, 3);
  return html`<section class="kt-line">
    <div class="kt-name"><bdi>${customName || productName}</bdi></div>
    <div class="kt-quantity">${figure(`× ${toPrepare}`)}</div>
    ${notes && html`<div class="kt-notes">${written(notes)}</div>`}
  </section>`;
}
