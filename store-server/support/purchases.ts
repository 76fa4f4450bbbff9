import type { PurchaseRequest } from '../../src/app/core/records/purchases';
import { openShop } from './sales.ts';

/** A shop with the supplier Sami beside its client. */
export async function openShopWithSupplier() {
  const shop = await openShop();
  const { admin } = shop;
  const sami = await admin.post('/suppliers', { name: 'سامي' });
  return {
    ...shop,
    sami,
    buy: (change: Partial<PurchaseRequest> & Pick<PurchaseRequest, 'items'>) =>
      admin.post('/purchases', aPurchase(change)),
    owedTo: async (id: number) => (await admin.get(`/suppliers/${id}`)).balance,
    costOf: async (id: number) => (await admin.get(`/products/${id}`)).costPrice,
  };
}

/** A purchase as the application would send it: in dollars and paid in full. */
export const aPurchase = (
  change: Partial<PurchaseRequest> & Pick<PurchaseRequest, 'items'>,
): PurchaseRequest => ({
  currencyMode: 'USD',
  currencyRate: 1,
  discountType: 'NONE',
  ...change,
});
