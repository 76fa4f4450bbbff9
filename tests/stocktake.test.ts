/*
 * Runs a whole stocktake in which one product is 3 pieces short and another is sold while the
 * count is open. The expected quantities come from the stock read at the start, so the sale has to
 * fall between the two counts. The approved result and the item ledger must then show the
 * shortage, but not the sale, as a difference.
 */
import type { ProductLookupItem } from '../src/app/core/records/catalogue.ts';
import { aProduct } from '../store-server/support/catalogue.ts';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { scan } from './support/scan.ts';
import { expect, test } from './support/shop.ts';
import { callStore } from './support/till.ts';

test('a blind count is left, taken up again, and tells what is missing from what was sold', async ({
  page,
  store,
}) => {
  const products = await callStore<ProductLookupItem[]>(store, 'admin', 'GET /products/lookup');
  // A barcode is needed for scanning, and more than 9 pieces leave room for taking away 3 or 2.
  const stocked = products.filter(({ barcode, quantityInStock }) => barcode && quantityInStock > 9);
  const [missing, sold] = [stocked[0]!, stocked.at(-1)!];
  // Four packagings give the row many fields, which makes it the hardest to fit on a narrow
  // screen.
  const packagings = [1, 6, 12, 144].map((conversionFactor) => ({
    name: `by ${conversionFactor}`,
    conversionFactor,
    isDefault: conversionFactor === 1,
  }));
  const packed = aProduct({ name: 'أباريق', baseUnit: 'by 1', packagings });
  await callStore(store, 'admin', 'POST /products', packed);
  await signIn(page, 'admin', { language: 'en', address: '/stock-reconciliation' });
  const button = (name: string | RegExp) => page.getByRole('button', { name });
  const row = (name: string) => page.getByRole('row').filter({ hasText: name });

  await button('Start Stocktake').click();
  const { width, height } = page.viewportSize()!;
  await page.setViewportSize({ width: 800, height });
  // A field that lies under another cannot be clicked.
  for (const field of await row(packed.name).getByRole('spinbutton').all()) await field.click();
  await page.setViewportSize({ width, height });
  await scan(page, missing.barcode!);
  const pieces = row(missing.name).getByRole('spinbutton', { name: 'Actual Qty' });
  await expect(pieces).toBeFocused();
  await expectAccessible(page);
  // The count is left with this 1 entered, so that leaving has to be confirmed.
  await page.keyboard.type('1', { delay: 40 });
  await page.evaluate(() => (location.hash = '#/item-ledger'));
  await button('Leave anyway').click();
  await page.getByRole('heading', { name: 'Item Ledger' }).waitFor();

  await page.evaluate(() => (location.hash = '#/stock-reconciliation'));
  await button('Resume Session').click();
  const count = async ({ name, barcode }: ProductLookupItem, quantity: number) => {
    await scan(page, barcode!);
    const field = row(name).getByRole('spinbutton', { name: 'Actual Qty' });
    // The scan must lead to an empty field, also for the product where 1 was typed before leaving.
    await expect(field).toHaveValue('');
    await field.fill(String(quantity));
  };
  await count(missing, missing.quantityInStock - 3);
  // Sold after the stock was read and before this product is counted: with 10 pieces at first, 2
  // sold and 8 counted, nothing is missing and the row says it is covered.
  await callStore(store, 'admin', 'POST /sales', {
    items: [{ productId: sold.id, quantity: 2, unitPrice: 1 }],
    currencyMode: 'USD',
    currencyRate: 1,
    paidAmount: 2,
    discountType: 'NONE',
  });
  await count(sold, sold.quantityInStock - 2);
  await button(/^Approve Stocktake/).click();
  await button('Confirm').click();
  await page.getByRole('heading', { name: 'Stocktake approved' }).waitFor();
  // The expected text has a true minus sign, not a hyphen.
  await expect(row(missing.name)).toContainText('−3');
  await expect(row(sold.name)).toContainText('Covered');
  await expectAccessible(page);

  await page.evaluate(() => (location.hash = '#/item-ledger'));
  await page.getByRole('combobox').fill(missing.name);
  await page.getByRole('option').first().click();
  // The last stocktake row of the ledger must carry the same shortage as the approved count.
  await expect(row('Stocktake difference').last()).toContainText('−3');
  await expectAccessible(page);
  expect(store.books().faults).toEqual([]);
});
