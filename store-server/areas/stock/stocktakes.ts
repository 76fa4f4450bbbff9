import type {
  StocktakeOpenRequest,
  StocktakeSession,
  StocktakeSessionAdjustment,
  StocktakeSessionItem,
  StocktakeSubmitRequest,
  StocktakeSummary,
} from '../../../src/app/core/records/stocktake';
import { id, list, num, numFrom, optional, record, text } from '../../fields.ts';
import { addEntry, addStock } from '../../journals.ts';
import { exact, known, sum } from '../../money.ts';
import { badRequest, conflict, notFound } from '../../refusals.ts';
import { find, paged, route, type Right } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { stockLevels, stockOf } from '../../stock-levels.ts';
import { keepsStock, unitCostBase } from '../catalogue/data.ts';
import { byText, shownCost } from '../catalogue/shelves.ts';
import { countedProducts } from './alerts.ts';
import { lostOrFound } from './corrections.ts';
import type { StoredStocktake } from './data.ts';

const openStocktake = (data: StoreData): StoredStocktake | undefined =>
  data.stocktakes.find(({ status }) => status === 'OPEN');

export function openSession(shop: Shop, request: StocktakeOpenRequest): StoredStocktake {
  const { data, now, user } = shop;
  if (openStocktake(data)) throw conflict('A stocktake is already open.');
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
  if (status !== 'OPEN') throw conflict('This stocktake is no longer open.');
}

const documentOf = ({ id }: StoredStocktake): string => `stocktake:${id}`;

/** The counts hold for the stock as it is now, whatever was sold since the stocktake was opened. */
export function approve(
  shop: Shop,
  stocktake: StoredStocktake,
  request: StocktakeSubmitRequest,
): void {
  const { data, now, user } = shop;
  refuseClosed(stocktake);
  const document = documentOf(stocktake);
  const lines = request.items.flatMap(({ productId, actualQuantity }) => {
    const item = stocktake.items.find((each) => each.productId === productId);
    if (!item) throw badRequest('A product that was counted is not part of this stocktake.');
    const product = find(data.products, productId, 'Product');
    // Deleted or no longer counted since: what is booked now, nobody would ever see again.
    if (product.archived || !keepsStock(product)) return [];
    item.actualQty = actualQuantity;
    item.liveQtyAtApproval = stockOf(data, productId);
    const quantity = exact(actualQuantity - item.liveQtyAtApproval);
    if (quantity === 0) return [];
    const row = addStock(shop, document, {
      productId,
      reason: 'MONTHLY_RECONCILIATION',
      referenceId: stocktake.id,
      quantity,
      unitCostBase: known(unitCostBase(data, product, request.currencyRate)),
    });
    return lostOrFound(row);
  });
  addEntry(shop, document, { referenceType: 'STOCKTAKE', referenceId: stocktake.id, lines });
  Object.assign(stocktake, { status: 'APPROVED', closedAt: now, approvedBy: user.username });
}

export function cancelSession(shop: Shop, stocktake: StoredStocktake): void {
  refuseClosed(stocktake);
  Object.assign(stocktake, { status: 'CANCELLED', closedAt: shop.now });
}

function adjustmentsOf(data: StoreData, stocktake: StoredStocktake): StocktakeSessionAdjustment[] {
  const document = documentOf(stocktake);
  return data.stock.where({ document }).map(({ productId, quantity, unitCostBase }) => ({
    productId,
    quantityChange: quantity,
    stockBefore: stocktake.items.find((item) => item.productId === productId)!.liveQtyAtApproval!,
    unitCostBase,
    pricingCurrency: find(data.products, productId, 'Product').pricingCurrency,
  }));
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
    items: stocktake.items.map((item): StocktakeSessionItem => {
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
        items: list(record({ productId: id, actualQuantity: numFrom(0) })),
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
