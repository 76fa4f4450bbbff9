/*
 * Drives the exchanges page against a fake API that records requests and lets a test answer or
 * refuse them by name. Four exchanges around the edges of March are served before each test,
 * newest first. The tests then read rows and page text after settling, and check that only new
 * records, not filters, lead to another request.
 */
import type { CurrencyExchange } from '../../../core/records/cash';
import type { FakeApi } from '../../../core/testing/fake-api';
import { CurrencyExchangeService } from '../../../core/data/currency-exchange.service';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { TestBed } from '@angular/core/testing';
import { CurrencyExchangeHistoryComponent } from './currency-exchange-history.component';

const LIST = 'GET /currency-exchanges';

/**
 * Whatever is given in the last argument is spread over the defaults, so each fixture names only
 * what matters to its test.
 */
const exchange = (id: number, effectiveDate: string, more: Partial<CurrencyExchange>) =>
  ({
    id,
    effectiveDate,
    fromCurrency: 'USD',
    fromAmount: 10,
    fromRate: null,
    toCurrency: 'SYP',
    toAmount: 1400,
    toRate: 140.25,
    note: null,
    realizedGainLoss: 0,
    ...more,
  }) as CurrencyExchange;

const april = exchange(4, '2025-04-01', { realizedGainLoss: 7 });
/**
 * Without a toRate the page has to fall back to fromRate, here 139.
 */
const endOfMarch = exchange(3, '2025-03-31', {
  realizedGainLoss: -0.5,
  toRate: null,
  fromRate: 139,
});
const startOfMarch = exchange(2, '2025-03-01', { realizedGainLoss: 2 });
/**
 * Both rates are null and the gain of 0.00005 lies under the 0.0001 threshold, so rate and gain
 * each show a dash.
 */
const february = exchange(1, '2025-02-28', { realizedGainLoss: 0.00005, toRate: null });

describe('currency exchanges page', () => {
  let api: FakeApi;
  let page: OpenScreen<CurrencyExchangeHistoryComponent>;

  beforeEach(async () => {
    api = prepareShop();
    page = new OpenScreen(CurrencyExchangeHistoryComponent);
    api.answer(LIST, [april, endOfMarch, startOfMarch, february]);
    await page.settle();
  });
  afterEach(() => page.remove());

  it('shows rate and gain or loss of each', () => {
    const rows = page.rows();
    expect(rows[0]).toMatch(/140\.25\+\$7\.00—$/);
    expect(rows[1]).toMatch(/139\S*-\S*0\.50—$/);
    expect(rows[3]).toMatch(/———$/);
  });

  it('narrows list and net total to the days chosen, both included, and asks nobody', async () => {
    await page.fill('From', '2025-03-01');
    await page.fill('To', '2025-03-31');
    expect(page.rows().map((row) => row.slice(0, 2))).toEqual(['#3', '#2']);
    // 2 from the first of March and -0.5 from the last make 1.5; 7 from April would show if the
    // end day were not respected.
    expect(page.text()).toMatch(/Net Gain\/Loss:\s*\S*1\.5/);
    // The end now lies before the start, so no row is left and the total disappears with them.
    await page.fill('To', '2025-02-01');
    expect(page.text()).toContain('No currency exchanges recorded yet.');
    expect(page.text()).not.toContain('Net Gain/Loss');
    expect(api.asked).toEqual([LIST]);
  });

  it('takes in what is recorded anywhere, within the days chosen, and keeps its rows when that fails', async () => {
    await page.fill('From', '2025-04-01');
    const record = () =>
      TestBed.inject(CurrencyExchangeService)
        .create({ fromCurrency: 'USD', fromAmount: 1, toCurrency: 'SYP', toAmount: 140 })
        .subscribe();
    record();
    api.answer('POST /currency-exchanges', april);
    api.answer(LIST, [exchange(5, '2025-04-02', {}), april, february]);
    await page.settle();
    // Three exchanges came back, but the one from February is outside the chosen range, which
    // still holds after the reload.
    expect(page.rows()).toHaveLength(2);

    record();
    api.answer('POST /currency-exchanges', april);
    // The exchange itself is recorded; only the reload that follows it fails, so the two earlier
    // rows must stay beside the message.
    api.refuse(LIST);
    await page.settle();
    expect(page.text()).toContain('Failed to load data.');
    expect(page.rows()).toHaveLength(2);
  });
});
