/*
 * Tests of the shared pieces on a gallery page, without a shop behind them. The gallery is built
 * and served once before the tests, and each test opens it afresh through `openGallery`. Some
 * tests measure boxes, fonts and pictures, because a cut digit or a menu outside the window cannot
 * be read from the text. Others follow the focus from key to key, where each step starts from
 * where the last one left it.
 */
import type { Locator, Page } from '@playwright/test';

import { buildApp } from '../scripts/build.ts';
import { serveApp, type ServedApp } from '../scripts/serve-app.ts';
import { expectAccessible } from './support/accessibility.ts';
import { expect, test } from './support/shop.ts';

// The shared pieces as keyboard, mouse and finger meet them.

let app: ServedApp;

test.beforeAll(async () => {
  // Port 0 asks for any free port; the one that was given is read from `app.port` later.
  app = await serveApp(buildApp('gallery'), 0);
});
test.afterAll(() => app.stop());

/**
 * The language is stored before the page's own code runs, so the first drawing already uses it.
 * Waiting for the second table row makes sure that there is content to measure and click.
 */
async function openGallery(page: Page, language: 'ar' | 'en' = 'en'): Promise<void> {
  await page.addInitScript((code) => localStorage.setItem('language', code), language);
  await page.goto(`http://localhost:${app.port}/#/gallery`);
  await expect(page.getByRole('row').nth(1)).toBeVisible();
}

/** Whether an element lies wholly in the window. */
async function isInside(page: Page, element: Locator): Promise<boolean> {
  // The box is counted from the corner of the window and is null for an element that is not shown,
  // so open the menu or list before asking. It is measured once, without waiting.
  const box = (await element.boundingBox())!;
  const { width, height } = page.viewportSize()!;
  return box.x >= 0 && box.y >= 0 && box.x + box.width <= width && box.y + box.height <= height;
}

test('everybody can read and use the page', async ({ page }) => {
  test.slow();
  await openGallery(page, 'ar');
  await expectAccessible(page);
});

test('everybody can read and use a dialog on a phone', async ({ page }) => {
  test.slow();
  await page.setViewportSize({ width: 390, height: 844 });
  await openGallery(page);
  // Anything wider than the phone would raise this figure above 390 and make the page scroll
  // sideways.
  expect(await page.evaluate(() => document.documentElement.scrollWidth)).toBe(390);
  await page.locator('app-gallery-dialogs button').first().click();
  await page.getByRole('dialog').getByRole('combobox').click();
  await expect(page.getByRole('listbox')).toBeVisible();
  await expectAccessible(page);
});

for (const language of ['ar', 'en'] as const) {
  test(`menus and lists stay in the window (${language})`, async ({ page }) => {
    await openGallery(page, language);
    const buttons = page.locator('app-row-menu button');
    // The first button is moved to the top edge, where there is little room above it, and the
    // fourth to the bottom edge, where there is little below. A menu that opened to one side only
    // would leave the window in one of the two cases.
    for (const [index, block] of [
      [0, 'start'],
      [3, 'end'],
    ] as const) {
      await buttons
        .nth(index)
        .evaluate((button, at) => button.scrollIntoView({ block: at }), block);
      await buttons.nth(index).click();
      expect(await isInside(page, page.getByRole('menu'))).toBe(true);
      // A small scroll is enough to close a menu, while the search list below stays open and moves
      // along.
      await page.mouse.wheel(0, 20);
      await expect(page.getByRole('menu')).toBeHidden();
    }
    const finder = page.locator('app-gallery-lists app-finder input');
    await finder.evaluate((field) => field.scrollIntoView({ block: 'end' }));
    await finder.click();
    const list = page.locator('.pop.finder');
    expect(await isInside(page, list)).toBe(true);
    // It follows its field while the page still moves.
    const gap = async () => {
      // The distance from the lower edge of the list to the upper edge of its field. The field
      // stands at the foot of the window, so the list has to open above it; a negative gap would
      // mean that it covers the field.
      const above = (await list.boundingBox())!;
      return (await finder.boundingBox())!.y - above.y - above.height;
    };
    await expect.poll(gap).toBeGreaterThan(0);
  });
}

test('a long amount is never cut: a narrow field shows it smaller, a wide one as ever', async ({
  page,
}) => {
  await openGallery(page);
  const field = page.locator('app-gallery-fields .input > input[inputmode="decimal"]').first();
  const look = () =>
    field.evaluate((input: HTMLInputElement) => {
      const { fontFamily, fontSize, fontWeight } = getComputedStyle(input);
      const pen = document.createElement('canvas').getContext('2d')!;
      pen.font = `${fontWeight} ${fontSize} ${fontFamily}`;
      return [pen.measureText(input.value).width > input.clientWidth, parseFloat(fontSize)];
    });
  const resize = (width: string) =>
    field.evaluate((input, size) => (input.parentElement!.style.width = size), width);
  // The size before anything is narrowed. The narrow field must fall below it, and the wide one
  // must return to exactly this.
  const [, usual] = await look();
  await resize('150px');
  await field.fill('1234567890123');
  await expect.poll(look).toEqual([false, expect.any(Number)]);
  expect((await look())[1]).toBeLessThan(usual as number);
  // Half a pixel too little is enough to lose two digits.
  for (let width = 140; width < 150; width++) {
    await resize(`${width}px`);
    await expect.poll(look).toEqual([false, expect.any(Number)]);
  }
  // With room for all the digits again the font must grow back, so the shrinking may not be a
  // one-way step.
  await resize('300px');
  await expect.poll(look).toEqual([false, usual]);

  const column = page.locator('app-gallery-looks .amount-box');
  const widthOf = async (box: Locator) => (await box.boundingBox())!.width;
  expect(await widthOf(column.locator('app-amount'))).toBeLessThanOrEqual(await widthOf(column));
});

for (const language of ['ar', 'en'] as const) {
  test(`a name that is cut keeps its number whole, or leaves it out (${language})`, async ({
    page,
  }) => {
    await openGallery(page, language);
    const name = page.locator('app-gallery-looks bdi.clip');
    // Sets the width and the number, then tells whether the number's box lies between the edges of
    // the name, and gives a picture of the result. The box is found by holding digits only, which
    // is still true after the number has been replaced.
    const drawnWith = async (width: number, number: string) => {
      const isWhole = await name.evaluate(
        (element, [width, number]) => {
          element.style.inlineSize = `${width}px`;
          const boxes = [...element.querySelectorAll('.whole > *')];
          const box = boxes.find(({ textContent }) => /^\d+$/.test(textContent))!;
          box.textContent = number;
          const [inner, outer] = [box.getBoundingClientRect(), element.getBoundingClientRect()];
          return inner.left >= outer.left && inner.right <= outer.right;
        },
        [width, number] as const,
      );
      return { isWhole, picture: (await name.screenshot()).toString('base64') };
    };
    let shown = 0;
    for (let width = 60; width < 200; width += 8) {
      const [one, other] = [await drawnWith(width, '330'), await drawnWith(width, '881')];
      // The two numbers differ in every digit, so equal pictures mean that no part of the number
      // is drawn at this width. That is allowed. If only the first digit showed, a 3 against an 8,
      // the pictures would differ and the box would have to be whole.
      if (one.picture === other.picture) continue;
      // The width stands on both sides only so that a failure names it.
      expect([width, one.isWhole]).toEqual([width, true]);
      shown++;
    }
    // If the number were left out at all widths, the loop would check nothing and still pass.
    expect(shown).toBeGreaterThan(0);
  });
}

test('a row menu works by keyboard and hands the focus back before its entry acts', async ({
  page,
}) => {
  await openGallery(page);
  const button = page.locator('app-row-menu button').first();
  await button.focus();
  await page.keyboard.press('Enter');
  await expect(page.getByRole('menuitem', { name: 'Open invoice' })).toBeFocused();
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Enter');
  await expect(page.getByText('pay 4808')).toBeVisible();
  // The entry has acted and the focus is back on the button, which is why the next Enter opens the
  // menu again without a click.
  await expect(button).toBeFocused();
  await page.keyboard.press('Enter');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('menu')).toBeHidden();
  await expect(button).toBeFocused();
});

test('a search list takes the marked row and nothing that is out of stock', async ({ page }) => {
  await openGallery(page);
  const field = page.locator('app-gallery-lists app-finder input');
  const rows = page.getByRole('listbox').getByRole('option');
  await field.fill('mozz');
  // The single match is out of stock, so Enter takes nothing and the list stays open with its row.
  await page.keyboard.press('Enter');
  await expect(rows).toHaveCount(1);
  await field.fill('cheese');
  await page.keyboard.press('Enter');
  await expect(rows).toHaveCount(2);
  // Enter alone took neither of the two rows. The arrow moves the mark to the one that can be
  // sold, and the next Enter takes it.
  await page.keyboard.press('ArrowUp');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Akkawi cheese, local', { exact: true })).toBeVisible();
  await expect(page.getByRole('listbox')).toBeHidden();
  await expect(field).toBeFocused();
});

test('a dialog keeps the keyboard, and Escape closes one layer at a time', async ({ page }) => {
  await openGallery(page);
  await page.getByRole('button', { name: 'Close Shift' }).click();
  const dialog = page.getByRole('dialog', { name: 'Close Shift' });
  const amount = dialog.getByLabel('Closing Cash Balance');
  await expect(amount).toBeFocused();
  for (let presses = 0; presses < 8; presses++) {
    await page.keyboard.press('Tab');
    // Checked after each press, because a focus that left the dialog for one step could be back by
    // the end.
    expect(await dialog.evaluate((box) => box.contains(document.activeElement))).toBe(true);
  }

  await dialog.getByRole('combobox').click();
  // The open list is the upper layer and takes this Escape for itself. The dialog closes only with
  // the next one.
  await page.keyboard.press('Escape');
  await expect(page.getByRole('listbox')).toBeHidden();
  await expect(dialog).toBeVisible();

  // Selecting text and letting go outside is no click on the backdrop.
  const box = (await amount.boundingBox())!;
  await page.mouse.move(box.x + 40, box.y + 10);
  await page.mouse.down();
  // The press began inside the field and ends near the corner of the window. A backdrop that
  // looked only at where the button was released would close the dialog and lose the entries.
  await page.mouse.move(20, 20);
  await page.mouse.up();
  await expect(dialog).toBeVisible();

  await page.keyboard.press('Escape');
  await expect(dialog).toBeHidden();
  await expect(page.getByRole('button', { name: 'Close Shift' })).toBeFocused();
});

test('a refused question keeps the focus, and a report of a dialog lies over it', async ({
  page,
}) => {
  await openGallery(page);
  await page.getByRole('button', { name: 'Close Shift' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Close Shift' }).click();
  const close = page.getByRole('alertdialog').getByRole('button', { name: 'Close short' });
  await close.click();
  await expect(page.getByText('The server does not answer.')).toBeVisible();
  // After the refusal the question stays open with the focus on the same button, so another try
  // needs only a key.
  await expect(close).toBeFocused();
  await page.getByRole('button', { name: 'Count again' }).click();
  await expect(page.getByRole('alertdialog')).toBeHidden();
  // Closes the dialog under the question as well, since it would otherwise cover the button that
  // comes next.
  await page.keyboard.press('Escape');

  await page.getByRole('button', { name: 'dock="right"' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Print', exact: true }).click();
  const report = page.getByRole('alert').filter({ hasText: 'No printer' });
  // A click waits until nothing else covers its target, so it succeeds only if the report lies
  // above the dialog. Closing the report must then leave the dialog open.
  await report.getByRole('button', { name: 'Close' }).click();
  await expect(report).toBeHidden();
  await expect(page.getByRole('dialog')).toBeVisible();
});

test('a number field takes figures as people write them', async ({ page }) => {
  await openGallery(page);
  const field = page.getByLabel('Price', { exact: true });
  // A comma can be either sign: in 12,5 it parts the decimals, in 1,400 the thousands. The last
  // row relies on the one before it, as a lone minus is no number and the field goes back to 1400.
  for (const [keys, value] of [
    ['2.5', '2.5'],
    ['12,5', '12.5'],
    ['١٢٫٥', '12.5'],
    ['SYP 1,400', '1400'],
    ['-', '1400'],
  ] as const) {
    // The field is not emptied between the rows, so entering it has to select the old value.
    // Otherwise 12,5 would be added to the 2.5 already there.
    await field.click();
    await page.keyboard.type(keys);
    await page.keyboard.press('Tab');
    await expect(field).toHaveValue(value);
  }

  await field.click();
  // Arrives in one piece and without key presses, as a paste does. The letters and the comma must
  // go at once, before the field is left.
  await page.keyboard.insertText('SYP 1,260');
  await expect(field).toHaveValue('1260');
  const scrolled = await page.evaluate(() => scrollY);
  // The pointer still rests on the focused field. The wheel has to move the page by its full 100
  // pixels and leave the number alone.
  await page.mouse.wheel(0, 100);
  await expect.poll(() => page.evaluate(() => scrollY)).toBe(scrolled + 100);
  await expect(field).toHaveValue('1260');
});

test('a date that is half typed is neither today nor the day before', async ({ page }) => {
  await openGallery(page);
  const field = page.getByLabel('Sale date', { exact: true }).first();
  await field.fill('2026-03-07');
  // The click lands near the left edge, on the month, so Backspace clears that part and leaves the
  // day and the year.
  await field.click({ position: { x: 12, y: 12 } });
  await page.keyboard.press('Backspace');
  await expect(field).toHaveAttribute('aria-invalid', 'true');
  // A half typed date has an empty value, just like a field that was never filled. Only `badInput`
  // tells the two apart.
  await expect(field).toHaveJSProperty('validity.badInput', true);
  // Completes the month, and 2026-03-07 becomes 2026-04-07: the other parts were kept while the
  // date was invalid.
  await page.keyboard.type('04');
  await expect(field).toHaveValue('2026-04-07');
  await expect(field).not.toHaveAttribute('aria-invalid');
});

test('Enter leads through a form', async ({ page }) => {
  await openGallery(page);
  await page.getByLabel('Client Name').click();
  // The order counts, since each Enter starts from the field that the one before it reached.
  for (const next of ['Phone Number', 'Price']) {
    await page.keyboard.press('Enter');
    await expect(page.getByLabel(next, { exact: true })).toBeFocused();
  }
});
