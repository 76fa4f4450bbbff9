/*
 * Types barcodes as a scanner would and checks that the page tells them from typing by hand.
 * openForm() puts a small form over the clients page and returns its focused field; scan() then
 * sends the keys, and outcome() shows whether the sale screen took them as a scan. A recognised
 * scan must leave the field and the form untouched, while typed text must stay and its Enter must
 * send the form.
 */
import type { Locator, Page } from '@playwright/test';

import { hashPin } from '../src/app/core/pin/pin-hash.ts';
import { signIn } from './support/people.ts';
import { scan } from './support/scan.ts';
import { expect, test } from './support/shop.ts';

const code = '6210001234562';
const amount = '<input inputmode="decimal" value="12" />';

/** Lays a form over a page that reads no scans itself: there a scan opens the sale screen. */
async function openForm(page: Page, field: string): Promise<Locator> {
  // This function runs in the browser and sees nothing of the test's variables, so the markup is
  // passed in as an argument.
  await page.evaluate((markup) => {
    location.hash = '#/clients';
    // The form of the case before is removed, so there is one desk at a time. It hangs on the body
    // and can still be read after the sale screen has opened.
    document.querySelector('#desk')?.remove();
    const form = document.createElement('form');
    form.id = 'desk';
    form.innerHTML = markup;
    // The title records that the form was sent, and returning false keeps the browser from loading
    // a new page.
    form.onsubmit = () => {
      form.title = 'sent';
      return false;
    };
    document.body.append(form);
  }, field);
  await expect.poll(() => page.url()).toContain('#/clients');
  const focused = page.locator('#desk > *');
  await focused.focus();
  return focused;
}

/** What the sale screen says of the scan that opened it; nobody sells these codes. */
const outcome = (page: Page) => page.locator('app-add-sale .chip[role=status]');

test('a scan is recognised wherever the focus is, and leaves no trace there', async ({ page }) => {
  // Triples the time limit, as all the cases run in one test.
  test.slow();
  await signIn(page);
  for (const [where, field, barcode, options] of [
    ['a button', '<button type="button">button</button>', code, {}],
    ['an amount', amount, code, {}],
    ['an amount, short code', amount, '1042', {}],
    ['an amount, scanner without Enter', amount, code, { enter: false }],
    ['an amount, slow scanner', amount, code, { gapMs: 70 }],
    ['an amount, Arabic keyboard', amount, 'abc12345', { layout: 'arabic' }],
    ['a date', '<input type="date" value="2027-01-31" />', code, {}],
    ['a date that is still empty', '<input type="date" />', code, {}],
    ['a list', '<select><option>1 piece</option><option>6 pieces</option></select>', code, {}],
  ] as const) {
    await test.step(where, async () => {
      const focused = await openForm(page, field);
      // The value is read back from the element, because a list or an empty date has one that the
      // markup does not spell out.
      const before = await focused.evaluate((element: HTMLInputElement) => element.value);
      await scan(page, barcode, options);
      await expect(outcome(page)).toContainText(barcode);
      await expect(focused).toHaveJSProperty('value', before);
      // A title would mean that the Enter of the scanner had sent the form.
      await expect(page.locator('#desk')).not.toHaveAttribute('title');
    });
  }
});

test('an amount that was selected is replaced by the next digit, also after a scan', async ({
  page,
}) => {
  await signIn(page);
  const focused = await openForm(page, amount);
  await focused.selectText();
  await scan(page, code);
  await expect(outcome(page)).toContainText(code);
  await expect(focused).toHaveValue('12');
  // The sale screen has taken the focus for the next scan.
  await focused.focus();
  // The selection must have survived the scan: 3 then replaces 12, where a lost selection would
  // give 12 with a 3 added.
  await page.keyboard.press('3');
  await expect(focused).toHaveValue('3');
});

test('what is typed stays typed', async ({ page }) => {
  await signIn(page);
  const empty = '<input inputmode="decimal" />';
  const hold = async () => {
    // Pressing down again without letting go counts as a repeat, as when a key is held: twelve
    // times give twelve fives.
    for (let times = 0; times < 12; times++) await page.keyboard.down('5');
    await page.keyboard.up('5');
    await page.keyboard.press('Enter');
  };
  for (const [what, field, type, text] of [
    ['a held key', empty, hold, '555555555555'],
    ['a large amount', empty, () => scan(page, '12500000', { gapMs: 120 }), '12500000'],
    ['a quick small amount', empty, () => scan(page, '12500', { gapMs: 40 }), '12500'],
    ['a scan into a text', '<input />', () => scan(page, code), code],
  ] as const) {
    await test.step(what, async () => {
      const focused = await openForm(page, field);
      await type();
      // The sent form shows that the Enter has arrived. Only after that does the missing scan
      // outcome mean anything, as it is missing at the start too.
      await expect(page.locator('#desk')).toHaveAttribute('title', 'sent');
      await expect(focused).toHaveValue(text);
      await expect(outcome(page)).toHaveCount(0);
    });
  }
});

test('the supervisor PIN is no scan, however fast it is typed', async ({ page }) => {
  await signIn(page, 'admin', { address: '/clients' });
  await page.evaluate((hash) => {
    // The hash is stored before the address changes, so the settings page finds a PIN to ask for.
    localStorage.setItem('supervisor_pin_hash', hash);
    location.hash = '#/settings';
  }, hashPin('1234'));
  await expect(page.getByRole('dialog')).toBeVisible();
  await scan(page, '1234', { gapMs: 60 });
  await expect(page).toHaveURL(/#\/settings$/);
});
