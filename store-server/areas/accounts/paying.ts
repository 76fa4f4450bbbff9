import type { PaymentRequest } from '../../../src/app/core/records/accounts';
import { addCash, addEntry, mirror } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import {
  businessDate,
  cents,
  denomination,
  exact,
  fromBase,
  sum,
  toBase,
  type Denomination,
} from '../../money.ts';
import { badRequest, conflict } from '../../refusals.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { auditSale } from '../audit.ts';
import { shiftFor } from '../cash/data.ts';
import { onAccount, recountAccounts } from './balances.ts';
import { findAccount, type Party, type StoredPayment } from './data.ts';
import {
  findInvoice,
  noteSettled,
  openInvoices,
  Settlements,
  type StoredInvoice,
} from './invoices.ts';
import { takeBackValueChange } from './revaluing.ts';

/** One record of a receipt: an amount, and the invoice it pays. */
interface Part {
  invoice: StoredInvoice | null;
  totalAmount: number;
  baseAmount: number;
}

/** Books money from a client or to a supplier: one record for each invoice it pays, those first. */
export function recordPayment(shop: Shop, party: Party, request: PaymentRequest): StoredPayment[] {
  const { data, user } = shop;
  findAccount(data, party);
  const money = denomination(data, request.currencyMode, request.currencyRate);
  const date = businessDate(shop, request.paymentDate);
  const { totalAmount } = request;
  const whole = { totalAmount, baseAmount: toBase(data, totalAmount, money) };
  const invoiceId = party.side === 'client' ? request.saleId : request.purchaseId;
  const parts = invoiceId
    ? [{ ...whole, invoice: findPayable(data, party, invoiceId) }]
    : spread(data, party, whole, money);

  const receiptNumber = String(newId(data, 'receipt'));
  return parts.map(({ invoice, ...amounts }) => {
    takeBackValueChange(shop, party.side, invoice?.id ?? null, date);
    const payment: StoredPayment = {
      id: newId(data, 'payment'),
      receiptNumber,
      paymentGroupId: parts.length > 1 ? `receipt-${receiptNumber}` : null,
      side: party.side,
      partyId: party.id,
      cancelled: false,
      cancelReason: null,
      ...money,
      ...amounts,
      date,
      notes: request.notes?.trim() || null,
      username: user.username,
      ...settle(data, party, invoice, { ...money, ...amounts }),
    };
    data.payments.add(payment);
    noteSettled(data, party.side, payment.invoiceId);
    post(shop, payment, invoice, shiftFor(shop, date));
    return payment;
  });
}

function findPayable(data: StoreData, party: Party, invoiceId: number): StoredInvoice {
  const invoice = findInvoice(data, party, invoiceId);
  if (invoice.cancelled) throw conflict('This invoice has been cancelled.');
  if (invoice.type === 'RETURN') throw badRequest('A return cannot be paid.');
  return invoice;
}

/** What the rounding of amounts leaves over is no part of its own. */
const smallestPart = 0.005;

/** Pays the open invoices, oldest first; what they do not need stays on the account. */
function spread(
  data: StoreData,
  party: Party,
  whole: Omit<Part, 'invoice'>,
  money: Denomination,
): Part[] {
  const parts: Part[] = [];
  let left = whole.baseAmount;
  for (const { invoice, settled } of openInvoices(data, party)) {
    const baseAmount = Math.min(left, settled.remainder);
    if (baseAmount <= smallestPart) continue;
    parts.push({ invoice, baseAmount, totalAmount: cents(fromBase(data, baseAmount, money)) });
    left = exact(left - baseAmount);
  }
  if (left > smallestPart || parts.length === 0) parts.push({ ...whole, invoice: null });
  // The last one takes the rounding, so that the parts add up to the money that changed hands.
  const last = parts.pop()!;
  return [
    ...parts,
    {
      invoice: last.invoice,
      totalAmount: cents(whole.totalAmount - sum(parts, (part) => part.totalAmount)),
      baseAmount: exact(whole.baseAmount - sum(parts, (part) => part.baseAmount)),
    },
  ];
}

/** How much of an invoice an amount pays; the rest stays on the account. */
function settle(
  data: StoreData,
  party: Party,
  invoice: StoredInvoice | null,
  amount: Denomination & { totalAmount: number; baseAmount: number },
): Pick<StoredPayment, 'invoiceId' | 'settled' | 'settledNative'> {
  if (!invoice) return { invoiceId: null, settled: 0, settledNative: 0 };
  const { remainder, remainderNative } = new Settlements(data, party.side).of(invoice);
  const settled = Math.min(amount.baseAmount, remainder);
  const settledNative =
    amount.currencyMode === invoice.currencyMode
      ? Math.min(amount.totalAmount, remainderNative)
      : cents(fromBase(data, settled, invoice));
  return { invoiceId: invoice.id, settled, settledNative };
}

const documentOf = (payment: StoredPayment): string => `payment:${payment.id}`;

function post(
  shop: Shop,
  payment: StoredPayment,
  invoice: StoredInvoice | null,
  shiftId: number | null,
): void {
  const { data } = shop;
  const { id, side, partyId, currencyMode, currencyRate, totalAmount, baseAmount, date } = payment;
  const isClient = side === 'client';
  const kind = isClient ? 'PAYMENT_IN' : 'PAYMENT_OUT';
  const document = documentOf(payment);
  const sign = isClient ? 1 : -1;
  addCash(shop, document, {
    kind,
    date,
    shiftId,
    currency: currencyMode,
    amount: sign * totalAmount,
    baseAmount: sign * baseAmount,
  });
  // Money tied to an invoice counts in the currency that the invoice is owed in.
  const currency = invoice?.currencyMode ?? currencyMode;
  const native =
    currency === currencyMode ? totalAmount : cents(fromBase(data, baseAmount, invoice!));
  addEntry(shop, document, {
    entryDate: date,
    referenceType: kind,
    referenceId: id,
    receiptNumber: payment.receiptNumber,
    paymentGroupId: payment.paymentGroupId,
    [isClient ? 'settledSaleId' : 'settledPurchaseId']: payment.invoiceId,
    currencyMode,
    currencyRate,
    lines: [
      isClient ? debit('1100', baseAmount, 'CashReceived') : credit('1100', baseAmount, 'CashPaid'),
      onAccount(
        { side, id: partyId },
        -baseAmount,
        isClient ? 'ArSettled' : 'ApSettled',
        currency,
        -native,
      ),
    ],
  });
  auditTie(shop, payment, 'PAYMENT_ADDED');
}

function auditTie(shop: Shop, payment: StoredPayment, action: string): void {
  const { side, invoiceId, receiptNumber, totalAmount, currencyMode } = payment;
  if (side !== 'client' || invoiceId === null) return;
  auditSale(shop, invoiceId, action, { receiptNumber, amount: totalAmount, currencyMode });
}

/** Leaves the money on the account, but opens the invoice it had paid. */
export function unlinkPayment(shop: Shop, payment: StoredPayment): void {
  if (payment.invoiceId === null || payment.cancelled) return;
  const { data } = shop;
  const { side, invoiceId } = payment;
  auditTie(shop, payment, 'PAYMENT_UNLINKED');
  Object.assign(payment, { invoiceId: null, settled: 0, settledNative: 0 });
  noteSettled(data, side, invoiceId);
  const entries = data.ledger.where({ document: documentOf(payment) });
  for (const entry of entries) {
    entry.settledSaleId = null;
    entry.settledPurchaseId = null;
    for (const line of entry.lines) {
      if (!line.currency) continue;
      line.currency = payment.currencyMode;
      line.native = -payment.totalAmount;
    }
  }
  recountAccounts(data, entries);
}

/** Money that paid invoices is taken back as a whole receipt, so that all of them open again. */
export function cancelPayment(shop: Shop, payment: StoredPayment, cancelReason: string): void {
  if (payment.cancelled) throw conflict('This payment has already been cancelled.');
  const { data } = shop;
  const { receiptNumber } = payment;
  const receipt =
    payment.invoiceId === null
      ? [payment]
      : data.payments.where({ receiptNumber, cancelled: false });
  for (const each of receipt) {
    auditTie(shop, each, 'PAYMENT_UNLINKED');
    Object.assign(each, { cancelled: true, cancelReason });
    noteSettled(data, each.side, each.invoiceId);
    mirror(shop, documentOf(each), each.date);
  }
}
