import type { StockRow } from '../../journals.ts';
import { exact, sum } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { productOf, stockOf } from '../../stock-levels.ts';
import { Span } from '../../table.ts';
import type { Goods } from '../sales/data.ts';
import {
  type Count,
  type CountedGoods,
  countsSince,
  day,
  type Invoice,
  isOnDayOf,
  quantityOf,
  trustCounts,
  wasBefore,
  wasMade,
} from './counts.ts';
import type { StoredMistake } from './data.ts';

// Whoever counts sees what is there, whatever the books say. What is booked, corrected or cancelled later may
// explain a difference that a stocktake has put right already.

type Change = Pick<Goods, 'productId' | 'quantity'>;

/** How much more, or below 0 less, there is of each product once some goods have come and others have gone. */
export function stockChanges(come: Change[], gone: Change[]): Change[] {
  const less = gone.map(({ productId, quantity }) => ({ productId, quantity: -quantity }));
  const goods = Map.groupBy([...come, ...less], (each) => each.productId);
  return [...goods].map(([productId, each]) => ({ productId, quantity: exact(quantityOf(each)) }));
}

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

/**
 * Before a sale is booked that was made before a count: its goods were not missing, or not all of them. The
 * stocktakes give them back, so that the sale can take and charge them. False when none of them were counted.
 * `before` is how a sale stood that was only dated there later.
 */
export function giveBackSold(shop: Shop, sale: Invoice, sold: Goods[], before?: Invoice): boolean {
  const { data } = shop;
  if (!sale.madeAt && isOnDayOf(data, sale.createdAt, sale)) return false;
  const goods = stockChanges([], sold);
  const counts = countsSince(data, sale, goods);
  const isBefore = ({ item }: Count) =>
    sale.madeAt ? wasBefore(sale.madeAt, item.countedAt) : day(sale.date) < day(item.countedAt!);
  const counted = goods.flatMap(({ productId, quantity }) => {
    // Later counts found what the first one had left.
    const first = counts
      .get(productId)!
      .find((count) => isBefore(count) && !(before && wasMade(data, before, count.item.countedAt)));
    return first ? { ...first, quantity: -quantity } : [];
  });
  trustCounts(shop, counted, false);
  // Without these goods, other mistakes may explain what was found.
  const others = counted.flatMap(({ item }) => weigh(data, counts.get(item.productId)!));
  if (before) return trustCounts(shop, others, false);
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
  const ofTheseCounts = ({ seenBy, ...each }: StoredMistake) =>
    each.productId === productId && (!seenBy || seenBy >= ids[0]!);
  const before = counts.map(({ item }) => item.actualQty! - item.liveQtyAtApproval!);
  const known = data.mistakes.filter(ofTheseCounts);
  const found = ids.map((id, at) => {
    const seen = known.filter(({ seenBy }) => seenBy === id);
    return before[at]! + quantityOf(seen) - putRightBy(id, known, ids);
  });
  const noted = mistake && noteMistake(data, mistake);
  const isNotThere =
    mistake?.invoice.startsWith('PURCHASE') &&
    exact(stockOf(data, productId) + mistake.quantity) < Math.min(stockOf(data, productId), 0);
  const mistakes = data.mistakes.filter(ofTheseCounts);
  for (const each of mistakes) delete each.seenBy;
  const left = shareOut(ids, found, mistakes, isNotThere ? noted : undefined);
  return counts.flatMap((count, at) => {
    const quantity = exact(left[at]! - before[at]! - (count.item.unbooked ?? 0));
    return quantity === 0 ? [] : { ...count, quantity };
  });
}

/** What had been taken for goods that came or went, until a count found the contrary. */
const putRightBy = (id: number, mistakes: StoredMistake[], ids: number[]): number =>
  quantityOf(
    mistakes.filter(({ seenBy, until }) => seenBy && ids.find((next) => next > until) === id),
  );

/**
 * Gives each mistake to the count that had seen it. Returns what is left of the difference that each had found.
 * The goods of `gone` are not there, so that they can hardly go now.
 */
function shareOut(
  ids: number[],
  found: number[],
  mistakes: StoredMistake[],
  gone?: StoredMistake,
): number[] {
  const left: number[] = [];
  for (const [at, id] of ids.entries()) {
    const difference = found[at]! + putRightBy(id, mistakes, ids);
    const possible = mistakes.filter(
      ({ since, until, seenBy }) => !seenBy && since <= id && id <= until,
    );
    // Who counts again may find what was wrong the first time.
    const first = Math.min(id, ...possible.map(({ since }) => since));
    const earlier = left.filter((_, at) => ids[at]! >= first);
    const total = difference + sum(earlier, (each) => each);
    const sure = possible.filter(({ isSure }) => isSure);
    const others = possible.filter(({ isSure }) => !isSure);
    const seen = [...sure, ...explain(total - quantityOf(sure), others)];
    const rest = total - quantityOf(seen);
    if (
      gone &&
      others.includes(gone) &&
      !seen.includes(gone) &&
      Math.abs(rest - gone.quantity) < Math.abs(rest)
    ) {
      gone.isSure = true;
      seen.push(gone);
    }
    for (const each of seen) each.seenBy = id;
    left.push(difference - quantityOf(seen));
  }
  return left;
}

type NewMistake = Omit<StoredMistake, 'id' | 'seenBy'>;

function noteMistake(data: StoreData, mistake: NewMistake): StoredMistake {
  const { invoice, productId, quantity, until } = mistake;
  // The correction of a correction is none of its own, unless goods were counted between them.
  const earlier = data.mistakes.find(
    (each) =>
      each.invoice === invoice &&
      each.productId === productId &&
      each.until === until &&
      each.quantity * quantity < 0,
  );
  if (earlier) {
    earlier.quantity = exact(earlier.quantity + quantity);
    return earlier;
  }
  const added = { id: newId(data, 'mistake'), ...mistake };
  data.mistakes.push(added);
  return added;
}

const nameOf = ({ type, id }: Invoice): string => `${type}:${id}`;

/** What some changes leave to be moved when counts have seen a part of them. */
export const unseenChanges = (data: StoreData, changes: Change[], seen: CountedGoods[]): Change[] =>
  changes.map(({ productId, quantity }) => {
    const part = quantityOf(seen.filter(({ item }) => item.productId === productId));
    const rest = exact(quantity + part);
    // What came back since a product was removed has been given up.
    const isGivenUp = part > 0 && productOf(data, productId).archived;
    return { productId, quantity: isGivenUp ? Math.max(rest, 0) : rest };
  });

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
