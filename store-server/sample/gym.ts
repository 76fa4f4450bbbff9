/*
 * Builds the gym's share of the sample shop as a list of dated happenings and changes no data
 * until they are run. The tables say who the members are, what they bought and when they came,
 * counted in days before today, so the whole story moves along with the calendar. Each person
 * becomes separate steps for joining, buying, training and freezing, which find the client again
 * by name while they run. That works because the diary is sorted by time, and the hours chosen
 * here put joining before buying and buying before training.
 */
import type { PlanRequest } from '../../src/app/core/records/gym';
import { createAccount } from '../areas/accounts/accounts.ts';
import { checkIn, checkOut } from '../areas/gym/door.ts';
import { saveProfile } from '../areas/gym/members.ts';
import { freeze, sellSubscription, unfreeze } from '../areas/gym/selling.ts';
import { addDays } from '../money.ts';
import type { Shop } from '../shop.ts';
import { newId } from '../state.ts';
import { openingDay, type Happening } from './diary.ts';
import { earlierToday, poundsPerDollar } from './sales.ts';

/**
 * The changes are spread last, so they win over these defaults: the yearly plan turns 30 days into
 * 12 months by giving both the value and the unit.
 */
const plan = (name: string, price: number, change: Partial<PlanRequest> = {}): PlanRequest => ({
  name,
  durationValue: 30,
  durationUnit: 'DAY',
  price,
  visitLimit: null,
  freezeDaysAllowed: 7,
  maxFreezes: 1,
  graceDays: 3,
  active: true,
  ...change,
});

/**
 * For the plans counted by visits: no freezing, and no days of grace after the end.
 */
const unfrozen = { freezeDaysAllowed: 0, maxFreezes: 0, graceDays: 0 };
const monthly = 'شهري';
const quarterly = '3 أشهر';
const yearly = 'سنوي';
const visits = '12 زيارة';
const dayPass = 'دخول يومي';

const plans: PlanRequest[] = [
  plan(monthly, 30),
  plan(quarterly, 80, { durationValue: 90, freezeDaysAllowed: 15, maxFreezes: 2 }),
  plan(yearly, 280, {
    durationValue: 12,
    durationUnit: 'MONTH',
    freezeDaysAllowed: 45,
    maxFreezes: 4,
  }),
  plan(visits, 20, { ...unfrozen, visitLimit: 12 }),
  plan(dayPass, 3, { ...unfrozen, durationValue: 1, visitLimit: 1 }),
  plan('سيدات شهري', 0),
  plan('عرض الصيف', 45, { durationValue: 60, active: false }),
];

interface Person {
  /**
   * Later steps find the client by this name and take the first match, so two people must not
   * share one.
   */
  name: string;
  phone: string | null;
  /** The latest one last: its plan, and how many days ago it began. */
  bought: [plan: string, daysAgo: number, paid?: number][];
  /** Days ago on which they trained. */
  came?: number[];
  /**
   * Counted in days ago, so `to` is the smaller number: 60 to 53 is a freeze of one week. Without
   * `to`, or with 0, no unfreezing is entered and the member stays frozen.
   */
  frozen?: { from: number; to?: number };
}

/**
 * Shared by several members, so its oldest day must lie after the first purchase of each. The
 * newest of them bought 23 days ago, well before day 14.
 */
const often = [2, 4, 7, 9, 11, 14];

/** Each of them stands in another way. */
const people: Person[] = [
  {
    name: 'سامر خوري',
    phone: '0933412870',
    bought: [[visits, 18]],
    came: [2, 4, 6, 9, 11, 13, 16, 18],
  },
  {
    name: 'رنا الحلبي',
    phone: '0944210318',
    bought: [
      [quarterly, 145],
      [monthly, 54],
      [monthly, 24, 20],
    ],
    came: often,
  },
  {
    name: 'نور حداد',
    phone: '0955870143',
    bought: [[yearly, 120]],
    came: often,
    frozen: { from: 60, to: 53 },
  },
  { name: 'عمر الشامي', phone: '0933901274', bought: [[monthly, 12]], came: [2, 4, 7, 9, 11] },
  {
    name: 'مايا درويش',
    phone: '0966312087',
    bought: [
      [monthly, 61],
      [monthly, 31],
    ],
    came: often,
  },
  { name: 'ليلى مراد', phone: '0988431706', bought: [[yearly, 90]], frozen: { from: 14 } },
  { name: 'خالد ناصيف', phone: '0933276401', bought: [[quarterly, 97]], came: [14, 20] },
  { name: 'زياد بركات', phone: null, bought: [[monthly, 40]] },
  { name: 'ديما كنعان', phone: '0944508812', bought: [[monthly, 47]] },
  { name: 'هاني سعد', phone: '0955129630', bought: [[visits, 9, 15]], came: [2, 5, 9] },
  { name: 'يزن العلي', phone: '0933654018', bought: [[monthly, 27]], came: often },
  {
    name: 'سلمى عيسى',
    phone: '0966740925',
    bought: [
      [monthly, 23],
      [monthly, 3],
    ],
    came: often,
  },
  { name: 'Karim Aziz', phone: '+96170884213', bought: [[quarterly, 30]], came: often },
  { name: 'تالا منصور', phone: '0988117345', bought: [[dayPass, 6]], came: [6] },
  { name: 'باسل قاسم', phone: '0944963021', bought: [] },
];

/** Today's visits: who, minutes ago, and whether they have left. */
const evening: [name: string, minutesAgo: number, left?: true][] = [
  ['ليلى مراد', 95],
  ['عمر الشامي', 80, true],
  ['نور حداد', 62],
  ['رنا الحلبي', 45],
  ['مايا درويش', 30],
  ['خالد ناصيف', 19],
  ['سامر خوري', 8],
];

/** A gym with members in every state, some of whom are training at this moment. */
export function gymDiary(today: string): Happening[] {
  const at = (daysAgo: number, hour = '17:40', run: (shop: Shop) => void): Happening => ({
    at: `${addDays(today, -daysAgo)}T${hour}:00`,
    run,
  });
  // Ids exist only once the accounts are made, so this may be called inside a running step but not
  // while the list is being built. It throws if the client has not joined yet.
  const idOf = ({ data }: Shop, name: string) =>
    data.clients.find((client) => client.name === name)!.id;
  // Takes the client's last row. Both members who freeze have bought a single plan, so it can be
  // no other.
  const latestOf = (shop: Shop, name: string) =>
    shop.data.subscriptions.where({ clientId: idOf(shop, name) }).at(-1)!.id;

  // Joining falls on the day of the oldest purchase, twenty minutes before it. Whoever bought
  // nothing joined yesterday.
  const joins = (person: Person): Happening =>
    at(person.bought[0]?.[1] ?? 1, '17:00', (shop) => {
      const { name, phone } = person;
      const { id } = createAccount(shop, 'client', { name, phoneNumber: phone });
      // True for the one member with three purchases, whose profile is filled in completely; the
      // others leave the optional fields empty.
      const isLong = person.bought.length > 2;
      saveProfile(shop, id, {
        name,
        phone,
        address: isLong ? 'دمشق، المزة' : null,
        birthDate: isLong ? '1995-04-08' : null,
        gender: isLong ? 'FEMALE' : null,
        emergencyName: isLong ? 'باسل الحلبي' : null,
        emergencyPhone: isLong ? '0933781540' : null,
        healthNotes: isLong ? 'عملية في الركبة اليسرى: دون قفز' : null,
        notes: isLong ? 'تفضل الصباح' : null,
      });
    });
  const buys = ({ name, bought }: Person): Happening[] =>
    bought.map(([planName, daysAgo, paidAmount]) =>
      at(daysAgo, '17:20', (shop) => {
        // Looked up while running, because the plans get their ids on the opening day. A name that
        // is not among the plans throws here.
        const { id: planId, price } = shop.data.gymPlans.find((each) => each.name === planName)!;
        // Paid in full unless the purchase names a sum: 20 for the monthly plan at 30 leaves 10
        // open. The rate is that of the day, so 145 days ago it is 140 - 3 = 137.
        sellSubscription(shop, {
          clientId: idOf(shop, name),
          planId,
          startDate: null,
          fromPreviousEnd: false,
          paidAmount: paidAmount ?? price,
          currencyMode: 'USD',
          currencyRate: poundsPerDollar(daysAgo),
          shiftId: null,
          confirmActive: true,
        });
      }),
    );
  const trains = ({ name, came = [] }: Person): Happening[] =>
    came.flatMap((daysAgo) => [
      at(daysAgo, '18:05', (shop) => void checkIn(shop, idOf(shop, name), false)),
      at(daysAgo, '19:30', (shop) => {
        // The visit begun at 18:05 the same day is the client's last one by now, so this is the
        // one to close.
        const [entry] = shop.data.checkIns.where({ clientId: idOf(shop, name) }).slice(-1);
        checkOut(shop, entry!.id);
      }),
    ]);
  // Freezing happens at noon but buying at 17:20, so a freeze must start at least a day after the
  // purchase.
  const travels = ({ name, frozen }: Person): Happening[] =>
    frozen
      ? [
          at(frozen.from, '12:00', (shop) => freeze(shop, latestOf(shop, name), 'سفر', false)),
          ...(frozen.to
            ? [at(frozen.to, '12:00', (shop) => unfreeze(shop, latestOf(shop, name)))]
            : []),
        ]
      : [];

  return [
    {
      at: `${openingDay(today)}T09:00:00`,
      // Must come before the first sale, which needs the plans. The opening day lies more than a
      // year back, the oldest purchase 145 days.
      run: ({ data }) => {
        // Each plan is copied, so that a sample does not write into the table above, which the
        // next sample starts from.
        data.gymPlans = plans.map((each) => ({ id: newId(data, 'gymPlan'), ...each }));
      },
    },
    ...people.flatMap((person) => [
      joins(person),
      ...buys(person),
      ...trains(person),
      ...travels(person),
    ]),
    ...evening.flatMap(([name, minutesAgo, left]) => [
      {
        at: earlierToday(today, minutesAgo),
        run: (shop: Shop) => {
          const { checkIn: entry } = checkIn(shop, idOf(shop, name), false);
          // Leaving is entered in the same step, under a later time on a copy of the shop that
          // shares its data: in 80 minutes ago, out 15 minutes ago, so a visit of 65 minutes.
          if (left) checkOut({ ...shop, now: earlierToday(today, 15) }, entry.id);
        },
      },
    ]),
  ];
}
