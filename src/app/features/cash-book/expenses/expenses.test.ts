/*
 * Plays through the expenses page with a fixed clock and a fake API whose requests are answered or
 * refused by name. Each test opens the page with two rows, acts through labels and buttons, and
 * then compares the visible text or the exact requests sent. The order of requests matters in many
 * checks, so they count from a mark taken just before the action.
 */
import { TestBed } from '@angular/core/testing';

import { ShiftService } from '../../../core/data/shift.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Expense } from '../../../core/records/cash';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { ExpensesComponent } from './expenses.component';

/**
 * Follows from the clock set below, 14 March 2025: New Year to the end of that month.
 */
const PERIOD = 'startDate=2025-01-01&endDate=2025-03-31';
/**
 * Pages count from 0 in the request, while the buttons on the page count from 1.
 */
const LIST = `GET /expenses?page=0&size=25&${PERIOD}`;
const SUMMARY = `GET /expenses/summary?${PERIOD}`;
const CREATE = 'POST /expenses';
const EDIT = 'PUT /expenses/7';

/**
 * 1400 at a rate of 100 comes to 14 in the base currency.
 */
const rent: Expense = {
  id: 7,
  category: 'Rent',
  amount: 1400,
  currencyMode: 'SYP',
  currencyRate: 100,
  baseAmount: 14,
  notes: null,
  expenseDate: '2025-02-10T09:30:00',
  username: 'rana',
  status: 'ACTIVE',
} as Expense;
/**
 * Differs from the rent in its category and in belonging to a purchase, which the page shows in
 * the row.
 */
const carriage = { ...rent, id: 6, category: 'PurchaseCost', purchaseId: 41 };

describe('expenses page', () => {
  let api: FakeApi;
  let page: OpenScreen<ExpensesComponent>;

  // The clock still moves along by itself, so pending work can finish, yet a test can also jump
  // ahead. The time of day, 14:05:09, turns up again in the expense recorded below.
  beforeEach(() =>
    vi.useFakeTimers({ now: new Date(2025, 2, 14, 14, 5, 9), shouldAdvanceTime: true }),
  );
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // Answers the list alone; the summary request is left open.
  async function open(options?: Parameters<typeof prepareShop>[0]): Promise<void> {
    api = prepareShop(options);
    page = new OpenScreen(ExpensesComponent);
    await answerList([rent, carriage]);
  }

  // The totals are fixed and do not follow the content, hence '2 / 60' for two rows.
  async function answerList(content: Expense[], name = LIST): Promise<void> {
    api.answer(name, { content, totalElements: 60, totalPages: 3, page: 0, last: false });
    await page.settle();
  }

  const askedSince = (count: number) => api.asked.slice(count);
  const toast = () => TestBed.inject(NotificationService).toast()?.message;

  it('searches as one types, within the period', async () => {
    await open();
    expect(page.text()).toContain('2 / 60');
    const before = api.asked.length;
    // A lone blank is trimmed away, so the first request equals the plain list.
    await page.fill('Search', ' ');
    await page.fill('Search', 'fuel ');
    await page.fill('Category', 'Rent');
    // An emptied start drops startDate from the request altogether.
    await page.fill('From', '');
    // Every filter change also asks for a summary, which is sifted out to compare the list
    // requests alone.
    expect(askedSince(before).filter((request) => !request.includes('summary'))).toEqual([
      LIST,
      `${LIST}&search=fuel`,
      `${LIST}&search=fuel&category=Rent`,
      'GET /expenses?page=0&size=25&endDate=2025-03-31&search=fuel&category=Rent',
    ]);
  });

  it('shows a cancelled expense where it was, and counts the period anew', async () => {
    await open();
    expect(page.rows()[1]).toContain('— · Extra cost of purchase');
    await page.press('Cancel Expense');
    expect(page.text()).toContain('Cancel this expense?');
    // The first press only opens the question; the same label then confirms it.
    await page.press('Cancel Expense');
    api.refuse('PUT /expenses/7/cancel');
    // Whatever it was refused for, the list may not show it yet.
    await answerList([rent, carriage]);
    expect(page.text()).toContain('Failed to cancel expense.');

    const before = api.asked.length;
    await page.press('Cancel Expense');
    await page.press('Cancel Expense');
    api.answer('PUT /expenses/7/cancel', { ...rent, status: 'CANCELLED' });
    await page.settle();
    expect(page.rows()[0]).toContain('Cancelled');
    // Neither the cancelled expense nor the one that belongs to a purchase offers editing.
    expect(() => page.button('Edit Expense')).toThrow('No button');
    // No list request appears, which shows that the row was replaced in place.
    expect(askedSince(before)).toEqual(['PUT /expenses/7/cancel', SUMMARY]);
  });

  it('keeps the rows under a failed load', async () => {
    await open();
    // The second page is asked for as page=1; its refusal must leave the rows of the first.
    await page.press('2');
    api.refuse(LIST.replace('page=0', 'page=1'));
    await page.settle();
    expect(page.text()).toContain('Failed to load data.');
    expect(page.rows()).toHaveLength(2);
  });

  it('records an expense after a question and shows the first page', async () => {
    await open();
    await page.press('New Expense');
    await page.fill('Amount', '12.5');
    await page.fill('Expense Date', '2025-03-01');
    await page.press('Record Expense');
    // Recording is a two-step matter: nothing is sent until the question is confirmed.
    expect(api.asked).not.toContain(CREATE);
    await page.press('Confirm Expense');
    // The day comes from the field and the time from the clock.
    expect(api.bodies.get(CREATE)).toEqual({
      category: 'Other',
      amount: 12.5,
      currencyMode: 'USD',
      currencyRate: 1,
      expenseDate: '2025-03-01T14:05:09',
    });
    const before = api.asked.length;
    api.answer(CREATE, { ...rent, id: 8 });
    await page.settle();
    expect(askedSince(before)).toEqual([LIST, SUMMARY]);
    // As long as the panel waits after success before it closes itself.
    await vi.advanceTimersByTimeAsync(1200);
    await page.settle();
    expect(page.text()).toContain('Manage and review');
  });

  // Another day keeps the recorded time of 09:30:00, and an emptied day falls back to the recorded
  // one. Switching to the base currency also replaces the rate of 100 by 1.
  it.each([
    ['nothing', {}, '', {}],
    ['the day', { 'Expense Date': '2025-02-08' }, '', { expenseDate: '2025-02-08T09:30:00' }],
    ['an emptied day', { 'Expense Date': '' }, '', {}],
    ['the currency', {}, 'USD', { currencyMode: 'USD', currencyRate: 1 }],
  ])('changes %s and keeps all else as recorded', async (_, fields, currency, changed) => {
    await open();
    await page.press('Edit Expense');
    for (const [label, text] of Object.entries(fields)) await page.fill(label, text);
    if (currency) await page.press(currency);
    await page.press('Save Changes');
    expect(api.bodies.get(EDIT)).toEqual({
      category: 'Rent',
      amount: 1400,
      currencyMode: 'SYP',
      currencyRate: 100,
      expenseDate: '2025-02-10T09:30:00',
      ...changed,
    });
  });

  it('leaves a recorded expense on its day while a shift is open', async () => {
    await open({ features: ['shifts'] });
    // The open shift has to be known before the panel opens, because it is what locks the day. The
    // lock must keep the recorded day and not move the expense to today.
    TestBed.inject(ShiftService).loadMyOpenShift().subscribe();
    api.answer('GET /shifts/my/open', { id: 1 });
    await page.press('Edit Expense');
    expect(page.field('Expense Date')).toMatchObject({ value: '2025-02-10', readOnly: true });
  });

  it('tells what becomes of an expense whose panel was closed, and leaves a newer one open', async () => {
    await open();
    // Leaves a change unanswered, closes its panel and opens another for a new expense.
    const send = async () => {
      await page.press('Edit Expense');
      await page.press('Save Changes');
      await page.press('Close');
      await page.press('New Expense');
    };
    await send();
    const before = api.asked.length;
    api.answer(EDIT, rent);
    // Well past the 1200 ms closing delay, so a late close from the first panel would have shut
    // the newer one by now.
    await vi.advanceTimersByTimeAsync(5000);
    expect(askedSince(before)).toEqual([LIST, SUMMARY]);
    expect(page.text()).toContain('Record Expense');

    await page.press('Close');
    // Answers the reload that the successful change set off, so there is a row to edit again.
    await answerList([rent]);
    await send();
    api.refuse(EDIT);
    await page.settle();
    // With its own panel gone, the failure is told in a toast; the newer panel must not show it as
    // its own.
    expect(toast()).toBe('Failed to update expense.');
    expect(page.text()).not.toContain('Failed');
  });
});
