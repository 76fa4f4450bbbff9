/*
 * Lays out a sale or a return as a narrow receipt: heading, date, items, totals and footer, parted
 * by dividers. The kind of document picks both the heading and the totals, and the figures come
 * from the same helpers as the A4 invoice, so the two papers agree. Rows that do not apply are
 * passed on as false or undefined, which the template leaves out.
 */
import { html, type Markup } from '../core/text/html';
import type { SaleItem } from '../core/records/sales';
import type { DocumentFrame } from './document-frame';
import { DocumentMoney, documentNo, figure, NO_MONEY } from './document-money';
import {
  isFullyPaid,
  type PrintableSale,
  saleAdjustments,
  saleFigures,
  type SaleReceiptOptions,
} from './sale-figures';
import { DIVIDER, factRow, totalRow, totalsRow } from './thermal-rows';

/** The receipt of a sale, or the slip of a return, on a roll. */
export function buildHtml(
  frame: DocumentFrame,
  sale: PrintableSale,
  options: SaleReceiptOptions,
  widthMm: number,
  logo: string | null,
): string {
  // One formatter for the whole receipt, bound to the currency and rate of this sale.
  const money = new DocumentMoney(frame.currencyService, sale);
  const isReturn = sale.type === 'RETURN';
  return frame.thermalPage(
    frame.text('receipt'),
    widthMm,
    html`${frame.thermalHeaderHtml(logo)} ${DIVIDER}
      ${isReturn ? returnHeading(frame, sale) : saleHeading(frame, sale, options)}
      ${factRow(html`<bdi>${frame.formatDate(sale.saleDate)}</bdi>`)}
      ${frame.revisionStampHtml(sale.revisionCount, sale.lastRevisedAt, 'r-revision')} ${DIVIDER}
      ${sale.items?.map((item, index) => itemRow(frame, item, money, index + 1))} ${DIVIDER}
      ${isReturn ? returnTotals(frame, sale, money) : saleTotals(frame, sale, money)} ${DIVIDER}
      <footer class="r-footer">
        ${frame.noteBlockHtml(sale.notes, 'r-note')}
        <div>${frame.text('receiptThankYou')}</div>
        ${frame.brandFooterHtml()}
      </footer>`,
  );
}

/**
 * Number and table share one row to save paper; without a table the second half is left out.
 */
function saleHeading(frame: DocumentFrame, sale: PrintableSale, options: SaleReceiptOptions) {
  return factRow(
    html`${frame.text('invoice')} ${documentNo(sale.id)}`,
    options.tableNumber && html`${frame.text('table')}: <bdi>${options.tableNumber}</bdi>`,
  );
}

/**
 * The number of a return stands in the bold kind of row otherwise used for totals, followed by the
 * invoice it goes against when that is known.
 */
function returnHeading(frame: DocumentFrame, sale: PrintableSale) {
  return [
    totalRow(frame.text('returnReceiptTitle'), documentNo(sale.id)),
    sale.originalSaleId &&
      factRow(html`${frame.text('againstInvoice')} ${documentNo(sale.originalSaleId)}`),
  ];
}

export function itemRow(
  frame: DocumentFrame,
  item: SaleItem,
  money: DocumentMoney,
  lineNo: number,
): Markup {
  // The barcode belongs to the packaging that was sold, so an item without packaging, or with one
  // that has no barcode, has no such line.
  const { customName, productName, packaging, totalPrice } = item;
  return html`<section class="r-item">
    <div class="r-item-row">
      <div class="r-item-name">
        ${frame.lineNoHtml(lineNo)}<bdi>${customName || productName}</bdi>
      </div>
      <b>${money.base(totalPrice)}</b>
    </div>
    <div>${itemCalcText(frame, item, money)}</div>
    ${packaging?.barcode && html`<div class="r-small">${figure(packaging.barcode)}</div>`}
  </section>`;
}

/** "2 box (24 piece) × $10.00". Pieces need no name; parts of them do. */
export function itemCalcText(frame: DocumentFrame, item: SaleItem, money: DocumentMoney): Markup {
  const { quantity, priceAtSale } = item;
  const isWhole = Number.isInteger(quantity);
  // A whole count gets its unit only if the packaging holds more than single pieces: 2 boxes of 12
  // print as "2 box (24 piece)", while 2 packs of one print as "2".
  const unit = (!isWhole || frame.baseEquivalent(item)) && frame.unitHtml(item);
  // Three decimals keep weights in step: 0.25 prints as 0.250. Whole counts stay without decimals.
  const count = isWhole ? quantity : quantity.toFixed(3);
  // The fixed direction keeps count, sign and price in this order on an Arabic receipt too. The
  // odd line breaks inside the tags keep blanks out of the span.
  return html`<span dir="ltr"
    >${count}${unit && html` ${unit}`} × ${money.base(priceAtSale)}</span
  >`;
}

function saleTotals(frame: DocumentFrame, sale: PrintableSale, money: DocumentMoney) {
  const { paid, remaining } = saleFigures(sale, money);
  // The sum before adjustments, from the most exact field the sale has. A sale still waiting on
  // the device may have neither of the first two, and then its total of, say, 12.50 is also its
  // subtotal.
  const subtotal = sale.subtotalBase ?? sale.baseAmount ?? sale.totalAmount;
  // Adjustments stand between subtotal and total so that the column adds up. The client is named
  // only next to a debt, as the slip then shows who owes it.
  return [
    totalsRow(frame.text('subtotal'), money.base(subtotal)),
    saleAdjustments(frame, sale, money).map(([label, amount]) => totalsRow(label, amount)),
    totalRow(frame.text('total'), money.own(sale.totalAmount)),
    !isFullyPaid(sale) && [
      totalsRow(frame.text('paid'), money.own(paid)),
      totalsRow(frame.text('remainingDebt'), money.own(remaining)),
      clientRow(frame, sale),
    ],
  ];
}

/**
 * Shows how the money went back, leaving out a share that is no more than NO_MONEY. Of 33.00 with
 * 10.00 paid out, it lists 10.00 in cash and 23.00 on account. The client is named here whichever
 * way it went.
 */
function returnTotals(frame: DocumentFrame, sale: PrintableSale, money: DocumentMoney) {
  const { refunded, credited } = saleFigures(sale, money);
  return [
    totalRow(frame.text('totalReturned'), money.own(sale.totalAmount)),
    refunded > NO_MONEY && totalsRow(frame.text('refundedInCash'), money.own(refunded)),
    credited > NO_MONEY && totalsRow(frame.text('creditedToAccount'), money.own(credited)),
    clientRow(frame, sale),
  ];
}

/**
 * Without a name this gives back the empty value itself, and the row is left out.
 */
function clientRow(frame: DocumentFrame, { clientName }: PrintableSale) {
  return clientName && factRow(frame.text('client'), html`<bdi>${clientName}</bdi>`);
}
