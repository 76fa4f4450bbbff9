import type { StoredInvoice } from '../accounts/invoices.ts';

export interface PurchasesData {
  /** Purchases and the returns made against them. */
  purchases: StoredInvoice[];
  /** Goods that suppliers left to be sold on commission. */
  lots: StoredLot[];
}

export interface StoredLot {
  id: number;
  status: 'OPEN' | 'SETTLED' | 'CANCELLED';
}

export const noPurchases = (): PurchasesData => ({ purchases: [], lots: [] });
