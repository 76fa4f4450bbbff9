/*
 * Enters a product with two packagings by scanner and keyboard, then corrects its opening stock.
 * It follows the focus from field to field, as somebody would who never touches the mouse for the
 * first packaging. What was entered is read back from the store by barcode, and the books are
 * checked after both saves.
 */
import type { Product } from '../src/app/core/records/catalogue.ts';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { scan } from './support/scan.ts';
import { expect, test } from './support/shop.ts';
import { callStore } from './support/till.ts';

test('a product is entered by scanner and keyboard, then its opening stock is put right', async ({
  page,
  store,
}) => {
  await signIn(page, 'admin', { language: 'ar', address: '/products' });
  await page.locator('[data-help="add-product"]').click();
  const dialog = page.getByRole('dialog');
  const button = (name: string) => page.getByRole('button', { name, exact: true });
  const name = dialog.getByRole('textbox', { name: 'اسم المادة' });
  // Asks the store and not the page, so it shows what was really saved.
  const found = async (code: string) =>
    callStore<Product>(store, 'admin', `GET /products/by-barcode/${code}`);

  // The scanner is at hand before the name is.
  await expect(name).toBeFocused();
  await scan(page, '6210000330111');
  // The code must not end up in the name although that field has the focus. It turns up in the
  // barcode field further down.
  await expect(name).toHaveValue('');
  await page.keyboard.type('كولا 330 مل', { delay: 40 });
  await page.keyboard.press('Enter');
  await dialog.getByRole('combobox', { name: 'الفئة' }).selectOption({ label: 'مواد تموينية' });
  await page.keyboard.press('Enter');
  await page.keyboard.press('Enter');
  await expect(dialog.getByPlaceholder('امسح الباركود')).toHaveValue('6210000330111');
  // Enter moves to the next field before each amount. The first is the cost price and the second
  // the retail price, as the saved product shows below.
  for (const typed of ['0.41', '0.54', '0.48']) {
    await page.keyboard.press('Enter');
    await page.keyboard.type(typed, { delay: 40 });
  }
  await page.keyboard.press('Enter');
  await page.keyboard.type('18', { delay: 40 });

  await button('+ إضافة مستوى تعبئة').click();
  // Row 0 is the heading and row 1 the single piece, so the new packaging is row 2.
  const box = dialog.getByRole('row').nth(2);
  await box.getByRole('textbox', { name: 'وحدة إضافية' }).fill('كرتونة');
  await box.getByRole('spinbutton', { name: 'فيها' }).fill('24');
  await box.getByRole('textbox', { name: 'الباركود' }).focus();
  await scan(page, '6210000330135');
  // Typing pounds has to fill in the dollars: 1680 becomes 12, which means 140 pounds for a
  // dollar.
  await box.getByRole('spinbutton', { name: '≈ SYP' }).nth(1).fill('1680');
  await expect(box.getByRole('spinbutton', { name: 'سعر المبيع' }).first()).toHaveValue('12');
  await box.getByRole('spinbutton', { name: 'بضاعة أول المدة' }).fill('10');
  // Ten boxes of 24 and the 18 loose pieces make 258.
  await expect(dialog).toContainText('258');
  await expectAccessible(page, '.dialog');
  await button('إنشاء').click();
  await expect(dialog).toBeHidden();

  // The code of the box has to lead to the product as a whole, with its stock counted in pieces.
  const product = await found('6210000330135');
  expect(product).toMatchObject({ name: 'كولا 330 مل', costPrice: 0.41, quantityInStock: 258 });
  expect(product.packagings.map((each) => each.retailPrice)).toEqual([0.54, 12]);
  expect(store.books().faults).toEqual([]);

  await page.getByRole('searchbox').fill('6210000330111');
  const row = page.getByRole('row').filter({ hasText: '258' });
  await row.getByRole('button', { name: 'تعديل المادة' }).click();
  await dialog.getByRole('spinbutton', { name: 'بضاعة أول المدة' }).fill('260');
  await button('حفظ التعديلات').click();
  await expect(dialog).toBeHidden();
  // Looked up by the other code this time. The correction must change the stock and leave the
  // packagings with their prices as they were.
  expect(await found('6210000330111')).toMatchObject({
    quantityInStock: 260,
    packagings: product.packagings,
  });
  expect(store.books().faults).toEqual([]);
});
