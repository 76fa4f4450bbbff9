import { createServer } from 'node:net';

import { test as base, chromium, type Browser } from '@playwright/test';

import { findBrowser, findWholeBrowser } from '../../scripts/browser.ts';
import { startStore, type RunningStore } from '../../store-server/store.ts';

interface WorkerFixtures {
  /** Where this worker's store server listens. */
  storePort: number;
  /** More switches for Chromium, such as a stand-in for the camera. */
  browserArgs: string[];
  browser: Browser;
}

interface ShopFixtures {
  /** A store server of this test's own, with the sample shop. */
  store: RunningStore;
  storeStart: 'sample' | 'empty';
}

/**
 * Below the ports that the system hands out: between two tests nobody listens there, and some connection
 * of the browser would take it.
 */
function freePort(): Promise<number> {
  const port = 10_000 + Math.floor(Math.random() * 20_000);
  return new Promise((resolve) => {
    const probe = createServer()
      .once('error', () => resolve(freePort()))
      .listen(port, () => probe.close(() => resolve(port)));
  });
}

/**
 * Every test has a store server of its own. The application asks port 8082, as it would in a shop;
 * the browser is told that this port lies elsewhere, so that tests can run side by side.
 */
export const test = base.extend<ShopFixtures, WorkerFixtures>({
  storePort: [
    async ({}, use) => {
      await use(await freePort());
    },
    { scope: 'worker' },
  ],
  browserArgs: [[], { scope: 'worker', option: true }],
  browser: [
    async ({ storePort, browserArgs }, use) => {
      const browser = await chromium.launch({
        // What such arguments switch on, a camera for one, the quick browser lacks.
        executablePath: browserArgs.length ? findWholeBrowser() : findBrowser(),
        args: [
          `--host-resolver-rules=MAP localhost:8082 127.0.0.1:${storePort}`,
          // Without a graphics card, drawing through the GPU process costs far more than without.
          '--disable-gpu',
          ...browserArgs,
        ],
      });
      await use(browser);
      await browser.close();
    },
    { scope: 'worker' },
  ],
  context: async ({ context }, use) => {
    // Without a graphics card, the blur behind a dialog takes as long as all else that is drawn.
    await context.addInitScript(() => {
      const style = document.createElement('style');
      style.textContent = '.scrim { backdrop-filter: none !important }';
      addEventListener('DOMContentLoaded', () => document.head.append(style));
    });
    const rate = Number(process.env['SLOW'] ?? 1);
    if (rate > 1) {
      context.on('page', async (page) => {
        const devtools = await context.newCDPSession(page);
        await devtools.send('Emulation.setCPUThrottlingRate', { rate });
      });
    }
    await use(context);
  },
  baseURL: async ({}, use) => use(process.env['APP_URL']),
  storeStart: ['sample', { option: true }],
  store: [
    async ({ storePort, storeStart }, use) => {
      const store = await startStore({ port: storePort, dataFile: null, start: storeStart });
      await use(store);
      await store.stop();
    },
    { auto: true },
  ],
});

export { expect } from '@playwright/test';
