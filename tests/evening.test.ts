/*
 * Compares the cash book with the drawer at the end of a day, and then the sales report with the
 * accounting. Money is moved by requests to the store behind the open page, which is then loaded
 * again to show it. The cash part compares differences and not totals, because the store already
 * holds sales when the test begins. The report part asks the books for the same range of days that
 * the page has asked for.
 */
import type { Page } from '@playwright/test';

import type { CashDrawerRow } from '../src/app/core/records/cash';
import type { Sale } from '../src/app/core/records/sales';
import type { PagedResult } from '../src/app/core/records/server';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { text } from './support/texts.ts';
import { callStore } from './support/till.ts';

const say = (key: Parameters<typeof text>[1]) => text('ar', key);

/** What the cash book says that the day left in the drawer, in dollars. */
async function netDollars(page: Page): Promise<number> {
  // Finds the dollar cell by its sign; reading the text fails if more than one cell matches.
  const net = page.locator('app-day-drawer td.net').filter({ hasText: '$' });
  const shown = await net.innerText();
  return Number(shown.replace(/[^\d.-]/g, ''));
}

test('the evening: the cash book matches the drawer, and the report the books', async ({
  page,
  store,
}) => {
  const call = <T>(request: string, body?: unknown) => callStore<T>(store, 'admin', request, body);
  await signIn(page, 'admin', { language: 'ar', address: '/cash-book' });
  await page.locator('app-day-sales tbody tr').first().waitFor();
  // Both starting figures are taken before anything is booked, so that page and drawer are
  // measured from the same moment.
  const [before, cash] = [await netDollars(page), store.books().cash.USD];

  // What the day brings besides sales: money for the till, and a sale of another day taken back.
  const dollars = { currencyMode: 'USD', currencyRate: 140 };
  await call('POST /accounting/shareholders/1/contributions', { amount: 50, ...dollars });
  const { content } = await call<PagedResult<Sale>>('GET /sales?size=100');
  // The day of the first sale listed counts as today, so the list has to begin with the newest.
  // The first ten characters are the date, written year first, so earlier days also sort earlier
  // as text.
  const today = content[0]!.saleDate.slice(0, 10);
  // Needs an active dollar sale of an earlier day without a client; if there is none, the next
  // request fails for want of an id.
  const earlier = content.find(
    (sale) =>
      sale.saleDate.slice(0, 10) < today &&
      [sale.type, sale.status, sale.currencyMode].join() === 'SALE,ACTIVE,USD' &&
      sale.clientId === null,
  )!;
  await call(`POST /sales/${earlier.id}/cancel`, {});
  await page.reload();
  await expect(page.locator('app-day-sales')).toContainText(`#${earlier.id}`);
  const moved = store.books().cash.USD - cash;
  // With a sale of 20 dollars taken back, 50 - 20 = 30 would be left in the drawer.
  expect(moved).toBeCloseTo(50 - earlier.totalAmount, 2);
  expect((await netDollars(page)) - before).toBeCloseTo(moved, 2);
  const drawer = await call<CashDrawerRow[]>('GET /dashboard/cash-drawer');
  expect(await page.locator('app-day-drawer td.net').count()).toBe(drawer.length);
  await expectAccessible(page);

  await page.goto('#/reports');
  await page.locator('.kpi-revenue').waitFor();
  // The wait begins before the click, or a quick response could be missed.
  const report = page.waitForResponse('**/reports/summary**');
  await page.getByRole('button', { name: say('last7Days') }).click();
  // The first day is taken from the page's own request, so the books are not asked about a
  // different week.
  const from = new URL((await report).url()).searchParams.get('startDate');
  const books = await call<{ netRevenue: number }>(
    `GET /accounting/reports/profit-and-loss?from=${from}&to=${today}`,
  );
  const revenue = books.netRevenue.toLocaleString('en-US', { style: 'currency', currency: 'USD' });
  await expect(page.locator('.kpi-revenue')).toContainText(revenue);
  await expectAccessible(page);

  const category = page.locator('button.share').first();
  // Noted before the click, since the dialog has to repeat this very figure.
  const amount = await category.locator('app-amount').innerText();
  await category.click();
  const dialog = page.getByRole('dialog');
  await expect(dialog.locator('tbody tr').first()).toBeVisible();
  await expect(dialog.locator('.stat').first()).toContainText(amount);
  await page.keyboard.press('Escape');

  await page.getByRole('button', { name: say('exportPdf') }).click();
  await page.getByRole('button', { name: say('generateAndExport') }).click();
  await expect(dialog.locator('iframe')).toBeVisible();
});
