/*
 * Tests of the page inside its two shells, desktop and Android. Init scripts play the shell: they
 * put `tavro` or `tavroAndroid` on the window before the page's own code looks for it, so they
 * have to be registered before the first visit. From there the tests follow how the PIN opens
 * manager mode, which links each mode shows, and how a phone finds, checks and changes its server.
 */
import type { Page } from '@playwright/test';

import type { ShellBridge } from '../src/app/core/run/shell-bridge.ts';
import { hashPin } from '../src/app/core/pin/pin-hash.ts';
import type { TextKey } from '../src/app/core/i18n/dictionary.ts';
import { fillSignIn, people, signIn, startIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { text } from './support/texts.ts';
import { callStore, Till } from './support/till.ts';

const tea = '6210010000011';

const settings = (page: Page) => page.getByRole('link', { name: 'Settings' });
const links = (page: Page) => page.getByRole('navigation').getByRole('link');

/**
 * Call this before the page is opened. The hash is worked out in the test and handed over as an
 * argument, because a function sent to the browser cannot see `hashPin`. It is written again at
 * each load, so a reload keeps the PIN.
 */
async function setPin(page: Page, pin: string): Promise<void> {
  await page.addInitScript(
    (hash) => localStorage.setItem('supervisor_pin_hash', hash),
    hashPin(pin),
  );
}

test('a desktop till sells and nothing else, until the shell lets a manager in', async ({
  page,
}) => {
  await setPin(page, '0420');
  const answers: unknown[] = [];
  // Gathers the arguments of each call as one array: the paint signal arrives as ['painted'], the
  // result of a PIN as ['7', true].
  await page.exposeFunction('report', (...answer: unknown[]) => answers.push(answer));
  await page.addInitScript(() => {
    // This `page` is the browser's window and hides the test's `page` inside the script.
    const page = window as unknown as Record<string, (...values: unknown[]) => void>;
    const bridge: ShellBridge = {
      mode: 'pos',
      platform: 'desktop',
      // The listener is kept on the window so that the test can call it later, as the shell would.
      // The '7' marks the request and has to come back with its result.
      onRequestPin: (listener) => (page['askForPin'] = () => listener('7')),
      reportPinResult: (...answer) => page['report']!(...answer),
      onUnlockManagerModeRequest: (listener) => (page['unlock'] = listener),
      signalPainted: () => page['report']!('painted'),
    };
    window.tavro = bridge;
  });
  await signIn(page, 'admin', { language: 'en' });
  // Equality with the whole list means that the signal came once and that nothing was reported
  // before it.
  expect(answers).toEqual([['painted']]);
  await expect(links(page)).toHaveText(['Dashboard', 'Shifts', 'Sales']);
  await expect(settings(page)).toBeHidden();
  await expect(page.getByText('Ctrl+Alt+Shift+Q')).toBeVisible();

  await page.evaluate('askForPin()');
  await page.keyboard.type('0420');
  await expect.poll(() => answers).toContainEqual(['7', true]);
  // No PIN is typed after this: the request of the shell is enough to let the manager in.
  await page.evaluate('unlock()');
  await expect(links(page).filter({ hasText: 'Products' })).toBeVisible();
  await expect(settings(page)).toBeVisible();
  await page.getByRole('button', { name: 'Back to Till Mode' }).click();
  await expect(links(page)).toHaveCount(3);
});

test.describe('an Android till', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true });

  const server = { host: 'localhost', port: 8082, scheme: 'http', terminalName: 'Phone' };

  // Saves the server at the first load only. The mark in the session storage outlives a reload in
  // the same tab, so a server changed during the test is not overwritten by the old one. With null
  // nothing is saved and the phone starts without a server.
  async function startPhone(page: Page, saved: object | null): Promise<void> {
    await page.addInitScript((config) => {
      window.tavroAndroid = {};
      if (config && !sessionStorage.getItem('started')) {
        localStorage.setItem('tavro_terminal_config', JSON.stringify(config));
      }
      sessionStorage.setItem('started', 'yes');
    }, saved);
  }

  test('a manager holds the brand, unlocks with the PIN, and changes the server', async ({
    page,
  }) => {
    await setPin(page, '0420');
    await startPhone(page, server);
    await signIn(page, 'admin', { language: 'en' });
    const brand = page.getByRole('banner').getByRole('link').first();
    const sheet = page.getByRole('dialog', { name: 'Manager actions' });
    // The 800 milliseconds lie between pressing and letting go, which makes it a hold. A plain
    // click on the same brand follows its link.
    const hold = () => brand.click({ delay: 800 });

    await page.getByRole('button', { name: 'Menu' }).click();
    await links(page).filter({ hasText: 'Sales' }).click();
    await expect(page).toHaveURL(/#\/transactions$/);
    await hold();
    // Letting go after a hold must not count as a click, which would lead to the dashboard. That
    // is why the test first moves to another page.
    await expect(page).toHaveURL(/#\/transactions$/);
    await sheet.getByRole('button', { name: 'Unlock manager mode' }).click();
    // Leaves the PIN unanswered. The four links that follow show that till mode still holds.
    await page.keyboard.press('Escape');
    await page.getByRole('button', { name: 'Menu' }).click();
    await expect(links(page)).toHaveText(['Dashboard', 'Shifts', 'Tables', 'Sales']);
    // The actions stand at the foot of the drawer too.
    await page.getByRole('button', { name: 'Unlock manager mode' }).click();
    await page.keyboard.type('0420');
    await page.getByRole('button', { name: 'Menu' }).click();
    await expect(links(page).filter({ hasText: 'Products' })).toBeVisible();
    await page.getByRole('button', { name: 'Close' }).first().click();

    await brand.click();
    await expect(page).toHaveURL(/#\/dashboard$/);
    await hold();
    await sheet.getByRole('button', { name: 'Change server' }).click();
    await page.keyboard.type('0420');
    // What was saved is still there, and holds until another server takes its place.
    await expect(page.getByRole('textbox', { name: 'Computer address' })).toHaveValue('localhost');
    await page.getByRole('button', { name: 'Test connection' }).click();
    await page.getByRole('button', { name: 'Save and continue' }).click();
    await expect(page.getByRole('banner')).toBeVisible();
    await expect(page.getByText('Connect this phone to your shop')).toBeHidden();
  });

  test('without a server finds the shop computer and sells', async ({ page, store }) => {
    const shop = 'http://192.168.1.7:8080';
    // Answers for the whole range that the phone may search. One address is passed on to the
    // test's own store and the rest fail at once, so the search needs no real network.
    await page.route('http://192.168.1.*:*/**', (route) => {
      const url = route.request().url();
      return url.startsWith(`${shop}/`)
        ? route.continue({ url: url.replace(shop, `http://127.0.0.1:${store.port}`) })
        : route.abort();
    });
    await page.addInitScript(() => {
      // The phone's own address lies in the range that the route above covers.
      const addresses = [{ ip: '192.168.1.20', iface: 'wlan0' }];
      window.tavroAndroid = { LocalNetwork: { getLocalAddresses: async () => ({ addresses }) } };
    });
    await startIn(page, 'ar');
    await page.goto('/');
    await expect(page.getByRole('banner')).toBeHidden();
    const press = (key: TextKey) =>
      page.getByRole('button', { name: text('ar', key), exact: true }).tap();
    // A busy computer may miss the moment that each address gets, and is then looked for again.
    await expect(async () => {
      await press('mobileSetupFind');
      await expect(page.getByText(text('ar', 'mobileSetupFound'))).toBeVisible();
    }).toPass();
    await page
      .getByRole('textbox', { name: text('ar', 'mobileSetupTerminalName') })
      .fill('هاتف رنا');
    await press('mobileSetupTest');
    await press('mobileSetupSave');

    await fillSignIn(page, people.cashier);
    const till = new Till(page, store, 'ar');
    // Opened at the store and not on the page, which is why the reload has to follow: the page
    // then starts with the shift and can sell.
    await callStore(store, 'cashier', 'POST /shifts/open', {
      startingCash: 0,
      currencyMode: 'USD',
      currencyRate: 1,
    });
    await page.reload();
    await page.getByRole('banner').waitFor();
    await till.scan(tea);
    await till.sell();
    const [sale] = await till.bookedSales();
    expect(sale).toMatchObject({ terminalName: 'هاتف رنا', terminalKind: 'mobile' });
  });

  test.describe('whose shop computer', () => {
    // Each row holds the end of the test's name, the saved server, its reply and a part of the
    // expected message. The first row has no reply because its address already fails; the others
    // are told apart by what the handshake contains.
    for (const [what, saved, reply, message] of [
      ['has no proper address', { ...server, host: 'shop/computer' }, null, 'not look like'],
      ['is something else', server, { body: '<html>' }, 'it was not Tavro'],
      ['is too old', server, { json: { reachable: true } }, 'older Tavro'],
      [
        'is too new',
        server,
        { json: { reachable: true, mobileEnabled: true, minAppVersion: '99.0' } },
        'Install the newest version',
      ],
    ] as const) {
      test(`${what} says so at the start`, async ({ page }) => {
        await startPhone(page, saved);
        // Lets a page from another origin read the reply. Without it the browser would withhold
        // the body, and the three replies would look alike.
        const headers = { 'Access-Control-Allow-Origin': '*' };
        if (reply)
          await page.route('**/pos/handshake', (route) => route.fulfill({ headers, ...reply }));
        await startIn(page, 'en');
        await page.goto('/');
        await expect(page.getByRole('alert')).toContainText(message);
      });
    }
  });
});
