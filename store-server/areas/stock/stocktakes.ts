import type {
  StocktakeOpenRequest,
  StocktakeSession,
  StocktakeSessionAdjustment,
  StocktakeSessionItem,
  StocktakeSubmitRequest,
  StocktakeSummary,
} from '../../../src/app/core/records/stocktake';
import { isDifferentBusinessDay } from '../../../src/app/core/days/days.ts';
import { id, list, num, numFrom, optional, record, text } from '../../fields.ts';
import { addEntry, addStock, openDay, type StockRow } from '../../journals.ts';
import { exact, known, localTime, sum } from '../../money.ts';
import { badRequest, conflict, notFound } from '../../refusals.ts';
import { find, paged, route, type Right } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { ownStock, productOf, stockLevels, stockOf } from '../../stock-levels.ts';
import { Span } from '../../table.ts';
import { blendIn, keepsStock, pricedValue, unitCostBase } from '../catalogue/data.ts';
import { byText, shownCost } from '../catalogue/shelves.ts';
import { isSettled } from '../purchases/lots.ts';
import type { StoredInvoice } from '../accounts/invoices.ts';
import type { Goods, StoredSale } from '../sales/data.ts';
import { countedProducts } from './alerts.ts';
import { lostOrFound, moveGoods } from './corrections.ts';
import type { StoredStocktake } from './data.ts';

const openStocktake = (data: StoreData): StoredStocktake | undefined =>
  data.stocktakes.find(({ status }) => status === 'OPEN');

export function openSession(shop: Shop, request: StocktakeOpenRequest): StoredStocktake {
  const { data, now, user } = shop;
  if (openStocktake(data))
    throw conflict({ en: 'A stocktake is already open.', ar: 'يوجد جرد مفتوح من قبل.' });
  const levels = stockLevels(data);
  const stocktake: StoredStocktake = {
    id: newId(data, 'stocktake'),
    status: 'OPEN',
    openedAt: now,
    openedBy: user.username,
    closedAt: null,
    approvedBy: null,
    note: request.note?.trim() || null,
    items: countedProducts(data)
      .sort((a, b) => byText(a.name, b.name) || a.id - b.id)
      .map((product) => ({
        productId: product.id,
        expectedQty: levels.get(product.id) ?? 0,
        actualQty: null,
        liveQtyAtApproval: null,
      })),
  };
  data.stocktakes.push(stocktake);
  return stocktake;
}

function refuseClosed({ status }: StoredStocktake): void {
  if (status !== 'OPEN')
    throw conflict({ en: 'This stocktake is no longer open.', ar: 'هذا الجرد لم يعد مفتوحاً.' });
}

const reason = 'MONTHLY_RECONCILIATION' as const;

const documentOf = ({ id }: StoredStocktake): string => `stocktake:${id}`;

/** A count holds for the moment in which it was made: what has moved since then stays as it is. */
export function approve(
  shop: Shop,
  stocktake: StoredStocktake,
  request: StocktakeSubmitRequest,
): void {
  const { data, now, user } = shop;
  refuseClosed(stocktake);
  const document = documentOf(stocktake);
  const lines = request.items.flatMap(({ productId, actualQuantity, countedAgo }) => {
    const item = stocktake.items.find((each) => each.productId === productId);
    if (!item)
      throw badRequest({
        en: 'A product that was counted is not part of this stocktake.',
        ar: 'إحدى المواد المعدودة ليست في هذا الجرد.',
      });
    const product = find(data.products, productId, 'Product');
    // Deleted or no longer counted since: what is booked now, nobody would ever see again.
    if (product.archived || !keepsStock(product)) return [];
    // Times are kept without parts of a second: what was sold in the same one had left the shelf before.
    item.countedAt = localTime(new Date(Date.now() - (countedAgo ?? 0) * 1000));
    item.actualQty = actualQuantity;
    item.liveQtyAtApproval = stockAt(shop, productId, item.countedAt, actualQuantity);
    // Whatever was counted, no more can be missing than there is by now.
    const quantity = Math.max(
      exact(actualQuantity - item.liveQtyAtApproval),
      -stockOf(data, productId),
    );
    if (quantity === 0) return [];
    const value = moveGoods(shop, document, {
      productId,
      reason,
      referenceId: stocktake.id,
      quantity,
      unitCostBase: known(unitCostBase(data, product, request.currencyRate)),
    });
    return lostOrFound(value, reason);
  });
  addEntry(shop, document, { referenceType: 'STOCKTAKE', referenceId: stocktake.id, lines });
  Object.assign(stocktake, { status: 'APPROVED', closedAt: now, approvedBy: user.username });
}

/**
 * What was there at the moment of a count. Goods of a sale that was cancelled since then may have come back,
 * or never have left; those of a purchase may have gone back, or never have come: the count has seen it.
 */
function stockAt({ data, now }: Shop, productId: number, moment: string, counted: number): number {
  const cancelled = cancelledSince(data, productId, moment);
  // "~" comes after whatever happened in that second. A device whose clock is ahead dates what is long done later.
  const moved = data.stock
    .where({ productId, date: new Span(`${moment}~`, now) })
    .filter((row) => !cancelled.includes(row) && !hadLeft(data, row, moment));
  const stock = exact(stockOf(data, productId) - quantityOf([...moved, ...cancelled]));
  return cancelled.reduce(
    (there, { quantity }) =>
      isNearerWith(counted - there, quantity) ? exact(there + quantity) : there,
    stock,
  );
}

/** Whether a count that differed from the books would not be further from them with this change. */
const isNearerWith = (difference: number, change: number): boolean =>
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

const quantityOf = (goods: { quantity: number }[]): number => sum(goods, (each) => each.quantity);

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
      isNearerWith(actualQty! - liveQtyAtApproval!, quantity) ||
      // The correction itself is corrected.
      isNearerWith(explained?.[nameOf(invoice)] ?? 0, -quantity);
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

export function cancelSession(shop: Shop, stocktake: StoredStocktake): void {
  refuseClosed(stocktake);
  Object.assign(stocktake, { status: 'CANCELLED', closedAt: shop.now });
}

function adjustmentsOf(data: StoreData, stocktake: StoredStocktake): StocktakeSessionAdjustment[] {
  const rows = data.stock.where({ document: documentOf(stocktake) });
  // Goods of suppliers on commission have rows of their own.
  return [...Map.groupBy(rows, (row) => row.productId)].flatMap(([productId, ofProduct]) => {
    const quantityChange = quantityOf(ofProduct);
    if (quantityChange === 0) return [];
    return {
      productId,
      quantityChange,
      stockBefore: stocktake.items.find((item) => item.productId === productId)!.liveQtyAtApproval!,
      unitCostBase: exact(sum(ofProduct, (row) => row.value) / quantityChange),
      pricingCurrency: find(data.products, productId, 'Product').pricingCurrency,
    };
  });
}

function summary(data: StoreData, stocktake: StoredStocktake): StocktakeSummary {
  const { items, ...fields } = stocktake;
  const adjustments = adjustmentsOf(data, stocktake);
  return {
    ...fields,
    adjustedProducts: adjustments.length,
    totalProducts: items.length,
    netImpactBase: sum(adjustments, (each) => each.quantityChange * each.unitCostBase),
  };
}

function sessionReply(data: StoreData, stocktake: StoredStocktake): StocktakeSession {
  return {
    ...stocktake,
    items: stocktake.items.map(({ countedAt: _, explained: __, ...item }): StocktakeSessionItem => {
      const product = find(data.products, item.productId, 'Product');
      return {
        ...item,
        productName: product.name,
        barcode: product.barcode,
        categoryId: product.categoryId,
        categoryName: find(data.categories, product.categoryId, 'Category').name,
        baseUnit: product.baseUnit,
        costPrice: shownCost(data, product),
        pricingCurrency: product.pricingCurrency,
        packagingOptions: product.packagings.map(({ id, name, conversionFactor }) => ({
          packagingId: id,
          name,
          conversionFactor,
        })),
      };
    }),
    ...(stocktake.status === 'APPROVED' && { adjustments: adjustmentsOf(data, stocktake) }),
  };
}

const needs: Right[] = ['PAGE_STOCK_RECONCILIATION'];

const findStocktake = (data: StoreData, sessionId: number) =>
  find(data.stocktakes, sessionId, 'Stocktake');

export const stocktakeRoutes = [
  route('GET', '/stocktake-sessions', { needs }, ({ data }, { query }) =>
    paged(data.stocktakes.toReversed(), query, 20, (each) => summary(data, each)),
  ),
  route('GET', '/stocktake-sessions/active', { needs }, ({ data }) => {
    const stocktake = openStocktake(data);
    if (!stocktake) throw notFound('Open stocktake');
    return sessionReply(data, stocktake);
  }),
  route('GET', '/stocktake-sessions/:id', { needs }, ({ data }, call) =>
    sessionReply(data, findStocktake(data, call.id)),
  ),
  route(
    'POST',
    '/stocktake-sessions',
    {
      needs,
      body: record<StocktakeOpenRequest>({ note: optional(text), currencyRate: num }),
    },
    (shop, { body }) => sessionReply(shop.data, openSession(shop, body)),
  ),
  route(
    'POST',
    '/stocktake-sessions/:id/submit',
    {
      needs,
      body: record<StocktakeSubmitRequest>({
        items: list(
          record({ productId: id, actualQuantity: numFrom(0), countedAgo: optional(numFrom(0)) }),
        ),
        currencyRate: num,
      }),
    },
    (shop, call) => {
      const stocktake = findStocktake(shop.data, call.id);
      approve(shop, stocktake, call.body);
      return { sessionId: stocktake.id };
    },
  ),
  route('POST', '/stocktake-sessions/:id/cancel', { needs }, (shop, call) =>
    cancelSession(shop, findStocktake(shop.data, call.id)),
  ),
];
