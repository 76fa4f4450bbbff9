import type { Payment } from '../../../core/records/accounts';

/** One receipt: a payment that settled several invoices is kept as one record for each. */
export interface PaymentReceiptGroup {
  /** The first record; its number, day, party, notes and currency stand for the whole receipt. */
  lead: Payment;
  pieces: Payment[];
  /** In the lead's currency; cancelled pieces count like the others. */
  total: number;
  groupId: string | null;
}

/** Folds payments into receipts, in the order of their first records. */
export function groupPaymentsByReceipt(payments: readonly Payment[]): PaymentReceiptGroup[] {
  const receipts: PaymentReceiptGroup[] = [];
  const known = new Map<string, PaymentReceiptGroup>();
  for (const payment of payments) {
    const groupId = payment.paymentGroupId || null;
    const amount = receiptPieceAmount(payment);
    const receipt = groupId && known.get(groupId);
    if (receipt) {
      receipt.pieces.push(payment);
      receipt.total += amount;
    } else {
      const started = { lead: payment, pieces: [payment], total: amount, groupId };
      receipts.push(started);
      if (groupId) known.set(groupId, started);
    }
  }
  return receipts;
}

/** Tells receipts apart in a list that is drawn anew. */
export function receiptGroupTrackKey(_position: number, receipt: PaymentReceiptGroup): string {
  return receipt.groupId ?? `p${receipt.lead.id}`;
}

export function receiptPieceAmount(payment: Payment): number {
  return payment.totalAmount ?? 0;
}
