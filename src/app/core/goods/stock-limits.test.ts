/*
 * Checks how much of a product a line may hold beside the other lines, and how base units turn
 * into packagings. The lines are first summed by stockUseOf, and availableBaseUnits then sets that
 * sum against the stock of the product or of its ingredients.
 */
import {
  availableBaseUnits,
  inPackaging,
  type StockedProduct,
  stockUseOf,
  type TakenGoods,
} from './stock-limits';

function goods(id: number, fields: Partial<StockedProduct>): StockedProduct {
  // No trackStock here: left out, it counts as stock that is kept.
  const plain = { quantityInStock: 0, recipe: false, makeToStock: false, recipeYield: 1 };
  return { id, recipeIngredients: [], ...plain, ...fields };
}

/**
 * An empty ingredient stands for product 50, one per base unit, with 5 in stock.
 */
function recipe(
  ingredients: Partial<StockedProduct['recipeIngredients'][number]>[],
  fields: Partial<StockedProduct> = {},
): StockedProduct {
  const recipeIngredients = ingredients.map((each) => ({
    ingredientProductId: 50,
    quantityPerBase: 1,
    quantityInStock: 5,
    ...each,
  }));
  return goods(9, { recipe: true, recipeIngredients, ...fields });
}

const tea = goods(1, { quantityInStock: 10 });
const bread = recipe([{}], { recipeYield: 2 });
const line = (product: StockedProduct, baseQuantity: number): TakenGoods => ({
  product,
  baseQuantity,
});

// Four other breads use 4 × 1 / 2 = 2 of the 5 flour; the 3 left make 3 × 2 / 1 = 6. For the
// scarcest ingredient, 5 / 2 = 2.5 is cut to 2. An ingredient that needs no quantity sets no
// limit, yet with nothing else to go by the answer is 0, not Infinity.
it.each<[string, StockedProduct, number, TakenGoods[], TakenGoods?]>([
  ['the stock', tea, 10, []],
  ['what the other lines leave', tea, 6, [line(tea, 4)]],
  ['its own quantity too', tea, 6, [line(tea, 4), line(tea, 6)], line(tea, 6)],
  ['no dust of decimals', tea, 9.7, [line(tea, 0.1), line(tea, 0.2)]],
  ['a service without end', goods(2, { trackStock: false }), Infinity, [line(tea, 4)]],
  ['5 kg of flour, 1 kg for 2 breads', bread, 10, []],
  ['flour that other breads need', bread, 6, [line(bread, 4)]],
  ['the scarcest ingredient', recipe([{}, { ingredientProductId: 51, quantityPerBase: 2 }]), 2, []],
  ['an ingredient without stock keeping', recipe([{ trackStock: false }]), Infinity, []],
  ['tracked ingredients without quantities', recipe([{ quantityPerBase: 0 }]), 0, []],
  ['an ingredient below zero', recipe([{ quantityInStock: -3 }]), 0, []],
  ['a recipe made ahead by its own stock', { ...bread, makeToStock: true }, 0, []],
])('a line may hold %s', (_, product, expected, lines, own) => {
  expect(availableBaseUnits(product, stockUseOf(lines), own)).toBe(expected);
});

// In floating point 3.3 / 1.1 falls just short of 3, so it must be rounded before it is cut to
// whole boxes. Factors up to 1 are not cut: 2.5 stays 2.5.
it.each([
  ['boxes only whole', 30, 12, 2],
  ['the last box, of 1.1 kilos', 3.3, 1.1, 3],
  ['half pieces', 3, 0.5, 6],
  ['kilos as they are', 2.5, 1, 2.5],
  ['boxes of square metres, which are no exact numbers', 4.32, 1.44, 3],
])('%s', (_, baseUnits, factor, expected) => {
  expect(inPackaging(baseUnits, factor)).toBe(expected);
});
