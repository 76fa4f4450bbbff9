/*
 * Opens, approves, cancels and shows stocktakes. Opening notes what each counted product should
 * have; approving holds every submitted count against the stock at its own moment, moves the
 * difference and books all of it in one entry. Approved and cancelled sessions are closed for
 * good, and both steps refuse one that is no longer open. Adjustments are not kept in the session
 * but read back from the stock rows that bear its document, so replies follow whatever is booked
 * there later.
 */
import type {
  StocktakeOpenRequest,
  StocktakeSession,
  StocktakeSessionAdjustment,
  StocktakeSessionItem,
  StocktakeSubmitRequest,
  StocktakeSummary,
} from '../../../src/app/core/records/stocktake';
import { id, list, num, numFrom, optional, record, text } from '../../fields.ts';
import { addEntry } from '../../journals.ts';
import { exact, known, localTime, sum } from '../../money.ts';
import { badRequest, conflict, notFound } from '../../refusals.ts';
import { find, paged, route, type Right } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { stockLevels, stockOf } from '../../stock-levels.ts';
import { keepsStock, unitCostBase } from '../catalogue/data.ts';
import { byText, shownCost } from '../catalogue/shelves.ts';
import { countedProducts } from './alerts.ts';
import { lostOrFound, moveCounted } from './corrections.ts';
import { documentOf, quantityOf, reason } from './counts.ts';
import { enteredSince, stockAt } from './counted-stock.ts';
import type { StoredStocktake } from './data.ts';

const openStocktake = (data: StoreData): StoredStocktake | undefined =>
  data.stocktakes.find(({ status }) => status === 'OPEN');

/**
 * Moves no stock. The expected quantities are those of the opening and are only shown: the
 * approval works out anew what should have been there.
 */
export function openSession(shop: Shop, request: StocktakeOpenRequest): StoredStocktake {
  const { data, now, user } = shop;
  if (openStocktake(data))
    throw conflict({ en: 'A stocktake is already open.', ar: 'يوجد جرد مفتوح من قبل.' });
  const levels = stockLevels(data);
  // A note of nothing but blanks becomes null. Equal names are ordered by id, so the list is the
  // same each time.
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

/** A count holds for the moment in which it was made: what has moved since then stays as it is. */
export function approve(
  shop: Shop,
  stocktake: StoredStocktake,
  request: StocktakeSubmitRequest,
): void {
  const { data, now, user } = shop;
  refuseClosed(stocktake);
  const document = documentOf(stocktake);
  const items = new Map(stocktake.items.map((item) => [item.productId, item]));
  // Counts come as seconds before the submission, not as a time, so the clock of the device that
  // sent them plays no part.
  const secondsAgo = (seconds = 0) => localTime(new Date(Date.now() - seconds * 1000));
  // The longest ago is the earliest count: of 30 and 600 seconds it is 600. The leading 0 keeps an
  // empty list from giving minus infinity, which is no date.
  const first = Math.max(0, ...request.items.map(({ countedAgo }) => countedAgo ?? 0));
  // Looked up once, as far back as the earliest count, and shared by all lines.
  const entered = enteredSince(data, secondsAgo(first));
  const lines = request.items.flatMap(({ productId, actualQuantity, countedAgo }) => {
    const item = items.get(productId);
    if (!item)
      throw badRequest({
        en: 'A product that was counted is not part of this stocktake.',
        ar: 'إحدى المواد المعدودة ليست في هذا الجرد.',
      });
    const product = find(data.products, productId, 'Product');
    // Deleted or no longer counted since: what is booked now, nobody would ever see again.
    if (product.archived || !keepsStock(product)) return [];
    // Times are kept without parts of a second: what was sold in the same one had left the shelf before.
    const countedAt = secondsAgo(countedAgo ?? 0);
    // No count is older than its session: one said to be made before the opening gets the time of
    // the opening. The times are compared as they are stored.
    item.countedAt = countedAt > stocktake.openedAt ? countedAt : stocktake.openedAt;
    item.actualQty = actualQuantity;
    delete product.unexplained;
    // Comes after the time and the quantity are set, as the item is handed over with them.
    item.liveQtyAtApproval = stockAt(shop, { stocktake, item }, entered);
    // Whatever was counted, no more can be missing than there is by now.
    const difference = exact(actualQuantity - item.liveQtyAtApproval);
    // Say 10 were there at the count, 1 was counted, and 4 have been sold since. The difference is
    // -9, but only 6 are left, so 6 are taken off.
    const quantity = Math.max(difference, -stockOf(data, productId));
    // What could not be taken off, 3 in that case, and 0 as a rule.
    item.unbooked = exact(quantity - difference);
    // Where the count agrees there is no movement, and so no adjustment to show either.
    if (quantity === 0) return [];
    const value = moveCounted(shop, document, {
      productId,
      reason,
      referenceId: stocktake.id,
      quantity,
      unitCostBase: known(unitCostBase(data, product, request.currencyRate)),
    });
    return lostOrFound(value, reason);
  });
  // One entry for the whole session, booked before it is closed. A count that is refused above
  // throws before either happens.
  addEntry(shop, document, { referenceType: 'STOCKTAKE', referenceId: stocktake.id, lines });
  Object.assign(stocktake, { status: 'APPROVED', closedAt: now, approvedBy: user.username });
}

/**
 * There is nothing to take back, since an open session has moved no stock. `approvedBy` stays
 * null.
 */
export function cancelSession(shop: Shop, stocktake: StoredStocktake): void {
  refuseClosed(stocktake);
  Object.assign(stocktake, { status: 'CANCELLED', closedAt: shop.now });
}

function adjustmentsOf(data: StoreData, stocktake: StoredStocktake): StocktakeSessionAdjustment[] {
  const rows = data.stock.where({ document: documentOf(stocktake) });
  // Goods of suppliers on commission have rows of their own.
  return [...Map.groupBy(rows, (row) => row.productId)].flatMap(([productId, ofProduct]) => {
    // One product can have several rows here, the shop's own and those of lots, which are shown as
    // one change.
    const quantityChange = quantityOf(ofProduct);
    // Rows that cancel each other out are no adjustment, and without a quantity the cost below
    // would be divided by zero.
    if (quantityChange === 0) return [];
    // The cost is the average over the rows, and the signs cancel out: a value of -1 for -0.5
    // gives 2. The quantity before is there because the approval sets it before it moves anything.
    return {
      productId,
      quantityChange,
      stockBefore: stocktake.items.find((item) => item.productId === productId)!.liveQtyAtApproval!,
      unitCostBase: exact(sum(ofProduct, (row) => row.value) / quantityChange),
      pricingCurrency: find(data.products, productId, 'Product').pricingCurrency,
    };
  });
}

/**
 * For lists: the items are left out and only counted. Without stock rows, as in a cancelled
 * session, the impact is 0.
 */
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
  // `countedAt` and `unbooked` serve the bookkeeping and stay out of the reply. Adjustments are
  // added only once approved; otherwise the field is missing and not empty.
  return {
    ...stocktake,
    items: stocktake.items.map(({ countedAt: _, unbooked: __, ...item }): StocktakeSessionItem => {
      // Name, price and packagings are those of now, not of the opening. Deleted products must
      // still be found here, or old sessions could no longer be shown.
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

/**
 * Sessions are stored in the order of their opening. The list turns a copy around to show the
 * newest first, and the stored order stays. Quantities and `countedAgo` below zero are refused
 * with the body, before a session is looked up.
 */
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
