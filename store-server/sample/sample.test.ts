/*
 * Checks that the sample shop keeps the variety that screens and other tests count on, rather than
 * how any one operation works. Most tests open a store filled with the sample and read it as the
 * administrator through the same paths a client would use. They look for at least one row of each
 * kind, so diaries may grow freely, while the few exact numbers must be changed along with the
 * diary behind them. One test builds the sample directly, on awkward dates.
 */
import { afterEach, expect, it, vi } from 'vitest';

import type { Client, Payment } from '../../src/app/core/records/accounts';
import type { Product } from '../../src/app/core/records/catalogue';
import type { GymDashboard, Member } from '../../src/app/core/records/gym';
import type { TableOrder } from '../../src/app/core/records/table-orders';
import { addDays } from '../money.ts';
import { openStore } from '../support/caller.ts';
import { sampleShop } from './index.ts';

// The test of the dates replaces the clock; left in place, it would give later tests a wrong
// today.
afterEach(() => vi.useRealTimers());

it('has the goods that each part of the catalogue is tried with', async () => {
  const admin = await openStore({ start: 'sample' });
  const products: Product[] = await admin.get('/products/all');
  // The description becomes the failure message, since a bare false would not tell which kind of
  // product is absent.
  const some = (what: string, is: (product: Product) => boolean) =>
    expect(products.some(is), what).toBe(true);
  some('weighed', (each) => each.weighed && /^\d{5}$/.test(each.barcode!));
  // System products are left out, as they would satisfy this without any real service in the
  // catalogue.
  some('service', (each) => !each.system && !each.trackStock);
  some('in pounds', (each) => each.pricingCurrency === 'SYP');
  // Zero fails as well as null: the ingredients must suffice for at least one.
  some('made at sale', (each) => !!each.recipeAvailableQuantity);
  some('made to stock', (each) => each.makeToStock && each.quantityInStock > 0);
  some('low', (each) => each.quantityInStock > 0 && each.quantityInStock <= 10);
  some('sold out', (each) => each.openingStockCorrectable && each.quantityInStock === 0);
  // Dates written year first compare correctly as text.
  some('expired', (each) => !!each.nearestExpiryDate && each.nearestExpiryDate < admin.today());
  some('sold by the pack', (each) => each.packagings.at(-1)!.conversionFactor > 1);
  expect(await admin.get('/price-lists/2/packagings')).not.toEqual([]);

  // Barcodes of products and of their packagings together; those without a code and those of
  // another length drop out.
  const codes = products
    .flatMap((each) => [each.barcode, ...each.packagings.map((packaging) => packaging.barcode)])
    .filter((code) => code?.length === 13);
  // Without this the loop below could pass with next to nothing to check.
  expect(codes.length).toBeGreaterThan(20);
  for (const code of codes) {
    // The check digit rule of EAN-13: digits count once and three times in turn, and the sum must
    // be divisible by ten. For 2000000000008 that is 2 + 8 = 10.
    const weighted = [...code!].map((digit, at) => Number(digit) * (at % 2 ? 3 : 1));
    expect(weighted.reduce((sum, each) => sum + each) % 10, code!).toBe(0);
  }
  const cashier = await admin.signIn('cashier', 'cashier1234');
  // Matching a list also compares its length, so the inactive third worker must not appear. The
  // first is the one tied to the cashier's login.
  expect(await cashier.get('/workers/picker')).toMatchObject([{ mine: true }, { mine: false }]);
});

it('has accounts that stand in every way, and sales that came to less', async () => {
  const admin = await openStore({ start: 'sample' });
  // Fields within one expected object must meet in the same row; separate objects may be found in
  // different rows.
  const some = (rows: object[], ...expected: object[]) => {
    for (const row of expected) expect(rows).toContainEqual(expect.objectContaining(row));
  };
  const inPounds = { nativeBalanceCurrency: 'SYP', balanceMixed: false };
  const inDollars = { nativeBalanceCurrency: 'USD', balanceMixed: false };
  const clients: Client[] = await admin.get('/clients');
  some(clients, inPounds, inDollars, { balanceMixed: true }, { nativeBalanceAmount: 0 });
  some(await admin.get('/suppliers'), inPounds, inDollars, { balanceMixed: true });

  // The page size is far above what the sample holds, so one request brings everything. Payments
  // sharing a receipt number belong to one receipt, and the most divided one has three records.
  const receipts = Map.groupBy(
    (await admin.get('/payments?size=999')).content as Payment[],
    (payment) => payment.receiptNumber,
  );
  expect(Math.max(...[...receipts.values()].map((records) => records.length))).toBe(3);
  const { totalDebt, totalCredit } = await admin.get('/clients/receivables-by-currency');
  // What the clients owe, less their credit, explains the account except for a fixed 40. A diary
  // that changes this difference has to change the number here.
  expect(admin.store.books().account('1200') - totalDebt + totalCredit).toBeCloseTo(40, 6);
  // Asked for every client and then joined, so it does not matter whose account shows which kind.
  const adjustments = clients.map(({ id }) => admin.get(`/clients/${id}/adjustments`));
  some(
    (await Promise.all(adjustments)).flat(),
    { type: 'SALE_CANCEL_CREDIT' },
    { type: 'OVERPAYMENT_CREDIT' },
  );

  const { content } = await admin.get('/sales?size=999');
  some(content, { type: 'RETURN' }, { status: 'CANCELLED' }, { discountType: 'PERCENTAGE' });
  some(content, { currencyMode: 'USD' }, { currencyMode: 'SYP' });
  // One for each of the six sales entered for today. Even shortly after midnight they are kept
  // from slipping into yesterday.
  expect(await admin.get('/dashboard/today-transactions')).toHaveLength(6);
  // The last row is the oldest sale, so this proves that the history reaches back beyond 420 days.
  expect(content.at(-1).saleDate < `${addDays(admin.today(), -420)}`).toBe(true);
});

it('has bought, spent, counted and made enough to fill every list', async () => {
  const admin = await openStore({ start: 'sample' });
  // Some paths answer with a page that holds its rows in `content`, others with the plain list.
  const rows = async (path: string) => {
    const reply = await admin.get(path);
    return (reply.content ?? reply) as object[];
  };
  // Each entry is a path followed by the rows expected there, each of which may be met by a
  // different row.
  for (const [path, ...expected] of [
    [
      '/purchases?size=999',
      { type: 'RETURN' },
      { status: 'CANCELLED' },
      { paymentStatus: 'PARTIAL' },
    ],
    ['/purchases?size=999', { currencyMode: 'SYP' }, { extraCostsAmountDisplay: 6 }],
    ['/expenses?size=999', { status: 'CANCELLED' }, { category: 'FamilySupport' }],
    [`/expenses?startDate=${admin.today()}`, { currencyMode: 'SYP' }],
    ['/currency-exchanges', { fromCurrency: 'SYP' }],
    ['/shifts', { difference: -3 }, { difference: 0 }, { difference: 1.25 }],
    ['/accounting/shareholders/transactions', { type: 'CONTRIBUTION' }, { type: 'WITHDRAWAL' }],
    ['/stock-adjustments/owner-withdrawals', { reason: 'OWNER_WITHDRAWAL_UNDO' }],
    ['/stocktake-sessions', { status: 'CANCELLED' }, { status: 'APPROVED', adjustedProducts: 3 }],
    ['/consignment/lots', { status: 'OPEN' }, { status: 'SETTLED' }, { status: 'CANCELLED' }],
    ['/manufacturing', { quantityProduced: 5 }],
  ] as const) {
    const found = await rows(path);
    for (const row of expected) {
      expect(found, path).toContainEqual(expect.objectContaining(row));
    }
  }
  // The sample must leave the administrator without an open shift.
  expect(await admin.get('/shifts/my/open')).toBeUndefined();
  const { safeBalanceByCurrency } = await admin.get('/dashboard/stats');
  // The smallest amount stands for all: no currency in the safe may be empty or overdrawn.
  expect(
    Math.min(...safeBalanceByCurrency.map((each: { amount: number }) => each.amount)),
  ).toBeGreaterThan(0);
  const { available } = await admin.get('/accounting/shareholders/available-to-withdraw/breakdown');
  expect(available).toBeGreaterThan(0);
});

it('has guests at some of its tables', async () => {
  const admin = await openStore({ start: 'sample' });
  const { tableCount, tables } = await admin.get('/table-orders/layout');
  expect(tableCount).toBe(8);
  expect(tables).toContainEqual(
    expect.objectContaining({ seats: 6, shape: 'ROUND', reservation: expect.anything() }),
  );
  const orders: TableOrder[] = await admin.get('/table-orders');
  // The order counts here too, and a table may carry a name instead of a number.
  expect(orders.map((each) => each.tableNumber)).toEqual(['التراس', '2', '5']);
  expect(orders.every((each) => each.totalAmount > 0)).toBe(true);
});

// A leap day and both ends of a year, since the diaries count days back from today but also take
// fixed dates from the year. On 1 January the opening day is closest, 457 days back.
it.each(['2028-02-29', '2027-01-01', '2027-12-31'])('can be made on %s', (day) => {
  // Replaces the date alone, so that real timers keep running. Noon is local time, which keeps the
  // day the same in every time zone.
  vi.useFakeTimers({ now: new Date(`${day}T12:00:00`), toFake: ['Date'] });
  // This trade includes the gym's diary as well. The finished sample is kept per day and trade, so
  // each date builds a new one.
  expect(() => sampleShop('everything')).not.toThrow();
});

it('has members in every state where the shop is a gym', async () => {
  const admin = await openStore({ start: 'sample', trade: 'gym' });
  const members: Member[] = await admin.get('/subscriptions/members');
  const states = new Set(members.map(({ current }) => current?.status));
  // Undefined stands for the member who never bought a plan; sorting puts it last.
  expect([...states].toSorted()).toEqual(['ACTIVE', 'EXPIRED', 'FROZEN', 'GRACE', undefined]);
  const dashboard: GymDashboard = await admin.get('/subscriptions/dashboard');
  for (const [name, rows] of Object.entries(dashboard)) expect(rows, name).not.toEqual([]);
});
