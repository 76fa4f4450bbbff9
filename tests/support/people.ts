import type { Page } from '@playwright/test';

/** The people of the sample shop. */
export const people = {
  admin: { username: 'admin', password: 'admin1234' },
  cashier: { username: 'cashier', password: 'cashier1234' },
};

export type Language = 'ar' | 'en';

/** The words on the sign-in page that tests look for. */
export const signInWords = {
  ar: { username: 'اسم المستخدم', password: 'كلمة المرور', submit: 'تسجيل الدخول' },
  en: { username: 'Username', password: 'Password', submit: 'Sign In' },
};

/** The language that the page starts with; it can still be changed on the page. */
export async function startIn(page: Page, language: Language): Promise<void> {
  await page.addInitScript((code) => {
    if (!localStorage.getItem('language')) localStorage.setItem('language', code);
  }, language);
}

/** Somebody has confirmed today's exchange rate on this device, so that no administrator is asked. */
export async function confirmRateBefore(page: Page): Promise<void> {
  await page.addInitScript(() => {
    localStorage.setItem('currency_rate_date', new Date().toISOString().slice(0, 10));
  });
}

/** The device is no newcomer, so that nobody is shown around. */
async function skipIntroduction(page: Page): Promise<void> {
  await page.addInitScript(() => localStorage.setItem('tv_quick_actions_hint_seen', '1'));
}

export async function fillSignIn(
  page: Page,
  { username, password }: { username: string; password: string },
  language: Language = 'ar',
): Promise<void> {
  const words = signInWords[language];
  await page.getByRole('textbox', { name: words.username }).fill(username);
  await page.getByRole('textbox', { name: words.password }).fill(password);
  await page.getByRole('button', { name: words.submit }).click();
}

/** Opens the application and signs in as one of the people; ends on the page asked for. */
export async function signIn(
  page: Page,
  person: keyof typeof people = 'admin',
  { language = 'ar', address = '/' }: { language?: Language; address?: string } = {},
): Promise<void> {
  await startIn(page, language);
  await confirmRateBefore(page);
  await skipIntroduction(page);
  await page.goto(`/#${address}`);
  await fillSignIn(page, people[person], language);
  await page.getByRole('banner').waitFor();
}
