/*
 * Makes biscuits from flour, which is kept in stock, and water, which is not, and checks
 * quantities, costs and the stock account. Requests that must be refused follow at the end.
 */
import { expect, it } from 'vitest';

import { aProduct } from '../../support/catalogue.ts';
import { openShop } from '../../support/sales.ts';

it('makes goods out of their ingredients and gives them the cost of those', async () => {
  const { admin, books, stockOf } = await openShop();
  const add = (name: string, change: object) =>
    admin.post('/products', aProduct({ name, ...change }));
  const flour = await add('طحين', { baseUnit: 'kg', costPrice: 0.5, openingQuantity: 10 });
  const water = await add('ماء', { costPrice: 0.1, trackStock: false });
  const biscuits = await add('بسكويت', {
    baseUnit: 'kg',
    makeToStock: true,
    recipeYield: 4,
    openingQuantity: 2,
    costPrice: 1,
    ingredients: [
      { ingredientProductId: flour.id, quantity: 3 },
      { ingredientProductId: water.id, quantity: 1 },
    ],
  });
  // Taken before production, to show that making goods leaves the value of the stock as it was.
  const value = books().account('1300');
  const make = (quantityProduced: number, productId = biscuits.id) =>
    admin.send('POST', '/manufacturing', { productId, quantityProduced });
  expect((await make(8)).status).toBe(200);
  // The recipe yields 4, so 8 takes it twice: 6 of the 10 flour go, and 8 join the 2 biscuits.
  expect([await stockOf(flour.id), await stockOf(biscuits.id)]).toEqual([4, 10]);
  // Water is no value in stock, so it is none in the biscuits either.
  expect(await admin.get(`/products/${biscuits.id}`)).toMatchObject({ costPrice: 0.5 });
  expect(books().account('1300')).toBe(value);
  // Here the water does count: 6 at 0.5 and 2 at 0.1 are 3.2, and over 8 that is 0.4.
  expect(await admin.get('/manufacturing')).toMatchObject([
    { productName: 'بسكويت', quantityProduced: 8, unitCost: 0.4, username: 'admin' },
  ]);
  expect(await admin.get('/manufacturing/products')).toMatchObject([
    { name: 'بسكويت', recipeYield: 4, ingredients: [{ ingredientName: 'طحين', quantity: 3 }, {}] },
  ]);

  // Six would need 4.5 of flour, and 4 are left.
  expect(await make(6)).toMatchObject({
    status: 409,
    body: { code: 'INSUFFICIENT_STOCK', ingredientName: 'طحين', available: 4, baseUnit: 'kg' },
  });
  expect((await make(1.0005)).status).toBe(400);
  // Flour has no recipe.
  expect((await make(1, flour.id)).status).toBe(409);
});
