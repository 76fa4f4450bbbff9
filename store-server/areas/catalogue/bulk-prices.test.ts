/*
 * Runs bulk repricing against an opened store and checks that the preview, the update and the
 * stored prices agree. Every test starts from the same small store of tea and bread, and `ask`
 * fills in a request of which a case changes only what it is about. The table covers the ways of
 * reckoning a new price; the tests after it cover rounding, the reasons for skipping a product,
 * and a request that chooses its products twice.
 */
import { expect, it } from 'vitest';

import type { BulkPriceUpdateRequest } from '../../../src/app/core/records/catalogue';
import { openStore, type Caller } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';

/** Tea (2) costs 2 and sells for 3, its box of 12 for 30; bread (3) is priced in pounds. */
async function openPricedStore(): Promise<Caller> {
  const admin = await openStore();
  const box = { name: 'box', conversionFactor: 12, isDefault: false };
  await admin.post(
    '/products',
    aProduct({ name: 'tea', packagings: [...aProduct().packagings, box] }),
  );
  const bread = { name: 'bread', pricingCurrency: 'SYP' as const, costPrice: 0 };
  await admin.post('/products', aProduct(bread));
  // Packaging 1 belongs to the built-in product, so tea's piece is 2, its box 3 and bread's piece
  // 4.
  const prices = [
    [2, 3],
    [3, 30],
    [4, 400],
  ] as const;
  for (const [packagingId, price] of prices) {
    await admin.put('/price-lists/1/packagings', { packagingId, price });
  }
  return admin;
}

/**
 * There is no amount in here, so a case has to bring its own `amount` or `adjustments`, or the
 * products are skipped.
 */
const ask = (change: Partial<BulkPriceUpdateRequest>): BulkPriceUpdateRequest => ({
  productIds: [2, 3],
  basis: 'COST',
  mode: 'PERCENTAGE',
  isPercentage: true,
  ...change,
});

const price = 'CURRENT_PRICE';

// The columns are the change to the request, the prices of all rows that could be priced, changed
// or not, and the skip reasons. With cost 2 and 25 percent, the piece comes to 2.5 and the box to
// 2 * 12 * 1.25 = 30, which it costs already.
it.each([
  ['cost and 25 percent', { amount: 25 }, [2.5, 30], ['COST_IS_ZERO']],
  ['cost and 0.5', { mode: 'FIXED', amount: 0.5 }, [2.5, 30], ['COST_IS_ZERO']],
  ['a set price', { mode: 'SET_TO', adjustments: { BASE: 2.75, SYP: 500 } }, [2.75, 33, 500], []],
  [
    'the price less 10 percent',
    { basis: price, adjustments: { BASE: -10, SYP: -10 } },
    [2.7, 27, 360],
    [],
  ],
  [
    'the price and 1 dollar',
    { basis: price, mode: 'FIXED', adjustments: { BASE: 1 } },
    [4, 42],
    ['NO_ADJUSTMENT_SUPPLIED'],
  ],
  [
    'the price less 5 dollars',
    { basis: price, mode: 'FIXED', adjustments: { BASE: -5, SYP: -5 } },
    [395],
    ['WOULD_BE_NON_POSITIVE'],
  ],
] as [string, Partial<BulkPriceUpdateRequest>, number[], string[]][])(
  'reprices to %s, exactly as previewed',
  async (_, change, newPrices, skipped) => {
    const admin = await openPricedStore();
    const preview = await admin.post('/products/bulk-price-update/preview', ask(change));
    const rows = preview.rows as { newPrice: number; oldPrice: number }[];
    expect(preview.skipped.map((each: { skipReason: string }) => each.skipReason)).toEqual(skipped);
    expect(preview.priceRowsToUpdate + preview.unchanged).toBe(newPrices.length);
    // 3, 30 and 400 are the prices from the start, so a row that still has one of them counts as
    // unchanged and is missing from `rows`.
    const changed = newPrices.filter((each) => ![3, 30, 400].includes(each));
    expect(rows.map((row) => row.newPrice)).toEqual(changed);

    const { productsAffected } = preview;
    expect(await admin.post('/products/bulk-price-update', ask(change))).toEqual({
      productsAffected,
      priceRowsUpdated: changed.length,
    });
    const prices = await admin.get('/price-lists/1/packagings');
    expect(prices.map((each: { price: number }) => each.price)).toEqual(
      expect.arrayContaining(changed),
    );
  },
);

it('keeps a price of 200 pounds in dollars, and whole cents whole', async () => {
  const admin = await openPricedStore();
  const change = async (stored: number, change: Partial<BulkPriceUpdateRequest>) => {
    await admin.put('/price-lists/1/packagings', { packagingId: 2, price: stored });
    await admin.post('/products/bulk-price-update', ask({ productIds: [2], ...change }));
    return (await admin.get('/products/2')).packagings[0].retailPrice;
  };
  const more = { basis: price, adjustments: { BASE: 10 } } as const;
  // 0.014286 is not in whole cents, so 0.0157146 keeps six decimals; 1.25 is, so 1.375 becomes
  // 1.38.
  expect(await change(0.014286, more)).toBe(0.015715);
  expect(await change(1.25, more)).toBe(1.38);
  // A set price is never rounded to cents, although the 0.05 it replaces was in whole cents.
  expect(await change(0.05, { mode: 'SET_TO', adjustments: { BASE: 0.035714 } })).toBe(0.035714);
});

it('leaves alone what it cannot price, and says why', async () => {
  const admin = await openPricedStore();
  await admin.post('/products', aProduct({ name: 'new' }));
  // Bread is priced in pounds, so a price in dollars contradicts its product.
  await admin.put('/price-lists/1/packagings', { packagingId: 4, price: 4, currency: 'USD' });
  const skipped = async (change: Partial<BulkPriceUpdateRequest>) => {
    const all = ask({ productIds: [1, 3, 4], adjustments: { BASE: 5, SYP: 5 }, ...change });
    return (await admin.post('/products/bulk-price-update/preview', all)).skipped;
  };
  expect(await skipped({ basis: price })).toEqual([
    { productName: 'General Sale', skipReason: 'SYSTEM_PRODUCT', currency: 'USD' },
    { productName: 'bread', skipReason: 'PRICE_CURRENCY_CONFLICT', currency: 'SYP' },
    { productName: 'new', skipReason: 'NO_PRICE_CONFIGURED', currency: 'USD' },
  ]);
  // The new product is not among the skipped here: setting a price needs no earlier one.
  expect(await skipped({ mode: 'SET_TO' })).toMatchObject([
    { skipReason: 'SYSTEM_PRODUCT' },
    { skipReason: 'CURRENCY_MISMATCH' },
  ]);

  const both = ask({ categoryId: 1, amount: 5 });
  expect((await admin.send('POST', '/products/bulk-price-update', both)).status).toBe(400);
});
