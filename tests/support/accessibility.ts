import { expect, type Page } from '@playwright/test';
import axe from 'axe-core';

type WithRules = typeof window & { axe?: typeof axe };

/** Fails with the names of the broken rules and the elements that break them. */
export async function expectAccessible(page: Page, part = 'html'): Promise<void> {
  // Half faded in, every text is too pale.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  // Panels load when they are opened.
  await page.locator(part).first().waitFor();
  // The rules stay in the page: sent anew for each look, they took a fifth of all tests' time.
  const isKnown = await page.evaluate(() => !!(window as WithRules).axe);
  if (!isKnown) await page.evaluate(axe.source);
  const violations = await page.evaluate(async (selector) => {
    // What has come this moment gets its texts with the next drawing.
    await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
    const results = await (window as WithRules).axe!.run(selector, { resultTypes: ['violations'] });
    return results.violations.map(({ id, nodes }) => ({
      id,
      elements: nodes.map(({ html }) => html),
    }));
  }, part);
  expect(violations).toEqual([]);
}
