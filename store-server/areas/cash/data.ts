import type { Right } from '../permissions.ts';
import { wordsOf } from '../../../src/app/core/text/search-text.ts';
import type { CurrencyExchange, ExpenseCategory } from '../../../src/app/core/records/cash';
import { localTime, type Denomination } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { Table } from '../../table.ts';

/** A search looks through `words`. */
type ExpensePiece = StoredExpense & { words: string };

export interface CashData {
  shifts: StoredShift[];
  expenses: Table<StoredExpense, ExpensePiece>;
  /** Those that the shop added itself, oldest first. */
  expenseTypes: ExpenseCategory[];
  exchanges: CurrencyExchange[];
  ownersCash: StoredOwnersCash[];
}

export const noCash = (): CashData => ({
  shifts: [],
  expenses: new Table<StoredExpense, ExpensePiece>({
    by: ['date', 'shiftId', 'purchaseId', 'category'],
    also: ['cancelled', 'baseAmount', 'workerId', 'words'],
    extra: ({ category, notes, username }) => ({ words: wordsOf(category, notes, username) }),
  }),
  expenseTypes: [],
  exchanges: [],
  ownersCash: [],
});

/** Cash as it was counted. */
interface Money extends Denomination {
  amount: number;
}

/** Amounts in base. */
export interface StoredShift {
  id: number;
  username: string;
  openedAt: string;
  startingCash: number;
  /** The same as it was counted. Shifts of earlier versions only know what it was worth. */
  opening?: Money;
  notes: string | null;
  /** Fixed from then on, whatever is entered for its time later. */
  closed: {
    at: string;
    expectedCash: number;
    actualCash: number;
    difference?: number;
    /** At which it was counted, if not in base. */
    currencyRate?: number;
  } | null;
}

export interface StoredExpense extends Denomination {
  id: number;
  category: string;
  amount: number;
  baseAmount: number;
  notes: string | null;
  date: string;
  cancelled: boolean;
  username: string;
  shiftId: number | null;
  purchaseId: number | null;
  workerId: number | null;
}

/** Cash that a partner puts in or takes out. */
export interface StoredOwnersCash extends Denomination {
  id: number;
  partnerId: number;
  type: 'CONTRIBUTION' | 'WITHDRAWAL';
  totalAmount: number;
  baseAmount: number;
  notes: string | null;
  date: string;
  createdAt: string;
  shiftId: number | null;
  cancelled: { reason: string; at: string } | null;
}

export const openShiftOf = ({ data, user }: Shop): StoredShift | undefined =>
  data.shifts.find((shift) => !shift.closed && shift.username === user.username);

/**
 * The shift whose drawer a new document's cash moves through: that of who enters it. What is dated before
 * the day on which it was entered never touched this drawer.
 */
export const shiftFor = (
  shop: Shop,
  date: string,
  shift = openShiftOf(shop),
  enteredAt = shop.now,
): number | null => (shift && date.slice(0, 10) >= enteredAt.slice(0, 10) ? shift.id : null);

const shiftWith = ({ data }: Shop, id?: number | null): StoredShift | undefined =>
  data.shifts.find((shift) => shift.id === id);

/** A sale that is sent sooner has not waited on a device. */
const LEAST_WAIT_MS = 10_000;

/**
 * The shift that a sale belongs to, and when it was made. One that waited on a device may be sent by a
 * colleague, long after its shift was closed. Its key holds the time at which it was made; without that,
 * a till could name any drawer.
 */
export function shiftOfSale(shop: Shop, named?: number | null, key?: string | null) {
  const [, ms] = /^sale_(\d{13})_/.exec(key ?? '') ?? [];
  const madeAt = ms && localTime(new Date(Number(ms)));
  const shift = shiftWith(shop, named);
  const hasWaited = Number(ms) < Date.now() - LEAST_WAIT_MS;
  const isItsOwn =
    hasWaited &&
    madeAt &&
    shift &&
    madeAt >= shift.openedAt &&
    !(shift.closed && madeAt > shift.closed.at);
  return isItsOwn ? { shift, madeAt } : { shift: openShiftOf(shop), madeAt: shop.now };
}

/** The shift of a document that may have been moved to another day. */
export const shiftAfterEdit = (
  shop: Shop,
  before: { date: string; shiftId: number | null },
  date: string,
): number | null =>
  date.slice(0, 10) === before.date.slice(0, 10)
    ? before.shiftId
    : shiftFor(shop, date, shiftWith(shop, before.shiftId));

/** What owners put in and took, in cash and in goods. */
export const mayReadOwners: Right[] = ['PAGE_EXPENSES', 'PAGE_PAYMENTS', 'PAGE_CASH_BOOK'];
