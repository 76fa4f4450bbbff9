/*
 * Checks the ways a code can reach the cart: a hand scanner on the barcode field, in other fields
 * and on another page, a label from the scale, and a phone's camera. The camera is a video file
 * showing the code of the tea, written before the tests start and handed to the browser by its
 * start arguments. Most checks compare the lines of the cart, where a box and a single piece of
 * the same tea are separate lines under one name.
 */
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { writeBarcodeVideo } from './support/barcode-video.ts';
import { scan } from './support/scan.ts';
import { expect, test } from './support/shop.ts';
import { openTill } from './support/till.ts';

const tea = '6210010000011';
const teaBox = '6210010001018';
/**
 * The process number keeps test workers running side by side from writing over each other's video.
 */
const video = join(tmpdir(), `sale-${process.pid}.y4m`);

// The first two arguments give the browser a pretend camera and grant its use without asking, the
// third names the film it plays. It must be the same path that is written below.
test.use({
  browserArgs: [
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    `--use-file-for-fake-video-capture=${video}`,
  ],
});
test.beforeAll(() => writeBarcodeVideo(video, tea));

const words = {
  ar: { bar: 'امسح الباركود أو اكتبه لإضافة مادة...' },
  en: { bar: 'Scan or type a barcode to add product...' },
};

for (const language of ['ar', 'en'] as const) {
  test(`the barcode field waits for the scanner, and knows names too (${language})`, async ({
    page,
    store,
  }) => {
    const till = await openTill(page, store, { language });
    const bar = page.getByRole('combobox', { name: words[language].bar });
    await expect(bar).toBeFocused();
    await till.scan(tea, teaBox);
    // The computer is set to Arabic; the scanner presses the same keys.
    await scan(page, tea, { layout: 'arabic' });
    // Some scanners send no Enter, so the code has to be recognised without one.
    await scan(page, tea, { enter: false });
    // Three scans of the piece and one of the box. The box line is changed below as further boxes
    // are scanned.
    const expected = ['شاي سيلاني 450 غ × 3', 'شاي سيلاني 450 غ × 1'];
    await expect.poll(() => till.lines()).toEqual(expected);

    // Letters already in the field must not become part of the code scanned after Control+f.
    await till.type('شاي');
    await till.press('Control+f');
    await till.scan(teaBox);
    expected[1] = 'شاي سيلاني 450 غ × 2';
    await expect.poll(() => till.lines()).toEqual(expected);

    await till.type('زيت');
    await expect(page.getByRole('listbox')).toContainText('زيت زيتون بكر 1 ل');
    await till.press('Enter');
    await expect.poll(() => till.lines()).toHaveLength(3);

    // The search of a line knows boxes too, and takes one scan after the other.
    await till.press('F2');
    // Three lines are numbered 0 to 2, so the new one is 3.
    await expect(page.locator(':focus')).toHaveId('search-input-3');
    await till.scan(teaBox, teaBox);
    expected[1] = 'شاي سيلاني 450 غ × 4';
    // The scans went to the existing box line, 2 + 2 = 4. Just the first two lines are compared,
    // as the others don't matter here.
    await expect.poll(async () => (await till.lines()).slice(0, 2)).toEqual(expected);

    await page.locator('#qty-input-0').click();
    await till.scan(tea);
    // One more piece, 3 + 1, rather than thirteen digits typed into the quantity.
    await expect(page.locator('#qty-input-0')).toHaveValue('4');
    await page.getByRole('heading', { level: 2 }).first().click();
    // A click on something that takes no input gives the focus back to the barcode field, ready
    // for the next scan.
    await expect(bar).toBeFocused();
  });
}

test('a scan on another page is sold, and only once', async ({ page, store }) => {
  const till = await openTill(page, store);
  await page.goto('/#/clients');
  // The address changes before the page does.
  await page.locator('app-clients').waitFor();
  await till.scan(tea);
  await expect.poll(() => till.lines()).toEqual(['شاي سيلاني 450 غ × 1']);
  // A code left in the address could be sold again by a reload.
  await expect(page).not.toHaveURL(/barcode/);
});

test('a pack from the scale costs what its label says', async ({ page, store }) => {
  const settings = { enabled: true, mode: 'price', decimalPlaces: 2 };
  // Runs before the page's own scripts, so the settings are there when the till first reads them.
  // They are passed as an argument, since the function runs in the browser and can't see the
  // variables here.
  await page.addInitScript(
    (text) => localStorage.setItem('tavro_scale_settings', text),
    JSON.stringify(settings),
  );
  const till = await openTill(page, store);
  // The cheese is 00012 on the scale; the packs cost 4.75 and 2.30.
  await till.scan('2100012004756', '2100012002301');
  // In 2100012004756 the digits 00475 before the last one are the price, with two decimals 4.75.
  // With 2.30 from the other label that makes 7.05.
  await expect(till.total).toHaveText('$7.05');
  await till.sell();
  const [sale] = await till.bookedSales();
  expect(sale).toMatchObject({ totalAmount: 7.05, paymentStatus: 'PAID' });
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true });

  test('the camera sells what it sees', async ({ page, store }) => {
    test.slow();
    const till = await openTill(page, store);
    await page.getByTitle('مسح بالكاميرا').last().tap();
    // The film goes on showing the code, yet one piece is sold and the camera closes.
    await expect.poll(() => till.lines()).toEqual(['شاي سيلاني 450 غ × 1']);
    await expect(page.getByRole('dialog')).toBeHidden();
  });

  test('a refused sale is seen over the camera', async ({ page, store }) => {
    // Makes the camera stay open after a scan, so that it is still there when the refusal comes.
    await page.addInitScript(() => localStorage.setItem('tavro.cameraScan.keepScanning', 'true'));
    const till = await openTill(page, store);
    const camera = page.getByRole('dialog', { name: 'مسح بالكاميرا' });
    // Refuses the sale, but not before the camera is open: the message has to appear while the
    // camera covers the page.
    await page.route('**/api/sales', async (route) => {
      await camera.waitFor();
      await route.fulfill({ status: 409, json: { message: 'Refused' } });
    });
    await till.scan(tea);
    await till.press('F9');
    await till.confirmation.waitFor();
    await till.press('Enter');
    await page.getByTitle('مسح بالكاميرا').last().tap();
    await expect(till.confirmation).toContainText('Refused');
    // A tap needs the button to be reachable, so this also shows that the confirmation lies above
    // the camera.
    await till.confirmation.getByRole('button', { name: 'إلغاء' }).tap();
    await expect(till.confirmation).toBeHidden();
    await expect(camera).toBeVisible();
  });
});
