import type { PaymentRequest } from '../../../src/app/core/records/accounts';
import { addCash, addEntry, mirror } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import {
  baseCurrency,
  businessDate,
  cents,
  denomination,
  exact,
  fromBase,
  inCash,
  sum,
  toBase,
  type Denomination,
} from '../../money.ts';
import { badRequest, conflict } from '../../refusals.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { auditedSum, auditSale } from '../audit.ts';
import { shiftFor } from '../cash/data.ts';
import { balanceOf, recount } from './balances.ts';
import { findAccount, type Party, type StoredPayment } from './data.ts';
import { findInvoice, noteSettled, openInvoices, type StoredInvoice } from './invoices.ts';
import { allTaken, isAllShown, onAccount, shownIn, type Movement } from './on-account.ts';
import { takeBackValueChange, valueAnew } from './revaluing.ts';

interface Money {
  /** As it was paid, and its worth in base. */
  totalAmount: number;
  baseAmount: number;
}

/** One record of a receipt: the invoice it pays, how much of that, and what it does to the account. */
interface Part extends Money, Pick<StoredPayment, 'settled' | 'settledNative'> {
  invoice: StoredInvoice | null;
  movements: Movement[];
}

/** Books money from a client or to a supplier: one record for each invoice it pays, those first. */
export function recordPayment(shop: Shop, party: Party, request: PaymentRequest): StoredPayment[] {
  const { data, user } = shop;
  findAccount(data, party);
  const money = denomination(data, request.currencyMode, request.currencyRate);
  const date = businessDate(shop, request.paymentDate);
  const invoiceId = party.side === 'client' ? request.saleId : request.purchaseId;
  const chosen = invoiceId ? findPayable(data, party, invoiceId) : null;
  const { parts, isAll } = spread(data, party, chosen, request.totalAmount, money);

  const receiptNumber = String(newId(data, 'receipt'));
  return parts.map((part) => {
    const { invoice, movements, ...amounts } = part;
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
      invoiceId: invoice?.id ?? null,
    };
    data.payments.add(payment);
    noteSettled(data, party.side, payment.invoiceId);
    const isRest = isAll && part === parts.at(-1);
    const { baseAmount, paymentGroupId } = payment;
    const moves = isRest ? allTaken(data, party, -baseAmount, paymentGroupId) : movements;
    post(shop, payment, moves, shiftFor(shop, date));
    return payment;
  });
}

function findPayable(data: StoreData, party: Party, invoiceId: number): StoredInvoice {
  const invoice = findInvoice(data, party, invoiceId);
  if (invoice.cancelled)
    throw conflict({ en: 'This invoice has been cancelled.', ar: 'هذه الفاتورة ملغاة.' });
  if (invoice.type === 'RETURN')
    throw badRequest({ en: 'A return cannot be paid.', ar: 'لا يمكن تسجيل دفعة على مرتجع.' });
  return invoice;
}

/** What the rounding of amounts leaves over is no part of its own. */
const smallestPart = 0.005;

type Open = ReturnType<typeof openInvoices>[number];

/**
 * Pays the invoice that was chosen, then the other open ones, oldest first; what they do not need stays
 * on the account. `isAll` says that nothing is owed on it afterwards.
 */
function spread(
  data: StoreData,
  party: Party,
  chosen: StoredInvoice | null,
  totalAmount: number,
  money: Denomination,
): { parts: Part[]; isAll: boolean } {
  // Whoever pays all that is owed in one currency owes nothing in it afterwards.
  const isPart = !chosen && cents(totalAmount - shownIn(data, party, money).part) === 0;
  const isMeant = ({ invoice }: Open) => !isPart || invoice.currencyMode === money.currencyMode;
  const open = openInvoices(data, party).filter(isMeant);
  const isChosen = ({ invoice }: Open) => invoice.id === chosen?.id;
  const [first] = open.filter(isChosen);
  // An invoice that takes all of the money is paid at its own rate, whatever the account shows.
  const isForOne = first && askedFor(data, first, money, true).totalAmount >= totalAmount;
  const isAll = !isForOne && isAllShown(data, party, totalAmount, money);
  const value = sum(open, valueOf);
  const closesAll = isAll && inCash(value - balanceOf(data, party), baseCurrency(data)) === 0;

  const parts: Part[] = [];
  let left: Money = { totalAmount, baseAmount: toBase(data, totalAmount, money) };
  for (const each of [...open.filter(isChosen), ...open.filter((other) => !isChosen(other))]) {
    const needed = askedFor(data, each, money, isChosen(each) && !isAll);
    const part = pay(each, needed, closesAll ? needed : left, money);
    if (part.baseAmount <= smallestPart) continue;
    parts.push(part);
    left = {
      totalAmount: cents(left.totalAmount - part.totalAmount),
      baseAmount: exact(left.baseAmount - part.baseAmount),
    };
  }

  const { currencyMode: currency } = money;
  const rest = { currency, native: -left.totalAmount, worth: -left.baseAmount };
  const last = parts.at(-1);
  const isRounding = closesAll || left.baseAmount <= smallestPart;
  // What was paid too much for one invoice alone stays with its record.
  const isOne = parts.length === 1 && last?.invoice?.id === chosen?.id;
  if (!last || !(isRounding || isOne)) {
    const invoice = last ? null : chosen;
    parts.push({ invoice, ...left, settled: 0, settledNative: 0, movements: [rest] });
    return { parts, isAll };
  }
  last.totalAmount = cents(last.totalAmount + left.totalAmount);
  last.baseAmount = exact(last.baseAmount + left.baseAmount);
  const [movement] = last.movements;
  if (!isRounding) last.movements.push(rest);
  else if (movement!.currency === currency) movement!.native -= left.totalAmount;
  if (isRounding) movement!.worth -= left.baseAmount;
  return { parts, isAll };
}

/** What is open on an invoice, at what the last revaluation made of it: so the balance shows it. */
const valueOf = ({ invoice, settled }: Open): number =>
  exact(settled.remainder + (invoice.revalued?.amount ?? 0));

/**
 * The money that an invoice needs. In its own currency that is what was promised, else its value; paid alone
 * it is worth what it was made for.
 */
function askedFor(data: StoreData, open: Open, money: Denomination, isAlone: boolean): Money {
  const { remainder, remainderNative } = open.settled;
  if (money.currencyMode === open.invoice.currencyMode) {
    return { totalAmount: remainderNative, baseAmount: toBase(data, remainderNative, money) };
  }
  const value = isAlone ? remainder : valueOf(open);
  return { totalAmount: cents(fromBase(data, value, money)), baseAmount: value };
}

/** How much of an invoice some money pays. */
function pay(
  { invoice, settled: { remainder, remainderNative } }: Open,
  needed: Money,
  left: Money,
  { currencyMode }: Denomination,
): Part {
  const { currencyMode: currency } = invoice;
  const isOwn = currencyMode === currency;
  const share = isOwn ? left.totalAmount / needed.totalAmount : left.baseAmount / needed.baseAmount;
  const isWhole = share >= 1;
  const paid = isWhole ? needed : left;
  const settled = isWhole ? remainder : exact(remainder * share);
  const settledNative = isWhole ? remainderNative : cents(remainderNative * share);
  const movement = { currency, native: -settledNative, worth: -paid.baseAmount, booked: -settled };
  return { invoice, ...paid, settled, settledNative, movements: [movement] };
}

const documentOf = (payment: StoredPayment): string => `payment:${payment.id}`;

function post(
  shop: Shop,
  payment: StoredPayment,
  movements: Movement[],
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
      ...onAccount(
        data,
        { side, id: partyId },
        isClient ? 'ArSettled' : 'ApSettled',
        movements,
        payment.paymentGroupId,
      ),
    ],
  });
  auditTie(shop, payment, 'PAYMENT_ADDED');
}

function auditTie(shop: Shop, payment: StoredPayment, action: string): void {
  const { side, invoiceId, receiptNumber, totalAmount, currencyMode } = payment;
  if (side !== 'client' || invoiceId === null) return;
  auditSale(shop, invoiceId, action, {
    receiptNumber,
    amount: auditedSum(totalAmount, currencyMode),
  });
}

/** Leaves the money on the account, but opens the invoice it had paid. */
export function unlinkPayment(shop: Shop, payment: StoredPayment): void {
  if (payment.invoiceId === null || payment.cancelled) return;
  const { data } = shop;
  const { side, invoiceId } = payment;
  auditTie(shop, payment, 'PAYMENT_UNLINKED');
  Object.assign(payment, { invoiceId: null, settled: 0, settledNative: 0 });
  noteSettled(data, side, invoiceId);
  for (const entry of data.ledger.where({ document: documentOf(payment) })) {
    entry.settledSaleId = null;
    entry.settledPurchaseId = null;
  }
}

/** Money that paid invoices is taken back as a whole receipt, so that all of them open again. */
export function cancelPayment(shop: Shop, payment: StoredPayment, cancelReason: string): void {
  if (payment.cancelled)
    throw conflict({
      en: 'This payment has already been cancelled.',
      ar: 'هذه الدفعة ملغاة من قبل.',
    });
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
  const party = { side: payment.side, id: payment.partyId };
  recount(data, party);
  valueAnew(shop, party);
}
