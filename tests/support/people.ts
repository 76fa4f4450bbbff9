import type { Page } from '@playwright/test';

import { type Language, text } from './texts.ts';

/** The people of the sample shop. */
export const people = {
  admin: { username: 'admin', password: 'admin1234' },
  cashier: { username: 'cashier', password: 'cashier1234' },
};

export type { Language };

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
  await page.addInitScript(() => {
    localStorage.setItem('tv_quick_actions_hint_seen', '1');
    if (!localStorage.getItem('tv_help_hint')) localStorage.setItem('tv_help_hint', '{"uses":3}');
  });
}

export async function fillSignIn(
  page: Page,
  { username, password }: { username: string; password: string },
  language: Language = 'ar',
): Promise<void> {
  await page.getByRole('textbox', { name: text(language, 'username') }).fill(username);
  await page.getByRole('textbox', { name: text(language, 'password') }).fill(password);
  await page.getByRole('button', { name: text(language, 'login') }).click();
}

/**
 * The device knows one of the people from before, as on most mornings: nobody fills in the form. Whoever
 * signs out stays out.
 */
async function signInBefore(page: Page, person: keyof typeof people): Promise<void> {
  await page.addInitScript((credentials) => {
    const mark = `signed-in-before-${credentials.username}`;
    if (window !== window.top || sessionStorage.getItem(mark)) return;
    sessionStorage.setItem(mark, '1');
    const request = new XMLHttpRequest();
    // Done before the application looks who is there.
    request.open('POST', 'http://localhost:8082/api/auth/login', false);
    request.setRequestHeader('Content-Type', 'application/json');
    request.send(JSON.stringify(credentials));
    const { token, id, username, role, permissions } = JSON.parse(request.responseText);
    localStorage.setItem('auth_token', token);
    localStorage.setItem('current_user', JSON.stringify({ id, username, role, permissions }));
  }, people[person]);
}

/** Opens the application as one of the people; ends on the page asked for. */
export async function signIn(
  page: Page,
  person: keyof typeof people = 'admin',
  { language = 'ar', address = '/' }: { language?: Language; address?: string } = {},
): Promise<void> {
  await startIn(page, language);
  await confirmRateBefore(page);
  await skipIntroduction(page);
  await signInBefore(page, person);
  const isOpen = page.url() !== 'about:blank';
  await page.goto(`/#${address}`);
  // Another address of the same page loads nothing.
  if (isOpen) await page.reload();
  await page.getByRole('banner').waitFor();
  // The frame is there at once, its page loads.
  await page.locator('router-outlet + *').first().waitFor({ state: 'attached' });
}
