/*
 * Goes through the settings as the owner: the shop's name, a new user with chosen rights, and the
 * export and restore of the database. The first test then signs in as the new user to see the
 * effect of the rights. The second adds a client after the backup and uses its absence to prove
 * the restore.
 */
import { expectAccessible } from './support/accessibility.ts';
import { fillSignIn, signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { callStore } from './support/till.ts';

test('the owner takes on a cashier, who finds what was granted and nothing else', async ({
  page,
}) => {
  await signIn(page, 'admin', { address: '/settings' });
  const name = page.getByRole('textbox', { name: 'اسم المحل / التطبيق' });
  await expect(name).toHaveValue('ماركت الياسمين');
  await name.fill('ماركت الشام');
  await name.press('Enter');
  await expect(page.getByRole('status')).toContainText(['تم حفظ بيانات المحل.']);
  // The new name must show at the top of the page without a reload.
  await expect(page.getByRole('banner')).toContainText('ماركت الشام');
  await expectAccessible(page, 'main');

  await page.getByRole('tab', { name: 'المستخدمون والصلاحيات' }).click();
  await page.getByRole('button', { name: 'إضافة مستخدم' }).click();
  await page.getByRole('textbox', { name: 'اسم المستخدم' }).fill('nour');
  await page.getByRole('textbox', { name: 'كلمة المرور', exact: true }).fill('nour1234');
  await page.getByRole('textbox', { name: 'تأكيد كلمة المرور' }).fill('nour1234');
  await page.getByRole('textbox', { name: 'تأكيد كلمة المرور' }).press('Enter');
  await expect(page.getByRole('heading', { name: 'nour' })).toBeVisible();
  // Three rights are switched on one by one, and they take effect with the save button below.
  for (const right of ['لوحة التحكم', 'العملاء', 'الإعدادات']) {
    await page.getByRole('switch', { name: right, exact: true }).check();
  }
  await page.getByRole('button', { name: 'حفظ الإعدادات' }).click();
  await expect(page.getByText('تم تحديث الصلاحيات.')).toBeVisible();
  await expectAccessible(page, 'main');

  await page.getByTitle('admin').click();
  await page.getByRole('button', { name: 'تسجيل الخروج' }).click();
  await fillSignIn(page, { username: 'nour', password: 'nour1234' });
  // A list of texts must match completely and in order, so a link too many fails the test.
  // Settings was granted as well but has no link here.
  await expect(page.getByRole('navigation').getByRole('link')).toHaveText([
    'لوحة التحكم',
    'العملاء',
  ]);
  // Settings is therefore opened by its address: the page itself appears, but without the shop's
  // data.
  await page.goto('/#/settings');
  await expect(page.getByRole('heading', { name: 'بيانات المحل' })).toBeHidden();
  await expect(page.getByRole('heading', { name: 'الإعدادات' })).toBeVisible();
});

test('a backup brings back the day it was taken', async ({ page, store }) => {
  await signIn(page, 'admin', { language: 'en', address: '/settings' });
  // The wait begins before the click, otherwise a quick download could be missed.
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Export database file' }).click();
  const backup = await (await download).path();
  await expect(page.getByText('Database exported.')).toBeVisible();

  await callStore(store, 'admin', 'POST /clients', { name: 'After the backup' });
  // Playwright dismisses the browser's questions unless a listener answers them, and a dismissed
  // question would stop the restore.
  page.on('dialog', (question) => question.accept());
  // Also set up beforehand, because the page reloads by itself after the restore.
  const reloaded = page.waitForEvent('load');
  // The chooser opens only for a hand.
  await page.locator('app-database input[type=file]').setInputFiles(backup);
  await expect(page.getByRole('dialog', { name: 'Database restored.' })).toContainText('0:0');
  await reloaded;
  await expect(page.getByRole('heading', { name: 'Database & Backup' })).toBeVisible();
  const clients = await callStore<{ name: string }[]>(store, 'admin', 'GET /clients');
  expect(clients.map(({ name }) => name)).not.toContain('After the backup');
  // An empty database would lack the new client too, so the old clients must be there.
  expect(clients.length).toBeGreaterThan(3);
});
