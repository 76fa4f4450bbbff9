/*
 * Takes two quotations in SYP through the store's routes: making, sending, searching and deleting.
 * The steps share one shop, so the ids 1 and 2 and the later lists depend on the order of the
 * calls.
 */
import { expect, it } from 'vitest';

import { openShop } from '../../support/sales.ts';

it('keeps an offer in its own currency, and finds it by client or number', async () => {
  const { admin, tea, layla } = await openShop();
  const offer = { currencyMode: 'SYP', currencyRate: 140 };
  const made = await admin.post('/quotations', {
    ...offer,
    clientId: layla.id,
    items: [
      { productId: tea.id, description: 'Tea', quantity: 1.5, unitPrice: 333.33 },
      { description: 'Delivery', quantity: 1, unitPrice: null },
    ],
  });
  // 1.5 × 333.33 is 499.995, rounded to 500, and the line without a price adds 0. The names come
  // from the client's and the product's own records.
  expect(made).toMatchObject({
    ...offer,
    status: 'DRAFT',
    clientName: 'ليلى',
    totalAmount: 500,
    items: [
      { productName: 'شاي أسود', totalPrice: 500 },
      { productId: null, unitPrice: 0 },
    ],
  });
  await admin.post('/quotations', {
    ...offer,
    clientName: 'Omar',
    items: [{ description: 'Paint', quantity: 1, unitPrice: 9 }],
  });
  const found = async (query: string) =>
    (await admin.get(`/quotations?${query}`)).content.map((each: { id: number }) => each.id);
  expect(await admin.put('/quotations/1/status', { status: 'SENT' })).toEqual({
    ...made,
    status: 'SENT',
  });
  for (const [query, ids] of [
    ['', [2, 1]],
    ['search=omar', [2]],
    [`search=${made.referenceNumber}`, [1]],
    ['status=SENT', [1]],
  ] as const) {
    expect(await found(query), query).toEqual(ids);
  }
  await admin.delete('/quotations/2');
  expect(await found('')).toEqual([1]);
  // An offer without items is refused.
  expect((await admin.send('POST', '/quotations', { ...offer, items: [] })).status).toBe(400);
});
