/*
 * Sells a nameless free line through the store's endpoints and checks that the product name in
 * replies, searches and refusals follows the Accept-Language header.
 */
import { expect, it } from 'vitest';

import { openStore } from './support/caller.ts';
import { aSale } from './support/sales.ts';

it.each([
  ['en', 'General Sale'],
  ['ar', 'بيع عام'],
])('calls a free item without a name what people call it in "%s"', async (language, name) => {
  const shop = await openStore();
  const free = (await shop.get('/products/lookup')).find(
    ({ system }: { system: boolean }) => system,
  );
  const { id } = await shop.post(
    '/sales',
    aSale([{ productId: free.id, quantity: 1, unitPrice: 5 }], 5),
  );
  const ask = async (method: string, path: string, body?: unknown) =>
    (await shop.send(method, path, body, { 'Accept-Language': language })).body;

  const sale = await ask('GET', `/sales/${id}`);
  expect(sale.items[0].productName).toBe(name);
  for (const list of ['products', 'sales']) {
    // The stored name is English; the Arabic word has to find it too.
    const { content } = await ask('GET', `/${list}?search=${name}`);
    expect(content, list).toHaveLength(1);
  }
  // One piece was sold, so returning 2 is refused, and that message has to carry the translated
  // name as well.
  const tooMany = { items: [{ saleItemId: sale.items[0].id, quantity: 2 }], reason: '' };
  expect((await ask('POST', `/sales/${id}/return`, tooMany)).message).toContain(name);
});
