import type {
  BarcodeType,
  PriceList,
  RecipeIngredient,
} from '../../../src/app/core/records/catalogue';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import { generalSale } from '../../general-sale.ts';
import { convertPrice, exact, isNothing, sharedRate, sum } from '../../money.ts';
import { notFound } from '../../refusals.ts';
import type { Shop } from '../../shop.ts';
import { byId, newId, type StoreData } from '../../state.ts';
import { emptyShelf, ownStock, productOf, type Shelf } from '../../stock-levels.ts';

export interface CatalogueData {
  products: StoredProduct[];
  categories: StoredCategory[];
  priceLists: PriceList[];
  prices: StoredPrice[];
}

export interface StoredProduct {
  id: number;
  name: string;
  description: string | null;
  categoryId: number;
  system: boolean;
  /** Gone from every list; past documents still name it. */
  archived: boolean;
  createdAt: string;
  /**
   * The count of changes at its creation, at its latest edit or new price and at the latest change of any
   * kind, for the tills' feed.
   */
  createdChange: number;
  editedChange?: number;
  stockChange: number;
  shelf: Shelf;
  baseUnit: string;
  /** Base unit first. */
  packagings: StoredPackaging[];
  /** Average cost of one base unit, in `pricingCurrency`. */
  costPrice: number;
  /** As somebody typed it while nothing was there, in `pricingCurrency`. */
  typedCost?: number;
  /** What had left before this stock movement was charged anew, since a purchase was corrected. */
  costsSince?: number;
  /** The same for the goods on the shelf since they are no longer counted: later deliveries change `costPrice`. */
  costOnShelf?: { cost: number; currency: CurrencyCode | null };
  /** More was sold while nobody counted than had been entered by then: what comes to light later explains it. */
  unexplained?: { quantity: number; date: string };
  pricingCurrency: CurrencyCode | null;
  barcode: string | null;
  barcodeType: BarcodeType;
  weighed: boolean;
  trackStock: boolean;
  /** With any, the product is a recipe. */
  ingredients: RecipeIngredient[];
  recipeYield: number;
  makeToStock: boolean;
  canBeIngredient: boolean;
}

export interface StoredPackaging {
  id: number;
  name: string;
  conversionFactor: number;
  barcode: string | null;
  isDefault: boolean;
}

export interface StoredCategory {
  id: number;
  name: string;
  description: string | null;
  system: boolean;
  archived: boolean;
  createdAt: string;
}

export interface StoredPrice {
  id: number;
  priceListId: number;
  packagingId: number;
  price: number;
  /** Null is the base currency. */
  currency: CurrencyCode | null;
}

export const noCatalogue = (): CatalogueData => ({
  products: [],
  categories: [],
  priceLists: [],
  prices: [],
});

/** What every shop has: the default price list, and the product that free-priced lines are sold on. */
export function beginCatalogue(shop: Shop): void {
  const { data, now: createdAt } = shop;
  const category = (name: string): StoredCategory => {
    const id = newId(data, 'category');
    return { id, name, description: null, system: true, archived: false, createdAt };
  };
  data.categories = [category('Uncategorized'), category('System / نظام')];
  data.priceLists = [
    {
      id: newId(data, 'priceList'),
      nameEn: 'Retail',
      nameAr: 'مفرق',
      description: null,
      isDefault: true,
      system: true,
    },
  ];
  const packagingId = newId(data, 'packaging');
  data.prices = [
    {
      id: newId(data, 'price'),
      priceListId: data.priceLists[0]!.id,
      packagingId,
      price: 0,
      currency: null,
    },
  ];
  data.products = [
    {
      id: newId(data, 'product'),
      name: generalSale,
      description: null,
      categoryId: data.categories[1]!.id,
      system: true,
      archived: false,
      createdAt,
      createdChange: 0,
      stockChange: 0,
      shelf: emptyShelf(),
      baseUnit: 'piece',
      packagings: [
        { id: packagingId, name: 'piece', conversionFactor: 1, barcode: null, isDefault: true },
      ],
      costPrice: 0,
      pricingCurrency: null,
      barcode: null,
      barcodeType: 'INTERNAL',
      weighed: false,
      trackStock: false,
      ingredients: [],
      recipeYield: 1,
      makeToStock: false,
      canBeIngredient: false,
    },
  ];
}

export function findProduct(data: StoreData, productId: number): StoredProduct {
  const product = byId(data.products, productId);
  if (!product || product.archived) throw notFound('Product');
  return product;
}

export const activeProducts = (data: StoreData): StoredProduct[] =>
  data.products.filter((product) => !product.archived);

export const isRecipe = (product: StoredProduct): boolean => product.ingredients.length > 0;

/** Made at the moment of sale out of its ingredients: it has no stock of its own. */
export const isMadeAtSale = (product: StoredProduct): boolean =>
  isRecipe(product) && !product.makeToStock;

export const keepsStock = (product: StoredProduct): boolean =>
  product.trackStock && !isMadeAtSale(product);

export interface Ingredient {
  ingredient: StoredProduct;
  /** For one batch. */
  quantity: number;
}

/** What a recipe is truly made of: others in it that are made at the moment of sale give way to their own ingredients. */
export function ingredientsOf(data: StoreData, product: StoredProduct, batches = 1): Ingredient[] {
  const all = product.ingredients.flatMap(({ ingredientProductId, quantity }) => {
    const ingredient = productOf(data, ingredientProductId);
    const needed = quantity * batches;
    return isMadeAtSale(ingredient)
      ? ingredientsOf(data, ingredient, needed / ingredient.recipeYield)
      : [{ ingredient, quantity: needed }];
  });
  return [...Map.groupBy(all, ({ ingredient }) => ingredient.id).values()].map((same) => ({
    ingredient: same[0]!.ingredient,
    quantity: exact(sum(same, (each) => each.quantity)),
  }));
}

/** The goods are counted, and there are some. */
export const hasStock = (product: StoredProduct): boolean =>
  keepsStock(product) && product.shelf.quantity > 0;

export const defaultPriceList = (data: StoreData): PriceList =>
  data.priceLists.find((each) => each.isDefault)!;

export const findPrice = (
  data: StoreData,
  priceListId: number,
  packagingId: number,
): StoredPrice | undefined =>
  data.prices.find((each) => each.priceListId === priceListId && each.packagingId === packagingId);

/** What one base unit sells for at present, in base; 0 without a price. */
export function sellingPrice(
  data: StoreData,
  { packagings }: StoredProduct,
  priceOf = (packagingId: number) => findPrice(data, defaultPriceList(data).id, packagingId),
): number {
  for (const { id, conversionFactor } of packagings) {
    const { price, currency } = priceOf(id) ?? { price: 0, currency: null };
    // Goods that are only sold in boxes are worth their share of one.
    if (price > 0) return (convertPrice(data, price, currency, null) ?? 0) / conversionFactor;
  }
  return 0;
}

/** Base value of the average cost that is kept with the product. `sentRate` is the device's own. */
export function averageCostBase(
  data: StoreData,
  product: StoredProduct,
  sentRate?: number | null,
): number | null {
  const rate = sharedRate(data).rate ?? sentRate ?? null;
  return convertPrice(data, product.costPrice, product.pricingCurrency, null, rate);
}

/**
 * What one base unit costs at present, in the base currency; null while that needs an exchange rate
 * that neither the store nor the request knows.
 */
export function unitCostBase(
  data: StoreData,
  product: StoredProduct,
  sentRate?: number | null,
): number | null {
  if (!isCostedByRecipe(product)) return averageCostBase(data, product, sentRate);
  let batch = 0;
  for (const { ingredientProductId, quantity } of product.ingredients) {
    const ingredient = productOf(data, ingredientProductId);
    const cost = unitCostBase(data, ingredient, sentRate);
    if (cost === null) return null;
    batch += quantity * cost;
  }
  return exact(batch / product.recipeYield);
}

/** What goods are worth in the currency that their product is priced in; `value` is in base. */
export function pricedValue(
  data: StoreData,
  product: StoredProduct,
  quantity: number,
  value: number,
): number {
  if (!product.pricingCurrency) return value;
  const costBase = averageCostBase(data, product);
  // Converted there and back, the present cost would come out a little different.
  const isPresentCost = costBase === null || isNothing(quantity * costBase - value);
  const asNow = quantity * product.costPrice;
  return isPresentCost ? asNow : convertPrice(data, value, null, product.pricingCurrency)!;
}

/**
 * Blends goods into the average cost of what is there; `priced` is what all of them cost, in the pricing
 * currency. Both figures below 0 take some out again.
 */
export function blendIn(
  product: StoredProduct,
  quantity: number,
  priced: number,
  onHand = ownStock(product),
): void {
  // Where nothing is counted there is nothing to blend with.
  if (!keepsStock(product) || exact(onHand + quantity) <= 0) return;
  const before = Math.max(onHand, 0);
  const cost = exact((before * product.costPrice + priced) / (before + quantity));
  if (cost >= 0) product.costPrice = cost;
}

/** Goods made ahead keep the cost they were made at, as long as there are any. */
const isCostedByRecipe = (product: StoredProduct): boolean =>
  isMadeAtSale(product) || (isRecipe(product) && product.shelf.quantity <= 0);
