/*
 * Keeps repair tickets from the day a device is received until it is delivered, and serves the
 * routes for them. Stored tickets carry a delivery day that replies leave out, while replies carry
 * an overdue mark that is worked out from today's date. Single tickets, lists and edits all pass
 * through the same reply function; the list and the counts also ask the table for late tickets by
 * a matching rule.
 */
import { latinDigits } from '../../../src/app/core/numbers/latin-digits.ts';
import { wordsOf } from '../../../src/app/core/text/search-text.ts';
import {
  REPAIR_STATUSES,
  type RepairStatus,
  type RepairTicket,
  type RepairTicketRequest,
  type RepairTicketStats,
} from '../../../src/app/core/records/repairs.ts';
import type { PagedResult } from '../../../src/app/core/records/server';
import { currency, day, filledText, num, oneOf, optional, record, text } from '../../fields.ts';
import { addDays, baseCurrency } from '../../money.ts';
import { Edited } from '../../revisions.ts';
import { find, meant, pagedTable, route, type Query, type Right } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { days, Table, type Condition, type Wanted } from '../../table.ts';

export interface RepairData {
  repairTickets: Table<StoredTicket, TicketPiece>;
}

/**
 * Lateness isn't stored because it changes with the date, without an edit to the ticket.
 */
interface StoredTicket extends Omit<RepairTicket, 'overdue'> {
  /** While the device is with its owner again. */
  deliveredAt: string | null;
}

/** A search looks through `words`. */
type TicketPiece = StoredTicket & { words: string };

export const noRepairs = (): RepairData => ({
  repairTickets: new Table<StoredTicket, TicketPiece>({
    by: ['receivedAt', 'status'],
    also: ['promisedAt', 'deliveredAt', 'ticketNumber', 'words'],
    extra: ({ customerName, customerPhone, deviceSerial }) => ({
      words: wordsOf(customerName, customerPhone, deviceSerial),
    }),
  }),
});

/**
 * READY is missing on purpose: a finished device that waits for its owner counts as open, but not
 * as overdue.
 */
const beingRepaired: RepairStatus[] = ['RECEIVED', 'IN_PROGRESS', 'WAITING_PARTS'];

/**
 * Takes deliveredAt out and adds overdue. Days are compared as year-month-day text, which sorts
 * like the dates themselves. A ticket without a promised day is not late, nor is one promised for
 * today.
 */
function ticketReply(shop: Shop, { deliveredAt: _, ...ticket }: StoredTicket): RepairTicket {
  const { promisedAt, status } = ticket;
  const isLate = promisedAt !== null && promisedAt < today(shop);
  return { ...ticket, overdue: isLate && beingRepaired.includes(status) };
}

/** What the form holds; what it leaves out is empty. */
const entered = (request: RepairTicketRequest) => ({
  customerName: request.customerName,
  customerPhone: request.customerPhone || null,
  deviceBrand: request.deviceBrand || null,
  deviceModel: request.deviceModel || null,
  deviceSerial: request.deviceSerial || null,
  reportedFault: request.reportedFault || null,
  accessories: request.accessories || null,
  conditionNotes: request.conditionNotes || null,
  estimatedCost: request.estimatedCost ?? null,
  depositAmount: request.depositAmount ?? null,
  technician: request.technician || null,
  promisedAt: request.promisedAt ?? null,
  diagnosisNotes: request.diagnosisNotes || null,
  workDone: request.workDone || null,
});

export function receiveDevice(shop: Shop, request: RepairTicketRequest): StoredTicket {
  const { data, now } = shop;
  // Id and ticket number are the same value, so the number on a receipt leads straight to the
  // ticket.
  const ticketNumber = newId(data, 'repairTicket');
  return data.repairTickets.add({
    id: ticketNumber,
    ticketNumber,
    status: 'RECEIVED',
    receivedAt: now,
    deliveredAt: null,
    ...entered(request),
    currencyMode: request.currencyMode ?? baseCurrency(data),
  });
}

export function moveTicket(shop: Shop, ticket: StoredTicket, status: RepairStatus): void {
  // Without this, repeating DELIVERED would renew the delivery day: a device returned on 31 March
  // and marked again on 1 April would count for April.
  if (ticket.status === status) return;
  ticket.status = status;
  // Leaving DELIVERED clears the day, so a device taken back for more work drops out of the
  // month's deliveries.
  ticket.deliveredAt = status === 'DELIVERED' ? shop.now : null;
}

/**
 * The rule of ticketReply as a table condition: on 5 March it reaches up to and including 4 March.
 * It covers the day alone, so callers add the statuses in beingRepaired. Change both places
 * together, or the list and the mark on its tickets will disagree.
 */
const late = (shop: Shop): Wanted<TicketPiece> => ({
  promisedAt: days(null, addDays(today(shop), -1)),
});

function listTickets(shop: Shop, query: Query): PagedResult<RepairTicket> {
  const status = query.choice('status', [...REPAIR_STATUSES, ''], '');
  const isLate = query.flag('overdue');
  // The two filters narrow each other. Overdue with RECEIVED leaves that one status, and overdue
  // with READY leaves an empty list, which finds nothing. With neither filter, all statuses
  // remain.
  const wanted: Wanted<TicketPiece> = {
    receivedAt: query.span('from', 'to'),
    status: (isLate ? beingRepaired : [...REPAIR_STATUSES]).filter(
      (each) => !status || each === status,
    ),
    ...(isLate && late(shop)),
  };
  const search = query.text('search');
  return pagedTable(
    shop.data.repairTickets,
    wanted,
    { by: 'receivedAt', direction: 'desc' },
    query,
    20,
    (ticket) => ticketReply(shop, ticket),
    search ? isMeant(search) : undefined,
  );
}

/** By name, phone or serial number, or by the ticket's number as screens and receipts write it. */
function isMeant(search: string): Condition {
  // Digits are made Latin first, so a number typed in Arabic digits works too. "#0002" yields
  // "0002" and then 2. Fifteen digits at most keep the number within what JavaScript holds
  // exactly.
  const number = /^#?(\d{1,15})$/.exec(latinDigits(search))?.[1];
  // The word search stays on for numbers, since digits may also belong to a phone or serial
  // number. If the text is no ticket number, the value is null, and in SQL a comparison with null
  // doesn't match, so words alone decide.
  const byWords = meant(search);
  return {
    sql: `${byWords.sql} OR ticketNumber = ?`,
    values: [...byWords.values, number ? Number(number) : null],
  };
}

function countTickets(shop: Shop): RepairTicketStats {
  const { repairTickets } = shop.data;
  const counts = repairTickets.counts('status');
  // A status that no ticket has may be missing from the map and counts as 0.
  const count = (status: RepairStatus) => counts.get(status) ?? 0;
  // From the first of the month to today: on 2026-03-31 the slice gives "2026-03", so the span
  // starts on 2026-03-01.
  const thisMonth = days(`${today(shop).slice(0, 7)}-01`, today(shop));
  return {
    totalOpen: count('RECEIVED') + count('IN_PROGRESS') + count('WAITING_PARTS') + count('READY'),
    inProgress: count('IN_PROGRESS'),
    waitingParts: count('WAITING_PARTS'),
    ready: count('READY'),
    overdue: repairTickets.count({ ...late(shop), status: beingRepaired }),
    deliveredThisMonth: repairTickets.count({ deliveredAt: thisMonth }),
  };
}

const findTicket = (data: StoreData, id: number) => find(data.repairTickets, id, 'Repair ticket');

/**
 * Reads a ticket in the same form as the routes reply with it, overdue mark included.
 */
const tickets = new Edited('repairTicket', {
  read: (shop, { id }) => ticketReply(shop, findTicket(shop.data, id)),
});

const needs: Right[] = ['PAGE_REPAIR'];

const body = record<RepairTicketRequest>({
  customerName: filledText,
  customerPhone: optional(text),
  deviceBrand: optional(text),
  deviceModel: optional(text),
  deviceSerial: optional(text),
  reportedFault: optional(text),
  accessories: optional(text),
  conditionNotes: optional(text),
  estimatedCost: optional(num),
  depositAmount: optional(num),
  currencyMode: optional(currency),
  technician: optional(text),
  promisedAt: optional(day),
  diagnosisNotes: optional(text),
  workDone: optional(text),
});

export const repairRoutes = [
  route('GET', '/repair-tickets', { needs, gives: tickets }, (shop, { query }) =>
    listTickets(shop, query),
  ),
  route('GET', '/repair-tickets/stats', { needs }, countTickets),
  ...['/repair-tickets/:id', '/repair-tickets/:id/receipt'].map((path) =>
    route('GET', path, { needs, gives: tickets }, (shop, { id }) =>
      ticketReply(shop, findTicket(shop.data, id)),
    ),
  ),
  route('POST', '/repair-tickets', { needs, body, gives: tickets }, (shop, call) =>
    ticketReply(shop, receiveDevice(shop, call.body)),
  ),
  route(
    'PUT',
    '/repair-tickets/:id',
    { needs, body, gives: tickets, edits: tickets },
    (shop, call) => {
      const ticket = findTicket(shop.data, call.id);
      // A form without a currency must keep the ticket's own, because the stored cost and deposit
      // are amounts in it.
      const currencyMode = call.body.currencyMode ?? ticket.currencyMode;
      // entered() names each form field, so those left out are overwritten with null rather than
      // kept. A cost of 0 stays 0, while an empty text becomes null.
      Object.assign(ticket, { ...entered(call.body), currencyMode });
      return ticketReply(shop, ticket);
    },
  ),
  route(
    'PUT',
    '/repair-tickets/:id/status',
    {
      needs,
      body: record({ status: oneOf(...REPAIR_STATUSES) }),
      gives: tickets,
      edits: tickets,
    },
    (shop, call) => {
      const ticket = findTicket(shop.data, call.id);
      moveTicket(shop, ticket, call.body.status);
      return ticketReply(shop, ticket);
    },
  ),
  route('DELETE', '/repair-tickets/:id', { needs, expects: tickets }, ({ data }, { id }) =>
    data.repairTickets.remove(findTicket(data, id)),
  ),
];
