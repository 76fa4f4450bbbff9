import { exact, known, sum } from '../../money.ts';
import { conflict } from '../../refusals.ts';
import type { StoreData } from '../../state.ts';
import { productOf, stockOf } from '../../stock-levels.ts';
import { isMadeAtSale, keepsStock, unitCostBase, type StoredProduct } from '../catalogue/data.ts';
import type { Goods, StoredSaleItem } from './data.ts';

/** A product about to be sold, in base units. */
interface Wanted {
  product: StoredProduct;
  quantity: number;
}

/** What a line takes off the shelves, and what it costs. */
export type Served = Pick<StoredSaleItem, 'goods' | 'otherCost' | 'locked'>;

/** `before` are the lines served already; `cost`, when given, stands for that of the whole line. */
export function serve(
  data: StoreData,
  wanted: Wanted,
  before: Served[],
  cost: number | null,
): Served {
  const { product, quantity } = wanted;
  if (isMadeAtSale(product)) {
    const goods = ingredientsOf(data, wanted);
    const total = cost ?? known(unitCostBase(data, product)) * quantity;
    return { goods, otherCost: exact(total - costOf(goods)), locked: 'BOM_LINE_LOCKED' };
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

function ingredientsOf(data: StoreData, { product, quantity }: Wanted): Goods[] {
  return product.ingredients
    .map((each) => ({ each, ingredient: productOf(data, each.ingredientProductId) }))
    .filter(({ ingredient }) => keepsStock(ingredient))
    .map(({ each, ingredient }) => ({
      productId: ingredient.id,
      quantity: exact((each.quantity * quantity) / product.recipeYield),
      unitCostBase: known(unitCostBase(data, ingredient)),
      lotId: null,
    }));
}

/** Goods that suppliers left on commission go first, from the oldest lot. They cost nothing yet. */
function consignedGoods(data: StoreData, { product, quantity }: Wanted, before: Served[]): Goods[] {
  const openLots = data.lots.filter(
    ({ status, items }) => status === 'OPEN' && items.some((each) => each.productId === product.id),
  );
  const taken: Goods[] = [];
  let missing = quantity;
  for (const { id: lotId } of openLots) {
    const isMeant = (each: { productId: number; lotId: number | null }) =>
      each.productId === product.id && each.lotId === lotId;
    const served = before.flatMap(({ goods }) => goods).filter(isMeant);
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

export function shortageText({ item, missing, available }: Shortage): string {
  const { productName } = item;
  const what = missing.id === item.productId ? productName : `${missing.name} (${productName})`;
  // An Arabic name before the figure would turn the two around.
  return `Not enough in stock, ${available} ${missing.baseUnit} left: ${what}`;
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

/** The same goods for another quantity, at the cost they were recorded with. */
export function rescale(item: StoredSaleItem, quantity: number): Served {
  const scaled = (whole: number) => exact((whole * quantity) / item.quantity);
  return {
    goods: item.goods.map((each) => ({ ...each, quantity: scaled(each.quantity) })),
    otherCost: scaled(item.otherCost),
    locked: item.locked,
  };
}

/** What comes back of a line, at the cost it left with. `earlier` are the returns before this one. */
export function bringBack(
  data: StoreData,
  item: StoredSaleItem,
  quantity: number,
  earlier: StoredSaleItem[],
): Served {
  const back = rescale(item, quantity);
  if (exact(quantity + sum(earlier, (each) => each.quantity)) >= item.quantity) {
    // The last return takes what is left, so that thirds add up.
    back.otherCost = exact(item.otherCost - sum(earlier, (each) => each.otherCost));
    back.goods.forEach((each, index) => {
      const returned = sum(earlier, ({ goods }) => goods[index]!.quantity);
      each.quantity = exact(item.goods[index]!.quantity - returned);
    });
  }
  for (const each of back.goods) {
    // Once a lot is settled its goods belong to the shop.
    const lot = data.lots.find(({ id }) => id === each.lotId);
    if (lot?.status !== 'OPEN') each.lotId = null;
  }
  return back;
}
