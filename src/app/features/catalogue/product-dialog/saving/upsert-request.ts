/*
 * Turns the product form into the request that creates or updates a product. What the form cannot
 * tell comes in as context. The recipe has two sources: the form in recipe mode, otherwise the
 * stored product through `recipeOf`.
 */
import type { Product, ProductUpsertRequest } from '../../../../core/records/catalogue';
import { PIECE_UNIT } from '../../base-units';
import { factorOf, openingTotal, type ProductForm } from '../product-form';

/** What the form itself does not say. */
export interface UpsertContext {
  isRecipeMode: boolean;
  /** Of one base unit, whoever worked it out. */
  costPrice: number;
  /**
   * Where false, the opening quantity is sent as 0 and its expiry date is left out.
   */
  showOpeningQty: boolean;
  /** A stored product whose recipe the dialog does not show: it keeps the recipe it has. */
  hiddenRecipe: Product | null;
}

/**
 * Category, ingredient products and quantities must be filled in before the call, because `!`
 * checks nothing at run time. Empty barcodes become undefined and so drop out of the JSON.
 */
export function buildUpsertRequest(
  form: ProductForm,
  { isRecipeMode, costPrice, showOpeningQty, hiddenRecipe }: UpsertContext,
): ProductUpsertRequest {
  // Counted in base units, which is why the packaging index below stays 0: two boxes of 12 are
  // sent as 24 of the first packaging.
  const openingQuantity = showOpeningQty ? openingTotal(form) : 0;
  return {
    name: form.name.trim(),
    categoryId: form.categoryId!,
    description: form.description,
    costPrice,
    openingQuantity,
    openingPackagingIndex: 0,
    openingStockExpiryDate: (openingQuantity > 0 && form.openingStockExpiryDate) || undefined,
    baseUnit: form.baseUnit || PIECE_UNIT,
    packagings: form.packagings.map((row) => ({
      id: row.id ?? undefined,
      name: row.name,
      conversionFactor: factorOf(row),
      barcode: row.barcode || undefined,
      isDefault: row.isDefault,
    })),
    barcode: form.barcode || undefined,
    barcodeType: form.barcodeType,
    weighed: form.weighed,
    pricingCurrency: form.pricingCurrency,
    canBeIngredient: form.canBeIngredient,
    trackStock: form.trackStock,
    ...(isRecipeMode
      ? {
          makeToStock: form.makeToStock,
          recipeYield: form.recipeYield || 1,
          ingredients: form.ingredients.map(({ id, ingredientProductId, quantity }) => ({
            id: id ?? undefined,
            ingredientProductId: ingredientProductId!,
            quantity: quantity!,
          })),
        }
      : recipeOf(hiddenRecipe)),
  };
}

function recipeOf(product: Product | null): Partial<ProductUpsertRequest> {
  // Without ingredients there is no recipe to make to stock, so the flag is sent as false whatever
  // was stored.
  if (!product?.ingredients.length) return { makeToStock: false };
  const { makeToStock, recipeYield, ingredients } = product;
  return { makeToStock, recipeYield, ingredients };
}
