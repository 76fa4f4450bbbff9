import { addEntry, addStock, isClosed, unpost } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { known } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { averageCostBase, keepsStock, type StoredProduct } from './data.ts';

/** Writes a product's opening stock at its present cost, in place of what was written before. */
export function bookOpeningStock(
  shop: Shop,
  product: StoredProduct,
  opening: { quantity: number; expiryDate: string | null; date?: string },
  sentRate?: number | null,
): void {
  const document = `opening:${product.id}`;
  const { quantity, expiryDate, date = shop.now } = opening;
  const unitCostBase = known(averageCostBase(shop.data, product, sentRate));
  unpost(shop, document);
  const row = addStock(shop, document, {
    productId: product.id,
    reason: 'OPENING_STOCK',
    quantity,
    expiryDate,
    date,
    unitCostBase,
  });
  addEntry(shop, document, {
    entryDate: date,
    referenceType: 'STOCK_ADJUSTMENT',
    lines: [
      debit('1300', row.value, 'OpeningBalanceEquity'),
      credit('3300', row.value, 'OpeningBalanceEquity'),
    ],
  });
}

/** Nothing has moved the stock since it was first entered, so that entry can still be rewritten. */
export function isOpeningCorrectable(data: StoreData, product: StoredProduct): boolean {
  if (product.system || !keepsStock(product)) return false;
  const { moved, openedOn } = product.shelf;
  return !moved && (openedOn === null || !isClosed(data, openedOn));
}
