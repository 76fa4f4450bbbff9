/*
 * Plays a long morning of sales at one till and keeps a second set of accounts beside it.
 * `figures` reads the state before and after; in between, `scan` and `takes` note in `moved` what
 * each sale should change, and `takings` lists the totals in order. At the end the real
 * differences must equal the noted ones. Prices are in dollars throughout and are multiplied by
 * `rate` for the currency of the till.
 */
import type { Client } from '../src/app/core/records/accounts';
import type { CashDrawerRow } from '../src/app/core/records/cash';
import type { BusinessMetrics } from '../src/app/core/records/dashboard';
import { expect, test } from './support/shop.ts';
import { callStore, openTill, reconnect, type Till } from './support/till.ts';

const tea = '6210010000011';
const cola = '6210010000189';
const colaBox = '6210010001049';
const milk = '6210010000141';
const sugar = '6210010000035';
const chocolate = '6210010000202';
const cheeseForMoney = '2100012004756';

/** What leaves the shelves with each code: the product's number, and its base units. */
const shelf: Record<string, [productId: number, units: number]> = {
  [tea]: [2, 1],
  [cola]: [15, 1],
  [colaBox]: [15, 24],
  [milk]: [11, 1],
  [sugar]: [4, 1],
  [chocolate]: [17, 1],
  [cheeseForMoney]: [23, 0.864],
};
/**
 * Coffee is sold by the cup but taken from stock as beans, so it has no entry in `shelf` and is
 * counted by hand.
 */
const coffeeBeans = { id: 26, units: 18 };

/** What a customer brings to the till, and its price in dollars. */
const baskets: [codes: string[], price: number][] = [
  [[tea], 2.75],
  [[cola, cola, cola], 1.5],
  [[sugar, tea, milk], 4.65],
  [[colaBox, cola], 11.5],
  [[sugar, sugar], 1.8],
];

/** Owes something already. */
const layla = { id: 3, name: 'Layla Mansour' };
/** Has paid 54.75 dollars ahead. */
const huda = { id: 4, name: 'هدى العلي', credit: 54.75 };

/** Puts the receipt away; the next customer can come. */
async function finish(till: Till): Promise<void> {
  // Waits for the receipt to come and to go, so that the keys of the next sale do not land on it.
  await till.card.waitFor();
  await till.press('Enter');
  await expect(till.card).toBeHidden();
}

async function sell(till: Till): Promise<void> {
  await till.sell();
  await finish(till);
}

/** Sells to a client with an account, who hands over this much. */
async function sellOnAccount(till: Till, { name }: { name: string }, cash: number): Promise<void> {
  // Expects the goods to be scanned already. The option must be on the page before the arrow key
  // can pick it, and `cash` is in the currency of the till, not in dollars.
  await till.tabTo('.items-head app-client-picker input');
  await till.type(name);
  await till.page.getByRole('option', { name }).waitFor();
  await till.press('ArrowDown', 'Enter', 'F9');
  await till.tabTo('.unfold');
  await till.press('Enter');
  await till.tabTo('#amount-paid');
  await till.type(String(cash));
  await till.press('Enter');
  await finish(till);
}

for (const { language, currency, rate } of [
  { language: 'ar', currency: 'SYP', rate: 140 },
  { language: 'en', currency: 'USD', rate: 1 },
] as const) {
  test(`a morning at the till adds up, all by keyboard (${language}, ${currency})`, async ({
    page,
    store,
  }) => {
    test.slow();
    const scale = { enabled: true, mode: 'price', decimalPlaces: 2 };
    // Has to come before `openTill`, as the script takes effect when a page loads. The settings go
    // in as an argument because the function runs in the browser and cannot see `scale`.
    await page.addInitScript(
      (text) => localStorage.setItem('tavro_scale_settings', text),
      JSON.stringify(scale),
    );
    const till = await openTill(page, store, { language, currency });
    const ask = <Reply>(path: string) => callStore<Reply>(store, 'admin', `GET ${path}`);
    /** Everything that the morning moves, in the currency of the till; the accounts in dollars. */
    const figures = async () => {
      const books = store.books();
      const query = `displayCurrency=${currency}&todaysRate=${rate}`;
      const day = await ask<BusinessMetrics>(`/dashboard/business-metrics?${query}`);
      const drawer = await ask<CashDrawerRow[]>('/dashboard/cash-drawer');
      const balance = async ({ id }: { id: number }) =>
        (await ask<Client>(`/clients/${id}`)).balance;
      return {
        safe: books.cash[currency],
        drawer: drawer.find(({ currencyMode }) => currencyMode === currency)!.net,
        collected: day.todayCashCollected,
        revenue: day.todayRevenue,
        sales: day.todayTransactions,
        layla: await balance(layla),
        huda: await balance(huda),
        ...Object.fromEntries(Object.values(shelf).map(([id]) => [`stock ${id}`, books.stock(id)])),
        beans: books.stock(coffeeBeans.id),
      };
    };
    const before = await figures();
    const moved: Record<string, number> = {};
    // Sums up per figure; one that nothing has moved stays absent and counts as 0 at the end, so
    // it must not have changed.
    const moves = (what: string, by: number) => (moved[what] = (moved[what] ?? 0) + by);

    const takings: number[] = [];
    // `cash` is what stays in the till and differs from the price when an account is involved. At
    // a rate of 140, `takes(5.5, 2)` adds 770 to the revenue but 280 to the safe, the drawer and
    // the collected cash.
    const takes = (price: number, cash = price) => {
      takings.push(Math.round(price * rate * 100) / 100);
      moves('sales', 1);
      moves('revenue', price * rate);
      for (const place of ['safe', 'drawer', 'collected']) moves(place, cash * rate);
    };
    const scan = async (...codes: string[]) => {
      for (const code of codes) {
        const [id, units] = shelf[code]!;
        // Codes of one product add up: a box and a single cola take 24 + 1 = 25 from product 15.
        moves(`stock ${id}`, -units);
      }
      await till.scan(...codes);
    };
    const serve = async ([codes, price]: (typeof baskets)[number]) => {
      await scan(...codes);
      await sell(till);
      takes(price);
    };

    // Sixteen customers over five baskets make three full rounds and the first basket once more.
    for (let customer = 0; customer < 16; customer++) {
      await serve(baskets[customer % baskets.length]!);
    }

    // Cheese from the scale, and a coffee, which is made of what the shop keeps.
    await scan(cheeseForMoney);
    await till.press('F2');
    await expect(page.locator(':focus')).toHaveId('search-input-1');
    await till.type('قهوة');
    await till.press('ArrowDown', 'Enter');
    await expect.poll(() => till.lines()).toHaveLength(2);
    await sell(till);
    takes(4.75 + 0.75);
    moves('beans', -coffeeBeans.units);

    // Ten per cent off.
    await scan(tea, tea, tea, tea);
    await till.press('F9');
    await till.tabTo('app-payment-block .choice button:nth-child(2)');
    await till.press('Space');
    await till.tabTo('app-payment-block .discount input');
    await till.type('10');
    await till.press('Enter');
    await finish(till);
    // Four teas at 2.75 are 11, less 1.10.
    takes(9.9);

    // A total without small change.
    await scan(tea);
    await till.press('F9');
    await expect(page.locator(':focus')).toHaveId('amount-to-charge');
    // Typed in place of the full 2.75, so the sale is booked at the lower total.
    await till.type(String(2.5 * rate));
    await till.press('Enter');
    await finish(till);
    takes(2.5);

    // One customer waits while the next pays.
    await scan(chocolate);
    await till.press('F7');
    // The milk is paid while the chocolate waits, so it also comes first in `takings`, which
    // follows the order of booking.
    await serve([[milk], 1]);
    await till.press('F8');
    await expect.poll(() => till.lines()).toEqual(['شوكولا بالبندق 100 غ × 1']);
    await sell(till);
    takes(1.3);

    // Part now, the rest on account.
    await scan(tea, tea);
    await sellOnAccount(till, layla, 2 * rate);
    takes(5.5, 2);
    moves('layla', 3.5);

    // What was paid ahead goes first, and a large note brings change.
    await scan(colaBox, colaBox, colaBox, colaBox, colaBox, colaBox);
    await sellOnAccount(till, huda, 20 * rate);
    // Of the 66 dollars, 54.75 come from the credit and 11.25 from the note of 20, so 8.75 go back
    // as change. The balance counts debt as positive and therefore rises by the credit used.
    takes(66, 66 - huda.credit);
    moves('huda', huda.credit);

    // The last chocolate goes at another till, while this one still believes in it.
    await till.scan(chocolate);
    // Only the tea goes through the counting `scan`. The chocolate went straight to the till,
    // because its line is dropped before payment and must not be expected to leave the stock.
    await scan(tea);
    await till.press('F9');
    await till.confirmation.waitFor();
    // While this request fails, the till cannot learn that the other sale emptied the shelf.
    const unaware = store.faults.always('GET /products/stock-changes*', { fail: true });
    const left = store.books().stock(17);
    await callStore(store, 'admin', 'POST /sales', {
      items: [{ productId: 17, quantity: left, unitPrice: 1.3 }],
      currencyMode: currency,
      currencyRate: rate,
      paidAmount: Math.round(left * 1.3 * rate * 100) / 100,
      discountType: 'NONE',
    });
    // The other till's sale counts as well, since the figures cover the whole store.
    takes(left * 1.3);
    moves('stock 17', -left);
    await till.press('Enter');
    await expect(page.locator('#item-row-0')).toContainText(/: 0/);
    unaware.lift();
    await till.tabTo('#item-row-0 .drop');
    await till.press('Enter');
    await sell(till);
    takes(2.75);

    await store.goAway();
    for (const basket of baskets) await serve(basket);
    await store.comeBack();
    await reconnect(page);
    const booked = async () => (await till.bookedSales()).length - before.sales;
    // Up to here 25 sales were booked, and the five made without the server bring them to 30. The
    // figures are read only after these have arrived.
    await expect.poll(booked, { timeout: 60_000 }).toBe(30);

    expect(store.books().faults).toEqual([]);
    // Sales come newest first, while `takings` runs from the oldest.
    const sales = (await till.bookedSales()).slice(0, 30).reverse();
    expect(sales.map(({ totalAmount }) => totalAmount)).toEqual(takings);
    const after = await figures();
    for (const [what, now] of Object.entries(after)) {
      const then = before[what as keyof typeof before];
      expect(now - then, what).toBeCloseTo(moved[what] ?? 0, 2);
    }
  });
}
