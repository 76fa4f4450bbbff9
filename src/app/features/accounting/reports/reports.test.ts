/*
 * Drives the reports page through its buttons and fields against a fake API. A test names a
 * request, gives or refuses its answer, lets the page settle and then reads the text on show.
 * Because answers come only when a test gives them, late and failed ones can be played in any
 * order. The clock is fixed, since the days in the request names follow from today's date.
 */
import { TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../../core/money/currency.service';
import type { ReportSummary } from '../../../core/records/reports';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { ReportsComponent } from './reports.component';

/**
 * The defaults agree with each other: 100 less 60 is a gross profit of 40, and less 5 for wastage
 * a net profit of 35. A test overrides only what it is about.
 */
const aReport = (figures: Partial<ReportSummary> = {}): ReportSummary => ({
  totalRevenue: 100,
  totalCost: 60,
  grossProfit: 40,
  profitMargin: 40,
  netProfit: 35,
  salesCount: 3,
  returnsCount: 0,
  cancelledCount: 0,
  itemsSold: 7.5,
  averageOrderValue: 33.33,
  totalExpenses: 0,
  operatingExpenses: 0,
  totalWastageCost: 5,
  totalInventoryGain: 0,
  personalWithdrawals: 0,
  totalPurchasesAmount: 0,
  purchasesCount: 0,
  cashCollected: null,
  totalGeneralDeposits: null,
  totalSettlementDiscounts: null,
  fxGainLoss: 0,
  fxRateDifference: null,
  dailyRevenue: null,
  monthlyRevenue: null,
  categoryBreakdown: [
    { categoryId: 4, categoryName: 'Drinks', revenue: 80, quantitySold: 5 },
    { categoryId: null, categoryName: 'Uncategorized', revenue: 20, quantitySold: 2.5 },
  ],
  topProducts: null,
  expensesBreakdown: null,
  vaultBalance: 500,
  outstandingClientDebt: 0,
  outstandingSupplierDebt: null,
  supplierAdvances: null,
  clientCreditBalances: null,
  inventoryCostValue: 1000,
  inventorySellingValue: 1500,
  fixedAssetsNetBookValue: null,
  ...figures,
});

/**
 * The name under which a request is answered or refused; its days and currency have to match what
 * the page asks for.
 */
const summary = (from: string, to: string, currency = 'USD') =>
  `GET /reports/summary?startDate=${from}&endDate=${to}&displayCurrency=${currency}&todaysRate=140`;
const THIS_YEAR = summary('2026-01-01', '2026-03-07');
const LAST_MONTH = summary('2026-02-01', '2026-02-28');
const STATS = 'GET /dashboard/stats';

describe('reports page', () => {
  let api: FakeApi;
  let page: OpenScreen<ReportsComponent>;

  beforeEach(async () => {
    // Months count from 0, so this is 7 March 2026: the year so far ends on that day, and last
    // month is February. Only Date is faked; real timers go on running, so waiting for the page
    // still works.
    vi.useFakeTimers({ now: new Date(2026, 2, 7, 18), toFake: ['Date'] });
    api = prepareShop({ features: ['multiCurrency'] });
    page = new OpenScreen(ReportsComponent);
    await page.settle();
  });
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // Gives undefined when no element has the class, which is how the tests see that a figure is
  // left out. Runs of blanks become one, so the template's line breaks do not matter.
  const figure = (kind: string) =>
    document.querySelector(`.${kind}`)?.textContent.replace(/\s+/g, ' ').trim();

  async function answer(name: string, reply: unknown): Promise<void> {
    api.answer(name, reply);
    await page.settle();
  }

  it('leaves out what does not apply, and shows no worth that it cannot know', async () => {
    await answer(THIS_YEAR, aReport());
    // Only the wastage of 5 is above 0, so the formula has no other term after the gross profit.
    expect(figure('kpi-net-profit')).toBe('Net Income$35.00Gross Profit − Inventory adjustments');
    expect(figure('kpi-wastage')).toContain('-$5.00');
    // Expenses and receivables are 0 and the collected cash is null, so each is filtered out.
    for (const kind of ['kpi-expenses', 'kpi-receivables', 'kpi-cash-collected']) {
      expect(figure(kind), kind).toBeUndefined();
    }
    expect(figure('worth')).toMatch(/^Total Business Value\s*—/);
    // 500 in the safe and stock of 1000 at cost; the debts, advances and credits are 0 or null and
    // add nothing.
    await answer(STATS, { totalSafeBalance: 500 });
    expect(figure('worth')).toMatch(/^Total Business Value\s*\$1,500\.00/);
  });

  it('shows the period asked for last, and after a failure no other under its name', async () => {
    // The request for the year, made when the page opened, is still waiting at this point.
    await page.press('Last Month');
    await answer(LAST_MONTH, aReport({ netProfit: 12 }));
    expect(figure('kpi-net-profit')).toContain('$12.00');
    // An answer to the replaced request must not push out the newer report, so 12 stays and 99 is
    // not seen.
    await answer(THIS_YEAR, aReport({ netProfit: 99 }));
    expect(figure('kpi-net-profit')).toContain('$12.00');

    await page.press('Last Month');
    // Same days and same currency as the report on show, so it stays beside the error.
    api.refuse(LAST_MONTH);
    await page.settle();
    expect(page.text()).toContain('Error loading report');
    expect(figure('kpi-net-profit')).toContain('$12.00');

    // The new mode asks again by itself. When that fails, the report in dollars may not stand
    // under the other currency: it goes, and there is nothing left to export.
    TestBed.inject(CurrencyService).setMode('SYP');
    await page.settle();
    api.refuse(summary('2026-02-01', '2026-02-28', 'SYP'));
    await page.settle();
    expect(figure('kpi-net-profit')).toBeUndefined();
    expect(page.button('Export PDF').disabled).toBe(true);
  });

  it('opens the products of a category for the days of the report, whatever was typed since', async () => {
    await answer(THIS_YEAR, aReport());
    await page.press('Custom Range');
    // Changes the field only; the report on show still begins on 1 January, and the request below
    // must too.
    await page.fill('Start Date', '2026-03-01');
    // The second category is the one whose id is null.
    const category = [...document.querySelectorAll<HTMLElement>('button.share')][1]!;
    category.click();
    await page.settle();
    const products =
      'GET /reports/category-products?startDate=2026-01-01&endDate=2026-03-07&displayCurrency=USD&todaysRate=140';
    // Tea makes 15 of 20, hence the 75%. By margin the order turns: Salt earns 2 of 5, or 40%, Tea
    // 3 of 15, or 20%.
    await answer(products, [
      { productName: 'Tea', quantitySold: 1, revenue: 15, profit: 3 },
      { productName: 'Salt', quantitySold: 2, revenue: 5, profit: 2 },
    ]);
    expect(page.text()).toMatch(/Uncategorized.*Jan 1 — Mar 7/);
    const names = () =>
      [...page.element().querySelectorAll('td.name bdi')].map((each) => each.textContent);
    expect(names()).toEqual(['Tea', 'Salt']);
    expect(page.text()).toContain('75%');
    await page.press('Profit Margin');
    expect(names()).toEqual(['Salt', 'Tea']);
  });

  it('explains the stock lost and found, the weightiest reason first', async () => {
    await answer(THIS_YEAR, aReport());
    document.querySelector<HTMLElement>('.kpi-wastage')!.click();
    await page.settle();
    // The plain unit cost is always 4, so a row that falls back on it can be told from the others.
    const change = (reason: string, quantityChange: number, unitCostBase: number | null) => ({
      ...{ id: Math.random(), productName: 'Tea', createdAt: 'soon', note: null },
      ...{ reason, quantityChange, unitCostBase, unitCost: 4 },
    });
    // Damage comes to −2 × 5 and −1 × 0, since a base cost of 0 counts as a cost. The loss has
    // none and falls back on 4. The sums of 10, 4 and 3 are ordered by size regardless of sign.
    await answer('GET /stock-adjustments/range?start=2026-01-01&end=2026-03-07', [
      change('FOUND', 1, 3),
      change('DAMAGED', -2, 5),
      change('LOSS', -1, null),
      change('DAMAGED', -1, 0),
    ]);
    const sums = [...page.element().querySelectorAll('dt, dd')].map((each) =>
      each.textContent.trim(),
    );
    expect(sums).toEqual([
      ...['Damage or breakage', '-$10.00'],
      ...['Shortage or loss', '-$4.00'],
      ...['Surplus found on count', '$3.00'],
      ...['Total', '-$11.00'],
    ]);
  });

  it('takes the report to paper once, in the language and currency chosen', async () => {
    await answer(THIS_YEAR, aReport());
    // Sends the file download through the ordinary get, so that it is listed among the requests
    // asked.
    Object.assign(api, { getBlob: (path: string) => api.get(path) });
    await page.press('Export PDF');
    await page.press('العربية');
    await page.press('Secondary (Converted)SYP × 140');
    const go = page.button('Generate & Export');
    // Two clicks with no settling between them, so the second comes before the page has caught up;
    // one request must result.
    go.click();
    go.click();
    await page.settle();
    const asked = api.asked.filter((name) => name.includes('export-pdf'));
    expect(asked).toEqual([
      'GET /reports/export-pdf?startDate=2026-01-01&endDate=2026-03-07&lang=ar&currency=SYP&rate=140&storeName=Tavro',
    ]);
  });
});
