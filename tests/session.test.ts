/*
 * Checks what becomes of the page and its cart when a session ends: by an expired token, a reload,
 * or a sign-out on another page of the same browser. The store is told to refuse requests, and the
 * refusal is lifted before the next sign-in. In the tests with a till the cart's total of $2.75
 * serves as proof that nothing was lost.
 */
import { fillSignIn, people, signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { openTill } from './support/till.ts';

const expired = { status: 401, message: 'Please sign in.' };

test('an expired token signs out once and leads back to the page', async ({ page, store }) => {
  // The address carries a search, so the return at the end is checked with its query.
  await signIn(page, 'admin', { address: '/products?search=tea' });
  const signIns: string[] = [];
  // This event also comes when only the part after the hash changes, so each move to the sign-in
  // page is counted.
  page.on('framenavigated', (frame) => {
    if (frame.url().includes('#/login')) signIns.push(frame.url());
  });

  // As a reload finds it: the refresh is refused, then whatever the page asks for.
  const refusal = store.faults.always('*', { refuse: expired });
  await page.reload();
  await expect(page.getByRole('alert')).toHaveText('انتهت جلستك. سجّل الدخول من جديد.');
  // Several requests may be refused at once; the count is taken after the last of them has been
  // answered.
  await page.waitForLoadState('networkidle');
  expect(signIns).toHaveLength(1);

  // The refusal covers every request, so it has to go before anyone signs in.
  refusal.lift();
  await fillSignIn(page, people.admin);
  await expect(page).toHaveURL(/#\/products\?search=tea$/);
});

// In the first case whatever the page asks for is refused and no key is needed; in the second only
// the sale is, after F9 and Enter.
for (const [moment, request, keys] of [
  ['while the cart is filled', '*', []],
  ['as the sale is sent', 'POST /sales', ['F9', 'Enter']],
] as const) {
  test(`the cart is there after the next sign-in when the token expires ${moment}`, async ({
    page,
    store,
  }) => {
    const till = await openTill(page, store);
    await till.scan('6210010000011');
    await expect(till.total).toHaveText('$2.75');
    const refusal = store.faults.always(request, { refuse: expired });
    await till.press(...keys);
    await expect(page.getByRole('alert')).toHaveText('انتهت جلستك. سجّل الدخول من جديد.');

    refusal.lift();
    await fillSignIn(page, people.admin);
    await page.locator('app-cart-tabs').getByText('1', { exact: true }).first().click();
    await expect(till.total).toHaveText('$2.75');
    await till.sell();
    // The sale that was refused and then sold again must leave the books in order.
    expect(store.books().faults).toEqual([]);
  });
}

test('the reload key puts the cart aside', async ({ page, store }) => {
  const till = await openTill(page, store, { language: 'en' });
  await till.scan('6210010000011');
  await expect(till.total).toHaveText('$2.75');
  await page.reload();
  await page.getByTitle(/Resume held sale/).click();
  await expect(till.total).toHaveText('$2.75');
});

test('a page follows whoever signs out or in on another page of the device', async ({
  page,
  context,
  store,
}) => {
  const till = await openTill(page, store, { language: 'en' });
  await till.scan('6210010000011');
  await expect(till.total).toHaveText('$2.75');

  const other = await context.newPage();
  await other.goto('/');
  await other.getByTitle('admin').click();
  let loads = 0;
  // Counting starts after the cart is filled, so 1 means that the sign-out elsewhere loaded this
  // page once and not in a loop.
  page.on('request', (request) => (loads += Number(request.isNavigationRequest())));
  await other.getByRole('button', { name: 'Logout' }).click();
  await expect(page.getByRole('textbox', { name: 'Username' })).toBeVisible();
  expect(loads).toBe(1);
  await fillSignIn(other, people.cashier, 'en');
  // Nothing was typed on this page: it takes over the sign-in made on the other one.
  await expect(page.getByTitle('cashier')).toBeVisible();
  await page.getByTitle(/Resume held sale/).click();
  await expect(till.total).toHaveText('$2.75');
});
