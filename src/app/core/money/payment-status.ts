import type { Sale } from '../records/sales';
import type { PaymentStatus } from '../records/values';

/** How a document stands with its payment; "NA" where nothing is to be paid. */
export type PaymentState = PaymentStatus | 'NA';

type PaidSale = Pick<Sale, 'type' | 'clientId'> &
  Partial<Pick<Sale, 'baseAmount' | 'totalAmount' | 'paidAmount' | 'paymentStatus'>>;

/** Less than this is left over by conversions and is no debt. */
const REMAINDER = 0.01;

/** The payment of a sale as the shop sees it. Walk-in customers owe nothing, whatever the record says. */
export function effectivePaymentStatus(sale: PaidSale): PaymentState {
  if (sale.type === 'RETURN') return 'NA';
  if (!sale.clientId || isEffectivelyFullyPaid(sale)) return 'PAID';
  return sale.paymentStatus ?? ((sale.paidAmount ?? 0) > 0 ? 'PARTIAL' : 'UNPAID');
}

export function isEffectivelyFullyPaid({
  baseAmount,
  totalAmount,
  paidAmount = 0,
}: Omit<PaidSale, 'type' | 'clientId'>): boolean {
  return paidAmount > 0 && paidAmount >= (baseAmount ?? totalAmount ?? 0) - REMAINDER;
}

/** Less than this came back or is owed only by conversion. */
const NOTHING = 1e-4;

interface ReturnableDocument {
  type?: string;
  status?: string;
  baseAmount?: number | null;
  totalAmount?: number | null;
  returnedAmount?: number | null;
}

/** How much of a sale or purchase has come back; null for nothing, and for what is a return itself. */
export function returnedState({
  type,
  status,
  baseAmount,
  totalAmount,
  returnedAmount,
}: ReturnableDocument): 'PARTIAL' | 'FULL' | null {
  const returned = returnedAmount ?? 0;
  if (type === 'RETURN' || status === 'CANCELLED' || returned <= NOTHING) return null;
  return returned >= (baseAmount ?? totalAmount ?? 0) - REMAINDER ? 'FULL' : 'PARTIAL';
}
