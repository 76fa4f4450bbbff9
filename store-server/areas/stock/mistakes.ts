import { exact } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import type { Goods } from '../sales/data.ts';
import {
  type Count,
  type CountedGoods,
  countsSince,
  dayOf,
  type Invoice,
  isOnDayOf,
  quantityOf,
} from './counts.ts';
import type { StoredMistake } from './data.ts';
import { foundBy, type NewMistake, weigh } from './weighing.ts';

// Whoever counts sees what is there, whatever the books say. What is booked, corrected or cancelled later may
// explain a difference that a stocktake has put right already.

export type Change = Pick<Goods, 'productId' | 'quantity'>;

/** How much more, or below 0 less, there is of each product once some goods have come and others have gone. */
export function stockChanges(come: Change[], gone: Change[]): Change[] {
  const less = gone.map(({ productId, quantity }) => ({ productId, quantity: -quantity }));
  const goods = Map.groupBy([...come, ...less], (each) => each.productId);
  return [...goods].map(([productId, each]) => ({ productId, quantity: exact(quantityOf(each)) }));
}

interface Moved {
  invoice: Invoice;
  /** Below 0 they leave. */
  goods: Change[];
}

/**
 * An invoice is entered or, when it stood as `before`, corrected. Returns what stocktakes had found or missed because
 * of it, and now have to give up.
 */
export function seenEntry(shop: Shop, entered: Moved, before?: Moved): CountedGoods[] {
  const { data } = shop;
  const { invoice, goods } = entered;
  const isMoved = !!before && before.invoice.date !== invoice.date;
  const changes = stockChanges(goods, before?.goods ?? []);
  if (before) noteForApproval(shop, invoice, changes);
  const since = [invoice.date, before?.invoice.date ?? invoice.date].sort()[0]!;
  const counts = countsSince(data, { ...invoice, date: since }, changes);
  return changes
    .filter(({ quantity }) => quantity !== 0 || isMoved)
    .flatMap((change) => seenOf(data, change, counts.get(change.productId)!, entered, before));
}

/** Whether a stocktake that is still going on has seen what was wrong shows once it is approved. */
function noteForApproval({ data, now }: Shop, invoice: Invoice, changes: Change[]): void {
  const open = data.stocktakes.find(({ status }) => status === 'OPEN');
  const isCounted = ({ productId, quantity }: Change) =>
    quantity !== 0 && open?.items.some((item) => item.productId === productId);
  for (const change of changes.filter(isCounted)) {
    const range = { since: open!.id, until: open!.id, waitsSince: now };
    const id = newId(data, 'mistake');
    data.mistakes.push({ id, invoice: nameOf(invoice), ...change, ...range });
  }
}

/** Of one product, which these counts have counted since the day of the invoice. */
function seenOf(
  data: StoreData,
  change: Change,
  counts: Count[],
  { invoice, goods }: Moved,
  before?: Moved,
): CountedGoods[] {
  const { productId } = change;
  const isMoved = !!before && before.invoice.date !== invoice.date;
  const entry = lateEntry(data, invoice, productId);
  const earlier = counts.filter((count) => {
    if (entry) return count.stocktake.id <= entry.until;
    return !before || !isKnown(before.invoice, count);
  });
  // Whoever counted since then has seen what was entered.
  if (!isMoved && earlier.length < counts.length) {
    if (!entry?.seenBy) return seenChange(data, invoice, counts, change);
    return weigh(data, counts, certainChange(entry, counts, change));
  }
  const mistake = { invoice: nameOf(invoice), productId };
  const quantity = quantityOf(goods.filter((each) => each.productId === productId));
  const range = seenWhen(data, invoice, earlier, quantity, entry);
  if (range) {
    const until = earlier.at(-1)!.stocktake.id;
    return weigh(data, counts, { ...mistake, quantity, ...range, until, isLate: true });
  }
  if (entry) return weigh(data, counts, { ...entry, quantity: 0 });
  // Typed ahead, and moved to the day on which the goods came or went.
  const ahead = isMoved
    ? counts.filter(
        (count) =>
          isKnown(before.invoice, count) &&
          dayOf(data, invoice.date) > dayOf(data, count.item.countedAt!),
      )
    : [];
  if (ahead.length > 0) {
    const range = { since: ahead[0]!.stocktake.id, until: ahead.at(-1)!.stocktake.id };
    return weigh(data, counts, { ...mistake, quantity: -quantity, ...range });
  }
  return before ? seenChange(data, invoice, counts, change) : [];
}

/** Returns what stocktakes have to give up when goods move because an invoice is cancelled on `date`. */
export function seenCancellation(
  data: StoreData,
  invoice: Invoice,
  changes: Change[],
  date: string,
): CountedGoods[] {
  if (!isOnDayOf(data, date, invoice)) return [];
  const allCounts = countsSince(data, invoice, changes);
  return changes.flatMap((change) => {
    const counts = allCounts.get(change.productId)!;
    const entry = lateEntry(data, invoice, change.productId);
    // As if it had never been entered.
    if (entry?.seenBy && !isOnDayOf(data, invoice.createdAt, invoice))
      return weigh(data, counts, certainChange(entry, counts, change));
    return seenChange(data, invoice, counts, change, entry);
  });
}

/** Of goods that a count has seen, whatever it had found. */
const certainChange = (
  { invoice, since }: StoredMistake,
  counts: Count[],
  change: Change,
): NewMistake => ({
  ...{ invoice, ...change, since, sureBy: since },
  until: counts.at(-1)!.stocktake.id,
});

export const lateEntry = (
  data: StoreData,
  invoice: Invoice,
  productId: number,
): StoredMistake | undefined =>
  data.mistakes.find(
    (each) => each.isLate && each.invoice === nameOf(invoice) && each.productId === productId,
  );

/** The first count that may have seen what an invoice moved which is entered later, and the first one that must have. */
function seenWhen(
  data: StoreData,
  invoice: Invoice,
  counts: Count[],
  quantity: number,
  entry?: StoredMistake,
): Pick<StoredMistake, 'since' | 'sureBy'> | undefined {
  const seen = counts.map((count) => {
    const own = entry?.seenBy === count.stocktake.id ? entry.quantity : 0;
    return hadSeen(data, invoice, { ...count, quantity: foundBy(count) + own }, quantity);
  });
  const since = counts.find((_, at) => seen[at] !== false)?.stocktake.id;
  const sureBy = counts.find((_, at) => seen[at])?.stocktake.id;
  return since === undefined ? undefined : { since, sureBy };
}

/**
 * Whether the goods of an invoice had come, or gone, before a count that is older than its entry. Undefined where
 * nobody knows.
 */
export function hadSeen(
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
  return type !== 'SALE' && found === quantity ? undefined : false;
}

const isKnown = ({ createdAt }: Invoice, { item }: Count): boolean => createdAt <= item.countedAt!;

/** Of an invoice that was known when the goods were counted. */
function seenChange(
  data: StoreData,
  invoice: Invoice,
  counts: Count[],
  change: Change,
  entry?: StoredMistake,
): CountedGoods[] {
  const first = counts.find(
    (count) => count.stocktake.id === entry?.seenBy || isKnown(invoice, count),
  );
  if (!first) {
    const missing = counts.filter(({ item }) => item.unbooked);
    return missing.map((count) => ({ ...count, quantity: -count.item.unbooked! }));
  }
  const range = { since: first.stocktake.id, until: counts.at(-1)!.stocktake.id };
  return weigh(data, counts, { invoice: nameOf(invoice), ...change, ...range });
}

export const nameOf = ({ type, id }: Invoice): string => `${type}:${id}`;

/** What some changes leave to be moved when counts have seen a part of them. */
export const unseenChanges = (data: StoreData, changes: Change[], seen: CountedGoods[]): Change[] =>
  changes.map(({ productId, quantity }) => {
    const part = quantityOf(seen.filter(({ item }) => item.productId === productId));
    const rest = exact(quantity + part);
    // What came back since a product was removed has been given up.
    const isGivenUp = part > 0 && productOf(data, productId).archived;
    return { productId, quantity: isGivenUp ? Math.max(rest, 0) : rest };
  });
