import type { SaleRequest } from '../../src/app/core/records/sales';
import { openStore } from './caller.ts';
import { aProduct } from './catalogue.ts';

/**
 * A shop with a client and ten packets of tea at a cost of 2, sold singly or in boxes of 6. 140 pounds
 * are a dollar. `line` is one packet at 5.
 */
export async function openShop() {
  const admin = await openStore();
  await admin.put('/exchange-rate-settings', { rate: 140 });
  const box = { name: 'box', conversionFactor: 6, isDefault: false };
  const packagings = [...aProduct().packagings, box];
  const tea = await admin.post('/products', aProduct({ openingQuantity: 10, packagings }));
  const layla = await admin.post('/clients', { name: 'ليلى' });
  return {
    admin,
    tea,
    layla,
    line: { productId: tea.id as number, quantity: 1, unitPrice: 5 },
    books: () => admin.store.books(),
    stockOf: async (id: number) => (await admin.get(`/products/${id}`)).quantityInStock,
    balanceOf: async (id: number) => (await admin.get(`/clients/${id}`)).balance,
  };
}

/** A sale as the till would send it: in dollars, without discount. */
export const aSale = (
  items: SaleRequest['items'],
  paidAmount: number,
  change: Partial<SaleRequest> = {},
): SaleRequest => ({
  items,
  currencyMode: 'USD',
  currencyRate: 140,
  paidAmount,
  discountType: 'NONE',
  discountValue: 0,
  ...change,
});
