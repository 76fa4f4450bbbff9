import type { ProductLookupItem, StockChange } from '../records/catalogue';
import { roundTo } from '../numbers/numbers';

/** What the rules read of a product. */
export type StockedProduct = Pick<
  ProductLookupItem,
  | 'id'
  | 'quantityInStock'
  | 'trackStock'
  | 'recipe'
  | 'makeToStock'
  | 'recipeYield'
  | 'recipeIngredients'
>;

/** Goods on a line of a cart or order, in base units. */
export interface TakenGoods {
  product: StockedProduct;
  baseQuantity: number;
}

/** What the lines of a cart take altogether, by product and by ingredient. */
export interface StockUse {
  products: ReadonlyMap<number, number>;
  ingredients: ReadonlyMap<number, number>;
}

/** Made from its ingredients at the moment of sale; one that is made ahead has a stock of its own. */
export function isRecipeProduct(product: StockedProduct): boolean {
  return product.recipe && !product.makeToStock && (product.recipeIngredients ?? []).length > 0;
}

/** Counted by itself, and not by what it is made of. */
export function hasOwnStock(product: StockedProduct): boolean {
  return product.trackStock !== false && !isRecipeProduct(product);
}

export function recipeYieldOf({ recipeYield }: StockedProduct): number {
  return Number.isFinite(recipeYield) && recipeYield > 0 ? recipeYield : 1;
}

/** What so many base units of a recipe use of each ingredient. */
function ingredientsOf({ product, baseQuantity }: TakenGoods): [id: number, quantity: number][] {
  if (!isRecipeProduct(product)) return [];
  return product.recipeIngredients
    .filter(({ quantityPerBase }) => quantityPerBase > 0)
    .map(({ ingredientProductId, quantityPerBase }) => [
      ingredientProductId,
      (baseQuantity * quantityPerBase) / recipeYieldOf(product),
    ]);
}

export function stockUseOf(lines: readonly TakenGoods[]): StockUse {
  const products = new Map<number, number>();
  const ingredients = new Map<number, number>();
  const add = (map: Map<number, number>, id: number, quantity: number) =>
    map.set(id, (map.get(id) ?? 0) + quantity);
  for (const line of lines) {
    add(products, line.product.id, line.baseQuantity);
    for (const [id, quantity] of ingredientsOf(line)) add(ingredients, id, quantity);
  }
  return { products, ingredients };
}

/**
 * How many base units of a product a line may hold, all in all, beside the other lines; Infinity
 * where nothing limits it. `own` is what the line holds now, since `use` counts it too.
 */
export function availableBaseUnits(
  product: StockedProduct,
  use: StockUse,
  own?: TakenGoods | null,
): number {
  if (isRecipeProduct(product)) return recipeMaxBaseUnits(product, use, own);
  if (product.trackStock === false) return Infinity;
  const ownQuantity = own?.product.id === product.id ? own.baseQuantity : 0;
  const others = (use.products.get(product.id) ?? 0) - ownQuantity;
  return roundTo(product.quantityInStock - others, 6);
}

/** The scarcest ingredient decides. Those that keep no stock never run out. */
function recipeMaxBaseUnits(
  product: StockedProduct,
  use: StockUse,
  own?: TakenGoods | null,
): number {
  const kept = product.recipeIngredients.filter(({ trackStock }) => trackStock !== false);
  if (kept.length === 0) return Infinity;
  const ownUse = new Map(own ? ingredientsOf(own) : []);
  const allowed = kept
    .filter(({ quantityPerBase }) => quantityPerBase > 0)
    .map(({ ingredientProductId: id, quantityPerBase, quantityInStock }) => {
      const others = (use.ingredients.get(id) ?? 0) - (ownUse.get(id) ?? 0);
      const left = Math.max(quantityInStock - others, 0);
      return Math.floor(roundTo((left * recipeYieldOf(product)) / quantityPerBase, 6));
    });
  return allowed.length > 0 ? Math.min(...allowed) : 0;
}

/** The stock that is left of sold goods, or of what they were made of. */
export function stockChangesAfter(sold: readonly TakenGoods[]): StockChange[] {
  const { products, ingredients } = stockUseOf(sold);
  return sold
    .flatMap(({ product }) => stockBehind(product))
    .filter(({ trackStock }) => trackStock !== false)
    .map(({ id, quantityInStock }) => {
      const used = (products.get(id) ?? 0) + (ingredients.get(id) ?? 0);
      const left = roundTo(quantityInStock - used, 6);
      return { id, quantityInStock: left, deleted: false, created: false };
    });
}

function stockBehind(
  product: StockedProduct,
): { id: number; quantityInStock: number; trackStock?: boolean }[] {
  if (!isRecipeProduct(product)) return [product];
  return product.recipeIngredients.map((each) => ({ ...each, id: each.ingredientProductId }));
}

/** Base units in a packaging: boxes only whole, everything smaller than the base unit as it comes. */
export function inPackaging(baseUnits: number, conversionFactor: number): number {
  const units = baseUnits / conversionFactor;
  return conversionFactor > 1 ? Math.floor(roundTo(units, 6)) : roundTo(units, 6);
}
