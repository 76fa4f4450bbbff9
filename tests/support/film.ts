import { writeFileSync } from 'node:fs';

import { chromium } from '@playwright/test';

import { findBrowser } from '../../scripts/browser.ts';

/** Films a printed label, held still, for Chromium's camera stand-in; the file ends in ".mjpeg". */
export async function filmLabel(file: string, page: string): Promise<void> {
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const tab = await browser.newPage({
    viewport: { width: 200, height: 150 },
    deviceScaleFactor: 3.2,
  });
  await tab.setContent(page);
  await tab.addStyleTag({ content: 'body { padding: 5mm 6mm; }' });
  const frame = await tab.screenshot({ type: 'jpeg' });
  await browser.close();
  writeFileSync(file, Buffer.concat([frame, frame]));
}
