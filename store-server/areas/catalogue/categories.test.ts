/*
 * Takes categories through their life over the store's routes: creating, summing up, renaming and
 * deleting. The first test fills a category and shows when its goods prevent deletion and what
 * goes with it when nothing does. The second is about names that count as the same and about the
 * built-in categories.
 */
import { expect, it } from 'vitest';

import { openStore } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';

it('sums up what a category holds, and goes together with its products', async () => {
  const admin = await openStore();
  // The first own category gets id 3, after the two built-in ones. Blanks around and within the
  // name shrink, and an empty description becomes null.
  const drinks = await admin.post('/categories', { name: '  مشروبات   باردة ', description: '' });
  expect(drinks).toMatchObject({
    id: 3,
    name: 'مشروبات باردة',
    description: null,
    system: false,
    productCount: 0,
    quantityByUnit: [],
    createdAt: expect.any(String),
  });
  const add = (change: object) =>
    admin.post('/products', aProduct({ categoryId: drinks.id, ...change }));
  await add({ openingQuantity: 5 });
  await add({ openingQuantity: 7 });
  const juice = { categoryId: drinks.id, baseUnit: 'liter' };
  const { id } = await add({ ...juice, openingQuantity: 1.5 });
  const empty = await add({});
  expect(await admin.get(`/categories/${drinks.id}`)).toMatchObject({
    productCount: 4,
    quantityByUnit: [
      { quantity: 12, baseUnit: 'piece' },
      { quantity: 1.5, baseUnit: 'liter' },
    ],
  });
  // Juice is no longer counted, but its 1.5 liters are still there. It therefore still blocks
  // deletion, as the third product with goods and the only uncounted one; the product without
  // stock does not.
  await admin.put(`/products/${id}`, aProduct({ ...juice, trackStock: false }));
  expect(await admin.send('DELETE', `/categories/${drinks.id}`)).toMatchObject({
    status: 409,
    body: {
      code: 'CATEGORY_HAS_STOCKED_PRODUCTS',
      affectedProductCount: 3,
      uncountedProductCount: 1,
    },
  });

  const old = await admin.post('/categories', { name: 'قديم' });
  await admin.put(`/products/${empty.id}`, aProduct({ categoryId: old.id }));
  await admin.delete(`/categories/${old.id}`);
  expect((await admin.send('GET', `/products/${empty.id}`)).status).toBe(404);
  // A deleted category no longer holds on to its name.
  await admin.post('/categories', { name: 'قديم' });
});

it('refuses a name in use and leaves the built-in categories alone', async () => {
  const admin = await openStore();
  await admin.post('/categories', { name: 'Hot Drinks' });
  const name = ' hot  drinks';
  expect((await admin.send('POST', '/categories', { name })).status).toBe(409);
  expect((await admin.send('POST', '/categories', { name: ' ' })).status).toBe(400);
  // Its own name in other letters is no clash, as the category found is the one being edited.
  await admin.put('/categories/3', { name: 'HOT DRINKS' });
  expect((await admin.send('PUT', '/categories/1', { name: 'Mine' })).status).toBe(409);
  expect((await admin.send('DELETE', '/categories/2')).status).toBe(409);
});
