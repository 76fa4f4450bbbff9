/*
 * Checks the sign-in page: both languages, wrong passwords, the remembered name, a password filled
 * in by the browser, a store out of reach, and the page that opens afterwards. fillSignIn() fills
 * and sends the form, and each test then looks at the alert, the address or the banner to tell how
 * it went.
 */
import { expectAccessible } from './support/accessibility.ts';
import { fillSignIn, people, signIn, startIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { text } from './support/texts.ts';

/**
 * Texts that the tests compare word for word, kept here by language; the label of the button comes
 * from text() instead.
 */
const words = {
  ar: {
    wrong: 'اسم المستخدم أو كلمة المرور غير صحيحة',
    dashboard: 'لوحة التحكم',
    logout: 'تسجيل الخروج',
  },
  en: {
    wrong: 'Invalid username or password',
    dashboard: 'Dashboard',
    logout: 'Logout',
  },
};

for (const language of ['ar', 'en'] as const) {
  const said = words[language];

  test(`signing in and out (${language})`, async ({ page }) => {
    await startIn(page, language);
    await page.goto('/');
    await expect(page.locator('html')).toHaveAttribute('dir', language === 'ar' ? 'rtl' : 'ltr');
    const submit = page.getByRole('button', { name: text(language, 'login') });
    // With both fields empty there is nothing to send.
    await expect(submit).toBeDisabled();
    await expectAccessible(page);

    await fillSignIn(page, { username: 'cashier', password: 'guess' }, language);
    await expect(page.getByRole('alert')).toHaveText(said.wrong);
    // After a wrong password the name stays, so only the password has to be typed again.
    await expect(page.getByRole('textbox').first()).toHaveValue('cashier');

    await fillSignIn(page, people.cashier, language);
    const dashboard = page.getByRole('link', { name: said.dashboard, exact: true });
    await expect(dashboard).toHaveAttribute('aria-current', 'page');
    await expectAccessible(page);

    // The session must outlast a reload.
    await page.reload();
    await expect(dashboard).toBeVisible();

    await page.getByTitle('cashier').click();
    await page.getByRole('button', { name: said.logout }).click();
    await expect(submit).toBeVisible();
    await expect(page.getByRole('banner')).toBeHidden();
    // Going back in the browser's history must not bring the signed-in page back.
    await page.goBack();
    await expect(submit).toBeVisible();
  });
}

test('remembers the name of whoever asks for it', async ({ page }) => {
  await page.goto('/');
  await page.getByRole('checkbox').check();
  // The password is wrong on purpose: the name is remembered even when the sign-in fails.
  await fillSignIn(page, { username: 'cashier', password: 'guess' });
  await expect(page.getByRole('alert')).toBeVisible();
  await page.reload();
  await expect(page.getByRole('textbox').first()).toHaveValue('cashier');
  await expect(page.getByRole('checkbox')).toBeChecked();
});

test('a password that the browser fills in can be sent at once', async ({ page }) => {
  await page.goto('/');
  const submit = page.getByRole('button', { name: text('ar', 'login') });
  await expect(submit).toBeDisabled();
  // Playwright has no call for autofill, so the browser is told directly through its DevTools
  // protocol, which needs Chromium.
  const browser = await page.context().newCDPSession(page);
  await browser.send('DOM.enable');
  await browser.send('CSS.enable');
  // The node ids used below are valid only after the document has been asked for.
  const { root } = await browser.send('DOM.getDocument');
  const selector = 'input[type=password]';
  const { nodeId } = await browser.send('DOM.querySelector', { nodeId: root.nodeId, selector });
  // The field gets the autofill state but no value, so the button has to react to that state
  // alone.
  await browser.send('CSS.forcePseudoState', { nodeId, forcedPseudoClasses: ['autofill'] });
  await expect(submit).toBeEnabled();
});

test('a server out of reach is no wrong password', async ({ page, store }) => {
  await page.goto('/');
  // The page is already loaded; from here on the store does not answer.
  await store.goAway();
  await fillSignIn(page, people.cashier);
  await expect(page.getByRole('alert')).toContainText('تعذّر الوصول إلى خادم المحل');
  await store.comeBack();
  await fillSignIn(page, people.cashier);
  await expect(page.getByRole('banner')).toBeVisible();
});

test('returns to the page asked for, and to the landing page when it names none', async ({
  page,
}) => {
  await signIn(page, 'admin', { address: '/clients?search=a' });
  await expect(page).toHaveURL(/#\/clients\?search=a$/);
  // Clearing the storage signs the user out without the button.
  await page.evaluate(() => localStorage.clear());
  await page.goto('/#/login?returnUrl=https:%2F%2Felsewhere.example%2F');
  // Going to an address that differs only after the hash does not load the page anew, so the
  // reload makes it start without the session. The return address names another site, and the
  // landing page must open instead.
  await page.reload();
  await fillSignIn(page, people.admin);
  await expect(page).toHaveURL(/#\/dashboard$/);
});
