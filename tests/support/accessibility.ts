import { AxeBuilder } from '@axe-core/playwright';
import { expect, type Page } from '@playwright/test';

/** Fails with the names of the broken rules and the elements that break them. */
export async function expectAccessible(page: Page, part = 'html'): Promise<void> {
  // Half faded in, every text is too pale.
  await page.emulateMedia({ reducedMotion: 'reduce' });
  const { violations } = await new AxeBuilder({ page }).include(part).analyze();
  expect(
    violations.map(({ id, nodes }) => ({ id, elements: nodes.map(({ html }) => html) })),
  ).toEqual([]);
}
