import { roundTo } from '../../../../core/numbers/numbers';
import type { ProductLookupItem, RecipeIngredient } from '../../../../core/records/catalogue';
import { PIECE_UNIT } from '../../base-units';

/** One ingredient of a recipe, for a whole batch. */
export interface IngredientRow {
  /** Tells the rows apart while the dialog is open. */
  key: number;
  /** None: not saved yet. */
  id: number | null;
  ingredientProductId: number | null;
  /** In the ingredient's base unit; this is what is saved. */
  quantity: number | null;
  /** As typed, in `displayUnit`. */
  displayQty: number | null;
  /** None: the ingredient's base unit. */
  displayUnit: string | null;
}

/** What the recipe reads of a product that can go into it. */
export type Ingredient = Pick<
  ProductLookupItem,
  'id' | 'name' | 'recipe' | 'baseUnit' | 'quantityInStock' | 'costPrice' | 'pricingCurrency'
>;

export interface RecipeUnit {
  unit: string;
  /** Base units of the ingredient in one. */
  factor: number;
}

const RECIPE_SUB_UNITS: Readonly<Record<string, RecipeUnit>> = {
  kg: { unit: 'g', factor: 0.001 },
  liter: { unit: 'ml', factor: 0.001 },
  meter: { unit: 'cm', factor: 0.01 },
};

let rowCount = 0;

export function newIngredientRow(stored?: RecipeIngredient): IngredientRow {
  return {
    key: ++rowCount,
    id: stored?.id ?? null,
    ingredientProductId: stored?.ingredientProductId ?? null,
    quantity: stored?.quantity ?? null,
    displayQty: stored?.quantity ?? null,
    displayUnit: null,
  };
}

/** The units to measure an ingredient in, its base unit first. */
export function recipeUnitOptions(ingredient: Ingredient | undefined): RecipeUnit[] {
  const unit = ingredient?.baseUnit || PIECE_UNIT;
  const smaller = RECIPE_SUB_UNITS[unit.toLowerCase()];
  return smaller ? [{ unit, factor: 1 }, smaller] : [{ unit, factor: 1 }];
}

function unitFactor(ingredient: Ingredient | undefined, unit: string | null): number {
  return recipeUnitOptions(ingredient).find((option) => option.unit === unit)?.factor ?? 1;
}

const isPositive = (value: number | null): value is number => value !== null && value > 0;

export function typeQuantity(
  row: IngredientRow,
  displayQty: number | null,
  ingredient: Ingredient | undefined,
): IngredientRow {
  const quantity = isPositive(displayQty)
    ? roundTo(displayQty * unitFactor(ingredient, row.displayUnit), 3)
    : null;
  return { ...row, displayQty, quantity };
}

/** The same quantity in another unit. */
export function chooseUnit(
  row: IngredientRow,
  displayUnit: string,
  ingredient: Ingredient | undefined,
): IngredientRow {
  const displayQty = isPositive(row.quantity)
    ? roundTo(row.quantity / unitFactor(ingredient, displayUnit), 6)
    : row.displayQty;
  return { ...row, displayUnit, displayQty };
}

/** Another ingredient has other units; the quantity stays. */
export function chooseIngredient(row: IngredientRow, ingredientProductId: number): IngredientRow {
  const displayQty = isPositive(row.quantity) ? row.quantity : row.displayQty;
  return { ...row, ingredientProductId, displayUnit: null, displayQty };
}
