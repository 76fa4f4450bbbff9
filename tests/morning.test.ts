import { expect, test } from './support/shop.ts';
import { openTill, type Till } from './support/till.ts';

const tea = '6210010000011';
const cola = '6210010000189';
const colaBox = '6210010001049';
const milk = '6210010000141';
const sugar = '6210010000035';
const chocolate = '6210010000202';

/** What a customer brings to the till, and its price in dollars. */
const baskets: [codes: string[], price: number][] = [
  [[tea], 2.75],
  [[cola, cola, cola], 1.5],
  [[sugar, tea, milk], 4.65],
  [[colaBox, cola], 11.5],
  [[sugar, sugar], 1.8],
];

/** Puts the receipt away; the next customer can come. */
async function finish(till: Till): Promise<void> {
  await till.card.waitFor();
  await till.press('Enter');
  await expect(till.card).toBeHidden();
}

async function sell(till: Till): Promise<void> {
  await till.sell();
  await finish(till);
}

for (const { language, currency, rate } of [
  { language: 'ar', currency: 'SYP', rate: 140 },
  { language: 'en', currency: 'USD', rate: 1 },
] as const) {
  test(`a morning at the till adds up (${language}, ${currency})`, async ({ page, store }) => {
    test.setTimeout(300_000);
    const scale = { enabled: true, mode: 'price', decimalPlaces: 2 };
    await page.addInitScript(
      (text) => localStorage.setItem('tavro_scale_settings', text),
      JSON.stringify(scale),
    );
    const till = await openTill(page, store, { language, currency });
    const before = { cash: store.books().cash[currency], sales: (await till.bookedSales()).length };
    const takings: number[] = [];
    const takes = (price: number) => takings.push(Math.round(price * rate * 100) / 100);
    const serve = async ([codes, price]: (typeof baskets)[number]) => {
      await till.scan(...codes);
      await sell(till);
      takes(price);
    };

    for (let customer = 0; customer < 20; customer++) {
      await serve(baskets[customer % baskets.length]!);
    }

    // Cheese from the scale, and a coffee, which is made of what the shop keeps.
    await till.scan('2100012004756');
    await till.press('F2');
    await expect(page.locator(':focus')).toHaveId('search-input-1');
    await till.type('قهوة');
    await till.press('ArrowDown', 'Enter');
    await expect.poll(() => till.lines()).toHaveLength(2);
    await sell(till);
    takes(4.75 + 0.75);

    // Ten per cent off.
    await till.scan(tea, tea, tea, tea);
    await till.press('F9');
    await till.confirmation.getByRole('button', { name: '%' }).click();
    await till.confirmation.getByRole('spinbutton', { name: /Discount|الخصم/ }).fill('10');
    await till.press('Enter');
    await finish(till);
    takes(9.9);

    // A total without small change.
    await till.scan(tea);
    await till.press('F9');
    await expect(page.locator(':focus')).toHaveId('amount-to-charge');
    await till.type(String(2.5 * rate));
    await till.press('Enter');
    await finish(till);
    takes(2.5);

    // One customer waits while the next pays.
    await till.scan(chocolate);
    await till.press('F7');
    await serve([[milk], 1]);
    await till.press('F8');
    await expect.poll(() => till.lines()).toEqual(['شوكولا بالبندق 100 غ × 1']);
    await sell(till);
    takes(1.3);

    await store.goAway();
    for (const basket of baskets) await serve(basket);
    await store.comeBack();
    const booked = async () => (await till.bookedSales()).length - before.sales;
    await expect.poll(booked, { timeout: 60_000 }).toBe(30);

    const { cash, faults } = store.books();
    expect(faults).toEqual([]);
    const sales = (await till.bookedSales()).slice(0, 30).reverse();
    expect(sales.map(({ totalAmount }) => totalAmount)).toEqual(takings);
    const total = takings.reduce((sum, amount) => sum + amount, 0);
    expect(cash[currency] - before.cash).toBeCloseTo(total, 2);
  });
}
