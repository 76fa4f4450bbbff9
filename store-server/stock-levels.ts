import type { StockRow } from './journals.ts';
import { exact } from './money.ts';
import type { StoreData } from './state.ts';

/** Stock on hand by product, in base units. Products that never moved are missing. */
export const stockLevels = (data: StoreData): Map<number, number> => addUp(data.stock);

/** The same without goods that suppliers left to be sold on commission. */
export const ownStockLevels = (data: StoreData): Map<number, number> =>
  addUp(data.stock.filter((row) => row.lotId === null));

function addUp(rows: StockRow[]): Map<number, number> {
  const levels = new Map<number, number>();
  for (const { productId, quantity } of rows) {
    levels.set(productId, exact((levels.get(productId) ?? 0) + quantity));
  }
  return levels;
}

export const stockOf = (data: StoreData, productId: number): number =>
  stockLevels(data).get(productId) ?? 0;

export interface Batch {
  expiryDate: string | null;
  /** What is left of it, in base units. */
  quantity: number;
}

/**
 * The batches with stock left, nearest expiry first, of one product's rows in the order they were
 * written. Nobody scans batches at the till, so the goods that expire first are taken to be sold first.
 */
export function openBatches(rows: Iterable<StockRow>): Batch[] {
  let batches: Batch[] = [];
  // An edited purchase is written anew, after the sales that drew on it: they are served then.
  let wanted = 0;
  for (const { quantity, expiryDate } of rows) {
    if (quantity > 0) batches = [...batches, { expiryDate, quantity }].sort(nearestFirst);
    else wanted = exact(wanted - quantity);
    for (const batch of batches) {
      const part = Math.min(batch.quantity, wanted);
      batch.quantity = exact(batch.quantity - part);
      wanted = exact(wanted - part);
    }
    batches = batches.filter((batch) => batch.quantity > 0);
  }
  return batches;
}

/** Batches without a date come last. */
function nearestFirst(a: Batch, b: Batch): number {
  const [first, second] = [a.expiryDate ?? '9999', b.expiryDate ?? '9999'];
  return first === second ? 0 : first < second ? -1 : 1;
}
