/*
 * Drives the expense dialog through its visible labels and buttons against a fake server, and
 * checks the bodies it sends and the outputs it emits. A test prepares the shop first, then opens
 * the dialog, then answers or refuses requests by method and path. settle() lets the dialog take
 * in a reply before the next look at it.
 */
import { TestBed } from '@angular/core/testing';

import { ExpenseCategoryService } from '../../../core/data/expense-category.service';
import { ShiftService } from '../../../core/data/shift.service';
import { type PinRequest, PinService } from '../../../core/pin/pin.service';
import type { FakeApi } from '../../../core/testing/fake-api';
import { prepareShop } from '../../../shell/testing/open-screen';
import { OpenDialog } from '../testing/open-dialog';
import { ExpenseModalComponent } from './expense-modal.component';

const create = 'POST /expenses';

describe('expense', () => {
  let api: FakeApi;
  let dialog: OpenDialog<ExpenseModalComponent>;

  // Only Date is faked, so real timers still run; month 2 is March, which makes now
  // 2026-03-07T14:05:09.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2026, 2, 7, 14, 5, 9), toFake: ['Date'] }));
  afterEach(() => {
    dialog.remove();
    vi.useRealTimers();
  });

  const listRequest = () => api.asked.find((request) => request.startsWith('GET /expenses?'))!;

  async function open(): Promise<void> {
    dialog = new OpenDialog(ExpenseModalComponent);
    await dialog.settle();
  }

  const expense = (id: number) => ({
    id,
    category: 'Rent',
    amount: 1,
    baseAmount: 1,
    currencyMode: 'USD',
    expenseDate: '2026-03-07T10:00:00',
    status: 'ACTIVE',
  });

  it.each([
    ['another day, at the present time', '2026-03-05', false, '2026-03-05T14:05:09'],
    ['today', '2026-03-07', false, undefined],
    ['no day', '', false, undefined],
    ['another day, but a shift was opened meanwhile', '2026-03-05', true, undefined],
  ])('sends the date for %s', async (_, day, withShift, expected) => {
    api = prepareShop({ features: ['shifts'] });
    await open();
    await dialog.fill('Expense Date', day);
    await dialog.fill('Amount', '12.5');
    // The shift opens after a day was typed, so the field has to give up 2026-03-05, show today
    // and lock.
    if (withShift) {
      TestBed.inject(ShiftService).loadMyOpenShift().subscribe();
      api.answer('GET /shifts/my/open', { id: 1 });
      await dialog.settle();
      expect(dialog.field('Expense Date')).toMatchObject({ value: '2026-03-07', readOnly: true });
    }
    await dialog.press('🏠Rent');
    await dialog.press('Record Expense');
    await dialog.press('Confirm Expense');
    // toEqual treats a key that is undefined like one that is missing, so the rows with undefined
    // only prove that no date goes out.
    expect(api.bodies.get(create)).toEqual({
      category: 'Rent',
      amount: 12.5,
      currencyMode: 'USD',
      currencyRate: 1,
      expenseDate: expected,
    });
  });

  it.each([
    ['is no longer of a type that was deleted', 'Other'],
    ['follows a type that was renamed', 'Diesel'],
  ])('%s after it was chosen', async (_, expected) => {
    api = prepareShop();
    await open();
    const fuel = { id: 5, name: 'Fuel', icon: '⛽' };
    api.answer('GET /expense-categories', [fuel]);
    await dialog.settle();
    await dialog.press('⛽Fuel');
    if (expected === 'Other') {
      // Deleted through the service rather than the dialog, so the entry has to drop its choice
      // without any event from the types manager.
      TestBed.inject(ExpenseCategoryService).remove({ id: 5 }).subscribe();
      api.answer('DELETE /expense-categories/5', null);
    } else {
      await dialog.press('New type');
      await dialog.press('Edit');
      // The name has the focus.
      const name = document.activeElement as HTMLInputElement;
      // Setting value from code fires no event, hence the input event sent by hand.
      name.value = expected;
      name.dispatchEvent(new Event('input'));
      await dialog.press('Save');
      api.answer('PUT /expense-categories/5', { ...fuel, name: expected });
      await dialog.settle();
      await dialog.press('Close');
    }
    await dialog.fill('Amount', '12.5');
    await dialog.press('Record Expense');
    await dialog.press('Confirm Expense');
    expect(api.bodies.get(create)).toMatchObject({ category: expected });
  });

  it('can be left or sent again when the server never answers', async () => {
    // Drops the faked Date of beforeEach; the waiting limit is driven by an interval here, so only
    // intervals are faked.
    vi.useRealTimers();
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
    api = prepareShop();
    await open();
    await dialog.fill('Amount', '12.5');
    await dialog.press('Record Expense');
    await dialog.press('Confirm Expense');
    expect(dialog.button('Close').disabled).toBe(true);
    vi.advanceTimersByTime(15_000);
    await dialog.settle();
    expect(dialog.text()).toContain('may already be recorded');
    expect(dialog.button('Confirm Expense').disabled).toBe(false);
    await dialog.press('Close');
    expect(dialog.heard).toEqual(['closed']);
  });

  it('asks the supervisor first, and closes without one', async () => {
    api = prepareShop();
    const pin = TestBed.inject(PinService);
    // Set before opening, because the dialog looks for a configured PIN while it is being created.
    pin.setPin('1234');
    const requests: PinRequest[] = [];
    pin.request$.subscribe((request) => requests.push(request));
    await open();
    expect(dialog.text()).toContain('Supervisor PIN required');
    requests[0]!.reject();
    await dialog.settle();
    expect(dialog.heard).toEqual(['closed']);
  });

  it("takes back one of today's expenses, and says why it could not", async () => {
    api = prepareShop();
    await open();
    await dialog.press('Recent Cash Out');
    // The list was asked for twice, once on opening and once on the tab switch; the empty first
    // reply is superseded and must not show.
    api.answer(listRequest(), { content: [] });
    api.answer(listRequest(), { content: [expense(2), expense(1)] });
    await dialog.settle();

    await dialog.press('Cancel Expense');
    api.refuse('PUT /expenses/1/cancel');
    await dialog.settle();
    expect(dialog.text()).toContain('Failed to cancel expense.');

    // Corrected on another device: it is shown as it is by now.
    await dialog.press('Cancel Expense');
    const corrected = { ...expense(1), category: 'Taxi' };
    // With this refusal the dialog loads the list again, which is the request answered next.
    const error = { code: 'CHANGED_MEANWHILE', current: corrected };
    api.refuse('PUT /expenses/1/cancel', { status: 409, error });
    api.answer(listRequest(), { content: [expense(2), corrected] });
    await dialog.settle();
    expect(dialog.text()).toContain('Taxi');

    await dialog.press('Cancel Expense');
    expect(dialog.button('Close').disabled).toBe(true);
    // Pressing the tab starts a list load while the cancellation is still under way, so its reply
    // can be older than the cancellation.
    await dialog.press('Recent Cash Out 2');
    const cancelled = { ...expense(1), status: 'CANCELLED' };
    api.answer('PUT /expenses/1/cancel', cancelled);
    // This stale page still has expense 1 as active; a second load, started by the successful
    // cancellation, replaces it.
    api.answer(listRequest(), { content: [expense(2), expense(1)] });
    api.answer(listRequest(), { content: [expense(2), cancelled] });
    await dialog.settle();
    // Two failed attempts came before, yet saved is heard once, for the one that worked.
    expect(dialog.heard).toEqual(['saved']);
    const rows = [...document.querySelectorAll('.dialog li')];
    expect(rows.map((row) => row.textContent.includes('Cancelled'))).toEqual([false, true]);
  });
});
