/*
 * Moves money in and out of the sample shop apart from its trade: bills and other expenses, the
 * partners' contributions and withdrawals, currency exchanges, and the cashier's shifts. Each
 * function turns day counts into happenings, and the amounts that depend on the shop are worked
 * out only when these run. Some steps find their record as the last of its list, so they count on
 * the happenings being run in order of time, with nothing of the same kind in between.
 */
import type { CurrencyCode } from '../../src/app/core/records/values';
import { exchange } from '../areas/cash/exchanges.ts';
import { cancelExpense, recordExpense } from '../areas/cash/expenses.ts';
import { cancelOwnersCash, moveOwnersCash, withdrawByShares } from '../areas/cash/owners-cash.ts';
import { closeShift, openShift, shiftReply } from '../areas/cash/shifts.ts';
import { newId } from '../state.ts';
import { addDays, cents } from '../money.ts';
import type { Shop } from '../shop.ts';
import type { Happening } from './diary.ts';
import { earlierToday, poundsPerDollar } from './sales.ts';

/**
 * Used both as the name of the expense type and as the category of the bill, which must agree.
 */
const fuel = 'وقود المولدة';

/** The bills of a month, by category. */
const bills: [category: string, amount: number, currencyMode: CurrencyCode, notes?: string][] = [
  ['Rent', 12, 'USD'],
  ['Utilities', 350, 'SYP', 'كهرباء وماء'],
  [fuel, 280, 'SYP'],
  ['Transportation', 2, 'USD'],
];

function spending(today: string): Happening[] {
  // `run` gives back the expense it recorded, which lets a caller cancel it. Minutes stay between
  // 10 and 54, hence always two digits: 402 days ago gives 11:52. Today's entry has its own time
  // instead.
  const spend = (
    daysAgo: number,
    category: string,
    amount: number,
    currencyMode: CurrencyCode,
    notes?: string,
  ) => ({
    at:
      daysAgo === 0
        ? earlierToday(today, 80)
        : `${addDays(today, -daysAgo)}T11:${10 + (daysAgo % 45)}:00`,
    run: (shop: Shop) => {
      const currencyRate = poundsPerDollar(daysAgo);
      const request = { category, amount, currencyMode, currencyRate, notes: notes ?? null };
      return recordExpense(shop, request);
    },
  });
  // Fourteen rounds of 30 days, with the four bills of a round on successive days: the first falls
  // on 402 to 399 days ago and the last on 12 to 9.
  const monthly = Array.from({ length: 14 }, (_, month) =>
    bills.map((bill, index) => spend(402 - 30 * month - index, ...bill)),
  );
  // Entered two times by mistake, as it were: the second entry below records it again and cancels
  // that copy, so one remains.
  const twice = spend(12, 'Maintenance', 900, 'SYP', 'تصليح البراد');
  return [
    {
      at: `${addDays(today, -410)}T09:00:00`,
      // Ten days before the first fuel bill, which names this type.
      run: ({ data }) => {
        data.expenseTypes.push({ id: newId(data, 'expenseType'), name: fuel, icon: '⛽' });
      },
    },
    ...monthly.flat(),
    spend(140, 'FamilySupport', 15, 'USD'),
    spend(38, 'PersonalMedical', 1200, 'SYP'),
    spend(0, 'Hospitality', 60, 'SYP', 'قهوة للزبائن'),
    twice,
    { ...twice, run: (shop) => cancelExpense(shop, twice.run(shop)) },
  ];
}

/** What the partners put in and took out, beginning on the day after they joined. */
function partnership(today: string): Happening[] {
  const joined = `${Number(today.slice(0, 4)) - 1}-01-21`;
  // The ids of the partners, who have to be on record already. An id is also the minute of the
  // contribution, which works for a single digit.
  const [samir, layla, nizar] = [1, 2, 3];
  // The fixed rate makes the 104,800 pounds worth 800 dollars.
  const put = (partnerId: number, amount: number, currencyMode: CurrencyCode): Happening => ({
    at: `${joined}T10:0${partnerId}:00`,
    run: (shop) =>
      moveOwnersCash(shop, 'CONTRIBUTION', partnerId, {
        amount,
        currencyMode,
        currencyRate: 131,
        notes: 'رأس مال',
      }),
  });
  const inDollars = { currencyMode: 'USD', currencyRate: 1 } as const;
  const take = (at: string, partnerId: number, amount: number): Happening => ({
    at,
    run: (shop) => moveOwnersCash(shop, 'WITHDRAWAL', partnerId, { ...inDollars, amount }),
  });
  return [
    put(samir, 1200, 'USD'),
    put(layla, 104_800, 'SYP'),
    put(nizar, 300, 'USD'),
    take(`${joined.slice(0, 4)}-06-28T17:00:00`, nizar, 300),
    {
      at: `${addDays(today, -55)}T18:30:00`,
      run: (shop) => withdrawByShares(shop, { ...inDollars, amount: 90, notes: 'أرباح الخريف' }),
    },
    take(`${addDays(today, -9)}T18:30:00`, layla, 25),
    {
      at: `${addDays(today, -3)}T12:00:00`,
      run: (shop) => {
        moveOwnersCash(shop, 'WITHDRAWAL', samir, { ...inDollars, amount: 250 });
        // The last movement is the one recorded a line earlier; anything written in between would
        // be cancelled in its place.
        cancelOwnersCash(shop, shop.data.ownersCash.at(-1)!, 'المبلغ 25 وليس 250');
      },
    },
  ];
}

const exchanges = (today: string): Happening[] =>
  [210, 88, 19].map((daysAgo, index) => ({
    at: `${addDays(today, -daysAgo)}T14:05:00`,
    run: (shop) => {
      // The index is the changer's margin in pounds per dollar: none the first time, then 1 and 2.
      // At a rate of 140, the third exchange would give 14,000 / 142 = 98.59 dollars rather than
      // 100.
      const rate = poundsPerDollar(daysAgo);
      // The money changer keeps a little.
      const toAmount = cents(14_000 / (rate + index));
      const fromRate = rate;
      exchange(shop, {
        fromCurrency: 'SYP',
        fromAmount: 14_000,
        fromRate,
        toCurrency: 'USD',
        toAmount,
      });
    },
  }));

/** The cashier's turns at the drawer, with what was missing or too much at the end. */
const turns: [daysAgo: number, difference: number][] = [
  [30, 0],
  [22, -0.5],
  [14, 0],
  [9, 0],
  [7, 1.25],
  [5, 0],
  [3, 0],
  [2, -3],
  [1, 0],
];

function shifts(today: string): Happening[] {
  const inDollars = { currencyMode: 'USD', currencyRate: 1 } as const;
  return turns.flatMap(([daysAgo, difference]) => {
    const day = addDays(today, -daysAgo);
    return [
      {
        at: `${day}T08:55:00`,
        by: 'cashier',
        run: (shop: Shop) => void openShift(shop, { startingCash: 50, ...inDollars }),
      },
      {
        at: `${day}T20:30:00`,
        by: 'cashier',
        run: (shop: Shop) => {
          // The shift opened at 08:55 that morning, as long as no other has been opened since.
          const shift = shop.data.shifts.at(-1)!;
          // Starts from what the drawer should hold at closing, so the difference comes out as
          // planned whatever was sold: 120 expected and -3 make 117.
          const actualCash = cents(shiftReply(shop.data, shift).expectedCash + difference);
          // Only a shortage is explained; a surplus such as 1.25 gets no note.
          const notes = difference < 0 ? 'نقص في الفكة' : null;
          closeShift(shop, shift, { actualCash, notes, ...inDollars });
        },
      },
    ];
  });
}

export const cashDiary = (today: string): Happening[] => [
  ...spending(today),
  ...partnership(today),
  ...exchanges(today),
  ...shifts(today),
];
