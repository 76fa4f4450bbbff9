/*
 * Declares the HTTP routes for purchases: listing, reading, recording, editing, returning and
 * cancelling. Each route names the rights it needs and, where it takes input, the shape of the
 * body; the handlers then look up the purchase and hand the work to the modules that do the
 * booking. Recording and editing answer with the same reply that reading gives.
 */
import type {
  PurchaseCancelRequest,
  PurchaseExtraCost,
  PurchaseRequest,
  PurchaseRequestItem,
  PurchaseReturnRequest,
} from '../../../src/app/core/records/purchases';
import {
  bool,
  currency,
  day,
  filledList,
  filledText,
  id,
  list,
  num,
  numFrom,
  oneOf,
  optional,
  positive,
  record,
  text,
  time,
} from '../../fields.ts';
import { exact, fromBase } from '../../money.ts';
import { Edited } from '../../revisions.ts';
import { find, paged, route, type Right } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { Settlements } from '../accounts/invoices.ts';
import { recordPurchase } from './buying.ts';
import { editPurchase } from './editing.ts';
import { findPurchases, purchaseReply, totalBought } from './listing.ts';
import { cancelPurchase, returnableItems, sendBack } from './returns.ts';

/**
 * Recording and editing share this shape. An empty list of items is refused, whereas a cost of 0
 * is allowed, because gifts are booked that way. Extra costs must be above 0 and carry a label.
 */
const purchaseRequest = record<PurchaseRequest>({
  supplierId: optional(id),
  notes: optional(text),
  purchaseDate: optional(time),
  currencyMode: currency,
  currencyRate: num,
  shiftId: optional(id),
  paidAmount: optional(numFrom(0)),
  creditApplied: optional(numFrom(0)),
  discountType: oneOf('NONE', 'PERCENTAGE', 'FIXED'),
  discountValue: optional(num),
  amountToPay: optional(numFrom(0)),
  extraCosts: optional(
    list(record<PurchaseExtraCost>({ id: optional(id), label: filledText, amount: positive })),
  ),
  items: filledList(
    record<PurchaseRequestItem>({
      id: optional(id),
      productId: id,
      quantity: positive,
      costPerItem: numFrom(0),
      costPerItemNative: optional(numFrom(0)),
      packagingId: optional(id),
      sellingPriceOverride: optional(numFrom(0)),
      expiryDate: optional(day),
    }),
  ),
});

const findPurchase = (data: StoreData, purchaseId: number) =>
  find(data.purchases, purchaseId, 'Purchase');

/**
 * Reads a purchase just as the route for a single one does, so both show the same state.
 */
const purchases = new Edited('purchase', {
  read: ({ data }, call) => purchaseReply(data, findPurchase(data, call.id)),
});

const needs: Right[] = ['PAGE_PURCHASES'];

/**
 * The reading routes use this longer list; every route that changes something asks for
 * PAGE_PURCHASES alone.
 */
const mayRead: Right[] = ['PAGE_PURCHASES', 'PAGE_SUPPLIERS', 'PAGE_CASH_BOOK', 'PAGE_ACCOUNTING'];

/**
 * The fixed paths stand ahead of /purchases/:id, whose pattern would fit "unpaid" as well. Keep
 * new fixed paths above it too.
 */
export const purchaseRoutes = [
  route('GET', '/purchases', { needs: mayRead, gives: purchases }, ({ data }, { query }) => {
    // One instance serves all rows of the answer instead of a new one for each reply.
    const settlements = new Settlements(data, 'supplier');
    return paged(findPurchases(data, query), query, 20, (purchase) =>
      purchaseReply(data, purchase, settlements),
    );
  }),
  route('GET', '/purchases/unpaid', { needs: mayRead }, ({ data }, { query }) => {
    const settlements = new Settlements(data, 'supplier');
    // A remainder of 0.01 or less counts as paid, so traces of rounding do not keep a purchase on
    // the list. The filters of the ordinary list apply here too, but the answer is a plain array
    // without pages.
    return findPurchases(data, query)
      .filter((purchase) => settlements.of(purchase).remainder > 0.01)
      .map((purchase) => purchaseReply(data, purchase, settlements));
  }),
  route('GET', '/purchases/total-amount', { needs: mayRead }, ({ data }, { query }) =>
    exact(fromBase(data, totalBought(data, query.num('supplierId')), query.display(data))),
  ),
  route('GET', '/purchases/:id', { needs: mayRead, gives: purchases }, ({ data }, call) =>
    purchaseReply(data, findPurchase(data, call.id)),
  ),
  route(
    'POST',
    '/purchases',
    { needs, body: purchaseRequest, gives: purchases },
    (shop, { body }) => purchaseReply(shop.data, recordPurchase(shop, body)),
  ),
  route(
    'PUT',
    '/purchases/:id',
    { needs, body: purchaseRequest, gives: purchases, edits: purchases },
    (shop, call) => {
      const purchase = findPurchase(shop.data, call.id);
      // The result is not used: the reply is built from the object fetched above. The edit
      // therefore has to change that stored row in place; putting a new row in its stead would
      // send back the old state.
      editPurchase(shop, purchase, call.body, call.revision);
      return purchaseReply(shop.data, purchase);
    },
  ),
  route('GET', '/purchases/:id/returnable-items', { needs: mayRead }, ({ data }, call) =>
    returnableItems(data, findPurchase(data, call.id)),
  ),
  route(
    'POST',
    '/purchases/:id/return',
    {
      needs,
      body: record<PurchaseReturnRequest>({
        items: list(record({ purchaseItemId: id, quantity: positive })),
        reason: optional(text),
      }),
      expects: purchases,
    },
    (shop, call) => sendBack(shop, findPurchase(shop.data, call.id), call.body),
  ),
  route(
    'POST',
    '/purchases/:id/cancel',
    {
      needs,
      body: record<PurchaseCancelRequest>({ backdateToOriginal: optional(bool) }),
      expects: purchases,
    },
    (shop, call) => cancelPurchase(shop, findPurchase(shop.data, call.id), call.body),
  ),
];
