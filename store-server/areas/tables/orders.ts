/*
 * Runs the open checks of the tables, from the first line to the sale. `openTable` finds or makes
 * an order, `addItem` and `changeItem` edit its lines, and `checkOut` records a sale before
 * `leave` drops the order; cancelling goes to `leave` directly. Each line holds both what is
 * ordered (`quantity`) and what the kitchen has got (`sentQuantity`). The two may differ either
 * way, and a surplus in the kitchen is handed to new lines of the same dish. Routes answer with
 * `orderReply`, which works out the total and leaves `takenOff` out.
 */
import type {
  TableCheckoutRequest,
  TableOrder,
  TableOrderItem,
  TableOrderItemRequest,
} from '../../../src/app/core/records/table-orders';
import type { DateTime } from '../../../src/app/core/records/values';
import type { Retell } from '../../answers.ts';
import {
  currency,
  filledText,
  id,
  num,
  numFrom,
  oneOf,
  optional,
  positive,
  record,
  textUpTo,
} from '../../fields.ts';
import { exact, sum } from '../../money.ts';
import { badRequest, conflict, notFound, Refusal } from '../../refusals.ts';
import { Edited } from '../../revisions.ts';
import { find, route } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { byId, newId, type StoreData } from '../../state.ts';
import { saleReply } from '../sales/listing.ts';
import { retellSale, sales, tillOf } from '../sales/sales.ts';
import { recordSale, unpaidWithoutClient, type TillDetails } from '../sales/selling.ts';
import { seatGuests } from './layout.ts';

export interface TableOrderData {
  /** Open ones, oldest first; a closed check lives on as a sale. */
  tableOrders: StoredTableOrder[];
}

/**
 * The total is not stored but summed from the lines for each reply, so no edit has to keep it up
 * to date.
 */
export interface StoredTableOrder extends Omit<TableOrder, 'totalAmount'> {
  /** Lines that the kitchen knew when they were taken off; missing in older orders. */
  takenOff?: TakenOffLine[];
}

/**
 * Its `quantity` is 0, so that all of its `sentQuantity` counts as cooked without being ordered.
 */
interface TakenOffLine extends TableOrderItem {
  takenOffAt: DateTime;
}

/** A line taken off by mistake is back by then; what is ordered later is another dish. */
const MISTAKE_MS = 10 * 60_000;

export const noTableOrders = (): TableOrderData => ({ tableOrders: [] });

const orderReply = ({ id, tableNumber, openedAt, items }: StoredTableOrder): TableOrder => ({
  id,
  tableNumber,
  openedAt,
  totalAmount: sum(items, (item) => item.quantity * item.pricePerItem),
  items,
});

/** An order that can still be changed. */
function openOrder(data: StoreData, orderId: number): StoredTableOrder {
  const order = byId(data.tableOrders, orderId);
  if (order) return order;
  // Tells a closed order from one that never was by the last id given out: if that is 7 and order
  // 5 is not open, the answer is a conflict; for order 9 it is "not found". Before the first order
  // the last id counts as 0, so no id passes.
  const wasThere = orderId >= 1 && orderId <= (data.lastIds['tableOrder'] ?? 0);
  throw wasThere
    ? conflict({
        en: 'This table has been closed meanwhile.',
        ar: 'أُغلقت هذه الطاولة في هذه الأثناء.',
      })
    : notFound('Order');
}

const orders = new Edited('tableOrder', {
  read: ({ data }, call) => orderReply(openOrder(data, call.id)),
});

const retellOrder: Retell = (data, orderId) => orderReply(openOrder(data, orderId));

/**
 * "A1 " and "a1" are the same table, whichever waiter typed it.
 */
const sameTable = (a: string, b: string): boolean =>
  a.trim().toLowerCase() === b.trim().toLowerCase();

/** The table's order. Two waiters who open the same table share it. */
export function openTable({ data, now }: Shop, tableNumber: string): StoredTableOrder {
  const order = data.tableOrders.find((each) => sameTable(each.tableNumber, tableNumber));
  if (order) return order;
  data.tableOrders.push({ id: newId(data, 'tableOrder'), tableNumber, openedAt: now, items: [] });
  // Gives back the stored object itself, so that callers can change it in place.
  return data.tableOrders.at(-1)!;
}

/**
 * Adds to a plain line of the same goods and price if there is one, otherwise makes a new line.
 * Everything that can be refused is looked up before the order is touched.
 */
export function addItem(shop: Shop, order: StoredTableOrder, request: TableOrderItemRequest): void {
  const { data, now } = shop;
  const product = find(data.products, request.productId, 'Product');
  const packagingId = request.packagingId ?? null;
  if (packagingId !== null) find(product.packagings, packagingId, 'Packaging', product.name);
  // With all decimals until it is booked: three times 5,000 pounds are 15,000.
  const pricePerItem = request.unitPrice;
  // A name or note of nothing but spaces becomes null, so that it does not keep the line from
  // being merged.
  const customName = request.customName?.trim() || null;
  const notes = request.notes?.trim() || null;
  // Only lines without a name or note of their own are merged, and only at the same price: one
  // more tea at 3 turns a line of 2 into 3, while a tea at 2.5 gets its own line.
  const same =
    !customName &&
    !notes &&
    order.items.find(
      (item) =>
        item.productId === product.id &&
        item.packagingId === packagingId &&
        item.pricePerItem === pricePerItem &&
        !item.customName &&
        !item.notes,
    );
  if (same) {
    // `sentQuantity` stays as it is, so the difference shows what the kitchen has not been told
    // yet: 3 ordered and 2 sent leave 1.
    same.quantity = exact(same.quantity + request.quantity);
    return;
  }
  // Must be asked before the new line is pushed. It is true again once all lines have been
  // removed, so the next one restarts the opening time too.
  if (order.items.length === 0) {
    // Opened by mistake in the morning, it is not yet the order of those who sit there at noon.
    order.openedAt = now;
    seatGuests(shop, order.tableNumber.trim());
  }
  const line: TableOrderItem = {
    id: newId(data, 'tableOrderItem'),
    productId: product.id,
    productName: product.name,
    packagingId,
    quantity: exact(request.quantity),
    pricePerItem,
    customName,
    notes,
    addedAt: now,
    sentQuantity: 0,
  };
  // The line starts with nothing sent; this may raise it by what the kitchen has already made.
  takeWhatWasCooked(shop, order, line);
  order.items.push(line);
}

/**
 * What the kitchen has got and no line holds any more is not cooked once more for a new one: a line that
 * was parted for a note, or taken off and tapped again.
 */
function takeWhatWasCooked({ now }: Shop, order: StoredTableOrder, line: TableOrderItem): void {
  // Older lines stay in `takenOff`, but their dishes are no longer offered to new ones.
  const takenOff = (order.takenOff ?? []).filter(
    ({ takenOffAt }) => Date.parse(now) - Date.parse(takenOffAt) < MISTAKE_MS,
  );
  for (const other of [...order.items, ...takenOff]) {
    // The smaller of what the other line has too much of and what this one still lacks. If 3 were
    // sent and the line was cut to 2, a new line of 1 gets min(3 - 2, 1 - 0) = 1. Then 2 and 1
    // count as sent, and nothing is left to cook.
    const left = Math.min(other.sentQuantity - other.quantity, line.quantity - line.sentQuantity);
    if (left <= 0 || !isSameDish(other, line)) continue;
    // The amount is moved, not copied: the sum of what was sent stays the same, and no dish can be
    // handed on twice.
    other.sentQuantity = exact(other.sentQuantity - left);
    line.sentQuantity = exact(line.sentQuantity + left);
  }
}

/**
 * Price and notes are left out on purpose of the comparison, as a line parted for a note is still
 * the same food. A custom name makes it another dish.
 */
const isSameDish = (a: TableOrderItem, b: TableOrderItem): boolean =>
  a.productId === b.productId && a.packagingId === b.packagingId && a.customName === b.customName;

function removeItem({ now }: Shop, order: StoredTableOrder, item: TableOrderItem): void {
  order.items = order.items.filter(({ id }) => id !== item.id);
  // A line the kitchen never got leaves no trace. One that was sent is kept as a copy with
  // quantity 0, for `takeWhatWasCooked` to draw on.
  if (item.sentQuantity > 0) {
    order.takenOff = [...(order.takenOff ?? []), { ...item, quantity: 0, takenOffAt: now }];
  }
}

interface ItemChange {
  quantity: number | null;
  unitPrice: number | null;
  notes: string | null;
}

function changeItem(item: TableOrderItem, change: ItemChange): void {
  // Counts the fields that are not null. An empty note is one of them, and it clears the note
  // below.
  if (Object.values(change).filter((value) => value !== null).length !== 1) {
    throw badRequest({
      en: 'Change either the quantity, the price or the note.',
      ar: 'غيّر الكمية أو السعر أو الملاحظة.',
    });
  }
  // `sentQuantity` is not lowered along with it: the surplus is what a new line of the same dish
  // can take over.
  if (change.quantity !== null) item.quantity = exact(change.quantity);
  if (change.unitPrice !== null) item.pricePerItem = change.unitPrice;
  if (change.notes !== null) item.notes = change.notes.trim() || null;
}

export function sendToKitchen(order: StoredTableOrder): void {
  // Never lowers what was sent: with 3 sent and only 1 still ordered it stays 3, since the kitchen
  // did get 3.
  for (const item of order.items) item.sentQuantity = Math.max(item.sentQuantity, item.quantity);
}

/** Closes the check: what the table has ordered becomes a sale like any other. */
function checkOut(shop: Shop, orderId: number, request: TableCheckoutRequest, till: TillDetails) {
  const order = openOrder(shop.data, orderId);
  if (order.items.length === 0)
    throw conflict({
      en: 'Nothing has been ordered at this table.',
      ar: 'لا توجد أصناف على هذه الطاولة.',
    });
  // Only what a sale needs goes along; notes and kitchen quantities end with the order.
  const items = order.items.map(
    ({ productId, packagingId, quantity, pricePerItem, customName }) => {
      return { productId, packagingId, quantity, unitPrice: pricePerItem, customName };
    },
  );
  // Comes before `leave`: if the sale is refused, the error ends the method here and the table
  // keeps its order.
  const sale = recordSale(shop, { ...request, items }, till);
  leave(shop.data, order);
  return sale;
}

/**
 * Forgets the order's revision along with the order. Its id is not used up again by this, so
 * `openOrder` can still say that it was closed.
 */
function leave(data: StoreData, order: StoredTableOrder): void {
  orders.forget(data, order.id);
  data.tableOrders = data.tableOrders.filter(({ id }) => id !== order.id);
}

const needs = ['PAGE_TABLE_ORDERS' as const];
const notes = textUpTo(200);

const itemRequest = record<TableOrderItemRequest>({
  productId: id,
  packagingId: optional(id),
  quantity: positive,
  unitPrice: numFrom(0),
  customName: optional(textUpTo(200)),
  notes: optional(notes),
});

const checkoutRequest = record<TableCheckoutRequest>({
  currencyMode: currency,
  currencyRate: num,
  discountType: oneOf('NONE', 'PERCENTAGE', 'FIXED'),
  discountValue: optional(num),
  paidAmount: numFrom(0),
  clientId: optional(id),
  amountToCharge: optional(numFrom(0)),
});

/**
 * The id comes from the path as text. Anything that is no number becomes NaN, which equals no
 * line's id.
 */
const itemOf = (order: StoredTableOrder, itemId: string): TableOrderItem =>
  find(order.items, Number(itemId), 'Line');

export const tableOrderRoutes = [
  // The quick sale is a tab of the same page.
  route(
    'GET',
    '/table-orders',
    { needs: [...needs, 'PAGE_QUICK_SALE'], gives: orders },
    ({ data }) => data.tableOrders.map(orderReply),
  ),
  route('GET', '/table-orders/:id', { needs, gives: orders }, ({ data }, call) =>
    orderReply(find(data.tableOrders, call.id, 'Order')),
  ),
  route(
    'POST',
    '/table-orders',
    { needs, body: record({ tableNumber: textUpTo(100) }), retell: retellOrder, gives: orders },
    (shop, { body }) => {
      // Called for its check alone: the name is stored as it was typed, and `sameTable` and
      // `addItem` trim it where they need to.
      filledText(body.tableNumber, 'tableNumber');
      return orderReply(openTable(shop, body.tableNumber));
    },
  ),
  route(
    'POST',
    '/table-orders/:id/items',
    { needs, body: itemRequest, retell: retellOrder, gives: orders, edits: orders },
    (shop, call) => {
      const order = openOrder(shop.data, call.id);
      addItem(shop, order, call.body);
      return orderReply(order);
    },
  ),
  route(
    'PUT',
    '/table-orders/:id/items/:itemId',
    {
      needs,
      body: record<ItemChange>({
        quantity: optional(positive),
        unitPrice: optional(positive),
        notes: optional(notes),
      }),
      retell: retellOrder,
      gives: orders,
      edits: orders,
    },
    ({ data }, call) => {
      const order = openOrder(data, call.id);
      changeItem(itemOf(order, call.param('itemId')), call.body);
      return orderReply(order);
    },
  ),
  route(
    'DELETE',
    '/table-orders/:id/items/:itemId',
    { needs, retell: retellOrder, gives: orders, edits: orders },
    (shop, call) => {
      const order = openOrder(shop.data, call.id);
      removeItem(shop, order, itemOf(order, call.param('itemId')));
      return orderReply(order);
    },
  ),
  route(
    'POST',
    '/table-orders/:id/send-to-kitchen',
    { needs, gives: orders, edits: orders },
    ({ data }, call) => {
      const order = openOrder(data, call.id);
      sendToKitchen(order);
      return orderReply(order);
    },
  ),
  route(
    'POST',
    '/table-orders/:id/checkout',
    { needs, body: checkoutRequest, retell: retellSale, gives: sales, expects: orders },
    (shop, call) => {
      try {
        return saleReply(shop.data, checkOut(shop, call.id, call.body, tillOf(call)));
      } catch (error) {
        // Compares with the very object that the sales code refuses with, so only an unpaid rest
        // without a client gets the new words. Every other error goes on unchanged.
        if (!(error instanceof Refusal) || error.words !== unpaidWithoutClient) throw error;
        // The till counts with the order as it last saw it.
        throw conflict({
          en: 'The payment does not cover the check: lines were added meanwhile. Open the check again.',
          ar: 'الدفعة لا تغطي الفاتورة — أُضيفت أصناف في هذه الأثناء. افتح الفاتورة من جديد.',
        });
      }
    },
  ),
  route('POST', '/table-orders/:id/cancel', { needs, expects: orders }, ({ data }, call) => {
    // No sale is recorded. An order that was closed already is refused by `openOrder`.
    leave(data, openOrder(data, call.id));
  }),
];
