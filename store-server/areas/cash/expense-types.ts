/*
 * Keeps the expense types that a shop adds to the built-in ones. An expense holds the name of its
 * type and not its id, so names have to be unique, and a new name must be carried into the
 * expenses and ledger lines that hold the old one. Adding and renaming both pass through the same
 * check of the name.
 */
import { BUILT_IN_EXPENSE_CATEGORIES } from '../../../src/app/core/data/expense-categories.ts';
import type { ExpenseCategory, ExpenseCategoryRequest } from '../../../src/app/core/records/cash';
import { optional, record, text } from '../../fields.ts';
import { badRequest, conflict, forScreens } from '../../refusals.ts';
import { Edited } from '../../revisions.ts';
import { find, route } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { expenses } from './expenses.ts';

const longestName = 50;

/** The built-in types by key and by English label, in small letters. */
const builtIn = ['Medical (Personal)', 'PurchaseCost', 'WorkerPay', ...BUILT_IN_EXPENSE_CATEGORIES]
  .flatMap((key) => [key, key.replace(/(?<=[a-z])(?=[A-Z])/g, ' ')])
  .map((name) => name.toLowerCase());

/** The name as it is kept. The dialog looks for these words in the refusals. */
function freeName(data: StoreData, typed: string, renamed?: ExpenseCategory): string {
  // Tidied before it is measured and compared: '  Car   fuel ' becomes 'Car fuel', and extra
  // spaces neither use up the length nor make a taken name look new.
  const name = typed.trim().replace(/\s+/g, ' ');
  if (!name) throw badRequest(forScreens('EXPENSE_TYPE_NAME_REQUIRED'));
  if (name.length > longestName) throw badRequest(forScreens('EXPENSE_TYPE_NAME_TOO_LONG'));
  const isSame = (other: string) => other.toLowerCase() === name.toLowerCase();
  // The type being renamed is not compared with itself, so 'Car fuel' may become 'car fuel'.
  const isTaken =
    builtIn.some(isSame) || data.expenseTypes.some((type) => type !== renamed && isSame(type.name));
  if (isTaken) throw conflict(forScreens('EXPENSE_TYPE_NAME_TAKEN'));
  return name;
}

/** Expenses already recorded, and what the ledger says about them, take the new name. */
function rename(shop: Shop, before: string, name: string): void {
  // A change of the icon alone leaves the expenses and the ledger untouched.
  if (name === before) return;
  const { data } = shop;
  // Collected before the loop changes them, since afterwards they can no longer be found under the
  // old name, and their ids are needed for the ledger.
  const renamed = data.expenses.where({ category: before });
  for (const expense of renamed) {
    expense.category = name;
    expenses.raise(shop, expense.id);
  }
  // Has to match the document name under which expenses.ts posts.
  const document = renamed.map(({ id }) => `expense:${id}`);
  for (const { lines } of data.ledger.where({ document })) {
    // Lines with another text stay as they are, such as the cost of a purchase that is described
    // by its notes.
    for (const line of lines) if (line.description === before) line.description = name;
  }
}

const body = record<ExpenseCategoryRequest>({ name: text, icon: optional(text) });

const findType = (data: StoreData, id: number) => find(data.expenseTypes, id, 'Expense type');

const types = new Edited('expenseType', { read: ({ data }, { id }) => findType(data, id) });

export const expenseTypeRoutes = [
  route('GET', '/expense-categories', { gives: types }, ({ data }) => data.expenseTypes),
  route(
    'POST',
    '/expense-categories',
    { needs: ['ADD_SALE', 'PAGE_EXPENSES'], body, gives: types },
    ({ data }, call) => {
      // A cashier may add a type while entering an expense; renaming and deleting need
      // PAGE_EXPENSES.
      const name = freeName(data, call.body.name);
      const type = { id: newId(data, 'expenseType'), name, icon: call.body.icon ?? null };
      data.expenseTypes.push(type);
      return type;
    },
  ),
  route(
    'PUT',
    '/expense-categories/:id',
    { needs: ['PAGE_EXPENSES'], body, gives: types, edits: types },
    (shop, call) => {
      const type = findType(shop.data, call.id);
      // Checked before anything is changed, so a refused name leaves the type and its expenses as
      // they were.
      const name = freeName(shop.data, call.body.name, type);
      // Must come before the type takes its new name, because the old one is what finds the
      // expenses. A request without an icon removes the one there was.
      rename(shop, type.name, name);
      return Object.assign(type, { name, icon: call.body.icon ?? null });
    },
  ),
  route(
    'DELETE',
    '/expense-categories/:id',
    { needs: ['PAGE_EXPENSES'], expects: types },
    ({ data }, { id }) => {
      // Expenses keep the name as text, so they still show it once the type is gone.
      const gone = findType(data, id);
      data.expenseTypes = data.expenseTypes.filter((type) => type !== gone);
    },
  ),
];
