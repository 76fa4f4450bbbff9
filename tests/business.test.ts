/*
 * Goes through three separate jobs of a shop: taking in a repair, quoting a price and paying a
 * worker. The repair and the payment follow one pattern: the reply to the first save is lost, the
 * dialog says that the entry may already be recorded, and the same button is pressed again. That
 * second press has to finish the job without making a second entry. The quotation starts from an
 * empty store instead and checks how a price in pounds is offered in dollars.
 */
import type { Product } from '../src/app/core/records/catalogue.ts';
import type { Worker } from '../src/app/core/records/workers.ts';
import { aProduct } from '../store-server/support/catalogue.ts';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { text } from './support/texts.ts';
import { callStore } from './support/till.ts';

test('a device is taken in once though the reply got lost, and its owner gets a receipt', async ({
  context,
  page,
  store,
}) => {
  // The print dialog would wait for somebody.
  await context.addInitScript(() => (window.print = () => undefined));
  await signIn(page, 'admin', { language: 'en', address: '/repair-tickets' });
  // Looked up anew at each use, so after saving it means the new ticket and not the row that was
  // first before.
  const newest = page.locator('tbody tr').first();
  await newest.waitFor();
  await expectAccessible(page);

  store.faults.once('POST /repair-tickets', { loseReply: true });
  await page.getByRole('button', { name: 'New Repair' }).click();
  await expect(page.getByLabel('Customer name')).toBeFocused();
  await page.keyboard.type('Samer', { delay: 40 });
  // Enter has to carry the focus on to the next field, since the number is typed without choosing
  // one.
  await page.keyboard.press('Enter');
  await page.keyboard.type('0944 21', { delay: 40 });
  await page.getByLabel('Estimated cost').fill('40');
  const save = page.getByRole('button', { name: 'Save & Print Receipt' });
  await save.click();
  await expect(page.getByRole('dialog')).toContainText('may already be recorded');
  // The receipt is expected from the second press. The wait begins before it, so that the popup
  // cannot slip by.
  const opened = page.waitForEvent('popup');
  await save.click();
  const receipt = await opened;
  await expect(receipt.locator('body')).toContainText('Samer');
  await expect(receipt.locator('body')).toContainText('40 USD');
  await receipt.close();

  await expect(newest).toContainText('Samer');
  // Two presses, one ticket: a repeated save that made another would give a count of 2.
  await expect(page.getByText('Samer')).toHaveCount(1);
  await newest.getByRole('combobox').selectOption('Ready');
  await expect(page.locator('.toast')).toContainText('Status updated');
  await newest.getByText('Samer').click();
  await expectAccessible(page, '.dialog');
  await page.getByRole('button', { name: 'Delivered', exact: true }).click();
  await expect(newest.getByRole('combobox')).toHaveValue('DELIVERED');
});

test.describe('a new shop that keeps its books in pounds', () => {
  test.use({ storeStart: 'empty' });

  test('offers goods in dollars, on one sheet', async ({ page, store }) => {
    const call = <T>(request: string, body?: unknown) =>
      callStore<T>(store, 'admin', request, body);
    const shop = { baseCurrency: 'SYP', appName: 'محل', phone: '', address: '' };
    await call('POST /installation-setup/complete', shop);
    await call('PUT /exchange-rate-settings', { rate: 140 });
    const tea = await call<Product>('POST /products', aProduct());
    const packagingId = tea.packagings[0]!.id;
    // 700 pounds at 140 to the dollar are 5 dollars, so three pieces have to come to $15.00 on the
    // offer.
    await call('PUT /price-lists/1/packagings', { packagingId, price: 700, currency: 'SYP' });

    // Has to stand before signIn, because such a script runs ahead of the page's own and only on
    // pages loaded after it was added.
    await page.addInitScript(() => {
      localStorage.setItem('currency_mode', 'USD');
      localStorage.setItem('currency_rate', '140');
    });
    await signIn(page, 'admin', { language: 'ar', address: '/quotations' });
    const button = (key: Parameters<typeof text>[1]) =>
      page.getByRole('button', { name: text('ar', key), exact: true });
    await button('newQuotation').first().click();
    await page.getByRole('combobox').nth(1).click();
    await page.getByRole('option', { name: 'شاي أسود' }).click();
    await page.getByRole('spinbutton').first().fill('3');
    await expectAccessible(page);
    await button('createQuotation').click();
    const offer = page.getByRole('dialog');
    await expect(offer).toContainText('شاي أسود');
    await expect(offer).toContainText('$15.00');
    await expectAccessible(page, '.dialog');
    const sheet = await page.pdf({ preferCSSPageSize: true });
    // Counts the page objects in the raw PDF. Latin-1 gives one character for each byte, and the
    // \b keeps the '/Pages' entry of the page tree out of the count.
    expect(sheet.toString('latin1').match(/\/Type\s*\/Page\b/g)).toHaveLength(1);
  });
});

test('a worker earns by what was sold, and is paid once though the reply got lost', async ({
  page,
  store,
}) => {
  const call = <T>(request: string, body?: unknown) => callStore<T>(store, 'admin', request, body);
  await call('POST /workers', { name: 'Aya', serviceRate: 50, goodsRate: 0, active: true });
  const aya = (await call<Worker[]>('GET /workers')).find(({ name }) => name === 'Aya')!;
  const haircut = await call<Product>(
    'POST /products',
    aProduct({ name: 'Haircut', trackStock: false }),
  );
  await call('POST /sales', {
    items: [{ productId: haircut.id, quantity: 1, unitPrice: 20, workerId: aya.id }],
    ...{ currencyMode: 'USD', currencyRate: 1, paidAmount: 20, discountType: 'NONE' },
  });

  await signIn(page, 'admin', { language: 'en', address: '/workers' });
  const row = page.getByRole('row', { name: 'Aya' });
  // 50 percent of the 20 dollars sold are 10. The rate for goods is 0, so the amount also shows
  // that the haircut was counted as a service.
  await expect(row).toContainText('$10.00');
  await expectAccessible(page);
  // Taken after the sale, so that its 20 dollars do not get into the difference.
  const before = store.books().cash.USD;
  // The star stands in the place of the worker's id.
  store.faults.once('POST /workers/*/payments', { loseReply: true });
  await row.getByRole('button', { name: 'Pay / advance' }).click();
  await expect(page.getByLabel('Amount')).toHaveValue('10');
  const pay = page.getByRole('button', { name: 'Record payment' });
  await pay.click();
  await expect(page.getByRole('dialog')).toContainText('may already be recorded');
  await pay.click();
  await expect(page.getByRole('dialog')).toBeHidden();
  // One payment takes 10 dollars out of the drawer; booked twice, it would be 20.
  expect(before - store.books().cash.USD).toBeCloseTo(10);

  await row.getByRole('button', { name: 'Statement' }).click();
  await expect(page.getByRole('dialog')).toContainText('Haircut');
  await expectAccessible(page, '.dialog');
  expect(store.books().faults).toEqual([]);
});
