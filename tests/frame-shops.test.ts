/*
 * Tests of the frame as two kinds of shop see it. Each installs its kind of shop first and signs
 * in afterwards, since the start page, the sidebar and the notice are judged from the first screen
 * on. Reloads then tell what lasts from what is shown once.
 */
import type { Page } from '@playwright/test';

import { installAs } from './support/install.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';

const sidebar = (page: Page) => page.getByRole('navigation');

test('a café begins at its tables, and finds everything else under "More"', async ({ page }) => {
  await installAs(page, 'cafe');
  await signIn(page, 'admin', { language: 'en' });
  await expect(page).toHaveURL(/#\/table-orders$/);
  // The tables take the sidebar's room, also after a reload, and give it back.
  await expect(sidebar(page)).toHaveCSS('width', '64px');
  await page.reload();
  await expect(sidebar(page)).toHaveCSS('width', '64px');
  await sidebar(page).getByTitle('Products').click();
  await expect(sidebar(page)).toHaveCSS('width', '240px');
  // A list of texts is compared in number and order, so a fourth link standing outside "More"
  // would fail here.
  await expect(sidebar(page).getByRole('link')).toHaveText(['Tables', 'Sales', 'Products']);
  await sidebar(page).getByRole('button', { name: 'More' }).click();
  await sidebar(page).getByRole('link', { name: 'Clients' }).click();
  await expect(page).toHaveURL(/#\/clients$/);
});

test('the first PIN is told to the administrator once, above the foot of the page', async ({
  page,
}) => {
  const footer = { developer: 'Maker', url: 'https://maker.example/' };
  await installAs(page, 'grocery', { supervisorPin: '1357', footer });
  await signIn(page, 'admin', { language: 'en', address: '/clients' });
  const foot = page.getByRole('contentinfo');
  await expect(foot).toHaveText(/accuracy and safety.*Developed by Maker/);
  await expect(foot).toHaveCSS('height', '34px');
  // Found by the PIN itself, so its absence after the reload means that these digits are no longer
  // told.
  const notice = page.getByRole('status').filter({ hasText: '1357' });
  await notice.getByRole('button', { name: 'Change PIN' }).click();
  await expect(page.getByRole('dialog', { name: 'Supervisor PIN' })).toContainText('PIN Active');
  await page.reload();
  // A page that is still loading shows no notice either. The banner proves that the frame is there
  // before the absence is checked.
  await expect(page.getByRole('banner')).toBeVisible();
  await expect(notice).toBeHidden();
});
