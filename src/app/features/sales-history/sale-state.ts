import { effectivePaymentStatus } from '../../core/money/payment-status';
import type { Sale, SaleEditBlock } from '../../core/records/sales';
import type { TextKey } from '../../core/i18n/dictionary';
import { linkedInvoiceOf } from '../accounts/ledger-dialog/ledger-money';

/** Less than this is left over by conversions and is no debt. */
const NOTHING = 1e-4;

const editBlocks: Record<SaleEditBlock, TextKey> = {
  SALE_ALREADY_CANCELLED: 'saleEditErrorAlreadyCancelled',
  CANNOT_EDIT_RETURN: 'saleEditErrorCannotEditReturn',
  HAS_LINKED_RETURN: 'saleEditErrorHasLinkedReturn',
  LINKED_PAYMENT_BLOCK: 'editSaleBlockedLinkedPayment',
};

/** Why a sale can't be edited, or what the button does. */
export function editButtonTitle({ editable, editableBlockedReason }: Sale): TextKey {
  const block = editable ? null : editableBlockedReason;
  return (block && editBlocks[block]) ?? 'editSale';
}

/** A sale that stands: neither cancelled nor itself a return. */
export function isStandingSale({ type, status }: Sale): boolean {
  return type !== 'RETURN' && status !== 'CANCELLED';
}

/** Something is still owed on it, and somebody owes it. */
export function isOwed(sale: Sale): boolean {
  const state = effectivePaymentStatus(sale);
  return (
    isStandingSale(sale) &&
    !!sale.clientId &&
    (state === 'UNPAID' || state === 'PARTIAL') &&
    linkedInvoiceOf(sale).remaining > NOTHING
  );
}

export function hasWriteOff({ writtenOffAmount }: Sale): boolean {
  return (writtenOffAmount ?? 0) > NOTHING;
}
