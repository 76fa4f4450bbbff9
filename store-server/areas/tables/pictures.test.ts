/*
 * Tests the product pictures over HTTP, each test against a store it opens itself. The first
 * follows pictures through upload, index, raw delivery and removal; the second goes through what
 * is refused, by format, size, target and right.
 */
import { expect, it } from 'vitest';

import { openStore } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';

/**
 * The bytes are plain text under a JPEG label, so that a test can read back which picture it was
 * given.
 */
const picture = (text: string) => {
  const image = `data:image/jpeg;base64,${Buffer.from(text).toString('base64')}`;
  return { image };
};

it('keeps one picture for a product and one for each of its packagings', async () => {
  const admin = await openStore();
  const box = { name: 'box', conversionFactor: 12, isDefault: false };
  const { id, packagings } = await admin.post(
    '/products',
    aProduct({ packagings: [{ name: 'piece', conversionFactor: 1, isDefault: true }, box] }),
  );
  const boxId = packagings[1].id;
  // Fetches directly because the tests need status and headers. `v=1` stays the same throughout,
  // yet the newest picture is expected.
  const raw = (path: string) =>
    fetch(`http://localhost:${admin.store.port}/api/product-images/${path}/raw?v=1`);

  const first = await admin.put(`/product-images/${id}`, picture('tea'));
  const second = await admin.put(`/product-images/${id}`, picture('green tea'));
  const ofBox = await admin.put(`/product-images/packaging/${boxId}`, picture('box'));
  // The raw picture is served as immutable, so a replaced one needs a new version to be fetched
  // again.
  expect(second.version).not.toBe(first.version);
  expect(await admin.get('/product-images/index')).toEqual([{ productId: id, ...second }]);
  expect(await admin.get('/product-images/packaging-index')).toEqual([
    { packagingId: boxId, ...ofBox },
  ]);

  const shown = await raw(`${id}`);
  expect(shown.headers.get('Content-Type')).toBe('image/jpeg');
  expect(shown.headers.get('Cache-Control')).toContain('immutable');
  expect(await shown.text()).toBe('green tea');
  expect(await (await raw(`packaging/${boxId}`)).text()).toBe('box');

  await admin.delete(`/product-images/${id}`);
  expect((await raw(`${id}`)).status).toBe(404);
  expect((await raw(`packaging/${boxId}`)).status).toBe(200);
});

it('takes nothing but small JPEG pictures of what there is, from who may change them', async () => {
  const admin = await openStore();
  const { id } = await admin.post('/products', aProduct());
  const status = async (body: object, path = `/product-images/${id}`, caller = admin) =>
    (await caller.send('PUT', path, body)).status;
  expect(await status({ image: 'data:image/png;base64,AAAA' })).toBe(400);
  // The type is right here, but "<" and ">" do not occur in base64.
  expect(await status({ image: 'data:image/jpeg;base64,<svg>' })).toBe(400);
  expect(await status(picture('x'.repeat(200 * 1024)))).toBe(200);
  // Both sizes take 273,068 characters in base64, so the limit has to be met by the decoded bytes:
  // 204,800 pass, 204,801 do not.
  expect(await status(picture('x'.repeat(200 * 1024 + 1)))).toBe(400);
  expect(await status(picture('x'), '/product-images/999')).toBe(404);
  expect(await status(picture('x'), '/product-images/packaging/999')).toBe(404);

  const cashier = await admin.withRights('PAGE_QUICK_SALE');
  expect(await status(picture('x'), undefined, cashier)).toBe(403);
  // Looking needs less than changing. The one entry is from the upload that was accepted; the
  // refused ones left none.
  expect(await cashier.get('/product-images/index')).toHaveLength(1);
  expect(await status(picture('x'), undefined, await admin.withRights('EDIT_CARD_IMAGE'))).toBe(
    200,
  );
});
