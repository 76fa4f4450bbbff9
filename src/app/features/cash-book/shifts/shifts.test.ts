/*
 * Runs the shifts page against a fake server and checks what a user would read. Before each test
 * the page is created, its first request is answered with one open and one closed shift, and the
 * screen settles. Requests have to be answered by their exact method and address, and settling
 * comes after the answer, before the text is read. The amounts are chosen so that base currency,
 * pounds and stored rates give different figures.
 */
import { TestBed } from '@angular/core/testing';

import { ShiftService } from '../../../core/data/shift.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { ShiftsComponent } from './shifts.component';

const LIST = 'GET /shifts?page=0&size=20';

/**
 * The figures agree with each other: 245 counted against 250 expected is -5. The two rates differ
 * so that a mix-up of opening and closing shows.
 */
const closed = {
  id: 7,
  status: 'CLOSED',
  username: 'rana',
  openedAt: '2025-03-07T09:00:00',
  closedAt: '2025-03-07T14:05:00',
  startingCash: 100,
  expectedCash: 250,
  actualCash: 245,
  difference: -5,
  openingRate: 120,
  closingRate: 130,
  notes: null,
};
/**
 * Keeps the expected cash of 250, so a test can prove that it is held back while the shift is
 * open.
 */
const open = {
  ...closed,
  id: 8,
  status: 'OPEN',
  closedAt: null,
  actualCash: null,
  difference: null,
};
const record = { status: 'ACTIVE', currencyMode: 'SYP', currencyRate: 130 };
/**
 * 1,300,000 pounds at 130 are 10,000 in the base currency. The one expense is cancelled, and so
 * the expense totals are 0.
 */
const detail = {
  ...closed,
  salesCount: 1,
  purchasesCount: 0,
  totalSalesAmount: 10_000,
  totalPurchasesAmount: 0,
  totalExpensesAmount: 0,
  totalOperatingExpenses: 0,
  totalPersonalWithdrawals: 0,
  sales: [{ ...record, id: 31, type: 'SALE', totalAmount: 1_300_000, baseAmount: 10_000 }],
  purchases: [],
  expenses: [
    { ...record, id: 5, status: 'CANCELLED', category: 'PersonalLoan', amount: 130, baseAmount: 1 },
  ],
};

describe('shifts page', () => {
  let api: FakeApi;
  let page: OpenScreen<ShiftsComponent>;

  beforeEach(async () => {
    api = prepareShop();
    page = new OpenScreen(ShiftsComponent);
    api.answer(LIST, { content: [open, closed], totalElements: 2, totalPages: 1, page: 0 });
    await page.settle();
  });
  afterEach(() => page.remove());

  it('tells what was counted once a shift is closed', () => {
    const [openRow, closedRow] = page.rows();
    expect(openRow).not.toMatch(/→|250/);
    expect(closedRow).toContain('→ 3/7/2025 02:05 PM');
    expect(closedRow).toContain('-$5.00');
  });

  it('keeps showing the pounds that were counted when a dollar is worth others', async () => {
    TestBed.inject(CurrencyService).setMode('SYP');
    await page.settle();
    // Opening cash is 100 × 120, the others use 130: 250 gives 32,500, 245 gives 31,850 and the
    // difference of 5 gives 650.
    expect(page.rows()[1]).toMatch(/12,000.*32,500.*31,850.*-.*650/);
  });

  it('takes in a shift that is opened in the top bar meanwhile', async () => {
    const counted = { startingCash: 0, currencyMode: 'USD', currencyRate: 1 } as const;
    TestBed.inject(ShiftService).openShift(counted).subscribe();
    const opened = { ...open, id: 9 };
    api.answer('POST /shifts/open', opened);
    // The list is asked for a second time after the shift was opened; without that reload there
    // would be no request to answer here.
    api.answer(LIST, { content: [opened, open, closed], totalElements: 3, totalPages: 1, page: 0 });
    await page.settle();
    expect(page.rows()[0]).toMatch(/^#9/);
  });

  it('shows what a sale in pounds is worth, and cancelled cash-outs outside the totals', async () => {
    await page.press('Details');
    // The id is 7: the details that open are those of the closed shift, though the open one is
    // first in the list.
    api.answer('GET /shifts/7/detail', detail);
    await page.settle();
    expect(page.text()).toContain('$10,000.00');
    expect(page.text()).not.toContain('1,300,000');
    expect(page.text()).not.toContain('Total Cash Out');
    // The tab counts the cancelled expense that the totals leave out.
    await page.press('Cash Out (1)');
    expect(page.text()).toMatch(/PersonalLoan\s*Owner Withdrawals\s*Cancelled/);
  });

  it('closes the panel of a shift that cannot be read', async () => {
    await page.press('Details');
    api.refuse('GET /shifts/7/detail');
    await page.settle();
    expect(document.querySelector('.dialog')).toBeNull();
  });
});
