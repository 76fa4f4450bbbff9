/*
 * Checks how a list of stock changes is merged into the products in memory: new figures, removed
 * products and the call for a reload. The tests share one product list, which works because the
 * merge builds new records instead of altering the old ones.
 */
import type { ProductLookupItem, StockChange } from '../records/catalogue';
import { applyStockChanges } from './stock-sync';

const tea = { id: 1, quantityInStock: 5, trackStock: true } as ProductLookupItem;
/**
 * Ingredient 9 is not among the products, so a change to it can only show inside this recipe.
 */
const juice = {
  id: 2,
  quantityInStock: 0,
  recipeIngredients: [
    { ingredientProductId: 9, quantityPerBase: 3, quantityInStock: 30, trackStock: true },
  ],
} as ProductLookupItem;
const products = [tea, juice];

/**
 * The stock of 0 is a real figure: a row meant to leave tea's quantity alone must repeat its 5.
 */
function row(id: number, fields: Partial<StockChange>): StockChange {
  return { id, deleted: false, created: false, quantityInStock: 0, ...fields };
}

it('brings new stock to products, and to recipes whose ingredient the till does not list', () => {
  const changes = [row(1, { quantityInStock: 7 }), row(9, { quantityInStock: 6 })];
  const synced = applyStockChanges(products, changes);
  expect(synced).toMatchObject({ changed: true, needsReload: false, removedIds: [] });
  expect(synced.products[0].quantityInStock).toBe(7);
  expect(synced.products[1].recipeIngredients[0].quantityInStock).toBe(6);

  // The same figures again must give back the very same array, hence toBe and not toEqual.
  const again = applyStockChanges(synced.products, changes);
  expect(again.changed).toBe(false);
  expect(again.products).toBe(synced.products);
});

// In the last row the quantity stays 5, so the switched-off trackStock alone makes the change.
it.each([
  ['a deleted product goes', row(1, { deleted: true }), [2], { changed: true, removedIds: [1] }],
  [
    'a deleted one that is not listed',
    row(5, { deleted: true }),
    [1, 2],
    { changed: false, removedIds: [] },
  ],
  [
    'a new product asks for the whole list',
    row(5, { created: true }),
    [1, 2],
    { needsReload: true },
  ],
  [
    'a new one that is listed already',
    row(1, { created: true, quantityInStock: 5 }),
    [1, 2],
    { needsReload: false },
  ],
  [
    'stock is not kept any more',
    row(1, { trackStock: false, quantityInStock: 5 }),
    [1, 2],
    { changed: true },
  ],
])('%s', (_, change, ids, expected) => {
  const synced = applyStockChanges(products, [change]);
  expect(synced).toMatchObject(expected);
  expect(synced.products.map(({ id }) => id)).toEqual(ids);
});
