import { createHash } from 'node:crypto';
import { cp, mkdtemp, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { chromium, type Page } from '@playwright/test';

import { findWholeBrowser } from '../scripts/browser.ts';
import { buildApp } from '../scripts/build.ts';
import { serveApp, type ServedApp } from '../scripts/serve-app.ts';
import { expect, test } from './support/shop.ts';

// One worker for the file: it builds and serves once.
test.describe.configure({ mode: 'default' });

/** A copy: one of the tests puts a newer version in its place. */
let folder: string;
let app: ServedApp;

test.beforeAll(async () => {
  test.setTimeout(300_000);
  folder = await mkdtemp(join(tmpdir(), 'hosted-'));
  await cp(buildApp('hosted'), folder, { recursive: true });
  app = await serveApp(folder, 0, null);
});

test.afterAll(async () => {
  await app.stop();
  await rm(folder, { recursive: true });
});

const list = () => join(folder, 'ngsw.json');

async function publishNewVersion({ isWhole = true } = {}): Promise<void> {
  const page = join(folder, 'index.html');
  const html = (await readFile(page, 'utf8')).replace('<body', '<body data-version="new"');
  const files = JSON.parse(await readFile(list(), 'utf8')) as { hashTable: Record<string, string> };
  files.hashTable['./index.html'] = createHash('sha1').update(html).digest('hex');
  if (isWhole) await writeFile(page, html);
  await writeFile(list(), JSON.stringify(files));
}

/** What somebody sees who opens the store while there is no connection at all. */
async function startOffline(page: Page): Promise<void> {
  await page.context().setOffline(true);
  await page.reload();
  await expect(page.locator('app-root')).toContainText(/\S/);
}

/** A version that is replaced before the worker has all of it never gets there. */
async function keptOnDevice(page: Page): Promise<void> {
  // The application does so once the page is at rest, for which half a minute may pass.
  await page.evaluate(() => navigator.serviceWorker.register('service-worker.js'));
  await page.evaluate(() => navigator.serviceWorker.ready);
  const isKept = () =>
    page.evaluate(async () => {
      const { assetGroups } = (await (await fetch('ngsw.json?ngsw-bypass')).json()) as {
        assetGroups: { installMode: string; urls: string[] }[];
      };
      const files = assetGroups
        .filter(({ installMode }) => installMode === 'prefetch')
        .flatMap(({ urls }) => urls);
      const kept = await Promise.all(files.map((file) => caches.match(file)));
      return kept.every((each) => each);
    });
  await expect.poll(isKept, { timeout: 60_000 }).toBe(true);
}

/** The worker looks by itself, too, whenever a page was opened and then left in peace for a while. */
async function lookForVersion(page: Page): Promise<void> {
  await page.evaluate(async () => {
    const { active } = await navigator.serviceWorker.ready;
    const answer = new Promise((resolve) =>
      navigator.serviceWorker.addEventListener('message', ({ data }) => {
        if (data.nonce === 7) resolve(data);
      }),
    );
    active!.postMessage({ action: 'CHECK_FOR_UPDATES', nonce: 7 });
    await answer;
  });
}

/** Opens the hosted build as a browser does that finds it at this host name. */
async function openAt(hostname: string, use: (page: Page) => Promise<void>): Promise<void> {
  const origin = `http://${hostname}:${app.port}`;
  const browser = await chromium.launch({
    executablePath: findWholeBrowser(),
    args: [
      `--host-resolver-rules=MAP ${hostname} 127.0.0.1`,
      // Stands in for the certificate that a store's address has.
      `--unsafely-treat-insecure-origin-as-secure=${origin}`,
    ],
  });
  try {
    const page = await browser.newPage();
    await use(page);
  } finally {
    await browser.close();
  }
}

test('an address that is no store is refused, and no server is asked', async () => {
  await openAt('shop.test', async (page) => {
    const asked: string[] = [];
    page.on('request', (request) => {
      if (['fetch', 'xhr'].includes(request.resourceType())) asked.push(request.url());
    });
    await page.goto(`http://shop.test:${app.port}`);
    const refusal = page.getByRole('alert');
    await expect(refusal).toContainText('Tavro is not configured for this address.');
    await expect(refusal).toContainText('opened at "shop.test"');
    await page.waitForLoadState('networkidle');
    expect(asked).toEqual([]);
  });
});

test('a store opens from the device, and a lost server still reads as lost', async () => {
  await openAt('tea.example.com', async (page) => {
    const store = 'https://tea-api.example.com/api';
    const asked = page.waitForRequest(`${store}/installation-setup`);
    await page.goto(`http://tea.example.com:${app.port}`);
    await asked;
    await page.evaluate(() => navigator.serviceWorker.ready);

    await page.reload();
    expect(await page.evaluate(() => !!navigator.serviceWorker.controller)).toBe(true);
    const answer = page.evaluate(
      (url) => fetch(url).then(({ status }) => status),
      `${store}/sales`,
    );
    await expect(answer).rejects.toThrow('Failed to fetch');

    await startOffline(page);
  });
});

test('what fails while a new version is looked for leaves the one on the device', async () => {
  test.slow();
  const files = await readFile(list(), 'utf8');
  await openAt('tea.example.com', async (page) => {
    await page.goto(`http://tea.example.com:${app.port}`);
    await keptOnDevice(page);
    for (const fail of [
      () => rename(list(), `${list()}-gone`),
      () => publishNewVersion({ isWhole: false }),
    ]) {
      await fail();
      await lookForVersion(page);
      await startOffline(page);
      await page.context().setOffline(false);
      await writeFile(list(), files);
    }
  });
});

test('after one visit the store is the same without a connection', async () => {
  test.slow();
  const config = join(folder, 'assets/client.config.json');
  const shipped = JSON.parse(await readFile(config, 'utf8')) as object;
  await writeFile(config, JSON.stringify({ ...shipped, appName: 'Damascus Tea' }));
  await openAt('tea.example.com', async (page) => {
    await page.goto(`http://tea.example.com:${app.port}`);
    await expect(page).toHaveTitle('Damascus Tea');
    await keptOnDevice(page);
    await startOffline(page);
    await expect(page).toHaveTitle('Damascus Tea');

    // Its gateway answers, but has lost sight of the files.
    await page.context().setOffline(false);
    await rename(config, `${config}-gone`);
    await page.reload();
    await expect(page).toHaveTitle('Damascus Tea');
    await rename(`${config}-gone`, config);
  });
});

test('a new version waits until the cashier takes it', async () => {
  test.slow();
  await openAt('tea.example.com', async (page) => {
    await page.addInitScript(() => {
      const user = { id: 1, username: 'rana', role: 'USER', permissions: ['PAGE_CLIENTS'] };
      localStorage.setItem('language', 'en');
      localStorage.setItem('auth_token', 'token');
      localStorage.setItem('current_user', JSON.stringify(user));
    });
    await page.goto(`http://tea.example.com:${app.port}/#/clients`);
    await keptOnDevice(page);
    // From now on the page has come from the device, and hears of what comes after it.
    await page.reload();
    await expect(page.getByRole('banner')).toBeVisible();
    await publishNewVersion();
    await lookForVersion(page);
    const reload = page.getByRole('button', { name: 'Reload now' });
    await reload.waitFor({ timeout: 60_000 });
    const reloaded = page.waitForEvent('load');
    await reload.click();
    await reloaded;
    await expect(page.locator('[data-version=new]')).toBeVisible();
    await expect(page.getByRole('banner')).toBeVisible();
    await expect(reload).toBeHidden();
  });
});

test('a shop computer serves the page without a worker', async ({ page }) => {
  await page.goto(process.env['APP_URL']!);
  await expect(page.locator('app-root')).toContainText(/\S/);
  // A worker would register as soon as the page has settled.
  await page.waitForLoadState('networkidle');
  expect(await page.evaluate(() => navigator.serviceWorker.getRegistrations())).toEqual([]);
});
