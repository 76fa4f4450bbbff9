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
    const look = async () => {
      // What has come this moment gets its texts with the next drawing.
      await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
      const { axe } = window as WithRules;
      return (await axe!.run(selector, { resultTypes: ['violations'] })).violations;
    };
    const first = await look();
    // Something may have come while the rules were at work.
    const broken = first.length > 0 ? await look() : [];
    return broken.map(({ id, nodes }) => ({ id, elements: nodes.map(({ html }) => html) }));
  }, part);
  expect(violations).toEqual([]);
}
