/*
 * Drives one gym membership through the browser, from a new plan to a settled debt, and checks the
 * page against the store's books. The page shows what a person sees, while `taken` gives the
 * dollars that the books gained since `before` was read. The steps build on each other: the sale
 * needs the plan, check-in needs the member, and the last payment clears the debt that the sale
 * left.
 */
import { expectAccessible } from './support/accessibility.ts';
import { installAs } from './support/install.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { callStore } from './support/till.ts';

test('a new member pays in part though the reply got lost, is let in, and settles the rest', async ({
  page,
  store,
}) => {
  const shift = { startingCash: 0, currencyMode: 'USD', currencyRate: 140 };
  await callStore(store, 'admin', 'POST /shifts/open', shift);
  await installAs(page, 'gym');
  await signIn(page, 'admin', { language: 'en', address: '/gym/plans' });
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const dialog = page.getByRole('dialog');
  // A difference is compared below, so the cash that the books already hold does not matter.
  const before = store.books().cash.USD;
  const taken = () => store.books().cash.USD - before;

  await button('New plan').first().click();
  await page.getByLabel('Price').fill('30');
  await button('Save').click();
  await expect(page.locator('tbody tr')).toContainText('$30.00');

  await page.getByRole('link', { name: 'Members' }).click();
  await button('New member').first().click();
  await page.keyboard.type('Maher', { delay: 60 });
  await page.keyboard.press('Enter');

  store.faults.once('POST /subscriptions', { loseReply: true });
  await page.getByLabel('Paid now').fill('20');
  // The plan costs 30 and 20 is paid now, which leaves 10 owing.
  await expect(dialog).toContainText('debt on the member: $10.00');
  await button('Confirm and record the sale').click();
  await expect(dialog).toContainText('may already be recorded');
  await button('Confirm and record the sale').click();
  await expect(dialog).toBeHidden();
  await expect(page.locator('.owes')).toContainText('$10.00');
  // The sale was confirmed twice, since the first answer never arrived. A second booking would
  // make this 40.
  expect(taken()).toBe(20);
  await expectAccessible(page);

  await page.getByRole('link', { name: 'Check-in' }).click();
  await expect(page.getByRole('searchbox')).toBeFocused();
  await page.keyboard.type('mah', { delay: 60 });
  await expect(page.locator('.is-first')).toContainText('Maher');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { name: 'Allowed in, owes money' })).toBeVisible();
  await expectAccessible(page);

  await button('Pay').click();
  await button('Record Payment').click();
  await expect(dialog).toContainText('$0.00');
  await page.keyboard.press('Escape');
  await expect(dialog).toBeHidden();
  await expect(page.locator('.owes')).toBeHidden();
  // 20 at the sale and 10 at the desk make up the price of the plan.
  expect(taken()).toBe(30);
  expect(store.books().faults).toEqual([]);
});
