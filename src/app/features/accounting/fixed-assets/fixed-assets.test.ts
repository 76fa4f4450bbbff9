/*
 * Runs the whole page against a fake server and checks what it shows and what it sends. Before
 * each case the clock is set, the page is opened and its first list is answered. The cases then
 * press buttons by their words, answer or refuse the waiting request by its name, and let the page
 * settle before looking again. This order matters, since several cases are about what happens
 * between a request and its reply.
 */
import { TestBed } from '@angular/core/testing';

import { NotificationService } from '../../../core/notifications/notification.service';
import type { FixedAsset } from '../../../core/records/fixed-assets';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { FixedAssetsComponent } from './fixed-assets.component';

const LIST = 'GET /fixed-assets';
/**
 * The figures agree with each other: 140,000 pounds at 140 are 1000 in the base currency, and less
 * 900 of depreciation 100 are left. The cases change single fields of it.
 */
const fridge = {
  id: 4,
  name: 'Fridge',
  category: 'Equipment',
  purchaseDate: '2025-03-01',
  purchaseCost: 140_000,
  basePurchaseCost: 1000,
  currencyMode: 'SYP',
  currencyRate: 140,
  accumulatedDepreciation: 900,
  netBookValue: 100,
  status: 'ACTIVE',
  openingBalance: false,
} as FixedAsset;

describe('fixed assets page', () => {
  let api: FakeApi;
  let page: OpenScreen<FixedAssetsComponent>;

  beforeEach(async () => {
    // The dialogs start with today's date, so the day must be fixed. Months count from 0, which
    // makes this 14 March, and noon keeps the UTC day the same up to eleven hours from UTC. The
    // clock still moves on, so timers go off.
    vi.useFakeTimers({ now: new Date(2026, 2, 14, 12), shouldAdvanceTime: true });
    api = prepareShop({ user: 'ADMIN', features: ['multiCurrency'] });
    page = new OpenScreen(FixedAssetsComponent);
    // One asset without category and book value, one disposed and without a purchase cost, and the
    // plain one.
    api.answer(LIST, [
      { ...fridge, id: 6, name: 'Van', category: null, netBookValue: null, openingBalance: true },
      {
        ...fridge,
        id: 5,
        name: 'Old till',
        category: 'vehicle',
        status: 'DISPOSED',
        purchaseCost: null,
      },
      fridge,
    ]);
    await page.settle();
  });
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // Through JSON and back, as on the wire: fields that are undefined disappear.
  const sent = (name: string) => JSON.parse(JSON.stringify(api.bodies.get(name)));

  it('adds up what is still there, each bought at the rate of its day', () => {
    // The disposed till has a book value of 100 as well, and the total must leave it out.
    expect(page.text()).toMatch(/Total Fixed Assets Value\s*\$100\.00/);
    const [van, till, first] = page.rows();
    expect(first).toMatch(/Fridge.*Equipment.*SYP 140,000.*\$900\.00.*\$100\.00.*Active.*Dispose/);
    // Its cost is missing and comes from 1000 at the rate of 140. The row has to end with its
    // status, so there is no button to dispose of it again.
    expect(till).toMatch(/Old till.*vehicle.*SYP 140,000.*Disposed$/);
    expect(van).toMatch(/Van.*Already owned.*—/);
  });

  it('registers an asset once, and keeps what was typed until it is', async () => {
    const create = 'POST /fixed-assets';
    await page.press('Add Fixed Asset');
    await page.fill('Asset Name', 'Scale');
    // Without an amount nothing may be sent.
    await page.press('Save');
    expect(page.text()).toContain('Please fill in');
    expect(api.bodies.has(create)).toBe(false);

    await page.press('SYP');
    await page.fill('Amount', '14000');
    // Only whole months are sent: 36.5 becomes 36.
    await page.fill('Useful Life (months)', '36.5');
    await page.fill('Category', '__OTHER__');
    await page.fill('Type a category', 'Shop');
    await page.press('Save');
    // Status 0 means that no reply came, so the asset may have been stored all the same.
    api.refuse(create, { status: 0 });
    await page.settle();
    expect(page.text()).toContain('may already be recorded');
    // Whoever leaves now must see it in the list, or he enters it again.
    api.comeBack();
    api.answer(LIST, [fridge]);
    await page.press('Save');
    // Both tries must carry the same key, or the server could not tell the repetition from a
    // second asset.
    const [first, second] = api.keys.get(create)!;
    expect(second).toBe(first);
    expect(sent(create)).toEqual({
      name: 'Scale',
      category: 'Shop',
      purchaseDate: '2026-03-14',
      amount: 14_000,
      usefulLifeMonths: 36,
      residualValue: 0,
      openingBalance: false,
      currencyMode: 'SYP',
      currencyRate: 140,
    });
    api.answer(create, null);
    api.answer(LIST, []);
    await page.settle();
    expect(document.querySelector('.dialog')).toBeNull();
    expect(page.text()).toContain('No fixed assets registered yet.');
  });

  // 10,000 pounds at 140 are 71.43, which is 28.57 short of the book value of 100; 120 dollars are
  // 20 above it; an empty field counts as 0 and loses all 100.
  it.each([
    ['pounds', 'SYP', '10000', /Loss on Disposal\s*\$28\.57/, 71.428571],
    ['dollars', 'USD', '120', /Gain on Disposal\s*\$20\.00/, 120],
    ['nothing', 'USD', '', /Loss on Disposal\s*\$100\.00/, 0],
  ])('says what a disposal for %s gains or loses', async (_, currency, amount, result, base) => {
    await page.press('Dispose');
    await page.press(currency);
    await page.fill('Disposal Proceeds', amount);
    await page.press('Dispose');
    expect(page.text()).toMatch(result);
    await page.press('Confirm Disposal');
    const dispose = sent('POST /fixed-assets/4/dispose');
    expect(dispose).toMatchObject({ disposalDate: '2026-03-14', disposalProceeds: base });
    // The drawer holds what came in, not what that is worth.
    expect(dispose.amount).toBe(currency === 'SYP' ? 10_000 : undefined);
  });

  it('charges the months up to a day, also when nobody waits for the answer', async () => {
    const run = 'POST /fixed-assets/run-depreciation?asOf=2026-03-14';
    await page.press('Run Depreciation');
    // The first press opens the dialog, the second one submits it: both buttons have the same
    // words.
    await page.press('Run Depreciation');
    api.answer(run, { assetsCharged: 2, totalPosted: 40 });
    await page.settle();
    expect(page.text()).toMatch(/2\W* asset\(s\) charged, \W*40\.00\W* posted/);
    const loads = () => api.asked.filter((name) => name === LIST).length;
    // Once for opening the page and once after the run.
    expect(loads()).toBe(2);

    // The dialog is still open, so a single press sends the next run. It is closed before the
    // answer, and the list must be loaded a third time nevertheless.
    await page.press('Run Depreciation');
    await page.press('Close');
    api.answer(run, { assetsCharged: 0, totalPosted: 0 });
    await page.settle();
    expect(loads()).toBe(3);

    await page.press('Run Depreciation');
    await page.press('Run Depreciation');
    await page.press('Close');
    api.refuse(run);
    await page.settle();
    // With the dialog gone there is no banner left for the failure, so it has to come as a
    // notification.
    expect(TestBed.inject(NotificationService).toast()?.message).toContain('Could not run');
  });
});
