/*
 * Gives the sample shop its staff on the opening morning and its partners in the following year.
 * The two partner steps depend on each other: the second hands out new shares by the order in
 * which the first added the names.
 */
import { addUser } from '../areas/access.ts';
import { addPartner, saveRoster } from '../areas/accounting/partners.ts';
import { addWorker } from '../areas/business/workers.ts';
import { openingDay, type Happening } from './diary.ts';

export const peopleDiary = (today: string): Happening[] => [
  {
    at: `${openingDay(today)}T08:10:00`,
    run: ({ data }) => {
      // Sells and looks up sales; returns, costs and settings are for others.
      addUser(data, 'cashier', 'cashier1234').permissions = [
        'PAGE_DASHBOARD',
        'ADD_SALE',
        'PAGE_TABLE_ORDERS',
        'PAGE_QUICK_SALE',
        'PAGE_TRANSACTIONS',
        'PAGE_CLIENTS',
        'PAGE_SHIFTS',
      ];
      const rates = { serviceRate: 40, goodsRate: 1 };
      // The last user is the cashier added just above, so this worker is tied to that login; the
      // other two have none.
      addWorker(data, { name: 'رامي', userId: data.users.at(-1)!.id, ...rates, active: true });
      addWorker(data, { name: 'نور', ...rates, active: true });
      addWorker(data, { name: 'هادي', ...rates, goodsRate: 0, active: false });
    },
  },
  {
    at: `${Number(today.slice(0, 4)) - 1}-01-20T18:00:00`,
    run: (shop) => {
      addPartner(shop, 'سمير الحلبي', 50);
      addPartner(shop, 'ليلى قباني', 30);
      addPartner(shop, 'نزار الخطيب', 20);
    },
  },
  {
    at: `${Number(today.slice(0, 4)) - 1}-07-01T18:00:00`,
    run: (shop) => {
      // By position in the list of partners. They add up to 100 again, and a share of 0 also makes
      // the third partner inactive.
      const shares = [60, 40, 0];
      saveRoster(
        shop,
        shop.data.partners.map(({ id, name }, index) => ({
          id,
          name,
          ownershipPercentage: shares[index]!,
          active: shares[index]! > 0,
        })),
      );
    },
  },
];
