/*
 * Tests of what surrounds every page: the shift, the PIN, the notifications, the rate and
 * currency, and the logout. They work through the banner and its dialogs, and where the page's
 * word is not enough they ask the store or its books. Some book something behind the page's back
 * or take the store away, to see that old figures are not trusted and waiting sales are not lost.
 */
import { expectAccessible } from './support/accessibility.ts';
import { fillSignIn, people, signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { callStore, openTill, reconnect } from './support/till.ts';

/**
 * The same keys in both languages let one test body run twice. `short` does not differ, since the
 * amount keeps its form in Arabic too.
 */
const words = {
  ar: {
    open: 'فتح وردية',
    close: 'إغلاق الوردية',
    isOpen: 'الوردية مفتوحة',
    noShift: 'لا توجد وردية',
    countCash: 'أدخل النقد',
    opened: 'فُتحت الوردية',
    short: '-$5.00',
    notifications: 'الإشعارات',
    pin: 'رمز المشرف',
    changePin: 'تغيير الرمز',
    setPin: 'تحديد الرمز',
    removePin: 'إزالة الرمز',
    wrongPin: 'الرمز غير صحيح',
    leave: 'إلغاء',
    reports: 'التقارير',
    logout: 'تسجيل الخروج',
  },
  en: {
    open: 'Open Shift',
    close: 'Close Shift',
    isOpen: 'Shift Open',
    noShift: 'No Shift',
    countCash: 'Enter the cash',
    opened: 'Shift Opened',
    short: '-$5.00',
    notifications: 'Notifications',
    pin: 'Supervisor PIN',
    changePin: 'Change PIN',
    setPin: 'Set PIN',
    removePin: 'Remove PIN',
    wrongPin: 'Incorrect PIN',
    leave: 'Cancel',
    reports: 'Reports',
    logout: 'Logout',
  },
};

for (const language of ['ar', 'en'] as const) {
  const text = words[language];

  test(`the drawer is counted at both ends of the shift (${language})`, async ({ page, store }) => {
    await signIn(page, 'cashier', { language });
    const bar = page.getByRole('banner');
    const dialog = page.getByRole('dialog');
    const amount = dialog.getByRole('spinbutton');

    await bar.getByRole('button', { name: text.open }).click();
    await expect(amount).toBeFocused();
    await expectAccessible(page, '.dialog');
    // An empty field is not a count of zero: it is refused, and the dialog stays open for the next
    // try.
    await amount.fill('');
    await amount.press('Enter');
    await expect(dialog.getByRole('alert')).toContainText(text.countCash);
    await amount.fill('100');
    await amount.press('Enter');
    // The dialog reports the result and then closes by itself, with no press in between, so its
    // text has to be checked first.
    await expect(dialog).toContainText(text.opened);
    await expect(dialog).toBeHidden();
    await expect(bar).toContainText(text.isOpen);
    // On the button, the next code with its Enter would close the shift.
    await expect(page.locator('#barcode-bar')).toBeFocused();

    // What is sold or spent meanwhile counts: the figure of the morning would not do.
    const expense = { category: 'Rent', amount: 20, currencyMode: 'USD', currencyRate: 1 };
    // Booked at the store directly, so the page only learns of it by asking. The drawer should
    // then hold 100 - 20 = 80, and a count of 75 is 75 - 80 = -5, the shortage shown below.
    await callStore(store, 'cashier', 'POST /expenses', expense);
    await bar.getByRole('button', { name: text.close }).click();
    await expect(amount).toHaveValue('80');
    await amount.fill('75');
    await amount.press('Enter');
    await expect(dialog).toContainText(text.short);
    await expect(dialog).toBeHidden();
    await expect(bar).toContainText(text.noShift);
  });

  test(`the PIN is set, asked for, refused and removed (${language})`, async ({ page }) => {
    await signIn(page, 'admin', { language });
    const dialog = page.getByRole('dialog', { name: text.pin });
    const openSettings = async () => {
      await page.getByTitle('admin').click();
      await page.getByRole('button', { name: text.changePin }).click();
    };
    await openSettings();
    await dialog.getByRole('button', { name: text.setPin }).click();
    // The new PIN and its repetition in one go. The second four digits must land in the repetition
    // without a click or Enter between them.
    await page.keyboard.type('04200420');
    await expect(dialog.getByRole('button', { name: text.removePin })).toBeVisible();
    await page.keyboard.press('Escape');
    await expect(dialog).toBeHidden();

    const reports = page.getByRole('navigation').getByRole('link', { name: text.reports });
    await reports.first().click();
    await page.keyboard.type('9999');
    await expect(dialog).toContainText(text.wrongPin);
    await expectAccessible(page, '.dialog');
    // Giving up after a wrong PIN also gives up the way to the reports, so the address remains
    // that of the dashboard.
    await dialog.getByRole('button', { name: text.leave }).click();
    await expect(page).toHaveURL(/#\/dashboard$/);
    await reports.first().click();
    // This time the PIN goes in by the buttons of the dialog, digit by digit. It is kept as text
    // because its leading zero counts.
    for (const digit of '0420') await dialog.getByRole('button', { name: digit }).click();
    await expect(page).toHaveURL(/#\/reports$/);

    await openSettings();
    await dialog.getByRole('button', { name: text.removePin }).click();
    // Removing the PIN asks for the current one first.
    await page.keyboard.type('0420');
    await expect(dialog.getByRole('button', { name: text.setPin })).toBeVisible();
    await page.keyboard.press('Escape');
    await page.getByTitle('admin').click();
    await page.getByRole('button', { name: text.logout }).click();
    await expect(page).toHaveURL(/#\/login/);
  });
}

test('an alert leads to its product, or to the alerts of the home page', async ({ page }) => {
  await signIn(page, 'admin', { language: 'en' });
  // A locator looks its element up at each use, so `bell` and `alert` still serve after another
  // person has signed in.
  const bell = page.getByRole('button', { name: 'Notifications' });
  await bell.click();
  const panel = page.getByRole('region', { name: 'Notifications' });
  await expectAccessible(page, 'app-notification-bell');
  const alert = panel.getByRole('button').filter({ hasText: 'Out of stock' }).first();
  // Read before the click, because the click closes the panel.
  const product = await alert.locator('bdi').first().textContent();
  await alert.click();
  await expect(panel).toBeHidden();
  await expect(page).toHaveURL(/#\/products\?search=/);
  // The address has its query behind the hash, where `URL.search` would not find it. Parsing it
  // also decodes the name before it is compared.
  expect(new URLSearchParams(page.url().split('?')[1]).get('search')).toBe(product);

  await page.getByTitle('admin').click();
  await page.getByRole('button', { name: 'Logout' }).click();
  // Begins away from the dashboard, so that arriving there is the work of the alert. For a cashier
  // the same alert leads to the home page and not to the products.
  await signIn(page, 'cashier', { language: 'en', address: '/clients' });
  await bell.click();
  await alert.click();
  await expect(page).toHaveURL(/#\/dashboard\?alerts=stock$/);
});

test('the rate changes for the whole shop, and the currency only when meant', async ({
  page,
  store,
}) => {
  await signIn(page, 'admin', { language: 'en', address: '/clients' });
  const badge = page.getByRole('button', { name: '$1 =' });
  await badge.click();
  const rate = page.getByRole('spinbutton');
  await expect(rate).toBeFocused();
  await rate.fill('0');
  await rate.press('Enter');
  await expect(page.getByRole('alert')).toHaveText('Enter a rate greater than zero');
  // A click elsewhere closes the field without saving, and the badge must open it again
  // afterwards.
  await page.getByRole('main').click();
  await expect(rate).toBeHidden();
  await badge.click();
  await rate.fill('15000');
  await rate.press('Enter');
  await expect(badge).toHaveText('$1 = 15000');
  // Asked as the cashier although the administrator changed it: the rate belongs to the shop and
  // not to the person.
  expect(await callStore(store, 'cashier', 'GET /exchange-rate-settings')).toMatchObject({
    rate: 15000,
  });

  // The exact name keeps out other buttons whose names merely contain these letters.
  const pounds = page.getByRole('button', { name: 'SYP', exact: true });
  await pounds.click();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(pounds).toHaveAttribute('aria-pressed', 'false');
  await pounds.click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(pounds).toHaveAttribute('aria-pressed', 'true');
});

test('a cashier cannot change to a currency whose rate nobody knows', async ({ page, store }) => {
  // Armed before the sign-in and for every request, so that no later attempt can bring the rate
  // after all.
  store.faults.always('GET /exchange-rate-settings', { fail: true });
  await signIn(page, 'cashier', { language: 'en', address: '/clients' });
  await expect(page.getByRole('button', { name: 'SYP', exact: true })).toBeDisabled();
  await page.getByRole('button', { name: '$1 =' }).click();
  // The badge still opens its field for a cashier, but only for reading.
  await expect(page.getByRole('spinbutton', { name: /exchange rate/ })).not.toBeEditable();
});

test('whoever leaves hears of the sales that wait, and the next sign-in sends them', async ({
  page,
  store,
}) => {
  // Triples the time limit, since this test signs in twice and waits for the connection to be lost
  // and found.
  test.slow();
  const till = await openTill(page, store, { language: 'en', person: 'cashier' });
  // The till must be open before the store goes away; only then is the sale made without a store
  // and kept on the device.
  await store.goAway();
  await till.scan('6210010000011');
  await till.sell();
  await till.press('Enter');

  const dialog = page.getByRole('dialog');
  await page.getByRole('button', { name: 'Close Shift' }).click();
  await expect(dialog).toContainText('Sales waiting on this device to be sent: \u20681');
  await dialog.getByRole('button', { name: 'Cancel' }).click();

  const logout = async () => {
    await page.getByTitle('cashier').click();
    await page.getByRole('button', { name: 'Logout' }).click();
  };
  const question = page.getByRole('alertdialog');
  await logout();
  await expect(question).toContainText('waiting to be sent: \u20681');
  // Cancelling must leave the person signed in, or the second logout would find no button.
  await question.getByRole('button', { name: 'Cancel' }).click();
  await logout();
  await question.getByRole('button', { name: 'Logout' }).click();
  await expect(page).toHaveURL(/#\/login/);

  // Read while the store is still away, so that no waiting sale can arrive before the starting
  // figure is taken.
  const before = store.books().stock(2);
  await store.comeBack();
  await fillSignIn(page, people.cashier, 'en');
  await reconnect(page);
  // Polled because the waiting sale is sent in the background some time after the sign-in. One
  // piece was sold, so the stock falls by one.
  await expect.poll(() => store.books().stock(2)).toBe(before - 1);
});
