import type { StockMovementReason } from '../src/app/core/records/stock';
import type { CurrencyCode } from '../src/app/core/records/values';
import { noteOnAccounts, recountAccounts } from './areas/accounts/balances.ts';
import { shiftFor } from './areas/cash/data.ts';
import { blendIn, pricedValue } from './areas/catalogue/data.ts';
import { credit, debit, imbalance, type LedgerEntry, type LedgerPiece } from './ledger-lines.ts';
import { baseCurrency, bookable, exact, isNothing, otherCurrency } from './money.ts';
import { conflict } from './refusals.ts';
import type { Shop } from './shop.ts';
import { newId, type StoreData } from './state.ts';
import { emptyShelf, moveShelf, ownStock, productOf, type Shelf } from './stock-levels.ts';
import { Table } from './table.ts';

/**
 * Three journals carry the whole store. Whatever a user enters writes its rows here under its own
 * name ("sale:41"), and every stock figure, balance, drawer and report is worked out from the rows.
 * Figures that a till waits for are kept beside them: here, with the products and with the accounts.
 */
export interface JournalData {
  stock: Table<StockRow>;
  cash: Table<CashRow>;
  ledger: Table<LedgerEntry, LedgerPiece>;
  /** All the cash there should be. */
  safe: Partial<Record<CurrencyCode, number>>;
  /** Of the latest entry made in the other currency. */
  latestRate: { entryDate: string; rate: number } | null;
  /** Nothing dated in them is written, dropped or mirrored any more. */
  closedYears: number[];
  /** Counts what moved in the stock; the cursor of the tills' stock feed. */
  stockChanges: number;
  /** The version that has worked out the figures beside the rows. */
  figuresOf: string;
}

export const noJournals = (): JournalData => ({
  stock: new Table({
    by: ['document', 'productId', 'lotId', 'date'],
    also: ['reason', 'quantity', 'value', 'referenceId'],
  }),
  cash: new Table({
    by: ['document', 'shiftId', 'date'],
    also: ['kind', 'currency', 'amount', 'baseAmount'],
  }),
  ledger: new Table<LedgerEntry, LedgerPiece>({
    by: ['document', 'entryDate', 'clientId', 'supplierId', 'shareholderId'],
    also: ['referenceType', 'currencyMode', 'accountCode', 'turnover'],
    pieces: (entry) =>
      entry.lines.map((line) => ({
        ...entry,
        ...line,
        turnover: line.debitAmount - line.creditAmount,
      })),
  }),
  safe: {},
  latestRate: null,
  closedYears: [],
  stockChanges: 0,
  figuresOf: '',
});

export interface StockRow {
  id: number;
  productId: number;
  date: string;
  reason: StockMovementReason;
  /** Signed, in base units. */
  quantity: number;
  unitCostBase: number;
  /** Signed; what the movement did to the value of the stock, in base. */
  value: number;
  referenceId: number | null;
  note: string | null;
  expiryDate: string | null;
  lotId: number | null;
  shareholderId: number | null;
  /** What came in cost in the currency that its product was priced in, when that was not the base. */
  priced?: { value: number; currency: CurrencyCode };
  /** What one base unit costs from now on, in the currency that its product was priced in. */
  typedCost?: number;
  /** Of a corrected document: the number that its first row had, and with it its place among the others. */
  place?: number;
  document: string;
  username: string;
}

export type CashKind =
  | 'SALE'
  | 'SALE_REFUND'
  | 'PURCHASE'
  | 'EXPENSE'
  | 'PAYMENT_IN'
  | 'PAYMENT_OUT'
  | 'CLIENT_REFUND'
  | 'SUPPLIER_REFUND'
  | 'EXCHANGE_IN'
  | 'EXCHANGE_OUT'
  | 'OWNER_IN'
  | 'OWNER_OUT'
  | 'ASSET_IN'
  | 'ASSET_OUT';

export interface CashRow {
  id: number;
  date: string;
  currency: CurrencyCode;
  /** Signed, in `currency`. */
  amount: number;
  baseAmount: number;
  kind: CashKind;
  shiftId: number | null;
  document: string;
  username: string;
}

/** Up to its end everything stands: what lay before a closed year would change it as well. */
const lastClosedYear = (data: StoreData): number => Math.max(0, ...data.closedYears);

export const isClosed = (data: StoreData, date: string): boolean =>
  Number(date.slice(0, 4)) <= lastClosedYear(data);

export function refuseClosedYear(data: StoreData, date: string): void {
  if (!isClosed(data, date)) return;
  const year = lastClosedYear(data);
  throw conflict({
    en: `The year ${year} is closed. Nothing in it or before it can change.`,
    ar: `سنة ${year} مقفلة. لا يمكن تغيير شيء فيها أو قبلها.`,
  });
}

/** The day itself, or the first one after closed years: for what must still catch up. */
export const openDay = (data: StoreData, date: string): string =>
  isClosed(data, date) ? `${lastClosedYear(data) + 1}-01-01` : date;

/** Tells the tills that a product's stock, or how it is kept, has changed. */
export function noteStockChange(data: StoreData, productId: number): void {
  productOf(data, productId).stockChange = ++data.stockChanges;
}

type NewStockRow = Pick<StockRow, 'productId' | 'reason' | 'quantity' | 'unitCostBase'> &
  Partial<Omit<StockRow, 'id' | 'document' | 'username'>>;

/**
 * `value` is quantity × unit cost unless given: the change for a new cost. Whatever comes in is blended
 * into the average cost with it.
 */
export function addStock(shop: Shop, document: string, row: NewStockRow): StockRow {
  const { data, now, user } = shop;
  const unitCostBase = bookable(row.unitCostBase);
  const quantity = bookable(row.quantity);
  const added: StockRow = {
    date: now,
    referenceId: null,
    note: null,
    expiryDate: null,
    lotId: null,
    shareholderId: null,
    ...row,
    id: newId(data, 'stock'),
    quantity,
    unitCostBase,
    value: bookable(row.value ?? quantity * unitCostBase),
    document,
    username: user.username,
  };
  refuseClosedYear(data, added.date);
  const product = productOf(data, added.productId);
  if (added.lotId === null) {
    const value = added.priced?.value ?? pricedValue(data, product, quantity, added.value);
    const currency = product.pricingCurrency;
    if (currency) added.priced = { value, currency };
    if (quantity >= 0) blendIn(product, quantity, value);
  }
  data.stock.append(added);
  const { shelf } = product;
  product.shelf =
    shelf.value === undefined ? countShelf(data, product.id) : moveShelf(shelf, added);
  noteStockChange(data, product.id);
  // What a cancelled purchase leaves over is no rounding: it is looked at by itself.
  if (quantity < 0 && added.reason !== 'PURCHASE_CANCEL') {
    // Among earlier movements, it leaves what was charged wrongly for the goods sold since; so does what was sold while
    // nobody counted.
    const isLate = document.startsWith('uncounted:');
    const earlier = added.place === undefined ? null : added.referenceId;
    const referenceId = isLate ? added.productId : earlier;
    clearValue(shop, { ...added, referenceId });
  }
  return added;
}

/**
 * With the last piece goes what rounding or a changed rate has left over: it is a change of cost. `referenceId` names
 * the document that it follows from.
 */
export function clearValue(
  shop: Shop,
  {
    productId,
    date,
    referenceId = null,
  }: Pick<StockRow, 'productId' | 'date'> & Partial<Pick<StockRow, 'referenceId'>>,
): void {
  const product = productOf(shop.data, productId);
  const { value = 0 } = product.shelf;
  // Less than half a cent waits for more: nobody would find it in the journal.
  if (ownStock(product) !== 0 || Math.abs(value) < 0.005) return;
  const change = { productId, date, referenceId, value: -value, unitCostBase: 0 };
  changeValue(shop, costDocument(shop.data), change);
}

/** Names a change of cost that follows from something else. */
export const costDocument = (data: StoreData): string => `cost:${newId(data, 'costChange')}`;

type NewValue = Omit<NewStockRow, 'reason' | 'quantity'> & { value: number };

/**
 * Goods on hand are worth more or less than before. What follows from a document, named by `referenceId`, was
 * charged too much or too little for goods that were sold.
 */
export function changeValue(shop: Shop, document: string, row: NewValue): void {
  const { value, date } = addStock(shop, document, {
    ...row,
    reason: 'COST_REVALUATION',
    quantity: 0,
  });
  const change = value < 0 ? 'Decreased' : 'Increased';
  addEntry(shop, document, {
    entryDate: date,
    referenceType: 'COST_ADJUSTMENT',
    lines: [
      debit('1300', value, `InventoryValue${change}`),
      credit(row.referenceId ? '5100' : '5250', value, 'CostRevaluationOffset'),
    ],
  });
}

type NewCashRow = Pick<CashRow, 'currency' | 'amount' | 'baseAmount' | 'kind'> &
  Partial<Pick<CashRow, 'date' | 'shiftId'>>;

/**
 * Money in (above 0) or out of the drawer. Nothing moved leaves no row. Documents that can be posted
 * anew keep their `shiftId`; for the others it is worked out here.
 */
export function addCash(shop: Shop, document: string, row: NewCashRow): void {
  const { data, now, user } = shop;
  const date = row.date ?? now;
  refuseClosedYear(data, date);
  if (row.amount === 0 && isNothing(row.baseAmount)) return;
  const added: CashRow = {
    id: newId(data, 'cash'),
    date,
    currency: row.currency,
    amount: bookable(row.amount),
    baseAmount: bookable(row.baseAmount),
    kind: row.kind,
    shiftId: row.shiftId === undefined ? shiftFor(shop, date) : row.shiftId,
    document,
    username: user.username,
  };
  data.cash.append(added);
  data.safe[added.currency] = exact((data.safe[added.currency] ?? 0) + added.amount);
}

type NewEntry = Pick<LedgerEntry, 'referenceType' | 'lines'> &
  Partial<Omit<LedgerEntry, 'id' | 'status' | 'document'>>;

/** Lines of amount 0 are left out; an entry without any is not written. */
export function addEntry(shop: Shop, document: string, entry: NewEntry): LedgerEntry | null {
  const { data, now } = shop;
  const lines = entry.lines.filter((each) => each.debitAmount !== each.creditAmount);
  if (!isNothing(imbalance(lines))) {
    throw new Error(`Debits and credits of ${document} differ by ${imbalance(lines)}.`);
  }
  const added: LedgerEntry = {
    referenceId: null,
    receiptNumber: null,
    paymentGroupId: null,
    settledSaleId: null,
    settledPurchaseId: null,
    currencyMode: null,
    currencyRate: null,
    ...entry,
    id: newId(data, 'ledger'),
    entryDate: (entry.entryDate ?? now).slice(0, 10),
    status: 'POSTED',
    document,
    lines,
  };
  // A year that earlier versions left open before a closed one can still be closed itself.
  if (added.referenceType !== 'PERIOD_CLOSE') refuseClosedYear(data, added.entryDate);
  if (lines.length === 0) return null;
  data.ledger.append(added);
  noteOnAccounts(data, added);
  noteRate(data, added);
  return added;
}

function noteRate(data: StoreData, { currencyMode, currencyRate, entryDate }: LedgerEntry): void {
  if (!currencyMode || currencyMode === baseCurrency(data)) return;
  if (data.latestRate && data.latestRate.entryDate > entryDate) return;
  data.latestRate = { entryDate, rate: currencyRate ?? 1 };
}

/**
 * Drops all rows of a document, so that it can be posted anew. Returns the place that its goods had among
 * the movements.
 */
export function unpost(shop: Shop, document: string): number | undefined {
  const { data } = shop;
  const stock = data.stock.where({ document });
  for (const row of stock) {
    refuseClosedYear(data, row.date);
    data.stock.remove(row);
  }
  for (const productId of new Set(stock.map((row) => row.productId))) {
    productOf(data, productId).shelf = countShelf(data, productId);
    noteStockChange(data, productId);
  }
  dropCash(data, document);
  const entries = data.ledger.where({ document });
  for (const entry of entries) {
    refuseClosedYear(data, entry.entryDate);
    data.ledger.remove(entry);
  }
  recountAccounts(data, entries);
  if (entries.some(({ entryDate }) => entryDate === data.latestRate?.entryDate)) recountRate(data);
  return stock[0] && placeOf(stock[0]);
}

/** Where a movement stands among the others, whenever it was written anew. */
export const placeOf = ({ place, id }: StockRow): number => place ?? id;

/** Worked out from all rows of the product. */
export const countShelf = (data: StoreData, productId: number): Shelf =>
  data.stock.copies({ productId }).reduce(moveShelf, emptyShelf());

function dropCash(data: StoreData, document: string): void {
  for (const row of data.cash.where({ document })) {
    refuseClosedYear(data, row.date);
    data.safe[row.currency] = exact(data.safe[row.currency]! - row.amount);
    data.cash.remove(row);
  }
}

export function recountCash(data: StoreData): void {
  data.safe = Object.fromEntries(data.cash.totals('currency', 'amount'));
}

export function recountRate(data: StoreData): void {
  data.latestRate = null;
  const currencyMode = otherCurrency(data);
  const newest = { by: 'entryDate', direction: 'desc', skip: 0, take: 1 } as const;
  for (const entry of data.ledger.part({ currencyMode }, newest)) noteRate(data, entry);
}

/**
 * Cancels a document that stays in the lists: its ledger lines are written once more with debit and
 * credit exchanged, and its cash rows go, so that the drawer of its own day corrects itself.
 */
export function mirror(shop: Shop, document: string, date: string): void {
  const { data } = shop;
  const posted = data.ledger.where({ document }).filter(({ status }) => status === 'POSTED');
  for (const entry of posted) {
    refuseClosedYear(data, entry.entryDate);
    entry.status = 'REVERSED';
    addEntry(shop, document, {
      ...entry,
      entryDate: date,
      paymentGroupId: null,
      lines: entry.lines.map((each) => ({
        ...each,
        debitAmount: each.creditAmount,
        creditAmount: each.debitAmount,
        ...(each.native !== undefined && { native: -each.native }),
      })),
    });
  }
  dropCash(data, document);
}
