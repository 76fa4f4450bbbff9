import type { ProductUpsertRequest } from '../../src/app/core/records/catalogue';

/** A product as the application would send it: goods counted in pieces, unless changed. */
export const aProduct = (change: Partial<ProductUpsertRequest> = {}): ProductUpsertRequest => ({
  name: 'شاي أسود',
  categoryId: 1,
  description: '',
  costPrice: 2,
  openingQuantity: 0,
  openingPackagingIndex: 0,
  baseUnit: 'piece',
  packagings: [{ name: 'piece', conversionFactor: 1, isDefault: true }],
  barcodeType: 'INTERNAL',
  weighed: false,
  pricingCurrency: null,
  canBeIngredient: false,
  makeToStock: false,
  trackStock: true,
  ...change,
});
