/*
 * Works out new prices on the default price list for chosen products or a whole category, from
 * their cost, their present price or a set amount. Both routes go through `plan`, which only
 * reads: it picks the products and has `reprice` give either changed rows or one reason to skip
 * for each. The preview route shows that plan; the other one writes its changes and reports the
 * same counts. Prices are looked up through a `PriceOf` that is built once per request.
 */
import { original } from 'immer';

import type {
  BulkPricePreview,
  BulkPriceRow,
  BulkPriceSkipReason,
  BulkPriceUpdateRequest,
} from '../../../src/app/core/records/catalogue';
import { bool, id, list, num, oneOf, optional, record, type Reader } from '../../fields.ts';
import { baseCurrency, cents, exact } from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { route } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { defaultPriceList, findProduct, type StoredPrice, type StoredProduct } from './data.ts';
import { writePrice } from './price-lists.ts';
import { products } from './product-revisions.ts';
import { shownCost } from './shelves.ts';

/**
 * The packaging is needed to write the price; `preview` takes it off again before the rows are
 * sent.
 */
interface PriceChange extends BulkPriceRow {
  packagingId: number;
}

/**
 * With a `skipReason` there are no changes and `unchanged` is 0; without one, the two together
 * cover every row that was priced.
 */
interface Repricing {
  changes: PriceChange[];
  unchanged: number;
  skipReason: BulkPriceSkipReason | null;
}

const skip = (skipReason: BulkPriceSkipReason): Repricing => ({
  changes: [],
  unchanged: 0,
  skipReason,
});

/** The entered amount that is meant for this product, if any. */
function amountFor(product: StoredProduct, request: BulkPriceUpdateRequest): number | null {
  // Costs are raised by one amount for all products. Otherwise the amount depends on the currency
  // that the product is priced in, with `BASE` for null. An entered 0 is an amount; only a missing
  // one gives null.
  if (request.basis === 'COST' && request.mode !== 'SET_TO') return request.amount ?? null;
  return request.adjustments?.[product.pricingCurrency ?? 'BASE'] ?? null;
}

/**
 * What was in whole cents stays so, and so does a first price from 1 on. Anything else may be pounds, kept
 * in dollars: 200 of them are less than two cents.
 */
function roundedPrice(price: number, present: number | undefined): number {
  // A present 1.25 raised by 10 percent becomes 1.38, while 0.014286 becomes 0.015715; in whole
  // cents that one would jump to 0.02.
  const isInCents = present === undefined ? price >= 1 : present === cents(present);
  return isInCents ? cents(price) : exact(price);
}

/** A product is repriced whole, or left alone for the first reason that holds. */
function reprice(
  data: StoreData,
  product: StoredProduct,
  request: BulkPriceUpdateRequest,
  priceOf: PriceOf,
): Repricing {
  const amount = amountFor(product, request);
  const setTo = request.mode === 'SET_TO';
  const fromCost = request.basis === 'COST' && !setTo;
  const cost = shownCost(data, product);
  const rows = product.packagings.map((packaging) => ({
    packaging,
    stored: priceOf(packaging.id),
  }));

  // The order of these checks decides which reason is shown when several hold. A built-in product
  // is ruled out before its amount or prices matter.
  if (product.system) return skip('SYSTEM_PRODUCT');
  if (amount === null) return skip('NO_ADJUSTMENT_SUPPLIED');
  if (fromCost && cost <= 0) return skip('COST_IS_ZERO');
  // Looks at all packagings, so one price in another currency holds back the whole product. The
  // amount would otherwise be added to a figure in a different currency.
  if (rows.some(({ stored }) => stored && stored.currency !== product.pricingCurrency)) {
    return skip(request.basis === 'COST' ? 'CURRENCY_MISMATCH' : 'PRICE_CURRENCY_CONFLICT');
  }
  // Cost and set price also give a first price to packagings that had none. A change to the
  // present price needs one to start from; a stored price of 0 counts as present here.
  const priced = setTo || fromCost ? rows : rows.filter(({ stored }) => stored);
  if (priced.length === 0) return skip('NO_PRICE_CONFIGURED');

  const percentage = request.mode === 'PERCENTAGE';
  // A fixed amount is meant for one base unit: 0.5 on a cost of 2 makes a box of 12 cost (2 + 0.5)
  // * 12 = 30, and 1 on its present 30 makes 42. A percentage of the present price leaves the
  // factor out, since the box's price already covers all 12.
  const newPrice = (factor: number, present = 0): number => {
    if (fromCost) return percentage ? cost * factor * (1 + amount / 100) : (cost + amount) * factor;
    return percentage ? present * (1 + amount / 100) : present + amount * factor;
  };
  const all = priced.map(({ packaging, stored }): PriceChange => ({
    packagingId: packaging.id,
    productName: product.name,
    packagingName: packaging.name,
    currency: product.pricingCurrency ?? baseCurrency(data),
    oldPrice: stored?.price ?? null,
    newPrice: setTo
      ? exact(amount * packaging.conversionFactor)
      : roundedPrice(newPrice(packaging.conversionFactor, stored?.price), stored?.price),
    costUsed: fromCost ? exact(cost * packaging.conversionFactor) : null,
  }));
  // One such row is enough: tea at 3 less 5 would be -2, so its box stays at 30 as well.
  if (all.some((each) => each.newPrice <= 0)) return skip('WOULD_BE_NON_POSITIVE');
  // A first price has null as its old price and so always counts as a change.
  const changes = all.filter((each) => each.newPrice !== each.oldPrice);
  return { changes, unchanged: all.length - changes.length, skipReason: null };
}

/** A present price on the default list, by its packaging. */
type PriceOf = (packagingId: number) => StoredPrice | undefined;

/** Looks through all prices once, not once for each of thousands of products. */
function defaultPrices(data: StoreData): PriceOf {
  const listId = defaultPriceList(data).id;
  const places = new Map<number, number>();
  // Reading the rows through an Immer draft would make a draft of every one of them. The walk
  // therefore goes over the original, which does not show changes made since the draft began, and
  // remembers only positions.
  (original(data.prices) ?? data.prices).forEach(({ priceListId, packagingId }, at) => {
    if (priceListId === listId) places.set(packagingId, at);
  });
  return (packagingId) => {
    const at = places.get(packagingId);
    // Fetched from `data` itself, so that the caller gets the current row and can change it. The
    // positions hold as long as no earlier row is removed or moved.
    return at === undefined ? undefined : data.prices[at];
  };
}

function plan(data: StoreData, request: BulkPriceUpdateRequest, priceOf: PriceOf) {
  const { categoryId, productIds } = request;
  // Equal when both are given or neither is; an empty list of products counts as not given.
  if (!categoryId === !productIds?.length) {
    throw badRequest({ en: 'Choose either a category or products.', ar: 'اختر فئة أو مواد.' });
  }
  // A product named twice is repriced once, and an unknown or archived one fails the whole
  // request. A category simply leaves its archived products out.
  const chosen = productIds?.length
    ? [...new Set(productIds)].map((each) => findProduct(data, each))
    : data.products.filter((each) => !each.archived && each.categoryId === categoryId);
  return chosen.map((product) => ({
    product,
    currency: product.pricingCurrency ?? baseCurrency(data),
    ...reprice(data, product, request, priceOf),
  }));
}

/**
 * A product whose new prices all equal the old ones shows up only in `unchanged`, neither in the
 * rows nor among the skipped.
 */
function preview(planned: ReturnType<typeof plan>): BulkPricePreview {
  const changes = planned.flatMap((each) => each.changes);
  return {
    productsAffected: planned.filter((each) => each.changes.length > 0).length,
    priceRowsToUpdate: changes.length,
    unchanged: planned.reduce((total, each) => total + each.unchanged, 0),
    rows: changes.map(({ packagingId: _, ...row }) => row),
    skipped: planned.flatMap(({ product, currency, skipReason }) =>
      skipReason ? { productName: product.name, skipReason, currency } : [],
    ),
  };
}

/**
 * Turns null into undefined, which is what the request's type has for an adjustment left out.
 */
const given: Reader<number | undefined> = (value, name) => optional(num)(value, name) ?? undefined;

const body = record<BulkPriceUpdateRequest>({
  categoryId: optional(id),
  productIds: optional(list(id)),
  basis: oneOf('COST', 'CURRENT_PRICE'),
  mode: oneOf('PERCENTAGE', 'FIXED', 'SET_TO'),
  isPercentage: bool,
  amount: optional(num),
  adjustments: optional(record({ BASE: given, USD: given, SYP: given })),
});

export const bulkPriceRoutes = [
  route('POST', '/products/bulk-price-update/preview', { needs: ['ADMIN'], body }, (shop, call) =>
    preview(plan(shop.data, call.body, defaultPrices(shop.data))),
  ),
  route('POST', '/products/bulk-price-update', { needs: ['ADMIN'], body }, (shop, call) => {
    const { data } = shop;
    const priceOf = defaultPrices(data);
    // The plan is complete before the first price is written, so a refused request changes nothing
    // and no new price feeds into another.
    const planned = plan(data, call.body, priceOf);
    const { productsAffected, priceRowsToUpdate } = preview(planned);
    const priceListId = defaultPriceList(data).id;
    const repriced = planned.filter(({ changes }) => changes.length > 0);
    for (const { product, changes } of repriced) {
      for (const { packagingId, newPrice: price } of changes) {
        writePrice(data, product, priceOf(packagingId), { priceListId, packagingId, price });
      }
    }
    // Only products with a changed price are raised, not all that were chosen.
    products.raise(shop, ...repriced.map(({ product }) => product.id));
    return { productsAffected, priceRowsUpdated: priceRowsToUpdate };
  }),
];
