/*
 * Plays two people at work on the same record, through the store's HTTP interface. A table holds
 * one entry per kind of record, and one test runs through it: it reads a revision, saves with it,
 * is refused when it uses it again, and gets through with the newer one. The other tests pin down
 * what raises a revision, that cancelling and deleting compare it too, and that a sum is booked
 * only as the screen showed it. Paths name ids outright, so they depend on which records the shop
 * helper makes, and in what order.
 */
import { expect, it } from 'vitest';

import { aProduct } from './support/catalogue.ts';
import { aPurchase, openShopWithSupplier } from './support/purchases.ts';
import { aSale } from './support/sales.ts';

type Shop = Awaited<ReturnType<typeof openShopWithSupplier>>;
type Revised = { revision: number } & Record<string, unknown>;

const money = { currencyMode: 'USD', currencyRate: 1 };
const plan = { durationValue: 1, durationUnit: 'MONTH', price: 30, freezeDaysAllowed: 0 };
const look = { mode: 'custom', accent: '#475569', surfaceOpacity: 0.9, blurPx: 4, radiusPx: 8 };
const worker = { serviceRate: 40, goodsRate: 10, active: true };
/**
 * Carries the id that the first partner gets. `make` overrides it with null, which asks for a new
 * partner; the later save keeps it and so edits that same one.
 */
const partner = { id: 1, ownershipPercentage: 100, active: true };

/** What people edit: what makes one, where it is read and saved, and a body that differs with `n`. */
const kinds: {
  what: string;
  /**
   * Left out where the opened shop already has the record, or where the store has just one, as
   * with settings.
   */
  make?: (shop: Shop) => Promise<unknown>;
  read: string;
  /** Of one in a list or a larger record. */
  pick?: (reply: never) => Revised;
  /**
   * Without a query, because the test appends `?revision=` to it.
   */
  save: string;
  /**
   * Called with 3, 4 and 5. Each must give a body the store accepts, and 3 and 4 must differ, or a
   * refused save that went through all the same would not show.
   */
  body: (n: number, shop: Shop) => object;
}[] = [
  {
    what: 'sale',
    make: ({ admin, line }) => admin.post('/sales', aSale([line], 5)),
    read: '/sales/1',
    save: '/sales/1',
    // What is paid grows with the quantity at 5 apiece: 3 pieces, 15 paid.
    body: (n, { line }) => ({
      ...aSale([{ ...line, quantity: n }], 5 * n),
      settleRemainderAsDiscount: false,
    }),
  },
  {
    what: 'purchase',
    make: ({ buy, tea }) => buy({ items: [{ productId: tea.id, quantity: 1, costPerItem: 2 }] }),
    read: '/purchases/1',
    save: '/purchases/1',
    body: (n, { tea }) =>
      aPurchase({ items: [{ productId: tea.id, quantity: n, costPerItem: 2 }] }),
  },
  {
    what: 'expense',
    make: ({ admin }) => admin.post('/expenses', { category: 'Rent', amount: 1, ...money }),
    read: '/expenses/1',
    save: '/expenses/1',
    body: (amount) => ({ category: 'Rent', amount, ...money }),
  },
  {
    what: 'owners’ cash',
    // The order matters: the contribution's path names partner 1, who exists only after the first
    // call.
    make: async ({ admin }) => {
      await admin.put('/accounting/shareholders', [{ ...partner, id: null, name: 'Rami' }]);
      await admin.post('/accounting/shareholders/1/contributions', { amount: 9, ...money });
    },
    read: '/accounting/shareholders/transactions',
    pick: ([moved]: Revised[]) => moved!,
    save: '/accounting/shareholders/1/transactions/1',
    body: (amount) => ({ amount, shareholderId: 1, ...money }),
  },
  {
    what: 'partners',
    make: ({ admin }) =>
      admin.put('/accounting/shareholders', [{ ...partner, id: null, name: 'Rami' }]),
    read: '/accounting/shareholders',
    pick: ([one]: Revised[]) => one!,
    save: '/accounting/shareholders',
    // Partners are saved together as a list, so a refusal brings back a list as well.
    body: (n) => [{ ...partner, name: `Rami ${n}` }],
  },
  {
    what: 'product',
    read: '/products/2',
    save: '/products/2',
    body: (n, { tea }) => aProduct({ description: `${n}`, packagings: tea.packagings }),
  },
  {
    what: 'category',
    make: ({ admin }) => admin.post('/categories', { name: 'Tea' }),
    read: '/categories/3',
    save: '/categories/3',
    body: (n) => ({ name: `Tea ${n}` }),
  },
  {
    what: 'price list',
    read: '/price-lists/1',
    save: '/price-lists/1',
    body: (n) => ({ nameEn: `Retail ${n}`, nameAr: 'مفرق', isDefault: true }),
  },
  {
    what: 'client',
    read: '/clients/1',
    save: '/clients/1',
    body: (n) => ({ name: 'Layla', address: `Aleppo ${n}` }),
  },
  {
    what: 'supplier',
    read: '/suppliers/1',
    save: '/suppliers/1',
    body: (n) => ({ name: 'Sami', notes: `Aleppo ${n}` }),
  },
  {
    what: 'member of the gym',
    read: '/subscriptions/members/1',
    // The profile carries the revision here, not the reply around it.
    pick: ({ profile }: { profile: Revised }) => profile,
    save: '/subscriptions/members/1/profile',
    body: (n) => ({ name: 'Layla', healthNotes: `${n}` }),
  },
  {
    what: 'gym plan',
    make: ({ admin }) => admin.post('/subscriptions/plans', gymPlan(30)),
    read: '/subscriptions/plans',
    pick: ([one]: Revised[]) => one!,
    save: '/subscriptions/plans/1',
    body: gymPlan,
  },
  {
    what: 'repair ticket',
    make: ({ admin }) => admin.post('/repair-tickets', { customerName: 'Omar' }),
    read: '/repair-tickets/1',
    save: '/repair-tickets/1',
    body: (n) => ({ customerName: 'Omar', diagnosisNotes: `${n}` }),
  },
  {
    what: 'worker',
    make: ({ admin }) => admin.post('/workers', { ...worker, name: 'Noor' }),
    read: '/workers',
    pick: ([one]: Revised[]) => one!,
    save: '/workers/1',
    body: (goodsRate) => ({ ...worker, name: 'Noor', goodsRate }),
  },
  {
    what: 'expense type',
    make: ({ admin }) => admin.post('/expense-categories', { name: 'Taxi' }),
    read: '/expense-categories',
    pick: ([one]: Revised[]) => one!,
    save: '/expense-categories/1',
    body: (n) => ({ name: `Taxi ${n}` }),
  },
  {
    what: 'user',
    make: ({ admin }) => admin.post('/admin/users', { username: 'omar', password: '1234' }),
    read: '/admin/users',
    // The new user is taken from the end of the list; the administrator who is signed in comes
    // before. The save path counts on the new one having id 2.
    pick: (users: Revised[]) => users.at(-1)!,
    save: '/admin/users/2/permissions',
    body: (n) => ({ permissionIds: [n] }),
  },
  {
    what: 'store information',
    read: '/installation-setup',
    save: '/installation-setup/store-info',
    body: (n) => ({ appName: `Shop ${n}` }),
  },
  {
    what: 'exchange rate',
    read: '/exchange-rate-settings',
    save: '/exchange-rate-settings',
    body: (n) => ({ rate: 140 + n }),
  },
  {
    what: 'receipts',
    read: '/receipt-settings',
    save: '/receipt-settings',
    // Odd and even take turns: 3 gives 58, 4 gives 80, 5 gives 58, so consecutive saves differ.
    body: (n) => ({ widthMm: n % 2 ? 58 : 80, printWithoutPreview: true }),
  },
  {
    what: 'rounding',
    read: '/rounding-settings',
    save: '/rounding-settings',
    body: (capUsd) => ({ capUsd, capSyp: 0 }),
  },
  {
    what: 'business day',
    read: '/cash-book-settings',
    save: '/cash-book-settings',
    body: (businessDayStartHour) => ({ businessDayStartHour }),
  },
  {
    what: 'kitchen',
    read: '/kitchen-settings',
    save: '/kitchen-settings',
    body: (n) => ({ enabled: n % 2 === 1 }),
  },
  {
    what: 'quick sale',
    read: '/quick-sale-settings',
    save: '/quick-sale-settings',
    body: (n) => ({ enabled: n % 2 === 1 }),
  },
  {
    what: 'appearance',
    make: ({ admin }) => admin.put('/appearance-settings', { ...look, primary: '#000000' }),
    read: '/appearance-settings',
    save: '/appearance-settings',
    // Makes a six-digit colour only while `n` has one digit, such as #000003.
    body: (n) => ({ ...look, primary: `#00000${n}` }),
  },
  {
    what: 'consignment lot',
    make: ({ admin, tea }) =>
      admin.post('/consignment/lots', {
        ...terms(10),
        supplierId: 1,
        items: [{ productId: tea.id, quantityReceived: 5 }],
      }),
    read: '/consignment/lots/1',
    save: '/consignment/lots/1',
    body: terms,
  },
];

/**
 * Serves as the first plan and as the edited body, where `n` becomes the price. `price` has to
 * stand after `...plan`, whose own 30 would win otherwise.
 */
function gymPlan(price: number) {
  return { ...plan, name: 'Monthly', maxFreezes: 0, graceDays: 0, active: true, price };
}

/**
 * Used whole as the body of an edit, and spread into a new lot with 10 per cent.
 */
function terms(commissionValue: number) {
  return { commissionType: 'PERCENTAGE', commissionValue };
}

it.each(kinds)(
  'refuses to save a $what over what was saved meanwhile',
  async ({ make, read, pick = (reply: Revised) => reply, save, body }) => {
    // A shop of its own for each kind, so that the fixed ids in the paths hold.
    const shop = await openShopWithSupplier();
    const { admin } = shop;
    await make?.(shop);
    // Reads afresh at each call. The cast is needed because the `pick` functions of the table each
    // take another shape of reply.
    const present = async (): Promise<Revised> => pick((await admin.get(read)) as never);
    // `send` hands back the status with the body, so a refusal can be looked at like a success.
    const saveAt = (revision: number, n: number) =>
      admin.send('PUT', `${save}?revision=${revision}`, body(n, shop));

    // The first revision is read and not taken to be 1, since `make` may itself have saved an
    // edit.
    const { revision } = await present();
    expect(await saveAt(revision, 3)).toMatchObject({ status: 200 });
    const saved = await present();
    expect(saved.revision).toBe(revision + 1);

    // The same revision a second time: this is the person who opened the record before the first
    // save. The body is a new one, so the refusal rests on the revision alone.
    const refusal = await saveAt(revision, 4);
    expect(refusal).toMatchObject({
      status: 409,
      body: { code: 'CHANGED_MEANWHILE', changedBy: 'admin', changedAt: expect.any(String) },
    });
    // What the screen goes on from. It must match what a fresh read gives, including the raised
    // revision; otherwise the next attempt would be refused again.
    const { current } = refusal.body;
    expect(Array.isArray(current) ? current[0] : current).toMatchObject(saved);
    // The refused body left no trace: still the values of 3, and the revision has not moved.
    expect(await present()).toEqual(saved);

    // The body that was just refused passes once it comes with the newer revision.
    expect(await saveAt(saved.revision, 4)).toMatchObject({ status: 200 });
    // Older tills know nothing of it.
    expect(await admin.send('PUT', save, body(5, shop))).toMatchObject({ status: 200 });
  },
);

it('raises a revision by what changes the record, and not by what is booked on it', async () => {
  const { admin, layla, tea, line } = await openShopWithSupplier();
  const revisionOf = async (path: string) => (await admin.get(path)).revision;
  // Nothing is paid, so the client owes the whole sale, and tea leaves the stock. Neither this nor
  // the payment after it edits the client or the product, and both stay at 1, the revision of a
  // record nobody has edited.
  await admin.post('/sales', aSale([line], 0, { clientId: layla.id }));
  await admin.post('/payments', { type: 'IN', clientId: layla.id, totalAmount: 2, ...money });
  expect([await revisionOf('/clients/1'), await revisionOf('/products/2')]).toEqual([1, 1]);

  // The gym member and the client are one person, so saving the profile raises the client's
  // revision from 1 to 2.
  await admin.put('/subscriptions/members/1/profile', { name: 'ليلى', phone: '0944318207' });
  expect(await revisionOf('/clients/1')).toBe(2);
  // A price lives in a price list but belongs to the product's packaging, so it counts as an edit
  // of the product.
  await admin.put('/price-lists/1/packagings', { packagingId: tea.packagings[0].id, price: 3 });
  expect(await revisionOf('/products/2')).toBe(2);

  await admin.post('/expense-categories', { name: 'Taxi' });
  await admin.post('/expenses', { category: 'Taxi', amount: 1, ...money });
  // Renaming the type also raises the expense booked under it, though nobody edited that expense
  // itself.
  await admin.put('/expense-categories/1', { name: 'Taxis' });
  expect(await revisionOf('/expenses/1')).toBe(2);
});

it('cancels, corrects and deletes only what the caller has seen', async () => {
  const { admin, line } = await openShopWithSupplier();
  await admin.post('/sales', aSale([line], 5));
  const edit = { ...aSale([{ ...line, quantity: 2 }], 10), settleRemainderAsDiscount: false };
  // Sent without a revision, so it is taken as it comes; it still raises the sale to revision 2.
  await admin.put('/sales/1', edit);
  const cancel = (revision: number) => admin.send('POST', '/sales/1/cancel', { revision });
  // Revision 1 is the sale of one piece for 5. The refusal shows the sale as it now stands, 2
  // pieces for 10.
  expect(await cancel(1)).toMatchObject({ status: 409, body: { current: { totalAmount: 10 } } });
  expect((await cancel(2)).status).toBe(200);

  await admin.put('/products/2', aProduct({ name: 'Tea' }));
  // Revision 1 is out of date, because the product was saved just before. Here it travels in the
  // body; a DELETE carries it in the query.
  const opening = { costPrice: 2, openingQuantity: 4, openingPackagingIndex: 0, revision: 1 };
  expect((await admin.send('POST', '/products/2/correct-opening-stock', opening)).status).toBe(409);

  await admin.put('/clients/1', { name: 'Layla' });
  expect((await admin.send('DELETE', '/clients/1?revision=1')).status).toBe(409);
  expect((await admin.send('DELETE', '/clients/1?revision=2')).status).toBe(200);
});

it('books no sum that the screen did not show', async () => {
  const { admin, tea, layla, sami, line, balanceOf } = await openShopWithSupplier();
  // Sends the same booking twice, first with an outdated sum and then with the right one. The
  // second can pass only if the refusal booked nothing. Returns what the refusal offered as the
  // present state.
  const shown = async (path: string, body: object, before: number, now: number) => {
    const refusal = await admin.send('POST', path, { ...body, shown: before });
    expect(refusal, path).toMatchObject({ status: 409, body: { code: 'CHANGED_MEANWHILE' } });
    expect((await admin.send('POST', path, { ...body, shown: now })).status, path).toBe(200);
    return refusal.body.current;
  };

  // Leaves the client owing 5. A screen that still showed 0 is refused; one that showed 5 may book
  // the credit of 5.
  await admin.post('/sales', aSale([line], 0, { clientId: layla.id }));
  const erase = { type: 'CORRECTION', direction: 'CREDIT', amount: 5, ...money };
  const account = await shown(`/clients/${layla.id}/adjustments`, erase, 0, 5);
  expect(account).toMatchObject({ balance: 5, revision: 1 });
  // 5 less 5: the correction was booked once, although it was sent twice.
  expect(await balanceOf(layla.id)).toBe(0);

  const items = [{ productId: tea.id, quantityReceived: 5 }];
  await admin.post('/consignment/lots', { ...terms(10), supplierId: sami.id, items });
  await admin.post('/sales', aSale([line], 5));
  // One piece sold from the lot for 5, less 10 per cent commission of 0.5, leaves 4.5 for the
  // supplier. The 9 shown first is off by far more than the half cent that is tolerated.
  const settled = await shown('/consignment/lots/1/settlement/finalize', { expenses: [] }, 9, 4.5);
  expect(settled).toMatchObject({ netPayableAmount: 4.5 });

  await admin.post('/subscriptions/plans', gymPlan(30));
  // The payment is 30 both times; what gets refused is the 25 that the screen showed as the price.
  const subscription = { clientId: layla.id, planId: 1, paidAmount: 30, ...money };
  expect(await shown('/subscriptions', subscription, 25, 30)).toMatchObject({ price: 30 });
});
