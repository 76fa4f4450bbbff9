/*
 * Sells at the touch till by scale, scanner and keyboard, first with the store server and then
 * without it. Sign-in, currency and scale settings are laid down before the till loads; the prices
 * on the page are then in Syrian pounds, while the stock and the booked sales are read straight
 * from the server. The sale made offline counts only when it turns up there after the connection
 * returns.
 */
import type { Product } from '../src/app/core/records/catalogue';
import type { PagedResult } from '../src/app/core/records/server';
import type { Sale } from '../src/app/core/records/sales';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { scan } from './support/scan.ts';
import { expect, test } from './support/shop.ts';
import { text } from './support/texts.ts';
import { callStore, reconnect } from './support/till.ts';

const tea = '6210010000011';
const cheese = 'جبنة عكاوي';

test('the touch till weighs, sells and goes on without the server', async ({ page, store }) => {
  const say = (key: Parameters<typeof text>[1]) => text('ar', key);
  const shift = { startingCash: 0, currencyMode: 'USD', currencyRate: 1 };
  await callStore(store, 'admin', 'POST /shifts/open', shift);
  const stockOf = async (name: string) => {
    const search = `GET /products?search=${encodeURIComponent(name)}`;
    const { content } = await callStore<PagedResult<Product>>(store, 'admin', search);
    return content[0]!.quantityInStock;
  };
  const before = await stockOf(cheese);

  await page.addInitScript(() => {
    localStorage.setItem('currency_mode', 'SYP');
    localStorage.setItem('currency_rate', '140');
    const scale = { enabled: true, comPort: 'COM3', baudRate: 9600 };
    localStorage.setItem('tavro_scale_connection_settings', JSON.stringify(scale));
  });
  await signIn(page, 'admin');
  // The new query makes this a full load, not just a change of hash.
  await page.goto('/?shell#/table-orders');
  await page.getByRole('tab', { name: say('quickSale') }).click();

  const card = (name: string) => page.locator('app-tap-card', { hasText: name }).first();
  const lines = page.locator('[appQuickSaleLine]');
  const dialog = page.getByRole('dialog');
  const sold = page.getByRole('alertdialog', { name: say('quickSaleComplete') });
  const press = (key: Parameters<typeof text>[1]) =>
    page.getByRole('button', { name: say(key) }).click();

  // A picture from this computer, shrunk for the card.
  await card(cheese).getByTitle(say('editPrice')).click();
  // Listening starts before the click that opens the chooser, or the event could be missed.
  const chooser = page.waitForEvent('filechooser');
  await page.getByRole('menuitem', { name: say('productImageSet') }).click();
  await (await chooser).setFiles('public/assets/icons/icon-512x512.png');
  await press('save');
  await expect(dialog).toBeHidden();
  const picture = card(cheese).getByRole('presentation');
  // The icon is 512 pixels wide and the card's copy 256; polled, as the width is 0 until the
  // picture has loaded.
  await expect.poll(() => picture.evaluate((img: HTMLImageElement) => img.naturalWidth)).toBe(256);

  await card(cheese).locator('.pick').click();
  await expect(dialog).toContainText(say('weighingWaiting'));
  await page.evaluate(() => window.standInShell!.weigh({ value: 0.75, stable: true, unit: 'kg' }));
  await expect(dialog.getByRole('spinbutton')).toHaveValue('0.75');
  await page.keyboard.press('Enter');
  await expect(lines).toHaveCount(1);
  await scan(page, tea);
  await expect(lines).toHaveCount(2);
  await expectAccessible(page, 'main');

  await press('confirmCheckout');
  // Cheese at 770 a kilogram makes 577.5 for 0.75 kg, and tea adds 385: 962.5, shown as 963. A
  // second tea makes 1347.5, shown as 1348.
  await expect(page.locator('#qs-amount-charge-input')).toHaveValue('963');
  // Into the amount, which stays one.
  await scan(page, tea);
  await expect(page.locator('#qs-amount-charge-input')).toHaveValue('1348');
  await expectAccessible(page, '.dialog');
  await press('confirmAndPay');
  await expect(sold).toContainText('SYP 1,348');
  await page.keyboard.press('Enter');
  await expect(sold).toBeHidden();
  await expect(lines).toHaveCount(0);
  // Stock falls by the weight sold, not by one piece.
  expect(await stockOf(cheese)).toBeCloseTo(before - 0.75);

  await store.goAway();
  // No scale reading comes this time; the weight is typed, 1 kg for 770.
  await card(cheese).locator('.pick').click();
  await page.keyboard.type('1', { delay: 40 });
  await page.keyboard.press('Enter');
  await press('confirmCheckout');
  await press('confirmAndPay');
  await expect(sold).toContainText('SYP 770');
  await page.keyboard.press('Enter');
  await expect(sold).toBeHidden();
  await store.comeBack();
  const sales = async () => {
    const { content } = await callStore<PagedResult<Sale>>(store, 'admin', 'GET /sales?size=2');
    return content.map(({ totalAmount, paymentStatus }) => [totalAmount, paymentStatus]);
  };
  await reconnect(page);
  // Newest first. Had the offline sale been booked twice, 770 would stand in both rows and 1348
  // would be gone.
  await expect.poll(sales).toEqual([
    [770, 'PAID'],
    [1348, 'PAID'],
  ]);
  expect(store.books().faults).toEqual([]);
});
