/*
 * Runs the withdrawals page against a fake server, with the clock set to 14 March 2025 so that the
 * default period and its addresses are known. open() signs a user in, answers the partners and the
 * cash list and lets the page settle; the tests start from there. They cover the filters and
 * totals, editing, replies that arrive after their dialog was closed, the undo of goods, and what
 * a user without administrator rights gets to see.
 */
import { TestBed } from '@angular/core/testing';

import { NotificationService } from '../../../core/notifications/notification.service';
import type { ShareholderTransaction } from '../../../core/records/equity';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { WithdrawalsComponent } from './withdrawals.component';

const PARTNERS = 'GET /accounting/shareholders';
const CASH = `${PARTNERS}/transactions?from=2025-01-01&to=2025-03-31&includeCancelled=true`;
const EDIT = 'PUT /accounting/shareholders/2/transactions/4';
const CANCEL = 'POST /accounting/shareholders/2/transactions/4/cancel';

/**
 * 1400 pounds at a rate of 100 are 14 in the base currency. The recorded rate differs from the one
 * of today, which the edit test needs.
 */
const pounds = {
  id: 4,
  shareholderId: 2,
  type: 'WITHDRAWAL',
  status: 'ACTIVE',
  totalAmount: 1400,
  baseAmount: 14,
  currencyMode: 'SYP',
  currencyRate: 100,
  notes: 'Family',
  transactionDate: '2025-03-02T09:00:00',
  createdAt: '2025-03-02T21:05:00',
} as ShareholderTransaction;
/**
 * Partner 7 is not among the partners that are answered, so the row has to show "#7" in place of a
 * name.
 */
const cancelled: ShareholderTransaction = {
  ...pounds,
  id: 5,
  shareholderId: 7,
  status: 'CANCELLED',
  cancelReason: 'Twice',
  cancelledAt: '2025-03-03T08:10:00',
};

describe('withdrawals page', () => {
  let api: FakeApi;
  let page: OpenScreen<WithdrawalsComponent>;

  // Months count from 0, so 2 is March. The fake clock keeps advancing with real time; otherwise
  // whatever waits for a timer would stand still.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 2, 14, 12), shouldAdvanceTime: true }));
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  async function open(user: 'ADMIN' | string[] = 'ADMIN'): Promise<void> {
    api = prepareShop({ user, features: ['multiCurrency'] });
    page = new OpenScreen(WithdrawalsComponent);
    api.answer(PARTNERS, [
      { id: 2, name: 'Omar' },
      { id: 3, name: 'Huda' },
    ]);
    // The contribution shares the list with the withdrawals and must not be counted: the page says
    // 2, not 3.
    api.answer(CASH, [pounds, cancelled, { ...pounds, id: 6, type: 'CONTRIBUTION' }]);
    await page.settle();
  }

  const line = () => page.text().replace(/\s+/g, ' ');

  it('totals what was taken, without what was cancelled', async () => {
    await open();
    expect(page.rows()).toHaveLength(1);
    // With active withdrawals alone, no count in brackets may follow the total.
    expect(line()).toMatch(/Showing 1 \/ 2 · Total: \$14.00 (?!\()/);
    await page.fill('Status', '');
    // Showing the cancelled one as well changes the number of rows but not the total.
    expect(line()).toMatch(/Showing 2 \/ 2 · Total: \$14.00 \(.1. active\)/);
    expect(page.rows()[1]).toMatch(/#7.*Cancelled: Twice · 3\/3\/2025 08:10/);
    await page.fill('Partner', '3');
    expect(page.text()).toContain('No withdrawals match this filter.');
  });

  it('moves a withdrawal to another partner at the rate of today', async () => {
    await open();
    await page.press('Edit');
    await page.fill('Partner', '3');
    await page.fill('Notes', '');
    await page.press('Save Changes');
    // The rate is 140, not the recorded 100. The emptied notes are not sent; toEqual would also
    // pass if the field were there as undefined.
    expect(api.bodies.get(EDIT)).toEqual({
      amount: 1400,
      currencyMode: 'SYP',
      currencyRate: 140,
      shareholderId: 3,
    });
  });

  it('reloads the list, and leaves a newer dialog open, when a reply comes late', async () => {
    await open();
    // The first press opens the dialog, and the two after the reason bring it to the request. Then
    // it is closed and the edit dialog opened, while the reply is still outstanding.
    const send = async () => {
      await page.press('Cancel Withdrawal');
      await page.fill('Reason', ' Twice ');
      await page.press('Cancel Withdrawal');
      await page.press('Cancel Withdrawal');
      await page.press('Close');
      await page.press('Edit');
    };
    await send();
    // The spaces around the reason are gone.
    expect(api.bodies.get(CANCEL)).toEqual({ reason: 'Twice' });
    // Remembers how many requests there were, so that the check below sees just those the reply
    // caused.
    const before = api.asked.length;
    api.answer(CANCEL, null);
    await page.settle();
    expect(api.asked.slice(before)).toEqual([CASH, PARTNERS]);
    expect(page.text()).toContain('Edit Withdrawal');

    await page.press('Close');
    api.answer(CASH, [pounds]);
    await page.settle();
    // The same steps again, now with a refusal: the dialog that sent the request is gone, so the
    // message has to appear as a toast.
    await send();
    api.refuse(CANCEL);
    await page.settle();
    expect(TestBed.inject(NotificationService).toast()?.message).toContain('Could not cancel');
  });

  it('undoes goods that were taken, once', async () => {
    await open();
    await page.press('Goods Taken');
    // Answered after the tab is opened, since the goods are not loaded with the page.
    const GOODS = 'GET /stock-adjustments/owner-withdrawals?from=2025-01-01&to=2025-03-31';
    // Taken goods have a negative quantity; 2 pieces at a cost of 3.5 are the $7 that the row
    // shows.
    const taken = { id: 41, productName: 'Tea', quantityChange: -2, reason: 'OWNER_WITHDRAWAL' };
    const rows = [{ ...taken, unitCostBase: 3.5, createdAt: '2025-03-02T21:05:00' }];
    api.answer(GOODS, rows);
    await page.settle();
    expect(page.rows()[0]).toMatch(/Tea.*-2.*− \$7/);
    expect(page.text()).not.toContain('Put back');
    await page.press('Undo');
    // Has to bubble, because it is sent to the button while the listener may sit further up.
    // Afterwards the question is closed and Undo can be pressed again.
    const escape = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true });
    page.button('Cancel').dispatchEvent(escape);
    await page.settle();
    await page.press('Undo');
    await page.press('Confirm');
    api.answer('POST /stock-adjustments/41/undo-owner-withdrawal', null);
    // Spread over the first row below, it replaces id, quantity and reason but keeps the cost, so
    // $7 is put back. referenceId 41 marks the withdrawal as undone.
    const back = { id: 42, quantityChange: 2, reason: 'OWNER_WITHDRAWAL_UNDO', referenceId: 41 };
    api.answer(GOODS, [{ ...rows[0], ...back }, ...rows]);
    await page.settle();
    expect(line()).toMatch(/Put back\+ \$7\S* 1 item put back/);
    // Neither row may offer an undo now: one is undone, the other is the undo itself.
    expect(() => page.button('Undo')).toThrow('No button');
  });

  it('lets only administrators take and change', async () => {
    // May open the page but is no administrator.
    await open(['PAGE_EXPENSES']);
    for (const name of ['Edit', 'Cancel Withdrawal', 'Personal Withdrawal', 'Take Goods']) {
      expect(() => page.button(name)).toThrow('No button');
    }
  });
});
