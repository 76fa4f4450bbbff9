/*
 * Asks a running store as people with different rights and compares the replies with the tables
 * written down here. The first test walks through the server's own list of routes, so a route that
 * opens to more people than the tables say makes it fail. The others look inside replies: figures
 * that are blanked, expenses limited to recent days, and refusals that must not give away a
 * record. The last ones count attempts at signing in, per device and when many arrive at once.
 */
import { expect, it } from 'vitest';

import { routes } from './areas/index.ts';
import { permissionKeys, type PermissionKey } from './areas/permissions.ts';
import { openStore, type Caller } from './support/caller.ts';

/** Whoever has signed in may do these, without any right. */
const forEverybody = `
  POST /auth/refresh, POST /auth/change-password, POST /entries/:key/settle
  POST /clients, PUT /clients/:id, POST /shifts/open, POST /shifts/:id/close
  GET /exchange-rate-settings, GET /receipt-settings, GET /rounding-settings, GET /cash-book-settings
  GET /kitchen-settings, GET /quick-sale-settings, GET /appearance-settings, GET /backup-settings
  GET /pos/server-info, GET /barcode/code128, GET /notifications/summary
  GET /products, GET /products/all, GET /products/:id, GET /products/by-barcode/:code
  GET /products/lookup, GET /products/lookup/catalog, GET /products/raw-materials
  GET /products/stock-changes, GET /products/low-stock, GET /products/expiry-alerts
  GET /product-images/index, GET /product-images/packaging-index
  GET /categories, GET /categories/:id, GET /expense-categories
  GET /price-lists, GET /price-lists/:id, GET /price-lists/:id/packagings, GET /price-lists/by-product/:id
  GET /clients, GET /clients/search, GET /clients/:id, GET /clients/:id/adjustments
  GET /clients/receivables-by-currency, GET /suppliers/payables-by-currency
  GET /suppliers, GET /suppliers/search, GET /suppliers/:id, GET /suppliers/:id/adjustments
  GET /payments, GET /payments/summary, GET /payments/:id, GET /payments/sale/:id, GET /payments/purchase/:id
  GET /payments/client/:id, GET /payments/client/:id/available-credit
  GET /payments/supplier/:id, GET /payments/supplier/:id/available-credit
  GET /sales, GET /sales/:id, GET /sales/:id/invoice, GET /sales/:id/returnable-items
  GET /shifts/my/open, GET /shifts/my, GET /shifts/:id, GET /workers/picker
  GET /accounting/shareholders, GET /currency-exchanges, GET /balance-adjustments/cash-refunds
  GET /dashboard/stats, GET /dashboard/cash-drawer, GET /dashboard/business-metrics
  GET /dashboard/today-transactions, GET /dashboard/inventory-value`;

/** Even who has not signed in. */
const forAnyone = `
  POST /auth/login, GET /installation-setup, GET /health, GET /pos/handshake, GET /drive-consent, POST /drive-consent
  GET /product-images/:id/raw, GET /product-images/packaging/:id/raw`;

/**
 * Any one of these is enough to read purchases; they are alternatives, not a set that is needed
 * together.
 */
const purchases: PermissionKey[] = [
  'PAGE_PURCHASES',
  'PAGE_SUPPLIERS',
  'PAGE_CASH_BOOK',
  'PAGE_ACCOUNTING',
];
const spending: PermissionKey[] = ['PAGE_EXPENSES', 'PAGE_CASH_BOOK', 'PAGE_ACCOUNTING'];
const ownersMoney: PermissionKey[] = ['PAGE_EXPENSES', 'PAGE_PAYMENTS', 'PAGE_CASH_BOOK'];

/** Who reads what is nobody else's business. Without any right: the administrators. */
const readers: Record<string, PermissionKey[]> = {
  'GET /purchases': purchases,
  'GET /purchases/unpaid': purchases,
  'GET /purchases/total-amount': purchases,
  'GET /purchases/:id': purchases,
  'GET /purchases/:id/returnable-items': purchases,
  'GET /expenses': [...spending, 'ADD_SALE'],
  'GET /expenses/:id': [...spending, 'ADD_SALE'],
  'GET /expenses/summary': spending,
  'GET /accounting/shareholders/transactions': ownersMoney,
  'GET /stock-adjustments/owner-withdrawals': ownersMoney,
  'GET /accounting/shareholders/available-to-withdraw': [],
  'GET /accounting/shareholders/available-to-withdraw/breakdown': [],
  'GET /admin/users': [],
  'GET /admin/database/export': [],
};

/**
 * Splits at line ends, with or without a comma before them, and at a comma with a space. "GET /a,
 * GET /b" and a next line "GET /c" give three names.
 */
const listed = (names: string) => names.trim().split(/,?\s*\n\s*|, /);

it('opens every endpoint to those who have the right, and to nobody else', async () => {
  const admin = await openStore();
  // One user per set of rights, kept under the joined names of those rights. Many routes need the
  // same users, and without this each route would make them anew.
  const known = new Map<string, Promise<Caller>>();
  const userWith = (rights: PermissionKey[]) => {
    const name = rights.join();
    known.set(name, known.get(name) ?? admin.withRights(...rights));
    return known.get(name)!;
  };
  // Signed in, but without a single right; this tells "must sign in" from "must have a right".
  const nobody = await userWith([]);

  const open: string[] = [];
  const unguarded: string[] = [];
  for (const { method, path, options } of routes) {
    const name = `${method} ${path}`;
    // Each parameter becomes 0 and no body is sent, so a request that gets past the guard may well
    // fail for other reasons. That is why only 401 and 403 are looked at below.
    const address = `${options.outsideApi ? '' : '/api'}${path.replace(/:\w+/g, '0')}`;
    const ask = async (token: string) => {
      const headers = { Authorization: `Bearer ${token}` };
      const url = `http://localhost:${admin.store.port}${address}`;
      const reply = await fetch(url, { method, headers });
      // The body is read to its end so that the connection is free for the next of these many
      // requests.
      await reply.arrayBuffer();
      return reply.status;
    };
    // The order of questions sorts the route: no 401 without a token means open to anyone, no 403
    // without rights means open to whoever signed in, and the rest is tried right by right.
    if ((await ask('')) !== 401) {
      open.push(name);
    } else if ((await ask(nobody.token)) !== 403) {
      unguarded.push(name);
    } else {
      // An empty list in `readers` counts as an answer, since `??` passes over only a missing one.
      // It means that no right opens the route, and the loop below has nothing to try.
      const rights = readers[name] ?? permissionKeys.filter((key) => options.needs?.includes(key));
      for (const key of rights) {
        expect(await ask((await userWith([key])).token), `${name} with ${key}`).not.toBe(403);
      }
      // Holds all rights except those that open the route. One refusal here rules out each of the
      // others at once.
      const others = await userWith(permissionKeys.filter((key) => !rights.includes(key)));
      expect(await ask(others.token), `${name} with all other rights`).toBe(403);
    }
  }
  // Compared in both directions: a route missing from a list fails the test, and so does a listed
  // one that has since been closed.
  expect(open.sort()).toEqual(listed(forAnyone).sort());
  expect(unguarded.sort()).toEqual(listed(forEverybody).sort());
});

/** Figures that only some read; the others get nothing in their place. */
const figures: [path: string, field: string, rights: PermissionKey[]][] = [
  ['/sales/1', 'totalProfit', ['SHOW_COSTS']],
  ['/sales/1', 'totalCost', ['SHOW_COSTS']],
  ['/dashboard/business-metrics', 'todayProfit', ['DASHBOARD_TODAY_PERFORMANCE']],
  [
    '/dashboard/business-metrics',
    'todayRevenue',
    ['DASHBOARD_TODAY_PERFORMANCE', 'PAGE_TABLE_ORDERS', 'QUICK_SALE_TODAY_TOTAL'],
  ],
  [
    '/dashboard/stats',
    'totalSafeBalance',
    ['DASHBOARD_SAFE_BALANCE', 'PAGE_CURRENCY_EXCHANGE', 'PAGE_ACCOUNTING', 'PAGE_REPORTS'],
  ],
  ['/dashboard/cash-drawer', '0', ['DASHBOARD_CASH_DRAWER', 'PAGE_CASH_BOOK']],
];

it('tells figures only to whoever may read them', async () => {
  const admin = await openStore({ start: 'sample' });
  const today = admin.today();
  const spent = { amount: 1, category: 'Rent', currencyMode: 'USD', currencyRate: 1 };
  // Dated today, so that today's figures have something booked behind them.
  await admin.post('/expenses', { ...spent, expenseDate: `${today}T00:00:00` });
  const nobody = await admin.withRights();
  // The first user has no right; each one after holds exactly one, in the order of
  // `permissionKeys`.
  const users = [nobody];
  for (const key of permissionKeys) users.push(await admin.withRights(key));
  // Shifted by one because of the user without rights. For that user it gives undefined, which no
  // list of rights contains, so a figure told to him fails the comparison.
  const keyOf = (at: number) => permissionKeys[at - 1];

  for (const [path, field, rights] of figures) {
    // Replies come back in the order of the users, whichever arrives first, so the position still
    // names the right.
    const replies = await Promise.all(users.map((user) => user.get(path)));
    // A missing field and null both count as not told, but 0 counts as told.
    const told = replies.flatMap((reply, at) =>
      (reply[field] ?? null) === null ? [] : [keyOf(at)],
    );
    // Sorted as a copy, so the table itself keeps its order.
    expect(told.sort(), `${field} of ${path}`).toEqual([...rights].sort());
  }
});

it('shows a cashier the expenses of today and yesterday, and none before', async () => {
  const admin = await openStore({ start: 'sample' });
  const cashier = await admin.withRights('ADD_SALE');
  const all = (await admin.get('/expenses?size=500')).content;
  const seen = (await cashier.get('/expenses?size=500')).content;
  // The UTC date 36 hours back: at 15:00 on the 12th it gives the 11th, at 10:00 the 10th. Dates
  // written year first compare correctly as text, even with a time behind them.
  const yesterday = new Date(Date.now() - 36 * 3_600_000).toISOString().slice(0, 10);
  expect(seen.length).toBeLessThan(all.length);
  for (const { expenseDate } of seen) expect(expenseDate >= yesterday).toBe(true);
  // Asking for an old expense by its id must not get round the limit that the list keeps.
  expect((await cashier.send('GET', `/expenses/${all.at(-1).id}`)).status).toBe(403);
});

it('gives a credit to begin with only to whoever may correct balances', async () => {
  const admin = await openStore();
  const client = { name: 'ليلى', openingBalance: -500, openingBalanceCurrency: 'USD' };
  const cashier = await admin.withRights('ADD_SALE');
  // Anyone signed in may add a client, so it is the opening balance of -500 that is refused. The
  // same client with 0 passes on the next line.
  expect((await cashier.send('POST', '/clients', client)).status).toBe(403);
  await cashier.post('/clients', { ...client, openingBalance: 0 });
  await (await admin.withRights('PAGE_CLIENTS')).post('/clients', { ...client, name: 'هدى' });
});

it('tells nobody in a roundabout way what he may not read', async () => {
  const admin = await openStore({ start: 'sample' });
  const spent = { amount: 9, category: 'Rent', currencyMode: 'USD', currencyRate: 1 };
  await admin.send('POST', '/expenses', spent, { 'Idempotency-Key': 'rent' });
  const nobody = await admin.withRights();
  // Whoever settles an entry by its key learns that it was recorded, but gets the stored reply
  // only if he may read it. The administrator gets the expense of 9.
  expect(await nobody.post('/entries/rent/settle')).toEqual({ recorded: true, reply: null });
  expect(await admin.post('/entries/rent/settle')).toMatchObject({ reply: { amount: 9 } });

  const cashier = await admin.withRights('ADD_SALE');
  const old = (await admin.get('/expenses?size=500')).content.at(-1).id;
  // Revision 99 is wrong as well, yet the answer must be 403. A 409 would carry the expense in
  // `current` and so show it to someone who may not read it.
  expect((await cashier.send('PUT', `/expenses/${old}/cancel`, { revision: 99 })).status).toBe(403);
  const { sales } = await admin.get('/shifts/1/detail');
  // The administrator is asking here, and even in his reply the field is absent, not merely null.
  for (const sale of sales) expect(sale).not.toHaveProperty('totalProfit');
});

it.each([
  ['tells the devices behind a gateway apart, so that one guessing locks out no other', true, 200],
  ['lets nobody guess on under the names of other devices where there is no gateway', false, 429],
])('%s', async (_, behindGateway, fromElsewhere) => {
  const admin = await openStore({ behindGateway });
  await admin.withRights();
  // The password given by default is the right one, so a 429 below comes from the count of
  // attempts and not from a wrong guess.
  const signIn = async (device: string, password = '1234') =>
    (
      await admin.send(
        'POST',
        '/auth/login',
        { username: 'nobody', password },
        // What the device claims stands before what the gateway adds.
        { 'X-Forwarded-For': `192.168.1.7, ${device}` },
      )
    ).status;
  // Five wrong guesses use up what one device may try; the next attempt is turned away even with
  // the right password.
  for (let count = 0; count < 5; count++) await signIn('192.168.1.66', `guess ${count}`);
  expect(await signIn('192.168.1.66')).toBe(429);
  // Behind a gateway the last name in the header counts, so this is another device and gets in.
  // Without one the header has no say, and the attempt falls under the same count as before. The
  // claimed first name is the same throughout; going by it would give 429 in both cases.
  expect(await signIn('192.168.1.7')).toBe(fromElsewhere);
});

it('has few guesses of a password looked at, however many come at once', async () => {
  const admin = await openStore();
  // All are sent before any reply is awaited. Attempts therefore have to be counted as they
  // arrive: counted only after the password was checked, all 20 could slip through.
  const guesses = Array.from({ length: 20 }, (_, at) =>
    admin.send('POST', '/auth/login', { username: 'admin', password: `guess ${at}` }),
  );
  const replies = (await Promise.all(guesses)).map(({ status }) => status);
  // At most 5 are checked and found wrong, and at least 15 are turned away unchecked; together
  // that accounts for all 20.
  expect(replies.filter((status) => status === 401).length).toBeLessThanOrEqual(5);
  expect(replies.filter((status) => status === 429).length).toBeGreaterThanOrEqual(15);
});
