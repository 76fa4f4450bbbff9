import type { ProvisionalSale, Sale } from '../core/records/sales';
import type { PaymentStatus } from '../core/records/values';
import type { Markup } from '../core/text/html';
import type { DocumentFrame } from './document-frame';
import type { DocumentMoney } from './document-money';

/** A sale as it prints. One that waits on the device for the server knows only a few fields. */
export type PrintableSale = ProvisionalSale & Partial<Sale>;

export interface SaleReceiptOptions {
  /** The table of a table order. */
  tableNumber?: string;
}

export function isFullyPaid({ paymentStatus }: { paymentStatus?: PaymentStatus }): boolean {
  return !paymentStatus || paymentStatus === 'PAID';
}

/** What a sale says about paid and owed money, in its own currency. */
export function saleFigures(sale: PrintableSale, money: DocumentMoney) {
  const paid = sale.paidAmountDisplayTotal ?? sale.paidAmountDisplay ?? sale.totalAmount;
  const takenOffByReturns = money.converted(sale.returnedDebtReduction);
  return {
    paid,
    remaining: Math.max(0, sale.totalAmount - paid - takenOffByReturns),
    ...money.refunds(sale.baseAmount ?? 0, sale.paidAmount ?? 0),
  };
}

/** What stands between the price of the lines and the total. */
export function saleAdjustments(
  frame: DocumentFrame,
  sale: PrintableSale,
  money: DocumentMoney,
): [label: string, amount: Markup][] {
  const { discountAmount = 0, settlementDiscountAmount = 0, roundingAmount = 0 } = sale;
  const rows: [string, Markup][] = [];
  if (discountAmount > 0) rows.push([frame.text('discount'), money.base(discountAmount, '-')]);
  if (settlementDiscountAmount > 0) {
    rows.push([frame.text('settlementDiscount'), money.base(settlementDiscountAmount, '-')]);
  }
  if (!money.isNothing(roundingAmount)) {
    rows.push([frame.text('roundingLabel'), money.signedBase(roundingAmount)]);
  }
  return rows;
}
