import type { StoredProduct } from './areas/catalogue/data.ts';
import type { StockRow } from './journals.ts';
import { exact } from './money.ts';
import { byId, type StoreData } from './state.ts';

/** What a product's stock rows come to, in the order they were written. Kept with the product. */
export interface Shelf {
  /** On hand, in base units. */
  quantity: number;
  /** Of it, what suppliers left to be sold on commission. */
  consigned: number;
  /** What the books say that the shop's own goods are worth, in base. Shelves of earlier versions lack it. */
  value?: number;
  /** With stock left, nearest expiry first. */
  batches: Batch[];
  /** Taken out before anything was there to take. */
  missing: number;
  /** When the opening stock was entered. */
  openedOn: string | null;
  /** Something beside the opening stock has moved it. */
  moved: boolean;
}

export interface Batch {
  expiryDate: string | null;
  /** What is left of it, in base units. */
  quantity: number;
}

export const emptyShelf = (): Shelf => ({
  quantity: 0,
  consigned: 0,
  value: 0,
  batches: [],
  missing: 0,
  openedOn: null,
  moved: false,
});

/** The shelf after one more row. */
export function moveShelf(shelf: Shelf, row: StockRow): Shelf {
  const isOpening = row.reason === 'OPENING_STOCK';
  return {
    quantity: exact(shelf.quantity + row.quantity),
    consigned: row.lotId === null ? shelf.consigned : exact(shelf.consigned + row.quantity),
    value: exact((shelf.value ?? 0) + row.value),
    ...moveBatches(shelf, row),
    openedOn: isOpening ? row.date : shelf.openedOn,
    moved: shelf.moved || !isOpening,
  };
}

/**
 * Nobody scans batches at the till, so the goods that expire first are taken to be sold first. An
 * edited purchase is written anew, after the sales that drew on it: they are served then.
 */
export function moveBatches(
  { batches, missing }: Pick<Shelf, 'batches' | 'missing'>,
  { quantity, expiryDate }: Pick<StockRow, 'quantity' | 'expiryDate'>,
): Pick<Shelf, 'batches' | 'missing'> {
  let wanted = quantity > 0 ? missing : exact(missing - quantity);
  const all = quantity > 0 ? [...batches, { expiryDate, quantity }].sort(nearestFirst) : batches;
  const left = all.map((batch) => {
    const part = Math.min(batch.quantity, wanted);
    wanted = exact(wanted - part);
    return { ...batch, quantity: exact(batch.quantity - part) };
  });
  return { batches: left.filter((batch) => batch.quantity > 0), missing: wanted };
}

/** Batches without a date come last. */
function nearestFirst(a: Batch, b: Batch): number {
  const [first, second] = [a.expiryDate ?? '9999', b.expiryDate ?? '9999'];
  return first === second ? 0 : first < second ? -1 : 1;
}

/** Stock on hand by product, in base units. */
export const stockLevels = (data: StoreData): Map<number, number> =>
  new Map(data.products.map(({ id, shelf }) => [id, shelf.quantity]));

/** Without goods that suppliers left to be sold on commission. */
export const ownStock = ({ shelf }: StoredProduct): number =>
  exact(shelf.quantity - shelf.consigned);

export const stockOf = (data: StoreData, productId: number): number =>
  productOf(data, productId).shelf.quantity;

/** The product, archived ones included: past documents still name them. */
export const productOf = (data: StoreData, productId: number): StoredProduct =>
  byId(data.products, productId)!;
