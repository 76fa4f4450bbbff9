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
  const choice = (some: T[], left: number) => {
    const rest = exact(left);
    return { some, rest, doubt: rest > 0 ? 5 * rest : -rest };
  };
  let choices = [choice([], difference)];
  for (const change of changes) {
    choices = choices
      .flatMap((each) => [choice([...each.some, change], each.rest - change.quantity), each])
      .sort((a, b) => a.doubt - b.doubt || b.some.length - a.some.length)
      // More than a handful is never corrected, and every further one would double the work.
      .slice(0, 100);
  }
  return choices[0]!.some;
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

/** Of what was entered on another day, nobody knows the hour. */
function wasMade(data: StoreData, invoice: Invoice, countedAt?: string): boolean {
  const { madeAt, createdAt, date } = invoice;
  return wasBefore(
    madeAt ?? (isOnDayOf(data, createdAt, invoice) ? createdAt : day(date)),
    countedAt,
  );
}

const day = (time: string): string => time.slice(0, 10);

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
 * Before a sale is booked that was made before a count: its goods were not missing, or not all of them. The
 * stocktakes give them back, so that the sale can take and charge them. False when none of them were counted.
 */
export function giveBackSold(shop: Shop, sale: Invoice, sold: Goods[]): boolean {
  const { data } = shop;
  if (!sale.madeAt && isOnDayOf(data, sale.createdAt, sale)) return false;
  const goods = stockChanges([], sold);
  const counts = countsSince(data, sale, goods);
  const hadLeft = ({ item }: Count) =>
    sale.madeAt ? wasBefore(sale.madeAt, item.countedAt) : day(sale.date) < day(item.countedAt!);
  const counted = goods.flatMap(({ productId, quantity }) => {
    // Later counts found what the first one had left.
    const first = counts.get(productId)!.find(hadLeft);
    return first ? { ...first, quantity: -quantity } : [];
  });
  trustCounts(shop, counted, false);
  // Without these goods, other mistakes may explain what was found.
  const others = counted.flatMap(({ item }) => weigh(data, counts.get(item.productId)!));
  const isCounted = ({ productId }: Change) =>
    counted.some(({ item }) => item.productId === productId);
  const maybe = seenChanges(
    data,
    sale,
    goods.filter((each) => !isCounted(each)),
  );
  trustCounts(shop, [...others, ...maybe], false);
  return counted.length + maybe.length > 0;
}

interface Count {
  stocktake: StoredStocktake;
  item: StoredStocktake['items'][number];
}

interface CountedGoods extends Count {
  quantity: number;
}

/** By product, those since an invoice was made; the first ones first. */
function countsSince(
  { stocktakes }: StoreData,
  { madeAt, date, createdAt }: Invoice,
  goods: Pick<Goods, 'productId'>[],
): Map<number, Count[]> {
  const since = [madeAt ?? date, createdAt].map(day).sort()[0]!;
  const counts = new Map<number, Count[]>(goods.map(({ productId }) => [productId, []]));
  for (const stocktake of stocktakes.filter(({ closedAt }) => closedAt && closedAt >= since)) {
    const items = stocktake.items.filter((item) => item.countedAt && counts.has(item.productId));
    for (const item of items) counts.get(item.productId)!.push({ stocktake, item });
  }
  return counts;
}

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
  // Nothing of this has moved while the goods were counted.
  item.expectedQty = exact(item.expectedQty - quantity);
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
  const moved = changes.filter(({ quantity }) => quantity !== 0);
  const allCounts = countsSince(data, invoice, moved);
  const name = nameOf(invoice);
  return moved.flatMap(({ productId, quantity }) => {
    const counts = allCounts.get(productId)!;
    const noted = data.mistakes.find(
      (each) => each.invoice === name && each.productId === productId,
    );
    // Deliveries are often counted before somebody finds the time to enter them.
    const isFound = ({ item }: Count) =>
      invoice.type === 'PURCHASE' &&
      isOnDayOf(data, item.countedAt!, invoice) &&
      exact(item.actualQty! - item.liveQtyAtApproval!) === quantity;
    const first = counts.find(
      (count) =>
        count.stocktake.id === noted?.since ||
        wasMade(data, invoice, count.item.countedAt) ||
        isFound(count),
    );
    if (!first) return weigh(data, counts);
    const range = { since: first.stocktake.id, until: counts.at(-1)!.stocktake.id };
    return weigh(data, counts, { invoice: name, productId, quantity, ...range });
  });
}

/** Finds out anew which count of a product had seen which mistake: the first one that it explains. */
function weigh(data: StoreData, counts: Count[], mistake?: NewMistake): CountedGoods[] {
  if (counts.length === 0) return [];
  const { productId } = counts[0]!.item;
  const ids = counts.map(({ stocktake }) => stocktake.id);
  const ofTheseCounts = () =>
    data.mistakes.filter(
      (each) => each.productId === productId && (!each.seenBy || each.seenBy >= ids[0]!),
    );
  let mistakes = ofTheseCounts();
  const seenBy = (id: number) => quantityOf(mistakes.filter((each) => each.seenBy === id));
  /** Taken for goods that came or went, until the next count found the contrary. */
  const putRightBy = (id: number) =>
    quantityOf(
      mistakes.filter(({ seenBy, until }) => seenBy && ids.find((next) => next > until) === id),
    );
  const before = counts.map(({ item }) => item.actualQty! - item.liveQtyAtApproval!);
  const all = ids.map((id, at) => before[at]! + seenBy(id) - putRightBy(id));
  if (mistake) noteMistake(data, mistake);
  mistakes = ofTheseCounts();
  for (const each of mistakes) delete each.seenBy;

  const left: number[] = [];
  for (const [at, id] of ids.entries()) {
    const difference = all[at]! + putRightBy(id);
    const possible = mistakes.filter(
      ({ since, until, seenBy }) => !seenBy && since <= id && id <= until,
    );
    // Who counts again may find what was wrong the first time.
    const first = Math.min(id, ...possible.map(({ since }) => since));
    const earlier = left.filter((_, at) => ids[at]! >= first);
    const seen = explain(difference + sum(earlier, (each) => each), possible);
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

/** Where they stand among the movements, or undefined for the end. */
export function placeOfCounts(data: StoreData, counted: CountedGoods[]): number | undefined {
  const rows = counted.flatMap(({ stocktake, item: { productId } }) =>
    data.stock.where({ document: documentOf(stocktake), productId }),
  );
  return rows.length > 0 ? Math.min(...rows.map(placeOf)) : undefined;
}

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
    item.expectedQty = exact(item.expectedQty - caughtUp);
  }
  return counted.length > 0;
}
