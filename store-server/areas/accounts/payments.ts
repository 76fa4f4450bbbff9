/*
 * Serves the HTTP routes for money taken in from clients and paid out to suppliers. Stored
 * payments know only a side, a party and an invoice, and one mapper turns them into the wire shape
 * with separate client and supplier fields. Reads need a signed-in user and share one filter
 * between the paged list and its totals, while changes need the right to record. A change first
 * settles which party or payment is meant, then hands over to the functions in paying.ts, and
 * builds its reply afterwards so that it shows the new state.
 */
import type {
  Payment,
  PaymentRequest,
  PaymentSummary,
} from '../../../src/app/core/records/accounts';
import type { PagedResult } from '../../../src/app/core/records/server';
import {
  currency,
  filledText,
  id,
  num,
  oneOf,
  optional,
  positive,
  record,
  text,
  time,
} from '../../fields.ts';
import { sum } from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { find, meant, pagedTable, route, signedIn, type Query, type Route } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import type { Condition, Wanted } from '../../table.ts';
import { mayRecord } from './accounts.ts';
import { availableCredit, balanceOf } from './balances.ts';
import { accountOf, type Party, type PaymentPiece, type Side, type StoredPayment } from './data.ts';
import { cancelPayment, recordPayment, unlinkPayment } from './paying.ts';

function paymentReply(data: StoreData, payment: StoredPayment): Payment {
  // Here id is the payment's own number and hides the imported checker of the same name.
  const { id, side, partyId, invoiceId } = payment;
  const { name } = accountOf(data, { side, id: partyId });
  // The side alone decides which pair of fields is filled: a supplier payment for invoice 7 gets
  // purchaseId 7, and its saleId, clientId and clientName are null.
  const isClient = side === 'client';
  return {
    id,
    receiptNumber: payment.receiptNumber,
    paymentGroupId: payment.paymentGroupId,
    type: isClient ? 'IN' : 'OUT',
    status: payment.cancelled ? 'CANCELLED' : 'ACTIVE',
    totalAmount: payment.totalAmount,
    currencyMode: payment.currencyMode,
    currencyRate: payment.currencyRate,
    baseAmount: payment.baseAmount,
    paymentDate: payment.date,
    notes: payment.notes,
    cancelReason: payment.cancelReason,
    clientId: isClient ? partyId : null,
    clientName: isClient ? name : null,
    supplierId: isClient ? null : partyId,
    supplierName: isClient ? null : name,
    saleId: isClient ? invoiceId : null,
    purchaseId: isClient ? null : invoiceId,
    username: payment.username,
  };
}

/** Newest receipts first; within one, as it was recorded: invoices first. */
function newestFirst(a: StoredPayment, b: StoredPayment): number {
  if (a.date !== b.date) return a.date < b.date ? 1 : -1;
  // Receipt numbers are compared as numbers, so on one date 10 comes before 9. Pieces of the same
  // receipt give 0 here and fall through to the ascending id.
  return Number(b.receiptNumber) - Number(a.receiptNumber) || a.id - b.id;
}

/** What a list asks for. */
function wantedPayments(query: Query): { wanted: Wanted<PaymentPiece>; more?: Condition } {
  const [clientId, supplierId] = [query.num('clientId'), query.num('supplierId')];
  const type = query.choice('type', ['IN', 'OUT'], 'any');
  const status = query.choice('status', ['ACTIVE', 'CANCELLED'], 'any');
  const search = query.text('search');
  const sides = new Set<Side>();
  // A party id implies its side, because partyId alone does not tell a client from a supplier.
  // Asking for clientId 5 with type OUT puts both sides in the set, and the list comes out empty;
  // with neither id nor type the set stays empty and side is undefined, which leaves both in.
  if (clientId !== null || type === 'IN') sides.add('client');
  if (supplierId !== null || type === 'OUT') sides.add('supplier');
  return {
    wanted: {
      date: query.span('from', 'to'),
      partyId: clientId ?? supplierId ?? undefined,
      // Nothing belongs to a client and to a supplier.
      side: sides.size === 2 ? [] : [...sides][0],
      cancelled: status === 'any' ? undefined : status === 'CANCELLED',
    },
    more: search ? meant(search) : undefined,
  };
}

function listPayments(data: StoreData, query: Query): PagedResult<Payment> {
  const { wanted, more } = wantedPayments(query);
  const newest = { by: 'place', direction: 'desc' } as const;
  const reply = (payment: StoredPayment) => paymentReply(data, payment);
  return pagedTable(data.payments, wanted, newest, query, 20, reply, more);
}

function summary(data: StoreData, query: Query): PaymentSummary {
  const { wanted, more } = wantedPayments(query);
  // Cancelled payments stay out of the totals unless the query asks for them: a status of any
  // becomes false here, whereas CANCELLED keeps its true.
  const counted = { ...wanted, cancelled: wanted.cancelled ?? false };
  // Adds up baseAmount, since totalAmount is in each payment's own currency. A side without a
  // match has no entry and counts as 0.
  const totals = data.payments.totals('side', 'baseAmount', counted, more);
  return { totalIn: totals.get('client') ?? 0, totalOut: totals.get('supplier') ?? 0 };
}

const paymentRequest = record<PaymentRequest>({
  totalAmount: positive,
  currencyMode: currency,
  currencyRate: num,
  type: oneOf('IN', 'OUT'),
  notes: optional(text),
  shiftId: optional(id),
  paymentDate: optional(time),
  clientId: optional(id),
  supplierId: optional(id),
  saleId: optional(id),
  purchaseId: optional(id),
});

/**
 * The body check takes each id as optional, so the rule across fields is kept here: exactly one
 * party, on the side that fits the type. IN with both a client and a supplier is refused.
 */
function partyIn({ type, clientId, supplierId }: PaymentRequest): Party {
  if (type === 'IN' && clientId && !supplierId) return { side: 'client', id: clientId };
  if (type === 'OUT' && supplierId && !clientId) return { side: 'supplier', id: supplierId };
  throw badRequest({
    en: 'Money comes in from a client or goes out to a supplier.',
    ar: 'اختر عميلاً لقبض دفعة أو مورداً لدفعها.',
  });
}

const findPayment = (data: StoreData, paymentId: number) =>
  find(data.payments, paymentId, 'Payment');

/**
 * A party's history includes cancelled payments, but an invoice's list leaves them out and is
 * reversed, so it runs from oldest to newest.
 */
const routesOf = (side: Side, document: string): Route[] => [
  route('GET', `/payments/${side}/:id`, signedIn, ({ data }, { id }) =>
    data.payments
      .where({ side, partyId: id })
      .sort(newestFirst)
      .map((payment) => paymentReply(data, payment)),
  ),
  route('GET', `/payments/${side}/:id/available-credit`, signedIn, ({ data }, { id }) =>
    availableCredit(data, { side, id }),
  ),
  route('GET', `/payments/${document}/:id`, signedIn, ({ data }, { id }) =>
    data.payments
      .where({ side, invoiceId: id, cancelled: false })
      .sort(newestFirst)
      .reverse()
      .map((payment) => paymentReply(data, payment)),
  ),
];

export const paymentRoutes = [
  route('GET', '/payments', signedIn, ({ data }, { query }) => listPayments(data, query)),
  route('GET', '/payments/summary', signedIn, ({ data }, { query }) => summary(data, query)),
  route('GET', '/payments/:id', signedIn, ({ data }, call) =>
    paymentReply(data, findPayment(data, call.id)),
  ),
  ...routesOf('client', 'sale'),
  ...routesOf('supplier', 'purchase'),

  route('POST', '/payments', { needs: mayRecord, body: paymentRequest }, (shop, { body }) => {
    const { data } = shop;
    const party = partyIn(body);
    // One payment can be split into several pieces. If 100 becomes 60 and 40, the reply takes its
    // id and invoice from the first piece but shows 100 and the sum of both base amounts.
    const receipt = recordPayment(shop, party, body);
    // The dialog puts the reply into its history as one line for the whole receipt.
    return {
      ...paymentReply(data, receipt[0]!),
      totalAmount: body.totalAmount,
      baseAmount: sum(receipt, (payment) => payment.baseAmount),
      balanceAfter: balanceOf(data, party),
    };
  }),
  route('POST', '/payments/:id/unlink', { needs: mayRecord }, (shop, call) => {
    const payment = findPayment(shop.data, call.id);
    unlinkPayment(shop, payment);
    // The payment is not looked up again, so the reply relies on the unlinking having changed this
    // same object.
    return paymentReply(shop.data, payment);
  }),
  route(
    'POST',
    '/payments/:id/cancel',
    { needs: mayRecord, body: record({ reason: filledText }) },
    (shop, call) => {
      const { data } = shop;
      const payment = findPayment(data, call.id);
      cancelPayment(shop, payment, call.body.reason);
      const party = { side: payment.side, id: payment.partyId };
      return { ...paymentReply(data, payment), balanceAfter: balanceOf(data, party) };
    },
  ),
];
