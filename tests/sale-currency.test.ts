/*
 * Checks that a cart can be switched from dollars to pounds for one sale, with its prices
 * converted, and that the next sale starts in dollars again. The prices on the lines, the total
 * and the sale booked by the store must all tell the same story.
 */
import { expect, test } from './support/shop.ts';
import { openTill } from './support/till.ts';

const tea = '6210010000011';
const bread = '6210010001056';

for (const [language, other] of [
  ['ar', 'ل.س جديد'],
  ['en', 'SYP'],
] as const) {
  test(`one sale in pounds, the next in dollars again (${language})`, async ({ page, store }) => {
    const till = await openTill(page, store, { language });
    // One tea, set to 2.50 below, and two breads at 0.25 make 3.00.
    await till.scan(tea, bread, bread);
    // Typed in dollars; it stays worth the same.
    await page.locator('#sell-price-0').fill('2.5');
    await expect(till.total).toHaveText('$3.00');

    const choice = page.locator('app-add-sale app-currency-switch');
    const place = await choice.boundingBox();
    await choice.getByRole('button', { name: other }).click();
    // The rate is 140: 2.50 becomes 350 and 0.25 becomes 35, so 350 + 2 × 35 = 420.
    await expect(page.locator('#sell-price-0')).toHaveValue('350');
    await expect(page.locator('#sell-price-1')).toHaveValue('35');
    await expect(till.total).toHaveText('SYP 420');
    // The switch must not shift when the amounts grow longer, or a second click would miss it.
    expect(await choice.boundingBox()).toEqual(place);
    await till.sell();
    await expect(till.card).toContainText('SYP 420');
    await till.press('Enter');

    await expect(choice.getByRole('button', { name: 'USD' })).toHaveAttribute(
      'aria-pressed',
      'true',
    );
    await till.scan(tea);
    // Back at its usual price: the 2.50 typed before belonged to that sale alone.
    await expect(till.total).toHaveText('$2.75');
    const [sale] = await till.bookedSales();
    // The total is booked in the currency of the sale, 420 pounds and not 3 dollars.
    expect(sale).toMatchObject({ currencyMode: 'SYP', totalAmount: 420, paymentStatus: 'PAID' });
    expect(store.books().faults).toEqual([]);
  });
}
