import { defineConfig } from '@playwright/test';

import './scripts/time-zone.ts';

/** Tests of shared pieces, on the page that shows them all. */
const galleryTests = ['gallery.test.ts', 'camera.test.ts'];

/** SLOW=6: every page as on a till with a sixth of this processor. */
const slow = Number(process.env['SLOW'] ?? 1);

export default defineConfig({
  testDir: 'tests',
  testMatch: '**/*.test.ts',
  globalSetup: './tests/support/serve-build.ts',
  fullyParallel: true,
  forbidOnly: !!process.env['CI'],
  // More than cores: a page waits for its server, and a test for its page.
  workers: process.env['WORKERS'] ? Number(process.env['WORKERS']) : '125%',
  timeout: 60_000 * slow,
  expect: { timeout: 15_000 * slow },
  reporter: [['list'], ['json', { outputFile: 'test-results/browser.json' }]],
  use: {
    viewport: { width: 1366, height: 768 },
    screenshot: 'only-on-failure',
  },
  projects: [
    // Built once, before several workers need it, and while the others have something to do.
    { name: 'gallery build', testMatch: 'support/build-gallery.ts' },
    { name: 'shop', testIgnore: galleryTests },
    { name: 'gallery', testMatch: galleryTests, dependencies: ['gallery build'] },
  ],
});
