import type {
  AdjustmentType,
  AmountAdjustmentRequest,
  BalanceAdjustment,
  InvoiceAdjustmentRequest,
} from '../../../src/app/core/records/accounts';
import { addCash, addEntry } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import {
  businessDay,
  cents,
  denomination,
  exact,
  fromBase,
  toBase,
  type Denomination,
} from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { onAccount } from './balances.ts';
import { lowering, raising, type Party, type StoredAdjustment } from './data.ts';
import { findInvoice, noteSettled, openInvoices, Settlements } from './invoices.ts';
import { takeBackValueChange } from './revaluing.ts';

export function adjustmentReply(adjustment: StoredAdjustment): BalanceAdjustment {
  const { id, type, direction, amount, displayAmount, currencyMode, date, note } = adjustment;
  const effectiveDate = date.slice(0, 10);
  return { id, type, direction, amount, displayAmount, currencyMode, effectiveDate, note };
}

type AmountAdjustment = Omit<AmountAdjustmentRequest, 'type'> & { type: AdjustmentType };

/** Raises or lowers a balance by an amount. */
export function adjustBalance(
  shop: Shop,
  party: Party,
  request: AmountAdjustment,
): StoredAdjustment {
  const { data } = shop;
  const { type, direction, currencyMode } = request;
  const money = denomination(data, currencyMode, request.currencyRate);
  const amount = toBase(data, request.amount, money);
  const isDifference = type === 'FX_DIFFERENCE';
  const cashRefund = !isDifference && (request.cashRefund ?? false);
  if (cashRefund && direction !== raising[party.side]) {
    throw badRequest('A refund in cash can only use up a credit.');
  }
  const closes = isDifference && direction === lowering[party.side];
  return book(shop, money, {
    side: party.side,
    partyId: party.id,
    type,
    direction,
    amount,
    displayAmount: isDifference ? null : request.amount,
    currencyMode: isDifference ? null : currencyMode,
    date: businessDay(shop, request.effectiveDate),
    note: request.note?.trim() || null,
    cashRefund,
    invoiceId: null,
    settles: closes ? fromTheOldest(data, party, amount) : [],
  });
}

/** What an amount that is taken off the whole account settles of its open invoices. */
export function fromTheOldest(
  data: StoreData,
  party: Party,
  amount: number,
): StoredAdjustment['settles'] {
  let left = amount;
  return openInvoices(data, party).flatMap(({ invoice, settled }) => {
    const part = Math.min(left, settled.remainder);
    left = exact(left - part);
    return part > 0 ? { invoiceId: invoice.id, amount: part } : [];
  });
}

/**
 * Takes all that is open on one invoice: written off, or an exchange difference. Null when nothing is
 * left to take, so that a run over many invoices can be repeated.
 */
export function clearInvoice(
  shop: Shop,
  party: Party,
  invoiceId: number,
  request: InvoiceAdjustmentRequest,
): StoredAdjustment | null {
  const { data } = shop;
  const invoice = findInvoice(data, party, invoiceId);
  const { remainder } = new Settlements(data, party.side).of(invoice);
  if (remainder === 0) return null;
  const isDifference = request.type === 'FX_DIFFERENCE';
  return book(shop, invoice, {
    side: party.side,
    partyId: party.id,
    type: isDifference ? 'FX_DIFFERENCE' : 'CREDIT_MEMO',
    direction: lowering[party.side],
    amount: remainder,
    displayAmount: isDifference ? null : cents(fromBase(data, remainder, invoice)),
    currencyMode: isDifference ? null : invoice.currencyMode,
    date: businessDay(shop, request.effectiveDate),
    note: request.note?.trim() || null,
    cashRefund: false,
    invoiceId,
    settles: [{ invoiceId, amount: remainder }],
  });
}

function book(
  shop: Shop,
  { currencyMode, currencyRate }: Denomination,
  fields: Omit<StoredAdjustment, 'id'>,
): StoredAdjustment {
  const { data } = shop;
  const adjustment: StoredAdjustment = { id: newId(data, 'adjustment'), ...fields };
  data.adjustments.add(adjustment);
  for (const { invoiceId } of fields.settles) {
    takeBackValueChange(shop, fields.side, invoiceId, fields.date);
    noteSettled(data, fields.side, invoiceId);
  }

  const { id, side, partyId, date, amount, displayAmount } = adjustment;
  const document = `adjustment:${id}`;
  const sign = adjustment.direction === raising[side] ? 1 : -1;
  const [account, key] = offsetOf(adjustment);
  const offset = side === 'client' ? credit : debit;
  const native = displayAmount === null ? undefined : sign * displayAmount;
  if (adjustment.cashRefund) {
    const handedOver = side === 'client' ? -1 : 1;
    addCash(shop, document, {
      kind: side === 'client' ? 'CLIENT_REFUND' : 'SUPPLIER_REFUND',
      date,
      currency: currencyMode,
      amount: handedOver * displayAmount!,
      baseAmount: handedOver * amount,
    });
  }
  addEntry(shop, document, {
    entryDate: date,
    referenceType: side === 'client' ? 'BALANCE_ADJUSTMENT' : 'SUPPLIER_BALANCE_ADJUSTMENT',
    referenceId: id,
    currencyMode,
    currencyRate,
    lines: [
      onAccount({ side, id: partyId }, sign * amount, key, currencyMode, native),
      offset(account, sign * amount, key),
    ],
  });
  return adjustment;
}

/** The ledger account that an adjustment is booked against, and what its lines say. */
function offsetOf({ side, type, direction, cashRefund, invoiceId }: StoredAdjustment) {
  const isClient = side === 'client';
  if (cashRefund) return ['1100', isClient ? 'CashRefundToClient' : 'CashRefundFromSupplier'];
  if (type === 'OPENING_BALANCE') return ['3300', 'OpeningBalanceEquity'];
  if (type === 'FX_DIFFERENCE') {
    const result = direction === 'DEBIT' ? 'Gain' : 'Loss';
    return ['5350', `RealizedFx${result}${isClient ? 'Ar' : 'Ap'}`];
  }
  if (invoiceId === null) return ['5450', 'BalanceAdjustmentOffset'];
  return isClient ? ['5400', 'BadDebtWriteOff'] : ['5450', 'GainOnDebtForgiveness'];
}
