import { isDifferentBusinessDay } from '../../../src/app/core/days/days.ts';
import { addEntry, addStock, openDay, type StockRow } from '../../journals.ts';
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

/** Those changes that together come nearest to a difference, and as many of them as possible. */
function explain<T extends { quantity: number }>(difference: number, changes: T[]): T[] {
  const distance = (some: T[]) => exact(Math.abs(difference - quantityOf(some)));
  let choices: T[][] = [[]];
  for (const change of changes) {
    choices = choices
      .flatMap((some) => [[...some, change], some])
      .sort((a, b) => distance(a) - distance(b))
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
    // Later counts found what the first one had left.
    const first = countsOf(shop.data, id).find(({ item }) => wasBefore(madeAt, item.countedAt));
    return first ? { ...first, quantity: quantityOf(goods) } : [];
  });
  for (const each of counted) giveBack(shop, each);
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
 * count since then had found or missed already: the first whose difference it explains, alone or together with
 * other mistakes.
 */
export function seenChanges(
  data: StoreData,
  invoice: Invoice,
  changes: Change[],
  date = invoice.date,
): CountedGoods[] {
  if (!isMistake(data, invoice, date)) return [];
  return changes.flatMap((change) => {
    const counts = countsOf(data, change.productId);
    const first = counts.findIndex(({ item }) => wasBooked(invoice, item.countedAt));
    if (first < 0 || change.quantity === 0) return [];
    const range = { since: counts[first]!.stocktake.id, until: counts.at(-1)!.stocktake.id };
    const mistake = noteMistake(data, { ...change, ...range, invoice: nameOf(invoice) });
    const mistakes = data.mistakes.filter(({ productId }) => productId === change.productId);
    const seenBy = ({ stocktake: { id } }: Count) =>
      quantityOf(mistakes.filter((each) => each.seenBy === id));
    const before = counts.map(seenBy);
    delete mistake.seenBy;
    mistake.quantity = exact(mistake.quantity + change.quantity);

    let difference = 0;
    for (const [at, { stocktake, item }] of counts.entries()) {
      if (at < first) continue;
      const { id } = stocktake;
      difference += item.actualQty! - item.liveQtyAtApproval!;
      const possible = mistakes.filter(
        ({ since, until, seenBy = id }) => since <= id && id <= until && seenBy === id,
      );
      const seen = explain(difference + before[at]!, possible);
      if (!seen.includes(mistake)) continue;
      for (const each of possible) delete each.seenBy;
      for (const each of seen) each.seenBy = id;
      break;
    }
    return counts.flatMap((count, at) => {
      const quantity = exact(seenBy(count) - before[at]!);
      return quantity === 0 ? [] : { ...count, quantity };
    });
  });
}

/** The correction of a correction is none of its own, unless goods were counted between them. */
function noteMistake(data: StoreData, { quantity, ...mistake }: Omit<StoredMistake, 'id'>) {
  const { invoice, productId, until } = mistake;
  const earlier = data.mistakes.find(
    (each) =>
      each.invoice === invoice &&
      each.productId === productId &&
      each.until === until &&
      each.quantity * quantity < 0,
  );
  if (earlier) return earlier;
  const added: StoredMistake = { id: newId(data, 'mistake'), ...mistake, quantity: 0 };
  data.mistakes.push(added);
  return added;
}

const nameOf = ({ type, id }: Invoice): string => `${type}:${id}`;

/** What some changes leave to be moved when counts have seen a part of them. */
export const unseenChanges = (changes: Change[], seen: CountedGoods[]): Change[] =>
  changes.map(({ productId, quantity }) => {
    const ofProduct = seen.filter(({ item }) => item.productId === productId);
    return { productId, quantity: exact(quantity - quantityOf(ofProduct)) };
  });

/** What was counted already, the stocktake gives up. */
export function trustCounts(shop: Shop, seen: CountedGoods[]): void {
  for (const { quantity, ...count } of seen) {
    // Of a product that was removed, nothing is there any more.
    const part = Math.min(quantity, stockOf(shop.data, count.item.productId));
    giveBack(shop, { ...count, quantity: -part }, true);
  }
}
