/*
 * Turns short lists of past stock events into dated happenings: corrections, goods taken by
 * shareholders, goods manufactured and two stocktakes. The helpers in stockDiary only wrap
 * closures; products are looked up by name, and ids read, when a happening runs on the shop it is
 * handed. The result is grouped by kind and not sorted by time.
 */
import type { StockAdjustmentRequest } from '../../src/app/core/records/stock';
import { correctStock } from '../areas/stock/corrections.ts';
import { manufacture } from '../areas/stock/manufacturing.ts';
import { putBack, takeGoods } from '../areas/stock/owners-goods.ts';
import { approve, cancelSession, openSession } from '../areas/stock/stocktakes.ts';
import { addDays } from '../money.ts';
import type { Shop } from '../shop.ts';
import { productNamed } from './catalogue.ts';
import type { Happening } from './diary.ts';
import { poundsPerDollar, type Basket } from './sales.ts';

type Correction = [
  daysAgo: number,
  product: string,
  quantityChange: number,
  reason: StockAdjustmentRequest['reason'],
  note: string | null,
];

const corrections: Correction[] = [
  [320, 'أرز قصير الحبة 1 كغ', -3, 'DAMAGED', 'رطوبة'],
  [245, 'كولا 330 مل', -6, 'LOSS', null],
  [172, 'صابون غار حلبي', 2, 'FOUND', 'خلف الرف'],
  [87, 'بيض بلدي', -18, 'DAMAGED', 'انكسرت'],
  [16, 'رب البندورة 650 غ', -2, 'DAMAGED', 'عبوة منتفخة'],
  [2, 'معكرونة 400 غ', -1, 'LOSS', null],
];

/** How far the last stocktake was off. */
const counts: Basket = { 'متة 250 غ': -2, 'محارم ورقية 200': 3, 'زيت زيتون بكر 1 ل': -1 };

export function stockDiary(today: string): Happening[] {
  // Counts back from today, so 2 days before 2025-03-10 gives 2025-03-08 at 21:15.
  const on = (daysAgo: number, run: (shop: Shop) => void): Happening => ({
    at: `${addDays(today, -daysAgo)}T21:15:00`,
    run,
  });
  const take = (daysAgo: number, shareholderId: number, goods: Basket, andPutBack = false) =>
    on(daysAgo, (shop) => {
      // A basket says how much is taken, as positive numbers; the stock change is its negative, so
      // 2 packs of tea become -2.
      const items = Object.entries(goods).map(([name, quantity]) => ({
        productId: productNamed(shop.data, name).id,
        quantityChange: -quantity,
      }));
      takeGoods(shop, { shareholderId, items, currencyRate: poundsPerDollar(daysAgo) });
      // Finds its row by the last id given out in the "stock" range, so it has to follow takeGoods
      // at once: another stock row in between would be put back instead.
      if (andPutBack) putBack(shop, shop.data.stock.get(shop.data.lastIds['stock']!)!);
    });
  const bake = (daysAgo: number, quantityProduced: number) =>
    on(daysAgo, (shop) => {
      const { id: productId } = productNamed(shop.data, 'معمول بالتمر');
      manufacture(shop, { productId, quantityProduced });
    });

  return [
    ...corrections.map(([daysAgo, name, quantityChange, reason, note]) =>
      on(daysAgo, (shop) => {
        const { id: productId } = productNamed(shop.data, name);
        const currencyRate = poundsPerDollar(daysAgo);
        correctStock(shop, { productId, quantityChange, reason, note, currencyRate });
      }),
    ),
    take(75, 1, { 'شاي سيلاني 450 غ': 2, 'زيت زيتون بكر 1 ل': 1 }),
    take(11, 2, { 'سكر أبيض 1 كغ': 5 }, true),
    bake(40, 5),
    bake(10, 7.5),
    on(95, (shop) => cancelSession(shop, openSession(shop, { currencyRate: 138 }))),
    on(34, (shop) => {
      const session = openSession(shop, { note: 'جرد نهاية الموسم', currencyRate: 140 });
      const items = Object.entries(counts).map(([name, difference]) => {
        const { id: productId } = productNamed(shop.data, name);
        // Starting from what the session expects keeps the difference fixed whatever the stock is
        // by then: 20 expected and -2 in counts give 18 counted. Each product in counts must be
        // among the session's items.
        const { expectedQty } = session.items.find((item) => item.productId === productId)!;
        return { productId, actualQuantity: expectedQty + difference };
      });
      approve(shop, session, { items, currencyRate: 140 });
      // Counts go by the clock, not by the time that is lived through here.
      for (const item of session.items) if (item.countedAt) item.countedAt = shop.now;
    }),
  ];
}
