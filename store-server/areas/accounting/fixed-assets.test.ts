/*
 * Follows assets through purchase, depreciation, disposal and the spreadsheet, and checks the
 * ledger and the cash as well as the replies. Most cases go through the routes as an admin would;
 * the one about closed years calls the functions directly, because it sets the closed years and
 * the current time by hand. `fridge` is the common example: 900 to charge over 36 months, which
 * makes 25 a month.
 */
import { expect, it } from 'vitest';

import type { FixedAssetRequest } from '../../../src/app/core/records/fixed-assets';
import { writeSheet } from '../../files/spreadsheet.ts';
import { nobody } from '../../shop.ts';
import { openStore } from '../../support/caller.ts';
import { blankData, newStore } from '../index.ts';
import { checkBooks } from '../../books.ts';
import { addAsset, dispose, runDepreciation } from './fixed-assets.ts';

const fridge: FixedAssetRequest = {
  name: 'براد',
  purchaseDate: '2023-03-15',
  amount: 1000,
  usefulLifeMonths: 36,
  residualValue: 100,
  currencyMode: 'USD',
  currencyRate: 1,
};

it('charges an asset month by month until it is worn out, and sells it for what it fetches', async () => {
  const admin = await openStore();
  await admin.post('/fixed-assets', {
    ...fridge,
    amount: 100,
    residualValue: 0,
    usefulLifeMonths: 3,
  });
  const run = (asOf: string) => admin.post(`/fixed-assets/run-depreciation?asOf=${asOf}`);
  // April has not ended yet.
  expect(await run('2023-04-29')).toEqual({ assetsCharged: 0, totalPosted: 0 });
  // April and May are charged at 33.333333 each; March, the month of the purchase, is not.
  expect(await run('2023-05-31')).toEqual({ assetsCharged: 1, totalPosted: 66.666666 });
  // A second run for the same day finds the months in `charged` and posts nothing.
  expect(await run('2023-05-31')).toEqual({ assetsCharged: 0, totalPosted: 0 });
  // By now nine months have ended, but the useful life stops the schedule after three. The last
  // one takes the odd 0.000001, so that the sum is exactly 100.
  await run('2024-01-01');
  expect(await admin.get('/fixed-assets/1')).toMatchObject({
    asset: { accumulatedDepreciation: 100, netBookValue: 0, status: 'ACTIVE' },
    schedule: [
      { month: '2023-04', amount: 33.333333 },
      { month: '2023-05', amount: 33.333333 },
      { month: '2023-06', amount: 33.333334 },
    ],
  });

  // Sold after two years, of which nobody had charged a month.
  await admin.post('/fixed-assets', fridge);
  const sale = { disposalDate: '2025-03-31', disposalProceeds: 300 };
  // With an amount and a currency given, the proceeds are worked out from them: 42,000 / 140 =
  // 300.
  const sold = { ...sale, amount: 42_000, currencyMode: 'SYP', currencyRate: 140 };
  await admin.post('/fixed-assets/2/dispose', sold);
  const books = admin.store.books();
  // 1000 less 24 times 25, less 300.
  expect(books.account('5600')).toBe(100);
  // Cash is kept by currency: both purchases, 100 and 1000, left in dollars, while the price of
  // the sale came in as pounds.
  expect(books.cash).toEqual({ USD: -1100, SYP: 42_000 });
  expect(await admin.get('/fixed-assets')).toMatchObject([
    { id: 2, status: 'DISPOSED', netBookValue: 0 },
    { id: 1, status: 'ACTIVE' },
  ]);
});

// Each case spoils one field of a valid request. The residual value of 1001 passes the field check
// and is refused by `addAsset`, which compares it with the cost of 1000.
it.each([
  ['no name', { name: ' ' }],
  ['nothing paid', { amount: 0 }],
  ['no life', { usefulLifeMonths: 0 }],
  ['worth more in the end', { residualValue: 1001 }],
  ['tomorrow is far', { purchaseDate: '2999-01-01' }],
])('refuses an asset: %s', async (_, wrong) => {
  const admin = await openStore();
  expect(await admin.send('POST', '/fixed-assets', { ...fridge, ...wrong })).toMatchObject({
    status: 400,
  });
  expect(await admin.get('/fixed-assets')).toEqual([]);
});

it('lets an asset catch up after years that are closed', () => {
  newStore(blankData()).change((data) => {
    data.closedYears = [2023, 2024];
    const shop = { data, user: nobody, now: '2026-02-01T10:00:00' };
    // Money that left the drawer then would change a closed year.
    expect(() => addAsset(shop, fridge)).toThrow('closed');
    const asset = addAsset(shop, { ...fridge, openingBalance: true });
    runDepreciation(shop, '2025-01-31');
    const days = data.ledger
      .where({ document: `asset:${asset.id}` })
      .map(({ entryDate }) => entryDate);
    // One entry for the acquisition and 22 for the months from April 2023 to January 2025. Those
    // belonging to the closed years all move to the first open day, 2025-01-01.
    expect(days).toHaveLength(23);
    expect(new Set(days)).toEqual(new Set(['2025-01-01', '2025-01-31']));
    dispose(shop, asset, { disposalDate: '2026-01-31', disposalProceeds: 0 });
    // The disposal first charges twelve more months. 34 months at 25 make 850, which leaves 150 of
    // the cost as a loss.
    expect(checkBooks(data).account('5600')).toBe(150);
    expect(() => dispose(shop, asset, { disposalDate: '2026-01-31', disposalProceeds: 0 })).toThrow(
      'already',
    );
  });
});

it('reads its own list back, and dates that an office program has turned into numbers', async () => {
  const admin = await openStore();
  await admin.post('/fixed-assets', fridge);
  const list = await admin.download('/fixed-assets/export-excel');
  expect(await admin.upload('/fixed-assets/import-excel', list)).toMatchObject({
    body: { created: 0, skipped: 1, errors: 0 },
  });
  const titles = ['Name', 'Purchase date', 'Cost', 'Useful life (months)'];
  // 45,366 days after 1899-12-30 is 2024-03-15. The other two cells stay as they are, since one
  // has slashes and the other more than seven digits, and so fail the check for a day.
  const rows = [
    ['رفوف', 45_366, 300, 60],
    ['ميزان', '15/3/2024', 80, 60],
    // A barcode in the wrong column.
    ['ثلاجة', 6_210_001_234_567, 80, 60],
  ];
  const typed = writeSheet('typed.xlsx', titles, rows).bytes;
  const { body } = await admin.upload('/fixed-assets/import-excel', typed);
  expect(body).toMatchObject({ created: 1, skipped: 0, errors: 2 });
  expect(body.errorMessages[0]).toContain('ميزان');
  expect(await admin.get('/fixed-assets')).toMatchObject([
    { name: 'رفوف', purchaseDate: '2024-03-15', openingBalance: true },
    { name: 'براد' },
  ]);
  // What was there already took nothing out of the drawer.
  expect(admin.store.books().cash.USD).toBe(-1000);
});
