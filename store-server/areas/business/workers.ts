/*
 * Keeps the workers, the rates they earn and what they are owed. Commissions are read from the
 * sale lines and payments from the expenses, so no balance is stored: the summary and the
 * statement work it out afresh through owedOn. Moving a line to another worker therefore changes
 * what both are owed, and cancelling a payment's expense undoes it.
 */
import type { ExpenseRequest } from '../../../src/app/core/records/cash';
import type {
  Worker,
  WorkerCommissionSummary,
  WorkerPaymentRequest,
  WorkerRequest,
  WorkerStatement,
} from '../../../src/app/core/records/workers';
import {
  bool,
  currency,
  filledText,
  id,
  num,
  optional,
  positive,
  record,
  text,
} from '../../fields.ts';
import { addDays, exact, oldestFirst, sum } from '../../money.ts';
import { badRequest, conflict, forScreens } from '../../refusals.ts';
import { Edited } from '../../revisions.ts';
import { find, route, signedIn, type Query, type Right } from '../../routes.ts';
import { today, type Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { days, type Span } from '../../table.ts';
import { recordExpense } from '../cash/expenses.ts';
import { byText } from '../catalogue/shelves.ts';
import { commissionsOn, workOn } from '../sales/commissions.ts';

export interface WorkersData {
  workers: StoredWorker[];
}

export type StoredWorker = Omit<Worker, 'username' | 'mine'>;

export const noWorkers = (): WorkersData => ({ workers: [] });

/**
 * Adds the name of the worker's login, or null for a worker without one.
 */
const workerReply = (data: StoreData, worker: StoredWorker): Worker => ({
  ...worker,
  username: data.users.find((user) => user.id === worker.userId)?.username ?? null,
});

export function addWorker(data: StoreData, request: WorkerRequest): StoredWorker {
  const worker = { id: newId(data, 'worker'), ...checked(data, request) };
  data.workers.push(worker);
  return worker;
}

/** The screen looks for the words in capitals. */
function checked(
  data: StoreData,
  request: WorkerRequest,
  self?: StoredWorker,
): Omit<StoredWorker, 'id'> {
  const { name, serviceRate, goodsRate, userId = null, active } = request;
  if (name.length > 100) throw badRequest({ en: 'The name is too long.', ar: 'الاسم طويل جداً.' });
  // Both ends are allowed: 0 earns nothing, and 100 passes the whole amount on.
  if (![serviceRate, goodsRate].every((rate) => rate >= 0 && rate <= 100)) {
    throw badRequest(forScreens('WORKER_RATE_RANGE: a percentage lies between 0 and 100.'));
  }
  // Leaves out the worker being edited, who would otherwise collide with their own name and login
  // on each save.
  const others = data.workers.filter((each) => each.id !== self?.id);
  // Inactive workers count here too, so their names stay taken.
  if (others.some((each) => each.name.toLowerCase() === name.toLowerCase())) {
    throw conflict(forScreens('WORKER_NAME_TAKEN: there is already a worker with this name.'));
  }
  if (userId !== null) {
    find(data.users, userId, 'User');
    // Unlike a name, a login is held by active workers alone: deactivating its holder frees it for
    // another.
    if (others.some((each) => each.active && each.userId === userId)) {
      throw conflict(forScreens('WORKER_USER_TAKEN: this login belongs to another worker.'));
    }
  }
  return { name, serviceRate, goodsRate, userId, active };
}

/** A commission or an advance, out of the drawer of whoever hands it over. */
export function payWorker(shop: Shop, worker: StoredWorker, payment: WorkerPaymentRequest): void {
  // The worker's id goes along with the expense, and the totals below are grouped by it. The
  // category must be the one that payments() asks for, or the payment would not lower the balance.
  const expense: ExpenseRequest = { category: 'WorkerPay', ...payment };
  recordExpense(shop, expense, { workerId: worker.id });
}

/**
 * The one definition of what counts as paid, shared by balance, summary and statement. Cancelled
 * expenses drop out, which raises the balance again.
 */
const payments = (date: Span) => ({ date, category: 'WorkerPay', cancelled: false });

/** What each worker is owed for all that was done and paid until a day; below 0 an advance. */
export function owedOn(data: StoreData, day: string): (worker: { id: number }) => number {
  // No first day: a balance takes in everything from the beginning.
  const until = days(null, day);
  const earned = commissionsOn(data, until);
  const paid = data.expenses.totals('workerId', 'baseAmount', payments(until));
  // The totals are worked out once for all workers, and the returned function just looks them up.
  // Someone without work or payments counts as 0. With 8 earned and 10 paid the result is -2, an
  // advance.
  return (worker) => exact((earned.get(worker.id) ?? 0) - (paid.get(worker.id) ?? 0));
}

function summary(shop: Shop, date: Span): WorkerCommissionSummary[] {
  const { data } = shop;
  const work = Map.groupBy(workOn(data, date), ({ workerId }) => workerId);
  const paid = data.expenses.totals('workerId', 'baseAmount', payments(date));
  // Runs until today, whatever period is asked for, so balance need not equal earned less paid.
  // With 8 earned in February and 8 paid in March, February shows paid 0 and balance 0.
  const owed = owedOn(data, today(shop));
  return data.workers
    .map((worker) => {
      const { id: workerId, name, active, serviceRate, goodsRate } = worker;
      const own = work.get(workerId) ?? [];
      // Returns count in the sums with negative amounts but not in lineCount. A month with nothing
      // but a return of 4.5 at 10% shows 0 lines and -0.45 earned.
      return {
        workerId,
        name,
        active,
        serviceRate,
        goodsRate,
        lineCount: own.filter(({ sale }) => sale.type === 'SALE').length,
        workTotal: sum(own, ({ amount }) => amount),
        earned: sum(own, ({ commission }) => commission),
        paid: paid.get(workerId) ?? 0,
        balance: owed(worker),
      };
    })
    .sort((a, b) => byText(a.name, b.name));
}

function statement(data: StoreData, worker: StoredWorker, query: Query): WorkerStatement {
  // Both days are required, since the opening and closing balances hang on them.
  const [from, to] = [query.requiredDay('from'), query.requiredDay('to')];
  const date = days(from, to);
  const { id: workerId, name, active, serviceRate, goodsRate } = worker;
  const lines = workOn(data, date)
    .filter((work) => work.workerId === workerId)
    .sort((a, b) => oldestFirst(a.sale, b.sale));
  const paid = data.expenses.where({ ...payments(date), workerId }).sort(oldestFirst);
  // Opening is the balance at the end of the day before, so opening plus earned less paid gives
  // closing: 0.9 - 0.45 - 0 = 0.45. Shifting either day would count a day twice or miss one.
  return {
    worker: { id: workerId, name, active, serviceRate, goodsRate },
    openingBalance: owedOn(data, addDays(from, -1))(worker),
    earned: sum(lines, ({ commission }) => commission),
    paid: sum(paid, ({ baseAmount }) => baseAmount),
    closingBalance: owedOn(data, to)(worker),
    lines: lines.map(({ sale, item, amount, commission }) => ({
      date: sale.date,
      saleId: sale.id,
      saleItemId: item.id,
      name: item.customName ?? item.productName,
      quantity: item.quantity,
      amount,
      rate: item.commissionRate,
      commission,
      type: sale.type,
    })),
    payments: paid.map(({ date: paidAt, baseAmount, notes }) => ({
      date: paidAt,
      baseAmount,
      notes,
    })),
  };
}

/** Whoever gets the line answers for what came back of it, too. */
function moveLine(data: StoreData, lineId: number, workerId: number | null): void {
  // The spaces around the id make it match as a whole: " 1 " is not found inside " 12 ".
  const [sale] = data.sales.where(
    { type: 'SALE' },
    { sql: 'instr(lineIds, ?) > 0', values: [` ${lineId} `] },
  );
  // If no sale has the line, the search runs on an empty list and fails like any unknown record,
  // so the sale is known to exist further down.
  const item = find(sale?.items ?? [], lineId, 'Line');
  const worker = workerId ? find(data.workers, workerId, 'Worker') : null;
  const { trackStock } = find(data.products, item.productId, 'Product');
  // Products with tracked stock earn the goods rate, the others the service rate. The rate is
  // copied onto the line, so a later change of the worker's rates leaves it alone. Without a
  // worker it is 0.
  const credited = {
    workerId: worker?.id ?? null,
    commissionRate: (trackStock ? worker?.goodsRate : worker?.serviceRate) ?? 0,
  };
  Object.assign(item, credited);
  // Returned items carry their own worker and rate. Were they left behind, the former worker would
  // still lose the commission on a return whose sale now counts for someone else.
  for (const { items } of data.sales.where({ originalId: sale!.id })) {
    for (const taken of items) {
      if (taken.originalItemId === lineId) Object.assign(taken, credited);
    }
  }
}

const findWorker = (data: StoreData, workerId: number) => find(data.workers, workerId, 'Worker');

const workers = new Edited('worker', {
  read: ({ data }, { id: workerId }) => workerReply(data, findWorker(data, workerId)),
});

const needs: Right[] = ['PAGE_WORKERS'];

const body = record<WorkerRequest>({
  name: filledText,
  serviceRate: num,
  goodsRate: num,
  userId: optional(id),
  active: bool,
});

/**
 * The picker needs a login but not the workers' right. It leaves out inactive workers and marks as
 * mine the one tied to the user who asks.
 */
export const workerRoutes = [
  route('GET', '/workers/picker', signedIn, ({ data, user }) =>
    data.workers
      .filter((worker) => worker.active)
      .map((worker) => ({ ...workerReply(data, worker), mine: worker.userId === user.id })),
  ),
  route('GET', '/workers', { needs, gives: workers }, ({ data }) =>
    data.workers.map((worker) => workerReply(data, worker)),
  ),
  route('GET', '/workers/logins', { needs }, ({ data }) =>
    data.users.map(({ id: userId, username }) => ({ id: userId, username })),
  ),
  route('POST', '/workers', { needs, body }, ({ data }, call) => void addWorker(data, call.body)),
  route('PUT', '/workers/:id', { needs, body, edits: workers }, ({ data }, call) => {
    const worker = findWorker(data, call.id);
    // The check runs before anything is assigned, so a refused change leaves the worker as they
    // were.
    Object.assign(worker, checked(data, call.body, worker));
  }),
  route('GET', '/workers/summary', { needs }, (shop, { query }) =>
    summary(shop, days(query.requiredDay('from'), query.requiredDay('to'))),
  ),
  route('GET', '/workers/:id/statement', { needs }, ({ data }, { id: workerId, query }) =>
    statement(data, findWorker(data, workerId), query),
  ),
  route(
    'POST',
    '/workers/:id/payments',
    {
      needs,
      body: record<WorkerPaymentRequest>({
        amount: positive,
        currencyMode: currency,
        currencyRate: num,
        notes: optional(text),
      }),
    },
    (shop, call) => {
      // Checked before payWorker, so a note that is too long records no expense.
      if ((call.body.notes ?? '').length > 200)
        throw badRequest({ en: 'The note is too long.', ar: 'الملاحظة طويلة جداً.' });
      payWorker(shop, findWorker(shop.data, call.id), call.body);
    },
  ),
  route(
    'PUT',
    '/workers/sale-lines/:id/worker',
    { needs, body: record<{ workerId: number | null }>({ workerId: optional(id) }) },
    ({ data }, call) => moveLine(data, call.id, call.body.workerId),
  ),
];
