/*
 * Turns a handful of invented clients and suppliers into dated happenings, each a time and a `run`
 * that acts on the shop it is given. Small builders wrap selling on account, paying and adjusting,
 * and look accounts up by name only when they run. The accounts are entered 430 days back, so that
 * entry has to run before the others, which find nothing without it. The list is grouped by person
 * and not by time: an entry of 300 days ago stands after one of 5 days ago, so `at` and not the
 * position tells the order.
 */
import type { AdjustmentType } from '../../src/app/core/records/accounts';
import type { CurrencyCode } from '../../src/app/core/records/values';
import { createAccount, type AccountRequest } from '../areas/accounts/accounts.ts';
import { adjustBalance } from '../areas/accounts/adjustments.ts';
import { standings } from '../areas/accounts/balances.ts';
import { accountOf, accountsOf, type Party, type Side } from '../areas/accounts/data.ts';
import { recordPayment } from '../areas/accounts/paying.ts';
import { addDays } from '../money.ts';
import type { Shop } from '../shop.ts';
import type { Happening } from './diary.ts';
import { poundsPerDollar, sell, type Basket } from './sales.ts';
import { called } from './trades.ts';

const restaurant = 'مطعم الشرق';
const neighbour = 'أبو خالد الحموي';
const layla = 'Layla Mansour';
const huda = 'هدى العلي';
const samer = 'سامر درويش';
const movedAway = 'بسام قدور';
export const wholesaler = 'شركة الغوطة للأغذية';
export const mill = 'مطاحن حلب';
export const dairy = 'ألبان السلمية';
export const levant = 'Levant Trading';

/**
 * These names are stored as they stand but looked up through `called`, so a client's name must be
 * one that `called` gives back unchanged.
 */
const clients: AccountRequest[] = [
  { name: restaurant, phoneNumber: '0112237788', address: 'باب توما', priceListId: 2 },
  { name: neighbour, phoneNumber: '0944120033', preferredCurrency: 'SYP' },
  { name: layla, phoneNumber: '+963955667788', address: 'Mezzeh' },
  { name: huda, phoneNumber: '0933445566' },
  { name: samer, preferredCurrency: 'SYP' },
  { name: movedAway, phoneNumber: '0988001122' },
];

/**
 * Unlike the clients, these get their names through `called` when they are created. The sign of an
 * opening balance tells its side: -60 starts opposite to 320.
 */
const suppliers: AccountRequest[] = [
  { name: wholesaler, phoneNumber: '0116655443', openingBalance: 320, notes: 'توريد كل خميس' },
  { name: mill, phoneNumber: '0212233445', openingBalance: 84_000, openingBalanceCurrency: 'SYP' },
  { name: dairy, address: 'السلمية', openingBalance: 45 },
  { name: levant, phoneNumber: '+96170123456', openingBalance: -60 },
];

export function partyNamed(shop: Shop, side: Side, name: string): Party {
  // The `!` hides a miss: a name without an account fails here on reading `id`, so a new name must
  // be entered in the lists above first.
  return {
    side,
    id: accountsOf(shop.data, side).find((account) => account.name === called(name))!.id,
  };
}

/** What happened with the people that the shop keeps accounts for. */
export function accountsDiary(today: string): Happening[] {
  // The minute comes from the day count, which spreads the entries over the hour: 92 days ago is
  // 13:32, and 430 is 13:10. Two entries of the same day would share one time.
  const happens = (daysAgo: number, run: (shop: Shop) => void): Happening => ({
    at: `${addDays(today, -daysAgo)}T13:${String(daysAgo % 60).padStart(2, '0')}:00`,
    run,
  });
  /** Takes the goods along and pays part of them, or nothing. */
  const buys = (
    daysAgo: number,
    name: string,
    currency: CurrencyCode,
    basket: Basket,
    paidAmount = 0,
  ) =>
    happens(daysAgo, (shop) => {
      // Looked up inside `run`, since no account exists yet while the diary is being put together.
      const { id: clientId } = partyNamed(shop, 'client', name);
      sell(shop, daysAgo, currency, basket, { clientId, paidAmount });
    });
  const pays = (
    daysAgo: number,
    side: Side,
    name: string,
    currencyMode: CurrencyCode,
    amount: number | 'everything',
  ) =>
    happens(daysAgo, (shop) => {
      const party = partyNamed(shop, side, name);
      // A function, so that the balance is read only for 'everything', and at the moment of
      // paying. The restaurant's payment 45 days ago thus covers its purchases of 92, 78 and 64
      // days ago, less the 10 already paid, but not the one of 12 days ago.
      const owed = () => standings(shop.data, side).get(party.id)!.native[currencyMode];
      // Clients pay in and suppliers are paid out; the computed key becomes `clientId` or
      // `supplierId` to match.
      recordPayment(shop, party, {
        type: side === 'client' ? 'IN' : 'OUT',
        [`${side}Id`]: party.id,
        totalAmount: amount === 'everything' ? owed() : amount,
        currencyMode,
        currencyRate: poundsPerDollar(daysAgo),
      });
    });
  const adjusts = (
    daysAgo: number,
    side: Side,
    name: string,
    type: AdjustmentType,
    amount: number,
    currencyMode: CurrencyCode = 'USD',
  ) =>
    happens(daysAgo, (shop) => {
      const currencyRate = poundsPerDollar(daysAgo);
      // The direction is fixed, so an adjustment made here is a credit whichever side the account
      // is on.
      const adjustment = { type, amount, direction: 'CREDIT' as const, currencyMode, currencyRate };
      adjustBalance(shop, partyNamed(shop, side, name), adjustment);
    });

  return [
    happens(430, (shop) => {
      for (const client of clients) createAccount(shop, 'client', client);
      // One rate of the opening day goes to all suppliers, also to those whose balance is not in
      // pounds.
      const openingBalanceRate = poundsPerDollar(430);
      for (const supplier of suppliers) {
        const name = called(supplier.name);
        createAccount(shop, 'supplier', { ...supplier, name, openingBalanceRate });
      }
    }),

    // Three invoices settled at once, and a new one.
    buys(92, restaurant, 'USD', { 'شاي سيلاني 450 غ': 12, 'سكر أبيض 1 كغ': 50 }),
    buys(78, restaurant, 'USD', { 'أرز قصير الحبة 1 كغ': 40, 'زيت زيتون بكر 1 ل': 12 }),
    buys(64, restaurant, 'USD', { 'محارم ورقية 200': 48 }, 10),
    pays(45, 'client', restaurant, 'USD', 'everything'),
    buys(12, restaurant, 'USD', { 'زيت زيتون بكر 1 ل': 10, 'سكر أبيض 1 كغ': 30 }),

    buys(52, neighbour, 'SYP', { 'خبز عربي': 6, 'متة 250 غ': 5 }),
    buys(24, neighbour, 'SYP', { 'خبز عربي': 4, 'معكرونة 400 غ': 6 }, 300),
    pays(15, 'client', neighbour, 'SYP', 500),

    buys(40, layla, 'USD', { 'زيت زيتون بكر 1 ل': 2 }, 5),
    buys(8, layla, 'SYP', { 'جبنة عكاوي': 1.2, 'قهوة إسبريسو': 2 }),

    pays(30, 'client', huda, 'USD', 50),
    adjusts(28, 'client', huda, 'OVERPAYMENT_CREDIT', 1.5),
    adjusts(26, 'client', huda, 'SALE_CANCEL_CREDIT', 3.25),

    // Settled to the pound, which had lost some of its worth meanwhile.
    buys(120, samer, 'SYP', { 'تونة قطع 160 غ': 6, 'رب البندورة 650 غ': 4 }),
    pays(5, 'client', samer, 'SYP', 'everything'),

    happens(300, (shop) => {
      const client = partyNamed(shop, 'client', movedAway);
      // The basket below stays empty because this line brings its own name and price. With nothing
      // paid, the full 40 is left owing.
      const items = [{ productId: 1, quantity: 1, unitPrice: 40, customName: 'بضاعة متنوعة' }];
      sell(shop, 300, 'USD', {}, { clientId: client.id, paidAmount: 0, items });
      // Accounts with a balance can no longer be deleted; this one was, and its debt is still there.
      accountOf(shop.data, client).deleted = true;
    }),

    pays(35, 'supplier', wholesaler, 'USD', 120),
    pays(21, 'supplier', mill, 'SYP', 42_000),
    adjusts(18, 'supplier', dairy, 'CORRECTION', 4200, 'SYP'),
  ];
}
