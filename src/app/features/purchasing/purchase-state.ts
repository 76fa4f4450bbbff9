import { isEffectivelyFullyPaid, type PaymentState } from '../../core/money/payment-status';
import { roundTo } from '../../core/numbers/numbers';
import type { Purchase } from '../../core/records/purchases';
import { linkedInvoiceOf } from '../accounts/ledger-dialog/ledger-money';

/** Less than this is left over by conversions and is no debt. */
const NOTHING = 1e-4;

/** Goods bought for cash are owed to nobody, whatever the record says. */
export function effectivePaymentStatus(purchase: Purchase): PaymentState {
  if (purchase.status === 'CANCELLED') return 'NA';
  if (!purchase.supplierId || isEffectivelyFullyPaid(purchase)) return 'PAID';
  return purchase.paymentStatus ?? ((purchase.paidAmount ?? 0) > 0 ? 'PARTIAL' : 'UNPAID');
}

/** Something is still owed to a supplier. A return owes nothing: money or credit came back with it. */
export function isOwed(purchase: Purchase): boolean {
  const state = effectivePaymentStatus(purchase);
  return (
    isStanding(purchase) &&
    !!purchase.supplierId &&
    (state === 'UNPAID' || state === 'PARTIAL') &&
    linkedInvoiceOf(purchase).remaining > NOTHING
  );
}

/** Received, and neither cancelled nor itself a return. */
export function isStanding({ type, status }: Purchase): boolean {
  return type !== 'RETURN' && status === 'RECEIVED';
}

/** The money side of a cancelled purchase, which is told by the purchase itself. */
export function isCancellationRefundLeg({ type, items }: Purchase): boolean {
  return type === 'RETURN' && !items?.length;
}

/** In the base currency, as is the next. */
export function writeOffTotal({ writeOffs }: Purchase): number {
  return (writeOffs ?? []).reduce((sum, { amount }) => sum + (amount ?? 0), 0);
}

/** What has left the drawer, without what the supplier waived. */
export function cashPaid(purchase: Purchase): number {
  return Math.max(roundTo((purchase.paidAmount ?? 0) - writeOffTotal(purchase), 6), 0);
}
