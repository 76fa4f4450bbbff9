/*
 * Answers the page's request for its configuration with a trade's own, overlaid with the caller's
 * changes; it must run before the page asks.
 */
import { fileURLToPath } from 'node:url';

import type { Page } from '@playwright/test';

import { configOf, type Trade } from '../../scripts/trades.ts';

const shipped = fileURLToPath(new URL('../../public/assets/client.config.json', import.meta.url));

/** The application as another installation is configured. */
export async function installAs(page: Page, trade: Trade, change: object = {}): Promise<void> {
  const json = { ...(await configOf(trade, shipped)), ...change };
  await page.route('**/client.config.json', (route) => route.fulfill({ json }));
}
