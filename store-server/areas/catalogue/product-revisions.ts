/*
 * Describes products to Edited: how one is read as a reply together with its prices, and that
 * noteEdit marks it as edited when it is raised.
 */
import { noteStockChange } from '../../journals.ts';
import { Edited } from '../../revisions.ts';
import type { StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import { findProduct } from './data.ts';
import { pricesOf, productReply } from './shelves.ts';

/** Open tills read the product again. */
export function noteEdit(data: StoreData, productId: number): void {
  noteStockChange(data, productId);
  // Read only after noteStockChange, so that the mark holds the number current after that call.
  productOf(data, productId).editedChange = data.stockChanges;
}

/** A product is edited together with its prices. */
export const products = new Edited('product', {
  read: ({ data }, call) => {
    const product = findProduct(data, call.id);
    const prices = pricesOf(data, data.priceLists, [product]);
    return { ...productReply(data, product), prices };
  },
  raised: noteEdit,
});
