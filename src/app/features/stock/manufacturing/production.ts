/*
 * Works out what a number of batches makes and what it takes from stock, without keeping any
 * state. Both sides are rounded to three places, and figures that are unusable or not above zero
 * are replaced through `above0`.
 */
import { roundTo } from '../../../core/numbers/numbers';
import type { ManufacturableProduct } from '../../../core/records/manufacturing';

/** What the batches take of one ingredient, in its base unit. */
export interface ConsumptionLine {
  name: string;
  needed: number;
  stock: number;
  unit: string;
  short: boolean;
}

const above0 = (value: unknown, otherwise: number): number => {
  const number = Number(value);
  return Number.isFinite(number) && number > 0 ? number : otherwise;
};

/** What one batch makes. */
export const recipeYield = (product: ManufacturableProduct | null): number =>
  above0(product?.recipeYield, 1);

export const totalProduced = (product: ManufacturableProduct | null, batches: number): number =>
  roundTo(batches * recipeYield(product), 3);

/**
 * One line for each ingredient, also for those that need nothing.
 */
export function consumption(
  product: ManufacturableProduct | null,
  batches: number,
): ConsumptionLine[] {
  if (batches <= 0) return [];
  return (product?.ingredients ?? []).map((ingredient) => {
    // Rounded before the comparison, so that `short` agrees with the figure shown: 0.3333 × 3
    // becomes 1, which 0.9 does not cover.
    const needed = roundTo(above0(ingredient.quantity, 0) * batches, 3);
    const stock = Number(ingredient.ingredientStock) || 0;
    return {
      name: ingredient.ingredientName || '—',
      needed,
      stock,
      unit: ingredient.ingredientBaseUnit || '',
      short: stock < needed,
    };
  });
}
