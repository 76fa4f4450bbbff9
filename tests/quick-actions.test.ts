/*
 * Checks the quick actions menu in the page header, in both languages, starting from the clients
 * page. It is opened once through the newcomer's hint and then through its button, and an expense
 * and a sale are started from it. Where the focus goes after each step matters as much as what
 * opens, because the next key press lands there.
 */
import { expectAccessible } from './support/accessibility.ts';
import { confirmRateBefore, fillSignIn, type Language, people, startIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';

const words = {
  ar: { menu: 'إجراءات سريعة', expense: 'مصروف جديد', sale: 'بيع جديد', close: 'إغلاق' },
  en: { menu: 'Quick actions', expense: 'New Expense', sale: 'New Sale', close: 'Close' },
} satisfies Record<Language, object>;

for (const language of ['ar', 'en'] as const) {
  test(`everyday tasks start from any page (${language})`, async ({ page }) => {
    const text = words[language];
    // Language and rate are settled before the first page is loaded.
    await startIn(page, language);
    await confirmRateBefore(page);
    await page.goto('/#/clients');
    await fillSignIn(page, people.admin, language);
    const button = page.getByRole('banner').getByRole('button', { name: text.menu });
    const menu = page.getByRole('dialog', { name: text.menu });
    const tile = (name: string) => menu.getByRole('button', { name });

    // The newcomer's hint leads into the menu.
    await page.getByRole('banner').getByRole('status').getByRole('button').first().click();
    await expect(tile(text.expense)).toBeVisible();
    // The key is not offered on the clients page; on the dashboard further down the same tile
    // shows it.
    await expect(menu.getByText('F4')).toBeHidden();
    await expectAccessible(page, '.dialog');
    await page.keyboard.press('Escape');
    await expect(menu).toBeHidden();

    await button.click();
    await tile(text.expense).click();
    await expect(menu).toBeHidden();
    const dialog = page.getByRole('dialog');
    await dialog.getByRole('button', { name: text.close }).first().click();
    await expect(dialog).toBeHidden();
    // With the expense closed the focus returns to the button that began it all, so keyboard users
    // don't lose their place.
    await expect(button).toBeFocused();

    await button.click();
    await tile(text.sale).click();
    await expect(page).toHaveURL(/#\/dashboard/);
    const search = page.locator('#barcode-bar');
    await expect(search).toBeFocused();
    // Already on the dashboard, the sale tile has no page to change. It must still close the menu
    // and put the cursor in the barcode field, not back on the button.
    await button.click();
    await expect(tile(text.expense)).toContainText('F4');
    await tile(text.sale).click();
    await expect(menu).toBeHidden();
    await expect(search).toBeFocused();
  });
}
