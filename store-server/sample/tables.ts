/*
 * Lays out the floor on the opening day and then seats guests today. Each later happening opens an
 * order at a table and leaves it open, since nothing here settles one.
 */
import { reserve, setTables } from '../areas/tables/layout.ts';
import { addItem, openTable, sendToKitchen } from '../areas/tables/orders.ts';
import { openingDay, type Happening } from './diary.ts';
import { earlierToday, linesOf, type Basket } from './sales.ts';

const served = (
  at: string,
  table: string,
  cooked: Basket,
  justOrdered: Basket = {},
): Happening => ({
  at,
  by: 'cashier',
  run: (shop) => {
    const order = openTable(shop, table);
    for (const line of linesOf(shop.data, cooked)) addItem(shop, order, line);
    sendToKitchen(order);
    // These come after sendToKitchen, so they are still unsent. Table 5 has an empty cooked
    // basket, which leaves its whole order in that condition.
    for (const line of linesOf(shop.data, justOrdered)) addItem(shop, order, line);
  },
});

/** A floor of eight tables with guests at two of them and outside. */
export const tablesDiary = (today: string): Happening[] => [
  {
    at: `${openingDay(today)}T09:30:00`,
    run: (shop) => {
      const { data } = shop;
      data.floor.tableCount = 8;
      setTables(shop, [
        { label: '4', seats: 6, shape: 'ROUND' },
        { label: '6', seats: 2, shape: 'ROUND' },
        { label: '8', seats: 8, shape: 'SQUARE' },
      ]);
      const guest = { name: 'أبو كريم', phone: '0944 318 207', note: 'عيد ميلاد' };
      // Reserved when the floor is laid out, but for 20:30 on the current day, so the booking is
      // due today however long ago the shop opened.
      reserve(data, '4', { ...guest, time: `${today}T20:30:00` });
    },
  },
  served(earlierToday(today, 72), 'التراس', { 'قهوة إسبريسو': 4, 'كولا 330 مل': 1 }),
  served(
    earlierToday(today, 48),
    '2',
    { 'قهوة إسبريسو': 2, 'سكر أبيض 1 كغ': 2 },
    { 'مياه معدنية 1.5 ل': 1 },
  ),
  served(earlierToday(today, 12), '5', {}, { 'قهوة إسبريسو': 1, 'شاي سيلاني 450 غ': 1 }),
];
