/*
 * Tests the month and date helpers directly and the workers page through its screen, against a
 * fake API. Each test starts on 14 March 2028 with the logins and the first month answered.
 * Requests stay open until the test answers them, so whatever makes the desk reload needs another
 * answer before new figures can be expected.
 */
import { TestBed } from '@angular/core/testing';

import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { Worker, WorkerCommissionSummary } from '../../../core/records/workers';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { daysOf, lineDate, monthsLater } from './worker-figures';
import { WorkersComponent } from './workers.component';

/**
 * The days the desk asks for while the faked today lies in March.
 */
const MARCH = 'from=2028-03-01&to=2028-03-31';
const PAY = 'POST /workers/1/payments';
const STATEMENT = `GET /workers/1/statement?${MARCH}`;

const rates = { serviceRate: 40, goodsRate: 5 };
const rami = { id: 1, name: 'Rami', ...rates, userId: 8, active: true } as Worker;
const noor = { id: 2, name: 'Noor', ...rates, userId: null, active: true } as Worker;
/**
 * Inactive, but still with a login: login 9 therefore counts as free, while Rami, who is active,
 * holds 8.
 */
const hadi = { id: 3, name: 'Hadi', ...rates, userId: 9, active: false } as Worker;

/**
 * Turns a worker into a summary row. The balance is the test's own and does not follow from earned
 * and paid.
 */
const month = ({ id, ...worker }: Worker, balance: number): WorkerCommissionSummary => ({
  ...worker,
  workerId: id,
  lineCount: 3,
  workTotal: 50,
  earned: 20,
  paid: 5,
  balance,
});

/**
 * One date has a blank and the other a T, as lineDate takes both. The second line is a return,
 * which offers no move.
 */
const statement = {
  worker: rami,
  openingBalance: 0,
  earned: 20,
  paid: 0,
  closingBalance: 20,
  lines: [
    { date: '2028-03-07 21:05:00', saleId: 4, saleItemId: 41, name: 'Haircut', quantity: 1 },
    { date: '2028-03-08T09:00:00', saleId: 5, saleItemId: 51, name: 'Gel', type: 'RETURN' },
  ],
  payments: [],
};

// Covers a leap February, a step back over the new year and a month of 30 days.
it.each([
  [new Date(2028, 2, 1), -1, ['2028-02-01', '2028-02-29']],
  [new Date(2028, 0, 1), -1, ['2027-12-01', '2027-12-31']],
  [new Date(2028, 2, 1), 1, ['2028-04-01', '2028-04-30']],
])('knows the first and last day of a month', (from, step, days) => {
  expect(daysOf(monthsLater(from, step))).toEqual(days);
});

it('writes a time as people of the language do', () => {
  expect(lineDate('2028-03-07 21:05:09', 'en')).toBe('7 Mar 21:05');
  // The month name is Arabic, the digits stay Latin.
  expect(lineDate('2028-03-07T09:05:09', 'ar')).toBe('7 آذار 09:05');
});

describe('workers page', () => {
  let api: FakeApi;
  let page: OpenScreen<WorkersComponent>;

  beforeEach(async () => {
    // Only Date is faked, so real timers still run and the page can settle. Months count from 0,
    // so 2 is March.
    vi.useFakeTimers({ now: new Date(2028, 2, 14), toFake: ['Date'] });
    api = prepareShop();
    page = new OpenScreen(WorkersComponent);
    api.answer('GET /workers/logins', [
      { id: 8, username: 'rami' },
      { id: 9, username: 'hadi' },
    ]);
    await answer();
  });
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // Answers the two requests of a desk load, so it must follow the action that caused them, with
  // the days of the month then shown. By default Rami is owed 12.345, Noor is 4 in advance and
  // Hadi is even.
  async function answer(days = MARCH, owed = 12.345): Promise<void> {
    const rows = [month(rami, owed), month(noor, -4), month(hadi, 0)];
    api.answer(`GET /workers/summary?${days}`, rows);
    api.answer('GET /workers', [rami, noor, hadi]);
    await page.settle();
  }

  const toast = () => TestBed.inject(NotificationService).toast()?.message;

  it("shows a month's work, and what is owed without the advances of others", async () => {
    // Noor's advance does not lower the sum to 8.345. As 12.345 lies between two cents, either
    // rounding passes.
    expect(page.text()).toMatch(/Still owed to workers\s*\$12\.3[45]/);
    expect(page.rows()[1]).toContain('Advance over by $4.00');
    expect(page.rows()[2]).not.toContain('Pay / advance');
    // The page shows the present month, and the desk goes no further.
    expect(page.button('Next month').disabled).toBe(true);

    await page.press('Previous month');
    await answer('from=2028-02-01&to=2028-02-29');
    expect(page.text()).toContain('February 2028');
    await page.press('Next month');
    api.refuse(`GET /workers/summary?${MARCH}`);
    await page.settle();
    expect(page.text()).toContain('Could not load the workers.');
    // The failed load shows its message, yet the rows stay.
    expect(page.rows()).toHaveLength(3);
  });

  it('counts a worker as paid when only less than a cent is left', async () => {
    const money = TestBed.inject(CurrencyService);
    // With pounds as base and dollars shown, 0.6 pounds at 140 to the dollar is about 0.43 cents,
    // less than the half cent from which balanceSign sees a debt or an advance.
    money.initFromConfig('SYP');
    money.setMode('USD');
    // Changing the month makes the desk ask again, which lets the test give another balance.
    await page.press('Previous month');
    await answer('from=2028-02-01&to=2028-02-29', -0.6);
    expect(page.rows()[0]).toMatch(/\$0\.00/);
    expect(page.rows()[0]).not.toContain('Advance over by');
  });

  it('pays what is owed in whole pounds, and once when the answer was lost', async () => {
    TestBed.inject(CurrencyService).setMode('SYP');
    await page.settle();
    page.element().querySelector<HTMLElement>('[title="Pay / advance"]')!.click();
    await page.settle();
    // 12.345 at a rate of 140 is 1728.3, and pounds have no decimals.
    expect(page.field('Amount').value).toBe('1728');
    await page.fill('Amount', '0');
    await page.press('Record payment');
    expect(page.text()).toContain('Enter an amount greater than zero.');

    await page.fill('Amount', '1700');
    await page.fill('Note', ' March ');
    await page.press('Record payment');
    // The amount goes out in pounds as typed, with its rate, and the note is trimmed.
    expect(api.bodies.get(PAY)).toEqual({
      amount: 1700,
      currencyMode: 'SYP',
      currencyRate: 140,
      notes: 'March',
    });
    // Status 0 stands for no reply at all, so the page cannot know whether the payment was booked.
    api.refuse(PAY, { status: 0 });
    // It may be booked: the figures behind are asked for anew.
    await answer();
    await page.press('Record payment');
    // Both tries must carry the same key, or the server could not tell a repeat from a second
    // payment.
    const [first, second] = api.keys.get(PAY)!;
    expect(first).toBeTruthy();
    expect(second).toBe(first);
    api.answer(PAY, null);
    await page.settle();
    expect(toast()).toBe('Payment recorded');
    expect(document.querySelector('.dialog')).toBeNull();
    // A payment that went through reloads the month too, now with nothing owed.
    await answer(MARCH, 0);
    expect(page.text()).toMatch(/Still owed to workers\s*SYP 0/);
  });

  it("moves a line to another worker, and pays from the statement of today's rows", async () => {
    page.element().querySelector<HTMLElement>('[title="Statement"]')!.click();
    api.answer(STATEMENT, statement);
    await page.settle();
    // Two lines but one button, because the return cannot be moved.
    expect(
      page.element().querySelectorAll('[title="Move this line to another worker"]'),
    ).toHaveLength(1);
    await page.press('Move this line to another worker');
    const list = page.element().querySelector('select')!;
    // The exclamation mark stands for a disabled option: the prompt, and Rami, whose line it
    // already is.
    expect(
      [...list.options].map(({ text, disabled }) => `${text.trim()}${disabled ? '!' : ''}`),
    ).toEqual(['Move to…!', 'Rami!', 'Noor', 'No worker']);
    // The fourth option is for no worker and is sent as null. Setting the index fires no event, so
    // the change is dispatched by hand.
    list.selectedIndex = 3;
    list.dispatchEvent(new Event('change'));
    expect(api.bodies.get('PUT /workers/sale-lines/41/worker')).toEqual({ workerId: null });
    api.answer('PUT /workers/sale-lines/41/worker', null);
    await page.settle();
    await answer();
    // After a move the desk asks for the open statement again as well as the month, so both need
    // an answer.
    api.answer(STATEMENT, { ...statement, lines: [] });
    await page.settle();
    expect(page.text()).toContain('No work this month.');
    await page.press('Pay / advance');
    expect(page.text()).toContain('Pay worker — Rami');
  });

  it('does not bring back a statement that was closed meanwhile', async () => {
    page.element().querySelector<HTMLElement>('[title="Statement"]')!.click();
    api.answer(STATEMENT, statement);
    await page.settle();
    await page.press('Pay / advance');
    await page.press('Record payment');
    api.answer(PAY, null);
    await page.settle();
    // The payment made the desk ask for the statement again, and that request is still open when
    // the dialog closes. Its late answer must be dropped.
    page.element().querySelector<HTMLElement>('[title="Close"]')!.click();
    api.answer(STATEMENT, statement);
    await page.settle();
    expect(document.querySelector('.dialog')).toBeNull();
  });

  it('saves a worker with an empty rate as 0, and offers only logins that are free', async () => {
    await page.press('New worker');
    // The choice of no login and login 9.
    expect([...page.field('Phone / login account').querySelectorAll('option')]).toHaveLength(2);
    await page.press('Save');
    expect(page.text()).toContain("Enter the worker's name.");
    await page.fill('Name', ' Sami ');
    await page.fill('Percentage of services', '100.5');
    await page.press('Save');
    expect(page.text()).toContain('A percentage must be between 0 and 100.');
    // An emptied field is null, which passes the check as 0.
    await page.fill('Percentage of services', '');
    await page.fill('Phone / login account', '9');
    await page.press('Save');
    expect(api.bodies.get('POST /workers')).toEqual({
      name: 'Sami',
      serviceRate: 0,
      goodsRate: 0,
      userId: 9,
      active: true,
    });
    // The word stands behind other text, so the refusal must be found inside the message.
    api.refuse('POST /workers', { status: 409, error: { message: 'x WORKER_NAME_TAKEN' } });
    await page.settle();
    expect(page.text()).toContain('There is already a worker with this name.');
  });
});
