import { businessDayKey } from '../../../src/app/core/days/days.ts';
import { addEntry, addStock, openDay, placeOf, type StockRow } from '../../journals.ts';
import { exact, known, sum } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { ownStock, productOf, stockOf } from '../../stock-levels.ts';
import type { StoredInvoice } from '../accounts/invoices.ts';
import { blendIn, pricedValue, unitCostBase as costNow } from '../catalogue/data.ts';
import { chargedAnewSince, CostCorrection } from '../purchases/correcting.ts';
import { isSettled } from '../purchases/lots.ts';
import type { Goods, StoredSale } from '../sales/data.ts';
import { lostOrFound, missingOfLots, moveGoods } from './corrections.ts';
import type { StoredStocktake } from './data.ts';

export const reason = 'MONTHLY_RECONCILIATION' as const;

export const documentOf = ({ id }: Pick<StoredStocktake, 'id'>): string => `stocktake:${id}`;

export type Invoice = Pick<StoredInvoice, 'id' | 'date' | 'createdAt'> &
  Pick<StoredSale, 'madeAt'> & {
    /** Goods on commission come in lots. */
    type: StoredInvoice['type'] | 'LOT';
  };

/** Cancelled then, it may be because it never was. On another day its goods have come back. */
export const isOnDayOf = (
  data: StoreData,
  time: string,
  { date }: Pick<Invoice, 'date'>,
): boolean => dayOf(data, time) === dayOf(data, date);

/** The one on which the shop had opened. */
export const dayOf = ({ cashBook }: StoreData, time: string): string =>
  businessDayKey(time, cashBook.openHour, cashBook.businessDayStartHour);

export const quantityOf = (goods: { quantity: number }[]): number =>
  sum(goods, (each) => each.quantity);

export const wasBefore = (madeAt: string | undefined, countedAt?: string): boolean =>
  !!madeAt && !!countedAt && madeAt <= countedAt;

export interface Count {
  stocktake: StoredStocktake;
  item: StoredStocktake['items'][number];
}

export interface CountedGoods extends Count {
  quantity: number;
}

/** By product, those since the day of an invoice; the first ones first. */
export function countsSince(
  data: StoreData,
  { madeAt, date, createdAt }: Invoice,
  goods: Pick<Goods, 'productId'>[],
): Map<number, Count[]> {
  const since = [madeAt ?? date, createdAt].map((time) => dayOf(data, time)).sort()[0]!;
  const counts = new Map<number, Count[]>(goods.map(({ productId }) => [productId, []]));
  for (const stocktake of data.stocktakes.filter(({ closedAt }) => closedAt && closedAt >= since)) {
    const items = stocktake.items.filter((item) => item.countedAt && counts.has(item.productId));
    for (const item of items) counts.get(item.productId)!.push({ stocktake, item });
  }
  return counts;
}

interface Trust {
  /** What is sold is first of all what suppliers left on commission. */
  isOwnFirst?: boolean;
  /** Costs are worked out anew when all is booked. */
  isCostedAnew?: boolean;
}

/** Whose goods come back, or below 0 go, when a stocktake gives them up that had moved `rows`. */
function ownersOf(
  data: StoreData,
  rows: StockRow[],
  { item: { productId }, quantity }: CountedGoods,
  isOwnFirst: boolean,
): Pick<StockRow, 'lotId' | 'quantity'>[] {
  const parts: Pick<StockRow, 'lotId' | 'quantity'>[] = [];
  let left = quantity;
  const share = (lotId: number | null, part: number) => {
    if (part * quantity <= 0) return;
    parts.push({ lotId, quantity: part });
    left = exact(left - part);
  };
  const moved = Map.groupBy(rows, ({ lotId }) => lotId);
  if (quantity > 0) {
    if (isOwnFirst) share(null, Math.min(-quantityOf(moved.get(null) ?? []), left));
    for (const each of missingOfLots(data, productId))
      share(each.lotId, Math.min(each.quantity, left));
  } else {
    for (const [lotId, found] of moved)
      if (lotId !== null && !isSettled(data, { lotId }))
        share(lotId, Math.max(-quantityOf(found), left));
  }
  share(null, left);
  return parts;
}

/** Below 0 the stocktake had found them. */
function giveBack(
  shop: Shop,
  counted: CountedGoods,
  { isOwnFirst = true, isCostedAnew = false }: Trust,
): void {
  const { data } = shop;
  const { stocktake, item } = counted;
  const { productId } = item;
  const { id: referenceId, closedAt } = stocktake;
  const document = documentOf(stocktake);
  const rows = data.stock.where({ document, productId });
  // What was counted since then has found them gone.
  const date = openDay(data, closedAt!);
  // As if they had never been missed or found: what has come since then has its own cost.
  const place = rows[0] && placeOf(rows[0]);
  const product = productOf(data, productId);
  const own = rows.find(({ lotId }) => lotId === null);
  const unitCostBase = own?.unitCostBase ?? known(costNow(data, product));
  const charged = isCostedAnew ? [] : chargedAnewSince(data, { document, productId });
  const correction = new CostCorrection(shop, charged);
  let value = 0;
  for (const { lotId, quantity } of ownersOf(data, rows, counted, isOwnFirst)) {
    const move = { productId, reason, referenceId, date, place, quantity };
    if (lotId !== null) addStock(shop, document, { ...move, lotId, unitCostBase: 0 });
    else if (quantity > 0) value += addStock(shop, document, { ...move, unitCostBase }).value;
    else {
      const onHand = ownStock(product);
      // At the cost at which it had found them: what was bought since then has nothing to do with it.
      const isAnew = isCostedAnew || charged.length > 0;
      const most = isAnew ? Infinity : Math.max(product.shelf.value ?? 0, 0) / -quantity;
      const found = { ...move, unitCostBase: Math.min(unitCostBase, most) };
      const worth = moveGoods(shop, document, found);
      blendIn(product, quantity, pricedValue(data, product, quantity, worth), onHand);
      value += worth;
    }
  }
  correction.book({ referenceId });
  item.liveQtyAtApproval = exact(item.liveQtyAtApproval! - counted.quantity);
  // Nothing of this has moved while the goods were counted.
  item.expectedQty = exact(item.expectedQty - counted.quantity);
  const lines = lostOrFound(value, reason);
  addEntry(shop, document, { entryDate: date, referenceType: 'STOCKTAKE', referenceId, lines });
}

/** Right before them among the movements, or undefined for the end. */
export function placeOfCounts(data: StoreData, counted: CountedGoods[]): number | undefined {
  const rows = counted.flatMap(({ stocktake, item: { productId } }) =>
    data.stock.where({ document: documentOf(stocktake), productId }),
  );
  return rows.length > 0 ? Math.min(...rows.map(placeOf)) - 0.5 : undefined;
}

/** A delivery that was entered late stands among the movements before the count that had seen it. */
function placeDeliveries(data: StoreData, productId: number): void {
  for (const { isLate, seenBy, invoice, ...late } of data.mistakes) {
    if (!isLate || !seenBy || late.productId !== productId) continue;
    if (!invoice.startsWith('PURCHASE')) continue;
    const counted = data.stock.where({ document: documentOf({ id: seenBy }), productId });
    const place = Math.min(...counted.map(placeOf)) - 0.5;
    for (const row of data.stock.where({ document: invoice.toLowerCase(), productId }))
      if (placeOf(row) > place) row.place = place;
  }
}

/** What stocktakes had wrongly missed, or below 0 found, they give up. False when there is nothing of the kind. */
export function trustCounts(shop: Shop, counted: CountedGoods[], trust: Trust = {}): boolean {
  for (const each of counted) {
    // Of a product that was removed, nothing is there any more.
    const quantity = Math.max(each.quantity, -stockOf(shop.data, each.item.productId));
    giveBack(shop, { ...each, quantity }, trust);
    if (trust.isCostedAnew) placeDeliveries(shop.data, each.item.productId);
    const { item } = each;
    const caughtUp = Math.min(item.unbooked ?? 0, Math.max(-quantity, 0));
    const unbooked = exact(quantity - each.quantity - caughtUp);
    if (unbooked === 0) continue;
    item.unbooked = exact((item.unbooked ?? 0) + unbooked);
    item.liveQtyAtApproval = exact(item.liveQtyAtApproval! + unbooked);
    item.expectedQty = exact(item.expectedQty + unbooked);
  }
  return counted.length > 0;
}
