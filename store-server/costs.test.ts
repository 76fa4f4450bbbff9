import { expect, it, onTestFinished, vi } from 'vitest';

import { aProduct } from './support/catalogue.ts';
import { aPurchase, openShopWithSupplier } from './support/purchases.ts';
import { aSale } from './support/sales.ts';

interface Document {
  id: number;
  items: { id: number }[];
}

/** A shop with nothing in stock but what a story brings in: coffee, sold at 5. */
async function openCoffeeShop() {
  const shop = await openShopWithSupplier();
  const { admin, tea, sami } = shop;
  const taken = { productId: tea.id, quantityChange: -10, reason: 'LOSS', currencyRate: 140 };
  await admin.post('/stock-adjustments', taken);
  const { id } = await admin.post('/products', aProduct({ name: 'بن', costPrice: 9 }));
  const loss = shop.books().account('5250');
  const goods = (quantity: number, line?: Document) => [
    { id: line?.items[0]!.id, productId: id as number, quantity },
  ];
  const paid = { currencyMode: 'USD', currencyRate: 1, discountType: 'NONE', paidAmount: null };
  return {
    ...shop,
    id: id as number,
    buy: (quantity: number, costPerItem: number): Promise<Document> =>
      shop.buy({ items: goods(quantity).map((line) => ({ ...line, costPerItem })) }),
    rebuy: (bought: Document, quantity: number, costPerItem: number) => {
      const items = goods(quantity, bought).map((line) => ({ ...line, costPerItem }));
      return admin.put(`/purchases/${bought.id}`, aPurchase({ items }));
    },
    sell: (quantity: number): Promise<Document> => {
      const items = goods(quantity).map((line) => ({ ...line, unitPrice: 5 }));
      return admin.post('/sales', aSale(items, 5 * quantity));
    },
    resell: (sold: Document, quantity: number) => {
      const items = goods(quantity, sold).map((line) => ({ ...line, unitPrice: 5 }));
      return admin.put(`/sales/${sold.id}`, { ...paid, settleRemainderAsDiscount: false, items });
    },
    bringBack: (sold: Document, quantity = 1) =>
      admin.post(`/sales/${sold.id}/return`, {
        items: [{ saleItemId: sold.items[0]!.id, quantity }],
      }),
    leave: (quantityReceived: number) =>
      admin.post('/consignment/lots', {
        supplierId: sami.id,
        commissionType: 'PERCENTAGE',
        commissionValue: 20,
        items: [{ productId: id, quantityReceived }],
      }),
    settle: () => admin.post('/consignment/lots/1/settlement/finalize', { expenses: [] }),
    /** What one packet costs, what the stock is worth, and what was sold and lost of it. */
    figures: async () => [
      await shop.costOf(id),
      shop.books().account('1300'),
      shop.books().account('5100'),
      shop.books().account('5250') - loss,
    ],
  };
}
type Shop = Awaited<ReturnType<typeof openCoffeeShop>>;

it.each<[what: string, happens: (shop: Shop) => Promise<unknown>, figures: number[]]>([
  [
    'corrected after a sale: 10 at 30, no, at 3',
    async ({ buy, sell, rebuy }) => {
      const bought = await buy(10, 30);
      await sell(1);
      await rebuy(bought, 10, 3);
    },
    [3, 27, 3, 0],
  ],
  [
    'corrected after half was sold: 10 at 3, no, at 2',
    async ({ buy, sell, rebuy }) => {
      const bought = await buy(10, 3);
      await sell(5);
      await rebuy(bought, 10, 2);
    },
    [2, 10, 10, 0],
  ],
  [
    'corrected twice, with another delivery and a return between',
    async ({ buy, sell, bringBack, rebuy }) => {
      const bought = await buy(10, 30);
      const sold = await sell(5);
      await buy(5, 3);
      await bringBack(sold, 2);
      await rebuy(bought, 10, 20);
      await rebuy(bought, 10, 3);
    },
    [3, 36, 9, 0],
  ],
  [
    'sold goods come back after their price was corrected',
    async ({ buy, sell, resell, bringBack, rebuy }) => {
      const bought = await buy(10, 30);
      const [returned, corrected] = [await sell(2), await sell(3)];
      await rebuy(bought, 10, 3);
      await bringBack(returned);
      await resell(corrected, 1);
    },
    [3, 24, 6, 0],
  ],
  [
    'corrected when all is sold',
    async ({ buy, sell, rebuy }) => {
      const bought = await buy(10, 30);
      await sell(10);
      await rebuy(bought, 10, 3);
    },
    [3, 0, 30, 0],
  ],
  [
    'more was delivered than was typed',
    async ({ buy, sell, rebuy }) => {
      await buy(10, 1);
      const bought = await buy(5, 4);
      await sell(10);
      await rebuy(bought, 10, 4);
    },
    // As if 20 had been there, at 2.5 each.
    [2.5, 25, 25, 0],
  ],
  [
    'a delivery that never was is cancelled after a sale',
    async ({ admin, buy, sell }) => {
      await buy(10, 1);
      const { id } = await buy(10, 30);
      await sell(5);
      await admin.post(`/purchases/${id}/cancel`);
    },
    [1, 5, 5, 0],
  ],
  [
    'the first packet comes back when the next ones cost more',
    async ({ buy, sell, bringBack }) => {
      await buy(1, 1);
      const sold = await sell(1);
      await buy(1, 3);
      await bringBack(sold);
      await sell(2);
    },
    [2, 0, 4, 0],
  ],
  [
    'a price and then a sale are corrected until nothing is left',
    async ({ buy, rebuy, sell, resell }) => {
      await buy(7, 3);
      const sold = await sell(7);
      const bought = await buy(10, 5);
      await sell(5);
      await rebuy(bought, 10, 1);
      await resell(sold, 12);
    },
    [1, 0, 31, 0],
  ],
  [
    "the packets that come back are the shop's own, as if fewer had been sold",
    async ({ buy, leave, sell, bringBack }) => {
      await buy(10, 2);
      for (const _ of [1, 2]) await leave(3);
      const sold = await sell(8);
      for (const _ of [1, 2]) await bringBack(sold);
    },
    [2, 20, 0, 0],
  ],
  [
    'fewer were sold than was typed, at the cost of then',
    async ({ buy, sell, resell }) => {
      await buy(10, 1);
      const sold = await sell(10);
      await buy(10, 3);
      await resell(sold, 5);
      await sell(15);
    },
    [2.333333, 0, 40, 0],
  ],
  [
    'a supplier is paid for goods that a client then brings back',
    async ({ leave, sell, settle, bringBack }) => {
      await leave(10);
      const sold = await sell(2);
      await settle();
      await bringBack(sold);
      await sell(1);
    },
    // He got 8 for two at 5, and nothing for the one that was sold again.
    [4, 0, 8, 0],
  ],
  [
    'his goods are taken out of the sale that he was paid for, together with others',
    async ({ admin, buy, leave, sell, settle, line }) => {
      await buy(2, 10);
      await leave(2);
      const { id } = await sell(4);
      await admin.post('/products', aProduct({ name: 'سكر', openingQuantity: 1, costPrice: 0 }));
      await settle();
      const sugar = { ...line, productId: 4 };
      const edited = { ...aSale([sugar], 5), settleRemainderAsDiscount: false };
      await admin.put(`/sales/${id}`, edited);
    },
    [7, 28, 0, 0],
  ],
  [
    'his goods and the others came back, and then the note of a delivery is corrected',
    async ({ buy, rebuy, leave, sell, settle, bringBack }) => {
      await buy(5, 6);
      await leave(10);
      const sold = await sell(12);
      await settle();
      await bringBack(sold, 12);
      await rebuy(await buy(5, 6), 5, 6);
    },
    // Ten at the 4 that he got.
    [5, 100, 0, 0],
  ],
  [
    'somebody has said what they are worth before a sale is corrected',
    async ({ admin, id, buy, sell, resell }) => {
      await buy(10, 10);
      const sold = await sell(2);
      await admin.post(`/products/${id}/adjust-cost`, { newCostPrice: 12 });
      await resell(sold, 6);
    },
    [12, 48, 68, -16],
  ],
])('%s', async (_, happens, figures) => {
  const shop = await openCoffeeShop();
  await happens(shop);
  const found = await shop.figures();
  found.forEach((figure, at) => expect(figure, `figure ${at}`).toBeCloseTo(figures[at]!, 4));
});

it('keeps no value of goods that come back after their product was removed', async () => {
  const { admin, id, buy, sell, bringBack, resell, books } = await openCoffeeShop();
  await buy(5, 3);
  await admin.post('/accounting/shareholders/default-owner');
  const items = [{ productId: id, quantityChange: -1 }];
  const toOwner = { shareholderId: 1, currencyRate: 140, items };
  await admin.post('/stock-adjustments/owner-withdrawal', toOwner);
  const [taken] = await admin.get('/stock-adjustments/owner-withdrawals');
  const [returned, corrected] = [await sell(2), await sell(2)];
  await admin.delete(`/products/${id}`);
  await bringBack(returned);
  await resell(corrected, 1);
  await admin.post(`/stock-adjustments/${taken.id}/undo-owner-withdrawal`);
  expect(books().account('1300')).toBe(0);
});

it('corrects the cost of the month in which goods were sold, and nothing beside a note', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-30T10:00:00') });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, buy, costOf } = await openShopWithSupplier();
  await admin.put('/exchange-rate-settings', { rate: 100 });
  const priced = aProduct({ name: 'سكر', pricingCurrency: 'SYP', costPrice: 0 });
  const { id } = await admin.post('/products', priced);
  const bill = (costPerItem: number, lineId?: number) =>
    aPurchase({ items: [{ id: lineId, productId: id, quantity: 100, costPerItem }] });
  const { items } = await buy(bill(11));
  vi.setSystemTime(new Date('2027-01-05T10:00:00'));
  await admin.put('/exchange-rate-settings', { rate: 110 });
  await admin.post('/sales', aSale([{ productId: id, quantity: 80, unitPrice: 20 }], 1600));
  const costs = () =>
    Promise.all(
      ['2026-12-01&endDate=2026-12-31', '2027-01-01&endDate=2027-01-31'].map(
        async (month) => (await admin.get(`/reports/summary?startDate=${month}`)).totalCost,
      ),
    );
  const before = await costs();
  await admin.put('/purchases/1', { ...bill(11, items[0].id), notes: 'فاتورة 12' });
  expect([await costs(), await costOf(id)]).toEqual([before, 1100]);
  await admin.put('/purchases/1', bill(10, items[0].id));
  // As if 1,000 pounds had been typed at once, of which each dollar was worth 110 when they were sold.
  const [december, january] = await costs();
  expect([december, january?.toFixed(2)]).toEqual([before[0], (80 * (1000 / 110)).toFixed(2)]);
});

/** Coffee in December, and what comes to light in January. */
it.each<
  [what: string, tell: (shop: Shop, january: () => void) => Promise<unknown>, costs: number[]]
>([
  [
    'a purchase is cancelled of which nothing was sold',
    async ({ admin, buy }, january) => {
      const { id } = await buy(10, 3);
      january();
      await admin.post(`/purchases/${id}/cancel`, {});
    },
    [0, 0],
  ],
  [
    'one is cancelled of which some was sold',
    async ({ admin, buy, sell }, january) => {
      await buy(10, 3);
      const { id } = await buy(10, 5);
      await sell(5);
      january();
      await admin.post(`/purchases/${id}/cancel`, {});
    },
    [15, 0],
  ],
  [
    'one is typed anew, and the first cancelled once all is sold',
    async ({ admin, buy, sell }, january) => {
      const { id } = await buy(10, 5);
      await sell(10);
      january();
      await buy(10, 5);
      await admin.post(`/purchases/${id}/cancel`, { backdateToOriginal: true });
    },
    [50, 0],
  ],
  [
    'a price is corrected, and then the date of a sale',
    async ({ admin, id, buy, sell, rebuy }, january) => {
      const bought = await buy(10, 30);
      january();
      const sold = await sell(5);
      await rebuy(bought, 10, 3);
      const line = { id: sold.items[0]!.id, productId: id, quantity: 5, unitPrice: 5 };
      await admin.put(`/sales/${sold.id}`, {
        ...{ ...aSale([line], 25), settleRemainderAsDiscount: false },
        saleDate: '2026-12-31T10:00:00',
      });
    },
    [15, 0],
  ],
])('charges goods to the month in which they left when %s', async (_, tell, costs) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-30T10:00:00') });
  onTestFinished(() => void vi.useRealTimers());
  const shop = await openCoffeeShop();
  await tell(shop, () => vi.setSystemTime(new Date('2027-01-03T10:00:00')));
  const months = ['2026-12-01&endDate=2026-12-31', '2027-01-01&endDate=2027-01-31'];
  const found = months.map((month) => shop.admin.get(`/reports/summary?startDate=${month}`));
  expect((await Promise.all(found)).map(({ totalCost }) => totalCost)).toEqual(costs);
});
