/*
 * Records, changes, cancels, lists and sums up what the shop spends. An expense is kept in a table
 * and also posted under its own document name, as cash that leaves the drawer and as a ledger
 * entry, and these have to agree. A change therefore withdraws the old postings and makes new
 * ones, while a cancellation mirrors them and keeps the record. Requests by hand pass the checks
 * in the routes first; other parts of the store call the functions below directly.
 */
import type {
  Expense,
  ExpenseCategorySummary,
  ExpenseRequest,
  ExpenseSummary,
} from '../../../src/app/core/records/cash';
import { isPersonalExpenseCategory } from '../../../src/app/core/data/expense-categories.ts';
import { currency, filledText, num, numFrom, optional, record, text, time } from '../../fields.ts';
import { addCash, addEntry, mirror, unpost } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import {
  addDays,
  businessDate,
  currencies,
  denomination,
  oldestFirst,
  sum,
  toBase,
} from '../../money.ts';
import { badRequest, conflict, forbidden } from '../../refusals.ts';
import { Edited } from '../../revisions.ts';
import { find, meant, paged, route, type Query, type Right } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { Span } from '../../table.ts';
import { mayDo } from '../permissions.ts';
import { shiftAfterEdit, shiftFor, type StoredExpense } from './data.ts';

export const isPersonal = ({ category }: StoredExpense): boolean =>
  isPersonalExpenseCategory(category);

/**
 * The shift stays inside the store: it is taken out here so that the rest can be passed on as it
 * is.
 */
export function expenseReply({ date, cancelled, shiftId: _, ...expense }: StoredExpense): Expense {
  return { ...expense, expenseDate: date, status: cancelled ? 'CANCELLED' : 'ACTIVE' };
}

/** What an expense belongs to, when it was not entered as one. */
type Origin = Partial<Pick<StoredExpense, 'purchaseId' | 'workerId' | 'shiftId'>>;

/**
 * The origin is spread last and so wins over the defaults, including the shift of whoever enters
 * the expense. A key given as undefined would win as well, so leave out what does not apply.
 * Categories are not checked here, because the store writes its own through this function.
 */
export function recordExpense(
  shop: Shop,
  request: ExpenseRequest,
  origin: Origin = {},
): StoredExpense {
  const { data, user } = shop;
  const money = denomination(data, request.currencyMode, request.currencyRate);
  const date = businessDate(shop, request.expenseDate);
  const expense: StoredExpense = {
    id: newId(data, 'expense'),
    category: request.category,
    amount: request.amount,
    ...money,
    baseAmount: toBase(data, request.amount, money),
    notes: request.notes?.trim() || null,
    date,
    cancelled: false,
    username: user.username,
    shiftId: shiftFor(shop, date),
    purchaseId: null,
    workerId: null,
    ...origin,
  };
  data.expenses.add(expense);
  post(shop, expense);
  return expense;
}

/**
 * The id does not change, so postings can be found again after an edit. Renaming a type builds the
 * same name to reach the ledger lines.
 */
const documentOf = (expense: StoredExpense): string => `expense:${expense.id}`;

/**
 * Posts the expense as it stands now, so its fields must be final before the call. Withdraw
 * earlier postings first, or the cash counts twice.
 */
function post(shop: Shop, expense: StoredExpense): void {
  const { id, date, shiftId, category, amount, baseAmount, currencyMode, currencyRate } = expense;
  const document = documentOf(expense);
  // What it costs to get goods into the shop is part of their value.
  const account = expense.purchaseId ? '1300' : isPersonal(expense) ? '3100' : '5200';
  // Other expenses carry the category as their description, which is what a rename of the type
  // looks for.
  const description = expense.purchaseId ? (expense.notes ?? category) : category;
  // Below zero, as the cash leaves the drawer, in the currency it was paid in; the ledger entry
  // beneath uses the worth in base on both sides.
  addCash(shop, document, {
    kind: 'EXPENSE',
    date,
    shiftId,
    currency: currencyMode,
    amount: -amount,
    baseAmount: -baseAmount,
  });
  addEntry(shop, document, {
    entryDate: date,
    referenceType: 'EXPENSE',
    referenceId: id,
    currencyMode,
    currencyRate,
    lines: [
      debit(account, baseAmount, undefined, { description }),
      credit('1100', baseAmount, 'CashPaidOut'),
    ],
  });
}

/** Posts an expense anew; those of a purchase are changed and cancelled with it. */
export function changeExpense(shop: Shop, expense: StoredExpense, request: ExpenseRequest): void {
  const { data } = shop;
  const money = denomination(data, request.currencyMode, request.currencyRate);
  // An edit without a date keeps the old one, whereas a new expense gets its date from
  // businessDate.
  const date = request.expenseDate ? businessDate(shop, request.expenseDate) : expense.date;
  // Has to come before the new posting, which goes under the same document name and would be
  // withdrawn along with the old one.
  unpost(shop, documentOf(expense));
  // The new values are worked out before any is assigned, so shiftAfterEdit still sees the old
  // date and shift. An expense that stays on its day keeps its drawer, even if a colleague edits
  // it.
  Object.assign(expense, {
    category: request.category,
    amount: request.amount,
    ...money,
    baseAmount: toBase(data, request.amount, money),
    notes: request.notes?.trim() || null,
    shiftId: shiftAfterEdit(shop, expense, date),
    date,
  } satisfies Partial<StoredExpense>);
  post(shop, expense);
}

export function cancelExpense(shop: Shop, expense: StoredExpense): void {
  // Keeps a second cancellation from mirroring the postings again, which would put the money back
  // twice.
  if (expense.cancelled) return;
  expense.cancelled = true;
  // Dated like the expense itself, so that its own day is put right and not today.
  mirror(shop, documentOf(expense), expense.date);
}

/** An expense that stands by itself, or a refusal. */
function findOwn(data: StoreData, id: number): StoredExpense {
  // Costs of a purchase are refused here, as they have to change together with it. Editing,
  // cancelling and deleting by hand all start with this.
  const expense = findExpense(data, id);
  if (expense.purchaseId)
    throw conflict({
      en: 'This is a cost of a purchase. Change it there.',
      ar: 'هذه تكلفة تابعة لفاتورة شراء. عدّلها هناك.',
    });
  return expense;
}

function findExpenses(shop: Shop, query: Query): StoredExpense[] {
  const { data } = shop;
  const { from, to } = query.span('startDate', 'endDate');
  // The earliest day this user may see, or an empty text for no limit. The later of it and the day
  // asked for wins: with a limit of 2026-03-06, a search from 2026-02-01 starts on 2026-03-06.
  // Dates compare rightly as text.
  const first = readableFrom(shop);
  const search = query.text('search');
  const wanted = query.text('category');
  return data.expenses
    .where(
      {
        date: new Span(first > String(from ?? '') ? first : from, to),
        category: wanted ?? undefined,
      },
      search ? meant(search) : undefined,
    )
    .sort(oldestFirst)
    .reverse();
}

/**
 * One sum in base over all currencies, and one for each currency as it was paid. Currencies in
 * which nothing was spent are left out.
 */
const totals = (data: StoreData, expenses: StoredExpense[]) => ({
  totalBaseAmount: sum(expenses, (each) => each.baseAmount),
  currencyTotals: currencies(data)
    .map((currency) => {
      const paid = expenses.filter((each) => each.currencyMode === currency);
      return { currency, totalAmount: sum(paid, (each) => each.amount) };
    })
    .filter(({ totalAmount }) => totalAmount > 0),
});

/** What was spent on some days, by category. */
export function spentOn(data: StoreData, date: Span): ExpenseSummary {
  // Cancelled expenses stay in the list but do not count as spent.
  const live = data.expenses.where({ date, cancelled: false });
  const breakdown = [...Map.groupBy(live, ({ category }) => category)].map(
    ([category, expenses]): ExpenseCategorySummary => ({
      category,
      count: expenses.length,
      ...totals(data, expenses),
    }),
  );
  // Ordered by worth in base, as amounts in different currencies do not compare: 8400 SYP at 140
  // are 60 and come before 50 USD.
  breakdown.sort((a, b) => b.totalBaseAmount - a.totalBaseAmount);
  return { ...totals(data, live), breakdown };
}

/** Written by the store itself, together with what they belong to. */
const ownCategories = ['PurchaseCost', 'WorkerPay'];

function refuseOwnCategory(category: string, before?: string): void {
  // An expense that already has such a category may keep it, so the amount of a WorkerPay can be
  // corrected, but no other expense can be turned into one.
  if (category === before || !ownCategories.includes(category)) return;
  throw badRequest({
    en: 'This kind of expense cannot be entered by hand.',
    ar: 'لا يمكن إدخال هذا النوع من المصاريف يدوياً.',
  });
}

const findExpense = (data: StoreData, id: number) => find(data.expenses, id, 'Expense');

/**
 * Reads through the same check as the routes, so a copy given out here is limited to the days the
 * user may see.
 */
export const expenses = new Edited('expense', {
  read: (shop, { id }) => expenseReply(readable(shop, id)),
});

function readable(shop: Shop, id: number): StoredExpense {
  const expense = findExpense(shop.data, id);
  // An expense of yesterday passes: its date has the time after the day, and so sorts behind the
  // day alone. For those who may read everything the limit is empty, and no date comes before it.
  if (expense.date < readableFrom(shop)) throw forbidden();
  return expense;
}

const mayRecord: Right[] = ['ADD_SALE', 'PAGE_EXPENSES'];
const mayReadAll: Right[] = ['PAGE_EXPENSES', 'PAGE_CASH_BOOK', 'PAGE_ACCOUNTING'];
/**
 * ADD_SALE is added here but not above, and this difference is what limits a cashier to the last
 * two days.
 */
const mayRead: Right[] = [...mayReadAll, 'ADD_SALE'];

/** The till lists today's and yesterday's; what the shop spends otherwise is not for every cashier. */
const readableFrom = (shop: Shop): string =>
  mayDo(shop.user, mayReadAll) ? '' : addDays(today(shop), -1);

/**
 * The smallest amount is 0.01, so an expense cannot be entered as zero or as money coming in.
 */
const body = record<ExpenseRequest>({
  category: filledText,
  amount: numFrom(0.01),
  currencyMode: currency,
  currencyRate: num,
  notes: optional(text),
  expenseDate: optional(time),
});

/**
 * The summary asks for mayReadAll, because spentOn sets no limit on the days. DELETE cancels just
 * as the cancel route does, and the record remains.
 */
export const expenseRoutes = [
  route('GET', '/expenses', { needs: mayRead, gives: expenses }, (shop, { query }) =>
    paged(findExpenses(shop, query), query, 20, expenseReply),
  ),
  route('GET', '/expenses/summary', { needs: mayReadAll }, ({ data }, { query }) =>
    spentOn(data, query.span('startDate', 'endDate')),
  ),
  route('GET', '/expenses/:id', { needs: mayRead, gives: expenses }, (shop, { id }) => {
    return expenseReply(readable(shop, id));
  }),
  route('POST', '/expenses', { needs: mayRecord, body, gives: expenses }, (shop, call) => {
    // Checked in the route and not in recordExpense, which has to accept these categories from the
    // store itself.
    refuseOwnCategory(call.body.category);
    return expenseReply(recordExpense(shop, call.body));
  }),
  route(
    'PUT',
    '/expenses/:id',
    { needs: ['PAGE_EXPENSES'], body, gives: expenses, edits: expenses },
    (shop, call) => {
      const expense = findOwn(shop.data, call.id);
      if (expense.cancelled)
        throw conflict({
          en: 'A cancelled expense cannot be changed.',
          ar: 'لا يمكن تعديل مصروف ملغى.',
        });
      // Compared with the category the expense has now, so this must come before the change.
      refuseOwnCategory(call.body.category, expense.category);
      changeExpense(shop, expense, call.body);
      return expenseReply(expense);
    },
  ),
  route('PUT', '/expenses/:id/cancel', { needs: mayRecord, expects: expenses }, (shop, { id }) => {
    const expense = findOwn(shop.data, id);
    // A cashier puts right what went wrong today; earlier days have been counted.
    if (expense.date < today(shop) && !mayDo(shop.user, ['PAGE_EXPENSES'])) throw forbidden();
    cancelExpense(shop, expense);
    return expenseReply(expense);
  }),
  route(
    'DELETE',
    '/expenses/:id',
    { needs: ['PAGE_EXPENSES'], expects: expenses },
    (shop, { id }) => cancelExpense(shop, findOwn(shop.data, id)),
  ),
];
