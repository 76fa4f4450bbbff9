import { afterEach, expect, it, vi } from 'vitest';

import type { Product } from '../../src/app/core/records/catalogue';
import { openStore } from '../support/caller.ts';
import { sampleShop } from './index.ts';

afterEach(() => vi.useRealTimers());

it('has the goods that each part of the catalogue is tried with', async () => {
  const admin = await openStore({ start: 'sample' });
  const products: Product[] = await admin.get('/products/all');
  const some = (what: string, is: (product: Product) => boolean) =>
    expect(products.some(is), what).toBe(true);
  some('weighed', (each) => each.weighed && /^\d{5}$/.test(each.barcode!));
  some('service', (each) => !each.system && !each.trackStock);
  some('in pounds', (each) => each.pricingCurrency === 'SYP');
  some('made at sale', (each) => !!each.recipeAvailableQuantity);
  some('made to stock', (each) => each.makeToStock && each.quantityInStock > 0);
  some('low', (each) => each.quantityInStock > 0 && each.quantityInStock <= 10);
  some('sold out', (each) => each.openingStockCorrectable && each.quantityInStock === 0);
  some('expired', (each) => !!each.nearestExpiryDate && each.nearestExpiryDate < admin.today());
  some('sold by the pack', (each) => each.packagings.at(-1)!.conversionFactor > 1);
  expect(await admin.get('/price-lists/2/packagings')).not.toEqual([]);

  const codes = products
    .flatMap((each) => [each.barcode, ...each.packagings.map((packaging) => packaging.barcode)])
    .filter((code) => code?.length === 13);
  expect(codes.length).toBeGreaterThan(20);
  for (const code of codes) {
    const weighted = [...code!].map((digit, at) => Number(digit) * (at % 2 ? 3 : 1));
    expect(weighted.reduce((sum, each) => sum + each) % 10, code!).toBe(0);
  }
  await admin.signIn('cashier', 'cashier1234');
});

it.each(['2028-02-29', '2027-01-01', '2027-12-31'])('can be made on %s', (day) => {
  vi.useFakeTimers({ now: new Date(`${day}T12:00:00`), toFake: ['Date'] });
  expect(() => sampleShop()).not.toThrow();
});
