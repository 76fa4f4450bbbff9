import { defineConfig } from '@playwright/test';

import './scripts/time-zone.ts';

/** SLOW=6: every page as on a till with a sixth of this processor. */
const slow = Number(process.env['SLOW'] ?? 1);

export default defineConfig({
  testDir: 'tests',
  testMatch: '**/*.test.ts',
  globalSetup: './tests/support/serve-build.ts',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  // One for each core: a page waits for its server, and a test for its page, half of the time.
  workers: process.env['WORKERS'] ? Number(process.env['WORKERS']) : '100%',
  timeout: 60_000 * slow,
  expect: { timeout: 15_000 * slow },
  reporter: [['list'], ['json', { outputFile: 'test-results/browser.json' }]],
  use: {
    viewport: { width: 1366, height: 768 },
    screenshot: 'only-on-failure',
  },
});
