/*
 * Leads an admin through the ledger page in one sitting: a bad debt is written off, the balance
 * sheet is followed down to a single sale, and last year is closed. The steps share one store, so
 * each tab shows the books as the steps before it have left them.
 */
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';

test('the owner reads the books, puts them right and closes the year', async ({ page, store }) => {
  await signIn(page, 'admin', { language: 'en', address: '/accounting-ledger' });
  const tab = (name: string) => page.getByRole('tab', { name, exact: true });
  const button = (name: string | RegExp) => page.getByRole('button', { name });
  await expect(page.locator('app-profit-and-loss')).toContainText('Net Income');

  await tab('Reconciliation').click();
  await button('Write Off Bad Debt').click();
  await button('Confirm Write-Off').click();
  await expect(page.getByText('All checks passed')).toBeVisible();

  // From an account to an entry on it, and on to the sale behind that.
  await tab('Balance Sheet').click();
  await expect(page.getByText('Balance sheet is balanced')).toBeVisible();
  await button('Accounts Receivable').click();
  await page.getByLabel('From').fill('2020-01-01');
  await page.getByLabel('Type').selectOption('Sale');
  await button(/^Sale #/)
    .first()
    .click();
  await expect(page.getByRole('dialog').locator('iframe')).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('dialog')).toBeHidden();

  const year = new Date().getFullYear() - 1;
  await tab('Actions').click();
  // The second click of the pair must not get past the question: the split still has to be in view
  // afterwards, with nothing confirmed yet.
  await button(`Close Fiscal Year ${year}`).dblclick();
  await expect(page.getByText('Shareholder split')).toBeVisible();
  await expectAccessible(page);
  store.faults.once('POST /accounting/reports/period-close', { loseReply: true });
  await button(`Confirm & Close ${year}`).click();
  // The reply to the closing request was lost, so the page has to find out that the year is closed
  // instead of stopping at a failure.
  await expect(page.locator('app-period-close')).toContainText(`${year} is already closed`);
  expect(store.books().faults).toEqual([]);
});
