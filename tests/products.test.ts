/*
 * Drives the goods page through a day's work: two products entered on a sheet, one of them priced
 * anew, its opening quantity corrected and a little of it written off as spoiled. Each step starts
 * from the price or stock that the step before it left, so a changed number carries through to the
 * end. The page is checked along the way, then the store server is asked directly by barcode and
 * its books must list no faults.
 */
import type { Product } from '../src/app/core/records/catalogue.ts';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { scan } from './support/scan.ts';
import { expect, test } from './support/shop.ts';
import { callStore } from './support/till.ts';

test('goods are entered by the sheet, priced anew and corrected, and the books agree', async ({
  page,
  store,
}) => {
  // A day's work in one go: a busy machine needs more than a minute for it.
  test.slow();
  await signIn(page, 'admin', { language: 'en', address: '/products' });
  const dialog = page.getByRole('dialog');
  const button = (name: string | RegExp) => page.getByRole('button', { name });
  const row = (name: string) => page.getByRole('row').filter({ hasText: name });
  const found = (code: string) =>
    callStore<Product>(store, 'admin', `GET /products/by-barcode/${code}`);
  await page.locator('tbody tr').first().waitFor();

  await button('Batch Add').click();
  const type = async (...texts: string[]) => {
    for (const text of texts) {
      // Quicker, a whole word would be taken for a code.
      await page.keyboard.type(text, { delay: 80 });
      // An empty text is a bare Enter, which passes a field by without filling it.
      await page.keyboard.press('Enter');
    }
  };
  await expect(dialog.getByRole('textbox', { name: 'Product Name' }).first()).toBeFocused();
  // The cursor stands in the name field here. The code must still end up as the barcode, since the
  // product is looked up by it at the end, and Lemonade is typed next without a click.
  await scan(page, '6210000330111');
  await type('Lemonade', '', '', '0.4', '0.5', '24');
  // Row 0 holds the headings, so index 2 is the second product.
  const second = dialog.getByRole('row').nth(2);
  await second.getByRole('textbox', { name: 'Product Name' }).fill('Iced tea');
  await second.getByRole('textbox', { name: 'Barcode' }).focus();
  await scan(page, '6210000330128');
  await expect(dialog.getByRole('textbox', { name: 'Product Name' }).nth(2)).toBeFocused();
  await expectAccessible(page, '.dialog');
  await button('Save All').click();
  await expect(dialog).toBeHidden();

  await row('Lemonade').getByRole('checkbox').check();
  await button('Update prices').click();
  await dialog.getByRole('radio', { name: 'Current price' }).click();
  await dialog.getByLabel('Percentage change').fill('7');
  // 0.50 raised by 7 percent is 0.535, shown rounded as $0.54.
  await expect(dialog).toContainText('$0.54');
  // The 1 counts the ticked products and tells this button from the one that opened the dialog.
  await button(/^Update .*1.* prices$/).click();
  await expect(row('Lemonade')).toContainText('$0.54');

  const choose = async (action: string) => {
    await row('Lemonade').getByRole('button', { name: 'More actions' }).click();
    await page.getByRole('menuitem', { name: action }).click();
    await expect(dialog.getByRole('spinbutton').first()).toBeFocused();
  };
  await choose('Correct Opening Quantity');
  await page.keyboard.type('20', { delay: 40 });
  await page.keyboard.press('Enter');
  await expect(row('Lemonade')).toContainText(/20.? piece/);
  await choose('Record Spoilage');
  await page.keyboard.type('2', { delay: 40 });
  await page.keyboard.press('Enter');
  await button('Confirm').click();
  await expect(row('Lemonade')).toContainText(/18.? piece/);

  // 20 after the correction less 2 spoiled leaves 18. The cost stays 0.4, because the raise
  // touched the selling price alone.
  expect(await found('6210000330111')).toMatchObject({ costPrice: 0.4, quantityInStock: 18 });
  expect(await found('6210000330128')).toMatchObject({ name: 'Iced tea' });
  expect(store.books().faults).toEqual([]);
});
