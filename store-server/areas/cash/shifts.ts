/*
 * Opens and closes cashiers' shifts and compares the cash counted in a drawer with what should be
 * in it. The expected cash is not stored while a shift is open: it is added up from the opening
 * cash and the movements that carry the shift's id. Closing works it out a last time and stores it
 * with the count and the difference, and from then on replies use those stored figures. The detail
 * view adds the sales, purchases and expenses of the shift.
 */
import type {
  Shift,
  ShiftCloseRequest,
  ShiftDetail,
  ShiftOpenRequest,
} from '../../../src/app/core/records/cash';
import { currency, num, optional, record, text, type Reader } from '../../fields.ts';
import {
  baseCurrency,
  convert,
  currencies,
  denomination,
  exact,
  fromBase,
  round,
  sharedRate,
  sum,
  toBase,
  type Denomination,
} from '../../money.ts';
import { badRequest, conflict, forbidden } from '../../refusals.ts';
import { refuseUnlessShown } from '../../revisions.ts';
import { find, paged, route, signedIn } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { mayDo } from '../permissions.ts';
import { traded } from '../accounting/trade.ts';
import { Settlements } from '../accounts/invoices.ts';
import { purchaseReply } from '../purchases/listing.ts';
import { saleReply } from '../sales/listing.ts';
import { openShiftOf, type StoredExpense, type StoredShift } from './data.ts';
import { expenseReply, isPersonal } from './expenses.ts';

/**
 * What must be in the drawer, in base. The same notes are worth more or less at another rate, but they are
 * the same notes: each currency is added up as such.
 */
function expectedCash(data: StoreData, shift: StoredShift, rate = sharedRate(data).rate): number {
  const moved = data.cash.totals('currency', 'amount', { shiftId: shift.id });
  const base = baseCurrency(data);
  // A shift stored without its opening notes is treated as opened in the currency of the books, at
  // rate 1.
  const { opening = { amount: shift.startingCash, currencyMode: base, currencyRate: 1 } } = shift;
  // Example in dollar books: 1400 pounds at opening and 700 from a sale are 2100 pounds, at 140
  // worth 15. Converting the sum and not each movement at its own rate keeps a rate change from
  // looking like missing cash. The opening rate serves when no shared rate is set.
  return sum(currencies(data), (currency) => {
    const amount =
      (moved.get(currency) ?? 0) + (opening.currencyMode === currency ? opening.amount : 0);
    return convert(amount, currency, base, rate ?? opening.currencyRate);
  });
}

/** Nobody can count less than half a pound or half a cent. */
function differenceOf(data: StoreData, counted: number, expected: number, money: Denomination) {
  const difference = round(counted - expected, 2);
  const smallest = money.currencyMode === 'SYP' ? 0.5 : 0.005;
  // The gap is measured in the currency that was counted. 192.53 dollars at 15,130 are 2,912,978.9
  // pounds against an expected 2,913,000: 21.1 pounds short, but only 0.0014 dollars, so the
  // difference is 0.
  return Math.abs(exact(fromBase(data, counted - expected, money))) <= smallest ? 0 : difference;
}

export function shiftReply(data: StoreData, shift: StoredShift): Shift {
  const { id, username, openedAt, startingCash, opening, notes, closed } = shift;
  // A rate is shown only if the drawer was opened in another currency than that of the books.
  const isOther = opening && opening.currencyMode !== baseCurrency(data);
  // For an open shift the expected cash is worked out anew at each reading and the difference is
  // null. A closed shift stored without a difference gets it from its two cash figures.
  return {
    id,
    status: closed ? 'CLOSED' : 'OPEN',
    username,
    openedAt,
    closedAt: closed?.at ?? null,
    startingCash,
    expectedCash: closed?.expectedCash ?? expectedCash(data, shift),
    actualCash: closed?.actualCash ?? null,
    difference: closed && (closed.difference ?? round(closed.actualCash - closed.expectedCash, 2)),
    openingRate: isOther ? opening.currencyRate : null,
    closingRate: closed?.currencyRate ?? null,
    notes,
  };
}

export function openShift(shop: Shop, request: ShiftOpenRequest): StoredShift {
  const { data, now, user } = shop;
  // One open shift per user, so that a sale without a named shift has a single drawer to go to.
  if (openShiftOf(shop))
    throw conflict({ en: 'You already have an open shift.', ar: 'لديك وردية مفتوحة من قبل.' });
  const money = denomination(data, request.currencyMode, request.currencyRate);
  // Keeps the opening cash both in base and as the notes counted. The notes are needed to value
  // the drawer at a later rate: 1,400,000 pounds are 10,000 dollars at 140 but 9,655.17 at 145.
  const shift: StoredShift = {
    id: newId(data, 'shift'),
    username: user.username,
    openedAt: now,
    startingCash: toBase(data, request.startingCash, money),
    opening: { amount: request.startingCash, ...money },
    notes: request.notes?.trim() || null,
    closed: null,
  };
  data.shifts.push(shift);
  return shift;
}

export function closeShift(shop: Shop, shift: StoredShift, request: ShiftCloseRequest): void {
  const { data, now, user } = shop;
  if (shift.username !== user.username && !mayDo(user, ['ADMIN'])) throw forbidden();
  if (shift.closed)
    throw conflict({ en: 'This shift has already been closed.', ar: 'هذه الوردية مغلقة من قبل.' });
  // Compares at the shared rate, because that is how shiftReply gives the figure for an open
  // shift. It must run before anything is written, so that a refused close leaves the shift open.
  refuseUnlessShown(request.shown, expectedCash(data, shift), () => shiftReply(data, shift));
  const money = denomination(data, request.currencyMode, request.currencyRate);
  const isBase = money.currencyMode === baseCurrency(data);
  // Undefined lets the default apply, the shared rate. Cash counted in another currency is
  // expected at the very rate of the count; otherwise the change of rate would appear as a
  // difference.
  const expected = expectedCash(data, shift, isBase ? undefined : money.currencyRate);
  const actualCash = toBase(data, request.actualCash, money);
  // Stored as plain figures, so later sales or rate changes do not alter a closed shift.
  shift.closed = {
    at: now,
    expectedCash: expected,
    actualCash,
    difference: differenceOf(data, actualCash, expected, money),
    ...(!isBase && { currencyRate: money.currencyRate }),
  };
  // Empty notes are dropped before joining, so no blank line appears, and null remains if both are
  // empty.
  shift.notes = [shift.notes, request.notes?.trim()].filter(Boolean).join('\n') || null;
}

function shiftDetail(data: StoreData, shift: StoredShift): ShiftDetail {
  const { id: shiftId } = shift;
  // A cancellation shows on what it cancelled.
  const sales = data.sales.where({ shiftId, reversal: false }).reverse();
  const purchases = data.purchases.where({ shiftId, reversal: false }).reverse();
  const expenses = data.expenses.where({ shiftId }).reverse();
  // Cancelled expenses stay in the list that is returned but are left out of its sums.
  const spent = (isWanted: (expense: StoredExpense) => boolean) =>
    sum(
      expenses.filter((expense) => !expense.cancelled && isWanted(expense)),
      (expense) => expense.baseAmount,
    );
  // Built once for each kind of document and shared by all the replies below, not once per row.
  const settledSales = new Settlements(data, 'client');
  const settledPurchases = new Settlements(data, 'supplier');
  const sold = traded(data.sales, sales);
  const bought = traded(data.purchases, purchases);
  return {
    ...shiftReply(data, shift),
    salesCount: sold.count,
    totalSalesAmount: sold.total,
    purchasesCount: bought.count,
    totalPurchasesAmount: bought.total,
    totalExpensesAmount: spent(() => true),
    totalOperatingExpenses: spent((expense) => !isPersonal(expense)),
    totalPersonalWithdrawals: spent(isPersonal),
    sales: sales.map((sale) => {
      // Cost and profit are taken out of each sale, since this view asks for the shift right
      // alone.
      const { totalCost: _, totalProfit: __, ...shown } = saleReply(data, sale, settledSales);
      return shown;
    }),
    purchases: purchases.map((purchase) => purchaseReply(data, purchase, settledPurchases)),
    expenses: expenses.map(expenseReply),
  };
}

/**
 * toSorted returns a new array; sorting in place would reorder the stored shifts. Later shifts are
 * taken to have higher ids.
 */
const newestFirst = (shifts: StoredShift[]): StoredShift[] =>
  shifts.toSorted((a, b) => b.id - a.id);

/** The dialog sends null for an emptied field and shows the refusal as it stands. */
const countedCash: Reader<number> = (value, name) => {
  // Zero is a valid count. Null, text, negative numbers and NaN all fail this test and get the
  // message below.
  if (typeof value === 'number' && value >= 0) return num(value, name);
  throw badRequest({
    en: 'Enter the cash in the drawer: 0 or more.',
    ar: 'أدخل النقد في الصندوق: 0 أو أكثر.',
  });
};

/**
 * Shared by opening and closing, which differ only in the cash field and in the figure shown.
 */
const counted = { currencyMode: currency, currencyRate: num, notes: optional(text) };

export const shiftRoutes = [
  route('GET', '/shifts/my/open', signedIn, (shop) => {
    const shift = openShiftOf(shop);
    // Without an open shift the answer is undefined, not a refusal.
    return shift && shiftReply(shop.data, shift);
  }),
  route('GET', '/shifts/my', signedIn, ({ data, user }) =>
    newestFirst(data.shifts)
      .filter((shift) => shift.username === user.username)
      .map((shift) => shiftReply(data, shift)),
  ),
  route('GET', '/shifts/:id', signedIn, ({ data, user }, call) => {
    const shift = find(data.shifts, call.id, 'Shift');
    // A user may read his own shift without any special right; the shifts of others need the page
    // right.
    if (shift.username !== user.username && !mayDo(user, ['PAGE_SHIFTS'])) throw forbidden();
    return shiftReply(data, shift);
  }),
  route('GET', '/shifts/:id/detail', { needs: ['PAGE_SHIFTS'] }, ({ data }, { id }) =>
    shiftDetail(data, find(data.shifts, id, 'Shift')),
  ),
  route('GET', '/shifts', { needs: ['PAGE_SHIFTS'] }, ({ data }, { query }) =>
    paged(newestFirst(data.shifts), query, 20, (shift) => shiftReply(data, shift)),
  ),
  route(
    'POST',
    '/shifts/open',
    { body: record<ShiftOpenRequest>({ startingCash: countedCash, ...counted }) },
    (shop, { body }) => shiftReply(shop.data, openShift(shop, body)),
  ),
  route(
    'POST',
    '/shifts/:id/close',
    {
      body: record<ShiftCloseRequest>({
        actualCash: countedCash,
        shown: optional(num),
        ...counted,
      }),
    },
    (shop, call) => {
      const shift = find(shop.data.shifts, call.id, 'Shift');
      // closeShift changes the stored shift itself, so the reply built next already carries the
      // closing figures.
      closeShift(shop, shift, call.body);
      return shiftReply(shop.data, shift);
    },
  ),
];
