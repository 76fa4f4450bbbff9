/*
 * Compares the dashboard with what the store reports. The first test runs once for each pair of
 * language and currency: it sells one item, then holds the newest sale, the day's figures, the
 * safes and the cash drawer on the page against the dashboard replies and the books. Page text
 * turns into numbers through `amountOf`, and the cards are polled because they may catch up later
 * than the replies. The second test follows a stock alert to its product.
 */
import type { Locator, Page } from '@playwright/test';

import type { CashDrawerRow } from '../src/app/core/records/cash';
import type { BusinessMetrics, DashboardStats } from '../src/app/core/records/dashboard';
import type { RunningStore } from '../store-server/store.ts';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { callStore, openTill } from './support/till.ts';

/** An amount as text, back to its number: "−SYP 1,260" is -1260. */
function amountOf(text: string): number {
  // Everything but ASCII digits and the point is dropped, grouping commas included. Text without a
  // digit gives 0, so an amount that has not been drawn yet reads as 0 and not as an error.
  const size = Number(text.replace(/[^\d.]/g, ''));
  // Both the true minus sign and the plain hyphen count, wherever they stand in the text.
  return /[−-]/.test(text) ? -size : size;
}

const amountIn = async (place: Locator) => amountOf(await place.innerText());

/** The big figure of a card. */
const figure = (page: Page, label: string) =>
  page.locator('.stat').filter({ hasText: label }).locator('.value');

const ask = <Reply>(store: RunningStore, path: string) =>
  callStore<Reply>(store, 'admin', `GET /dashboard/${path}`);

/**
 * The cards are found by these words, so they have to match the wording on the page.
 */
const words = {
  ar: { revenue: 'إيرادات اليوم', cash: 'النقد المقبوض اليوم', sales: 'عمليات اليوم' },
  en: { revenue: 'Today Revenue', cash: "Today's Cash Collected", sales: "Today's Transactions" },
};

for (const [language, currency] of [
  ['ar', 'SYP'],
  ['en', 'USD'],
] as const) {
  const text = words[language];

  test(`a sale moves the figures of the day to the cent (${language}, ${currency})`, async ({
    page,
    store,
  }) => {
    const till = await openTill(page, store, { language, currency });
    await till.scan('6210010000011');
    await till.sell();
    const [sale] = await till.bookedSales();
    const newest = page.locator('app-today-transactions-card tbody tr').first();
    await expect(newest).toContainText(`#${sale!.id}`);
    expect(await amountIn(newest.locator('.name'))).toBe(sale!.totalAmount);

    // The store converts with the rate that the page itself uses; another rate would give other
    // figures for the same sales.
    const rate = await page.evaluate(() => localStorage.getItem('currency_rate'));
    const query = `?displayCurrency=${currency}&todaysRate=${rate}`;
    const day = await ask<BusinessMetrics>(store, `business-metrics${query}`);
    // The sample shop has no coins below a pound.
    const coins = currency === 'SYP' ? 1 : 100;
    for (const [label, amount] of [
      [text.revenue, day.todayRevenue],
      [text.cash, day.todayCashCollected],
      [text.sales, day.todayTransactions],
    ] as const) {
      // Rounds to the smallest unit shown: 12.346 becomes 12.35 with 100 coins, and 12 with 1.
      const expected = Math.round(amount * coins) / coins;
      await expect.poll(() => amountIn(figure(page, label)), label).toBe(expected);
    }

    const { cash } = store.books();
    const { safeBalanceByCurrency } = await ask<DashboardStats>(store, 'stats');
    const safes = page.locator('.safe app-amount');
    // Safes carry no label here and are matched by position, so the page must list them in the
    // order of the reply.
    for (const [index, safe] of safeBalanceByCurrency.entries()) {
      await expect.poll(() => amountIn(safes.nth(index))).toBeCloseTo(cash[safe.currency]);
    }
    for (const row of await ask<CashDrawerRow[]>(store, 'cash-drawer')) {
      const shown = page.locator('app-cash-drawer-card tr').filter({ hasText: row.currencyMode });
      await expect.poll(() => amountIn(shown.locator('.name'))).toBeCloseTo(row.net);
    }
  });
}

test('an alert leads to its product', async ({ page }) => {
  await signIn(page, 'admin', { address: '/dashboard?alerts=stock' });
  const alerts = page.locator('app-stock-alerts');
  await expect(alerts.getByRole('listitem').first()).toBeInViewport();
  await expectAccessible(page);
  const product = alerts.getByRole('link').first();
  const name = await product.innerText();
  await product.click();
  await expect(page).toHaveURL(/#\/products\?search=/);
  // The query stands behind the # of the address, where `URL.search` would not see it, hence the
  // split. `URLSearchParams` also undoes the encoding of spaces and Arabic letters.
  expect(new URLSearchParams(page.url().split('?')[1]).get('search')).toBe(name);
});
