/*
 * Builds the A4 or A5 page for a purchase or a supplier return. The purchase type steers the
 * title, the subtitle, the totals and whether a cost statement follows the items. A single
 * DocumentMoney, made from the purchase, goes to the helpers that print amounts, and
 * purchaseFigures supplies the numbers for both kinds of totals. The finished body goes to the
 * frame, which wraps it as a page.
 */
import { html, type Insert, type Markup } from '../core/text/html';
import type { Purchase, PurchaseItem } from '../core/records/purchases';
import { accountSummaryHtml } from './account-summary';
import type { DocumentFrame } from './document-frame';
import { DocumentMoney, documentNo, written } from './document-money';
import {
  debtRow,
  footRow,
  fullyPaidRow,
  grandRow,
  paidRow,
  returnTotalsRowsHtml,
} from './page-totals';
import { landedCost, purchaseAdjustments, purchaseFigures } from './purchase-figures';
import { isFullyPaid } from './sale-figures';

/** Columns that the label of a total spans. */
const LABEL_COLUMNS = 6;
/**
 * The cost statement has six columns, one fewer than the item table, so its labels span five.
 * Adding a column to either table means changing its constant too.
 */
const COST_LABEL_COLUMNS = 5;

/** A purchase, or goods sent back to the supplier, on A4 or A5. */
export function buildPurchaseA4Html(
  frame: DocumentFrame,
  purchase: Purchase,
  logo: string | null,
  pageWidthMm = 210,
  /** The supplier's balance today, in the base currency. */
  supplierBalance: number | null = null,
): string {
  // Created once per page so that items, totals, cost statement and account summary share the same
  // currency settings.
  const money = new DocumentMoney(frame.currencyService, purchase);
  const isReturn = purchase.type === 'RETURN';
  const isCancelled = purchase.status === 'CANCELLED';
  const title = frame.text(isReturn ? 'returnReceiptTitle' : 'purchaseInvoiceTitle');
  // A cancelled purchase still prints its items and totals, but without the account summary. A
  // return leaves out the cost statement even when the record carries extra costs.
  return frame.a4Page(
    `${title} #${purchase.id}`,
    pageWidthMm,
    html`${frame.a4HeaderHtml(logo)} ${frame.cancelledBannerHtml(isCancelled)}
      ${frame.returnedBannerHtml(frame.returnedBannerState(purchase))}
      ${frame.a4HeadingHtml(title, underTitle(frame, purchase), facts(frame, purchase))}
      <table>
        <thead>
          <tr>
            <th>#</th>
            <th>${frame.text('product')}</th>
            <th class="iv-num">${frame.text('quantity')}</th>
            <th class="iv-num">${frame.text('unit')}</th>
            <th class="iv-num">${frame.text('costPrice')}</th>
            <th class="iv-num">${frame.text('purchaseExpiryDate')}</th>
            <th class="iv-num">${frame.text('itemTotal')}</th>
          </tr>
        </thead>
        <tbody>
          ${purchase.items.map((item, index) => itemRow(frame, item, money, index + 1))}
        </tbody>
        <tbody class="iv-totals">
          ${isReturn ? returnTotals(frame, purchase, money) : purchaseTotals(frame, purchase, money)}
        </tbody>
      </table>
      ${!isReturn && costStatementA4Html(frame, purchase, money)}
      ${
        !isCancelled &&
        accountSummaryHtml(
          frame,
          money,
          purchase.purchaseDate,
          {
            before: purchase.supplierBalanceBefore,
            after: purchase.supplierBalanceAfter,
            live: supplierBalance,
          },
          'supplier',
        )
      }`,
    { logo, closing: html`<div class="iv-thanks">${frame.text('purchaseReceiptNote')}</div>` },
  );
}

/**
 * The subtitle has three cases: goods received for anything but a return, the number of the
 * original invoice for a return that has one, and a plain note of returned stock otherwise. The
 * revision stamp stands before it in each case.
 */
function underTitle(frame: DocumentFrame, purchase: Purchase): Insert {
  const { type, originalPurchaseId, revisionCount, lastRevisedAt } = purchase;
  const subtitle =
    type !== 'RETURN'
      ? frame.text('stockReceived')
      : originalPurchaseId
        ? html`${frame.text('againstInvoice')} ${documentNo(originalPurchaseId)}`
        : frame.text('stockReturned');
  return [
    frame.revisionStampHtml(revisionCount, lastRevisedAt, 'iv-revision'),
    html`<div class="iv-subtitle">${subtitle}</div>`,
  ];
}

/**
 * Number and date are always present; supplier and notes appear only when they hold text, so no
 * label is left without a value.
 */
function facts(frame: DocumentFrame, purchase: Purchase): [string, Insert][] {
  const { id, purchaseDate, supplierName, notes } = purchase;
  const rows: [string, Insert][] = [
    [frame.text('id'), documentNo(id)],
    [frame.text('date'), html`<bdi>${frame.formatDate(purchaseDate)}</bdi>`],
  ];
  if (supplierName) rows.push([frame.text('supplier'), html`<bdi>${supplierName}</bdi>`]);
  if (notes) rows.push([frame.text('notes'), written(notes)]);
  return rows;
}

/**
 * Expects a line number that starts at 1. The line total is the stored totalCost, not quantity
 * times unit cost, so it agrees with the subtotal that purchaseFigures sums from the same field.
 * Both costs are base amounts and therefore go through money.base. A missing unit prints a dash to
 * keep the column filled.
 */
function itemRow(frame: DocumentFrame, item: PurchaseItem, money: DocumentMoney, lineNo: number) {
  return html`<tr>
    <td>${lineNo}</td>
    <td class="iv-name"><bdi>${item.productName}</bdi></td>
    <td class="iv-num">${item.quantity}</td>
    <td class="iv-num">${frame.unitHtml(item) ?? '—'}</td>
    <td class="iv-num">${money.base(item.costPerItem)}</td>
    <td class="iv-num">${frame.formatExpiryDate(item.expiryDate)}</td>
    <td class="iv-num iv-sum">${money.base(item.totalCost)}</td>
  </tr>`;
}

/**
 * The figures come back already converted, hence money.own here, while the adjustments arrive as
 * finished markup. A fully paid purchase gets one settled row in place of the paid and remaining
 * rows. Unlike the roll, this page shows no subtotal.
 */
function purchaseTotals(frame: DocumentFrame, purchase: Purchase, money: DocumentMoney): Insert {
  const { total, paid, remaining } = purchaseFigures(purchase, money);
  return [
    purchaseAdjustments(frame, purchase, money).map(([label, amount]) =>
      footRow(label, amount, LABEL_COLUMNS),
    ),
    grandRow(frame.text('grandTotal'), money.own(total), LABEL_COLUMNS),
    isFullyPaid(purchase)
      ? fullyPaidRow(frame, LABEL_COLUMNS)
      : [
          paidRow(frame.text('paid'), money.own(paid), LABEL_COLUMNS),
          debtRow(frame.text('remainingDebt'), money.own(remaining), LABEL_COLUMNS),
        ],
  ];
}

/**
 * Uses the same total as a purchase, read here as the value of the goods sent back, with refunds
 * split into cash and credit. The arrow calls own on money itself, so the method keeps its object
 * when the row builder uses it.
 */
function returnTotals(frame: DocumentFrame, purchase: Purchase, money: DocumentMoney): Insert {
  const { total, refunded, credited } = purchaseFigures(purchase, money);
  return returnTotalsRowsHtml(frame, total, refunded, credited, LABEL_COLUMNS, (amount) =>
    money.own(amount),
  );
}

/** What the goods really cost, once transport and the like are spread over them. */
export function costStatementA4Html(
  frame: DocumentFrame,
  { extraCosts, extraCostsAmountDisplay, items }: Purchase,
  money: DocumentMoney,
): Markup | '' {
  // Absent and empty extra costs both give an empty string, so neither the heading nor an empty
  // table is printed.
  if (!extraCosts?.length) return '';
  // Adds up landed unit cost times quantity in the base currency: 10 pieces at 2.6 give 26, which
  // prints as 2,600 at a rate of 100. An item without a landed cost counts with its purchase cost,
  // or 0 if that is absent too.
  const landedTotal = items.reduce((sum, item) => sum + landedCost(item) * item.quantity, 0);
  // Two kinds of amount meet in this table. Item costs and the landed total are base amounts and
  // need money.base; the extra costs and their sum are already in the document's currency and need
  // money.own. Swapping the two would convert an amount twice or not at all. The sum is the stored
  // one, not added up from the rows above it.
  return html`<section class="iv-costs">
    <h2>${frame.text('costStatementTitle')}</h2>
    <p>${frame.text('costStatementHint')}</p>
    <table>
      <thead>
        <tr>
          <th>#</th>
          <th>${frame.text('product')}</th>
          <th class="iv-num">${frame.text('quantity')}</th>
          <th class="iv-num">${frame.text('costPrice')}</th>
          <th class="iv-num">${frame.text('landedUnitCost')}</th>
          <th class="iv-num">${frame.text('landedLineTotal')}</th>
        </tr>
      </thead>
      <tbody>
        ${items.map(
          (item, index) =>
            html`<tr>
              <td>${index + 1}</td>
              <td class="iv-name"><bdi>${item.productName}</bdi></td>
              <td class="iv-num">${item.quantity}</td>
              <td class="iv-num">${money.base(item.costPerItem)}</td>
              <td class="iv-num iv-sum">${money.base(landedCost(item))}</td>
              <td class="iv-num">${money.base(landedCost(item) * item.quantity)}</td>
            </tr>`,
        )}
      </tbody>
      <tbody class="iv-totals">
        ${extraCosts.map(({ label, amount }) =>
          footRow(
            html`<bdi>${label}</bdi> <small>${frame.text('extraCostPaidFromCash')}</small>`,
            money.own(amount),
            COST_LABEL_COLUMNS,
          ),
        )}
        ${footRow(frame.text('extraCostsTotal'), money.own(extraCostsAmountDisplay), COST_LABEL_COLUMNS)}
        ${grandRow(frame.text('landedTotal'), money.base(landedTotal), COST_LABEL_COLUMNS)}
      </tbody>
    </table>
  </section>`;
}
