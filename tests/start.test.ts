/*
 * Checks that the start address shows the sign-in text.
 */
import { expect, test } from './support/shop.ts';

test('the page opens', async ({ page }) => {
  await page.goto('/');
  await expect(page.getByText('تسجيل الدخول')).toBeVisible();
});
