import type { Markup } from '../core/text/html';
import type { Purchase, PurchaseItem } from '../core/records/purchases';
import type { DocumentFrame } from './document-frame';
import type { DocumentMoney } from './document-money';

/** What a purchase says about its money, in its own currency. */
export function purchaseFigures(purchase: Purchase, money: DocumentMoney) {
  const { discountAmount, roundingAmount, paidAmount, returnedDebtReduction } = purchase;
  const subtotalBase = purchase.items.reduce((sum, item) => sum + item.totalCost, 0);
  const totalBase = purchase.baseAmount ?? subtotalBase - discountAmount + roundingAmount;
  const total = money.converted(totalBase);
  const paid = purchase.paidAmountDisplayTotal ?? money.converted(paidAmount ?? totalBase);
  return {
    subtotal: money.converted(subtotalBase),
    total,
    paid,
    remaining: Math.max(0, total - paid - money.converted(returnedDebtReduction)),
    ...money.refunds(totalBase, paidAmount ?? 0),
  };
}

/** What stands between the cost of the lines and the total. */
export function purchaseAdjustments(
  frame: DocumentFrame,
  { discountAmount, roundingAmount }: Purchase,
  money: DocumentMoney,
): [label: string, amount: Markup][] {
  const rows: [string, Markup][] = [];
  if (discountAmount > 0) rows.push([frame.text('discount'), money.base(discountAmount, '-')]);
  if (!money.isNothing(roundingAmount)) {
    rows.push([frame.text('purchaseRoundingLabel'), money.signedBase(roundingAmount)]);
  }
  return rows;
}

/** What one of a line really cost, with its share of transport and the like; a base amount. */
export function landedCost({ landedCostPerItem, costPerItem }: PurchaseItem): number {
  return landedCostPerItem ?? costPerItem ?? 0;
}
