import { addEntry, openDay } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { convertPrice, exact, isNothing } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import { keepsStock, type StoredProduct } from '../catalogue/data.ts';
import type { StoredSale, StoredSaleItem } from '../sales/data.ts';
import { withLinesOf } from '../stock/uncounted-lines.ts';
import { noteCosts } from './costs.ts';
import type { StoredPurchase, StoredPurchaseItem } from './data.ts';

const lastLine = (purchase: StoredPurchase | undefined, productId: number) =>
  purchase?.items.findLast((item) => item.productId === productId && !item.isStocked);

const deliveries = (data: StoreData, productId: number): StoredPurchase[] =>
  data.purchases
    .copies(...withLinesOf(productId))
    .filter((each) => each.type === 'PURCHASE' && !each.cancelled && lastLine(each, productId))
    .sort((a, b) => a.createdAt.localeCompare(b.createdAt));

/** When the next delivery of goods came that nobody counts: from then on they cost what was paid for that one. */
const nextDelivery = (data: StoreData, { createdAt }: StoredPurchase, productId: number): string =>
  deliveries(data, productId).find((each) => each.createdAt > createdAt)?.createdAt ?? '9999';

export const isLatest =
  (data: StoreData, purchase: StoredPurchase) =>
  ({ productId }: StoredPurchaseItem): boolean =>
    nextDelivery(data, purchase, productId) === '9999';

/**
 * Nobody knows how many of some goods are there, so each sale is charged what was last paid for them. Where that was
 * typed wrongly, or its delivery was cancelled, the sales since then are charged anew.
 */
export function chargeAnew(shop: Shop, before: StoredPurchase, after?: StoredPurchase): void {
  const { data } = shop;
  for (const productId of new Set(before.items.map((item) => item.productId))) {
    const product = productOf(data, productId);
    const old = lastLine(before, productId);
    // Counted again, those that are left are charged with the others.
    const isLeft = product.costOnShelf && product.shelf.quantity !== 0;
    if (!old || keepsStock(product) || isLeft) continue;
    const now = lastLine(after, productId) ?? takeBack(data, before, old);
    if (!now) continue;
    const isPriced = [old, now].every(
      ({ averaged }) => averaged.currency && averaged.currency === product.pricingCurrency,
    );
    const paid = ({ landedCost, packaging }: StoredPurchaseItem) =>
      exact(landedCost / (packaging?.conversionFactor ?? 1));
    const [wrong, right] = isPriced
      ? [old.averaged.cost, now.averaged.cost]
      : [paid(old), paid(now)];
    if (wrong === right) continue;
    const span = { since: before.createdAt, until: nextDelivery(data, before, productId) };
    chargeSales(shop, product, span, (unitCost) => {
      // In the other currency it was another amount every day.
      if (product.pricingCurrency) return wrong ? exact((unitCost * right) / wrong) : paid(now);
      return Math.abs(unitCost - wrong) < 0.0001 ? right : unitCost;
    });
  }
}

/** The same for what was sold since nobody counts some goods any more, until others came: it cost what those on the shelf do. */
export function chargeSinceCounted(
  shop: Shop,
  productId: number,
  wrong: number,
  right: number,
): void {
  const { data } = shop;
  const product = productOf(data, productId);
  if (keepsStock(product) || product.shelf.quantity === 0 || !wrong || isNothing(wrong - right))
    return;
  const since = data.stock
    .copies({ productId })
    .filter(({ document }) => document.startsWith('uncounted:'))
    .reduce((last, { date }) => (date > last ? date : last), '');
  const until = deliveries(data, productId).find((each) => each.createdAt > since)?.createdAt;
  chargeSales(shop, product, { since, until: until ?? '9999' }, (unitCost) =>
    exact((unitCost * right) / wrong),
  );
}

function chargeSales(
  shop: Shop,
  { id: productId }: StoredProduct,
  { since, until }: { since: string; until: string },
  costOf: (unitCost: number) => number,
): void {
  const charged = new Set<number>();
  for (const sale of shop.data.sales.where(...withLinesOf(productId))) {
    const { id, type, originalId, createdAt } = sale;
    const isSince = createdAt >= since && createdAt < until;
    if (type === 'SALE' ? !isSince : !charged.has(originalId!)) continue;
    charged.add(id);
    chargeSale(shop, sale, costOf, productId);
  }
}

/**
 * Without a delivery its goods cost what was paid for the one before, or else for the next. Returns that line; without
 * any there is only what somebody had typed.
 */
function takeBack(
  data: StoreData,
  gone: StoredPurchase,
  { productId, averaged }: StoredPurchaseItem,
): StoredPurchaseItem | undefined {
  const others = deliveries(data, productId);
  const earlier = others.findLast((each) => each.createdAt <= gone.createdAt);
  const other = lastLine(earlier ?? others[0], productId);
  const product = productOf(data, productId);
  const { costPrice, pricingCurrency, typedCost } = product;
  const cost = convertPrice(data, averaged.cost, averaged.currency, pricingCurrency);
  // Another one may have been typed since.
  const isItsCost = cost !== null && isNothing(cost - costPrice);
  if (isItsCost && nextDelivery(data, gone, productId) === '9999') {
    if (other) noteCosts(data, [other]);
    else product.costPrice = typedCost || costPrice;
  }
  return other;
}

function chargeSale(
  shop: Shop,
  sale: StoredSale,
  costOf: (unitCost: number) => number,
  productId: number,
): void {
  let less = 0;
  for (const item of sale.items) {
    const change =
      item.productId === productId ? direct(item, costOf) : used(item, costOf, productId);
    item.otherCost = exact(item.otherCost - change);
    less += change;
  }
  const value = exact(sale.type === 'SALE' ? less : -less);
  if (isNothing(value)) return;
  addEntry(shop, `sale:${sale.id}`, {
    entryDate: openDay(shop.data, sale.date),
    referenceType: sale.type,
    referenceId: sale.id,
    lines: [debit('1300', value, 'InventoryReduced'), credit('5100', value, 'Cogs')],
  });
}

const baseUnits = ({ quantity, packaging }: StoredSaleItem): number =>
  quantity * (packaging?.conversionFactor ?? 1);

function direct(item: StoredSaleItem, costOf: (unitCost: number) => number): number {
  const quantity = baseUnits(item);
  if (item.goods.length > 0 || item.locked || quantity === 0) return 0;
  const unitCost = item.otherCost / quantity;
  return (unitCost - costOf(unitCost)) * quantity;
}

function used(
  item: StoredSaleItem,
  costOf: (unitCost: number) => number,
  productId: number,
): number {
  let less = 0;
  for (const each of item.uses ?? []) {
    if (each.productId !== productId) continue;
    const { unitCostBase } = each;
    each.unitCostBase = costOf(unitCostBase);
    less += (unitCostBase - each.unitCostBase) * each.quantity * baseUnits(item);
  }
  return less;
}
