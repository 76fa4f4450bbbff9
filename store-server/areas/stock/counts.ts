import { isDifferentBusinessDay } from '../../../src/app/core/days/days.ts';
import { addEntry, addStock, openDay, placeOf, type StockRow } from '../../journals.ts';
import { exact, known, sum } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { ownStock, productOf, stockOf } from '../../stock-levels.ts';
import { Span } from '../../table.ts';
import type { StoredInvoice } from '../accounts/invoices.ts';
import { blendIn, pricedValue, unitCostBase } from '../catalogue/data.ts';
import { isSettled } from '../purchases/lots.ts';
import type { Goods, StoredSale } from '../sales/data.ts';
import { lostOrFound, moveGoods } from './corrections.ts';
import type { StoredMistake, StoredStocktake } from './data.ts';

// Whoever counts sees what is there, whatever the books say. What is booked, corrected or cancelled later may
// explain a difference that a stocktake has put right already.

export const reason = 'MONTHLY_RECONCILIATION' as const;

export const documentOf = ({ id }: StoredStocktake): string => `stocktake:${id}`;

/**
 * What was there at the moment of a count. Goods of a sale that was cancelled since then may have come back,
 * or never have left; those of a purchase may have gone back, or never have come: the count has seen it.
 */
export function stockAt({ data, now }: Shop, { stocktake, item }: Count): number {
  const { productId, countedAt, actualQty } = item;
  const moment = countedAt!;
  const cancelled = cancelledSince(data, productId, moment);
  // "~" comes after whatever happened in that second. A device whose clock is ahead dates what is long done later.
  const moved = data.stock
    .where({ productId, date: new Span(`${moment}~`, now) })
    .filter((row) => !cancelled.includes(row) && !hadLeft(data, row, moment));
  const stock = exact(stockOf(data, productId) - quantityOf([...moved, ...cancelled]));
  const seen = explain(actualQty! - stock, cancelled);
  const { id } = stocktake;
  for (const each of cancelled) {
    const { document: invoice, quantity } = each;
    const mistake = { invoice, productId, quantity, since: id, until: id };
    const seenBy = seen.includes(each) ? { seenBy: id } : {};
    data.mistakes.push({ id: newId(data, 'mistake'), ...mistake, ...seenBy });
  }
  return exact(stock + quantityOf(seen));
}

/**
 * Those changes that together explain a difference best, and as many of them as possible. Goods get lost more
 * easily than they turn up.
 */
function explain<T extends { quantity: number }>(difference: number, changes: T[]): T[] {
  const doubt = (some: T[]) => {
    const rest = exact(difference - quantityOf(some));
    return rest > 0 ? 5 * rest : -rest;
  };
  let choices: T[][] = [[]];
  for (const change of changes) {
    choices = choices
      .flatMap((some) => [[...some, change], some])
      .sort((a, b) => doubt(a) - doubt(b) || b.length - a.length)
      // More than a handful is never corrected, and every further one would double the work.
      .slice(0, 100);
  }
  return choices[0]!;
}

/** Of a sale that waited on a device until after the count. */
const hadLeft = (data: StoreData, { reason, referenceId }: StockRow, moment: string): boolean =>
  reason === 'SALE' && wasBefore(data.sales.get(referenceId!)?.madeAt, moment);

const cancelledSince = (data: StoreData, productId: number, moment: string): StockRow[] =>
  data.stock
    .where({ productId, reason: ['SALE_CANCEL', 'PURCHASE_CANCEL'] })
    .filter(({ reason, document, referenceId, date }) => {
      const invoices = reason === 'SALE_CANCEL' ? data.sales : data.purchases;
      const invoice: Invoice = invoices.get(referenceId!)!;
      const { createdAt } = invoices.get(Number(document.split(':')[1]))!;
      return (
        createdAt > moment &&
        wasBefore(invoice.madeAt ?? invoice.createdAt, moment) &&
        isOnDayOf(data, date, invoice)
      );
    });

type Invoice = Pick<StoredInvoice, 'type' | 'id' | 'date' | 'createdAt'> &
  Pick<StoredSale, 'madeAt'>;

/** Entered on another day, or sent by a device that was out of reach. */
export const isLate = (data: StoreData, invoice: Invoice): boolean =>
  !!invoice.madeAt || !isOnDayOf(data, invoice.createdAt, invoice);

const wasMade = (data: StoreData, invoice: Invoice, countedAt?: string): boolean =>
  wasBefore(
    isLate(data, invoice) ? (invoice.madeAt ?? invoice.date) : invoice.createdAt,
    countedAt,
  );

/** Cancelled then, it may be because it never was. On another day its goods have come back. */
function isOnDayOf({ cashBook }: StoreData, time: string, { date }: Invoice): boolean {
  const { openHour, businessDayStartHour } = cashBook;
  return !isDifferentBusinessDay(date, time, openHour, businessDayStartHour);
}

export const quantityOf = (goods: { quantity: number }[]): number =>
  sum(goods, (each) => each.quantity);

const wasBefore = (madeAt: string | undefined, countedAt?: string): boolean =>
  !!madeAt && !!countedAt && madeAt <= countedAt;

/**
 * Before a sale is booked that was made before a count. What a device out of reach had sold was not missing, and
 * what was only forgotten may not have been. The stocktakes give it back, so that the sale can take and charge it.
 * False when none of it was counted.
 */
export function giveBackSold(shop: Shop, sale: Invoice, sold: Goods[]): boolean {
  const { data } = shop;
  if (!isLate(data, sale)) return false;
  const goods = stockChanges([], sold);
  if (!sale.madeAt) return trustCounts(shop, seenChanges(data, sale, goods), false);
  const counted = goods.flatMap(({ productId, quantity }) => {
    // Later counts found what the first one had left.
    const first = countsOf(data, productId).find(({ item }) => wasMade(data, sale, item.countedAt));
    return first ? { ...first, quantity: -quantity } : [];
  });
  trustCounts(shop, counted, false);
  // Without these goods, other mistakes may explain what was found.
  trustCounts(
    shop,
    counted.flatMap(({ item }) => weigh(data, item.productId)),
  );
  return counted.length > 0;
}

interface Count {
  stocktake: StoredStocktake;
  item: StoredStocktake['items'][number];
}

interface CountedGoods extends Count {
  quantity: number;
}

/** Of a product, the first ones first. */
const countsOf = ({ stocktakes }: StoreData, productId: number): Count[] =>
  stocktakes.flatMap((stocktake) => {
    const item = stocktake.items.find((each) => each.productId === productId);
    return item?.countedAt ? { stocktake, item } : [];
  });

/** Below 0 the stocktake had found them. What is sold is first of all what suppliers left on commission. */
function giveBack(
  shop: Shop,
  { stocktake, item, quantity }: CountedGoods,
  isOwnFirst: boolean,
): void {
  const { data } = shop;
  const { productId } = item;
  const { id: referenceId, closedAt } = stocktake;
  const document = documentOf(stocktake);
  // What was counted since then has found them gone.
  const date = openDay(data, closedAt!);
  const rows = data.stock.where({ document, productId });
  // As if they had never been missed or found: what has come since then has its own cost.
  const place = rows[0] && placeOf(rows[0]);
  const missed = Map.groupBy(rows, ({ lotId }) => lotId);
  const own = missed.get(null)?.[0];
  const product = productOf(data, productId);
  const ownCost = own?.unitCostBase ?? known(unitCostBase(data, product));
  let left = quantity;
  let value = 0;
  if (quantity < 0) {
    const onHand = ownStock(product);
    // At the cost at which it had found them: what was bought since then has nothing to do with it.
    const unitCostBase = Math.min(ownCost, Math.max(product.shelf.value ?? 0, 0) / -quantity);
    const found = { productId, reason, referenceId, date, place, quantity, unitCostBase };
    value = moveGoods(shop, document, found);
    blendIn(product, quantity, pricedValue(data, product, quantity, value), onHand);
  }
  const add = (part: number, lotId: number | null, unitCostBase: number) => {
    if (part <= 0) return;
    const row = {
      productId,
      reason,
      referenceId,
      date,
      place,
      lotId,
      quantity: part,
      unitCostBase,
    };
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
 * A sale or purchase from before a count is entered, corrected, or cancelled on `date`, which changes the stock by
 * `changes`. Returns what the stocktakes had found or missed because of it, and now have to give up.
 */
export function seenChanges(
  data: StoreData,
  invoice: Invoice,
  changes: Change[],
  date = invoice.date,
): CountedGoods[] {
  if (!isOnDayOf(data, date, invoice)) return [];
  return changes.flatMap(({ productId, quantity }) => {
    if (quantity === 0) return [];
    const counts = countsOf(data, productId);
    const first = counts.find(({ item }) => wasMade(data, invoice, item.countedAt));
    if (!first) return weigh(data, productId);
    const range = { since: first.stocktake.id, until: counts.at(-1)!.stocktake.id };
    return weigh(data, productId, { invoice: nameOf(invoice), productId, quantity, ...range });
  });
}

/** Finds out anew which count of a product had seen which mistake: the first one that it explains. */
function weigh(data: StoreData, productId: number, mistake?: NewMistake): CountedGoods[] {
  const counts = countsOf(data, productId);
  let mistakes = data.mistakes.filter((each) => each.productId === productId);
  const ids = counts.map(({ stocktake }) => stocktake.id);
  const seenBy = (id: number) => quantityOf(mistakes.filter((each) => each.seenBy === id));
  /** Taken for goods that came or went, until the next count found the contrary. */
  const putRightBy = (id: number) =>
    quantityOf(
      mistakes.filter(({ seenBy, until }) => seenBy && ids.find((next) => next > until) === id),
    );
  const before = counts.map(({ item }) => item.actualQty! - item.liveQtyAtApproval!);
  const all = ids.map((id, at) => before[at]! + seenBy(id) - putRightBy(id));
  if (mistake) noteMistake(data, mistake);
  mistakes = data.mistakes.filter((each) => each.productId === productId);
  for (const each of mistakes) delete each.seenBy;

  const left: number[] = [];
  for (const [at, id] of ids.entries()) {
    const difference = all[at]! + putRightBy(id);
    const possible = mistakes.filter(
      ({ since, until, seenBy }) => !seenBy && since <= id && id <= until,
    );
    // Who counts again may find what was wrong the first time.
    const first = ids.indexOf(Math.min(id, ...possible.map(({ since }) => since)));
    const seen = explain(difference + sum(left.slice(first), (each) => each), possible);
    for (const each of seen) each.seenBy = id;
    left.push(difference - quantityOf(seen));
  }
  return counts.flatMap((count, at) => {
    const quantity = exact(left[at]! - before[at]! - (count.item.unbooked ?? 0));
    return quantity === 0 ? [] : { ...count, quantity };
  });
}

type NewMistake = Omit<StoredMistake, 'id' | 'seenBy'>;

function noteMistake(data: StoreData, mistake: NewMistake): void {
  const { invoice, productId, quantity, until } = mistake;
  // The correction of a correction is none of its own, unless goods were counted between them.
  const earlier = data.mistakes.find(
    (each) =>
      each.invoice === invoice &&
      each.productId === productId &&
      each.until === until &&
      each.quantity * quantity < 0,
  );
  if (earlier) earlier.quantity = exact(earlier.quantity + quantity);
  else data.mistakes.push({ id: newId(data, 'mistake'), ...mistake });
}

const nameOf = ({ type, id }: Invoice): string => `${type}:${id}`;

/** What some changes leave to be moved when counts have seen a part of them. */
export const unseenChanges = (changes: Change[], seen: CountedGoods[]): Change[] =>
  changes.map(({ productId, quantity }) => {
    const ofProduct = seen.filter(({ item }) => item.productId === productId);
    return { productId, quantity: exact(quantity + quantityOf(ofProduct)) };
  });

/** What stocktakes had wrongly missed, or below 0 found, they give up. False when there is nothing of the kind. */
export function trustCounts(shop: Shop, counted: CountedGoods[], isOwnFirst = true): boolean {
  for (const each of counted) {
    // Of a product that was removed, nothing is there any more.
    const quantity = Math.max(each.quantity, -stockOf(shop.data, each.item.productId));
    giveBack(shop, { ...each, quantity }, isOwnFirst);
    const { item } = each;
    const caughtUp = Math.min(item.unbooked ?? 0, Math.max(-quantity, 0));
    if (caughtUp === 0) continue;
    item.unbooked = exact(item.unbooked! - caughtUp);
    item.liveQtyAtApproval = exact(item.liveQtyAtApproval! - caughtUp);
  }
  return counted.length > 0;
}
