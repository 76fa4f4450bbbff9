/*
 * Tests of what stands between the sign-in and the first sale: the setup of an empty store, its
 * first rate, the daily rate, or nothing at all. They fill in the sign-in form on the page itself,
 * because the dialogs under test come right after it. What the page claims is then compared with
 * what the store answers through `callStore`, or with the requests it recorded.
 */
import { expectAccessible } from './support/accessibility.ts';
import { fillSignIn, people, startIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { callStore, openTill } from './support/till.ts';

/**
 * Both languages have the same keys, so one test body serves both. `pounds` is a pattern because
 * it matches only a part of the button's name.
 */
const words = {
  ar: {
    setup: 'إعداد محلك',
    name: 'اسم المحل / التطبيق',
    phone: 'رقم الهاتف (اختياري)',
    pounds: /سأحدّث الأسعار بنفسي/,
    go: 'تأكيد ومتابعة',
    firstRate: 'تحديد سعر الصرف',
    todaysRate: 'تأكيد سعر اليوم',
    confirm: 'تأكيد السعر',
    anyway: 'نعم، استعمل هذا السعر',
    skip: 'تخطّي الآن',
  },
  en: {
    setup: 'Set Up Your Store',
    name: 'Store / App Name',
    phone: 'Phone Number (optional)',
    pounds: /I will update prices myself/,
    go: 'Confirm & Continue',
    firstRate: 'Set Exchange Rate',
    todaysRate: "Confirm Today's Rate",
    confirm: 'Confirm Rate',
    anyway: 'Yes, Use This Rate',
    skip: 'Skip for now',
  },
};

test.describe('an empty store', () => {
  test.use({ storeStart: 'empty' });

  for (const language of ['ar', 'en'] as const) {
    const text = words[language];

    test(`is set up, then asks for its first rate (${language})`, async ({ page, store }) => {
      await startIn(page, language);
      // Blocked storage must not leave anybody in front of a setup that is done.
      await page.addInitScript(() => {
        // The original is kept, and called on the same storage, so every other key is still
        // written. As an init script this runs at each load, so the key stays blocked when the
        // page starts anew after the setup.
        const setItem = Storage.prototype.setItem;
        Storage.prototype.setItem = function (key, value) {
          if (key === 'tavro_invoice_settings') throw new DOMException('Full');
          setItem.call(this, key, value);
        };
      });
      await page.goto('/');
      await fillSignIn(page, people.admin, language);

      const setup = page.getByRole('dialog', { name: text.setup });
      const go = setup.getByRole('button', { name: text.go });
      // The blanks around the name are typed on purpose: the store is expected to hold it without
      // them.
      await setup.getByRole('textbox', { name: text.name }).fill(' سوق الياسمين ');
      await setup.getByRole('textbox', { name: text.phone }).fill('011 123 4567');
      // A name and a phone number are not enough; the button waits for the currency. Escape must
      // not close the setup either, or the next click would find no dialog.
      await expect(go).toBeDisabled();
      await page.keyboard.press('Escape');
      await setup.getByRole('button', { name: text.pounds }).click();
      await expectAccessible(page, '.dialog');
      // Refuses one request only. The second press sends the same entries again and goes through,
      // so a refusal must not clear the form.
      store.faults.once('POST /installation-setup/complete', {
        refuse: { status: 400, message: 'Not like this.' },
      });
      await go.click();
      await expect(setup.getByRole('alert')).toHaveText('Not like this.');
      await go.click();

      // The page starts anew, with the shop's name and currency.
      const rate = page.getByRole('dialog', { name: text.firstRate });
      await expect(page.getByRole('banner')).toContainText('سوق الياسمين');
      // The first rate cannot be put off, as there is no earlier one to go on with. The daily
      // question further down does offer to skip.
      await expect(rate.getByRole('button', { name: text.skip })).toBeHidden();
      await rate.getByRole('spinbutton').fill('15000');
      await rate.getByRole('button', { name: text.confirm }).click();
      await expect(rate).toBeHidden();
      expect(await callStore(store, 'admin', 'GET /exchange-rate-settings')).toMatchObject({
        rate: 15000,
        source: 'SETTING',
      });
      expect(await callStore(store, 'admin', 'GET /installation-setup')).toMatchObject({
        completed: true,
        appName: 'سوق الياسمين',
        baseCurrency: 'SYP',
        phone: '011 123 4567',
      });
    });
  }
});

test.describe('an empty store with two devices', () => {
  test.use({ storeStart: 'empty' });

  test('goes on to the shop that was set up on the other one meanwhile', async ({
    page,
    store,
  }) => {
    const text = words.en;
    await startIn(page, 'en');
    await page.goto('/');
    await fillSignIn(page, people.admin, 'en');
    const setup = page.getByRole('dialog', { name: text.setup });
    await setup.getByRole('textbox', { name: text.name }).fill('My shop');
    await setup.getByRole('button', { name: text.pounds }).click();
    // The other device chooses dollars and another name while this page still holds pounds and "My
    // shop". The last comparison shows that the late confirmation did not overwrite the finished
    // setup.
    const shop = { baseCurrency: 'USD', appName: 'Jasmine', phone: '', address: '' };
    await callStore(store, 'admin', 'POST /installation-setup/complete', shop);

    await setup.getByRole('button', { name: text.go }).click();
    await expect(page.getByRole('banner')).toContainText('Jasmine');
    await expect(setup).toBeHidden();
    expect(await callStore(store, 'admin', 'GET /installation-setup')).toMatchObject(shop);
  });
});

test('the morning begins with the rate, and a slip of the finger is asked about', async ({
  page,
  store,
}) => {
  const text = words.en;
  await startIn(page, 'en');
  await page.goto('/');
  await fillSignIn(page, people.admin, 'en');
  const rate = page.getByRole('dialog', { name: text.todaysRate });
  const field = rate.getByRole('spinbutton');
  await expect(field).toHaveValue('140');
  // A tenth of the last rate, 140, as if the final digit had been missed.
  await field.fill('14');
  // Only the first press answers the warning; a held key must not save as well.
  for (let time = 0; time < 3; time++) await page.keyboard.down('Enter');
  await page.keyboard.up('Enter');
  await expect(rate).toContainText('very different from the last one');
  // Still far from 140, so the warning needs its answer. That answer does not save: the rate goes
  // to the store with the confirmation below, which is why the fault can be armed between the two.
  await field.fill('14.5');
  await rate.getByRole('button', { name: text.anyway }).click();
  store.faults.once('PUT /exchange-rate-settings', { refuse: { status: 500, message: '-' } });
  await rate.getByRole('button', { name: text.confirm }).click();
  await expect(rate.getByRole('alert')).toContainText('The rate could not be saved');
  await rate.getByRole('button', { name: text.skip }).click();
  await page.reload();
  await expect(page.getByRole('banner')).toBeVisible();
  // The question could come late, after a reply. Only when the network is quiet does its absence
  // show that skipping outlasts a reload.
  await page.waitForLoadState('networkidle');
  await expect(rate).toBeHidden();
});

test('a cashier is asked for nothing', async ({ page, store }) => {
  await page.goto('/');
  await fillSignIn(page, people.cashier);
  // This request shows that the sign-in went through. Without the wait, the missing dialog might
  // merely mean that the page had not got that far.
  await expect.poll(() => store.requests.some(({ path }) => path === '/shifts/my/open')).toBe(true);
  await page.waitForLoadState('networkidle');
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('the till asks once for what every start needs to know', async ({ page, store }) => {
  await openTill(page, store);
  // Emptied in place, so that the requests made while the till was opened do not count towards
  // those of the reload.
  store.requests.length = 0;
  await page.reload();
  await expect(page.locator('app-cash-drawer-card')).toBeVisible();
  await page.waitForLoadState('networkidle');
  for (const path of ['/installation-setup', '/exchange-rate-settings', '/shifts/my/open']) {
    // A length of exactly one fails for a path asked twice and also for one never asked.
    expect(store.requests.filter((request) => request.path === path)).toHaveLength(1);
  }
});
