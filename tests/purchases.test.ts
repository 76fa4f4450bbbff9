/*
 * Follows one purchase from a supplier through its whole life in the browser, and checks after
 * each stage what it did to the supplier's balance, the cash, the stock and the cost of the goods.
 * The store starts empty, so setup, exchange rate, shift, products and supplier are first made by
 * direct calls to the server. After that the purchase is entered by scanner and keyboard, and each
 * stage works on the figures left by the last. A separate phone test, on sample data, checks that
 * a price field stays uncovered while it is typed in.
 */
import type { Supplier } from '../src/app/core/records/accounts.ts';
import type { Product } from '../src/app/core/records/catalogue.ts';
import { aProduct } from '../store-server/support/catalogue.ts';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { scan } from './support/scan.ts';
import { expect, test } from './support/shop.ts';
import { callStore } from './support/till.ts';

test.use({ storeStart: 'empty' });

test('a delivery in pounds is resumed after a reload, paid in part, corrected and partly sent back', async ({
  page,
  store,
}) => {
  test.slow();
  const call = <T>(request: string, body?: unknown) => callStore<T>(store, 'admin', request, body);
  // An empty store has to be set up before the rest. The rate and the open shift come next, since
  // the purchase is made in pounds and paid out of the cash.
  await call('POST /installation-setup/complete', {
    ...{ baseCurrency: 'USD', appName: 'Shop', phone: '', address: '' },
  });
  await call('PUT /exchange-rate-settings', { rate: 14_000 });
  await call('POST /shifts/open', { startingCash: 0, currencyMode: 'USD', currencyRate: 1 });
  const makeProduct = (name: string, barcode: string) =>
    call<Product>('POST /products', aProduct({ name, barcode, openingQuantity: 10 }));
  const tea = await makeProduct('Tea', '6210000000014');
  const rice = await makeProduct('Rice', '6210000000021');
  // The supplier's currency makes the form take the costs as pounds; none is chosen on the page.
  const { id } = await call<Supplier>('POST /suppliers', {
    name: 'Sami',
    preferredCurrency: 'SYP',
  });
  // Gives the balance owed in dollars, the cash in pounds, the pieces of tea in stock and the cost
  // of one. Balance and cost are rounded to cents, so that the exact comparisons below don't trip
  // over fractions.
  const standing = async () => {
    const { balance } = await call<Supplier>(`GET /suppliers/${id}`);
    const { costPrice, quantityInStock } = await call<Product>(`GET /products/${tea.id}`);
    expect(store.books().faults).toEqual([]);
    const round = (amount: number) => Math.round(amount * 100) / 100;
    return [round(balance), store.books().cash.SYP, quantityInStock, round(costPrice)];
  };

  await signIn(page, 'admin', { language: 'en', address: '/purchases' });
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
  const dialog = (name: string | RegExp) => page.getByRole('dialog', { name });
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  /** From one search to the next, as the invoice is read out. */
  const enter = async ({ barcode }: Product, quantity: string, cost: string) => {
    // The keys go to whatever has the focus, so each part waits for its field first. Without that
    // the code or the quantity could land in the wrong one.
    await page.locator('[id^=purchase-search]:focus').waitFor();
    await scan(page, barcode!);
    await page.locator('[id^=purchase-qty]:focus').waitFor();
    await page.keyboard.type(quantity, { delay: 40 });
    await press('Enter');
    await page.keyboard.type(cost, { delay: 40 });
    await press('Enter', 'Enter', 'Enter', 'Enter');
  };

  await button('New Purchase').first().click();
  await dialog('New Purchase').getByLabel('Supplier').selectOption('Sami');
  await press('F2');
  await enter(tea, '20', '42000');
  // The draft is saved on its own some time after the typing. Reloading before the cost is in it
  // would leave nothing to resume.
  await expect
    .poll(() => page.evaluate(() => localStorage.getItem('tavro_purchase_draft_v1')))
    .toContain('42000');
  await page.reload();
  await button('Resume').click();
  // 20 pieces at 42,000 make 840,000: quantity and cost have both survived the reload.
  await expect(dialog('New Purchase')).toContainText('SYP 840,000');
  await press('F2');
  await enter(rice, '5', '56000');
  // Escape must leave the purchase itself open, as the extra costs are added to it next.
  await press('Escape');
  await button('Extra costs').click();
  await button('Transport').click();
  const transport = page.getByRole('spinbutton', { name: 'Amount', exact: true });
  await expect(transport).toBeFocused();
  await transport.fill('56000');
  await expectAccessible(page);

  // 1,120,000 for the goods and a twentieth of it for transport: 3 dollars of tea cost 3.15.
  await press('F9');
  await button('Click to buy on credit').click();
  const paidNow = page.getByRole('spinbutton', { name: 'Amount Paid Now' });
  await paidNow.fill('420000');
  await expectAccessible(page);
  await press('Enter');
  // 1,120,000 less the 420,000 paid now leaves 700,000 owing.
  await expect(dialog('Purchase Receipt')).toContainText('SYP 700,000');
  await press('Escape');
  // The 700,000 owed are 50 dollars at 14,000. The cash is down by 420,000 for the goods and
  // 56,000 for transport. The tea's cost is an average over old and new stock: 20 pieces at 3.15
  // and the 10 opening ones, which fits a cost of 2 for those, give 83 / 30 = 2.77.
  expect(await standing()).toEqual([50, -476_000, 30, 2.77]);

  const choose = async (item: string) => {
    await button('More actions').click();
    await page.getByRole('menuitem', { name: item }).click();
  };
  await choose('Edit Purchase');
  await page.getByRole('spinbutton', { name: 'Rate' }).fill('17500');
  await press('F9');
  await dialog('Confirm Changes').waitFor();
  // Set just before the Enter that sends the change, so that this request is the one left without
  // a reply. The cashier then closes the message, comes back to the amount and sends again with
  // Enter; the figures below show that the change counted once.
  store.faults.once('PUT /purchases/*', { loseReply: true });
  await press('Enter');
  await expect(button('Close').last()).toBeFocused();
  await press('Enter');
  await expect(paidNow).toBeFocused();
  await press('Enter');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // At 17,500 the same 700,000 are 40 dollars, while the pounds in the cash don't move. Tea now
  // costs 2.40, with transport 2.52, and (20 + 50.40) / 30 is 2.35.
  expect(await standing()).toEqual([40, -476_000, 30, 2.35]);

  await choose('Return Items');
  await page.getByRole('spinbutton', { name: /Tea/ }).fill('5');
  await button('Process Return').click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  // Five pieces go back at 2.40, the price without transport, so the debt falls by 12 to 28. Stock
  // falls to 25 and the average cost stays.
  expect(await standing()).toEqual([28, -476_000, 25, 2.35]);
});

test.describe('on a phone', () => {
  test.use({
    storeStart: 'sample',
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
  });

  test('the selling price is typed in sight', async ({ page, store }) => {
    await callStore(store, 'admin', 'POST /shifts/open', {
      ...{ startingCash: 0, currencyMode: 'USD', currencyRate: 1 },
    });
    await signIn(page, 'admin', { language: 'ar', address: '/purchases' });
    await page.getByRole('button', { name: 'شراء جديد' }).first().click();
    // Each code but the first is scanned while the cursor is in the quantity of the line before,
    // and must open a new line instead of being typed there.
    for (const [index, barcode] of ['6210010000011', '6210010001056', '6210010000042'].entries()) {
      await scan(page, barcode);
      await expect(page.locator(`#purchase-qty-${index}`)).toBeFocused();
    }
    const price = page.locator('#purchase-sell-2');
    await price.tap();
    await page.keyboard.type('1850');
    // Neither the camera's button nor the total lies over it.
    const isInSight = await price.evaluate((field) => {
      const { left, right, top, bottom } = field.getBoundingClientRect();
      // Looks at four points, 2 pixels inside the corners, and asks which element lies on top.
      // Anything covering a corner would be found there in place of the field.
      return [left + 2, right - 2].every((x) =>
        [top + 2, bottom - 2].every((y) => document.elementFromPoint(x, y) === field),
      );
    });
    expect(isInSight).toBe(true);
  });
});
