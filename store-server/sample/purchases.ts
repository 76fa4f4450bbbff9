/*
 * Fills the sample shop with purchases: a regular delivery each month, a few special cases around
 * them, and goods taken on commission. All ordinary deliveries go through one function, which
 * turns names into products and suppliers while it runs and prices them from the average cost of
 * that moment. The sales of the commission goods are entered here too, since they must fall
 * between receiving a lot and settling it.
 */
import type { PurchaseRequest } from '../../src/app/core/records/purchases';
import type { CurrencyCode } from '../../src/app/core/records/values';
import { receiveLot, settleLot } from '../areas/purchases/consignment.ts';
import { recordPurchase } from '../areas/purchases/buying.ts';
import { cancelPurchase, sendBack } from '../areas/purchases/returns.ts';
import { averageCostBase } from '../areas/catalogue/data.ts';
import { addDays, exact, sum } from '../money.ts';
import type { Shop } from '../shop.ts';
import { dairy, levant, mill, partyNamed, wholesaler } from './accounts.ts';
import { productNamed } from './catalogue.ts';
import type { Happening } from './diary.ts';
import { earlierToday, poundsPerDollar, sell, type Basket } from './sales.ts';

interface Delivery {
  /**
   * Null for goods bought without naming a supplier; those are never left on account.
   */
  supplier: string | null;
  currency: CurrencyCode;
  /**
   * Product names with quantities. Their order is kept in the purchase, and the return further
   * down picks an item by its position.
   */
  goods: Basket;
  /** Of what they usually cost. */
  price?: number;
}

const deliveries: Delivery[] = [
  {
    supplier: wholesaler,
    currency: 'USD',
    goods: { 'شاي سيلاني 450 غ': 24, 'سكر أبيض 1 كغ': 50, 'زيت زيتون بكر 1 ل': 12 },
    price: 1.04,
  },
  { supplier: mill, currency: 'SYP', goods: { 'طحين زيرو': 25, 'برغل خشن 900 غ': 20 } },
  { supplier: dairy, currency: 'SYP', goods: { 'جبنة عكاوي': 8, 'بيض بلدي': 90 }, price: 0.97 },
  { supplier: null, currency: 'USD', goods: { 'عجوة تمر': 6, 'محارم ورقية 200': 24 } },
];

/**
 * Whatever is given in `change` is spread last and replaces the defaults, such as the discount
 * type.
 */
function buy(
  shop: Shop,
  daysAgo: number,
  { supplier, currency: currencyMode, goods, price = 1 }: Delivery,
  change: Partial<PurchaseRequest> = {},
) {
  const { data } = shop;
  const currencyRate = poundsPerDollar(daysAgo);
  const items = Object.entries(goods).map(([name, quantity]) => {
    const product = productNamed(data, name);
    // A price of 1.04 means 4 percent above the average cost. The product must have a cost by
    // then; one without any would be entered at 0 or fail.
    const costPerItem = exact(averageCostBase(data, product)! * price);
    return { productId: product.id, quantity, costPerItem };
  });
  // Needed for the sum in pounds: 375 days ago the rate is 140 - 9 = 131, so a total of 10.5 comes
  // to 1375.5 and is paid as 1376.
  const total = sum(items, (item) => item.quantity * item.costPerItem);
  return recordPurchase(shop, {
    supplierId: supplier === null ? null : partyNamed(shop, 'supplier', supplier).id,
    currencyMode,
    currencyRate,
    discountType: 'NONE',
    // Nobody pays parts of a pound.
    amountToPay: currencyMode === 'SYP' ? Math.round(total * currencyRate) : null,
    items,
    ...change,
  });
}

const charger = 'شاحن هاتف USB-C';

/** Goods on commission: a lot that was settled, one that came back at once, and one that is selling. */
function commission(today: string): Happening[] {
  const on = (daysAgo: number, run: (shop: Shop) => void): Happening => ({
    at: `${addDays(today, -daysAgo)}T15:20:00`,
    run,
  });
  const receive = (shop: Shop, quantityReceived: number) =>
    receiveLot(shop, {
      supplierId: partyNamed(shop, 'supplier', levant).id,
      commissionType: 'PERCENTAGE',
      commissionValue: 20,
      items: [
        { productId: productNamed(shop.data, charger).id, quantityReceived, referencePrice: 7 },
      ],
    });
  return [
    on(160, (shop) => void receive(shop, 8)),
    on(131, (shop) => void sell(shop, 131, 'USD', { [charger]: 5 })),
    on(100, (shop) => {
      // The lot of 160 days ago, the first in the list; 5 of its 8 pieces have been sold by now.
      settleLot(shop, shop.data.lots[0]!, {
        expenses: [{ expenseType: 'TRANSPORT', amount: 2 }],
      });
    }),
    on(99, (shop) => {
      const lot = receive(shop, 10);
      settleLot(shop, lot, { expenses: [] });
      // Set after settling, which would otherwise have the last word on the status.
      lot.status = 'CANCELLED';
    }),
    on(17, (shop) => void receive(shop, 12)),
    on(4, (shop) => void sell(shop, 4, 'USD', { [charger]: 3 })),
  ];
}

/** Once a month, in turn from everybody who delivers; some of it on account. */
export const purchasesDiary = (today: string): Happening[] => [
  ...Array.from({ length: 14 }, (_, index): Happening => {
    // From 405 days ago down to 405 - 30 * 13 = 15, so the latest regular delivery is about two
    // weeks old.
    const daysAgo = 405 - 30 * index;
    const delivery = deliveries[index % deliveries.length]!;
    // Applies to the deliveries at 0, 5 and 10, which come from three different suppliers. The
    // check for a supplier matters once the list grows: number 15 would have none to owe to.
    const onAccount = index % 5 === 0 && delivery.supplier ? { paidAmount: 20 } : {};
    return {
      at: `${addDays(today, -daysAgo)}T08:40:00`,
      run: (shop) => void buy(shop, daysAgo, delivery, onAccount),
    };
  }),
  {
    at: `${addDays(today, -70)}T10:15:00`,
    run: (shop) => {
      const extraCosts = [{ label: 'نقل وتحميل', amount: 6 }];
      const discount = { discountType: 'PERCENTAGE', discountValue: 5 } as const;
      buy(shop, 70, deliveries[0]!, { ...discount, extraCosts });
    },
  },
  {
    at: `${addDays(today, -48)}T10:15:00`,
    run: (shop) => {
      const purchase = buy(shop, 48, deliveries[0]!);
      // The second item is the sugar, so 10 of its 50 bags go back.
      sendBack(shop, purchase, {
        items: [{ purchaseItemId: purchase.items[1]!.id, quantity: 10 }],
        reason: 'أكياس ممزقة',
      });
    },
  },
  {
    at: `${addDays(today, -33)}T10:15:00`,
    // Bought and cancelled in one step, with the cancellation dated back to the purchase.
    run: (shop) =>
      cancelPurchase(shop, buy(shop, 33, deliveries[1]!), { backdateToOriginal: true }),
  },
  {
    at: earlierToday(today, 150),
    run: (shop) => void buy(shop, 0, deliveries[3]!),
  },
  ...commission(today),
];
