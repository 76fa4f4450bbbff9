/*
 * Checks that payments with one group id fold into one receipt at the place of the first, and that
 * the others stay single.
 */
import type { Payment } from '../../../core/records/accounts';
import { groupPaymentsByReceipt, receiptGroupTrackKey } from './receipt-groups';

function payment(id: number, paymentGroupId: string | null, totalAmount?: number): Payment {
  return { id, paymentGroupId, totalAmount } as Payment;
}

it('joins the records of one receipt where the first of them stands', () => {
  // An empty group id counts as none, like null. The missing amount of payment 5 adds 0, so 'g'
  // totals 50 + 30 + 0 = 80.
  const payments = [
    payment(9, ''),
    payment(8, 'g', 50),
    payment(7, null, 5),
    payment(6, 'g', 30),
    payment(5, 'g'),
    payment(4, null, 5),
    payment(3, 'alone', 2),
  ];
  const receipts = groupPaymentsByReceipt(payments);

  expect(
    receipts.map((receipt) => [
      receiptGroupTrackKey(0, receipt),
      receipt.pieces.map(({ id }) => id),
      receipt.total,
    ]),
  ).toEqual([
    ['p9', [9], 0],
    ['g', [8, 6, 5], 80],
    ['p7', [7], 5],
    ['p4', [4], 5],
    ['alone', [3], 2],
  ]);
  expect(receipts[1]?.lead).toBe(payments[1]);
});
