/*
 * Picks a colour in the appearance panel, saves it and resets it, reading the result from the
 * page's root element each time. The reload in the middle tells a look kept for the shop from one
 * kept in the browser.
 */
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';

test('a look is tried on the page, kept for the shop and dropped again', async ({ page }) => {
  await signIn(page, 'admin', { language: 'en' });
  // Reads the inline style of the root element, so a colour that comes from a stylesheet does not
  // show up here.
  const colour = () =>
    page.evaluate(() => document.documentElement.style.getPropertyValue('--color-primary'));
  const before = await colour();

  await page.getByTitle('admin').click();
  await page.getByRole('button', { name: 'Appearance' }).click();
  const panel = page.getByRole('region', { name: 'Appearance' });
  await expectAccessible(page, 'app-appearance-panel');
  await panel.getByRole('button', { name: '#b91c1c' }).click();
  // Nothing is saved yet: the choice alone has to colour the page.
  expect(await colour()).toBe('#b91c1c');
  await panel.getByRole('button', { name: 'Save' }).click();
  await expect(panel).toContainText('Appearance saved.');
  await page.keyboard.press('Escape');
  await expect(panel).toBeHidden();

  // Another device of the shop, which has never seen the look.
  await page.evaluate(() => localStorage.removeItem('tavro_theme'));
  await page.reload();
  // With the local copy gone the colour has to come from elsewhere and may arrive after the page
  // has loaded, hence the polling.
  await expect.poll(colour).toBe('#b91c1c');

  await page.getByTitle('admin').click();
  await page.getByRole('button', { name: 'Appearance' }).click();
  await panel.getByRole('button', { name: 'Reset to defaults' }).click();
  await expect(panel).toContainText('Reset to defaults.');
  expect(await colour()).toBe(before);
});
