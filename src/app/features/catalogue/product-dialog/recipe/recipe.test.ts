/*
 * Checks the conversion between typed and saved quantities, and the cost of a recipe made of a
 * single ingredient.
 */
import { chooseUnit, type Ingredient, newIngredientRow, typeQuantity } from './ingredient-rows';
import { recipeCost } from './recipe-cost';

const flour: Ingredient = {
  id: 7,
  name: 'Flour',
  recipe: false,
  baseUnit: 'kg',
  quantityInStock: 75,
  costPrice: 1.2,
  pricingCurrency: null,
};

it('measures in a smaller unit and saves in the base unit', () => {
  // The unit comes first, so that 250 is read as grams: 250 × 0.001 = 0.25 kg.
  let row = chooseUnit(newIngredientRow(), 'g', flour);
  row = typeQuantity(row, 250, flour);
  expect(row).toMatchObject({ quantity: 0.25, displayQty: 250 });
  expect(chooseUnit(row, 'kg', flour)).toMatchObject({ quantity: 0.25, displayQty: 0.25 });
});

// After the changes to the flour come quantity, yield, base currency, recipe currency and expected
// cost. At a rate of 400, 600 pounds make 1.5 dollars and 1.2 dollars make 480 pounds.
it.each([
  ['one of a hundred', {}, 10, 100, 'USD', 'USD', 0.12],
  ['an ingredient in pounds', { costPrice: 600, pricingCurrency: 'SYP' }, 1, 1, 'USD', 'USD', 1.5],
  ['a recipe in pounds', {}, 1, 1, 'USD', 'SYP', 480],
  ['books in pounds', { costPrice: 600 }, 1, 1, 'SYP', 'USD', 1.5],
  ['no yield yet', {}, 2, null, 'USD', 'USD', 2.4],
] as const)('costs %s', (_, change, quantity, recipeYield, baseCurrency, currency, cost) => {
  const rows = [newIngredientRow({ id: 1, ingredientProductId: 7, quantity })];
  const catalog = new Map([[7, { ...flour, ...change }]]);
  expect(recipeCost(rows, recipeYield, catalog, currency, { baseCurrency, rate: 400 })).toBe(cost);
});
