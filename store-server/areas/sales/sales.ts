/*
 * Answers the HTTP requests about sales: listing, selling, returning, cancelling, editing and
 * invoices. The readers below turn a request body into typed fields first. A handler then finds
 * the sale by its id and hands it to the module that does the work, and where it answers with a
 * sale, saleReply builds that from the stored record. The routes share one Edited description of a
 * sale, which also names the cost fields that need a permission.
 */
import type {
  SaleCancelRequest,
  SaleEditItem,
  SaleEditRequest,
  SaleItemRequest,
  SaleRequest,
  SaleReturnRequest,
} from '../../../src/app/core/records/sales';
import type { Retell } from '../../answers.ts';
import {
  bool,
  currency,
  filledList,
  id,
  list,
  num,
  numFrom,
  oneOf,
  optional,
  orElse,
  positive,
  record,
  text,
  time,
} from '../../fields.ts';
import { localTime } from '../../money.ts';
import { Edited } from '../../revisions.ts';
import { find, route, signedIn, type Call } from '../../routes.ts';
import { today } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { days } from '../../table.ts';
import { Settlements } from '../accounts/invoices.ts';
import { editSale } from './editing.ts';
import { invoiceFile } from './invoice.ts';
import { listSales, saleReply } from './listing.ts';
import { cancelSale, returnableItems, returnItems } from './returns.ts';
import { recordSale, type TillDetails } from './selling.ts';

/**
 * Both request readers use this. With NONE, recordSale stores the discount value as null, even if
 * the till sent one.
 */
const discountType = oneOf('NONE', 'PERCENTAGE', 'FIXED');

/**
 * A new sale needs at least one line and a stated paid amount, which may be 0. A left-out
 * amountToCharge means that no rounded total was given.
 */
const saleRequest = record<Omit<SaleRequest, 'language' | 'priceListId'>>({
  clientId: optional(id),
  items: filledList(
    record<SaleItemRequest>({
      productId: id,
      packagingId: optional(id),
      quantity: positive,
      unitPrice: numFrom(0),
      customName: optional(text),
      costOverride: optional(numFrom(0)),
      workerId: optional(id),
    }),
  ),
  saleDate: optional(time),
  currencyMode: currency,
  currencyRate: num,
  paidAmount: numFrom(0),
  shiftId: optional(id),
  discountType,
  discountValue: optional(num),
  amountToCharge: optional(numFrom(0)),
  notes: optional(text),
  workerId: optional(id),
});

/**
 * Looser than a new sale: the list of lines may be empty, a line may carry the id it already has,
 * and paidAmount may be left out.
 */
const editRequest = record<SaleEditRequest>({
  clientId: optional(id),
  currencyMode: currency,
  currencyRate: num,
  saleDate: optional(time),
  discountType,
  discountValue: optional(num),
  settleRemainderAsDiscount: bool,
  paidAmount: optional(numFrom(0)),
  amountToCharge: optional(numFrom(0)),
  notes: optional(text),
  items: list(
    record<SaleEditItem>({
      id: optional(id),
      productId: id,
      quantity: positive,
      unitPrice: numFrom(0),
      packagingId: optional(id),
      customName: optional(text),
    }),
  ),
});

const findSale = (data: StoreData, saleId: number) => find(data.sales, saleId, 'Sale');

/**
 * Needs nothing but the id, so the answer shows the sale as it is stored at that moment.
 */
export const retellSale: Retell = (data, saleId) => saleReply(data, findSale(data, saleId));

/** Which till sent the sale. */
export function tillOf(call: Call): TillDetails {
  // Any value but the two known kinds is stored as null and does not refuse the sale.
  const kind = call.header('X-Tavro-Terminal-Kind');
  // Seconds since the till made the sale. Counting back from the server's clock keeps the till's
  // own clock out of it: 90 gives the time a minute and a half ago. When it is missing or 0,
  // madeAt is left out.
  const madeAgo = call.query.num('madeAgo');
  return {
    terminalName: terminalName(call),
    terminalKind: kind === 'mobile' || kind === 'pc' ? kind : null,
    ...(madeAgo && { madeAt: localTime(new Date(Date.now() - madeAgo * 1000)) }),
  };
}

function terminalName(call: Call): string | null {
  const name = call.header('X-Tavro-Terminal');
  // A name is decoded only when the till says that it is percent-encoded. Otherwise a plain name
  // such as "50%25" would be changed.
  if (!name || call.header('X-Tavro-Terminal-Encoding') !== 'percent') return name;
  try {
    // Throws on a broken sequence such as a lone "%", and the name is then kept as it came.
    return decodeURIComponent(name);
  } catch {
    // A sale is not refused because of a badly written name.
    return name;
  }
}

export const sales = new Edited('sale', {
  read: ({ data }, call) => saleReply(data, findSale(data, call.id)),
  hides: { fields: ['totalCost', 'totalProfit'], needs: ['SHOW_COSTS'] },
});

export const saleRoutes = [
  route('GET', '/sales', { gives: sales }, ({ data }, { query }) => listSales(data, query)),
  route('GET', '/dashboard/today-transactions', { gives: sales }, (shop) => {
    // One Settlements is shared by all the rows, so it must be made before the loop and not inside
    // it.
    const settlements = new Settlements(shop.data, 'client');
    // Takes one business day without its reversals. Later dates come first, and on the same date
    // the higher id does.
    return shop.data.sales
      .where({ date: days(today(shop), today(shop)), reversal: false })
      .sort((a, b) => (a.date === b.date ? b.id - a.id : a.date < b.date ? 1 : -1))
      .map((sale) => saleReply(shop.data, sale, settlements));
  }),
  route('GET', '/sales/:id', { gives: sales }, ({ data }, call) =>
    saleReply(data, findSale(data, call.id)),
  ),
  route(
    'POST',
    '/sales',
    {
      needs: ['ADD_SALE', 'PAGE_QUICK_SALE'],
      body: saleRequest,
      retell: retellSale,
      gives: sales,
    },
    (shop, call) => {
      // recordSale passes this key to shiftOfSale, to find the shift that the sale belongs to.
      const key = call.header('Idempotency-Key');
      return saleReply(shop.data, recordSale(shop, call.body, tillOf(call), key));
    },
  ),
  route('GET', '/sales/:id/invoice', signedIn, ({ data }, { id, query }) =>
    invoiceFile(data, findSale(data, id), query),
  ),
  route('GET', '/sales/:id/returnable-items', signedIn, ({ data }, call) =>
    returnableItems(data, findSale(data, call.id)),
  ),
  route(
    'POST',
    '/sales/:id/return',
    {
      needs: ['RETURN_SALE'],
      body: record<SaleReturnRequest>({
        items: list(record({ saleItemId: id, quantity: positive })),
        reason: optional(text),
      }),
      expects: sales,
    },
    (shop, call) => {
      returnItems(shop, findSale(shop.data, call.id), call.body);
    },
  ),
  route(
    'POST',
    '/sales/:id/cancel',
    {
      needs: ['CANCEL_SALE'],
      body: record<SaleCancelRequest>({
        itemIds: orElse(list(id), []),
        reason: optional(text),
        backdateToOriginal: optional(bool),
      }),
      expects: sales,
    },
    (shop, call) => {
      // The body's itemIds is a list even when the caller names no lines, because the reader puts
      // [] in place of a missing one.
      cancelSale(shop, findSale(shop.data, call.id), call.body);
    },
  ),
  route(
    'PUT',
    '/sales/:id',
    { needs: ['EDIT_SALE'], body: editRequest, gives: sales, edits: sales },
    (shop, call) => {
      // The same object is edited and then read for the reply. What editSale returns is not used,
      // so it has to change this sale in place.
      const sale = findSale(shop.data, call.id);
      editSale(shop, sale, call.body);
      return saleReply(shop.data, sale);
    },
  ),
];
