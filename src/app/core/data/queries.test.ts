/*
 * Checks the address that each data service asks the server for, one row of the table per case. A
 * row holds a title, a function that makes the call, and the expected path with its query. The
 * test body freezes the clock, puts a FakeApi behind the services, runs the call and compares what
 * FakeApi has noted in `asked`. The expected text is exact, so the order of the query fields and
 * the leaving out of blank ones are tested as well.
 */
import { TestBed } from '@angular/core/testing';
import type { Observable } from 'rxjs';

import { FakeApi } from '../testing/fake-api';
import { AccountingReportService } from './accounting-report.service';
import { CurrencyExchangeService } from './currency-exchange.service';
import { DashboardService } from './dashboard.service';
import { ExpenseService } from './expense.service';
import { PaymentService } from './payment.service';
import { ProductService } from './product.service';
import { PurchaseService } from './purchase.service';

/**
 * A function, not a value: the table below is built while the file loads, before the test body has
 * configured TestBed with the fake api.
 */
const exchanges = () => TestBed.inject(CurrencyExchangeService);
const products = () => TestBed.inject(ProductService);
const purchases = () => TestBed.inject(PurchaseService);

it.each<[string, () => Observable<unknown>, string]>([
  [
    'a plain page of products',
    () => products().getProducts(),
    '/products?page=0&size=10&sortBy=id&sortOrder=desc',
  ],
  [
    'blanks are no search, "all" is no filter, category 0 is one',
    () => products().getProducts(1, 25, '  ', 0, 'all', 'name', 'asc', 'recipe'),
    '/products?page=1&size=25&categoryId=0&recipeFilter=recipe&sortBy=name&sortOrder=asc',
  ],
  ['the first stock cursor', () => products().getStockChanges(null), '/products/stock-changes'],
  ['purchases of anybody', () => purchases().getAll(0, 20, 0, ''), '/purchases?page=0&size=20'],
  [
    'purchases for the cash book',
    () => purchases().getAll(0, 500, null, '2026-03-07', '2026-03-07', true),
    '/purchases?page=0&size=500&startDate=2026-03-07&endDate=2026-03-07&includeCancelReversals=true',
  ],
  [
    'a rate of 0 is a rate',
    () => TestBed.inject(DashboardService).getDashboardStats('SYP', 0),
    '/dashboard/stats?displayCurrency=SYP&todaysRate=0',
  ],
  [
    'sums of payments, whatever the page',
    () =>
      TestBed.inject(PaymentService).searchSummary({ clientId: 0, search: '', page: 2, size: 25 }),
    '/payments/summary?clientId=0',
  ],
  [
    'the exchanges of a day',
    () => exchanges().findAll('2026-03-07', '2026-03-07'),
    '/currency-exchanges?from=2026-03-07&to=2026-03-07',
  ],
  [
    'all exchanges, when only one of the days is there',
    () => exchanges().findAll('2026-03-07'),
    '/currency-exchanges',
  ],
  [
    "today's expenses, by the day in Greenwich",
    () => TestBed.inject(ExpenseService).getTodayExpenses(),
    '/expenses?page=0&size=50&startDate=2026-03-06&endDate=2026-03-06',
  ],
  [
    'a journal without filters',
    () => TestBed.inject(AccountingReportService).getJournalEntries(0, 25, '', '', '', ''),
    '/accounting/reports/journal-entries?page=0&size=25',
  ],
  [
    'the journal of an account with a strange code',
    () => TestBed.inject(AccountingReportService).getJournalEntries(2, 25, 'A&B 1/2', '2026-01-01'),
    '/accounting/reports/journal-entries?page=2&size=25&accountCode=A%26B%201%2F2&from=2026-01-01',
  ],
  [
    'a profit of days that nobody chose',
    () => TestBed.inject(AccountingReportService).getProfitAndLoss('', '2026-12-31'),
    '/accounting/reports/profit-and-loss?from=&to=2026-12-31',
  ],
])('asks for %s', (_, request, expected) => {
  // Half an hour before midnight in Greenwich, so that clocks to the east already show 7 March.
  // The row for today's expenses expects 2026-03-06, which fails there if the local day is used.
  vi.useFakeTimers({ now: new Date('2026-03-06T23:30:00Z') });
  const api = new FakeApi();
  TestBed.configureTestingModule({ providers: [api.provider] });
  // Runs while the clock still stands, since the expenses call takes its day from it.
  request().subscribe();
  // Comes before the check, because a failed expectation throws and would leave the frozen clock
  // to later cases.
  vi.useRealTimers();
  // A list of exactly one entry: a second request, or a method other than GET, fails too.
  expect(api.asked).toEqual([`GET ${expected}`]);
});
