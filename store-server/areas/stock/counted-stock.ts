import type { StockRow } from '../../journals.ts';
import { exact } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { stockOf } from '../../stock-levels.ts';
import { Span, type Table } from '../../table.ts';
import type { StoredInvoice } from '../accounts/invoices.ts';
import { type Count, type Invoice, isOnDayOf, quantityOf, wasBefore } from './counts.ts';
import type { StoredMistake } from './data.ts';
import { hadSeen, lateEntry, nameOf } from './mistakes.ts';
import { explain, type NewMistake } from './weighing.ts';

interface Entry {
  invoice: Invoice;
  cancelled?: Invoice;
}

/** Invoices that were entered since a moment, by their names in the journals, and by product what they moved. */
interface Entered {
  entries: Map<string, Entry>;
  rows: Map<number, StockRow[]>;
}

export function enteredSince(data: StoreData, moment: string): Entered {
  const entries = new Map([
    ...newest('sale', data.sales, data, moment),
    ...newest('purchase', data.purchases, data, moment),
  ]);
  const rows = [...entries.keys()].flatMap((document) => data.stock.where({ document }));
  return { entries, rows: Map.groupBy(rows, ({ productId }) => productId) };
}

function newest(
  range: 'sale' | 'purchase',
  invoices: Pick<Table<StoredInvoice>, 'get'>,
  { lastIds }: StoreData,
  moment: string,
): [string, Entry][] {
  const entries: [string, Entry][] = [];
  for (let id = lastIds[range] ?? 0; id > 0; id--) {
    const invoice = invoices.get(id);
    if (!invoice) continue;
    if (invoice.createdAt <= moment) break;
    const cancelled = invoice.reversal ? invoices.get(invoice.originalId!) : undefined;
    entries.push([`${range}:${id}`, { invoice, cancelled }]);
  }
  return entries;
}

/** Entered or cancelled after a count, but perhaps it had happened before. */
interface Candidate extends NewMistake {
  /** Only if the count had found exactly this. */
  isExact?: boolean;
}

/**
 * What was there at the moment of a count. What was entered or cancelled since then may have happened before it:
 * the count has seen it.
 */
export function stockAt(shop: Shop, count: Count, entered: Entered): number {
  const { data } = shop;
  const { id } = count.stocktake;
  const { stock, candidates } = certainStock(shop, count, entered);
  const found = exact(count.item.actualQty! - stock);
  const exactly = candidates.find(({ isExact, quantity }) => isExact && quantity === found);
  const others = candidates.filter(({ isExact }) => !isExact);
  const seen: Candidate[] = exactly ? [exactly] : explain(found, others).some;
  for (const { isExact: _, ...mistake } of others.filter((each) => !seen.includes(each)))
    data.mistakes.push({ id: newId(data, 'mistake'), ...mistake });
  for (const { isExact: _, ...mistake } of seen)
    data.mistakes.push({ id: newId(data, 'mistake'), ...mistake, seenBy: id });
  return exact(stock + quantityOf(seen));
}

function certainStock(
  { data, now }: Shop,
  count: Count,
  { entries, rows }: Entered,
): { stock: number; candidates: Candidate[] } {
  const { productId, countedAt } = count.item;
  const moment = countedAt!;
  const { id } = count.stocktake;
  let stock = stockOf(data, productId);
  const candidates: Candidate[] = [];
  // "~" comes after whatever happened in that second.
  const later = new Span(`${moment}~`, now);
  const moved = [...(rows.get(productId) ?? []), ...data.stock.where({ productId, date: later })];
  const unique = new Map(moved.map((row) => [row.id, row])).values();
  for (const [document, ofDocument] of Map.groupBy(unique, (row) => row.document)) {
    const quantity = quantityOf(ofDocument);
    const change = { productId, quantity, since: id, until: id };
    const { invoice, cancelled } = entries.get(document) ?? lotEntry(ofDocument[0]!) ?? {};
    const isLater = !!invoice && invoice.createdAt > moment;
    if (isLater && invoice.type !== 'RETURN') {
      const entry = lateEntry(data, invoice, productId);
      // What an earlier count has seen, this one has, too.
      if (entry?.seenBy) continue;
      const since = entry?.since ?? id;
      const late = { ...change, invoice: nameOf(invoice), since, isLate: true };
      // Whether the count has found exactly this shows once the stock is known.
      const seen = hadSeen(data, invoice, { ...count, quantity }, quantity);
      if (seen !== false) data.mistakes = data.mistakes.filter((each) => each !== entry);
      if (seen) {
        data.mistakes.push({ id: newId(data, 'mistake'), ...late, sureBy: id, seenBy: id });
        continue;
      }
      const isExact = !invoice.madeAt && invoice.date >= invoice.createdAt;
      if (seen === undefined) candidates.push({ ...late, isExact });
    } else if (
      isLater &&
      cancelled &&
      wasBefore(cancelled.madeAt ?? cancelled.createdAt, moment) &&
      isOnDayOf(data, invoice.date, cancelled)
    ) {
      candidates.push({ ...change, invoice: document });
    } else if (ofDocument[0]!.date <= `${moment}~` || (!isLater && isInvoice(ofDocument[0]!)))
      continue;
    stock -= quantity;
  }
  for (const corrected of correctedSince(data, count, entries)) {
    candidates.push(corrected);
    stock -= corrected.quantity;
  }
  return { stock, candidates };
}

/** A lot is entered when it comes in, or once somebody finds the time. */
const lotEntry = ({ reason, document, date, lotId }: StockRow): Entry | undefined =>
  reason === 'PURCHASE' && lotId !== null && document.startsWith('lot:')
    ? { invoice: { type: 'LOT', id: lotId, date, createdAt: date } }
    : undefined;

/** What corrections have changed that waited for the approval. */
function correctedSince(
  data: StoreData,
  { stocktake: { id }, item: { productId, countedAt } }: Count,
  entries: Entered['entries'],
): Candidate[] {
  const isWaiting = (each: StoredMistake) =>
    !!each.waitsSince && each.productId === productId && each.since === id;
  const waiting = data.mistakes.filter(isWaiting);
  if (waiting.length === 0) return [];
  data.mistakes = data.mistakes.filter((each) => !isWaiting(each));
  const entered = [...entries.values()].filter(({ invoice }) => invoice.createdAt > countedAt!);
  const names = entered.map(({ invoice }) => nameOf(invoice));
  return waiting
    .filter(({ invoice, waitsSince }) => waitsSince! > countedAt! && !names.includes(invoice))
    .map(({ invoice, quantity }) => ({ invoice, productId, quantity, since: id, until: id }));
}

/** Known before a count, it had happened, whatever its date says by now. */
const isInvoice = ({ reason, document }: StockRow): boolean =>
  (reason === 'SALE' || reason === 'PURCHASE') && /^(sale|purchase):/.test(document);
