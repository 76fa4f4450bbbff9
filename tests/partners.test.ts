/*
 * Keeps the books of a new shop through two stories: partners who join, withdraw and leave, and a
 * fridge that is bought, worn down and sold. Both begin with an empty store that is set up through
 * its interface. The dialogs are then worked as a person would, and the figures on the pages are
 * held against those of the store. The amounts build on one another, so the order of the steps is
 * part of the expected result.
 */
import type { Locator, Page } from '@playwright/test';

import type { Product } from '../src/app/core/records/catalogue';
import type { EquityStatement, Shareholder } from '../src/app/core/records/equity';
import type { CurrencyCode } from '../src/app/core/records/values';
import { localTime } from '../store-server/money.ts';
import type { RunningStore } from '../store-server/store.ts';
import { aProduct } from '../store-server/support/catalogue.ts';
import { expectAccessible } from './support/accessibility.ts';
import { signIn } from './support/people.ts';
import { expect, test } from './support/shop.ts';
import { callStore } from './support/till.ts';

// Nothing is set up in such a store, which is why both tests call openBooks before anybody signs
// in.
test.use({ storeStart: 'empty' });

/** A shop on its first day, at 100 pounds for a dollar. */
async function openBooks(store: RunningStore, baseCurrency: CurrencyCode) {
  // The type parameter is the caller's word for the shape of the reply; nothing checks it here.
  const call = <T>(request: string, body?: unknown) => callStore<T>(store, 'admin', request, body);
  const shop = { baseCurrency, appName: 'Shop', phone: '', address: '' };
  await call('POST /installation-setup/complete', shop);
  await call('PUT /exchange-rate-settings', { rate: 100 });
  return call;
}

/** Steps that take amounts by keyboard, as slowly as a hand: what comes faster is a scan. */
class Steps {
  readonly dialog: Locator;
  private readonly page: Page;

  constructor(page: Page) {
    this.page = page;
    this.dialog = page.getByRole('dialog');
  }

  async type(text: string): Promise<void> {
    // Keys go to whatever has the focus, so typing waits until the first field of the step has it.
    await expect(this.dialog.locator('input').first()).toBeFocused();
    await this.page.keyboard.type(text, { delay: 40 });
  }

  async press(name: string): Promise<void> {
    await this.dialog.getByRole('button', { name, exact: true }).click();
  }

  /** `cash` is in dollars. */
  async join(name: string, cash: string, share: string): Promise<void> {
    await this.page.getByRole('button', { name: 'Add Shareholder' }).click();
    await this.type(name);
    await this.page.keyboard.press('Enter');
    // The wait matters because the field for the name would also pass the focus check in type, and
    // the amount would be added to the name.
    await expect(this.dialog).toContainText('Optional');
    // An empty amount skips the contribution, and the partner joins with a share alone.
    if (cash) {
      await this.type(cash);
      await this.press('USD');
    }
    await this.press('Next');
    await this.type(share);
    // One press, one step, however often it is clicked.
    await this.dialog.getByRole('button', { name: 'Next' }).dblclick();
    // Proves that the double click has stopped at the last step and has neither skipped it nor
    // finished the dialog.
    await expect(this.dialog).toContainText('Currently unallocated');
    await this.press('Finish');
    await expect(this.dialog).toBeHidden();
  }
}

test('partners come and go, and every figure follows', async ({ page, store }) => {
  test.slow();
  const call = await openBooks(store, 'SYP');
  const tea = await call<Product>('POST /products', aProduct({ openingQuantity: 10 }));

  await signIn(page, 'admin', { language: 'en', address: '/shareholders' });
  const steps = new Steps(page);
  // Newcomers take their share from those already there in proportion. Samir falls from 100 to 60
  // when Layla gets 40; Nour's 33.33 then leaves Samir 40.00 and Layla 26.67.
  await steps.join('Samir', '1000', '100');
  await steps.join('Layla', '500', '40');
  await call('POST /stock-adjustments/owner-withdrawal', {
    shareholderId: 1,
    currencyRate: 100,
    items: [{ productId: tea.id, quantityChange: -3 }],
  });
  await steps.join('Nour', '', '33.33');

  await page.getByRole('button', { name: /^Samir/ }).click();
  await page.getByRole('button', { name: 'Buyout' }).click();
  // This step has no field to fill, so the form itself must hold the focus for Enter to lead on.
  await expect(steps.dialog.locator('form')).toBeFocused();
  await page.keyboard.press('Enter');
  await steps.type('100');
  await steps.press('USD');
  await steps.press('Next');
  await steps.press('Finish');
  await expect(steps.dialog).toBeHidden();

  const partners = await call<Shareholder[]>('GET /accounting/shareholders');
  // 1000 dollars less 100, and three packets of tea.
  const goods = 3 * tea.costPrice;
  // Capital is kept in pounds: 900 dollars at 100 make 90,000. Samir's 40 percent go to the others
  // by their shares: 26.67 of 60 is 44.45 percent, and 33.33 of 60 is 55.55.
  expect(partners).toMatchObject([
    { name: 'Samir', active: false, capitalBalance: 90_000 - goods },
    { name: 'Layla', active: true, capitalBalance: 50_000, ownershipPercentage: 44.45 },
    { name: 'Nour', active: true, capitalBalance: 0, ownershipPercentage: 55.55 },
  ]);
  const books = store.books();
  expect(books.faults).toEqual([]);
  // 1000 and 500 dollars paid in, 100 paid out; the goods that Samir took do not touch the cash.
  expect(books.cash).toEqual({ USD: 1400, SYP: 0 });
  // The account carries capital with a negative sign. Samir's 90,000 less the goods and Layla's
  // 50,000 make up the sum, and Nour adds nothing.
  expect(-books.account('3150')).toBe(140_000 - goods);

  await page.getByRole('button', { name: /^Samir/ }).click();
  const closing = (90_000 - goods).toLocaleString('en');
  await expect(page.locator('.sums')).toContainText(closing);
  await expectAccessible(page, 'main');

  await page.getByRole('link', { name: 'Shareholder Dashboard' }).first().click();
  await expect(page.locator('app-svg-bar-chart')).toContainText(closing);
  await expect(page.locator('app-svg-donut-chart li')).toHaveText([
    /Layla.*44\.5%/s,
    /Nour.*55\.5%/s,
  ]);
  // The day by local time, since the day in Greenwich may be another one around midnight.
  const today = localTime(new Date()).slice(0, 10);
  const equity = await call<EquityStatement>(
    `GET /accounting/shareholders/equity-statement?from=${today}&to=${today}`,
  );
  // 1500 dollars came in, which is 150,000 pounds. What went out is 10,000 in cash and the goods
  // at cost.
  expect(equity.total).toMatchObject({ contributions: 150_000, withdrawals: 10_000 + goods });
  await expect(page.locator('tfoot')).toContainText(
    equity.total.closingBalance.toLocaleString('en'),
  );
  await expectAccessible(page, 'main');
});

test('a fridge is bought, worn for three years and sold at a loss', async ({ page, store }) => {
  await openBooks(store, 'USD');
  await signIn(page, 'admin', { language: 'ar', address: '/fixed-assets' });
  const dialog = page.getByRole('dialog');
  await page.getByRole('button', { name: 'إضافة أصل ثابت' }).first().click();
  await dialog.getByLabel('اسم الأصل').fill('براد عرض');
  await dialog.getByLabel('تاريخ الشراء').fill('2022-03-10');
  await dialog.getByLabel('المبلغ').fill('900');
  // 900 dollars over 60 months wear off at 15 a month.
  await dialog.getByLabel('العمر الإنتاجي').fill('60');
  await expectAccessible(page, '.dialog');
  // A second click must not buy a second fridge; the cash at the end would give it away.
  await dialog.getByRole('button', { name: 'حفظ' }).dblclick();
  await expect(dialog).toBeHidden();

  await page.getByRole('button', { name: 'احتساب الاهتلاك' }).click();
  await dialog.getByLabel('احتساب الاهتلاك حتى تاريخ').fill('2025-03-31');
  await dialog.getByRole('button', { name: 'احتساب الاهتلاك' }).click();
  // 36 months at 15 dollars make 540, which leaves a book value of 360.
  await expect(dialog).toContainText('$540.00');
  await page.keyboard.press('Escape');
  await expect(page.getByRole('row', { name: 'براد عرض' })).toContainText('$360.00');
  await expectAccessible(page, 'main');

  await page.getByRole('button', { name: 'استبعاد' }).click();
  await dialog.getByLabel('تاريخ الاستبعاد').fill('2025-04-15');
  await dialog.getByLabel('المبلغ المقبوض من الاستبعاد').fill('200');
  await dialog.getByRole('button', { name: 'استبعاد', exact: true }).click();
  // 360 still in the books less the 200 received is a loss of 160.
  await expect(dialog).toContainText(/خسارة من الاستبعاد\s*\$160\.00/);
  await dialog.getByRole('button', { name: 'تأكيد الاستبعاد' }).click();
  await expect(page.getByRole('row', { name: 'براد عرض' })).toContainText('مستبعد');
  const books = store.books();
  expect(books.faults).toEqual([]);
  // Cash is down by 900 and up by 200. The wear of 540 and the loss of 160 add up to the same 700,
  // so the whole cost of the fridge is accounted for.
  expect([books.cash.USD, books.account('5500'), books.account('5600')]).toEqual([-700, 540, 160]);
});
