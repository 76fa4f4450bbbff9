import type { DateTime } from './values';

/** Goods made in the shop and put into stock. Quantities count base units. */
export interface ManufacturingOrder {
  id: number;
  productName: string;
  baseUnit: string;
  quantityProduced: number;
  /** What the ingredients of this batch cost for one unit, in the base currency. */
  unitCost: number | null;
  productionDate: DateTime | null;
  username: string | null;
}

export interface ManufacturingOrderRequest {
  productId: number;
  /** Above 0, at most 3 decimals. */
  quantityProduced: number;
}

export interface ManufacturableProduct {
  id: number;
  name: string;
  baseUnit: string;
  /** What one batch makes. */
  recipeYield: number | null;
  ingredients: ManufacturableIngredient[] | null;
}

export interface ManufacturableIngredient {
  ingredientName: string;
  /** For one batch. */
  quantity: number;
  ingredientStock: number;
  ingredientBaseUnit: string;
}
