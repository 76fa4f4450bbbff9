import type { DiscountType } from '../../../src/app/core/records/values';
import { cents, exact, fromBase, toBase, type Denomination } from '../../money.ts';
import type { StoreData } from '../../state.ts';

/** What decides the total of a sale or purchase. Amounts are in its own currency unless said. */
export interface Charge {
  /** The lines, in base. */
  subtotalBase: number;
  discountType: DiscountType;
  discountValue: number | null;
  /** The total as the cashier rounded it. */
  amountToCharge: number | null;
  /** Null pays in full. */
  paidAmount: number | null;
  /** Money that misses the total by no more than this is the total. */
  tolerance: number;
  /** A shortfall is forgiven instead of owed. */
  settleRemainderAsDiscount: boolean;
}

export interface Totals {
  discountAmount: number;
  settlementDiscountAmount: number;
  roundingAmount: number;
  chargedAmount: number | null;
  totalAmount: number;
  baseAmount: number;
  cash: number;
  cashBase: number;
}

export function workOutTotals(data: StoreData, charge: Charge, money: Denomination): Totals {
  const discountAmount = discountOf(data, charge, money);
  const net = exact(charge.subtotalBase - discountAmount);
  const computed = cents(fromBase(data, net, money));
  const expected = cents(charge.amountToCharge ?? computed);
  const paid = cents(charge.paidAmount ?? expected);
  const isRounded =
    charge.amountToCharge === null && exact(Math.abs(paid - computed)) <= charge.tolerance;
  const charged = isRounded ? paid : expected;
  // What is owed will be paid in whole cents of this currency, and must be nothing then.
  const isExact = charged === computed && paid >= charged;
  const chargedBase = isExact ? net : toBase(data, charged, money);
  const paidBase = toBase(data, paid, money);

  const forgiven = charge.settleRemainderAsDiscount && paid < charged;
  const totalAmount = forgiven ? paid : charged;
  const baseAmount = forgiven ? paidBase : chargedBase;
  return {
    discountAmount,
    settlementDiscountAmount: exact(chargedBase - baseAmount),
    roundingAmount: exact(chargedBase - net),
    chargedAmount: charged === computed ? null : charged,
    totalAmount,
    baseAmount,
    cash: paid,
    // Paid exactly leaves no remainder, whatever the conversion rounds away.
    cashBase:
      paid < totalAmount
        ? Math.min(paidBase, baseAmount)
        : exact(baseAmount + toBase(data, exact(paid - totalAmount), money)),
  };
}

export function discountOf(
  data: StoreData,
  charge: Pick<Charge, 'subtotalBase' | 'discountType' | 'discountValue'>,
  money: Denomination,
): number {
  const { subtotalBase, discountType, discountValue } = charge;
  const value = discountType === 'NONE' ? 0 : (discountValue ?? 0);
  const discount =
    discountType === 'PERCENTAGE' ? (subtotalBase * value) / 100 : toBase(data, value, money);
  return exact(Math.min(Math.max(discount, 0), subtotalBase));
}
