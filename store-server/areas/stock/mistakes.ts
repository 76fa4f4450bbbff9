import type { StockRow } from '../../journals.ts';
import { exact } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { productOf, stockOf } from '../../stock-levels.ts';
import { Span } from '../../table.ts';
import type { Goods } from '../sales/data.ts';
import {
  type Count,
  type CountedGoods,
  countsSince,
  type Invoice,
  isOnDayOf,
  quantityOf,
  wasBefore,
} from './counts.ts';
import type { StoredMistake } from './data.ts';
import { explain, foundBy, weigh } from './weighing.ts';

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
  const { some: seen } = explain(actualQty! - stock, cancelled);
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

interface Moved {
  invoice: Invoice;
  /** Below 0 they leave. */
  goods: Change[];
}

/**
 * An invoice is entered or, when it stood as `before`, corrected. Returns what stocktakes had found or missed because
 * of it, and now have to give up.
 */
export function seenEntry(
  data: StoreData,
  { invoice, goods }: Moved,
  before?: Moved,
): CountedGoods[] {
  const name = nameOf(invoice);
  const isMoved = !!before && before.invoice.date !== invoice.date;
  const changes = stockChanges(goods, before?.goods ?? []);
  const since = [invoice.date, before?.invoice.date ?? invoice.date].sort()[0]!;
  const allCounts = countsSince(data, { ...invoice, date: since }, changes);
  return changes.flatMap((change) => {
    const { productId } = change;
    if (change.quantity === 0 && !isMoved) return [];
    const counts = allCounts.get(productId)!;
    const entry = lateEntry(data, invoice, productId);
    const earlier = counts.filter(({ stocktake: { id, closedAt } }) => {
      if (entry) return id <= entry.until;
      return !before || invoice.createdAt > closedAt!;
    });
    // Whoever counted since then has seen what was entered.
    if (!isMoved && earlier.length < counts.length) {
      if (!entry?.seenBy) return seenChange(data, invoice, counts, change);
      const { since } = entry;
      const until = counts.at(-1)!.stocktake.id;
      return weigh(data, counts, { invoice: name, ...change, since, until, isSure: true });
    }
    const quantity = quantityOf(goods.filter((each) => each.productId === productId));
    // The first count that had seen it settles it; later ones found what that had left.
    for (const count of earlier) {
      const { id: since } = count.stocktake;
      const own = entry?.seenBy === since ? entry.quantity : 0;
      const isSure =
        entry && !isMoved
          ? entry.since === since && entry.isSure
          : hadSeen(data, invoice, { ...count, quantity: foundBy(count) + own }, quantity);
      if (isSure === false) continue;
      const range = { since, until: earlier.at(-1)!.stocktake.id };
      const late = { invoice: name, productId, quantity, ...range, isLate: true, isSure };
      return weigh(data, counts, late);
    }
    if (entry) return weigh(data, counts, { ...entry, quantity: 0 });
    return before ? seenChange(data, invoice, counts, change) : [];
  });
}

/** Returns what stocktakes have to give up when goods move because an invoice is cancelled on `date`. */
export function seenCancellation(
  data: StoreData,
  invoice: Invoice,
  changes: Change[],
  date: string,
): CountedGoods[] {
  const allCounts = countsSince(data, invoice, changes);
  return changes.flatMap((change) => {
    const entry = lateEntry(data, invoice, change.productId);
    const days = [invoice.date, ...(entry ? [invoice.createdAt] : [])];
    if (!days.some((day) => isOnDayOf(data, date, { date: day }))) return [];
    return seenChange(data, invoice, allCounts.get(change.productId)!, change, entry);
  });
}

const lateEntry = (
  data: StoreData,
  invoice: Invoice,
  productId: number,
): StoredMistake | undefined =>
  data.mistakes.find(
    (each) => each.isLate && each.invoice === nameOf(invoice) && each.productId === productId,
  );

/**
 * Whether the goods of an invoice had come, or gone, before a count that is older than its entry. Undefined where
 * nobody knows.
 */
function hadSeen(
  data: StoreData,
  invoice: Invoice,
  { item, quantity: found }: CountedGoods,
  quantity: number,
): boolean | undefined {
  const { type, madeAt, createdAt, date } = invoice;
  const countedAt = item.countedAt!;
  if (madeAt) return madeAt <= countedAt;
  if (!isOnDayOf(data, countedAt, invoice)) return date < countedAt;
  // What was entered later for a day has no hour.
  if (date < createdAt) return undefined;
  // Deliveries are often counted before somebody finds the time to enter them.
  return type === 'PURCHASE' && found === quantity;
}

/** Of an invoice that was known when the goods were counted. */
function seenChange(
  data: StoreData,
  invoice: Invoice,
  counts: Count[],
  change: Change,
  entry?: StoredMistake,
): CountedGoods[] {
  const { madeAt, createdAt, date } = invoice;
  const first = counts.find(({ stocktake: { id, closedAt }, item: { countedAt } }) => {
    if (id === entry?.seenBy || createdAt <= countedAt!) return true;
    return createdAt <= closedAt! && (madeAt ?? date) <= countedAt!;
  });
  if (!first) {
    const missing = counts.filter(({ item }) => item.unbooked);
    return missing.map((count) => ({ ...count, quantity: -count.item.unbooked! }));
  }
  const range = { since: first.stocktake.id, until: counts.at(-1)!.stocktake.id };
  return weigh(data, counts, { invoice: nameOf(invoice), ...change, ...range });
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
