import type { Language } from '../../../src/app/core/i18n/dictionary';
import { localizedUnitLabel } from '../../../src/app/core/i18n/units.ts';
import { exact, known, sum } from '../../money.ts';
import { conflict, type Words } from '../../refusals.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { ownStock, productOf, stockOf } from '../../stock-levels.ts';
import {
  averageCostBase,
  blendIn,
  ingredientsOf,
  isMadeAtSale,
  keepsStock,
  pricedValue,
  unitCostBase,
  type StoredProduct,
} from '../catalogue/data.ts';
import { isSettled, keepUnsold, openLotsOf, ownedBy } from '../purchases/lots.ts';
import type { Goods, StoredSaleItem } from './data.ts';

/** A product about to be sold, in base units. */
interface Wanted {
  product: StoredProduct;
  quantity: number;
}

/** What a line takes off the shelves, and what it costs. */
export type Served = Pick<StoredSaleItem, 'goods' | 'otherCost' | 'locked' | 'uses'>;

/** `before` are the lines served already; `cost`, when given, stands for that of the whole line. */
export function serve(
  data: StoreData,
  wanted: Wanted,
  before: Served[],
  cost: number | null,
): Served {
  const { product, quantity } = wanted;
  if (isMadeAtSale(product)) {
    const goods = countedIngredients(data, wanted, before);
    const total = cost ?? known(unitCostBase(data, product)) * quantity;
    // What belongs to suppliers is charged when their lot is settled.
    const counted = sum(goods, (each) => each.quantity * costNow(data, each));
    const uses = uncountedIngredients(data, product);
    return { goods, otherCost: exact(total - counted), locked: 'BOM_LINE_LOCKED', uses };
  }
  const unitCost = cost === null ? known(unitCostBase(data, product)) : cost / quantity;
  if (!keepsStock(product)) {
    return { goods: [], otherCost: exact(unitCost * quantity), locked: null };
  }
  const consigned = consignedGoods(data, wanted, before);
  const own: Goods = {
    productId: product.id,
    quantity: exact(quantity - sum(consigned, (each) => each.quantity)),
    unitCostBase: exact(unitCost),
    lotId: null,
  };
  return {
    goods: own.quantity > 0 ? [...consigned, own] : consigned,
    otherCost: 0,
    locked: consigned.length > 0 ? 'CONSIGNMENT_LINE_LOCKED' : null,
  };
}

/** Their stock may be kept again one day. */
const uncountedIngredients = (data: StoreData, product: StoredProduct): StoredSaleItem['uses'] =>
  ingredientsOf(data, product)
    .filter(({ ingredient }) => !keepsStock(ingredient))
    .map(({ ingredient, quantity }) => ({
      productId: ingredient.id,
      quantity: quantity / product.recipeYield,
      unitCostBase: known(averageCostBase(data, ingredient)),
    }));

const costNow = (data: StoreData, { productId }: Goods): number =>
  known(unitCostBase(data, productOf(data, productId)));

const countedIngredients = (
  data: StoreData,
  { product, quantity }: Wanted,
  before: Served[],
): Goods[] =>
  ingredientsOf(data, product)
    .filter(({ ingredient }) => keepsStock(ingredient))
    .flatMap((each) => {
      const needed = exact((each.quantity * quantity) / product.recipeYield);
      const wanted = { product: each.ingredient, quantity: needed };
      return usedGoods(data, wanted, known(unitCostBase(data, each.ingredient)), before);
    });

/**
 * Whatever leaves otherwise than by being sold itself takes the shop's own goods first, then those that
 * suppliers left on commission.
 */
export function usedGoods(
  data: StoreData,
  { product, quantity }: Wanted,
  unitCostBase: number,
  before: Served[] = [],
): Goods[] {
  const { id: productId } = product;
  const served = before.flatMap(({ goods }) => goods).filter(isOf(productId, null));
  const there = Math.max(ownStock(product) - sum(served, (each) => each.quantity), 0);
  const short = exact(quantity - Math.min(there, quantity));
  const consigned = short > 0 ? consignedGoods(data, { product, quantity: short }, before) : [];
  const own = exact(quantity - sum(consigned, (each) => each.quantity));
  return [
    ...(own > 0 ? [{ productId, quantity: own, unitCostBase, lotId: null }] : []),
    ...consigned,
  ];
}

const isOf =
  (productId: number, lotId: number | null) =>
  (goods: Goods): boolean =>
    goods.productId === productId && goods.lotId === lotId;

/** Goods that suppliers left on commission go first, from the oldest lot. They cost nothing yet. */
function consignedGoods(data: StoreData, { product, quantity }: Wanted, before: Served[]): Goods[] {
  const taken: Goods[] = [];
  let missing = quantity;
  for (const { id: lotId } of openLotsOf(data, product.id)) {
    const served = before.flatMap(({ goods }) => goods).filter(isOf(product.id, lotId));
    const there = data.stock.total('quantity', { productId: product.id, lotId });
    const left = there - sum(served, (each) => each.quantity);
    const part = exact(Math.min(left, missing));
    if (part <= 0) continue;
    taken.push({ productId: product.id, quantity: part, unitCostBase: 0, lotId });
    missing = exact(missing - part);
  }
  return taken;
}

const costOf = (goods: Goods[]): number =>
  sum(goods, (each) => exact(each.quantity * each.unitCostBase));

export const itemCost = (item: Served): number => exact(costOf(item.goods) + item.otherCost);

export interface Shortage<Item = Pick<StoredSaleItem, 'productId' | 'productName'>> {
  /** What cannot be served: a line that comes too late, or a product. */
  item: Item;
  /** What there is too little of: its product or an ingredient. */
  missing: StoredProduct;
  available: number;
}

/** The lines that cannot be served when all of them take their goods in turn. */
export function findShortages(
  data: StoreData,
  items: StoredSaleItem[],
): Shortage<StoredSaleItem>[] {
  const left = new Map<number, number>();
  return items.flatMap((item) => {
    const short = item.goods.filter(({ productId, quantity }) => {
      const rest = exact((left.get(productId) ?? stockOf(data, productId)) - quantity);
      left.set(productId, rest);
      return rest < 0;
    });
    return short.slice(0, 1).map(({ productId }) => ({
      item,
      missing: productOf(data, productId),
      available: stockOf(data, productId),
    }));
  });
}

export function shortageText({ item, missing, available }: Shortage): Words {
  const { productName } = item;
  const what = missing.id === item.productId ? productName : `${missing.name} (${productName})`;
  // An Arabic name before the figure would turn the two around.
  const left = (language: Language) =>
    `${available} ${localizedUnitLabel(missing.baseUnit, language)}`;
  return {
    en: `Not enough in stock, ${left('en')} left: ${what}`,
    ar: `المخزون لا يكفي، الباقي ${left('ar')}: ${what}`,
  };
}

export function refuseShortage(shortage: Shortage): never {
  const { item, missing, available } = shortage;
  throw conflict(shortageText(shortage), {
    code: 'INSUFFICIENT_STOCK',
    productId: item.productId,
    productName: item.productName,
    available,
    baseUnit: missing.baseUnit,
    ingredientName: missing.id === item.productId ? null : missing.name,
  });
}

const totalOf = (goods: Goods[], id: number): number =>
  sum(
    goods.filter(({ productId }) => productId === id),
    (each) => each.quantity,
  );

/** The first ones of some goods, as many of each product as are wanted. */
const firstOf = (goods: Goods[], wanted: (productId: number) => number): Goods[] =>
  goods.map((each, at) => {
    const { productId } = each;
    const rest = Math.max(exact(wanted(productId) - totalOf(goods.slice(0, at), productId)), 0);
    const isLast = !goods.slice(at + 1).some((other) => other.productId === productId);
    return { ...each, quantity: isLast ? rest : Math.min(rest, each.quantity) };
  });

/**
 * The same goods for another quantity, at the cost they were recorded with. Fewer are the first ones, as if no more had
 * been sold.
 */
export function rescale(item: StoredSaleItem, quantity: number): Served {
  const scaled = (whole: number) => exact((whole * quantity) / item.quantity);
  return {
    goods: firstOf(item.goods, (productId) => scaled(totalOf(item.goods, productId))),
    otherCost: scaled(item.otherCost),
    locked: item.locked,
  };
}

/** A line of a corrected sale. More of its goods come from the shop's own first, as long as there are any. */
export function resize(
  data: StoreData,
  item: StoredSaleItem,
  quantity: number,
  before: Served[],
): Served {
  const scaled = rescale(item, quantity);
  if (quantity <= item.quantity) return scaled;
  const goods = scaled.goods.flatMap(({ productId, quantity, unitCostBase }) =>
    usedGoods(data, { product: productOf(data, productId), quantity }, unitCostBase, before),
  );
  const isConsigned = goods.some(({ lotId }) => lotId !== null);
  return { ...scaled, goods, locked: isConsigned ? 'CONSIGNMENT_LINE_LOCKED' : scaled.locked };
}

/**
 * Goods that a correction takes out of a sale count like returned ones; below 0 it takes more. Its rows are
 * dropped by then; `kept` are the lines that stay.
 */
export function takeOut(shop: Shop, items: StoredSaleItem[], kept: Served[]): void {
  const { data } = shop;
  const [before, after] = [items, kept].map((lines) => lines.flatMap(({ goods }) => goods));
  for (const goods of before!.filter((each) => !after!.includes(each))) {
    if (!isSettled(data, goods)) continue;
    const product = productOf(data, goods.productId);
    const { costPrice } = product;
    const sold = sum(before!.filter(isOf(product.id, null)), (each) => each.quantity);
    const onHand = exact(ownStock(product) - sold);
    const value = keepUnsold(shop, goods);
    // The sold ones of the shop lie there again, but only share its cost from further down on.
    product.costPrice = costPrice;
    blendIn(product, goods.quantity, pricedValue(data, product, goods.quantity, value), onHand);
  }
  for (const productId of new Set(before!.map((goods) => goods.productId))) {
    const product = productOf(data, productId);
    const [old, stays] = [before!, after!].map((goods) => goods.filter(isOf(productId, null)));
    const [sold, left] = [old!, stays!].map((goods) => sum(goods, (each) => each.quantity));
    const quantity = exact(sold! - left!);
    if (quantity === 0) continue;
    const onHand = exact(ownStock(product) - sold!);
    const costBase = unitCostBase(data, product) ?? 0;
    if (costOf(stays!) - costOf(old!) > onHand * costBase) {
      // Those that are there are not worth as much as the others were: more of them cost what they do now.
      const unitCostBase = exact((costOf(old!) - quantity * costBase) / left!);
      for (const each of stays!) each.unitCostBase = unitCostBase;
    }
    const value = exact(costOf(old!) - costOf(stays!));
    blendIn(product, quantity, pricedValue(data, product, quantity, value), onHand);
  }
}

/** What comes back of a line, at the cost it left with. `earlier` are the returns before this one. */
export function bringBack(
  data: StoreData,
  item: StoredSaleItem,
  quantity: number,
  earlier: StoredSaleItem[],
): Served {
  const left = exact(item.quantity - sum(earlier, (each) => each.quantity) - quantity);
  // What stays sold tells what comes back, so that thirds add up.
  const stays = rescale(item, Math.max(left, 0));
  const sold = item.goods.map((each, index) => ({
    ...each,
    quantity: exact(each.quantity - sum(earlier, ({ goods }) => goods[index]!.quantity)),
  }));
  const kept = firstOf(sold, (productId) => totalOf(stays.goods, productId));
  const goods = sold.map((each, index) => ({
    ...each,
    quantity: Math.max(exact(each.quantity - kept[index]!.quantity), 0),
  }));
  const otherCost = exact(
    item.otherCost - stays.otherCost - sum(earlier, (each) => each.otherCost),
  );
  return { goods: goods.map((each) => ownedBy(data, each)), otherCost, locked: item.locked };
}
