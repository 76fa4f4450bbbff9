/*
 * Answers requests for a detailed client or supplier statement over a span of days. `statement`
 * takes the account's whole event history, lets `measureFor` choose the one currency for its
 * figures, and derives the opening balance, the movements and the closing balance from that. The
 * order of the events matters, because the running balance is carried from one to the next. Open
 * invoices, position and ledger balance tell how the account stands now, while movements, summary
 * and receipts are limited to the period.
 */
import type {
  DetailedStatement,
  StatementMovement,
  StatementMovementKind,
  StatementOpenInvoice,
  StatementPayment,
  StatementPosition,
} from '../../../src/app/core/records/accounts';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import {
  baseCurrency,
  cents,
  daysBetween,
  exact,
  fromBase,
  isNothing,
  oldestFirst,
  sum,
} from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { find, route, type Right, type Route } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { balanceByCurrency, balanceOf, beginsWith } from './balances.ts';
import { accountOf, accountsOf, type Party, type Side } from './data.ts';
import { invoicesOf, lineTotal, openInvoices, type StoredInvoice } from './invoices.ts';
import { accountEvents, type AccountEvent } from './statement-events.ts';

/** The currency that a statement is in, and how amounts are stated in it. */
interface Measure {
  currency: CurrencyCode;
  /** The documents' own amounts count, not their value in base. */
  isNative: boolean;
  /**
   * Also set when the account has one foreign currency but has to be stated in base because its
   * amounts don't add up to its standing.
   */
  isMixed: boolean;
  event(event: AccountEvent): number;
  /** An amount in base that belongs to an invoice. */
  onInvoice(invoice: StoredInvoice, amount: number): number;
}

/** An account kept in one currency alone is stated in it, at the rates on its own documents. */
function measureFor(data: StoreData, party: Party, events: AccountEvent[]): Measure {
  // Differences without a native amount say nothing about the currency an account is kept in, so
  // they are left out. An account without events falls back to base and is neither native nor
  // mixed.
  const base = baseCurrency(data);
  const counted = events.filter(({ native }) => native !== null);
  const currencies = new Set(counted.map(({ currency }) => currency));
  const [first = base] = currencies;
  const { native } = beginsWith(accountOf(data, party).standing);
  // A pair carries the full amount of its invoice but moves nothing, so it would spoil the
  // comparison with the standing. Its currency still counts in the set above.
  const moved = counted.filter(({ kind }) => kind !== 'CANCELLED_PAIR');
  // Differences that earlier books have left can be explained in base alone.
  const isExplained = cents(sum(moved, (event) => event.native!) - native[first]) === 0;
  // All three conditions are needed. Sales of 1400 and 700 pounds with 1400 paid are stated as 700
  // pounds; one further payment in dollars puts everything in base.
  const isNative = currencies.size === 1 && first !== base && isExplained;
  return {
    currency: isNative ? first : base,
    isNative,
    isMixed: !isNative && (currencies.size > 1 || first !== base),
    event: (event) => (isNative ? (event.native ?? 0) : event.base),
    // The conversion uses the invoice's own rate: 5 dollars on an invoice made at 140 are 700
    // pounds, whatever the rate is today.
    onInvoice: (invoice, amount) => (isNative ? fromBase(data, amount, invoice) : amount),
  };
}

/**
 * Cutting off the time lets days be compared as text and keeps the last day whole:
 * "2026-02-11T12:00:00" would sort after an end date of "2026-02-11".
 */
const dayOf = ({ date }: { date: string }): string => date.slice(0, 10);

const labelOf = (side: Side, invoiceId: number): string =>
  `${side === 'client' ? 'SALE' : 'PURCHASE'} #${invoiceId}`;

/**
 * Both days belong to the period.
 */
interface Wanted {
  startDate: string;
  endDate: string;
  includeCancelled: boolean;
  fullItems: boolean;
}

function statement(shop: Shop, party: Party, wanted: Wanted): DetailedStatement {
  const { data } = shop;
  const { startDate, endDate, includeCancelled, fullItems } = wanted;
  const account = find(accountsOf(data, party.side), party.id, 'Account');
  // The history isn't limited to the period here, since the opening balance, the choice of
  // currency and today's position all depend on events outside it.
  const all = accountEvents(data, party);
  const measure = measureFor(data, party, all);
  const isPair = ({ kind }: AccountEvent) => kind === 'CANCELLED_PAIR';
  // Pairs are taken out before anything is summed, because their `base` and `native` hold the
  // invoice's full amount and not 0.
  const events = all.filter((event) => !isPair(event));
  const before = events.filter((event) => dayOf(event) < startDate);
  const untilEnd = events.filter((event) => dayOf(event) <= endDate);
  const isInPeriod = (each: { date: string }) => dayOf(each) >= startDate && dayOf(each) <= endDate;

  const openingBalance = sum(before, measure.event);
  // The `map` below moves this forward event by event, and the result reads it as the closing
  // balance. It therefore has to run in date order and before the result is put together.
  let runningBalance = openingBalance;
  const movements = all
    .filter((event) => isInPeriod(event) && (includeCancelled || !isPair(event)))
    // A difference between exchange rates has no value where nothing is converted.
    .filter((event) => event.native !== null || !measure.isNative)
    .map((event) => {
      // A listed pair repeats the balance of the movement before it.
      if (!isPair(event)) runningBalance = exact(runningBalance + measure.event(event));
      return {
        ...movementOf(event, party.side, measure),
        runningBalance,
        ...itemsOf(event, measure, fullItems),
      };
    });
  // Works on the movements as listed, so differences dropped from a native statement are missing
  // here too. A pair comes to 0, its debit being equal to its credit.
  const total = (...kinds: StatementMovementKind[]) =>
    sum(
      movements.filter(({ kind }) => kinds.includes(kind)),
      ({ debit, credit }) => debit - credit,
    );

  // What it was before can only be told in base.
  const isToday = untilEnd.length === events.length;
  // The standing is known for the present only, so the split by currency is given just when no
  // event lies after the end date.
  const owed = isToday && !measure.isNative ? balanceByCurrency(data, account.standing) : [];
  // If all that is owed is in the statement's own currency, the split would only repeat the
  // closing balance, and the header gets an empty list.
  const isOwedOtherwise = owed.some(({ currencyMode }) => currencyMode !== measure.currency);

  return {
    header: {
      accountName: account.name,
      accountType: party.side === 'client' ? 'CLIENT' : 'SUPPLIER',
      startDate,
      endDate,
      currency: measure.currency,
      openingBalance,
      closingBalance: runningBalance,
      baseClosingBalance: sum(untilEnd, ({ base }) => base),
      closingByCurrency: isOwedOtherwise ? owed : [],
      multiCurrency: measure.isMixed,
      nativeDenominated: measure.isNative,
      ledgerBalance: balanceOf(data, party),
      ledgerDifference: null,
    },
    ...standingToday(shop, party, measure, events),
    summary: {
      priorBalance: openingBalance,
      periodCharges: total('SALE'),
      periodReturns: -total('RETURN', 'REFUND'),
      periodPayments: -total('PAYMENT', 'COUNTER_CASH'),
      periodAdjustments: total('ADJUSTMENT', 'CANCELLED_PAIR'),
      closingBalance: runningBalance,
      avgDaysToPay: averageDaysToPay(data, party, isInPeriod),
    },
    movements,
    payments: receipts(data, party, measure, events).filter(({ dateTime }) =>
      isInPeriod({ date: dateTime }),
    ),
  };
}

/**
 * What can be told from a single event; the running balance needs the events before it, and the
 * items need the document.
 */
type Movement = Omit<StatementMovement, 'runningBalance' | 'itemsPreview' | 'itemCount'>;

/**
 * The sign of the amount decides the column: 20 becomes a debit of 20, -22 a credit of 22, and the
 * other column is 0. A pair of 5 fills both with 5, which shows the sum and still nets to nothing.
 */
function movementOf(event: AccountEvent, side: Side, measure: Measure): Movement {
  const { kind, native, invoiceId, pieces } = event;
  const amount = measure.event(event);
  const isPair = kind === 'CANCELLED_PAIR';
  return {
    dateTime: event.date,
    kind,
    labelKey: `statementKind_${kind}`,
    documentId: event.documentId,
    debit: Math.max(amount, 0),
    credit: isPair ? amount : Math.max(-amount, 0),
    currencyMode: event.currency,
    originalAmount: native === null ? null : Math.abs(native),
    settledDocumentLabel: invoiceId ? labelOf(side, invoiceId) : null,
    receiptNumber: event.receiptNumber ?? null,
    description: event.description ?? null,
    pieces:
      pieces?.map((piece) => ({
        label: piece.invoiceId === null ? null : labelOf(side, piece.invoiceId),
        amount: measure.isNative ? piece.totalAmount : piece.baseAmount,
        originalAmount: piece.totalAmount,
        receiptNumber: piece.receiptNumber,
      })) ?? null,
  };
}

const previewedLines = 5;

/**
 * Events without a document, such as payments, get null for both fields. `itemCount` counts all
 * lines, so a reader can tell when the preview was cut at five.
 */
function itemsOf({ document }: AccountEvent, measure: Measure, fullItems: boolean) {
  if (!document) return { itemsPreview: null, itemCount: null };
  const { items } = document;
  return {
    itemsPreview: items.slice(0, fullItems ? items.length : previewedLines).map((item) => ({
      name: item.customName ?? item.productName,
      quantity: item.quantity,
      unitPrice: measure.onInvoice(document, item.unitPrice),
      lineTotal: measure.onInvoice(document, lineTotal(item)),
    })),
    itemCount: items.length,
  };
}

/** What the balance is made of now, whatever the period. */
function standingToday(
  shop: Shop,
  party: Party,
  measure: Measure,
  events: AccountEvent[],
): { position: StatementPosition; openInvoices: StatementOpenInvoice[] } {
  const { data } = shop;
  // Taken from the invoices as they are now, so a payment after the end date already counts here.
  const open = openInvoices(data, party)
    .filter(({ settled }) => settled.status !== 'PAID')
    .map(({ invoice, settled }): StatementOpenInvoice => {
      // `total` and `returned` are converted at the invoice's rate, but what was paid has a native
      // figure of its own. 1400 pounds paid at 145 are about 9.66 dollars and still settle an
      // invoice of 1400 made at 140, which a conversion at 140 would miss.
      const { paid, paidNative, returned, remainder, remainderNative, status } = settled;
      return {
        label: labelOf(party.side, invoice.id),
        dateTime: invoice.date,
        itemCount: invoice.items.length,
        total: measure.onInvoice(invoice, invoice.baseAmount),
        paid: measure.isNative ? paidNative : paid,
        returned: measure.onInvoice(invoice, returned),
        remaining: measure.isNative ? remainderNative : remainder,
        status: status === 'PARTIAL' ? status : 'UNPAID',
        ageDays: daysBetween(invoice.date, today(shop)),
      };
    });

  // Covers all events given, not just those in the period, to match the open invoices of today.
  const balance = sum(events, measure.event);
  const openInvoicesRemaining = sum(open, ({ remaining }) => remaining);
  // Adjustments made for an invoice are left out, and so are exchange results, which belong to
  // what they were booked with.
  const unlinkedAdjustments = sum(
    events.filter(
      ({ kind, invoiceId, isExchangeResult }) =>
        kind === 'ADJUSTMENT' && !invoiceId && !isExchangeResult,
    ),
    measure.event,
  );
  // This is what remains after the other parts, not a sum over payments. With no open invoices, no
  // adjustments and a balance of -10 it is 0 + 0 + 10 = 10 of credit.
  const unlinkedPayments = exact(openInvoicesRemaining + unlinkedAdjustments - balance);
  const explained = openInvoicesRemaining - unlinkedPayments + unlinkedAdjustments;
  return {
    position: {
      asOfDate: today(shop),
      balance,
      openInvoicesRemaining,
      unlinkedPayments,
      unlinkedAdjustments,
      unsettledReturns: 0,
      cancelledPairsNet: 0,
      identityHolds: isNothing(explained - balance),
    },
    openInvoices: open,
  };
}

/** Money by receipt; what was paid at the counter has no number, but names its invoice. */
function receipts(
  data: StoreData,
  { side, id }: Party,
  measure: Measure,
  events: AccountEvent[],
): StatementPayment[] {
  // Cancelled invoices stay in, since the money was received, but are marked as neutral to the
  // balance. Cash on a return is a refund and no receipt.
  const atTheCounter = invoicesOf(data, side)
    .where({ partyId: id })
    .filter((each) => each.type !== 'RETURN' && each.cash > 0)
    .map((invoice) => ({
      dateTime: invoice.date,
      currencyMode: invoice.currencyMode,
      total: measure.isNative ? invoice.cash : invoice.cashBase,
      nativeTotal: invoice.cash,
      settledDocumentLabels: [labelOf(side, invoice.id)],
      balanceNeutral: invoice.cancelled,
      receiptNumber: null,
    }));
  // Only payment events carry `pieces`. They lower the balance, so the sign is turned to state a
  // positive sum; a piece without an invoice adds no label.
  const onAccount = events
    .filter(({ pieces }) => pieces)
    .map((event) => ({
      dateTime: event.date,
      currencyMode: event.currency,
      total: -measure.event(event),
      nativeTotal: -event.native!,
      settledDocumentLabels: event.pieces!.flatMap((piece) =>
        piece.invoiceId === null ? [] : labelOf(side, piece.invoiceId),
      ),
      balanceNeutral: false,
      receiptNumber: event.receiptNumber!,
    }));
  return [...atTheCounter, ...onAccount].sort((a, b) => (a.dateTime < b.dateTime ? -1 : 1));
}

/** From an invoice to the payment that completed it, in the period. */
function averageDaysToPay(
  data: StoreData,
  { side, id }: Party,
  isInPeriod: (payment: { date: string }) => boolean,
): number | null {
  // Sorting before grouping makes the last payment in each group the latest one for its invoice.
  const payments = Map.groupBy(
    data.payments.where({ side, partyId: id, cancelled: false }).sort(oldestFirst),
    (payment) => payment.invoiceId,
  );
  const days = invoicesOf(data, side)
    .where({ partyId: id, cancelled: false, paymentStatus: 'PAID' })
    .flatMap((invoice) => {
      // An invoice without a payment on the account is left out, as is one whose last payment lies
      // outside the period, even if earlier ones fall within it.
      const last = payments.get(invoice.id)?.at(-1);
      if (!last || !isInPeriod(last)) return [];
      // A payment dated before its invoice counts as 0 days, so that it can't pull the average
      // below zero.
      return Math.max(daysBetween(invoice.date, last.date), 0);
    });
  // Null tells "nothing to average" apart from an average of 0 days, and avoids a division by
  // zero.
  return days.length > 0 ? sum(days, (each) => each) / days.length : null;
}

const mayRead: Right[] = ['PAGE_ACCOUNT_STATEMENT', 'PAGE_CLIENTS', 'PAGE_SUPPLIERS'];

/**
 * The side shapes both the path and the parameter: "client" reads `clientId`, "supplier" reads
 * `supplierId`. The request is refused if that parameter gives no number.
 */
const routeOf = (side: Side): Route =>
  route('GET', `/reports/${side}-statement/detailed`, { needs: mayRead }, (shop, { query }) => {
    const accountId = query.num(`${side}Id`);
    if (accountId === null)
      throw badRequest({ en: 'An account must be chosen.', ar: 'اختر حساباً.' });
    return statement(
      shop,
      { side, id: accountId },
      {
        startDate: query.requiredDay('startDate'),
        endDate: query.requiredDay('endDate'),
        includeCancelled: query.flag('includeCancelled'),
        fullItems: query.flag('fullItems'),
      },
    );
  });

export const statementRoutes = [routeOf('client'), routeOf('supplier')];
