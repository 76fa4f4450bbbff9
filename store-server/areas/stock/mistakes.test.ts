/*
 * Checks that stock and accounts end up right when sales and purchases are entered, corrected or
 * cancelled after their goods were counted. Two tests play random histories against a shelf that
 * the test keeps itself, and the others trace single cases with known numbers. Most of them set
 * the clock by hand, since whether a count had seen an invoice depends on times and days. Of the
 * accounts read here, 1300 holds the value of the stock, 5100 the cost of goods sold, and 5250
 * what counts lost or found, which returns to 0 once invoices explain it.
 */
import * as fc from 'fast-check';
import { expect, it, onTestFinished, vi } from 'vitest';

import { aProduct } from '../../support/catalogue.ts';
import { aPurchase, openShopWithSupplier } from '../../support/purchases.ts';
import { aSale } from '../../support/sales.ts';

/**
 * Builds the body for a new invoice, or for a correction when the id of its line is given. Prices
 * are constant, 5 for a sale and 2 for a purchase, so the cases differ in quantity and date alone.
 */
const anInvoice = (
  kind: 'sales' | 'purchases',
  { id, ...item }: { id?: number; productId: number; quantity: number },
  date: string,
) =>
  kind === 'sales'
    ? {
        ...aSale([{ ...item, ...{ id, unitPrice: 5 } }], 5 * item.quantity),
        ...{ settleRemainderAsDiscount: false, saleDate: date },
      }
    : aPurchase({ items: [{ ...item, id, costPerItem: 2 }], purchaseDate: date });

/**
 * A slip is the gap between what happened and what was typed. Was 3 and typed 5 is corrected to 3,
 * was 0 and typed 5 is cancelled, and was 3 and typed 0 is entered late.
 */
const slip = fc.record({
  kind: fc.constantFrom('sales', 'purchases'),
  /** How many pieces it was about. 0: it never was. */
  was: fc.nat(5),
  /** 0: forgotten, and entered for its day once the goods were counted. */
  typed: fc.nat(9),
});

it('ends with what is on the shelf, whatever was wrong before the goods were counted', async () => {
  // Just the Date is faked. Other timers run on, as the test awaits real requests.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, books, stockOf } = await openShopWithSupplier();
  // The clock moves between opening and submitting and again afterwards, so that invoices before
  // the count and corrections after it never share its moment.
  const count = async (productId: number, actualQuantity: number) => {
    const { id } = await admin.post('/stocktake-sessions', { currencyRate: 140 });
    const items = [{ productId, actualQuantity }];
    vi.setSystemTime(Date.now() + 2000);
    await admin.post(`/stocktake-sessions/${id}/submit`, { items, currencyRate: 140 });
    vi.setSystemTime(Date.now() + 2000);
  };
  // The runs share one shop, so each makes a product of its own under a new name.
  let product = 0;
  const play = fc.asyncProperty(
    fc.array(slip, { minLength: 1, maxLength: 3 }),
    fc.boolean(),
    fc.boolean(),
    async (slips, isCountedBetween, isLastFirst) => {
      // Every run starts again on the same morning, however far the last one moved the clock.
      vi.setSystemTime(new Date('2026-12-15T09:00:00'));
      const { id: productId } = await admin.post(
        '/products',
        aProduct({ name: `سكر ${++product}`, openingQuantity: 60 }),
      );
      // What is really there. Three slips can take off at most 27 as typed, so 60 keeps these
      // cases away from an empty shelf.
      let shelf = 60;
      const corrections: (() => Promise<unknown>)[] = [];
      for (const { kind, was, typed } of slips.filter((each) => each.was !== each.typed)) {
        // The shelf follows what truly happened and never what was typed.
        shelf += kind === 'sales' ? -was : was;
        // A forgotten invoice is dated the day before the count, which must therefore have seen
        // its goods.
        const date = `2026-12-${typed === 0 ? 14 : 15}T09:00:00`;
        const invoice = (quantity: number, id?: number) =>
          anInvoice(kind, { id, productId, quantity }, date);
        // Nothing is posted yet, so the count finds a difference that the invoice explains later.
        if (typed === 0) {
          corrections.push(() => admin.post(`/${kind}`, invoice(was)));
          continue;
        }
        // Posted now with the wrong quantity. Its correction waits until the goods were counted,
        // and passes the id of the line so that the same line is changed.
        const { id, items } = await admin.post(`/${kind}`, invoice(typed));
        corrections.push(() =>
          was === 0
            ? admin.post(`/${kind}/${id}/cancel`, { backdateToOriginal: true })
            : admin.put(`/${kind}/${id}`, invoice(was, items[0].id)),
        );
      }
      // With a sale typed as 5 that was 3, the books hold 55 and the count finds 57. The
      // correction brings 2 back, so the count has to give up the 2 it found, or the stock would
      // end at 59.
      await count(productId, shelf);
      // The result must not depend on which correction comes first.
      if (isLastFirst) corrections.reverse();
      for (const [at, correct] of corrections.entries()) {
        // A second count, when some differences are explained and others are not.
        if (at === 1 && isCountedBetween) await count(productId, shelf);
        await correct();
      }
      // The account is that of the whole shop, so a remainder left by any run shows here at once.
      expect([await stockOf(productId), books().account('5250'), books().faults]).toEqual([
        shelf,
        0,
        [],
      ]);
    },
  );
  // The seed is constant, so a failing case comes up again on the next run.
  await fc.assert(play, { seed: 7, numRuns: 60 });
});

/** Ten packets in the books. Eight more had come, and were counted at ten or at night. */
it.each([
  { entered: '15T12:00' },
  // Dated by the application, which only knows the day.
  { entered: '16T12:00', purchaseDate: '2026-12-15T12:00:00' },
  { entered: '15T12:00', approved: '15T13:00' },
  { counted: '15T22:00', entered: '16T01:00' },
])('counts a delivery once that is entered after the count: $entered', async (row) => {
  // Unless a row says otherwise, goods are counted at ten on the 15th and approved at that moment.
  const { counted = '15T10:00', entered, approved = counted, purchaseDate } = row;
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const setTime = (time: string) => vi.setSystemTime(new Date(`2026-12-${time}:00`));
  setTime(counted);
  const { admin, books, buy, stockOf, tea } = await openShopWithSupplier();
  // The business day starts at two, so a delivery entered at one at night still belongs to the day
  // of the count at 22:00.
  await admin.put('/cash-book-settings', { openHour: 8, businessDayStartHour: 2 });
  await admin.post('/stocktake-sessions', { currencyRate: 140 });
  const bill = { items: [{ productId: tea.id, quantity: 8, costPerItem: 2 }] };
  const enter = async () => {
    setTime(entered);
    await buy({ ...bill, ...(purchaseDate && { purchaseDate }) });
  };
  // Both are day and time of one month in the same format, so comparing them as text compares the
  // times. In the row approved at 13:00, the delivery comes in between the count and its approval.
  if (approved > entered) await enter();
  setTime(approved);
  // Seconds from the count to its approval: 10800 for the row approved at 13:00, and 0 for the
  // others.
  const countedAgo = (Date.now() - new Date(`2026-12-${counted}:00`).getTime()) / 1000;
  const items = [{ productId: tea.id, actualQuantity: 18, countedAgo }];
  await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
  if (approved < entered) await enter();
  // The books had 10 and the count found 8 more. The delivery brings those same 8, so the stock
  // stays at 18 instead of 26, and nothing remains as found.
  expect([await stockOf(tea.id), books().account('5250')]).toEqual([18, 0]);
  // The next one is another delivery.
  await buy(bill);
  // The count's difference is used up by now, so an equal bill adds its full 8.
  expect(await stockOf(tea.id)).toBe(26);
});

// The same two bills in either order. The count found 30 more than the 10 in the books, which one
// bill explains, and the other adds 30. Both ways must end at 70, neither at 40 nor at 100.
it.each([
  [undefined, '2026-12-14T12:00:00'],
  ['2026-12-14T12:00:00', undefined],
])("tells today's bread from that of yesterday, whose bill was forgotten: %s", async (...dates) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  vi.setSystemTime(new Date('2026-12-15T08:00:00'));
  const { admin, buy, stockOf, tea: bread } = await openShopWithSupplier();
  await admin.post('/stocktake-sessions', { currencyRate: 140 });
  const counts = [{ productId: bread.id, actualQuantity: 40 }];
  await admin.post('/stocktake-sessions/1/submit', { items: counts, currencyRate: 140 });
  vi.setSystemTime(new Date('2026-12-15T12:00:00'));
  const items = [{ productId: bread.id, quantity: 30, costPerItem: 2 }];
  for (const purchaseDate of dates) await buy({ items, ...(purchaseDate && { purchaseDate }) });
  expect(await stockOf(bread.id)).toBe(70);
});

it('lets the next count see what had come after the first one of its day', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, buy, stockOf, tea } = await openShopWithSupplier();
  // Here day is 0 and then 1, which gives a count of ten packets on the 10th and another on the
  // 11th.
  for (const [day, actualQuantity] of [10, 10].entries()) {
    vi.setSystemTime(new Date(`2026-12-1${day}T10:00:00`));
    const { id } = await admin.post('/stocktake-sessions', { currencyRate: 140 });
    const items = [{ productId: tea.id, actualQuantity }];
    await admin.post(`/stocktake-sessions/${id}/submit`, { items, currencyRate: 140 });
  }
  const items = [{ productId: tea.id, quantity: 8, costPerItem: 2 }];
  await buy({ items, purchaseDate: '2026-12-10T11:00:00' });
  // The delivery came an hour after the first count but a day before the second, which still found
  // ten. Its 8 are thus part of what was seen, and the stock does not rise to 18.
  expect(await stockOf(tea.id)).toBe(10);
});

it.each([
  ['/purchases/1/cancel', '/sales/1/cancel'],
  ['/sales/1/cancel', '/purchases/1/cancel'],
])(
  'takes back a delivery and a sale that never were once the goods are gone: %s, %s',
  async (...mistakes) => {
    // Once with the product still there and once after its removal, when the cancelled invoices
    // still have to be booked.
    for (const isRemoved of [false, true]) {
      const { admin, books, buy, tea } = await openShopWithSupplier();
      const sold = (quantity: number) =>
        aSale([{ productId: tea.id, quantity, unitPrice: 5 }], 5 * quantity);
      // This sale and the purchase after it never happened. They bring the books to 10 - 3 + 8,
      // which is 15, and the count of 10 misses 5.
      await admin.post('/sales', sold(3));
      await buy({ items: [{ productId: tea.id, quantity: 8, costPerItem: 2 }] });
      await admin.post('/stocktake-sessions', { currencyRate: 140 });
      const items = [{ productId: tea.id, actualQuantity: 10 }];
      await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
      // The ten that were really there are sold, so the cancellations below meet an empty stock.
      await admin.post('/sales', sold(10));
      if (isRemoved) await admin.delete(`/products/${tea.id}`);
      for (const mistake of mistakes) await admin.post(mistake, {});
      // What remains is the true sale: ten packets at 2 make a cost of 20, with no stock and no
      // loss.
      const accounts = ['1300', '5100', '5250'].map((code) => books().account(code));
      expect([accounts, books().faults]).toEqual([[0, 20, 0], []]);
    }
  },
);

/** Of the ten packets, some were missing or too many in the morning. */
it.each([
  { counted: 7, typed: 6, right: 3, stock: 10 },
  { counted: 7, typed: 3, right: 0, stock: 7 },
  { counted: 12, typed: 4, right: 6, stock: 18 },
])(
  'moves the stock by a delivery of after the count, whatever that found: $counted, $typed, $right',
  async (row) => {
    vi.useFakeTimers({ toFake: ['Date'] });
    onTestFinished(() => void vi.useRealTimers());
    const { admin, stockOf, tea } = await openShopWithSupplier();
    await admin.post('/stocktake-sessions', { currencyRate: 140 });
    const items = [{ productId: tea.id, actualQuantity: row.counted }];
    await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
    vi.setSystemTime(Date.now() + 2000);
    const item = { productId: tea.id, costPerItem: 2 };
    const { items: typed } = await admin.post(
      '/purchases',
      aPurchase({ items: [{ ...item, quantity: row.typed }] }),
    );
    // A delivery that never came is cancelled, and any other is corrected on its own line.
    if (row.right === 0) await admin.post('/purchases/1/cancel');
    else {
      const items = [{ ...item, id: typed[0].id, quantity: row.right }];
      await admin.put('/purchases/1', aPurchase({ items }));
    }
    // Each row ends at what was counted plus what truly came: 7 + 3, 7 + 0 and 12 + 6. The 2 that
    // the last count found are not taken for part of the delivery.
    expect(await stockOf(tea.id)).toBe(row.stock);
  },
);

it('takes goods back that were counted one too many', async () => {
  const { admin, stockOf, tea } = await openShopWithSupplier();
  await admin.post('/sales', aSale([{ productId: tea.id, quantity: 6, unitPrice: 5 }], 30));
  await admin.post('/stocktake-sessions', { currencyRate: 140 });
  const items = [{ productId: tea.id, actualQuantity: 5 }];
  await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
  // Four were left in the books and five were counted. No invoice explains the extra one, so it
  // stays, and the six come back on top of it: 5 + 6 is 11.
  await admin.post('/sales/1/cancel', {});
  expect(await stockOf(tea.id)).toBe(11);
});

/** Ten packets at 2, and thirty more that nobody had entered. */
it.each([
  { costPerItem: 4, sold: 38, left: 7, charged: 133 },
  { costPerItem: 4, sold: 40, left: 0, charged: 140 },
  { costPerItem: 1, sold: 36, left: 5, charged: 45 },
])(
  'costs goods that were sold before their delivery was entered as if it had been there: $sold',
  async ({ costPerItem, sold, left, charged }) => {
    const { admin, books, buy, tea } = await openShopWithSupplier();
    await admin.post('/stocktake-sessions', { currencyRate: 140 });
    const items = [{ productId: tea.id, actualQuantity: 40 }];
    // Thirty are found, and no bill has yet told what they cost.
    await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
    const sale = aSale([{ productId: tea.id, quantity: sold, unitPrice: 5 }], 5 * sold);
    await admin.post('/sales', sale);
    // Entered after the sale, this bill has to change the cost already charged for it.
    await buy({ items: [{ productId: tea.id, quantity: 30, costPerItem }] });
    const accounts = ['1300', '5100', '5250'].map((code) => books().account(code));
    // At 4 the forty packets are worth 20 + 120, or 3.5 each: 38 sold cost 133, and the 2 left are
    // worth 7. At 1 they are worth 50, or 1.25 each: 36 cost 45, and 4 are worth 5. Note that left
    // is a value, not a quantity.
    expect(accounts).toEqual([left, charged, 0]);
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
  // The count gives back the 8 it had missed at 2, and the cancelled purchase takes them out at 2.
  // At the present average of 3.5 they would weigh 28 instead of 16 and shift the cost of the
  // newer goods.
  await admin.post('/purchases/1/cancel');
  expect([books().account('1300'), books().account('5100'), await costOf(tea.id)]).toEqual([
    70, 0, 3.5,
  ]);
});

/** One a day. */
const happening = fc.record({
  kind: fc.constantFrom('sales', 'purchases', 'stocktake', 'loss'),
  quantity: fc.integer({ min: 1, max: 9 }),
  daysLater: fc.nat(2),
  hasWrongDate: fc.boolean(),
});

// Plays one happening a day from the 2nd on. Invoices may be entered up to two days late or first
// with a wrong date, while the shelf changes on the day itself.
it('ends with what is on the shelf, whenever sales and deliveries are entered for their day', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const { admin, books, stockOf } = await openShopWithSupplier();
  const timeOf = (day: number, hour: number) =>
    `2026-12-${String(day).padStart(2, '0')}T${String(hour).padStart(2, '0')}:00:00`;
  let product = 0;
  const play = fc.asyncProperty(fc.array(happening, { maxLength: 9 }), async (happenings) => {
    vi.setSystemTime(new Date(timeOf(1, 8)));
    const { id: productId } = await admin.post(
      '/products',
      aProduct({ name: `رز ${++product}`, openingQuantity: 200 }),
    );
    let shelf = 200;
    const count = async () => {
      const { id } = await admin.post('/stocktake-sessions', { currencyRate: 140 });
      const items = [{ productId, actualQuantity: shelf }];
      await admin.post(`/stocktake-sessions/${id}/submit`, { items, currencyRate: 140 });
    };
    const entries = new Map<number, (() => Promise<unknown>)[]>();
    // Happenings fill the days up to last - 1, and the final count falls on last. An invoice can
    // be entered on last + 1 at the latest, which the loop still reaches.
    const last = happenings.length + 2;
    for (let day = 2; day <= last + 2; day++) {
      vi.setSystemTime(new Date(timeOf(day, 9)));
      // Late invoices are entered at nine, before whatever happens at noon on the same day.
      for (const enter of entries.get(day) ?? []) await enter();
      vi.setSystemTime(new Date(timeOf(day, 12)));
      if (day === last) await count();
      // The days after the last happening have none, and a kind of null ends them here.
      const { kind, quantity, daysLater, hasWrongDate } = happenings[day - 2] ?? { kind: null };
      if (!kind) continue;
      if (kind === 'stocktake') await count();
      else if (kind === 'purchases') shelf += quantity;
      else shelf -= quantity;
      // A loss changes the shelf and is never entered. It takes a count to bring it into the
      // books, which is why one closes each history.
      if (kind !== 'sales' && kind !== 'purchases') continue;
      const invoice = (date: string, id?: number) =>
        anInvoice(kind, { id, productId, quantity }, date);
      const enter = async () => {
        // Entered on its own day, an invoice is wrongly dated the day before. Entered late, it
        // gets the day of its entry. Either way it is corrected at once to noon of the true day.
        const wrong = daysLater === 0 ? timeOf(day - 1, 12) : timeOf(day + daysLater, 9);
        const typed = hasWrongDate ? wrong : timeOf(day, 12);
        const { id, items } = await admin.post(`/${kind}`, invoice(typed));
        if (hasWrongDate) await admin.put(`/${kind}/${id}`, invoice(timeOf(day, 12), items[0].id));
      };
      const entered = day + daysLater;
      if (daysLater === 0) await enter();
      else entries.set(entered, [...(entries.get(entered) ?? []), enter]);
    }
    // The account of losses is not compared here, because some goods were really lost.
    expect([await stockOf(productId), books().faults]).toEqual([shelf, []]);
  });
  await fc.assert(play, { seed: 7, numRuns: 60 });
});

/** Ten packets were there, and stopped being counted for a while. */
it.each([
  { name: 'a sale that never was', steps: ['off', 'sell', 'on', 10, 'cancel'], shelf: 10 },
  { name: 'a delivery that was counted already', steps: [18, 'off', 'buy', 'on'], shelf: 18 },
  // More was sold than had been entered.
  { name: 'a late delivery', steps: ['off', 'sell', 'sell', 'sell', 'on', 'buy'], shelf: 3 },
  { name: 'another sale', steps: ['off', 'sell', 'sell', 'sell', 'on', 'cancel'], shelf: 0 },
])('ends with what is there when goods are counted again and then comes $name', async (row) => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  vi.setSystemTime(new Date('2026-12-15T10:00:00'));
  const { admin, books, stockOf, tea } = await openShopWithSupplier();
  const track = async (trackStock: boolean) => {
    const packagings = [{ ...tea.packagings[0], isDefault: true }];
    await admin.put(`/products/${tea.id}`, aProduct({ name: tea.name, packagings, trackStock }));
  };
  // The steps a row can name. Cancelling is about the first sale, and the delivery is dated the
  // day before the shop's clock starts.
  const steps: Record<string, () => Promise<unknown>> = {
    off: () => track(false),
    on: () => track(true),
    sell: () => admin.post('/sales', aSale([{ productId: tea.id, quantity: 5, unitPrice: 5 }], 25)),
    cancel: () => admin.post('/sales/1/cancel', {}),
    buy: () =>
      admin.post(
        '/purchases',
        anInvoice('purchases', { productId: tea.id, quantity: 8 }, '2026-12-14T12:00:00'),
      ),
  };
  // A name runs its step, and a number is a count that finds that many.
  for (const step of row.steps) {
    if (typeof step === 'string') await steps[step]!();
    else {
      await admin.post('/stocktake-sessions', { currencyRate: 140 });
      const items = [{ productId: tea.id, actualQuantity: step }];
      await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
    }
    // Keeps the steps apart in time, so that their order can be told.
    vi.setSystemTime(Date.now() + 2000);
  }
  // Everything here costs 2, so the stock must be worth twice the shelf. For the late delivery
  // that is 10 - 15 + 8 = 3 packets, worth 6, with nothing lost or found.
  const worth = ['1300', '5250'].map((code) => books().account(code));
  expect([await stockOf(tea.id), worth, books().faults]).toEqual([
    row.shelf,
    [2 * row.shelf, 0],
    [],
  ]);
});

/** Ten packets at 2 were there and all sold, like ten more at 4, and ten of twenty at 6. */
it('lists what goods have truly cost that nobody counted when they were sold', async () => {
  const { admin, books, buy, line, tea } = await openShopWithSupplier();
  const packagings = [{ ...tea.packagings[0], isDefault: true }];
  const track = (trackStock: boolean) =>
    admin.put(`/products/${tea.id}`, aProduct({ name: tea.name, packagings, trackStock }));
  await track(false);
  await buy({ items: [{ productId: tea.id, quantity: 10, costPerItem: 3 }] });
  // The sale has to come after the purchase, so the clock goes on by two seconds.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 2000 });
  onTestFinished(() => void vi.useRealTimers());
  await admin.post('/sales', aSale([{ ...line, quantity: 4 }], 20));
  const listed = async () => {
    // The cost listed with the sale and the cost in the accounts are read together, as they must
    // agree.
    const { content } = await admin.get('/sales');
    return [content[0].totalCost, books().account('5100')];
  };
  // Again and again, it is charged once.
  for (const isCounted of [true, false, true]) {
    await track(isCounted);
    // Ten at 2 and ten at 3 average 2.5, so four cost 10.
    expect(await listed()).toEqual([10, 10]);
  }
});

it('costs goods as if they had been counted all the time', async () => {
  const { admin, books, buy, costOf, tea } = await openShopWithSupplier();
  const packagings = [{ ...tea.packagings[0], isDefault: true }];
  const track = (trackStock: boolean) =>
    admin.put(`/products/${tea.id}`, aProduct({ name: tea.name, packagings, trackStock }));
  const sell = () =>
    admin.post('/sales', aSale([{ productId: tea.id, quantity: 10, unitPrice: 9 }], 90));
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // Each ten are sold out before the next delivery, so no costs mix: the sales cost 20, 40 and 60.
  const steps = [
    () => track(false),
    sell,
    () => buy({ items: [{ productId: tea.id, quantity: 10, costPerItem: 4 }] }),
    sell,
    () => buy({ items: [{ productId: tea.id, quantity: 20, costPerItem: 6 }] }),
    sell,
    () => track(true),
  ];
  for (const step of steps) {
    vi.setSystemTime(Date.now() + 2000);
    await step();
  }
  const accounts = () => ['1300', '5100', '5250'].map((code) => books().account(code));
  // The three sales add up to 120, and ten of the last twenty remain at 6.
  expect([accounts(), await costOf(tea.id)]).toEqual([[60, 120, 0], 6]);
  // The second sale had cost 40. Its goods return at that cost and not at today's 6, so the stock
  // rises from 60 to 100 and the charge falls to 80.
  await admin.post('/sales/2/cancel', {});
  expect(accounts()).toEqual([100, 80, 0]);
});

/** Ten packets at 2 and ten more at 2, typed at 20. Five were sold, which nobody had entered, or twice. */
it.each(['late', 'twice'])(
  'charges the right price for a sale that a count had seen: %s',
  async (kind) => {
    vi.useFakeTimers({ toFake: ['Date'] });
    onTestFinished(() => void vi.useRealTimers());
    vi.setSystemTime(new Date('2026-12-15T10:00:00'));
    const { admin, books, buy, tea } = await openShopWithSupplier();
    const bill = (costPerItem: number, id?: number) =>
      aPurchase({ items: [{ id, productId: tea.id, quantity: 10, costPerItem }] });
    // With ten at 2 and ten typed at 20, the average stands at 11 when the goods are counted.
    const { items } = await buy(bill(20));
    const sale = aSale([{ productId: tea.id, quantity: 5, unitPrice: 5 }], 25);
    // Typed twice, the books hold 10 and the count finds 5 more. Not typed at all, they hold 20
    // and it misses 5.
    for (const _ of kind === 'twice' ? [1, 2] : []) await admin.post('/sales', sale);
    await admin.post('/stocktake-sessions', { currencyRate: 140 });
    const counts = [{ productId: tea.id, actualQuantity: 15 }];
    await admin.post('/stocktake-sessions/1/submit', { items: counts, currencyRate: 140 });
    vi.setSystemTime(new Date('2026-12-16T10:00:00'));
    // The price is put right first, so the sale handled next must be charged at 2 and not at the
    // 11 of the time of the count.
    await admin.put('/purchases/1', bill(2, items[0].id));
    if (kind === 'twice') await admin.post('/sales/2/cancel', { backdateToOriginal: true });
    else await admin.post('/sales', { ...sale, saleDate: '2026-12-15T09:00:00' });
    // Fifteen packets at 2 are left and five were sold at 2, whichever slip was made.
    const accounts = ['1300', '5100', '5250'].map((code) => books().account(code));
    expect(accounts).toEqual([30, 10, 0]);
  },
);

it.each([true, false])(
  'charges the same in whatever order a count is explained: %s',
  async (isLateFirst) => {
    vi.useFakeTimers({ toFake: ['Date'] });
    onTestFinished(() => void vi.useRealTimers());
    vi.setSystemTime(new Date('2026-12-15T10:00:00'));
    const { admin, books, buy, tea } = await openShopWithSupplier();
    // Ten packets at 2. Thirty never came, and ten at 4 did.
    await buy({ items: [{ productId: tea.id, quantity: 30, costPerItem: 6 }] });
    await admin.post('/stocktake-sessions', { currencyRate: 140 });
    const items = [{ productId: tea.id, actualQuantity: 20 }];
    // The books hold 40 packets worth 200 and the count finds 20. That difference mixes 30 that
    // never came with 10 that nobody had entered.
    await admin.post('/stocktake-sessions/1/submit', { items, currencyRate: 140 });
    // Charged at first from an average of 5, which the delivery that never came had raised.
    await admin.post('/sales', aSale([{ productId: tea.id, quantity: 5, unitPrice: 5 }], 25));
    vi.setSystemTime(new Date('2026-12-16T10:00:00'));
    const item = { productId: tea.id, quantity: 10, costPerItem: 4 };
    const corrections = [
      () => buy({ items: [item], purchaseDate: '2026-12-15T12:00:00' }),
      () => admin.post('/purchases/1/cancel', { backdateToOriginal: true }),
    ];
    if (!isLateFirst) corrections.reverse();
    for (const correct of corrections) await correct();
    // What truly came is ten at 2 and ten at 4, so 3 on average. The five sold cost 15 and the
    // fifteen left are worth 45, in both orders.
    const accounts = ['1300', '5100', '5250'].map((code) => books().account(code));
    expect(accounts).toEqual([45, 15, 0]);
  },
);
