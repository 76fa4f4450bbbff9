/*
 * Sells tea while the connection to the store fails in different ways, and checks that the books
 * end up with each sale exactly once. A test opens a till, takes the state of the books as its
 * starting point, sets up a fault or sends the server away, sells, and then lets the queue drain.
 * The top bar tells how many sales still wait, the count of requests tells how often the till
 * tried, and the books tell what was really sold. The starting point has to be taken before the
 * first sale.
 */
import type { Page } from '@playwright/test';

import type { RunningStore } from '../store-server/store.ts';
import { fillSignIn, people, signIn } from './support/people.ts';
import { scan } from './support/scan.ts';
import { expect, test } from './support/shop.ts';
import { text } from './support/texts.ts';
import { openTill, reconnect, Till } from './support/till.ts';

// Many sales by hand, on machines that do other work as well.
test.slow();

const tea = { id: 2, barcode: '6210010000011', price: 2.75 };

async function sellTea(till: Till, times = 1): Promise<void> {
  for (let n = 0; n < times; n++) {
    // The next step waits for the total, so the sale can't start before the scan has reached the
    // cart. Waiting for the card to go at the end gives the next round an empty till.
    await till.scan(tea.barcode);
    await expect(till.total).toHaveText('$2.75');
    await till.sell();
    await till.press('Enter');
    await expect(till.card).toBeHidden();
  }
}

/** What the top bar says about sales that wait. */
async function expectWaiting(page: Page, count: number): Promise<void> {
  const capsule = page.getByRole('status').filter({ hasText: /^\s*(On|Off)line/ });
  // The number has to follow something that is no digit, so 14 does not pass for 4. With nothing
  // waiting, the text must not end in a digit at all.
  await expect(capsule).toHaveText(count ? new RegExp(`\\D${count}$`) : /\D$/);
}

/** The browser itself gives up requests that last too long; these it gives up ten times as early. */
async function hurry(page: Page, path: string): Promise<void> {
  // An init script takes effect when a page loads, so this has to be called before the till is
  // opened.
  await page.addInitScript((part) => {
    const { prototype } = XMLHttpRequest;
    const { open } = prototype;
    // The browser's own setter is fetched from the prototype, because the property defined below
    // hides it on the request.
    const { set } = Object.getOwnPropertyDescriptor(prototype, 'timeout')!;
    prototype.open = function (this: XMLHttpRequest, ...request: unknown[]) {
      if (String(request[1]).includes(part)) {
        // Defined on the single request before the caller can set its limit: 15000 ms then reaches
        // the browser as 1500, while requests to other paths keep their full time.
        Object.defineProperty(this, 'timeout', { set: (ms: number) => set!.call(this, ms / 10) });
      }
      Reflect.apply(open, this, request);
    };
  }, path);
}

/** The books of a shop in which only tea is sold from now on. */
function watchBooks(store: RunningStore) {
  // A snapshot to subtract from; the books are fetched anew whenever a figure is asked for.
  // Selling three packets lowers the stock by 3 and raises the dollars by 8.25.
  const before = store.books();
  const soldSoFar = () => before.stock(tea.id) - store.books().stock(tea.id);
  return {
    soldSoFar,
    expectSold(count: number): void {
      expect(soldSoFar()).toBe(count);
      const after = store.books();
      // Cash is compared with a tolerance, since sums of fractions need not be exact in floating
      // point.
      expect(after.cash.USD - before.cash.USD).toBeCloseTo(count * tea.price);
      expect(after.faults).toEqual([]);
    },
  };
}

test('a sale is booked once although its reply was lost', async ({ page, store }) => {
  const till = await openTill(page, store, { language: 'en' });
  const books = watchBooks(store);
  // The store books the sale but the till never hears of it, so it must send it again. Two
  // requests and one booking show that the repeat was recognised.
  store.faults.once('POST /sales', { loseReply: true });
  await sellTea(till);
  await reconnect(page);
  await expectWaiting(page, 0);
  expect(till.sentSales()).toHaveLength(2);
  books.expectSold(1);
});

test('a sale that a gateway answered waits, and is sent again while the till is online', async ({
  page,
  store,
}) => {
  const till = await openTill(page, store, { language: 'en' });
  const books = watchBooks(store);
  store.faults.once('POST /sales', { refuse: { status: 502, message: 'Bad gateway' } });
  await till.scan(tea.barcode);
  await expect(till.total).toHaveText('$2.75');
  // Installed late, once the product is in the cart, so that the wait before the next attempt
  // falls under the test's clock.
  await page.clock.install();
  await till.sell();
  await expect(till.card).toContainText('saved offline');
  await expect(page.getByText('Online', { exact: true })).toBeVisible();
  // Nothing calls reconnect here: the passing of five seconds alone has to send the sale again, as
  // the till never counted itself offline.
  await page.clock.fastForward(5000);
  await expectWaiting(page, 0);
  books.expectSold(1);
});

test('a server that is silent holds up the till for 15 s at most', async ({ page, store }) => {
  await hurry(page, '/api/sales');
  const till = await openTill(page, store, { language: 'en' });
  const books = watchBooks(store);
  // Ten minutes is far beyond the patience of the test, so the card can appear only because the
  // till gives up waiting.
  store.faults.once('POST /sales', { lateMs: 600_000 });
  await till.scan(tea.barcode);
  await expect(till.total).toHaveText('$2.75');
  await till.press('F9');
  await till.confirmation.waitFor();
  await till.press('Enter');
  await expect.poll(books.soldSoFar).toBe(1);
  await expect(till.card).toBeVisible();
  await reconnect(page);
  await expectWaiting(page, 0);
  // The request that was given up and its repeat; the books must still show one sale.
  expect(till.sentSales()).toHaveLength(2);
  books.expectSold(1);
});

test('a till whose first question is never answered finds its products by itself', async ({
  page,
  store,
}) => {
  await hurry(page, '/products/stock-changes');
  // Stays in force until it is lifted, so repeated questions go unanswered as well.
  const silence = store.faults.always('GET /products/stock-changes', { lateMs: 600_000 });
  await signIn(page, 'admin', { language: 'en' });
  const total = page.locator('app-totals-column output');
  await total.waitFor();
  await scan(page, tea.barcode);
  // A scan before the products are there must say so and not pass in silence; the same scan
  // succeeds once they have come.
  await expect(page.getByText('The products are not loaded yet')).toBeVisible();
  const failure = page.getByText(text('en', 'failedToLoadProducts'));
  await failure.waitFor();
  silence.lift();
  // The till asks again every 5 s, and whenever somebody looks at it.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(failure).toBeHidden();
  await scan(page, tea.barcode);
  await expect(total).toHaveText('$2.75');
});

test('ten sales wait for the server and arrive', async ({ page, store }) => {
  const till = await openTill(page, store, { language: 'en' });
  const books = watchBooks(store);
  await store.goAway();
  await sellTea(till, 10);
  await expectWaiting(page, 10);
  await store.comeBack();
  await reconnect(page);
  await expectWaiting(page, 0);
  books.expectSold(10);
});

test('a reload in the middle of sending neither loses nor repeats a sale', async ({
  page,
  store,
}) => {
  const till = await openTill(page, store, { language: 'en' });
  const books = watchBooks(store);
  await store.goAway();
  await sellTea(till, 4);
  // The delay makes the sending slow enough for a reload to hit it halfway.
  const slow = store.faults.always('POST /sales', { lateMs: 1500 });
  await store.comeBack();
  await reconnect(page);
  // Looks every 20 ms, because the reload has to fall between the booking of the second sale and
  // its reply. A lazier poll could miss that moment and find the third sale booked already.
  await expect.poll(books.soldSoFar, { intervals: [20] }).toBe(2);
  slow.lift();
  // The second sale is booked, and the page will never know.
  await page.reload();
  await expectWaiting(page, 0);
  books.expectSold(4);
});

// The route handler neither passes the request on nor ends it, so the sale hangs in the page. It
// does so once, which leaves the way open for the attempt after the reload.
test('a reload loses no sale that is on its way', async ({ page, store }) => {
  const till = await openTill(page, store, { language: 'en' });
  const books = watchBooks(store);
  // It never gets to the server.
  await page.route('**/api/sales', () => undefined, { times: 1 });
  await till.scan(tea.barcode);
  await expect(till.total).toHaveText('$2.75');
  await till.press('F9');
  await till.confirmation.waitFor();
  await till.press('Enter');
  // The reload comes after the till has closed the question. From then on the cashier takes the
  // sale for done, so it must not depend on this page living on.
  await expect(till.confirmation).toBeHidden();
  await page.reload();
  await expect.poll(books.soldSoFar).toBe(1);
  await expectWaiting(page, 0);
  books.expectSold(1);
});

test('on every page, sales that wait are counted from the start and sent after the sign-in', async ({
  page,
  store,
}) => {
  const till = await openTill(page, store, { language: 'en' });
  const books = watchBooks(store);
  await store.goAway();
  await sellTea(till, 2);
  await page.goto('/#/clients');
  await page.reload();
  // Counted on a page without a till, right after loading, so the number has to come from what the
  // device has stored.
  await expectWaiting(page, 2);
  await page.getByTitle('admin').click();
  await page.getByRole('button', { name: 'Logout' }).click();
  await page.getByRole('alertdialog').getByRole('button', { name: 'Logout' }).click();
  await store.comeBack();
  // The server is back but nobody is signed in. The queue has to wait for the sign-in that follows
  // and then go out without a visit to the till.
  await reconnect(page);
  await fillSignIn(page, people.admin, 'en');
  await expectWaiting(page, 0);
  books.expectSold(2);
});

test('two pages share a queue, lose nothing of it and do not both send it', async ({
  page,
  context,
  store,
}) => {
  const till = await openTill(page, store, { language: 'en' });
  const books = watchBooks(store);
  const secondPage = await context.newPage();
  // Listening starts before the page is opened, since a reply that came first would be missed.
  const loaded = secondPage.waitForResponse('**/products/lookup');
  await secondPage.goto('/');
  await loaded;
  // Without a shift nothing is sold.
  await secondPage.getByText('Shift Open').waitFor();
  const secondTill = new Till(secondPage, store, 'en');

  await store.goAway();
  await sellTea(till, 2);
  // The queue as it stands with two sales. Writing it back later wipes the two that the second
  // page adds in between, as a page with an outdated view of the queue would do.
  const stored = await page.evaluate(() => localStorage.getItem('tavro_pending_sales')!);
  await sellTea(secondTill, 2);
  await expectWaiting(page, 4);
  // Both wrote at the same moment, and the first did not know what the second had added.
  await page.evaluate((text) => localStorage.setItem('tavro_pending_sales', text), stored);
  // The second page has to notice that its sales are gone from the storage and put them back; the
  // first then has to count four again.
  await expectWaiting(secondPage, 4);
  await expectWaiting(page, 4);

  const before = till.sentSales().length;
  // Slow replies widen the span in which both pages could pick the same sale, so a missing
  // agreement between them shows.
  store.faults.always('POST /sales', { lateMs: 200 });
  await store.comeBack();
  await Promise.all([reconnect(page), reconnect(secondPage)]);
  await expectWaiting(page, 0);
  await expectWaiting(secondPage, 0);
  // The second page may send the last one again before it sees that it has left.
  expect(till.sentSales().length - before).toBeLessThanOrEqual(5);
  books.expectSold(4);
});

test('a refused sale holds up no other and waits for somebody to see to it', async ({
  page,
  store,
}) => {
  const till = await openTill(page, store, { language: 'en' });
  const books = watchBooks(store);
  await store.goAway();
  await sellTea(till, 3);
  // Strikes the first sale to arrive and is then used up. The other two must go through, hence one
  // waiting and two sold.
  store.faults.once('POST /sales', { refuse: { status: 409, message: 'Not enough tea.' } });
  await store.comeBack();
  await reconnect(page);
  const told = page.getByRole('alert').filter({ hasText: 'refused by the server' });
  await expect(told).toContainText('Not enough tea.');
  await expectWaiting(page, 1);
  books.expectSold(2);

  // Loading the page again gives the refused sale another try, which succeeds because the refusal
  // was meant for one request.
  await page.reload();
  await expectWaiting(page, 0);
  books.expectSold(3);
});

test('a full device keeps the cart, and the sale is booked once when it is tried again', async ({
  page,
  store,
}) => {
  const till = await openTill(page, store, { language: 'en' });
  const books = watchBooks(store);
  await page.evaluate(() => {
    // Fills the storage to the last character by halving: with room for five, a piece of 4 fits, 2
    // does not, and 1 does. A single large piece would fail as a whole and leave the room free.
    for (let size = 2 ** 23, filler = ''; size >= 1; size /= 2) {
      try {
        localStorage.setItem('filler', filler + 'x'.repeat(size));
        filler += 'x'.repeat(size);
      } catch {
        // Half as much may fit.
      }
    }
  });
  // The worst case together: the store books the sale, the reply is lost, and the till can't write
  // down that it is pending.
  store.faults.once('POST /sales', { loseReply: true });
  await till.scan(tea.barcode);
  await expect(till.total).toHaveText('$2.75');
  await till.press('F9', 'Enter');
  await expect(page.getByText('the storage of this device is full')).toBeVisible();
  await expect(till.confirmation).toBeVisible();

  await reconnect(page);
  await expect(page.getByText('Online', { exact: true })).toBeVisible();
  // Confirms the same sale again from the dialog that stayed open. It has to be recognisable as
  // the one sent before, or the books would show two.
  await till.press('Enter');
  await expect(till.card).toBeVisible();
  expect(till.sentSales()).toHaveLength(2);
  books.expectSold(1);
});
