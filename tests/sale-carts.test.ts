/*
 * Checks that several sales can be open at a till side by side, each in a cart with its own tab.
 * F7 puts the current cart on hold and starts another, F8 goes on to the next, and Control with a
 * number picks one. Carts must survive a reload, be thrown away only after a question, and stay
 * apart from a sale that is still on its way to the server. Amounts are compared with what the
 * store has booked.
 */
import type { Page } from '@playwright/test';

import { expectAccessible } from './support/accessibility.ts';
import { expect, test } from './support/shop.ts';
import { openTill } from './support/till.ts';

const tea = '6210010000011';
const cola = '6210010000189';
const rice = '6210010000042';
const soap = '6210010000219';

const tabs = (page: Page) => page.locator('app-cart-tabs li');

for (const language of ['ar', 'en'] as const) {
  test(`serves three customers at once (${language})`, async ({ page, store }) => {
    test.slow();
    const till = await openTill(page, store, { language });
    await till.scan(tea, tea);
    await till.press('F7');
    await till.scan(cola);
    await till.press('F7');
    await till.scan(rice, soap);
    // Each tab shows its number and then its lines, not its pieces: two teas are one line, rice
    // and soap are two.
    await expect(tabs(page)).toHaveText([/1.*1/, /2.*1/, /3.*2/]);
    await expectAccessible(page, 'app-add-sale');

    await till.press('Control+1');
    // Two teas at 2.75; the cola scanned next makes it 6.00.
    await expect(till.total).toHaveText('$5.50');
    await till.scan(cola);
    await till.sell();
    await till.press('Enter');
    await expect(till.card).toBeHidden();
    // The sold cart keeps its tab but shows no count, being empty now.
    await expect(tabs(page)).toHaveText([/1/, /2.*1/, /3.*2/]);

    await till.press('F8');
    await expect.poll(() => till.lines()).toEqual(['كولا 330 مل × 1']);
    await till.sell();
    await till.press('Enter');
    await expect(till.card).toBeHidden();
    await till.press('F8');
    await expect(till.total).toHaveText('$2.35');
    await till.sell();
    await till.press('Enter');
    // Sold carts leave no tabs behind once the last held one is done.
    await expect(tabs(page)).toHaveCount(1);

    // The newest sale comes first, so the totals run backwards: third cart, second, first.
    const totals = (await till.bookedSales()).slice(0, 3).map(({ totalAmount }) => totalAmount);
    expect(totals).toEqual([2.35, 0.5, 6]);
    expect(store.books().faults).toEqual([]);
  });
}

test('held carts are there after a reload', async ({ page, store }) => {
  const till = await openTill(page, store);
  await till.scan(tea, cola);
  await till.press('F7');
  await expect(tabs(page)).toHaveCount(2);
  await page.reload();
  await tabs(page).first().getByRole('button').first().click();
  await expect.poll(() => till.lines()).toEqual(['شاي سيلاني 450 غ × 1', 'كولا 330 مل × 1']);
  // The empty cart that was open after the reload vanishes when the held one is taken up again.
  await expect(tabs(page)).toHaveCount(1);
});

test('a held cart is given up only after a question', async ({ page, store }) => {
  const till = await openTill(page, store);
  await till.scan(tea);
  await till.press('F7');
  const discard = page.getByTitle('إلغاء هذا البيع المعلّق');
  // The handler has to be there before the click, because the browser's question holds up the page
  // until it is answered. It serves one question, hence a second one for the yes.
  page.once('dialog', (question) => void question.dismiss());
  await discard.click();
  await expect(tabs(page)).toHaveCount(2);
  page.once('dialog', (question) => void question.accept());
  await discard.click();
  await expect(tabs(page)).toHaveCount(1);
});

test('what is scanned while a sale is on its way is the next customer’s', async ({
  page,
  store,
}) => {
  const till = await openTill(page, store);
  await till.scan(tea);
  await till.press('F9');
  await expect(till.confirmation).toBeVisible();
  // Filled in on the next line: a promise runs its function at once, so the real resolve is in
  // place before any request can wait for it.
  let answer = () => undefined as void;
  const answered = new Promise<void>((resolve) => (answer = resolve));
  // Holds the tea sale back until answer() is called. Sales sent after that pass straight through,
  // as the promise stays resolved.
  await page.route('**/api/sales', async (route) => {
    await answered;
    await route.continue();
  });
  await till.press('Enter');
  await expect(till.confirmation).toBeHidden();
  // With the tea still unanswered, cola goes into a cart that is put on hold and soap into the one
  // after it.
  await till.scan(cola);
  await till.press('F7');
  await expect(tabs(page)).toHaveCount(2);
  await till.scan(soap);
  await till.press('F9');
  await till.confirmation.waitFor();
  answer();
  await till.press('Enter');
  // The soap is the later sale, so its card has to be the one on show, not the tea's.
  await expect(till.card).toContainText('صابون');
  // The card gives way to the next customer.
  await till.press('F8');
  await expect.poll(() => till.lines()).toEqual(['كولا 330 مل × 1']);
  await expect(till.card).toBeHidden();
  // Sorted, because the order in which the two sales are booked is not the point here. As text,
  // which is how sort() compares, 1.1 also comes before 2.75.
  expect(
    (await till.bookedSales())
      .slice(0, 2)
      .map(({ totalAmount }) => totalAmount)
      .sort(),
  ).toEqual([1.1, 2.75]);
});
