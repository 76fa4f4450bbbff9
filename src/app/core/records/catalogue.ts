import type { Revised } from './server';
import type { CurrencyCode, DateTime, Day } from './values';

/** A product in full. Stock and factors count base units; cost and prices are in the product's pricing currency. */
export interface Product extends Revised {
  id: number;
  name: string;
  description: string | null;
  category: { id: number; name: string } | null;
  /** Built in: the one product that carries free-priced lines. Nobody edits or deletes it, and lists to pick from leave it out. */
  system: boolean;
  /** As stored, in either language: "piece", "قطعة", "kg", "م²"… */
  baseUnit: string;
  /** Base unit first; readers of an empty list take one level named like `baseUnit`, factor 1. */
  packagings: ProductPackaging[];
  /** Of one base unit, in `pricingCurrency`; a recipe's is worked out from its ingredients. */
  costPrice: number;
  /** None: the base currency. */
  pricingCurrency: CurrencyCode | null;
  barcode: string | null;
  barcodeType: BarcodeType;
  /** Sold by weight; `barcode` is then the scale's code. */
  weighed: boolean;
  /** Missing reads as true. */
  trackStock?: boolean;
  quantityInStock: number;
  /** Batches with stock left, and the date of the first to expire. */
  activeBatchCount: number;
  nearestExpiryDate: Day | null;
  recipe: boolean;
  ingredients: RecipeIngredient[];
  /** Base units that one batch of the recipe makes. */
  recipeYield: number;
  /** A recipe produced ahead into its own stock, not made at the moment of sale. */
  makeToStock: boolean;
  canBeIngredient?: boolean;
  /** Read where `canBeIngredient` is missing. */
  rawMaterial?: boolean;
  /** Recipe made at sale: what the ingredients on hand allow; null when none of them keeps stock. */
  recipeAvailableQuantity: number | null;
  /** The opening stock can still be rewritten in place: nothing else has moved the stock. */
  openingStockCorrectable: boolean;
  createdAt: DateTime;
}

/** "INTERNAL" codes are made by the store server, "MANUFACTURER" codes stand on the goods. */
export type BarcodeType = 'INTERNAL' | 'MANUFACTURER';

/** One level in which a product is bought and sold: the piece, the box of 12. */
export interface ProductPackaging {
  id: number;
  name: string;
  /** Base units in one. */
  conversionFactor: number;
  barcode: string | null;
  isDefault: boolean;
  /** From the default price list, in `priceCurrency`; null when it has none. */
  retailPrice: number | null;
  priceCurrency: CurrencyCode | null;
}

export interface RecipeIngredient {
  id: number;
  ingredientProductId: number;
  /** In the ingredient's base unit, for one batch of `recipeYield`. */
  quantity: number;
}

/** A product as the selling and back-office screens keep it in memory to search. */
export interface ProductLookupItem extends Pick<
  Product,
  | 'id'
  | 'name'
  | 'barcode'
  | 'baseUnit'
  | 'costPrice'
  | 'pricingCurrency'
  | 'quantityInStock'
  | 'trackStock'
  | 'weighed'
  | 'recipe'
  | 'recipeYield'
  | 'makeToStock'
  | 'system'
  | 'packagings'
> {
  categoryName: string | null;
  /** What suppliers left on commission of the quantity in stock, if anything. */
  consigned?: number;
  recipeIngredients: ProductLookupIngredient[];
}

export interface ProductLookupIngredient {
  ingredientProductId: number;
  /** For one batch of `recipeYield`, despite the name. */
  quantityPerBase: number;
  /** The ingredient's own stock. */
  quantityInStock: number;
  trackStock?: boolean;
}

/** What moved in the stock since the caller's last question. */
export interface StockChangeFeed {
  /** Cursor for the next question, no clock to reckon with. */
  serverTime: number;
  changes: StockChange[];
}

export interface StockChange {
  /** The product's id. */
  id: number;
  deleted: boolean;
  created: boolean;
  /** It was changed or got a new price. Other servers don't tell. */
  edited?: boolean;
  quantityInStock: number;
  /** Missing reads as true. */
  trackStock?: boolean;
}

export type ProductStockFilter = 'all' | 'inStock' | 'lowStock' | 'outOfStock';
export type ProductRecipeFilter = 'all' | 'recipe' | 'nonRecipe';
export type ProductKind = 'service' | 'goods';
export type ProductSortBy = 'id' | 'name' | 'price' | 'stock' | 'category';

export interface ProductUpsertRequest {
  name: string;
  categoryId: number;
  description?: string | null;
  /** Of one base unit, in `pricingCurrency`. */
  costPrice: number;
  /** The three opening fields count on creating only; an edit leaves the stock as it is. */
  openingQuantity: number;
  /** Index in `packagings` of the unit that `openingQuantity` counts. */
  openingPackagingIndex?: number | null;
  openingStockExpiryDate?: Day | null;
  baseUnit: string;
  /** Base unit first, exactly one default. Those with an `id` are kept; absent ones go, with their prices. */
  packagings: ProductPackagingRequest[];
  barcode?: string | null;
  barcodeType?: BarcodeType | null;
  weighed?: boolean | null;
  canBeIngredient?: boolean | null;
  makeToStock?: boolean | null;
  trackStock?: boolean | null;
  pricingCurrency?: CurrencyCode | null;
  recipeYield?: number | null;
  /** Makes the product a recipe. */
  ingredients?: RecipeIngredientRequest[] | null;
}

export interface ProductPackagingRequest {
  id?: number | null;
  name: string;
  conversionFactor: number;
  barcode?: string | null;
  isDefault: boolean;
}

export interface RecipeIngredientRequest {
  id?: number | null;
  ingredientProductId: number;
  quantity: number;
}

/** Asks for an unused barcode. */
export interface SkuRequest {
  categoryId: number;
  brandHint?: string | null;
  /** Codes typed in the open form that the server does not know yet. */
  alreadyUsed?: string[] | null;
}

export interface SkuReply {
  sku: string;
}

/** A new selling price on the default list, in that packaging's `priceCurrency`. */
export interface SellingPriceRequest {
  packagingId: number;
  price: number;
}

/** Exactly one of `categoryId` and `productIds` says which products. */
export interface BulkPriceUpdateRequest {
  categoryId?: number | null;
  productIds?: number[] | null;
  basis: 'COST' | 'CURRENT_PRICE';
  /** "SET_TO" sets the price of one base unit. */
  mode: 'PERCENTAGE' | 'FIXED' | 'SET_TO';
  isPercentage: boolean;
  amount?: number | null;
  /** Amounts by currency: "BASE" for products priced in the base currency, else the currency's code. */
  adjustments?: Partial<Record<'BASE' | CurrencyCode, number>> | null;
}

export interface BulkPricePreview {
  productsAffected: number;
  priceRowsToUpdate: number;
  unchanged: number;
  /** Every changed row. */
  rows: BulkPriceRow[];
  skipped: BulkPriceSkip[];
}

export interface BulkPriceRow {
  productName: string;
  packagingName: string | null;
  currency: CurrencyCode | null;
  /** Null: its first price. */
  oldPrice: number | null;
  newPrice: number;
  costUsed: number | null;
}

export interface BulkPriceSkip {
  productName: string;
  skipReason: BulkPriceSkipReason;
  currency: CurrencyCode | null;
}

export type BulkPriceSkipReason =
  | 'SYSTEM_PRODUCT'
  | 'NO_ADJUSTMENT_SUPPLIED'
  | 'COST_IS_ZERO'
  | 'CURRENCY_MISMATCH'
  | 'PRICE_CURRENCY_CONFLICT'
  | 'NO_PRICE_CONFIGURED'
  | 'WOULD_BE_NON_POSITIVE';

export interface BulkPriceUpdateResult {
  productsAffected: number;
  priceRowsUpdated: number;
}

export interface ProductImportResult {
  created: number;
  skipped: number;
  recipesLinked: number;
  errors: number;
  errorMessages: string[];
}

export interface Category extends Revised {
  id: number;
  name: string;
  description: string | null;
  /** Built in: neither edited nor deleted. */
  system: boolean;
  productCount: number;
  quantityByUnit: { quantity: number; baseUnit: string }[];
  createdAt: DateTime;
}

export interface CategoryRequest {
  name: string;
  description?: string | null;
}

export interface PriceList extends Revised {
  id: number;
  nameEn: string;
  nameAr: string;
  description: string | null;
  /** The list whose prices are the products' `retailPrice`. */
  isDefault: boolean;
  system: boolean;
}

export interface PriceListRequest {
  nameEn: string;
  nameAr: string;
  description?: string | null;
  isDefault: boolean;
}

/** The price of one packaging on one list. */
export interface PackagingPrice {
  priceListId: number;
  priceListName: string;
  priceListNameAr: string;
  packagingId: number;
  productId: number;
  productName: string;
  packagingName: string;
  /** In `currency`; none is the base currency. */
  price: number;
  currency: CurrencyCode | null;
}

export interface PackagingPriceRequest {
  packagingId: number;
  price: number;
  /** Left out, the price keeps its currency; a first one takes the product's. */
  currency?: CurrencyCode | null;
  /** What the screen showed before, null for no price; another one is not overwritten. */
  shown?: { price: number | null; currency?: CurrencyCode | null } | null;
}
