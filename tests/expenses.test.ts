/*
 * Two browser tests of an expense whose reply gets lost on the way back. Both arm the fault before
 * the dialog is used, fill in the amount by keyboard and wait for the warning. The first then
 * confirms again, changes and cancels the expense, and compares the store's own cash with the row
 * on the page. The second reloads instead of answering.
 */
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';

test('an expense is booked once though its reply got lost, then changed and cancelled', async ({
  page,
  store,
}) => {
  await signIn(page, 'admin', { language: 'en', address: '/expenses' });
  const newest = page.locator('tbody tr').first();
  const button = (name: string) => page.getByRole('button', { name });
  await newest.waitFor();
  await expectAccessible(page);
  // Read before anything is booked, so that `spent` is a difference and does not depend on what
  // the till began with: 12.5, then 10, then 0.
  const before = store.books().cash.USD;
  const spent = () => before - store.books().cash.USD;

  store.faults.once('POST /expenses', { loseReply: true });
  await button('New Expense').click();
  await page.keyboard.type('12.5', { delay: 40 });
  await page.keyboard.press('Enter');
  await button('Confirm Expense').click();
  await expect(page.getByRole('dialog')).toContainText('may already be recorded');
  // The fault holds for one request, so this second press gets its reply. Were it booked again,
  // `spent` would give 25.
  await button('Confirm Expense').click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(newest).toContainText('$12.50');
  expect(spent()).toBeCloseTo(12.5);

  await newest.getByRole('button', { name: 'Edit Expense' }).click();
  await page.getByLabel('Amount').fill('10');
  await button('Save Changes').click();
  await expect(newest).toContainText('$10.00');
  expect(spent()).toBeCloseTo(10);

  // The row can show the new amount while the dialog still lies over it, and the next press has to
  // reach the row.
  await expect(page.getByRole('dialog')).toBeHidden();
  await newest.getByRole('button', { name: 'Cancel Expense' }).click();
  // The first press only asks; the second, on a button of the same name, cancels.
  await newest.getByRole('button', { name: 'Cancel Expense' }).click();
  await expect(newest).toContainText('Cancelled');
  expect(spent()).toBeCloseTo(0);
  expect(store.books().faults).toEqual([]);
});

test('whoever reloads the page without an answer hears that the expense is recorded', async ({
  page,
  store,
}) => {
  await signIn(page, 'admin', { language: 'en', address: '/expenses' });
  store.faults.once('POST /expenses', { loseReply: true });
  await page.getByRole('button', { name: 'New Expense' }).click();
  await page.keyboard.type('12.5', { delay: 40 });
  await page.keyboard.press('Enter');
  await page.getByRole('button', { name: 'Confirm Expense' }).click();
  await expect(page.getByRole('dialog')).toContainText('may already be recorded');
  // The reload discards the open dialog and all that the page held in memory, so the message must
  // come from something that outlasts it.
  await page.reload();
  await expect(page.getByText('is recorded. Do not record it again')).toBeVisible();
  await expect(page.locator('tbody tr').first()).toContainText('$12.50');
});
