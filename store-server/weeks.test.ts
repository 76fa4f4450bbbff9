/*
 * Plays random sequences of till requests against a shop held in memory and looks after each
 * request whether its books still agree. The generators are drawn before a shop exists, so what
 * depends on its data or on the date is a function that is called just before sending. One loop
 * then moves the clock, sends a request and compares figures that the store works out in different
 * ways. A refusal is a fair answer as long as it leaves the data alone. The order in which the
 * shop is filled matters, because the generators name goods, people and workers by fixed numbers.
 */
import { isDeepStrictEqual } from 'node:util';

import * as fc from 'fast-check';
import { afterAll, expect, it, vi } from 'vitest';

import type { StocktakeSubmitRequest } from '../src/app/core/records/stocktake';
import { reconciliation } from './areas/accounting/reconciliation.ts';
import { blankData, newStoreFile, routes } from './areas/index.ts';
import { checkBooks } from './books.ts';
import { Faults } from './faults.ts';
import { createApp } from './http.ts';
import { FailedSignIns } from './areas/failed-sign-ins.ts';
import { commissionsOn, workOn } from './areas/sales/commissions.ts';
import { keepsStock, type StoredProduct } from './areas/catalogue/data.ts';
import { addDays, cents, localTime, sum } from './money.ts';
import { nobody, shopNow } from './shop.ts';
import { State, type StoreData } from './state.ts';
import { aProduct } from './support/catalogue.ts';
import { stockLevels, stockOf } from './stock-levels.ts';
import { days } from './table.ts';
import type { WholeStore } from './whole-store.ts';

/** The same weeks every time; other ones with SEED=7, and more of them with WEEKS=500. */
const { SEED = '14', WEEKS = '12' } = process.env;

/**
 * A request with everything filled in, as it goes out and as the diary records it.
 */
interface Sent {
  method: 'GET' | 'POST' | 'PUT' | 'DELETE';
  path: string;
  body: object;
}

/** What a request is made for. Its functions are filled in when it is sent. */
interface World {
  data: StoreData;
  today: string;
  /** The number in the address. */
  id: number;
}
/**
 * A generated value can't hold the number of a sale that an earlier step has yet to book. It is
 * therefore a function of the world, called once the steps before it have run.
 */
type Late<T> = (world: World) => T;

/**
 * The eight products that openShop adds, by the numbers the recipes and the stocktakes count on: 6
 * is an ingredient of 7 and 8, and 8 one of 9. Another product in between would shift them.
 */
const goods = fc.integer({ min: 2, max: 9 });
/**
 * Clients and suppliers share this range, since openShop adds three of each.
 */
const party = fc.integer({ min: 1, max: 3 });
const worker = fc.constantFrom(1, 2);
const quantity = fc.constantFrom(1, 2, 0.25, 3, 7, 40);
const price = fc.constantFrom(0, 0.33, 1, 2.5, 9.99, 1234.567);
const amount = fc.constantFrom(0.01, 1, 3.33, 20, 700, 5000);
/**
 * Gives null about as readily as a value, so that optional fields are often left open.
 */
const maybe = <T>(value: fc.Arbitrary<T>) => fc.option(value, { freq: 2 });
/** Every day a dollar is another number of pounds. */
const rateOfTheDay: Late<number> = ({ today }) => 125 + ((Number(today.slice(8)) * 37) % 50);
/**
 * The rate for pounds depends on the day of the month alone: on the 14th, 14 * 37 = 518, 518 % 50
 * = 18, and the rate is 143. It stays between 125 and 174.
 */
const money = fc.constantFrom(
  { currencyMode: 'USD', currencyRate: 1 },
  { currencyMode: 'SYP', currencyRate: rateOfTheDay },
);
const discount = fc.constantFrom(
  { discountType: 'NONE' },
  { discountType: 'PERCENTAGE', discountValue: 7 },
  { discountType: 'FIXED', discountValue: 1.5 },
);
/**
 * Zero is there three times, so half of the documents are for today and the others for 1, 5 or 16
 * days earlier. On 2026-12-14, 16 gives 2026-11-28T11:30:00.
 */
const someTime = fc.constantFrom(0, 0, 0, 1, 5, 16).map(
  (days): Late<string> =>
    ({ today }) =>
      `${addDays(today, -days)}T11:30:00`,
);

/** One of those that there are by then, by the range of its number. */
const one = (range: string) =>
  fc.nat(1000).map(
    (any): Late<number> =>
      ({ data }) =>
        1 + (any % (data.lastIds[range] ?? 1)),
  );

/** What a form sends back of the product in the address as it came. */
const asItIs = (...names: (keyof StoredProduct)[]) =>
  fc.constant(
    Object.fromEntries(
      names.map((name) => [
        name,
        ({ data, id }: World) => data.products.find((each) => each.id === id)![name],
      ]),
    ),
  );

/** Some lines of the document in the address. */
const linesOf = (table: 'sales' | 'purchases', name: string) =>
  fc
    .tuple(fc.array(quantity, { minLength: 1, maxLength: 3 }), price)
    .map(([quantities, costPerItem]): Late<object[]> => (world) => {
      // The number may belong to no document that is still there; then the request goes out
      // without lines.
      const lines = world.data[table].get(world.id)?.items ?? [];
      // Quantities and lines are paired by position, and quantities beyond the last line drop out:
      // three of them for a document with two lines give two. The line's own number goes under the
      // name the route expects, while the new quantity and cost replace the old ones.
      return quantities.flatMap((quantity, at) =>
        lines[at] ? { ...lines[at], [name]: lines[at].id, quantity, costPerItem } : [],
      );
    });

/**
 * Either fields with a generator each, or one generator of a whole object, such as money, whose
 * fields have to fit together.
 */
type Body = Record<string, fc.Arbitrary<unknown>> | fc.Arbitrary<object>;

/**
 * Builds a request whose address and body are settled only when it is sent. Bodies are merged from
 * left to right and the later one wins: in the second change of a sale, the lines from linesOf
 * take the place of those in sale.
 */
const request = (method: Sent['method'], path: string, ...bodies: Body[]) => {
  // The word after # names a range in lastIds. With 5 sales so far and 23 drawn, 23 % 5 + 1 = 4,
  // so /sales/#sale/return becomes /sales/4/return.
  const [, range] = /#(\w+)/.exec(path) ?? [];
  const parts = bodies.map((each) => (each instanceof fc.Arbitrary ? each : fc.record(each)));
  return fc.tuple(one(range ?? ''), ...parts).map(([which, ...parts]): Late<Sent> => (world) => {
    const id = which(world);
    // Functions are called for the fields of the body itself, not deeper down. One inside a line
    // of items would get lost in JSON.stringify, so a late list has to be late as a whole, as in
    // linesOf. They get the number from the address in place of the 0 that live passes.
    const body = Object.entries(Object.assign({}, ...parts) as object).map(([name, value]) => [
      name,
      typeof value === 'function' ? value({ ...world, id }) : value,
    ]);
    return { method, path: path.replace(/#\w+/, String(id)), body: Object.fromEntries(body) };
  });
};
const post = (path: string, ...bodies: Body[]) => request('POST', path, ...bodies);
const put = (path: string, ...bodies: Body[]) => request('PUT', path, ...bodies);
const often = (weight: number, arbitrary: fc.Arbitrary<Late<Sent>>) => ({ weight, arbitrary });

/**
 * Nothing keeps a product from turning up in two lines of one document.
 */
const items = (line: Record<string, fc.Arbitrary<unknown>>) =>
  fc.array(fc.record(line), { minLength: 1, maxLength: 3 });
const sale = {
  clientId: maybe(party),
  paidAmount: fc.constantFrom(0, 3, 700, 1_000_000),
  saleDate: someTime,
  items: items({ productId: goods, quantity, unitPrice: price, workerId: maybe(worker) }),
};
/**
 * A checkout takes its lines from the table order, so it shares just these two fields with a sale.
 */
const { clientId, paidAmount } = sale;
const bill = { clientId, paidAmount };
const expiryDate = maybe(fc.constantFrom('2027-01-05', '2028-01-01'));
const purchase = {
  supplierId: maybe(party),
  paidAmount: fc.constantFrom(null, 0, 3, 1_000_000),
  purchaseDate: someTime,
  extraCosts: fc.array(fc.record({ label: fc.constant('نقل'), amount }), { maxLength: 1 }),
  items: items({ productId: goods, quantity, costPerItem: price, expiryDate }),
};
const expense = { category: fc.constantFrom('Rent', 'Personal'), amount, expenseDate: someTime };
/**
 * A whole object rather than a field, so it is passed to post as a body of its own.
 */
const reason = fc.constant({ reason: 'خطأ' });
const backdateToOriginal = fc.boolean();
const settleRemainderAsDiscount = fc.boolean();
const adjustment = {
  amount,
  direction: fc.constantFrom('DEBIT', 'CREDIT'),
  type: fc.constantFrom('CORRECTION', 'OPENING_BALANCE', 'FX_DIFFERENCE'),
  cashRefund: fc.boolean(),
};

/** All the notes that are in the drawer, in the currency in which somebody counts them. */
const counted = fc.constantFrom('USD' as const, 'SYP' as const).map((currencyMode) => ({
  currencyMode,
  currencyRate: rateOfTheDay,
  // Works out what the drawer must hold, so that closing a shift leaves no difference; live
  // insists on that for every closed shift. The id is that of the shift in the address.
  actualCash: (world: World) => {
    const { data, id: shiftId } = world;
    const moved = data.cash.totals('currency', 'amount', { shiftId });
    const opening = data.shifts.find(({ id }) => id === shiftId)?.opening;
    // The opening cash counts in its own currency only, on top of what has moved during the shift.
    const notes = (currency: 'USD' | 'SYP') =>
      (moved.get(currency) ?? 0) + (opening?.currencyMode === currency ? opening.amount : 0);
    // Pounds are counted at the rate sent along, dollars at the shop's own rate. With 20 dollars
    // and 1430 pounds on the 14th, that is 1430 + 20 * 143 = 4290 pounds, or at a shop rate of
    // 140, 20 + 1430 / 140, about 30.21 dollars.
    return currencyMode === 'SYP'
      ? Math.round(notes('SYP') + notes('USD') * rateOfTheDay(world))
      : cents(notes('USD') + notes('SYP') / data.exchangeRate!);
  },
}));

/** Made out of reach before anything was counted: whatever was counted since then has it no more. */
const lateSale = '/sales?madeAgo=9000000';

/**
 * Entries without a weight count as 1. The heavier ones book the documents that others return,
 * cancel or pay, so that those find something to work on.
 */
const requests = fc.oneof(
  often(9, post('/sales', sale, money, discount)),
  often(3, post(lateSale, sale, money, discount)),
  often(2, put('/sales/#sale', sale, { settleRemainderAsDiscount }, money, discount)),
  often(
    2,
    put(
      '/sales/#sale',
      sale,
      { settleRemainderAsDiscount, items: linesOf('sales', 'id') },
      money,
      discount,
    ),
  ),
  often(3, post('/sales/#sale/return', { items: linesOf('sales', 'saleItemId') })),
  often(2, post('/sales/#sale/cancel', { backdateToOriginal })),
  post('/table-orders', { tableNumber: fc.constantFrom('1', '2') }),
  often(
    4,
    post('/table-orders/#tableOrder/items', { productId: goods, quantity, unitPrice: price }),
  ),
  often(2, post('/table-orders/#tableOrder/checkout', bill, money, discount)),
  often(4, post('/purchases', purchase, money, discount)),
  put('/purchases/#purchase', purchase, money, discount),
  put('/purchases/#purchase', purchase, { items: linesOf('purchases', 'id') }, money, discount),
  often(2, post('/purchases/#purchase/return', { items: linesOf('purchases', 'purchaseItemId') })),
  post('/purchases/#purchase/cancel', { backdateToOriginal }),
  often(
    3,
    post(
      '/payments',
      { totalAmount: amount, paymentDate: someTime, type: fc.constant('IN'), clientId: party },
      money,
    ),
  ),
  often(
    2,
    post('/payments', { totalAmount: amount, type: fc.constant('OUT'), supplierId: party }, money),
  ),
  often(2, post('/payments/#payment/unlink')),
  often(2, post('/payments/#payment/cancel', reason)),
  post('/clients/#client/adjustments', adjustment, money),
  post('/suppliers/#supplier/adjustments', adjustment, money),
  often(2, post('/clients/#client/adjustments', { saleId: one('sale') })),
  post('/suppliers/#supplier/adjustments', { purchaseId: one('purchase') }),
  post('/expenses', expense, money),
  put('/expenses/#expense', expense, money),
  put('/expenses/#expense/cancel'),
  put('/workers/sale-lines/#saleItem/worker', { workerId: maybe(worker) }),
  post('/workers/#worker/payments', { amount }, money),
  often(2, post('/shifts/open', { startingCash: amount }, money)),
  often(2, post('/shifts/#shift/close', counted)),
  post('/currency-exchanges', {
    fromCurrency: fc.constant('USD'),
    fromAmount: amount,
    toCurrency: fc.constant('SYP'),
    toAmount: amount,
  }),
  post('/accounting/shareholders/1/contributions', { amount }, money),
  post('/accounting/shareholders/1/withdrawals', { amount }, money),
  post('/accounting/shareholders/1/transactions/#ownersCash/cancel', reason),
  post('/stock-adjustments', {
    productId: goods,
    quantityChange: fc.constantFrom(-3, -0.5, 2, 12),
    reason: fc.constantFrom('DAMAGED', 'LOSS', 'FOUND', 'MANUAL_CORRECTION'),
    currencyRate: fc.constant(140),
  }),
  post('/stock-adjustments/owner-withdrawal', {
    shareholderId: fc.constant(1),
    currencyRate: fc.constant(140),
    items: items({ productId: goods, quantityChange: quantity.map((taken) => -taken) }),
  }),
  often(2, post('/stock-adjustments/#stock/undo-owner-withdrawal')),
  post('/products/#product/adjust-cost', { newCostPrice: price }),
  often(
    3,
    put(
      '/products/#product',
      asItIs('name', 'categoryId', 'costPrice', 'pricingCurrency', 'baseUnit', 'packagings'),
      asItIs('ingredients', 'recipeYield', 'makeToStock'),
      { trackStock: fc.boolean(), openingQuantity: fc.constant(0) },
    ),
  ),
  request('DELETE', '/products/#product'),
  put('/exchange-rate-settings', { rate: fc.constantFrom(130, 140, 151.5) }),
  post('/consignment/lots', {
    supplierId: party,
    commissionType: fc.constantFrom('PERCENTAGE', 'FIXED_PER_UNIT', 'FIXED_TOTAL'),
    commissionValue: fc.constantFrom(0, 2, 15),
    items: items({ productId: goods, quantityReceived: quantity }),
  }),
  post('/consignment/lots/#lot/settlement/finalize', { expenses: fc.constant([]) }),
  post(
    '/fixed-assets',
    {
      name: fc.constant('براد'),
      purchaseDate: fc.constantFrom(0, 70, 800).map(
        (days): Late<string> =>
          ({ today }) =>
            addDays(today, -days),
      ),
      amount,
      usefulLifeMonths: fc.constantFrom(1, 7, 36),
      openingBalance: fc.boolean(),
    },
    money,
  ),
  post('/fixed-assets/#asset/dispose', {
    disposalDate: someTime.map(
      (at): Late<string> =>
        (world) =>
          at(world).slice(0, 10),
    ),
    disposalProceeds: fc.constant(2),
  }),
  post('/manufacturing', { productId: fc.constant(7), quantityProduced: quantity }),
  often(2, post('/stocktake-sessions', { currencyRate: fc.constant(140) })),
  often(
    3,
    post('/stocktake-sessions/#stocktake/submit', {
      currencyRate: fc.constant(140),
      items: items({
        // The others are not counted.
        productId: fc.constantFrom(2, 3, 4, 6, 7),
        actualQuantity: fc.constantFrom(0, 0.5, 7, 410),
        countedAgo: maybe(fc.constantFrom(0, 3600, 100_000)),
      }),
    }),
  ),
  often(2, post('/accounting/reports/revalue?currency=SYP&newRate=155&asOf=2026-12-16')),
  post('/accounting/reports/revalue?currency=SYP&newRate=0.008&asOf=2026-12-28'),
  post('/accounting/reports/period-close?year=2026'),
);

/** Opens a shop with goods of every kind, three clients and three suppliers. */
async function openShop() {
  // Without a file the store lives in memory, and each run begins with a fresh one.
  const state = State.open(null, blankData(), newStoreFile);
  // Just the part that signing in needs. A request that reached for backups or a restore would
  // find nothing here, so none of those belong among the generated ones.
  const whole = { failedSignIns: new FailedSignIns() } as WholeStore;
  const log = vi.fn();
  const app = createApp({ state, whole, routes, faults: new Faults(), requests: [], log });
  let token = '';
  // Signing in asks where somebody calls from.
  const caller = { incoming: { socket: { remoteAddress: '127.0.0.1' } } };
  // Calls the app directly, without a network. The token is read at each call, so the same
  // function serves for signing in and for everything after it.
  const send = async ({ method = 'POST', path, body = {} }: Partial<Sent>, key?: string) => {
    const headers = {
      Authorization: `Bearer ${token}`,
      'Content-Type': 'application/json',
      ...(key && { 'Idempotency-Key': key }),
    };
    // A GET request must not have a body; fetch's Request throws on one.
    const sent = method === 'GET' ? undefined : JSON.stringify(body);
    const reply = await app.request(`/api${path}`, { method, headers, body: sent }, caller);
    return { status: reply.status, text: await reply.text() };
  };
  const signedIn = await send({
    path: '/auth/login',
    body: { username: 'admin', password: 'admin1234' },
  });
  token = JSON.parse(signedIn.text).token;
  // Comes before the products, as one of them has its cost in pounds: 280 at a rate of 140 are 2
  // dollars.
  await send({ method: 'PUT', path: '/exchange-rate-settings', body: { rate: 140 } });
  const recipe = (ingredientProductId: number) => ({
    ingredients: [{ ingredientProductId, quantity: 0.3 }],
    recipeYield: 3,
  });
  // The order decides the numbers, from 2 for the first to 9 for the last. An ingredient has to
  // stand before the product whose recipe names it.
  for (const change of [
    { openingQuantity: 400 },
    { openingQuantity: 120, openingStockExpiryDate: '2027-02-01' },
    { openingQuantity: 30, pricingCurrency: 'SYP' as const, costPrice: 280 },
    { trackStock: false },
    { openingQuantity: 3 },
    { ...recipe(6), makeToStock: true },
    recipe(6),
    // A sauce in a dish
    recipe(8),
  ]) {
    // A product that was refused would shift the numbers of those after it, so the setup stops
    // here instead of going on with the wrong goods.
    expect((await send({ path: '/products', body: aProduct(change) })).status).toBe(200);
  }
  for (const name of ['ليلى', 'سامي', 'هدى']) {
    for (const path of ['/clients', '/suppliers']) await send({ path, body: { name } });
  }
  for (const name of ['رامي', 'نور']) {
    const rates = { serviceRate: 40, goodsRate: 3.3, active: true };
    await send({ path: '/workers', body: { name, ...rates } });
  }
  // The requests for contributions and withdrawals, and the owner's withdrawals of goods, all name
  // shareholder 1.
  await send({ path: '/accounting/shareholders/default-owner' });
  // Leaves a stocktake for the submit requests to find from the first step on.
  await send({ path: '/stocktake-sessions', body: { currencyRate: 140 } });
  return { state, send };
}

/** The list and the statement of every account say the same. */
async function compareStatements(
  { send }: Awaited<ReturnType<typeof openShop>>,
  diary: string[],
): Promise<void> {
  const get = async (path: string) => JSON.parse((await send({ method: 'GET', path })).text);
  for (const side of ['client', 'supplier']) {
    for (const { id, name, ...account } of await get(`/${side}s`)) {
      const period = 'startDate=2000-01-01&endDate=2999-12-31';
      const path = `/reports/${side}-statement/detailed?${side}Id=${id}&${period}`;
      const { header, position } = await get(path);
      // An account kept in its own currency is compared in that currency; one without such a
      // balance counts as zero.
      const shown = header.nativeDenominated ? (account.nativeBalanceAmount ?? 0) : account.balance;
      const told = [...diary, `${side} ${name}: ${JSON.stringify(account)}`].join('\n');
      expect(Math.abs(header.closingBalance - shown), told).toBeLessThan(0.01);
      // Much stricter than the line above: within one reply, both figures must agree to about five
      // decimals, while list and statement may differ by less than a cent.
      expect(position.balance, told).toBeCloseTo(header.closingBalance, 5);
      expect(position.identityHolds).toBe(true);
    }
  }
}

interface Step {
  request: Late<Sent>;
  /** The reply was lost, and the till asks again. */
  again: boolean;
  /** Since the step before. */
  hours: number;
}

/** Plays some weeks and looks at the books after every request. */
async function live(steps: Step[]): Promise<void> {
  // A fixed start makes a run repeatable. In the middle of December, the weeks can cross the end
  // of the year, which the revaluations and the closing of 2026 are meant to meet.
  vi.setSystemTime(new Date('2026-12-14T09:00:00'));
  const shop = await openShop();
  const { state, send } = shop;
  const diary: string[] = [];
  for (const [number, { request, again, hours }] of steps.entries()) {
    // The faked clock stands still between steps, so time passes here alone. Fifty steps of 20
    // hours would make 1000 hours, nearly 42 days.
    vi.setSystemTime(Date.now() + hours * 3_600_000);
    const today = localTime(new Date()).slice(0, 10);
    const sent = request({ data: state.data, today, id: 0 });
    // Kept to compare by identity later. That works because a booking puts a new object in place
    // of the data instead of changing the old one.
    const before = state.data;
    const levels = stockLevels(before);
    // The key belongs to the step, so that the repeat below counts as the same request.
    const reply = await send(sent, `key ${number}`);
    // Written before the first check, so that the request that broke something is the last line of
    // the message.
    diary.push(`${sent.method} ${sent.path} ${JSON.stringify(sent.body)} ${reply.status}`);
    // Many requests make no sense by the time they are sent, and a refusal is expected then. A
    // status from 500 up means the server itself failed.
    expect(reply.status, diary.join('\n')).toBeLessThan(500);
    // Unless it explains why something was missed that was booked for a day before the count.
    if (sent.path === lateSale && isDeepStrictEqual(state.data.mistakes, before.mistakes)) {
      for (const { productId, countedAt } of state.data.stocktakes.flatMap(({ items }) => items)) {
        if (!countedAt) continue;
        // The sale was made before the count, so the count already reflects it and the stock must
        // stay exactly as it was.
        expect(stockOf(state.data, productId), diary.join('\n')).toBe(levels.get(productId));
      }
    }
    if (sent.path.endsWith('/submit') && reply.status === 200) {
      // Whatever was sold, cancelled or corrected before. The last count of a product holds.
      const { items } = sent.body as StocktakeSubmitRequest;
      // Of two lines for one product the Map keeps the later: counts of 7 and then 0.5 leave 0.5.
      const counts = new Map(items.map((each) => [each.productId, each]));
      for (const product of state.data.products.filter(keepsStock)) {
        // Products that were not in the request get a countedAgo of 1, which makes the next line
        // pass over them. So do those counted a while ago, since their stock may have moved after
        // the count.
        const { actualQuantity, countedAgo } = counts.get(product.id) ?? { countedAgo: 1 };
        if (countedAgo || product.archived) continue;
        expect(stockOf(state.data, product.id), diary.join('\n')).toBe(actualQuantity);
      }
    }
    // A refused request must not even have swapped the data for an equal copy, hence toBe.
    if (reply.status !== 200) expect(state.data).toBe(before);
    else if (again && sent.method === 'POST') {
      // The repeat must bring the same reply and use up no new number; a second sale would raise
      // the last one.
      const booked = state.data.lastIds;
      expect(await send(sent, `key ${number}`)).toEqual(reply);
      expect(state.data.lastIds).toEqual(booked);
    }
    expect(checkBooks(state.data).faults, diary.join('\n')).toEqual([]);
    // The total for each worker must match the sum over the single pieces of work, which is
    // reached another way.
    for (const [workerId, earned] of commissionsOn(state.data, days())) {
      const work = workOn(state.data, days()).filter((each) => each.workerId === workerId);
      const worked = sum(work, ({ commission }) => commission);
      expect(earned, diary.join('\n')).toBeCloseTo(worked, 5);
    }
    // Looks at all closed shifts each time, so a later change to a sale or payment must not
    // disturb one either.
    const wrong = state.data.shifts.filter(({ closed }) => closed && closed.difference !== 0);
    expect(wrong, diary.join('\n')).toEqual([]);
    // What goods cost and what they are kept at are one figure.
    for (const { name, shelf, costPrice, pricingCurrency } of state.data.products.filter(
      keepsStock,
    )) {
      // Goods on consignment lie on the shelf but are not the shop's. With 10 there, 4 of them
      // consigned, and a cost of 2.5, the value has to be 6 * 2.5 = 15.
      const [own, value] = [shelf.quantity - shelf.consigned, shelf.value!];
      // The cost of goods priced in another currency is not in dollars, so it can't be multiplied
      // out against the value.
      if (pricingCurrency || Math.abs(value - own * costPrice) < 0.01) continue;
      expect.fail(`${diary.join('\n')}\n${name}: ${own} at ${costPrice} are kept at ${value}`);
    }
    const checks = reconciliation(shopNow(state.data, nobody)).items;
    // Compared with an empty list, so that a failure shows the checks that did not hold.
    expect(
      checks.filter(({ ok }) => !ok),
      diary.join('\n'),
    ).toEqual([]);
  }
  await compareStatements(shop, diary);
}

afterAll(() => void vi.useRealTimers());

it('keeps books that add up, whatever happens in three weeks', { timeout: 600_000 }, async () => {
  // Timers stay real, so whatever waits for one still goes on.
  vi.useFakeTimers({ toFake: ['Date'] });
  const step = fc.record({ request: requests, again: fc.boolean(), hours: fc.nat({ max: 20 }) });
  const weeks = fc.array(step, { minLength: 30, maxLength: 50 });
  let fault: unknown;
  const play = fc.property(weeks, async (steps) => {
    // The error is noted and thrown again, as fast-check has to see it to look for a shorter
    // sequence. Each failing run overwrites the one before.
    await live(steps).catch((error: unknown) => {
      fault = error;
      throw error;
    });
  });
  // The time limit grows with WEEKS: 12 give 30 + 12 = 42 seconds and 500 give 530. From 570 on it
  // reaches the 600 seconds the test itself may take, which would then have to be raised as well.
  await fc.assert(play, {
    seed: Number(SEED),
    numRuns: Number(WEEKS),
    // After a fault it looks for a shorter way there; the last one found is told below.
    plugins: [fc.interruptAfterTimeLimit(30_000 + Number(WEEKS) * 1000)],
    noDefaultPlugins: true,
  });
  if (fault) throw fault;
});
