/*
 * Fills a store with goods on either side of the alert limits, then reads the notification
 * summary, the low-stock list and the expiry list from that same data. The dates are reckoned from
 * the store's own today, so the expected phrases hold on whatever day the test runs.
 */
import { expect, it } from 'vitest';

import { addDays } from '../../money.ts';
import { openStore } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';

it('warns of goods that run out or expire, the most urgent first', async () => {
  const admin = await openStore();
  const add = (name: string, openingQuantity: number, days?: number, change = {}) => {
    const openingStockExpiryDate = days === undefined ? null : addDays(admin.today(), days);
    return admin.post(
      '/products',
      aProduct({ name, openingQuantity, openingStockExpiryDate, ...change }),
    );
  };
  await add('أرز', 0, undefined, { baseUnit: 'kg' });
  // Its quantity is 0 too, but no stock is kept of it, so outOfStockCount stays at 1.
  await add('توصيل', 0, undefined, { trackStock: false });
  await add('لبن', 4, -1);
  await add('حليب', 12, 1);
  await add('خبز', 12, 0);
  await add('جبنة', 2.5, 8);
  await add('بسكويت', 30, 30);
  // One day beyond the 30 that the summary looks ahead, so no alert may name it.
  await add('شوكولا', 30, 31);

  const day = (days: number) => addDays(admin.today(), days);
  const summary = await admin.get('/notifications/summary');
  expect(summary).toMatchObject({
    expiredBatchesCount: 1,
    criticalBatchesCount: 2,
    outOfStockCount: 1,
  });
  const alerts: { type: string; title: string; subtitle: string; color: string }[] =
    summary.recentAlerts;
  expect(alerts.map(({ type, title, subtitle, color }) => [type, title, subtitle, color])).toEqual([
    ['EXPIRED', 'لبن', `4 piece · expired 1 day ago (${day(-1)})`, 'red'],
    ['OUT_OF_STOCK', 'أرز', '0 kg', 'red'],
    ['CRITICAL', 'خبز', `12 piece · expires today (${day(0)})`, 'yellow'],
    ['CRITICAL', 'حليب', `12 piece · expires tomorrow (${day(1)})`, 'yellow'],
    ['WARNING', 'جبنة', `2.5 piece · 8 days left (${day(8)})`, 'yellow'],
    ['SOON', 'بسكويت', `30 piece · 30 days left (${day(30)})`, 'blue'],
  ]);
  expect(summary.recentAlerts[0].actionPayload).toBe(`{"expiryDate":"${day(-1)}"}`);

  // Of the 0, 2.5 and 4 on hand, the 4 still counts as low at a threshold of 4. The page of two
  // shows the lowest, while totalElements counts all three.
  const low = await admin.get('/products/low-stock?threshold=4&size=2');
  expect(low).toMatchObject({ totalElements: 3, content: [{ name: 'أرز' }, { name: 'جبنة' }] });
  // Zero days still takes in what expires today, besides what has expired already.
  const soon = await admin.get('/products/expiry-alerts?withinDays=0');
  expect(soon).toMatchObject({
    totalElements: 2,
    content: [{ productName: 'لبن', daysUntilExpiry: -1, severity: 'EXPIRED' }, {}],
  });
});
