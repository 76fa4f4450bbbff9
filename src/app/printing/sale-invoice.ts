/*
 * Lays out a sale or a return as one page of HTML: banners, heading, item table, totals, account
 * summary and note. The frame supplies the page, the translated texts and the shared blocks, while
 * one DocumentMoney made from the sale formats each amount. Item prices and adjustments are kept
 * in the base currency and converted for printing; the total, paid and remaining amounts are
 * already in the sale's own currency and print as they are.
 */
import { html, type Insert } from '../core/text/html';
import type { SaleItem } from '../core/records/sales';
import { accountSummaryHtml } from './account-summary';
import type { DocumentFrame } from './document-frame';
import { DocumentMoney, documentNo } from './document-money';
import {
  debtRow,
  footRow,
  fullyPaidRow,
  grandRow,
  paidRow,
  returnTotalsRowsHtml,
} from './page-totals';
import {
  isFullyPaid,
  type PrintableSale,
  saleAdjustments,
  saleFigures,
  type SaleReceiptOptions,
} from './sale-figures';

/** Columns that the label of a total spans. */
const LABEL_COLUMNS = 5;

/** The invoice of a sale, or the document of a return, on A4 or A5. */
export function buildSaleA4Html(
  frame: DocumentFrame,
  sale: PrintableSale,
  options: SaleReceiptOptions,
  logo: string | null,
  /** The client's balance today, in the base currency. */
  clientBalance: number | null,
  pageWidthMm = 210,
): string {
  // Made from the sale itself, so that amounts follow the currency and rate of that sale and not
  // those of today.
  const money = new DocumentMoney(frame.currencyService, sale);
  const isReturn = sale.type === 'RETURN';
  // Cancelling does two things below: it puts up the banner and it leaves out the account summary.
  const isCancelled = sale.status === 'CANCELLED';
  const title = frame.text(isReturn ? 'returnReceiptTitle' : 'saleInvoiceTitle');
  // The totals sit in a second table body so that they line up with the item columns. There are
  // six columns, so a label spanning five leaves the last one for the amount; a column added here
  // needs LABEL_COLUMNS changed too.
  return frame.a4Page(
    `${title} #${sale.id}`,
    pageWidthMm,
    html`${frame.a4HeaderHtml(logo)} ${frame.cancelledBannerHtml(isCancelled)}
      ${frame.returnedBannerHtml(frame.returnedBannerState(sale))}
      ${frame.a4HeadingHtml(title, underTitle(frame, sale), facts(frame, sale, options))}
      <table>
        <thead>
          <tr>
            <th>#</th>
            <th>${frame.text('product')}</th>
            <th class="iv-num">${frame.text('quantity')}</th>
            <th class="iv-num">${frame.text('unit')}</th>
            <th class="iv-num">${frame.text('unitPrice')}</th>
            <th class="iv-num">${frame.text('itemTotal')}</th>
          </tr>
        </thead>
        <tbody>
          ${sale.items?.map((item, index) => itemRow(frame, item, money, index + 1))}
        </tbody>
        <tbody class="iv-totals">
          ${isReturn ? returnTotals(frame, sale, money) : saleTotals(frame, sale, money)}
        </tbody>
      </table>
      ${
        !isCancelled &&
        accountSummaryHtml(frame, money, sale.saleDate, {
          before: sale.clientBalanceBefore,
          after: sale.clientBalanceAfter,
          live: clientBalance,
        })
      }
      ${frame.noteBlockHtml(sale.notes, 'iv-note')}`,
    { logo, closing: html`<div class="iv-thanks">${frame.text('receiptThankYou')}</div>` },
  );
}

/**
 * Gives the revision stamp and, for a return that knows its sale, the number of the invoice it
 * goes against. The template leaves out an entry that is false or undefined.
 */
function underTitle(frame: DocumentFrame, sale: PrintableSale): Insert {
  const returned = sale.type === 'RETURN' && sale.originalSaleId;
  return [
    frame.revisionStampHtml(sale.revisionCount, sale.lastRevisedAt, 'iv-revision'),
    returned &&
      html`<div class="iv-subtitle">${frame.text('againstInvoice')} ${documentNo(returned)}</div>`,
  ];
}

/**
 * Number and date are there for each document; table and client join them when they are filled in.
 * The bdi elements keep a name or date in one script from reordering the text around it in the
 * other.
 */
function facts(
  frame: DocumentFrame,
  sale: PrintableSale,
  { tableNumber }: SaleReceiptOptions,
): [string, Insert][] {
  const rows: [string, Insert][] = [
    [frame.text('invoice'), documentNo(sale.id)],
    [frame.text('date'), html`<bdi>${frame.formatDate(sale.saleDate)}</bdi>`],
  ];
  if (tableNumber) rows.push([frame.text('table'), html`<bdi>${tableNumber}</bdi>`]);
  if (sale.clientName) rows.push([frame.text('client'), html`<bdi>${sale.clientName}</bdi>`]);
  return rows;
}

/**
 * An empty custom name falls back to the product name as well, because of the || operator. An item
 * without a unit gets a dash, so its cell is not left blank.
 */
function itemRow(frame: DocumentFrame, item: SaleItem, money: DocumentMoney, lineNo: number) {
  const { customName, productName, quantity, priceAtSale, totalPrice } = item;
  return html`<tr>
    <td>${lineNo}</td>
    <td class="iv-name"><bdi>${customName || productName}</bdi></td>
    <td class="iv-num">${quantity}</td>
    <td class="iv-num">${frame.unitHtml(item) ?? '—'}</td>
    <td class="iv-num">${money.base(priceAtSale)}</td>
    <td class="iv-num iv-sum">${money.base(totalPrice)}</td>
  </tr>`;
}

/**
 * Adjustments come first, then the total, then what was paid. A sale without a payment status
 * counts as fully paid and shows no debt; one with 20.00 paid out of 33.00 shows both 20.00 and
 * the remaining 13.00.
 */
function saleTotals(frame: DocumentFrame, sale: PrintableSale, money: DocumentMoney): Insert {
  const { paid, remaining } = saleFigures(sale, money);
  return [
    saleAdjustments(frame, sale, money).map(([label, amount]) =>
      footRow(label, amount, LABEL_COLUMNS),
    ),
    grandRow(frame.text('total'), money.own(sale.totalAmount), LABEL_COLUMNS),
    isFullyPaid(sale)
      ? fullyPaidRow(frame, LABEL_COLUMNS)
      : [
          paidRow(frame.text('paid'), money.own(paid), LABEL_COLUMNS),
          debtRow(frame.text('remainingDebt'), money.own(remaining), LABEL_COLUMNS),
        ],
  ];
}

/**
 * Splits the returned total into cash and credit: with a base amount of 33 and 10 paid, 10 was
 * refunded and 23 credited. The callback keeps money bound to its object when the shared rows
 * format the amounts.
 */
function returnTotals(frame: DocumentFrame, sale: PrintableSale, money: DocumentMoney): Insert {
  const { refunded, credited } = saleFigures(sale, money);
  return returnTotalsRowsHtml(
    frame,
    sale.totalAmount,
    refunded,
    credited,
    LABEL_COLUMNS,
    (amount) => money.own(amount),
  );
}
