/*
 * Renders the real dashboard through the router against a fake API and checks who sees which
 * sections, how the figures reload, and how alerts, net income and the shift hint behave. A test
 * first calls `open`, which creates the fake API and the harness that the other helpers read, and
 * then usually `answer`, which replies to requests by their exact text. The till is swapped for a
 * stub, so that a finished sale can be signalled by hand.
 */
import { Component, output } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';

import { CurrencyService } from '../../core/money/currency.service';
import type { BusinessMetrics } from '../../core/records/dashboard';
import { setSimulatedPosMode } from '../../core/run/run-settings';
import { TillModeService } from '../../core/run/till-mode.service';
import { FakeApi } from '../../core/testing/fake-api';
import { provideShop, type TestShop } from '../../shell/testing/shop';
import { AddSaleComponent } from '../pos/add-sale/add-sale.component';
import { DashboardComponent } from './dashboard.component';

/**
 * Has the selector that the dashboard's template looks for, so the stub takes the real component's
 * place without a change to that template.
 */
@Component({ selector: 'app-add-sale', template: '' })
class TillComponent {
  readonly saleCompleted = output();
}

/**
 * Gives each optional section a reason to appear: credit sales of 5 make the drawer worth showing
 * without rows, one expired batch calls for the expiry alerts, and one low and one empty product
 * add up to two stock alerts.
 */
const metrics: BusinessMetrics = {
  todayRevenue: 80,
  todayProfit: 20,
  todayNetProfit: 17.5,
  todayOperatingExpenses: 0,
  todayWastageCost: 0,
  todayInventoryGain: 0,
  todayFxGainLoss: 0,
  todayPurchases: 0,
  todayCashCollected: 80,
  todayCreditSales: 5,
  todayPurchaseCredit: 0,
  outstandingClientDebt: 0,
  outstandingSupplierDebt: 0,
  todayItemsSold: 3,
  todayTransactions: 2,
  todayPurchasesCount: 0,
  lowStockProductsCount: 1,
  outOfStockProductsCount: 1,
  expiredBatchesCount: 1,
  expiringSoonBatchesCount: 0,
};
/**
 * Both alert lists may stay empty, because their sections appear by the counts in `metrics` and
 * not by rows.
 */
const page = { content: [], totalElements: 0, totalPages: 0, page: 0, last: true };

describe('home page', () => {
  let api: FakeApi;
  let harness: RouterTestingHarness;

  // The mode is set outside the `TestBed` and isn't reset with it, so a till test would leave it
  // on for whatever runs next.
  afterEach(() => setSimulatedPosMode(false));

  // The order counts: mode, providers and override have to be in place before the harness
  // navigates, since that creates the dashboard. The wildcard route lets any address lead there,
  // whatever its query.
  async function open(shop: TestShop = {}, { isTill = false, address = '/' } = {}): Promise<void> {
    setSimulatedPosMode(isTill);
    api = new FakeApi();
    TestBed.configureTestingModule({
      providers: [
        ...provideShop(shop),
        api.provider,
        provideRouter([{ path: '**', component: DashboardComponent }]),
      ],
    });
    // The real component has to go as well as the stub come in, because Angular refuses two
    // components that match the same element.
    TestBed.overrideComponent(DashboardComponent, {
      remove: { imports: [AddSaleComponent] },
      add: { imports: [TillComponent] },
    });
    harness = await RouterTestingHarness.create(address);
  }

  const element = () => harness.routeNativeElement!;
  // Gives undefined when nothing matches, which the tests use to check that something is gone.
  const text = (selector: string) => element().querySelector(selector)?.textContent.trim();
  const settle = () => (harness.fixture as ComponentFixture<unknown>).whenStable();

  // The query is part of the key, so a request in another currency has to be answered separately.
  const stats = (query = 'displayCurrency=USD&todaysRate=1') => `GET /dashboard/stats?${query}`;
  const business = (query = 'displayCurrency=USD&todaysRate=1') =>
    `GET /dashboard/business-metrics?${query}`;

  // Replies to the six requests of one load and waits for the page to settle. It uses the dollar
  // addresses, so it doesn't fit a load in pounds.
  async function answer(change: Partial<BusinessMetrics> = {}): Promise<void> {
    api.answer(stats(), {
      totalSafeBalance: 900,
      safeBalanceByCurrency: [],
    });
    api.answer(business(), { ...metrics, ...change });
    api.answer('GET /dashboard/today-transactions', []);
    api.answer('GET /dashboard/cash-drawer', []);
    api.answer('GET /products/low-stock?threshold=10&page=0&size=10', page);
    api.answer('GET /products/expiry-alerts?withinDays=30&page=0&size=10', page);
    await settle();
  }

  // Filtering keeps this order and `toEqual` compares by position, so the expected lists below
  // must follow it.
  const sections = [
    'app-add-sale',
    'app-cash-drawer-card',
    'app-today-transactions-card',
    '.safe',
    '.today',
    'app-performance-cards',
    'app-expiry-alerts',
    'app-stock-alerts',
  ];
  const performance = ['DASHBOARD_TODAY_PERFORMANCE'];

  // The whole list is compared, so a section that isn't named must be absent. With the same
  // permission, an unlocked till shows neither the transactions nor the performance cards that the
  // office shows.
  it.each<[string, TestShop['user'], 'office' | 'till' | 'unlocked till', string[]]>([
    ['an administrator', 'ADMIN', 'office', sections],
    ['a cashier', ['ADD_SALE'], 'office', ['app-add-sale']],
    ['who may only read', ['DASHBOARD_SAFE_BALANCE'], 'office', ['.safe']],
    [
      'who sees the performance',
      performance,
      'office',
      [
        'app-today-transactions-card',
        '.today',
        'app-performance-cards',
        'app-expiry-alerts',
        'app-stock-alerts',
      ],
    ],
    ['a locked till', 'ADMIN', 'till', ['app-add-sale', 'app-cash-drawer-card', '.today']],
    ['a till', performance, 'unlocked till', ['.today', 'app-expiry-alerts', 'app-stock-alerts']],
  ])('shows %s what is theirs', async (_, user, place, expected) => {
    await open({ user }, { isTill: place !== 'office' });
    if (place === 'unlocked till') TestBed.inject(TillModeService).unlockManagerMode();
    await answer();
    expect(sections.filter((selector) => element().querySelector(selector))).toEqual(expected);
  });

  it('leaves out what there is nothing to say about', async () => {
    await open();
    // With no drawer rows and no purchase credit either, credit sales of 0 make `hasDrawer` false;
    // 0 expired and 0 expiring batches make the expiry total 0.
    await answer({ todayCreditSales: 0, expiredBatchesCount: 0 });
    expect(element().querySelector('app-cash-drawer-card, app-expiry-alerts')).toBeNull();
  });

  it('reads everything anew after a sale, and keeps the old figures until then', async () => {
    await open();
    await answer();
    // Emptied so that the count below covers only the reload.
    api.asked.length = 0;
    const till = harness.routeDebugElement!.query(({ name }) => name === 'app-add-sale');
    (till.componentInstance as TillComponent).saleCompleted.emit();
    await settle();
    // Stats, metrics, transactions, drawer and the two alert lists ask once each. Nothing is
    // answered yet, so the old $900.00 must still stand.
    expect(api.asked).toHaveLength(6);
    expect(text('.safe app-amount')).toBe('$900.00');
    expect(text('.veil')).toBe('جارٍ تحميل بيانات لوحة التحكم...');
    await answer();
    expect(text('.veil')).toBeUndefined();
  });

  it('says so when the figures cannot be had, and tries again', async () => {
    vi.spyOn(console, 'error').mockImplementation(() => undefined);
    await open();
    api.refuse(stats());
    await settle();
    expect(text('app-state b')).toBe('تعذّر تحميل لوحة التحكم');
    expect(element().querySelector('app-add-sale')).not.toBeNull();
    element().querySelector<HTMLElement>('app-state button')!.click();
    // The stats alone are enough here, because no other reply ends `loading`.
    api.answer(stats(), { totalSafeBalance: 1, safeBalanceByCurrency: [] });
    await settle();
    expect(text('.safe app-amount')).toBe('$1.00');
  });

  it('never shows a figure in another currency than its own', async () => {
    await open();
    await answer();
    const money = TestBed.inject(CurrencyService);
    api.asked.length = 0;
    money.setMode('SYP');
    const inPounds = 'displayCurrency=SYP&todaysRate=1';
    expect(api.asked.filter((request) => request.includes('dashboard/stats'))).toHaveLength(1);
    api.answer(stats(inPounds), { totalSafeBalance: 126000, safeBalanceByCurrency: [] });
    await settle();
    expect(text('.safe app-amount')).toBe('SYP 126,000.00');
    // The metrics in pounds are still on their way, so 80 must keep the dollars it was asked for
    // in.
    expect(text('app-performance-cards .value')).toBe('$80.00');

    // Back in dollars before the pounds came.
    money.setMode('USD');
    await answer();
    // This reply belongs to a load that a later one has replaced, so 11200 must not reach the
    // page.
    api.answer(business(inPounds), { ...metrics, todayRevenue: 11200 });
    await settle();
    expect(text('app-performance-cards .value')).toBe('$80.00');
  });

  it('opens the alerts that the bell leads to', async () => {
    await open({}, { address: '/?alerts=stock' });
    await answer();
    const unfolded = () =>
      [...element().querySelectorAll('app-alert-card [aria-expanded]')].map(
        (button) => button.ariaExpanded,
      );
    expect(unfolded()).toEqual(['false', 'true']);
    await TestBed.inject(Router).navigateByUrl('/?alerts=expiry');
    await settle();
    // The second address unfolds the expiry alerts and leaves the stock alerts as they were.
    expect(unfolded()).toEqual(['true', 'true']);
  });

  // The last value is what follows the label, or undefined where no line may appear. Expenses and
  // wastage are shown with a minus and inventory gains with a plus, while the exchange difference
  // brings its own sign: -2.5 reads −$2.50 and 1 reads +$1.00.
  it.each<[string, Partial<BusinessMetrics>, string | undefined]>([
    ['nothing to take off', {}, undefined],
    ['a loss by the rate', { todayFxGainLoss: -2.5 }, '$17.50 (−$2.50 سعر الصرف)'],
    [
      'all of it',
      { todayOperatingExpenses: 3, todayWastageCost: 2, todayInventoryGain: 1, todayFxGainLoss: 1 },
      '$17.50 (−$3.00 المصاريف التشغيلية) (−$2.00 تسويات المخزون) (+$1.00 زيادات المخزون) (+$1.00 سعر الصرف)',
    ],
  ])('explains the net income: %s', async (_, change, expected) => {
    await open();
    await answer(change);
    const line = element().querySelector('app-performance-cards .stat:nth-child(2) .sub');
    const said = line?.textContent.replace(/\s+/g, ' ').trim();
    expect(said).toBe(expected && `صافي الربح: ${expected}`);
  });

  it('recommends shifts on a till once', async () => {
    await open({}, { isTill: true });
    const hint = () => text('app-banner p');
    expect(hint()).toContain('الورديات');
    element().querySelector<HTMLElement>('app-banner button')!.click();
    await settle();
    expect(hint()).toBeUndefined();
    expect(localStorage.getItem('pos_shifts_nudge_dismissed')).toBe('1');
  });
});
