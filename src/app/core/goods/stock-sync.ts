import type { ProductLookupItem, StockChange } from '../records/catalogue';

/** How often an open till asks for what moved in the stock. */
export const STOCK_POLL_MS = 5000;
/** Younger figures are good enough to refuse a sale by. */
export const RECHECK_FRESH_MS = 1500;

interface PollState {
  documentHidden: boolean;
  /** Without one the server cannot tell what is new. */
  cursor: number | null;
  inFlight: boolean;
  loadingCatalogue: boolean;
}

export function shouldPoll(state: PollState): boolean {
  const { documentHidden, cursor, inFlight, loadingCatalogue } = state;
  return !documentHidden && cursor !== null && !inFlight && !loadingCatalogue;
}

/** Whether the figures of the last answer (milliseconds, 0 for none yet) are too old to refuse by. */
export function shouldRecheckBeforeRefusing(
  now: number,
  lastAnswer: number,
  inFlight: boolean,
): boolean {
  return !inFlight && (lastAnswer === 0 || now - lastAnswer >= RECHECK_FRESH_MS);
}

export interface StockSyncResult {
  /** The list with the new figures; the same one when nothing changed. */
  products: readonly ProductLookupItem[];
  changed: boolean;
  /** There is a new product that the list does not know. */
  needsReload: boolean;
  removedIds: number[];
}

/** Brings what moved in the stock into the products that a till keeps in memory. */
export function applyStockChanges(
  products: readonly ProductLookupItem[],
  changes: readonly StockChange[],
): StockSyncResult {
  if (changes.length === 0) {
    return { products, changed: false, needsReload: false, removedIds: [] };
  }
  const known = new Set(products.map(({ id }) => id));
  const removed = new Set(
    changes.filter(({ deleted, id }) => deleted && known.has(id)).map(({ id }) => id),
  );
  const moved = new Map(
    changes.filter(({ deleted }) => !deleted).map((change) => [change.id, change]),
  );

  const updated = products
    .filter(({ id }) => !removed.has(id))
    .map((product) => withIngredients(withStock(product, moved.get(product.id)), moved));
  const changed = removed.size > 0 || updated.some((product, index) => product !== products[index]);

  return {
    products: changed ? updated : products,
    changed,
    needsReload: [...moved.values()].some(({ created, id }) => created && !known.has(id)),
    removedIds: [...removed],
  };
}

/** A recipe sells as long as its ingredients last, whether or not the till lists them. */
function withIngredients(
  product: ProductLookupItem,
  moved: ReadonlyMap<number, StockChange>,
): ProductLookupItem {
  const ingredients = product.recipeIngredients ?? [];
  const updated = ingredients.map((ingredient) =>
    withStock(ingredient, moved.get(ingredient.ingredientProductId)),
  );
  return updated.some((ingredient, index) => ingredient !== ingredients[index])
    ? { ...product, recipeIngredients: updated }
    : product;
}

/** The same record while the change brings nothing new: what watches it is not redrawn. */
function withStock<T extends { quantityInStock: number; trackStock?: boolean }>(
  record: T,
  change: StockChange | undefined,
): T {
  if (!change) return record;
  const trackStock = change.trackStock !== false;
  const quantityInStock = Number.isFinite(change.quantityInStock)
    ? change.quantityInStock
    : record.quantityInStock;
  const same =
    quantityInStock === record.quantityInStock && trackStock === (record.trackStock !== false);
  return same ? record : { ...record, quantityInStock, trackStock };
}
