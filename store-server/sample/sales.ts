import type { SaleItemRequest, SaleRequest } from '../../src/app/core/records/sales';
import type { CurrencyCode } from '../../src/app/core/records/values';
import { defaultPriceList, findPrice } from '../areas/catalogue/data.ts';
import type { StoredSale } from '../areas/sales/data.ts';
import { cancelSale, returnItems } from '../areas/sales/returns.ts';
import { recordSale } from '../areas/sales/selling.ts';
import { addDays, convertPrice, localTime, sum } from '../money.ts';
import type { Shop } from '../shop.ts';
import type { StoreData } from '../state.ts';
import { productNamed } from './catalogue.ts';
import type { Happening } from './diary.ts';

/** Quantities by product. */
export type Basket = Record<string, number>;

/** What people take home; over a year the shelves hold enough of it. */
const baskets: Basket[] = [
  { 'سكر أبيض 1 كغ': 5, 'شاي سيلاني 450 غ': 2, 'متة 250 غ': 4, 'خبز عربي': 2 },
  { 'قهوة إسبريسو': 2 },
  { 'مياه معدنية 1.5 ل': 6, 'كولا 330 مل': 12, 'محارم ورقية 200': 5 },
  { 'جبنة عكاوي': 0.75, 'بيض بلدي': 30, 'خبز عربي': 3, 'زيت زيتون بكر 1 ل': 1 },
  { 'أرز قصير الحبة 1 كغ': 10, 'برغل خشن 900 غ': 2, 'زيت زيتون بكر 1 ل': 2 },
  { 'معكرونة 400 غ': 6, 'رب البندورة 650 غ': 2, 'تونة قطع 160 غ': 4 },
  { 'قهوة إسبريسو': 3, 'توصيل إلى المنزل': 1, 'كولا 330 مل': 2 },
  { 'صابون غار حلبي': 3, 'محارم ورقية 200': 4, 'سائل جلي 1 ل': 2 },
  { 'شاي سيلاني 450 غ': 1, 'سكر أبيض 1 كغ': 2, 'جبنة عكاوي': 0.5, 'بيض بلدي': 12 },
  { 'متة 250 غ': 2, 'معكرونة 400 غ': 3, 'أرز قصير الحبة 1 كغ': 4, 'قهوة إسبريسو': 1 },
];

/** The lines of a basket at the shop's own prices. */
export function linesOf(data: StoreData, basket: Basket): SaleItemRequest[] {
  return Object.entries(basket).map(([name, quantity]) => {
    const product = productNamed(data, name);
    const { price, currency } = findPrice(
      data,
      defaultPriceList(data).id,
      product.packagings[0]!.id,
    )!;
    const unitPrice = convertPrice(data, price, currency, null)!;
    return { productId: product.id, quantity, unitPrice };
  });
}

/** The pound has lost a little, month by month. */
export const poundsPerDollar = (daysAgo: number): number => 140 - Math.floor(daysAgo / 40);

/** Sells a basket; paid in full unless said. */
export function sell(
  shop: Shop,
  daysAgo: number,
  currencyMode: CurrencyCode,
  basket: Basket,
  change: Partial<SaleRequest> = {},
): StoredSale {
  const currencyRate = poundsPerDollar(daysAgo);
  const items = linesOf(shop.data, basket);
  const price = sum(items, ({ quantity, unitPrice }) => quantity * unitPrice);
  const discount = change.discountType === 'PERCENTAGE' ? change.discountValue! / 100 : 0;
  return recordSale(shop, {
    items,
    currencyMode,
    currencyRate,
    // More than anything here costs: the till hands back the change.
    paidAmount: 1_000_000,
    discountType: 'NONE',
    // There are no coins below a pound.
    ...(currencyMode === 'SYP' && {
      amountToCharge: Math.round(price * (1 - discount) * currencyRate),
    }),
    ...change,
  });
}

/** Days before today with a sale over the counter: a few a week at first, two a day lately. */
const sellingDays: number[] = [
  ...Array.from({ length: 131 }, (_, index) => 425 - 3 * index),
  ...Array.from({ length: 62 }, (_, index) => 31 - Math.floor(index / 2)),
];

/** At 9:10, 10:47, 12:24… */
const openingHours = (index: number): string => {
  const minutes = 9 * 60 + 10 + ((index * 97) % (11 * 60));
  return `${String(Math.floor(minutes / 60)).padStart(2, '0')}:${String(minutes % 60).padStart(2, '0')}:00`;
};

const overTheCounter = (today: string): Happening[] =>
  sellingDays.map((daysAgo, index) => ({
    at: `${addDays(today, -daysAgo)}T${openingHours(index)}`,
    by: 'cashier',
    run: (shop) =>
      void sell(shop, daysAgo, index % 5 < 3 ? 'SYP' : 'USD', baskets[index % baskets.length]!, {
        workerId: 1 + (index % 2),
        ...(index % 17 === 16 && { discountType: 'PERCENTAGE', discountValue: 5 }),
      }),
  }));

/** Never later than now: what is entered next must come out on top of the lists. */
export function earlierToday(today: string, minutesAgo: number): string {
  const at = localTime(new Date(Date.now() - minutesAgo * 60_000));
  return at < today ? `${today}T00:00:00` : at;
}

const soldToday = (today: string): Happening[] =>
  [170, 130, 95, 60, 35, 10].map((minutesAgo, index) => ({
    at: earlierToday(today, minutesAgo),
    by: 'cashier',
    run: (shop) =>
      void sell(shop, 0, index % 3 ? 'SYP' : 'USD', baskets[index]!, { workerId: 1 + (index % 2) }),
  }));

/** Sales that came to nothing, or to less, on the next morning. */
function regretted(today: string): Happening[] {
  const basket = { 'صابون غار حلبي': 4, 'سكر أبيض 1 كغ': 1 };
  const sellAndRegret =
    (daysAgo: number, currency: CurrencyCode, regret: (next: Shop, sale: StoredSale) => void) =>
    (shop: Shop) =>
      regret(
        { ...shop, now: `${addDays(shop.now, 1)}T09:05:00` },
        sell(shop, daysAgo, currency, basket),
      );
  const bringBack = (quantity: number) => (next: Shop, sale: StoredSale) =>
    returnItems(next, sale, {
      items: [{ saleItemId: sale.items[0]!.id, quantity }],
      reason: 'غلاف ممزق',
    });
  const cancel = (backdateToOriginal: boolean) => (next: Shop, sale: StoredSale) =>
    cancelSale(next, sale, { itemIds: [], reason: 'سُجلت مرتين', backdateToOriginal });
  const days: [daysAgo: number, CurrencyCode, Parameters<typeof sellAndRegret>[2]][] = [
    [200, 'USD', bringBack(1)],
    [61, 'SYP', cancel(true)],
    [20, 'USD', cancel(false)],
    [6, 'SYP', bringBack(2)],
  ];
  return days.map(([daysAgo, currency, regret]) => ({
    at: `${addDays(today, -daysAgo)}T19:30:00`,
    run: sellAndRegret(daysAgo, currency, regret),
  }));
}

export const salesDiary = (today: string): Happening[] => [
  ...overTheCounter(today),
  ...regretted(today),
  ...soldToday(today),
];
