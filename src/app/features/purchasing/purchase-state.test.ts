/*
 * Pins down how payment state, debt and cash paid follow from a purchase record. Each case changes
 * a few fields of one received purchase of 100 from a supplier, so the changed fields alone decide
 * the result.
 */
import type { Purchase } from '../../core/records/purchases';
import { cashPaid, effectivePaymentStatus, isOwed } from './purchase-state';

const purchase = (fields: Partial<Purchase>) =>
  ({
    type: 'PURCHASE',
    status: 'RECEIVED',
    supplierId: 3,
    baseAmount: 100,
    totalAmount: 100,
    paidAmount: 0,
    returnedDebtReduction: 0,
    ...fields,
  }) as Purchase;

// The last two stay UNPAID and yet nothing is owed: the state alone does not make a debt, what
// remains and the type count too.
it.each([
  ['owed to its supplier', {}, 'UNPAID', true],
  ['paid in part', { paidAmount: 40 }, 'PARTIAL', true],
  ['short of a cent by conversion', { paidAmount: 99.995 }, 'PAID', false],
  ['bought for cash', { supplierId: null }, 'PAID', false],
  ['cancelled', { status: 'CANCELLED' }, 'NA', false],
  ['settled by what went back', { returnedDebtReduction: 100 }, 'UNPAID', false],
  ['a return', { type: 'RETURN', paymentStatus: 'UNPAID' }, 'UNPAID', false],
] as const)('a purchase %s', (_, fields, state, owed) => {
  const row = purchase(fields as Partial<Purchase>);
  expect([effectivePaymentStatus(row), isOwed(row)]).toEqual([state, owed]);
});

it('counts what was waived as no cash', () => {
  const writeOffs = [{ amount: 30, effectiveDate: '2026-03-07', note: null }];
  // 100 less 30 waived is 70; 20 less 30 would be -10 and stops at 0.
  expect(cashPaid(purchase({ paidAmount: 100, writeOffs }))).toBe(70);
  expect(cashPaid(purchase({ paidAmount: 20, writeOffs }))).toBe(0);
});
