/*
 * Adds up what the ingredients of one batch cost, each converted into `currency`, then divides by
 * the yield. This function rounds only once, after the division: 10 × 1.2 / 100 gives 0.12.
 */
import { convert } from '../../../../core/money/conversion';
import { roundTo } from '../../../../core/numbers/numbers';
import type { CurrencyCode } from '../../../../core/records/values';
import type { ShopMoney } from '../product-form';
import type { Ingredient, IngredientRow } from './ingredient-rows';

/** What one base unit of a recipe costs at its ingredients' present cost, in `currency`. */
export function recipeCost(
  rows: readonly IngredientRow[],
  recipeYield: number | null,
  catalog: ReadonlyMap<number, Ingredient>,
  currency: CurrencyCode,
  { baseCurrency, rate }: ShopMoney,
): number {
  const batch = rows.reduce((sum, { ingredientProductId, quantity }) => {
    const ingredient = catalog.get(ingredientProductId ?? 0);
    // A half-filled row, or one whose ingredient is not in the catalogue, adds nothing.
    if (!ingredient || !quantity || quantity < 0) return sum;
    const priced = ingredient.pricingCurrency ?? baseCurrency;
    return sum + quantity * convert(ingredient.costPrice, priced, currency, rate);
  }, 0);
  // A missing or zero yield counts as one, so nothing is divided by zero.
  const perBatch = recipeYield || 1;
  return roundTo(perBatch > 0 ? batch / perBatch : batch, 2);
}
