/*
 * Drives the shop page in a browser with a shell around it and checks the update controls in the
 * top bar. One test clicks through check, download and install during a sale, expecting the sale
 * to survive the restart. The other skips those clicks and pushes statuses straight into the page,
 * then measures the bar at a range of widths.
 */
import type { Page } from '@playwright/test';

import type { UpdateStatus } from '../src/app/core/run/shell-bridge.ts';
import { expectAccessible } from './support/accessibility.ts';
import { confirmRateBefore, fillSignIn, type Language, people, startIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { openTill } from './support/till.ts';

/** Signs in on the shop's main computer, where the shell around the page brings the updates. */
async function signInAtShopComputer(page: Page, language: Language = 'en'): Promise<void> {
  await startIn(page, language);
  await confirmRateBefore(page);
  await page.goto('/?shell');
  await fillSignIn(page, people.admin, language);
  await page.getByRole('banner').waitFor();
}

/**
 * Runs inside the page, so a page with `standInShell` on its window must already be loaded;
 * otherwise the call throws.
 */
const report = (page: Page, status: UpdateStatus) =>
  page.evaluate((update) => window.standInShell!.update(update), status);

test('an update is found, fetched and installed in the middle of a sale', async ({
  page,
  store,
}) => {
  const till = await openTill(page, store, { language: 'en' });
  // The wait starts before the navigation, because a response arriving earlier would be missed.
  const loaded = page.waitForResponse('**/products/lookup');
  await page.goto('/?shell#/dashboard');
  await loaded;
  // The products are asked for before the till is there to sell them.
  await page.locator('li[id^="item-row-"]').first().waitFor();
  await till.scan('6210010000011');
  await expect(till.total).not.toHaveText('$0.00');

  const bar = page.getByRole('banner');
  await bar.getByRole('button', { name: 'Check for updates' }).click();
  await bar.getByRole('button', { name: 'Download the update' }).click();
  await expect(bar).toContainText('The update is ready to install');

  await expectAccessible(page, 'app-update-center');

  let question = '';
  // The handler must be in place before the click, since Playwright dismisses dialogs by itself
  // when nobody listens and `question` would stay empty.
  page.once('dialog', (dialog) => {
    question = dialog.message();
    void dialog.dismiss();
  });
  await bar.getByRole('button', { name: 'Install now' }).click();
  expect(question).toContain('3.1.0');

  page.once('dialog', (dialog) => void dialog.accept());
  // Armed before the click so that a quick reload cannot slip past.
  const restart = page.waitForEvent('load');
  await bar.getByRole('button', { name: 'Restart & install' }).click();
  await restart;
  // The sale in progress waits beside a new one.
  await expect(page.locator('app-cart-tabs li')).toHaveCount(2);
});

test('the top bar stays whole at every width', async ({ page }) => {
  await signInAtShopComputer(page, 'ar');
  const cutOff: string[] = [];
  for (const status of [
    { state: 'available', version: '3.1.0' },
    { state: 'downloading', percent: 100 },
  ] as const) {
    await report(page, status);
    for (const width of [360, 390, 521, 600, 701, 768, 901, 1024, 1061, 1201, 1301, 1366]) {
      await page.setViewportSize({ width, height: 768 });
      const end = await page
        .getByRole('banner')
        .evaluate((bar) =>
          Math.max(...[...bar.children].map((part) => part.getBoundingClientRect().right)),
        );
      // Overflows are collected, not thrown, so one run names every failing width: a right edge of
      // 373.4 at width 360 gives "available, 360: 13".
      if (end > width) cutOff.push(`${status.state}, ${width}: ${Math.round(end - width)}`);
    }
  }
  expect(cutOff).toEqual([]);
});
