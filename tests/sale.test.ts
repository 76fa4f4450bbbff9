import { expect, test } from './support/shop.ts';
import { openTill } from './support/till.ts';

const tea = '6210010000011';
const cola = '6210010000189';

test('scans, presses F9 and Enter, and has sold', async ({ page, store }) => {
  const till = await openTill(page, store);
  await till.scan(tea, tea, cola);
  await expect.poll(() => till.lines()).toEqual(['شاي سيلاني 450 غ × 2', 'كولا 330 مل × 1']);
  await expect(till.total).toHaveText('$6.00');

  await till.sell();
  await expect(till.card).toContainText('$6.00');
  await till.press('Enter');
  await expect(till.card).toBeHidden();
  expect(await till.lines()).toEqual([]);

  const [sale] = await till.bookedSales();
  expect(sale).toMatchObject({ totalAmount: 6, paidAmountDisplay: 6, paymentStatus: 'PAID' });
  expect(store.books().faults).toEqual([]);
});
