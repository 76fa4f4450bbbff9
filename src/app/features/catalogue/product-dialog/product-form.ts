import { convert } from '../../../core/money/conversion';
import { roundTo } from '../../../core/numbers/numbers';
import type {
  BarcodeType,
  PriceList,
  Product,
  ProductPackaging,
} from '../../../core/records/catalogue';
import type { CurrencyCode, Day } from '../../../core/records/values';
import { PIECE_UNIT } from '../base-units';
import { type IngredientRow, newIngredientRow } from './recipe/ingredient-rows';

/** A product as it stands in the dialog. Cost and prices are in its pricing currency. */
export interface ProductForm {
  name: string;
  categoryId: number | null;
  description: string;
  /** Of one base unit. A recipe's is worked out and does not stand here. */
  costPrice: number | null;
  openingStockExpiryDate: Day | '';
  baseUnit: string;
  /** The base unit first; its row follows `baseUnit` and `barcode`. */
  packagings: readonly PackagingRow[];
  /** Of the base unit; for weighed goods the scale's code. */
  barcode: string;
  barcodeType: BarcodeType;
  weighed: boolean;
  /** None: the base currency. */
  pricingCurrency: CurrencyCode | null;
  productType: 'STANDARD' | 'RECIPE';
  canBeIngredient: boolean;
  makeToStock: boolean;
  /** Base units that one batch of the ingredients makes. */
  recipeYield: number | null;
  /** Kept while the product is a standard one, so that changing one's mind costs nothing. */
  ingredients: readonly IngredientRow[];
  trackStock: boolean;
}

/** One way in which the product is sold. */
export interface PackagingRow {
  /** Tells the rows apart while the dialog is open. */
  key: number;
  /** None: not saved yet. */
  id: number | null;
  name: string;
  /** Base units in one. */
  conversionFactor: number | null;
  barcode: string;
  isDefault: boolean;
  /** On the default price list. */
  retailPrice: PriceEntry;
  /** On the other lists, by their ids. */
  extraListPrices: Readonly<Record<number, PriceEntry>>;
  /** How many of them there are to begin with. */
  openingQuantity: number | null;
  /** What one of them cost, as typed; a box of 3 for 10 is to stay at 10. */
  packagingCostTyped: number | null;
  /** The price last worked out from the price of a square metre. */
  areaAutoPrice: number | null;
}

export interface PriceEntry {
  amount: number | null;
  /** As the server has it. */
  stored: StoredPrice | null;
  /** Stored in another currency than the product's: shown converted, and left alone until it is changed. */
  isConverted: boolean;
}

export interface StoredPrice {
  price: number;
  currency: CurrencyCode;
}

export const NO_PRICE: PriceEntry = { amount: null, stored: null, isConverted: false };

let rowCount = 0;

export function packagingRow(row: Partial<PackagingRow> = {}): PackagingRow {
  return {
    key: ++rowCount,
    id: null,
    name: '',
    conversionFactor: 1,
    barcode: '',
    isDefault: false,
    retailPrice: NO_PRICE,
    extraListPrices: {},
    openingQuantity: null,
    packagingCostTyped: null,
    areaAutoPrice: null,
    ...row,
  };
}

/** A new product, with what is already known of it. */
export function newProductForm(known: Partial<ProductForm> = {}): ProductForm {
  const { baseUnit = PIECE_UNIT, barcode = '' } = known;
  return {
    name: '',
    categoryId: null,
    description: '',
    costPrice: null,
    openingStockExpiryDate: '',
    baseUnit,
    packagings: [packagingRow({ name: baseUnit, barcode, isDefault: true, openingQuantity: 0 })],
    barcode,
    barcodeType: 'INTERNAL',
    weighed: false,
    pricingCurrency: null,
    productType: 'STANDARD',
    canBeIngredient: false,
    makeToStock: false,
    recipeYield: 1,
    ingredients: [],
    trackStock: true,
    ...known,
  };
}

/** The money that prices are read in. */
export interface ShopMoney {
  baseCurrency: CurrencyCode;
  /** Pounds per dollar. */
  rate: number;
}

/** A stored product, ready to be edited. */
export function formOfProduct(product: Product, money: ShopMoney): ProductForm {
  const pricingCurrency =
    product.pricingCurrency === money.baseCurrency ? null : product.pricingCurrency;
  const currency = pricingCurrency ?? money.baseCurrency;
  const [base, ...others] = baseFirst(product.packagings);
  const row = (packaging: ProductPackaging) =>
    packagingRow({
      id: packaging.id,
      name: packaging.name,
      conversionFactor: packaging.conversionFactor,
      barcode: packaging.barcode ?? '',
      isDefault: packaging.isDefault,
      retailPrice:
        packaging.retailPrice === null
          ? NO_PRICE
          : storedPrice(
              {
                price: packaging.retailPrice,
                currency: packaging.priceCurrency ?? money.baseCurrency,
              },
              currency,
              money.rate,
            ),
    });
  const baseUnit = product.baseUnit || PIECE_UNIT;
  const barcode = product.barcode || base?.barcode || '';
  const isCorrectable = product.openingStockCorrectable;
  return {
    name: product.name,
    categoryId: product.category?.id ?? null,
    description: product.description ?? '',
    costPrice: product.costPrice,
    openingStockExpiryDate: (isCorrectable && product.nearestExpiryDate) || '',
    baseUnit,
    packagings: [
      {
        ...(base ? row(base) : packagingRow()),
        name: baseUnit,
        conversionFactor: 1,
        barcode: base?.barcode || barcode,
        isDefault: true,
        openingQuantity: isCorrectable ? product.quantityInStock : 0,
      },
      ...others.map(row),
    ],
    barcode,
    barcodeType: product.barcodeType,
    weighed: product.weighed,
    pricingCurrency,
    productType: product.recipe || product.ingredients.length ? 'RECIPE' : 'STANDARD',
    canBeIngredient: product.canBeIngredient ?? product.rawMaterial ?? false,
    makeToStock: product.makeToStock,
    recipeYield: product.recipeYield > 0 ? product.recipeYield : 1,
    ingredients: product.ingredients.map(newIngredientRow),
    // Nothing is counted of what is made at the sale; as a standard product it would be.
    trackStock: (product.recipe && !product.makeToStock) || product.trackStock !== false,
  };
}

/** Older records may begin with a box; the base unit is the first that holds exactly one. */
function baseFirst(packagings: ProductPackaging[]): ProductPackaging[] {
  const base = packagings.find(({ conversionFactor }) => conversionFactor === 1) ?? packagings[0];
  return base ? [base, ...packagings.filter((each) => each !== base)] : [];
}

export function storedPrice(stored: StoredPrice, currency: CurrencyCode, rate: number): PriceEntry {
  const amount = roundTo(convert(stored.price, stored.currency, currency, rate), 6);
  const isConverted = stored.currency !== currency;
  return { amount: isConverted ? amount : stored.price, stored, isConverted };
}

/** Without a factor yet, a packaging counts as one base unit. */
export const factorOf = (row: PackagingRow): number => row.conversionFactor || 1;

/** The opening stock in base units. */
export function openingTotal(form: ProductForm): number {
  const [base, ...others] = form.packagings;
  if (others.every((row) => row.openingQuantity === null)) return base.openingQuantity ?? 0;
  const total = form.packagings.reduce(
    (sum, row) => sum + (row.openingQuantity ?? 0) * factorOf(row),
    0,
  );
  return roundTo(total, 3);
}

export const priceOn = (row: PackagingRow, list: PriceList): PriceEntry =>
  list.isDefault ? row.retailPrice : (row.extraListPrices[list.id] ?? NO_PRICE);

export function withPriceOn(row: PackagingRow, list: PriceList, entry: PriceEntry): PackagingRow {
  if (list.isDefault) return { ...row, retailPrice: entry };
  return { ...row, extraListPrices: { ...row.extraListPrices, [list.id]: entry } };
}
