/*
 * Guards two details of Arabic and English text that a plain text comparison misses: the order in
 * which characters are drawn after a change of direction, and the digits used for times. The first
 * is measured from positions on the screen, the second read from the text.
 */
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';

test('a count stays in place after a change of language', async ({ page }) => {
  await signIn(page, 'admin');
  const heading = page.getByRole('navigation').getByText('المبيعات', { exact: true }).first();
  // A handle keeps the returned function, and the text node it holds, alive in the page, so it can
  // be called again after the language has changed.
  const order = await heading.evaluateHandle((text) => {
    const count = document.createTextNode(' (5)');
    text.append(count);
    // Stands for whatever measures the page between the new direction and the new texts.
    new MutationObserver(() => document.body.offsetHeight).observe(document.documentElement, {
      attributeFilter: ['dir'],
    });
    /** The characters as they are seen, from left to right. */
    return () => {
      const place = document.createRange();
      const leftOf = (at: number) => {
        place.setStart(count, at);
        place.setEnd(count, at + 1);
        return place.getBoundingClientRect().left;
      };
      // Sorts the four positions by where they are drawn. Lefts of 40, 30, 20 and 10 would give 3,
      // 2, 1, 0 and read as ")5( ", although the text itself is unchanged.
      const seen = [0, 1, 2, 3].sort((a, b) => leftOf(a) - leftOf(b));
      return seen.map((at) => count.data[at]).join('');
    };
  });
  await page.getByTitle('admin').click();
  await page.getByTitle('English').click();
  await expect(page.getByRole('navigation').getByText('Sales (5)')).toBeVisible();
  expect(await page.evaluate((seen) => seen(), order)).toBe(' (5)');
});

test.describe('on a device that writes ٣ for 3', () => {
  test.use({ locale: 'ar-EG' });

  test('times have the digits of the amounts beside them', async ({ page }) => {
    await signIn(page, 'admin', { address: '/clients' });
    await page.getByRole('banner').getByRole('button', { name: 'إجراءات سريعة' }).click();
    await page.getByRole('button', { name: 'مصروف جديد' }).click();
    await page.getByRole('tab', { name: 'النقد الخارج مؤخراً' }).click();
    const today = page.locator('app-today-expenses');
    // `\d` matches ASCII digits only, so this waits for a time in them. Without it, a list still
    // empty would pass the next check.
    await expect(today).toContainText(/\d:\d\d/);
    await expect(today).not.toContainText(/[٠-٩]/);
  });
});
