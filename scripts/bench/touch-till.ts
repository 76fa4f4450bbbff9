/*
 * Measures the touch till in a browser of its own, against a large shop that also has pictures.
 * After signing in it brings up the product cards, then taps 15 of them at full speed and 15 at a
 * sixth of it, on the same page and into the same cart. The page itself takes the times and hands
 * them back sorted; the median and the 95 % figure are printed.
 */
import { chromium } from '@playwright/test';

import { signIn } from '../../tests/support/people.ts';
import { openLargeShop } from './large-shop.ts';

const PRODUCTS = 2000;
const TAPS = 15;

/** From a tap on a card of the touch till until its line has been painted, among cards with pictures. */
export async function measureTouchTill(appPort: number, executablePath: string): Promise<void> {
  const shop = await openLargeShop(PRODUCTS, { withPictures: true });
  const browser = await chromium.launch({
    executablePath,
    args: [`--host-resolver-rules=MAP localhost:8082 127.0.0.1:${shop.port}`],
  });
  const viewport = { width: 1366, height: 768 };
  const context = await browser.newContext({ baseURL: `http://localhost:${appPort}`, viewport });
  const page = await context.newPage();
  await signIn(page, 'admin', { address: '/table-orders' });
  const tab = page.getByRole('tab').nth(1);
  const cards = page.locator('app-tap-card');
  // Either the tabs or the cards may come first, so it waits for whichever is there. The second
  // tab is opened only if it shows.
  await tab.or(cards.first()).first().waitFor();
  if (await tab.isVisible()) await tab.click();
  await cards.first().waitFor();

  console.log(`\nTouch till with ${PRODUCTS} products and their pictures. Milliseconds`);
  const devtools = await context.newCDPSession(page);
  for (const rate of [1, 6]) {
    await devtools.send('Emulation.setCPUThrottlingRate', { rate });
    // A timeout set inside an animation frame runs after that frame has been drawn, so the clock
    // stops behind the paint. Frames are counted until the number of lines changes. The pause of
    // 300 ms lets the page settle before the next tap.
    const times = await page.evaluate<number[]>(`(async () => {
      const lines = () => document.querySelectorAll('[appQuickSaleLine]').length;
      const painted = () => new Promise((resolve) =>
        requestAnimationFrame(() => setTimeout(() => resolve(performance.now()))));
      // One that is not in the cart yet.
      const next = () => document.querySelector('app-tap-card:not(.is-max):not(:has(.in)) .pick:enabled');
      const times = [];
      for (let tap = 0; tap < ${TAPS}; tap++) {
        const before = lines();
        const card = next();
        const start = performance.now();
        card.click();
        let end = await painted();
        while (lines() === before) end = await painted();
        times.push(end - start);
        await new Promise((resolve) => setTimeout(resolve, 300));
      }
      return times.sort((a, b) => a - b);
    })()`);
    // Of 15 sorted times these are index 7, the median, and index 14, the slowest.
    const at = (part: number) => times[Math.floor(times.length * part)]!.toFixed(0);
    const processor = rate === 1 ? 'plain processor' : `processor ${rate} times slower`;
    console.log(`  tap to painted line, ${processor}: ${at(0.5)} / ${at(0.95)}`);
  }
  await browser.close();
  await shop.stop();
}
