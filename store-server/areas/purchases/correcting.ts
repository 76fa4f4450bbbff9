import type { StockMovementReason } from '../../../src/app/core/records/stock';
import { changeValue, costDocument, placeOf, type StockRow } from '../../journals.ts';
import { convertPrice, exact, isNothing } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import type { StoredProduct } from '../catalogue/data.ts';
import { withUncounted } from '../stock/uncounted-movements.ts';
import type { StoredPurchase, StoredPurchaseItem } from './data.ts';

/** What of a product is there, had every delivery been from the start what it is by now. */
export interface Worth {
  quantity: number;
  value: number;
  /** Of one base unit; the latest one when nothing is left. */
  cost: number;
}

/** Nobody knows what these cost: they come in like the others that are there. */
const counted: StockMovementReason[] = [
  'FOUND',
  'MANUAL_CORRECTION',
  'MONTHLY_RECONCILIATION',
  'OPENING_STOCK_CORRECTION',
];

/**
 * Goes through the movements of the shop's own goods: what leaves takes its share of all that is there, and
 * comes back with it.
 */
export function replay(rows: StockRow[]): Worth {
  let [quantity, value, cost] = [0, 0, 0];
  /** Taken before anything was there to take: what comes in next serves it. */
  let missing = 0;
  /** What one cost that left with a document: it comes back at that. */
  const leftAt = new Map<string, number>();

  const comeIn = (amount: number, unitCost: number) => {
    const served = Math.min(missing, amount);
    missing = exact(missing - served);
    quantity = exact(quantity + amount - served);
    value += (amount - served) * unitCost;
    cost = quantity > 0 ? value / quantity : unitCost;
  };
  const leave = (amount: number) => {
    const taken = Math.min(amount, quantity);
    missing = exact(missing + amount - taken);
    quantity = exact(quantity - taken);
    value = quantity * cost;
  };

  for (const row of rows) {
    const { reason, document } = row;
    if (row.quantity < 0) {
      leftAt.set(document, cost);
      leave(-row.quantity);
    } else if (row.quantity > 0) {
      const origin = reason.startsWith('SALE') ? `sale:${row.referenceId}` : document;
      const known = counted.includes(reason) && quantity > 0 ? cost : leftAt.get(origin);
      comeIn(row.quantity, known ?? row.value / row.quantity);
    } else if (document.startsWith('correction:')) {
      // Somebody said what the goods are worth.
      cost = row.unitCostBase;
      value = quantity * cost;
    } else if (!document.startsWith('cost:') && quantity > 0) {
      value += row.value;
      cost = value / quantity;
    }
  }
  return { quantity, value, cost };
}

/** The movements of the shop's own goods as they were entered, without what was cancelled of a purchase. */
function movementsOf(data: StoreData, productId: number): StockRow[] {
  const rows = withUncounted(data, data.stock.where({ productId, lotId: null }));
  const cancelled = new Map<number | null, number>();
  for (const { reason, referenceId, quantity } of rows) {
    if (reason !== 'PURCHASE_CANCEL') continue;
    cancelled.set(referenceId, (cancelled.get(referenceId) ?? 0) - quantity);
  }
  return rows
    .filter(({ reason }) => reason !== 'PURCHASE_CANCEL')
    .map((row) => {
      const gone = row.reason === 'PURCHASE' ? (cancelled.get(row.referenceId) ?? 0) : 0;
      const part = Math.min(gone, row.quantity);
      if (part <= 0) return row;
      cancelled.set(row.referenceId, exact(gone - part));
      return partOf(row, exact(row.quantity - part));
    })
    .sort((a, b) => placeOf(a) - placeOf(b) || a.id - b.id);
}

function partOf(row: StockRow, quantity: number): StockRow {
  const share = quantity / row.quantity;
  const priced = row.priced && { ...row.priced, value: row.priced.value * share };
  return { ...row, quantity, value: row.value * share, priced };
}

/** The same in the currency that the product is priced in. */
function priced(data: StoreData, { pricingCurrency }: StoredProduct, row: StockRow): StockRow {
  const inPrices = (amount: number) => convertPrice(data, amount, null, pricingCurrency) ?? 0;
  const isKept = row.priced && row.priced.currency === pricingCurrency;
  return {
    ...row,
    value: isKept ? row.priced!.value : inPrices(row.value),
    unitCostBase: inPrices(row.unitCostBase),
  };
}

/**
 * Goods cost from now on what they would if all had been right from the start: a purchase is corrected, or what nobody
 * had counted is counted again. What was charged too much or too little for those that left meanwhile goes to the cost
 * of goods sold.
 */
export function costAnew(
  shop: Shop,
  productIds: Iterable<number>,
  { date, referenceId }: Pick<StockRow, 'date' | 'referenceId'>,
): void {
  const { data } = shop;
  for (const productId of new Set(productIds)) {
    const product = productOf(data, productId);
    const movements = movementsOf(data, productId);
    const kept = data.stock.total('value', { productId });
    const value = exact(replay(movements).value - kept);
    if (!isNothing(value)) {
      changeValue(shop, costDocument(data), {
        productId,
        value,
        unitCostBase: 0,
        date,
        referenceId,
      });
      product.costsSince = data.lastIds['stock'];
    }
    setCost(product, costOf(data, product, movements));
  }
}

export function costPurchaseAnew(
  shop: Shop,
  { id: referenceId, date }: StoredPurchase,
  items: StoredPurchaseItem[],
): void {
  const stocked = items.filter(({ isStocked }) => isStocked);
  costAnew(
    shop,
    stocked.map(({ productId }) => productId),
    { date, referenceId },
  );
}

/** Of one base unit, in the pricing currency. Where nothing is left, what somebody has typed since stands. */
function costOf(data: StoreData, product: StoredProduct, movements: StockRow[]): number {
  const { quantity, cost } = replay(movements.map((row) => priced(data, product, row)));
  const { typedCost } = product;
  const isTyped = (row: StockRow) =>
    row.quantity <= 0 || counted.includes(row.reason) || placeOf(row) <= typedCost!.since;
  return quantity === 0 && typedCost && movements.every(isTyped) ? typedCost.cost : exact(cost);
}

/** A delivery that nobody counted may have brought another cost than that of the goods on the shelf. */
function setCost(product: StoredProduct, cost: number): void {
  const { costOnShelf } = product;
  if (!costOnShelf || costOnShelf.cost === product.costPrice) product.costPrice = cost;
  if (costOnShelf) costOnShelf.cost = cost;
}

/** Products of a document that were charged anew since its goods had left, as their purchase was corrected. */
export function chargedAnewSince(data: StoreData, document: string): number[] {
  const isSince = (row: StockRow) =>
    placeOf(row) < (productOf(data, row.productId).costsSince ?? 0);
  const rows = data.stock.where({ document, lotId: null }).filter(isSince);
  return [...new Set(rows.map(({ productId }) => productId))];
}
