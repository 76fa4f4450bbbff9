import { expect, it } from 'vitest';

import { routes } from './areas/index.ts';
import { permissionKeys, type PermissionKey } from './areas/permissions.ts';
import { openStore } from './support/caller.ts';

/** Whoever has signed in may do these, without any right. */
const forEverybody = [
  'POST /auth/refresh',
  'POST /auth/change-password',
  'POST /clients',
  'POST /entries/:key/settle',
  'PUT /clients/:id',
  'POST /shifts/open',
  'POST /shifts/:id/close',
];

it('lets nobody change anything without a right, but for what every till does', () => {
  const open = routes
    .filter(({ method, options }) => method !== 'GET' && !options.needs && !options.open)
    .map(({ method, path }) => `${method} ${path}`);
  expect(open.sort()).toEqual(forEverybody.sort());
});

/** Who reads what; all others are refused. */
const readers: [path: string, rights: PermissionKey[]][] = [
  ['/purchases', ['PAGE_PURCHASES', 'PAGE_SUPPLIERS', 'PAGE_CASH_BOOK', 'PAGE_ACCOUNTING']],
  ['/purchases/unpaid', ['PAGE_PURCHASES', 'PAGE_SUPPLIERS', 'PAGE_CASH_BOOK', 'PAGE_ACCOUNTING']],
  ['/expenses', ['PAGE_EXPENSES', 'PAGE_CASH_BOOK', 'PAGE_ACCOUNTING', 'ADD_SALE']],
  ['/expenses/summary', ['PAGE_EXPENSES', 'PAGE_CASH_BOOK', 'PAGE_ACCOUNTING']],
  ['/accounting/shareholders/transactions', ['PAGE_EXPENSES', 'PAGE_PAYMENTS', 'PAGE_CASH_BOOK']],
  ['/stock-adjustments/owner-withdrawals', ['PAGE_EXPENSES', 'PAGE_PAYMENTS', 'PAGE_CASH_BOOK']],
  ['/accounting/shareholders/available-to-withdraw/breakdown', []],
  ['/admin/users', []],
  ['/admin/database/export', []],
];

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
  await admin.post('/expenses', { ...spent, expenseDate: `${today}T00:00:00` });
  const nobody = await admin.withRights();
  const users = [nobody];
  for (const key of permissionKeys) users.push(await admin.withRights(key));
  const keyOf = (at: number) => permissionKeys[at - 1];

  for (const [path, rights] of readers) {
    const replies = await Promise.all(users.map((user) => user.send('GET', path)));
    const allowed = replies.flatMap(({ status }, at) => (status === 403 ? [] : [keyOf(at)]));
    expect(allowed.sort(), path).toEqual([...rights].sort());
  }
  for (const [path, field, rights] of figures) {
    const replies = await Promise.all(users.map((user) => user.get(path)));
    const told = replies.flatMap((reply, at) =>
      (reply[field] ?? null) === null ? [] : [keyOf(at)],
    );
    expect(told.sort(), `${field} of ${path}`).toEqual([...rights].sort());
  }
});

it('shows a cashier the expenses of today and yesterday, and none before', async () => {
  const admin = await openStore({ start: 'sample' });
  const cashier = await admin.withRights('ADD_SALE');
  const all = (await admin.get('/expenses?size=500')).content;
  const seen = (await cashier.get('/expenses?size=500')).content;
  const yesterday = new Date(Date.now() - 36 * 3_600_000).toISOString().slice(0, 10);
  expect(seen.length).toBeLessThan(all.length);
  for (const { expenseDate } of seen) expect(expenseDate >= yesterday).toBe(true);
  expect((await cashier.send('GET', `/expenses/${all.at(-1).id}`)).status).toBe(403);
});

it('gives a credit to begin with only to whoever may correct balances', async () => {
  const admin = await openStore();
  const client = { name: 'ليلى', openingBalance: -500, openingBalanceCurrency: 'USD' };
  const cashier = await admin.withRights('ADD_SALE');
  expect((await cashier.send('POST', '/clients', client)).status).toBe(403);
  await cashier.post('/clients', { ...client, openingBalance: 0 });
  await (await admin.withRights('PAGE_CLIENTS')).post('/clients', { ...client, name: 'هدى' });
});

it('tells nobody in a roundabout way what he may not read', async () => {
  const admin = await openStore({ start: 'sample' });
  const spent = { amount: 9, category: 'Rent', currencyMode: 'USD', currencyRate: 1 };
  await admin.send('POST', '/expenses', spent, { 'Idempotency-Key': 'rent' });
  const nobody = await admin.withRights();
  expect(await nobody.post('/entries/rent/settle')).toEqual({ recorded: true, reply: null });
  expect(await admin.post('/entries/rent/settle')).toMatchObject({ reply: { amount: 9 } });

  const cashier = await admin.withRights('ADD_SALE');
  const old = (await admin.get('/expenses?size=500')).content.at(-1).id;
  expect((await cashier.send('PUT', `/expenses/${old}/cancel`, { revision: 99 })).status).toBe(403);
  const { sales } = await admin.get('/shifts/1/detail');
  for (const sale of sales) expect(sale).not.toHaveProperty('totalProfit');
});

it('has few guesses of a password looked at, however many come at once', async () => {
  const admin = await openStore();
  const guesses = Array.from({ length: 20 }, (_, at) =>
    admin.send('POST', '/auth/login', { username: 'admin', password: `guess ${at}` }),
  );
  const replies = (await Promise.all(guesses)).map(({ status }) => status);
  expect(replies.filter((status) => status === 401).length).toBeLessThanOrEqual(5);
  expect(replies.filter((status) => status === 429).length).toBeGreaterThanOrEqual(15);
});
