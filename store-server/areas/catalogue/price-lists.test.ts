/*
 * Drives the price list routes through a store opened anew in each test and checks what they
 * answer. An admin from `openStore` adds a second list, writes prices to it, and reads them back
 * over other routes, so a write has to show wherever the price is given out. The tests rely on the
 * ids of a new store: list 1 is the one named Retail, and the first list posted becomes 2.
 */
import { expect, it } from 'vitest';

import type { PriceList } from '../../../src/app/core/records/catalogue';
import { openStore, type Caller } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';

const wholesale = { nameEn: 'Wholesale', nameAr: 'جملة', isDefault: false };

async function defaults(admin: Caller): Promise<string[]> {
  const lists: PriceList[] = await admin.get('/price-lists');
  return lists.filter(({ isDefault }) => isDefault).map(({ nameEn }) => nameEn);
}

it('always has exactly one default price list', async () => {
  const admin = await openStore();
  await admin.post('/price-lists', wholesale);
  expect(await defaults(admin)).toEqual(['Retail']);
  await admin.put('/price-lists/2', { ...wholesale, isDefault: true });
  expect(await defaults(admin)).toEqual(['Wholesale']);
  // Sending `isDefault: false` for the default list does not drop it. Only naming another list
  // moves the default.
  await admin.put('/price-lists/2', wholesale);
  expect(await defaults(admin)).toEqual(['Wholesale']);
  // Both are refused, for different reasons: list 2 is the default by now, and list 1, though no
  // longer the default, is a built-in one.
  expect((await admin.send('DELETE', '/price-lists/2')).status).toBe(409);
  expect((await admin.send('DELETE', '/price-lists/1')).status).toBe(409);
  expect((await admin.send('POST', '/price-lists', { ...wholesale, nameAr: '' })).status).toBe(400);
});

it('keeps the currency of a price that is sent without one', async () => {
  const admin = await openStore();
  const { id, packagings } = await admin.post('/products', aProduct({ pricingCurrency: 'SYP' }));
  const packagingId = packagings[0].id;
  await admin.post('/price-lists', wholesale);
  const save = (listId: number, price: object) =>
    admin.put(`/price-lists/${listId}/packagings`, { packagingId, ...price });

  // List 1 gets a first price and so takes the product's SYP. List 2 is given USD, and the later
  // 2.5 without a currency must stay USD instead of falling back to SYP.
  await save(1, { price: 400 });
  await save(2, { price: 2, currency: 'USD' });
  await save(2, { price: 2.5 });
  expect(await admin.get(`/price-lists/by-product/${id}`)).toMatchObject([
    { priceListId: 1, price: 400, currency: 'SYP' },
    { priceListId: 2, price: 2.5, currency: 'USD' },
  ]);
  expect(await admin.get('/price-lists/2/packagings')).toEqual([
    {
      priceListId: 2,
      priceListName: 'Wholesale',
      priceListNameAr: 'جملة',
      packagingId,
      productId: id,
      productName: 'شاي أسود',
      packagingName: 'piece',
      price: 2.5,
      currency: 'USD',
    },
  ]);
  expect((await admin.get(`/products/${id}`)).packagings[0]).toMatchObject({
    retailPrice: 400,
    priceCurrency: 'SYP',
  });

  // The second call finds no price any more and still succeeds, so a repeated delete does no harm.
  await admin.delete(`/price-lists/2/packagings/${packagingId}`);
  await admin.delete(`/price-lists/2/packagings/${packagingId}`);
  expect(await admin.get('/price-lists/2/packagings')).toEqual([]);
});

it('lets whoever may change card prices do just that', async () => {
  const admin = await openStore();
  const { id, packagings } = await admin.post('/products', aProduct());
  const till = await admin.withRights('EDIT_CARD_PRICE');
  const price = { packagingId: packagings[0].id, price: 3 };
  await till.post(`/products/${id}/adjust-price`, price);
  // The right to change card prices opens only the route that writes to the default list, not the
  // one that takes any list.
  expect((await till.send('PUT', '/price-lists/1/packagings', price)).status).toBe(403);
  expect((await admin.get(`/products/${id}`)).packagings[0].retailPrice).toBe(3);
  // The packaging belongs to another product than the one in the path, so even an admin gets 404.
  const foreign = await admin.send('POST', '/products/1/adjust-price', price);
  expect(foreign.status).toBe(404);
});

it('overwrites and deletes no price that the caller has not seen', async () => {
  const admin = await openStore();
  const { packagings } = await admin.post('/products', aProduct());
  await admin.post('/price-lists', wholesale);
  const save = (price: number, shown?: object) =>
    admin.send('PUT', '/price-lists/2/packagings', { packagingId: packagings[0].id, price, shown });
  const refused = (price: number, currency = 'USD') => ({
    status: 409,
    body: { code: 'CHANGED_MEANWHILE', changedBy: 'admin', current: [{ price, currency }] },
  });

  // A `price` of null says that the caller saw no price at all, which is true only the first time.
  expect((await save(5, { price: null })).status).toBe(200);
  expect(await save(6, { price: null })).toMatchObject(refused(5));
  expect(await save(6, { price: 4, currency: 'USD' })).toMatchObject(refused(5));
  // The same number in another currency counts as another price.
  expect(await save(6, { price: 5, currency: 'SYP' })).toMatchObject(refused(5));
  expect((await save(6, { price: 5, currency: 'USD' })).status).toBe(200);
  const remove = (shown: string) =>
    admin.send('DELETE', `/price-lists/2/packagings/${packagings[0].id}?shown=${shown}`);
  expect(await remove('5')).toMatchObject(refused(6));
  expect(await remove('6&currency=SYP')).toMatchObject(refused(6));
  // Without a currency, the shown 6 is read in the base currency.
  expect((await remove('6')).status).toBe(200);
  // Older tills do not say what they showed.
  expect((await save(7)).status).toBe(200);
});
