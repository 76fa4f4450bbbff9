/*
 * Checks the payment status worked out for a sale, each case changing a sale of 100 to a client.
 */
import { effectivePaymentStatus } from './payment-status';

type SaleOnAccount = Parameters<typeof effectivePaymentStatus>[0];

it.each<[string, Partial<SaleOnAccount>, string]>([
  ['a return', { type: 'RETURN', paymentStatus: 'PAID' }, 'NA'],
  ['a walk-in customer', { clientId: null, paymentStatus: 'UNPAID' }, 'PAID'],
  ['less than a cent missing', { paidAmount: 99.995, paymentStatus: 'PARTIAL' }, 'PAID'],
  ['what the server says', { paidAmount: 40, paymentStatus: 'PAID' }, 'PAID'],
  ['part of it', { paidAmount: 40 }, 'PARTIAL'],
  ['nothing of it', { paidAmount: 0 }, 'UNPAID'],
  ['nothing of nothing', { paidAmount: 0, baseAmount: 0, paymentStatus: 'PAID' }, 'PAID'],
])('payment of a sale: %s', (_, sale, expected) => {
  // Without paymentStatus the paid amount decides between PARTIAL and UNPAID. 99.995 reaches 100 -
  // 0.01, so it is PAID over a stored PARTIAL.
  const onAccount: SaleOnAccount = { type: 'SALE', clientId: 3, baseAmount: 100, ...sale };
  expect(effectivePaymentStatus(onAccount)).toBe(expected);
});
