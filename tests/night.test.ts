/*
 * Moves the clocks of the test process and of the page by the same amount and checks which day a
 * sale falls on. One test starts the till after the move, the other moves the clocks under a till
 * that is already open. Both compare what the page shows with the sales the store has booked.
 */
import { expect, test } from './support/shop.ts';
import { openTill } from './support/till.ts';

const RealDate = Date;
// The move replaces the global Date of this process, which would otherwise leak into the next test
// and add up with its own move.
test.afterEach(() => void (globalThis.Date = RealDate));

/** Runs in the page as well: the clocks of a till and its store server agree. */
function putForward(byMs: number): void {
  const Before = Date;
  globalThis.Date = class extends Before {
    constructor(...parts: [number?]) {
      // Without arguments the constructor takes the moved time; a given time goes through
      // untouched, so stored dates keep their meaning.
      super(...((parts.length ? parts : [Before.now() + byMs]) as [number]));
    }
    static override now = () => Before.now() + byMs;
  } as DateConstructor;
}

test('at one at night a new day has begun, though not yet in Greenwich', async ({
  page,
  store,
}) => {
  const night = new Date();
  // Hour 25 rolls over to one o'clock of the following day.
  night.setHours(25, 0, 0, 0);
  // Needs a time zone more than an hour ahead of Greenwich: at UTC+3, one at night is still 22:00
  // of the day before. Elsewhere the test stops here instead of passing without proof.
  expect(night.getUTCDate()).not.toBe(night.getDate());
  const byMs = night.getTime() - Date.now();
  putForward(byMs);
  await page.addInitScript(putForward, byMs);

  const till = await openTill(page, store, { language: 'en' });
  await till.scan('6210010000011');
  await till.sell();
  await till.press('Enter');
  const [sale] = await till.bookedSales();
  const ofToday = page.locator('app-today-transactions-card tbody tr');
  await expect(ofToday).toHaveCount(1);
  await expect(ofToday).toContainText(`#${sale!.id}`);

  await page.goto('/#/cash-book');
  const ofDay = page.locator('app-day-sales tbody tr');
  await expect(ofDay).toHaveCount(1);
  await expect(ofDay).toContainText(`#${sale!.id}`);
  expect(store.books().faults).toEqual([]);
});

test('a till that stood open overnight sells under the new day', async ({ page, store }) => {
  const till = await openTill(page, store, { language: 'en' });
  await till.scan('6210010000011');
  await till.press('F7');
  const day = 24 * 60 * 60 * 1000;
  putForward(day);
  // Run in the loaded page rather than as an init script, because the till must notice the new day
  // without a reload.
  await page.evaluate(putForward, day);

  const field = page.getByLabel('Sale date');
  // The Swedish format is year-month-day, which is what a date field holds.
  const tomorrow = new Date().toLocaleDateString('sv');
  await expect(field).toHaveValue(tomorrow, { timeout: 15_000 });
  const sell = async () => {
    await till.sell();
    await till.press('Enter');
    await expect(till.card).toBeHidden();
  };
  await till.scan('6210010000189');
  await sell();
  // The one that was put aside in the evening.
  await page.locator('app-cart-tabs li').first().getByRole('button').first().click();
  await expect(till.total).toHaveText('$2.75');
  await sell();
  const sales = await till.bookedSales();
  expect(sales.map(({ saleDate }) => saleDate?.slice(0, 10))).toEqual([tomorrow, tomorrow]);
});
