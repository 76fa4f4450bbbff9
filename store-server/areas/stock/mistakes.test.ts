import * as fc from 'fast-check';
import { expect, it, onTestFinished, vi } from 'vitest';

import { aProduct } from '../../support/catalogue.ts';
import { aPurchase, openShopWithSupplier } from '../../support/purchases.ts';
import { aSale } from '../../support/sales.ts';

const slip = fc.record({
  kind: fc.constantFrom('sales', 'purchases'),
  /** How many pieces it was about. 0: it never was. */
  was: fc.nat(5),
  /** 0: forgotten, and entered for its day once the goods were counted. */
  typed: fc.nat(9),
});

it('ends with what is on the shelf, whatever was wrong before the goods were counted', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, books, stockOf } = await openShopWithSupplier();
  const count = async (productId: number, actualQuantity: number) => {
    const { id } = await admin.post('/stocktake-sessions', { currencyRate: 140 });
    const items = [{ productId, actualQuantity }];
    vi.setSystemTime(Date.now() + 2000);
    await admin.post(`/stocktake-sessions/${id}/submit`, { items, currencyRate: 140 });
    vi.setSystemTime(Date.now() + 2000);
  };
  let product = 0;
  const play = fc.asyncProperty(
    fc.array(slip, { minLength: 1, maxLength: 3 }),
    fc.boolean(),
    fc.boolean(),
    async (slips, isCountedBetween, isLastFirst) => {
      vi.setSystemTime(new Date('2026-12-15T09:00:00'));
      const { id: productId } = await admin.post(
        '/products',
        aProduct({ name: `سكر ${++product}`, openingQuantity: 60 }),
      );
      let shelf = 60;
      const corrections: (() => Promise<unknown>)[] = [];
      for (const { kind, was, typed } of slips.filter((each) => each.was !== each.typed)) {
        shelf += kind === 'sales' ? -was : was;
        const date = `2026-12-${typed === 0 ? 14 : 15}T09:00:00`;
        const invoice = (quantity: number, id?: number) =>
          kind === 'sales'
            ? {
                ...aSale([{ ...{ id, productId }, quantity, unitPrice: 5 }], 5 * quantity),
                ...{ settleRemainderAsDiscount: false, saleDate: date },
              }
            : aPurchase({
                items: [{ ...(id && { id }), productId, quantity, costPerItem: 2 }],
                purchaseDate: date,
              });
        if (typed === 0) {
          corrections.push(() => admin.post(`/${kind}`, invoice(was)));
          continue;
        }
        const { id, items } = await admin.post(`/${kind}`, invoice(typed));
        corrections.push(() =>
          was === 0
            ? admin.post(`/${kind}/${id}/cancel`, { backdateToOriginal: true })
            : admin.put(`/${kind}/${id}`, invoice(was, items[0].id)),
        );
      }
      await count(productId, shelf);
      if (isLastFirst) corrections.reverse();
      for (const [at, correct] of corrections.entries()) {
        if (at === 1 && isCountedBetween) await count(productId, shelf);
        await correct();
      }
      expect([await stockOf(productId), books().account('5250'), books().faults]).toEqual([
        shelf,
        0,
        [],
      ]);
    },
  );
  await fc.assert(play, { seed: 7, numRuns: 60 });
});

/** Ten packets in the books. Eight more had come, and were counted at ten. */
it.each([
  ['2026-12-15T12:00:00', undefined],
  // Dated by the application, which only knows the day.
  ['2026-12-16T12:00:00', '2026-12-15T12:00:00'],
])('counts a delivery once that is entered after the count, at %s', async (now, purchaseDate) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  vi.setSystemTime(new Date('2026-12-15T10:00:00'));
  const { admin, books, buy, stockOf, tea } = await openShopWithSupplier();
  await admin.post('/stocktake-sessions', { currencyRate: 140 });
  const items = [{ productId: tea.id, actualQuantity: 18 }];
  await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
  vi.setSystemTime(new Date(now));
  const bill = { items: [{ productId: tea.id, quantity: 8, costPerItem: 2 }] };
  await buy({ ...bill, ...(purchaseDate && { purchaseDate }) });
  expect([await stockOf(tea.id), books().account('5250')]).toEqual([18, 0]);
  // The next one is another delivery.
  await buy(bill);
  expect(await stockOf(tea.id)).toBe(26);
});

it.each([
  ['/purchases/1/cancel', '/sales/1/cancel'],
  ['/sales/1/cancel', '/purchases/1/cancel'],
])(
  'takes back a delivery and a sale that never were once the goods are gone: %s, %s',
  async (...mistakes) => {
    for (const isRemoved of [false, true]) {
      const { admin, books, buy, tea } = await openShopWithSupplier();
      const sold = (quantity: number) =>
        aSale([{ productId: tea.id, quantity, unitPrice: 5 }], 5 * quantity);
      await admin.post('/sales', sold(3));
      await buy({ items: [{ productId: tea.id, quantity: 8, costPerItem: 2 }] });
      await admin.post('/stocktake-sessions', { currencyRate: 140 });
      const items = [{ productId: tea.id, actualQuantity: 10 }];
      await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
      await admin.post('/sales', sold(10));
      if (isRemoved) await admin.delete(`/products/${tea.id}`);
      for (const mistake of mistakes) await admin.post(mistake, {});
      const accounts = ['1300', '5100', '5250'].map((code) => books().account(code));
      expect([accounts, books().faults]).toEqual([[0, 20, 0], []]);
    }
  },
);

/** Ten packets at 2, and thirty at 4 that nobody had entered. */
it.each([
  { sold: 38, left: 7, charged: 133 },
  { sold: 40, left: 0, charged: 140 },
])(
  'costs goods that were sold before their delivery was entered as if it had been there: $sold',
  async ({ sold, left, charged }) => {
    const { admin, books, buy, costOf, tea } = await openShopWithSupplier();
    await admin.post('/stocktake-sessions', { currencyRate: 140 });
    const items = [{ productId: tea.id, actualQuantity: 40 }];
    await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
    const sale = aSale([{ productId: tea.id, quantity: sold, unitPrice: 5 }], 5 * sold);
    await admin.post('/sales', sale);
    await buy({ items: [{ productId: tea.id, quantity: 30, costPerItem: 4 }] });
    const accounts = ['1300', '5100', '5250'].map((code) => books().account(code));
    expect([await costOf(tea.id), ...accounts]).toEqual([3.5, left, charged, 0]);
  },
);

it('leaves the cost of newer goods alone when a purchase is cancelled that a count has missed', async () => {
  const { admin, books, buy, costOf, tea } = await openShopWithSupplier();
  // Beside ten packets at 2: eight at 2 that never came, and ten at 5 after the count.
  await buy({ items: [{ productId: tea.id, quantity: 8, costPerItem: 2 }] });
  await admin.post('/stocktake-sessions', { currencyRate: 140 });
  const items = [{ productId: tea.id, actualQuantity: 10 }];
  await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
  await buy({ items: [{ productId: tea.id, quantity: 10, costPerItem: 5 }] });
  await admin.post('/purchases/1/cancel');
  expect([books().account('1300'), books().account('5100'), await costOf(tea.id)]).toEqual([
    70, 0, 3.5,
  ]);
});
