import { isDifferentBusinessDay } from '../../../src/app/core/days/days.ts';
import { addEntry, addStock, openDay, type StockRow } from '../../journals.ts';
import { exact, known, sum } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { ownStock, productOf, stockOf } from '../../stock-levels.ts';
import { Span } from '../../table.ts';
import type { StoredInvoice } from '../accounts/invoices.ts';
import { blendIn, pricedValue, unitCostBase } from '../catalogue/data.ts';
import { isSettled } from '../purchases/lots.ts';
import type { Goods, StoredSale } from '../sales/data.ts';
import { lostOrFound, moveGoods } from './corrections.ts';
import type { StoredStocktake } from './data.ts';

// Whoever counts sees what is there, whatever the books say. What is booked, corrected or cancelled later may
// explain a difference that a stocktake has put right already.

export const reason = 'MONTHLY_RECONCILIATION' as const;

export const documentOf = ({ id }: StoredStocktake): string => `stocktake:${id}`;

/**
 * What was there at the moment of a count. Goods of a sale that was cancelled since then may have come back,
 * or never have left; those of a purchase may have gone back, or never have come: the count has seen it.
 */
export function stockAt(
  { data, now }: Shop,
  productId: number,
  moment: string,
  counted: number,
): number {
  const cancelled = cancelledSince(data, productId, moment);
  // "~" comes after whatever happened in that second. A device whose clock is ahead dates what is long done later.
  const moved = data.stock
    .where({ productId, date: new Span(`${moment}~`, now) })
    .filter((row) => !cancelled.includes(row) && !hadLeft(data, row, moment));
  const stock = exact(stockOf(data, productId) - quantityOf([...moved, ...cancelled]));
  return cancelled.reduce(
    (there, { quantity }) =>
      isAsNearWith(counted - there, quantity) ? exact(there + quantity) : there,
    stock,
  );
}

/** Whether a count that differed from the books would not be further from them with this change. */
const isAsNearWith = (difference: number, change: number): boolean =>
  change !== 0 && exact(Math.abs(difference) - Math.abs(difference - change)) >= 0;

/** Of a sale that waited on a device until after the count. */
const hadLeft = (data: StoreData, { reason, referenceId }: StockRow, moment: string): boolean =>
  reason === 'SALE' && wasBefore(data.sales.get(referenceId!)?.madeAt, moment);

const cancelledSince = (data: StoreData, productId: number, moment: string): StockRow[] =>
  data.stock
    .where({ productId, reason: ['SALE_CANCEL', 'PURCHASE_CANCEL'] })
    .filter(({ reason, document, referenceId, date }) => {
      const invoices = reason === 'SALE_CANCEL' ? data.sales : data.purchases;
      const invoice = invoices.get(referenceId!)!;
      const { createdAt } = invoices.get(Number(document.split(':')[1]))!;
      return createdAt > moment && wasBooked(invoice, moment) && isMistake(data, invoice, date);
    });

type Invoice = Pick<StoredInvoice, 'type' | 'id' | 'date' | 'createdAt'> &
  Pick<StoredSale, 'madeAt'>;

const wasBooked = ({ madeAt, createdAt }: Invoice, countedAt?: string): boolean =>
  wasBefore(madeAt ?? createdAt, countedAt);

/** Whether it may have been cancelled because it never was. On another day its goods have come back. */
function isMistake({ cashBook }: StoreData, { date }: Invoice, cancelledOn: string): boolean {
  const { openHour, businessDayStartHour } = cashBook;
  return !isDifferentBusinessDay(date, cancelledOn, openHour, businessDayStartHour);
}

export const quantityOf = (goods: { quantity: number }[]): number =>
  sum(goods, (each) => each.quantity);

const wasBefore = (madeAt: string | undefined, countedAt?: string): boolean =>
  !!madeAt && !!countedAt && madeAt <= countedAt;

/**
 * Goods that a device out of reach had sold before they were counted were not missing. The stocktake gives
 * them back, so that the sale can take and charge them. False when none of them were counted.
 */
export function giveBackSold(shop: Shop, madeAt: string, sold: Goods[]): boolean {
  const counted = [...Map.groupBy(sold, ({ productId }) => productId)].flatMap(([id, goods]) => {
    const first = firstCount(shop.data, id, (moment) => wasBefore(madeAt, moment));
    return first ? { ...first, quantity: quantityOf(goods) } : [];
  });
  for (const each of counted) giveBack(shop, each);
  return counted.length > 0;
}

/** The first count has seen what happened before it. Later ones found what it had left. */
function firstCount(
  { stocktakes }: StoreData,
  productId: number,
  isSince: (countedAt?: string) => boolean,
): Omit<CountedGoods, 'quantity'> | undefined {
  const isIt = (item: StoredStocktake['items'][number]) =>
    item.productId === productId && isSince(item.countedAt);
  const stocktake = stocktakes.find(({ items }) => items.some(isIt));
  return stocktake && { stocktake, item: stocktake.items.find(isIt)! };
}

interface CountedGoods {
  stocktake: StoredStocktake;
  item: StoredStocktake['items'][number];
  quantity: number;
}

/** Below 0 the stocktake had found them. What is sold is first of all what suppliers left on commission. */
function giveBack(
  shop: Shop,
  { stocktake, item, quantity }: CountedGoods,
  isOwnFirst = false,
): void {
  const { data } = shop;
  const { productId } = item;
  const { id: referenceId, closedAt } = stocktake;
  const document = documentOf(stocktake);
  // What was counted since then has found them gone.
  const date = openDay(data, closedAt!);
  const missed = Map.groupBy(data.stock.where({ document, productId }), ({ lotId }) => lotId);
  const own = missed.get(null)?.[0];
  const product = productOf(data, productId);
  const ownCost = own?.unitCostBase ?? known(unitCostBase(data, product));
  let left = quantity;
  let value = 0;
  if (quantity < 0) {
    const onHand = ownStock(product);
    // At the cost at which it had found them: what was bought since then has nothing to do with it.
    const unitCostBase = Math.min(ownCost, Math.max(product.shelf.value ?? 0, 0) / -quantity);
    const found = { productId, reason, referenceId, date, quantity, unitCostBase };
    value = moveGoods(shop, document, found);
    blendIn(product, quantity, pricedValue(data, product, quantity, value), onHand);
  }
  const add = (part: number, lotId: number | null, unitCostBase: number) => {
    if (part <= 0) return;
    const row = { productId, reason, referenceId, date, lotId, quantity: part, unitCostBase };
    value += addStock(shop, document, row).value;
    left = exact(left - part);
  };
  if (own && isOwnFirst) add(Math.min(-quantityOf(missed.get(null)!), left), null, ownCost);
  for (const [lotId, rows] of missed) {
    if (lotId !== null && !isSettled(data, { lotId }))
      add(Math.min(-quantityOf(rows), left), lotId, 0);
  }
  add(left, null, ownCost);
  item.liveQtyAtApproval = exact(item.liveQtyAtApproval! - quantity);
  const lines = lostOrFound(value, reason);
  addEntry(shop, document, { entryDate: date, referenceType: 'STOCKTAKE', referenceId, lines });
}

type Change = Pick<Goods, 'productId' | 'quantity'>;

/** How much more, or below 0 less, there is of each product once some goods have come and others have gone. */
export function stockChanges(come: Change[], gone: Change[]): Change[] {
  const less = gone.map(({ productId, quantity }) => ({ productId, quantity: -quantity }));
  const goods = Map.groupBy([...come, ...less], (each) => each.productId);
  return [...goods].map(([productId, each]) => ({ productId, quantity: exact(quantityOf(each)) }));
}

/**
 * A sale or purchase is corrected, or cancelled on `date`, which changes the stock by `changes`. Some of that a
 * count since then had found or missed already.
 */
function seenChanges(
  data: StoreData,
  invoice: Invoice,
  changes: Change[],
  date: string,
): CountedGoods[] {
  if (!isMistake(data, invoice, date)) return [];
  return changes.flatMap(({ productId, quantity }) => {
    const first = firstCount(data, productId, (moment) => wasBooked(invoice, moment));
    if (!first) return [];
    const { actualQty, liveQtyAtApproval, explained } = first.item;
    const isSeen =
      isAsNearWith(actualQty! - liveQtyAtApproval!, quantity) ||
      // The correction itself is corrected.
      isAsNearWith(explained?.[nameOf(invoice)] ?? 0, -quantity);
    return isSeen ? { ...first, quantity } : [];
  });
}

const nameOf = ({ type, id }: Invoice): string => `${type}:${id}`;

/** What a correction changes beside what was counted already. */
export function unseenChanges(
  data: StoreData,
  invoice: Invoice,
  changes: Change[],
  date = invoice.date,
): Change[] {
  const counted = seenChanges(data, invoice, changes, date);
  return changes.filter(
    ({ productId }) => !counted.some(({ item }) => item.productId === productId),
  );
}

/** What was counted already, the stocktake gives up. */
export function trustCounts(
  shop: Shop,
  invoice: Invoice,
  changes: Change[],
  date = invoice.date,
): void {
  const { data } = shop;
  for (const { stocktake, item, quantity } of seenChanges(data, invoice, changes, date)) {
    // Of a product that was removed, nothing is there any more.
    const part = Math.min(quantity, stockOf(data, item.productId));
    const name = nameOf(invoice);
    giveBack(shop, { stocktake, item, quantity: -part }, true);
    item.explained = { ...item.explained, [name]: exact((item.explained?.[name] ?? 0) + part) };
  }
}
