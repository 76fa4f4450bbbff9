/*
 * Tests the settings routes through HTTP calls, with a newly opened store in each test. They cover
 * the single setup, the receipt logo, the settings that are replaced whole, the rounding limits
 * that follow the exchange rate, and the removal of the appearance. Within a test the order of
 * calls matters, because later answers depend on what was saved before.
 */
import { expect, it } from 'vitest';

import { Caller, openStore } from '../support/caller.ts';

it('sets the shop up once and fixes its currency', async () => {
  const admin = await openStore();
  const stranger = new Caller(admin.store, '');
  expect(await stranger.get('/installation-setup')).toEqual({
    completed: false,
    baseCurrency: null,
    appName: null,
  });

  // The spaces around the name are deliberate: the answer further down must show it trimmed.
  const setup = { baseCurrency: 'SYP', appName: ' دكان ', phone: '', address: 'حلب' };
  const complete = (change: object) =>
    admin.send('POST', '/installation-setup/complete', { ...setup, ...change });
  // The refused blank name must not complete the setup, or the next call could not succeed.
  expect((await complete({ appName: ' ' })).status).toBe(400);
  expect((await complete({})).status).toBe(200);
  // The body is the same as before, so it is the finished setup that is refused and not a field.
  expect((await complete({})).status).toBe(409);

  // Compared with toEqual, so phone or address showing up for a stranger would fail the test.
  const shown = { completed: true, baseCurrency: 'SYP', appName: 'دكان' };
  expect(await stranger.get('/installation-setup')).toEqual(shown);
  const contact = { phone: '1', address: '2', phone2: '3', taxNumber: '4' };
  const saved = { ...shown, appName: 'متجر', ...contact };
  const info = { appName: 'متجر', ...contact };
  expect(await admin.put('/installation-setup/store-info', info)).toMatchObject(saved);
  expect(await admin.get('/installation-setup')).toMatchObject(saved);
});

it('keeps the logo of receipts until it is replaced or removed', async () => {
  const admin = await openStore();
  const logo = 'data:image/png;base64,iVBORw0KGgo=';
  const paper = { widthMm: 58, printWithoutPreview: true };
  expect(await admin.get('/receipt-settings')).toMatchObject({ widthMm: 80, logo: '' });
  await admin.put('/receipt-settings', { ...paper, logo });
  // This body has no logo field, which must keep the saved logo. The empty one in the next call
  // removes it.
  expect(await admin.put('/receipt-settings', paper)).toMatchObject({ ...paper, logo });
  expect(await admin.put('/receipt-settings', { ...paper, logo: '' })).toMatchObject({ logo: '' });

  // 409,604 base64 characters decode to 307,203 bytes, three more than 300 × 1024, so this sits
  // just over the limit.
  const tooLarge = `data:image/png;base64,${'A'.repeat(409_604)}`;
  for (const wrong of [tooLarge, 'data:image/svg+xml;base64,PHN2Zz4=', 'https://example.com/a.png'])
    expect((await admin.send('PUT', '/receipt-settings', { ...paper, logo: wrong })).status).toBe(
      400,
    );
});

const look = { mode: 'custom', primary: '#0f766e', accent: '#475569' };
const appearance = { ...look, surfaceOpacity: 0.9, blurPx: 4, radiusPx: 8 };

// Each row holds a path, the values before anything is saved, a valid change, and one wrong field
// to lay over that change. The appearance has no first value, hence undefined.
it.each([
  ['/rounding-settings', { capUsd: 0.5, capSyp: 0 }, { capUsd: 0, capSyp: 500 }, { capUsd: -1 }],
  [
    '/cash-book-settings',
    { businessDayStartHour: 0, openHour: null },
    { businessDayStartHour: 3, openHour: 9 },
    { openHour: 24 },
  ],
  ['/kitchen-settings', { enabled: false }, { enabled: true }, { enabled: 'yes' }],
  ['/quick-sale-settings', {}, { enabled: true }, { enabled: null }],
  ['/appearance-settings', undefined, appearance, { primary: 'red;background:url(x)' }],
])('keeps %s for the whole store', async (path, first, changed, wrong) => {
  const admin = await openStore();
  // Untouched settings already count as revision 1, and the first save makes it 2.
  expect(await admin.get(path)).toEqual(first && { ...first, revision: 1 });
  expect(await admin.put(path, changed)).toEqual({ ...changed, revision: 2 });
  expect((await admin.send('PUT', path, { ...changed, ...wrong })).status).toBe(400);
  // Neither the values nor the revision may move after a refused save.
  expect(await admin.get(path)).toEqual({ ...changed, revision: 2 });
});

it('limits rounding in pounds by the rate, until somebody sets the limit', async () => {
  const admin = await openStore();
  const caps = async () => (await admin.get('/rounding-settings')).capSyp;
  // Half of 13,501 is 6750.5, which checks that the limit is rounded up to a whole pound.
  for (const [rate, capSyp] of [
    [140, 70],
    [13_501, 6751],
  ] as const) {
    await admin.put('/exchange-rate-settings', { rate });
    expect(await caps()).toBe(capSyp);
  }
  // A saved 0 is a limit of its own and must not fall back to half the rate.
  await admin.put('/rounding-settings', { capUsd: 0, capSyp: 0 });
  expect(await caps()).toBe(0);
});

it('forgets the look of the application', async () => {
  const admin = await openStore();
  await admin.put('/appearance-settings', appearance);
  expect(await admin.delete('/appearance-settings')).toBeUndefined();
  expect(await admin.get('/appearance-settings')).toBeUndefined();
});
