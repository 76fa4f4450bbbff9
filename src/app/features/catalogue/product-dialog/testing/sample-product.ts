/*
 * Supplies tests with a packaging, a stored product, two price lists and a way to type into a row.
 * The makers build a new object on each call and lay the given changes over the defaults, so a
 * test names just what matters to it.
 */
import type { PriceList, Product, ProductPackaging } from '../../../../core/records/catalogue';
import { changeRow } from '../form-changes';
import type { PackagingRow, ProductForm } from '../product-form';

/**
 * `isDefault` is true unless changed, also for a second packaging; a test that depends on the
 * difference has to set it.
 */
export const packaging = (change: Partial<ProductPackaging> = {}): ProductPackaging => ({
  id: 11,
  name: 'piece',
  conversionFactor: 1,
  barcode: null,
  isDefault: true,
  retailPrice: null,
  priceCurrency: null,
  ...change,
});

/** A stored product: one piece of tea, priced in dollars. */
export const sampleProduct = (change: Partial<Product> = {}): Product => ({
  id: 1,
  name: 'Tea',
  description: null,
  category: { id: 3, name: 'Drinks' },
  system: false,
  baseUnit: 'piece',
  packagings: [packaging({ retailPrice: 3, priceCurrency: 'USD' })],
  costPrice: 2,
  pricingCurrency: null,
  barcode: '6210001',
  barcodeType: 'MANUFACTURER',
  weighed: false,
  trackStock: true,
  quantityInStock: 0,
  activeBatchCount: 0,
  nearestExpiryDate: null,
  recipe: false,
  ingredients: [],
  recipeYield: 1,
  makeToStock: false,
  canBeIngredient: false,
  recipeAvailableQuantity: null,
  openingStockCorrectable: false,
  createdAt: '2027-01-01T10:00:00',
  ...change,
});

/**
 * The default list is also the system one, and the Arabic name repeats the English.
 */
const list = (id: number, nameEn: string, isDefault: boolean): PriceList => ({
  id,
  nameEn,
  nameAr: nameEn,
  description: null,
  isDefault,
  system: isDefault,
});

/**
 * Tests expect these ids in written prices: one for `wholesale` goes to list 2.
 */
export const retail = list(1, 'Retail', true);
export const wholesale = list(2, 'Wholesale', false);

/** Types into the row of a packaging. */
export const typeInRow = (
  form: ProductForm,
  { key }: { key: number },
  typed: Partial<PackagingRow>,
): ProductForm => changeRow(form, key, (row) => ({ ...row, ...typed }));
