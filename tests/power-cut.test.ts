/*
 * Leaves three unfinished things on a device, cuts its power, starts it again and looks for all
 * three. The sale must reach the store, the held cart must open again, and the delivery must offer
 * to be resumed.
 */
import { signIn } from './support/people.ts';
import { Device } from './support/power-cut.ts';
import { expect, test } from './support/shop.ts';
import { openTill, Till } from './support/till.ts';

const tea = { id: 2, barcode: '6210010000011' };

test('a sale, a held cart and a delivery in the making outlast a power cut', async ({
  baseURL,
  store,
  storePort,
}) => {
  test.slow();
  const device = new Device(baseURL!, storePort);
  try {
    const page = await device.start();
    const till = await openTill(page, store, { language: 'en' });
    const stock = store.books().stock(tea.id);
    // Keeps the sale from getting through before the cut, so it has to come from what the device
    // kept.
    const silence = store.faults.always('POST /sales', { gone: true });
    await till.scan(tea.barcode);
    await expect(till.total).toHaveText('$2.75');
    await till.press('F7');
    await till.scan(tea.barcode);
    await till.sell();
    await page.goto('/#/purchases');
    await page.getByRole('button', { name: 'New Purchase' }).click();
    const entry = page.getByRole('dialog', { name: 'New Purchase' });
    await entry.getByLabel('Supplier').selectOption({ index: 1 });
    // It is kept once nothing more is typed.
    await page.waitForTimeout(800);
    await device.cutPower();

    silence.lift();
    const next = await device.start();
    // Who was signed in may be gone with the power as well.
    await signIn(next, 'admin', { language: 'en', address: '/purchases' });
    await next.getByRole('button', { name: 'Resume' }).waitFor();
    // Measured against the stock before the first scan: the sale counts one packet, and the held
    // cart none.
    await expect.poll(() => stock - store.books().stock(tea.id)).toBe(1);
    await next.goto('/');
    await next.getByTitle(/Resume held sale/).click();
    await expect(new Till(next, store, 'en').total).toHaveText('$2.75');
  } finally {
    // Runs after a failure too, so no device is left behind.
    await device.scrap();
  }
});
