/*
 * Drives the page in a browser as one signed-in person after another and checks the frame around
 * the pages: the menu a role gets, the server status in the top bar, the switches for language and
 * currency, and how these fit a phone. Signing in comes first, at an address that may differ from
 * the one the person ends on. Where time matters, the page's clock is taken over before the
 * sign-in and then moved by hand.
 */
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { callStore } from './support/till.ts';

test('a cashier stays on the pages of a cashier', async ({ page }) => {
  await signIn(page, 'cashier', { language: 'en', address: '/settings' });
  await expect(page).toHaveURL(/#\/dashboard$/);
  await expect(page.getByRole('navigation').getByRole('link')).toHaveText([
    'Dashboard',
    'Sales',
    'Clients',
    'Tables',
    'Shifts',
  ]);
  // Leaving a page out of the menu is not enough: going straight to its address must lead back to
  // the dashboard too.
  await page.goto('/#/shareholders');
  await expect(page).toHaveURL(/#\/dashboard$/);
});

test('the top bar tells when the server goes and comes back', async ({ page, store }) => {
  // The clock has to be installed before the page loads, so that the timers the page sets up are
  // the ones that fastForward moves.
  await page.clock.install();
  await signIn(page);
  const status = page.getByRole('banner').getByRole('status');
  await expect(status).toHaveText('متصل');
  await store.goAway();
  await page.clock.fastForward('00:15');
  await expect(status).toHaveText('غير متصل');
  await store.comeBack();
  await page.clock.fastForward('00:15');
  await expect(status).toHaveText('متصل');
});

test('language and currency change in place', async ({ page }) => {
  await signIn(page, 'admin', { address: '/clients' });
  // The button is pressed under its Arabic name and found after the reload as "SYP", so both the
  // language and the currency have to outlast the reload.
  await page.getByRole('button', { name: 'ل.س جديد', exact: true }).click();
  await page.getByRole('button', { name: 'تأكيد' }).click();
  const account = page.getByTitle('admin');
  await account.click();
  await page.getByRole('button', { name: 'EN' }).click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: 'Logout' })).toBeHidden();
  // Closing with Escape has to hand the focus back to the button that opened the account, or a
  // keyboard user loses the place.
  await expect(account).toBeFocused();
  await expect(page.getByRole('link', { name: 'Clients' })).toHaveAttribute('aria-current', 'page');
  await expect(page.locator('html')).toHaveAttribute('dir', 'ltr');

  await page.reload();
  await expect(page.getByRole('button', { name: 'SYP', exact: true })).toHaveAttribute(
    'aria-pressed',
    'true',
  );
  await expect(page.getByRole('link', { name: 'Clients' })).toBeVisible();
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 } });

  test('the menu opens over the page and leaves with the choice', async ({ page }) => {
    await signIn(page, 'admin', { language: 'en' });
    const menu = page.getByRole('navigation');
    await expect(menu).toBeHidden();
    await page.getByRole('button', { name: 'Menu' }).click();
    await menu.getByRole('link', { name: 'Suppliers' }).click();
    await expect(page).toHaveURL(/#\/suppliers$/);
    await expect(menu).toBeHidden();
  });

  test('the account shows the rate, and stays in view whatever the bar has to say', async ({
    page,
    store,
  }) => {
    // Set before the sign-in, because the rate becomes the name of the button looked for below,
    // "$1 = 15250".
    await callStore(store, 'admin', 'PUT /exchange-rate-settings', { rate: 15250 });
    await callStore(store, 'admin', 'POST /shifts/open', {
      startingCash: 10,
      currencyMode: 'USD',
      currencyRate: 1,
    });
    await page.clock.install();
    await signIn(page, 'admin', { address: '/clients' });
    await store.goAway();
    await page.clock.fastForward('00:15');
    await expect(page.getByRole('banner').getByRole('status')).toHaveAttribute('title', 'غير متصل');
    const account = page.getByTitle('admin');
    // A ratio of 1 asks for the whole button, so even a sliver pushed over the edge fails the test
    // at that width.
    for (const width of [360, 521, 701, 901]) {
      await page.setViewportSize({ width, height: 844 });
      await expect(account).toBeInViewport({ ratio: 1 });
    }
    await page.setViewportSize({ width: 390, height: 844 });
    await account.click();
    await page.getByRole('button', { name: '$1 = 15250' }).click();
    await expect(page.getByRole('spinbutton')).toBeFocused();
  });
});
