import type { StockMovementReason } from '../../../src/app/core/records/stock';
import {
  changeValue,
  clearValue,
  costDocument,
  openDay,
  placeOf,
  type StockRow,
} from '../../journals.ts';
import { convertPrice, exact, isNothing, sum } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { byId, newId, type StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import type { Wanted } from '../../table.ts';
import { keepsStock, type StoredProduct } from '../catalogue/data.ts';
import { type Moved, withUncounted } from '../stock/uncounted-movements.ts';
import type { StoredPurchaseItem } from './data.ts';
import { chargeSinceCounted } from './uncounted-costs.ts';

/** What of a product is there, had every delivery been from the start what it is by now. */
interface Worth {
  quantity: number;
  /** Of one base unit, in the currency that it is priced in; the latest one when nothing is left. */
  cost: number;
  /** By month, what its movements did to the value; with today by itself where a correction is worked out. */
  months: Map<string, number>;
  /** By month, what of this no sale was charged: it became others, was made of others, or changed rates had left it. */
  unsold: Map<string, number>;
  /** By document, how much more than what was booked with it. */
  documents: Map<string, number>;
  /** What was found when none was left, at the cost of the latest ones: the numbers of these movements. */
  likeLatest: Set<number>;
}

/** Nobody knows what these cost: they come in like the others that are there. */
const counted: StockMovementReason[] = [
  'FOUND',
  'MANUAL_CORRECTION',
  'MONTHLY_RECONCILIATION',
  'OPENING_STOCK_CORRECTION',
];

/** Between ingredients and what is made of them, value only moves inside the stock. */
const making: StockMovementReason[] = ['MANUFACTURING_CONSUMPTION', 'MANUFACTURING_PRODUCTION'];

interface Replayed extends Moved {
  /** What the journal says, in base, where `value` is meant to be another or is in another currency. */
  booked?: number;
  /** What one of that currency was worth in base. */
  rate?: number;
}

/**
 * Goes through the movements of the shop's own goods: what leaves takes its share of all that is there, and
 * comes back with it.
 */
function replay(
  rows: Replayed[],
  periodOf = monthOf,
  likeLatest: Worth['likeLatest'] = new Set(),
): Worth {
  let [quantity, value, cost] = [0, 0, 0];
  /** Taken before anything was there to take: what comes in next serves it. */
  const missing: { row: StockRow; amount: number }[] = [];
  /**
   * What one cost that left with a document: it comes back at that. Others may come back with it, of a lot that was
   * settled meanwhile.
   */
  const leftAt = new Map<string, number>();
  const months = new Map<string, number>();
  const unsold = new Map<string, number>();
  const documents = new Map<string, number>();
  const foundLikeLatest = new Set<number>();
  let rate = 1;
  /** What is there in base, at the rates of its movements. */
  let held = 0;

  const differ = (row: StockRow, change: number) => {
    addTo(documents, row.document, change);
    if (making.includes(row.reason)) addTo(unsold, periodOf(row), change);
  };
  const note = (row: StockRow, change: number) => {
    held += change * rate;
    addTo(months, periodOf(row), change * rate);
    differ(row, change * rate);
  };
  const comeIn = (amount: number, unitCost: number, row: StockRow) => {
    let rest = amount;
    while (rest > 0 && missing.length > 0) {
      const first = missing[0]!;
      const part = Math.min(first.amount, rest);
      // Charged to what had taken them, in its month.
      note(first.row, -part * unitCost);
      note(row, part * unitCost);
      rest = exact(rest - part);
      first.amount = exact(first.amount - part);
      if (first.amount === 0) missing.shift();
    }
    quantity = exact(quantity + rest);
    value += rest * unitCost;
    cost = quantity > 0 ? value / quantity : unitCost;
  };
  const leave = (amount: number, row: StockRow) => {
    const taken = Math.min(amount, quantity);
    if (amount > taken) missing.push({ row, amount: exact(amount - taken) });
    quantity = exact(quantity - taken);
    value = quantity * cost;
  };

  for (const row of rows) {
    const { reason, document } = row;
    const before = value;
    rate = row.rate ?? rate;
    if (row.quantity < 0) {
      leftAt.set(`${document} ${row.unitCostBase}`, cost * rate);
      leave(-row.quantity, row);
    } else if (row.quantity > 0) {
      const origin = reason.startsWith('SALE') ? `sale:${row.referenceId}` : document;
      const booked = row.value / row.quantity;
      const isFound = counted.includes(reason);
      if (isFound && quantity === 0 && isNothing(booked - cost)) foundLikeLatest.add(row.id);
      const left = leftAt.get(`${origin} ${row.unitCostBase}`);
      const isLikeOthers = isFound && (quantity > 0 || likeLatest.has(row.id));
      const known = left === undefined ? booked : left / rate;
      comeIn(row.quantity, isLikeOthers ? cost : known, row);
    } else if (document.startsWith('correction:')) {
      // Somebody said what the goods are worth.
      cost = row.unitCostBase;
      value = quantity * cost;
    } else if (!document.startsWith('cost:') && quantity > 0) {
      value += row.value;
      cost = value / quantity;
    }
    note(row, value - before);
    differ(row, -(row.booked ?? row.value));
    if (row.quantity < 0 && quantity === 0) {
      // With the last piece goes what changed rates have left over.
      addTo(months, periodOf(row), -held);
      addTo(unsold, periodOf(row), -held);
      held = 0;
    }
  }
  return { quantity, cost, months, unsold, documents, likeLatest: foundLikeLatest };
}

const monthOf = ({ date }: { date: string }): string => date.slice(0, 7);

function addTo(months: Map<string, number>, month: string, value: number): void {
  months.set(month, (months.get(month) ?? 0) + value);
}

/** By product, what its documents do to its value beyond what was booked with them. */
type Changes = Map<number, Worth['documents']>;

/** Takes goods out again that had come with a purchase which is cancelled by now; some may have gone back before. */
function undoneAmong(rows: StockRow[]): (row: StockRow) => boolean {
  const isCancel = ({ reason }: StockRow) => reason === 'PURCHASE_CANCEL';
  const cancelled = new Set(rows.filter(isCancel).map(({ referenceId }) => referenceId));
  return (row) =>
    isCancel(row) || (row.reason === 'PURCHASE_RETURN' && cancelled.has(row.referenceId));
}

/** What a supplier gave back for goods beyond their average cost was no cost of sales, nor is it when that is undone. */
function overpaid(rows: StockRow[], { reason, referenceId, quantity, value }: StockRow): number {
  if (reason !== 'PURCHASE_RETURN') return 0;
  const isBought = (row: StockRow) => row.reason === 'PURCHASE' && row.referenceId === referenceId;
  const bought = rows.filter(isBought);
  const all = sum(bought, (row) => row.quantity);
  return all ? (sum(bought, (row) => row.value) / all) * quantity - value : 0;
}

/**
 * The movements of the shop's own goods as they were entered, without what was cancelled of a purchase. What was made
 * here cost what its ingredients do by now.
 */
function movementsOf(data: StoreData, productId: number, known: Changes = new Map()): Replayed[] {
  const rows = withUncounted(data, data.stock.copies({ productId, lotId: null }));
  const gone = new Map<StockRow, number>();
  const isUndone = undoneAmong(rows);
  for (const { referenceId, quantity, unitCostBase } of rows.filter(isUndone)) {
    // Two lines of a purchase can have brought the same goods at different costs.
    const offBy = (line: StockRow) => Math.abs(line.unitCostBase - unitCostBase);
    const lines = rows
      .filter((row) => row.reason === 'PURCHASE' && row.referenceId === referenceId)
      .sort((a, b) => offBy(a) - offBy(b));
    let rest = -quantity;
    for (const line of lines) {
      const before = gone.get(line) ?? 0;
      const part = Math.min(rest, line.quantity - before);
      gone.set(line, before + part);
      rest -= part;
    }
  }
  return rows
    .filter((row) => !isUndone(row))
    .map((row) => {
      if (row.reason === 'MANUFACTURING_PRODUCTION') return madeAnew(data, row, known);
      return gone.get(row) ? partOf(row, exact(row.quantity - gone.get(row)!)) : row;
    })
    .sort((a, b) => placeOf(a) - placeOf(b) || a.id - b.id);
}

function partOf(row: StockRow, quantity: number): StockRow {
  const share = quantity / row.quantity;
  const priced = row.priced && { ...row.priced, value: row.priced.value * share };
  return { ...row, quantity, value: row.value * share, priced };
}

function madeAnew(data: StoreData, row: StockRow, known: Changes): Replayed {
  const used = data.stock.copies({ document: row.document, lotId: null });
  const ingredients = new Set(used.map(({ productId }) => productId));
  ingredients.delete(row.productId);
  const value =
    row.value - sum(ingredients, (id) => changesOf(data, id, known).get(row.document) ?? 0);
  const booked = row.value;
  if (booked === 0) return { ...row, value, booked, priced: undefined };
  const priced = row.priced && {
    ...row.priced,
    value: (row.priced.value * value) / booked,
  };
  return { ...row, value, booked, priced };
}

function changesOf(data: StoreData, productId: number, known: Changes): Worth['documents'] {
  if (!known.has(productId)) {
    // Two products can have been made of each other in turn.
    known.set(productId, new Map());
    known.set(productId, replay(pricedMovements(data, productId, known)).documents);
  }
  return known.get(productId)!;
}

/** These products and all that was made of them, or of what was made of them. */
function withMade(data: StoreData, productIds: Iterable<number>): Set<number> {
  const all = new Set(productIds);
  for (const productId of all) {
    const used = { productId, reason: 'MANUFACTURING_CONSUMPTION' } as const;
    for (const { referenceId } of data.stock.copies(used)) {
      all.add(byId(data.manufactured, referenceId!)!.productId);
    }
  }
  return all;
}

/** The same in the currency that the product is priced in. */
function pricedMovements(data: StoreData, productId: number, known?: Changes): Replayed[] {
  const { pricingCurrency } = productOf(data, productId);
  const inPrices = (amount: number) => convertPrice(data, amount, null, pricingCurrency) ?? 0;
  let rate: number | undefined;
  return movementsOf(data, productId, known).map((row) => {
    const isKept = row.priced && row.priced.currency === pricingCurrency;
    // What nobody counted, and what left in earlier versions, was worth what the movement before it says.
    const byRate = rate ? row.value / rate : inPrices(row.value);
    const value = isKept ? row.priced!.value : byRate;
    if (value && row.value) rate = row.value / value;
    const typedCost = isKept ? row.typedCost : undefined;
    const unitCostBase = typedCost ?? inPrices(row.unitCostBase);
    return { ...row, value, unitCostBase, booked: row.booked ?? row.value, rate };
  });
}

interface Costs extends Omit<Worth, 'months'> {
  /** What one costs, in the pricing currency. */
  costPrice: number;
  /** By month, what the books lack to say the same. */
  gaps: Map<string, number>;
  /** By month, the last time at which its goods moved. */
  dates: Map<string, string>;
}

function costsOf({ data, now }: Shop, productId: number, likeLatest?: Worth['likeLatest']): Costs {
  // Today's profit is looked at by itself.
  const today = now.slice(0, 10);
  const periodOf = (row: { date: string }) => (row.date.startsWith(today) ? today : monthOf(row));
  const product = productOf(data, productId);
  const movements = pricedMovements(data, productId);
  const { months: gaps, ...worth } = replay(movements, periodOf, likeLatest);
  const dates = new Map<string, string>();
  /** The replay has never had cancelled purchases. */
  const begun = new Map<string, string>();
  const own: Replayed[] = data.stock.copies({ productId });
  const isUndone = undoneAmong(own);
  for (const row of [
    ...own.filter(({ document }) => !document.startsWith('uncounted:')),
    ...movements.filter((each) => each.isUncounted),
  ]) {
    const { referenceId, document } = row;
    const origin = isUndone(row) ? `purchase:${referenceId}` : document;
    const month = begun.get(origin) ?? periodOf(row);
    if (origin.startsWith('purchase')) begun.set(origin, month);
    if (isUndone(row)) addTo(worth.unsold, month, overpaid(own, row));
    addTo(gaps, month, -(row.booked ?? row.value));
    if (periodOf(row) === month && row.date > (dates.get(month) ?? '')) dates.set(month, row.date);
  }
  const costPrice = product.costOnShelf?.cost ?? product.costPrice;
  return { ...worth, costPrice, gaps, dates };
}

/**
 * Something is corrected that had moved goods: they cost from then on what they would if it had been right from the
 * start. What left meanwhile was charged too much or too little, and that goes to the cost of goods sold of its month.
 */
export class CostCorrection {
  private readonly shop: Shop;
  private readonly before: Map<number, Costs>;

  /** Made before anything is changed. */
  constructor(shop: Shop, productIds: Iterable<number>) {
    this.shop = shop;
    this.before = new Map(
      [...withMade(shop.data, productIds)].map((id) => [id, costsOf(shop, id)]),
    );
  }

  /** Once all is posted as it should have been. Where more or less was only sold, each piece keeps its cost. */
  book({ referenceId, isSold }: Pick<StockRow, 'referenceId'> & { isSold?: boolean }): void {
    const { shop } = this;
    const { data } = shop;
    for (const [productId, before] of this.before) {
      const after = costsOf(shop, productId, isSold ? undefined : before.likeLatest);
      const unsold = changesBy(before.unsold, after.unsold);
      for (const [month, all] of changesBy(before.gaps, after.gaps)) {
        const date = openDay(data, after.dates.get(month) ?? shop.now);
        const kept = unsold.get(month) ?? 0;
        for (const [value, follows] of [
          [exact(all - kept), referenceId],
          [exact(kept), null],
        ] as const) {
          if (isNothing(value)) continue;
          const change = { productId, value, unitCostBase: 0, date, referenceId: follows };
          changeValue(shop, costDocument(data), change);
          productOf(data, productId).costsSince = data.lastIds['stock'];
        }
      }
      chargeSales(data, productId, before.documents, after.documents);
      setCost(data, productId, before, after, isSold);
      const { costOnShelf } = productOf(data, productId);
      if (costOnShelf) chargeSinceCounted(shop, productId, before.costPrice, costOnShelf.cost);
      clearValue(shop, { productId, date: shop.now, referenceId });
    }
  }
}

/** How much the figures of two maps differ, by a name that follows from their keys; those without one don't count. */
function changesBy(
  before: Map<string, number>,
  after: Map<string, number>,
  nameOf: (key: string) => string | undefined = (key) => key,
): Map<string, number> {
  const changes = new Map<string, number>();
  for (const key of new Set([...before.keys(), ...after.keys()])) {
    const name = nameOf(key);
    if (name) addTo(changes, name, (after.get(key) ?? 0) - (before.get(key) ?? 0));
  }
  return changes;
}

/**
 * The lists show what each sale has cost by now; what was booked with it stays. `before` is what they show already of
 * the changes.
 */
function chargeSales(
  data: StoreData,
  productId: number,
  before: Worth['documents'],
  after: Worth['documents'],
): void {
  const saleOf = (document: string) => /^sale:(\d+)$/.exec(document)?.[1];
  for (const [saleId, change] of changesBy(before, after, saleOf)) {
    const value = exact(change);
    if (isNothing(value)) continue;
    const id = newId(data, 'saleCost');
    data.saleCosts.append({ id, saleId: Number(saleId), productId, value });
  }
}

function setCost(
  data: StoreData,
  productId: number,
  before: Costs,
  after: Costs,
  isSold = false,
): void {
  const product = productOf(data, productId);
  const { costOnShelf, typedCost } = product;
  // What the goods were kept at beside all this stays with them.
  const isAsBefore = after.quantity === 0 || (isSold && before.quantity > 0);
  const share = isAsBefore ? 1 : before.quantity / after.quantity;
  const cost = exact(after.cost + (before.costPrice - before.cost) * share);
  // With nothing left somebody may have typed another cost since.
  const isTyped = cost < 0 && after.quantity === 0;
  const isUnknown = after.quantity === 0 && after.cost === 0;
  const typed = isTyped ? before.costPrice : isUnknown ? typedCost : undefined;
  const costPrice = typed ?? Math.max(cost, 0);
  // A delivery that nobody counted may have brought another one since.
  if (!costOnShelf || costOnShelf.cost === product.costPrice) product.costPrice = costPrice;
  if (costOnShelf) costOnShelf.cost = costPrice;
}

/**
 * Goods that nobody had counted for a while cost what they would if they had been counted all the time, and so does what
 * was made of them.
 */
export function costAnew(shop: Shop, product: StoredProduct): void {
  const { data } = shop;
  for (const productId of withMade(data, [product.id])) {
    const { quantity, cost, gaps, dates, documents } = costsOf(shop, productId);
    const listed = data.saleCosts.totals('saleId', 'value', { productId });
    const before = new Map([...listed].map(([id, value]) => [`sale:${id}`, value]));
    chargeSales(data, productId, before, documents);
    const costed = productOf(data, productId);
    for (const [month, gap] of gaps) {
      const value = exact(gap);
      if (isNothing(value)) continue;
      const date = openDay(data, dates.get(month) ?? shop.now);
      // It follows from many sales.
      const change = { productId, value, unitCostBase: 0, date, referenceId: productId };
      changeValue(shop, costDocument(data), change);
      costed.costsSince = data.lastIds['stock'];
    }
    if (quantity > 0) costed.costPrice = exact(cost);
  }
}

/** Of the lines of a purchase, the products whose stock has a cost of its own. */
export const costedProducts = (data: StoreData, items: StoredPurchaseItem[]): number[] =>
  items
    .filter(({ productId, isStocked }) => isStocked || keepsStock(productOf(data, productId)))
    .map(({ productId }) => productId);

/** Products of a document that were charged anew since its goods had left, as their purchase was corrected. */
export function chargedAnewSince(data: StoreData, wanted: Wanted<StockRow>): number[] {
  const isSince = (row: StockRow) =>
    placeOf(row) < (productOf(data, row.productId).costsSince ?? 0);
  const rows = data.stock.copies({ ...wanted, lotId: null }).filter(isSince);
  return [...new Set(rows.map(({ productId }) => productId))];
}
