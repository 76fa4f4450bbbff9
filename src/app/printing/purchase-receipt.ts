/*
 * Builds the narrow roll version of a purchase or supplier return. Header, facts, items and totals
 * follow one another between dividers, and the thermal frame wraps them for the given width.
 * Amounts come from the same purchaseFigures and purchaseAdjustments as on the A4 page, which
 * keeps the two papers in agreement. The cost statement is attached to the purchase totals, so a
 * return never reaches it.
 */
import { html, type Markup } from '../core/text/html';
import type { Purchase, PurchaseItem } from '../core/records/purchases';
import type { DocumentFrame } from './document-frame';
import { DocumentMoney, documentNo, figure, written } from './document-money';
import { landedCost, purchaseAdjustments, purchaseFigures } from './purchase-figures';
import { isFullyPaid } from './sale-figures';
import { DIVIDER, factRow, sumRow, totalRow, totalsRow } from './thermal-rows';

/** Confirms goods that a supplier brought or took back, on a roll. */
export function buildPurchaseHtml(
  frame: DocumentFrame,
  purchase: Purchase,
  widthMm: number,
  logo: string | null,
): string {
  const money = new DocumentMoney(frame.currencyService, purchase);
  const isReturn = purchase.type === 'RETURN';
  return frame.thermalPage(
    frame.text('purchaseReceipt'),
    widthMm,
    html`${frame.thermalHeaderHtml(logo)} ${DIVIDER}
      <div class="r-heading">
        ${frame.text(isReturn ? 'returnReceiptTitle' : 'purchaseReceipt')}
      </div>
      ${DIVIDER} ${facts(frame, purchase)} ${DIVIDER}
      ${purchase.items.map((item, index) => purchaseItemRow(frame, item, money, index + 1))}
      ${DIVIDER}
      ${isReturn ? returnTotals(frame, purchase, money) : purchaseTotals(frame, purchase, money)}
      ${DIVIDER}
      <footer class="r-footer">
        <div>${frame.text('purchaseReceiptNote')}</div>
        ${frame.brandFooterHtml()}
      </footer>`,
  );
}

/**
 * Facts that do not apply leave a falsy entry in the list instead of a row. The original invoice
 * is named only for a return that has one, directly under the document's own number.
 */
function facts(frame: DocumentFrame, purchase: Purchase) {
  const { type, originalPurchaseId, supplierName, notes } = purchase;
  return [
    factRow(html`${frame.text('invoice')} ${documentNo(purchase.id)}`),
    type === 'RETURN' &&
      originalPurchaseId &&
      factRow(html`${frame.text('againstInvoice')} ${documentNo(originalPurchaseId)}`),
    factRow(html`<bdi>${frame.formatDate(purchase.purchaseDate)}</bdi>`),
    frame.revisionStampHtml(purchase.revisionCount, purchase.lastRevisedAt, 'r-revision'),
    supplierName && factRow(frame.text('supplier'), html`<bdi>${supplierName}</bdi>`),
    notes && factRow(frame.text('notes'), written(notes)),
  ];
}

/**
 * Each item takes a name line and an amount line, with a small expiry line between them when a
 * date is set. The span runs left to right so that quantity, unit, multiplication sign and unit
 * cost keep their order on a right-to-left receipt. Without a unit, the cost follows the quantity
 * directly.
 */
export function purchaseItemRow(
  frame: DocumentFrame,
  item: PurchaseItem,
  money: DocumentMoney,
  lineNo: number,
): Markup {
  const unit = frame.unitHtml(item);
  return html`<section class="r-item">
    <div class="r-item-name">${frame.lineNoHtml(lineNo)}<bdi>${item.productName}</bdi></div>
    ${item.expiryDate && html`<div class="r-small">${figure(item.expiryDate)}</div>`}
    <div class="r-item-row">
      <div>
        <span dir="ltr"
          >${item.quantity}${unit && html` ${unit}`} × ${money.base(item.costPerItem)}</span
        >
      </div>
      <div>${money.base(item.totalCost)}</div>
    </div>
  </section>`;
}

/**
 * The order matters to a reader adding up the roll: subtotal, adjustments, grand total, then what
 * was paid and what is owed. A fully paid purchase drops the last two rows without a settled row
 * in their place. The cost statement comes last and brings its own divider.
 */
function purchaseTotals(frame: DocumentFrame, purchase: Purchase, money: DocumentMoney) {
  const { subtotal, total, paid, remaining } = purchaseFigures(purchase, money);
  return [
    totalsRow(frame.text('subtotal'), money.own(subtotal)),
    purchaseAdjustments(frame, purchase, money).map(([label, amount]) => totalsRow(label, amount)),
    totalRow(frame.text('grandTotal'), money.own(total)),
    !isFullyPaid(purchase) && [
      totalsRow(frame.text('paid'), money.own(paid)),
      totalsRow(frame.text('remainingDebt'), money.own(remaining)),
    ],
    costStatementThermalHtml(frame, purchase, money),
  ];
}

/**
 * The total is printed even at zero, while cash and credit appear only above zero. A return
 * settled entirely in cash therefore shows two rows.
 */
function returnTotals(frame: DocumentFrame, purchase: Purchase, money: DocumentMoney) {
  const { total, refunded, credited } = purchaseFigures(purchase, money);
  return [
    totalRow(frame.text('totalReturned'), money.own(total)),
    refunded > 0 && totalsRow(frame.text('refundedInCash'), money.own(refunded)),
    credited > 0 && totalsRow(frame.text('creditedToAccount'), money.own(credited)),
  ];
}

/** What the goods really cost, once transport and the like are spread over them. */
export function costStatementThermalHtml(
  frame: DocumentFrame,
  { extraCosts, extraCostsAmountDisplay, items }: Purchase,
  money: DocumentMoney,
): Markup | '' {
  // Returning an empty string also drops the divider, so a purchase without extra costs does not
  // end in two dividers in a row.
  if (!extraCosts?.length) return '';
  // Extra costs are already in the document's currency, while the landed unit cost is a base
  // amount: 2.6 prints as 260 at a rate of 100. A line shows just its unit cost here, without the
  // line totals and full cost that the A4 statement has.
  return html`${DIVIDER}
    <div class="r-heading">${frame.text('costStatementTitle')}</div>
    ${extraCosts.map(({ label, amount }) => totalsRow(html`<bdi>${label}</bdi>`, money.own(amount)))}
    ${sumRow(frame.text('extraCostsTotal'), money.own(extraCostsAmountDisplay))} ${DIVIDER}
    ${items.map(
      (item) =>
        html`<section class="r-item">
          <div class="r-item-name"><bdi>${item.productName}</bdi></div>
          <div class="r-item-row">
            <div>${frame.text('landedUnitCost')}</div>
            <div>${money.base(landedCost(item))}</div>
          </div>
        </section>`,
    )}`;
}
