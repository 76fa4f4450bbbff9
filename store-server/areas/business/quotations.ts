/*
 * Keeps price offers and serves the routes that list, read, make and delete them or set their
 * status. A request passes the field checks in the body, is priced line by line and goes into a
 * table that holds search words beside each record. The list narrows that table by status and
 * words, newest first.
 */
import { wordsOf } from '../../../src/app/core/text/search-text.ts';
import {
  QUOTATION_STATUSES,
  type Quotation,
  type QuotationItemRequest,
  type QuotationRequest,
} from '../../../src/app/core/records/quotations.ts';
import type { PagedResult } from '../../../src/app/core/records/server';
import {
  currency,
  day,
  filledList,
  filledText,
  id,
  num,
  numFrom,
  oneOf,
  optional,
  positive,
  record,
  text,
} from '../../fields.ts';
import { cents, denomination, sum } from '../../money.ts';
import { find, meant, pagedTable, route, type Query, type Right } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { Table } from '../../table.ts';
import { findAccount } from '../accounts/data.ts';

export interface QuotationData {
  quotations: Table<Quotation, QuotationPiece>;
}

/** A search looks through `words`. */
type QuotationPiece = Quotation & { words: string };

export const noQuotations = (): QuotationData => ({
  quotations: new Table<Quotation, QuotationPiece>({
    by: ['createdAt'],
    also: ['words', 'status'],
    // Name, phone and reference number go in together, so one search box finds an offer by
    // whichever the user types.
    extra: ({ clientName, clientPhone, referenceNumber }) => ({
      words: wordsOf(clientName, clientPhone, referenceNumber),
    }),
  }),
});

/**
 * Looks up client and products before taking a number, so a lookup that fails uses up none.
 */
export function offer(shop: Shop, request: QuotationRequest): Quotation {
  const { data, now } = shop;
  const client = request.clientId
    ? findAccount(data, { side: 'client', id: request.clientId })
    : null;
  // Each line is rounded to cents before the total is summed, so the total agrees with the lines:
  // 1.5 × 333.33 = 499.995 gives 500. A missing price counts as 0.
  const items = request.items.map((item) => {
    const unitPrice = item.unitPrice ?? 0;
    return {
      productId: item.productId ?? null,
      productName: item.productId ? find(data.products, item.productId, 'Product').name : null,
      description: item.description,
      quantity: item.quantity,
      unitPrice,
      totalPrice: cents(item.quantity * unitPrice),
    };
  });
  // One number serves as id and reference: 7 becomes Q-0007, while 12345 stays whole as Q-12345.
  const number = newId(data, 'quotation');
  // A typed name wins over the client's, and a blank one falls back to it. The phone has no such
  // fallback: left blank, it is null even for a known client.
  return data.quotations.add({
    id: number,
    referenceNumber: `Q-${String(number).padStart(4, '0')}`,
    clientId: client?.id ?? null,
    clientName: request.clientName?.trim() || (client?.name ?? null),
    clientPhone: request.clientPhone?.trim() || null,
    status: 'DRAFT',
    totalAmount: cents(sum(items, ({ totalPrice }) => totalPrice)),
    ...denomination(data, request.currencyMode, request.currencyRate),
    createdAt: now,
    validityDate: request.validityDate ?? null,
    notes: request.notes?.trim() || null,
    items,
  });
}

function listQuotations({ quotations }: StoreData, query: Query): PagedResult<Quotation> {
  // The empty choice is both allowed and the default; it turns into undefined below, which sets no
  // condition on the status.
  const status = query.choice('status', [...QUOTATION_STATUSES, ''], '');
  const search = query.text('search');
  const newest = { by: 'createdAt', direction: 'desc' } as const;
  return pagedTable(
    quotations,
    { status: status || undefined },
    newest,
    query,
    20,
    (quotation) => quotation,
    search ? meant(search) : undefined,
  );
}

const findQuotation = (data: StoreData, quotationId: number) =>
  find(data.quotations, quotationId, 'Quotation');

const needs: Right[] = ['PAGE_QUOTATIONS'];

const body = record<QuotationRequest>({
  clientId: optional(id),
  clientName: optional(text),
  clientPhone: optional(text),
  validityDate: optional(day),
  notes: optional(text),
  currencyMode: currency,
  currencyRate: num,
  items: filledList(
    record<QuotationItemRequest>({
      productId: optional(id),
      description: filledText,
      quantity: positive,
      unitPrice: optional(numFrom(0)),
    }),
  ),
});

/**
 * The status route changes the found quotation in place and replies with it. No order of statuses
 * is enforced here, so a quotation can also go back to DRAFT.
 */
export const quotationRoutes = [
  route('GET', '/quotations', { needs }, ({ data }, { query }) => listQuotations(data, query)),
  route('GET', '/quotations/:id', { needs }, ({ data }, call) => findQuotation(data, call.id)),
  route('POST', '/quotations', { needs, body }, (shop, call) => offer(shop, call.body)),
  route(
    'PUT',
    '/quotations/:id/status',
    { needs, body: record({ status: oneOf(...QUOTATION_STATUSES) }) },
    ({ data }, call) => Object.assign(findQuotation(data, call.id), call.body),
  ),
  route('DELETE', '/quotations/:id', { needs }, ({ data }, call) =>
    data.quotations.remove(findQuotation(data, call.id)),
  ),
];
