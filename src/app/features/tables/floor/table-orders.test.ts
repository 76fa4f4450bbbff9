/*
 * Runs the whole tables page against a fake server whose answers each test gives by hand, so the
 * moments between request and answer can be checked too. `open` builds the page and answers its
 * first two readings; after that the tests press buttons, answer or refuse requests, and look at
 * the cards, the sent bodies and the navigation. The clock is fake, because minutes open, lateness
 * and repeated readings depend on it.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';

import { NotificationService } from '../../../core/notifications/notification.service';
import type { TableLayout, TableOrder } from '../../../core/records/table-orders';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { TableOrdersComponent } from './table-orders.component';

const LAYOUT = 'GET /table-orders/layout';
const ORDERS = 'GET /table-orders?status=OPEN';
const RESERVATION = 'POST /table-orders/layout/tables/1/reservation';

/**
 * Gives the figures expected on the card: opened at 18:45 with the clock at 19:30 is 45 minutes,
 * and 2 plus 0.5 makes 2.5 items.
 */
const busy = {
  id: 7,
  tableNumber: '2',
  openedAt: '2027-03-14T18:45:00',
  totalAmount: 12.5,
  items: [{ quantity: 2 }, { quantity: 0.5 }],
} as TableOrder;

describe('the floor', () => {
  let api: FakeApi;
  let page: OpenScreen<TableOrdersComponent>;
  const navigate = vi.fn();
  const providers = [{ provide: Router, useValue: { navigate } }];

  // Months count from 0, so 2 is March. Time still moves along with the real clock, which keeps
  // waits based on timers from hanging.
  beforeEach(() =>
    vi.useFakeTimers({ now: new Date(2027, 2, 14, 19, 30), shouldAdvanceTime: true }),
  );
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // By default there are three tables, the second one occupied. The layout leaves out `tables`,
  // which the floor reads as none set up. Both readings must be answered before a card appears.
  async function open(
    layout: Partial<TableLayout> = { tableCount: 3 },
    orders = [busy],
    user: readonly string[] = ['PAGE_TABLE_ORDERS'],
  ): Promise<void> {
    api = prepareShop({ features: ['tableOrders'], user, providers });
    page = new OpenScreen(TableOrdersComponent);
    api.answer(LAYOUT, layout);
    await page.settle();
    api.answer(ORDERS, orders);
    await page.settle();
  }

  // The mock is shared by the tests of this block, so only its latest call is looked at.
  const wentTo = () => navigate.mock.calls.at(-1);
  const cards = () => [...document.querySelectorAll<HTMLElement>('app-seat-card')];
  // Line breaks and indentation from the templates become single spaces, so the patterns can be
  // written as one line.
  const texts = () => cards().map(({ textContent }) => textContent.replace(/\s+/g, ' ').trim());
  const toast = () => TestBed.inject(NotificationService).toast()?.message;
  // Tables count from 1 in the order of the cards, not by label. A missing button throws at once.
  async function pressOn(table: number, name: string): Promise<void> {
    const buttons = [...cards()[table - 1].querySelectorAll('button')];
    buttons.find(({ textContent }) => textContent.includes(name))!.click();
    await page.settle();
  }

  it('shows who sits where, and takes the waiter there', async () => {
    await open();
    expect(texts()[1]).toMatch(/^Table 2 Occupied.*\$12\.50.*45 min • 2\.5 items/);
    expect(page.text()).toContain('On tables now: $12.50');
    cards()[1].click();
    expect(wentTo()).toEqual([['/table-orders', 7]]);
    await pressOn(2, 'Bill');
    expect(wentTo()).toEqual([['/table-orders', 7], { queryParams: { bill: 1 } }]);

    // The button carries its count: two of three tables are free. The second press removes the
    // filter, and all three cards return.
    await page.press('Free (2)');
    expect(texts().map((text) => text.slice(0, 7))).toEqual(['Table 1', 'Table 3']);
    await page.press('Free (2)');
    expect(cards()).toHaveLength(3);
  });

  it('shows what others have done, but not under the hand of who is at work', async () => {
    await open();
    // Fifteen seconds are enough for the floor to be read again. The empty list of orders then
    // frees table 2.
    await vi.advanceTimersByTimeAsync(15_000);
    api.answer(LAYOUT, { tableCount: 3 });
    api.answer(ORDERS, []);
    await page.settle();
    expect(texts()[1]).toMatch(/^Table 2 Free/);

    await pressOn(1, 'Reserve');
    // With the dialog open, even twice that time must bring no new request.
    const asked = api.asked.length;
    await vi.advanceTimersByTimeAsync(30_000);
    expect(api.asked).toHaveLength(asked);
    await page.press('Cancel');
    // Coming back to the window asks at once, without waiting for the interval.
    dispatchEvent(new Event('focus'));
    // Without an answer the floor stays as it was.
    api.refuse(LAYOUT, { status: 0 });
    await page.settle();
    expect(cards()).toHaveLength(3);
  });

  it('opens one new order at a time, and says when it cannot', async () => {
    await open();
    // Both taps come before any answer. The second is ignored, as table 1 is still being opened.
    cards()[0].click();
    cards()[2].click();
    expect(api.asked.filter((name) => name === 'POST /table-orders')).toHaveLength(1);
    api.refuse('POST /table-orders', { status: 0 });
    await page.settle();
    expect(toast()).toContain('Could not save the change');
    // Shows that the failure has released the lock: the body of the latest request now names table
    // 3.
    await pressOn(3, 'Open order');
    expect(api.bodies.get('POST /table-orders')).toEqual({ tableNumber: '3' });
    api.answer('POST /table-orders', { ...busy, id: 8 });
    expect(wentTo()).toEqual([['/table-orders', 8]]);
  });

  it('shows no table as free before it knows, and loads again', async () => {
    api = prepareShop({ features: ['tableOrders'], providers });
    page = new OpenScreen(TableOrdersComponent);
    // Only half of the floor is known at this point. Table cards would have to claim a state that
    // the orders may contradict.
    api.answer(LAYOUT, { tableCount: 3, tables: [] });
    await page.settle();
    expect(cards()).toEqual([]);
    api.refuse(ORDERS);
    await page.settle();
    expect(page.text()).toContain('Could not load the tables.');
    // A failed reading must not be taken for a shop without tables, which would be asked to set up
    // its floor.
    expect(page.text()).not.toContain('How many tables');
    await page.press('Try Again');
    // Trying again repeats both requests, not just the one that was refused.
    api.answer(LAYOUT, { tableCount: 3, tables: [] });
    api.answer(ORDERS, []);
    await page.settle();
    expect(cards()).toHaveLength(3);
  });

  it('keeps a table for guests, and gives it free at the second tap', async () => {
    await open();
    await pressOn(1, 'Reserve');
    await page.fill('Customer name', ' Rana ');
    await page.fill('Time', '2027-03-14T19:10');
    await page.press('Save');
    // The spaces around the name are trimmed, the time gains its seconds, and fields left empty
    // become null. `toEqual` ignores undefined properties, so a revision that is undefined would
    // not disturb the comparison.
    const reservation = { name: 'Rana', phone: null, time: '2027-03-14T19:10:00', note: null };
    expect(api.bodies.get(RESERVATION)).toEqual(reservation);
    api.refuse(RESERVATION);
    await page.settle();
    expect(page.text()).toContain('Could not save the change');
    await page.press('Save');
    // Whoever closes the dialog meanwhile still gets the table.
    await page.press('Cancel');
    // The answer arrives after the dialog has closed. The card still changes, because the floor
    // applies the reply itself.
    api.answer(RESERVATION, { label: '1', seats: 4, shape: 'SQUARE', reservation });
    await page.settle();
    // Booked for 19:10 and seen at 19:30, the guests are 20 minutes late.
    expect(texts()[0]).toContain('19:10 • 4 chairs Late 20 min');

    await pressOn(1, 'Cancel booking');
    // Between the two taps the card is tapped, which opens the booking. The page remembers the
    // pending confirmation by label, so the second tap is still the confirming one.
    cards()[0].click();
    await page.settle();
    await page.press('Confirm cancel');
    api.answer('DELETE /table-orders/layout/tables/1/reservation', null);
    await page.settle();
    expect(texts()[0]).toContain('Ready for guests');
  });

  it('tells who has the table when somebody else was quicker', async () => {
    // Revision 1 is what this page knows. The server has moved on to 2 by the time the booking is
    // sent, as the refusal below tells.
    const free = { label: '1', seats: 4, shape: 'SQUARE' as const, reservation: null, revision: 1 };
    await open({ tableCount: 1, tables: [free] }, []);
    await pressOn(1, 'Reserve');
    await page.fill('Customer name', 'Rana');
    await page.press('Save');
    expect(api.bodies.get(RESERVATION)).toMatchObject({ name: 'Rana', revision: 1 });
    const reservation = { name: 'Rami', phone: '0944', time: '2027-03-14T21:00:00', note: null };
    const current = { ...free, reservation, revision: 2 };
    const refusal = { code: 'CHANGED_MEANWHILE', current, changedBy: 'sami' };
    // The refusal carries the present record. The dialog uses it to show both bookings, and the
    // floor uses it to correct the card.
    api.refuse(RESERVATION, { status: 409, error: refusal });
    await page.settle();
    // The `s` flag lets the pattern run across line breaks in the page's text.
    expect(page.text()).toMatch(/sami.*Rami.* · .*21:00.* · .*0944.*yours: .*Rana/s);
    // What was typed survives the refusal, while the card behind the dialog already shows the
    // other booking.
    expect(page.field('Customer name').value).toBe('Rana');
    expect(texts()[0]).toContain('Rami');
  });

  it('sets up the floor: the count first, then the tables that changed', async () => {
    await open({ tableCount: 0 }, []);
    // One number beyond what is accepted keeps the setup from starting.
    await page.fill('Number of tables', '201');
    expect(page.button('Next').disabled).toBe(true);
    await page.fill('Number of tables', '2');
    await page.press('Next');
    await page.press('Round');
    const plus = page.element().querySelectorAll<HTMLElement>('[aria-label="+"]');
    // The second plus belongs to table 2 and takes it from the default 4 chairs to 5.
    plus[1].click();
    await page.press('Save');
    api.answer('PUT /table-orders/layout', { tableCount: 2 });
    // The count is stored but the tables are refused. Two cards appear all the same, because the
    // floor applies the count before it sends the rows.
    api.refuse('PUT /table-orders/layout/tables');
    await page.settle();
    expect(cards()).toHaveLength(2);
    // The dialog is still open with its edits, and saving again repeats both steps.
    await page.press('Save');
    api.answer('PUT /table-orders/layout', { tableCount: 2 });
    const tables = [{ label: '2', seats: 5, shape: 'ROUND' }];
    // Table 1 was left as it was, so only table 2 is sent.
    expect(api.bodies.get('PUT /table-orders/layout/tables')).toEqual({ tables });
    api.answer('PUT /table-orders/layout/tables', { tableCount: 2, tables });
    await page.settle();
    expect(texts()[1]).toContain('5 chairs');

    await page.press('Number of tables');
    await page.fill('Number of tables', '1');
    await page.press('Save');
    // The remaining table has not changed, so the answer to the count completes the save without a
    // request for the tables.
    api.answer('PUT /table-orders/layout', { tableCount: 1 });
    await page.settle();
    expect(cards()).toHaveLength(1);
  });

  // With one permission there is nothing to switch between, so no tab is drawn; with both there
  // are two.
  it.each([
    [['PAGE_TABLE_ORDERS'], 'Tables', 0],
    [['PAGE_TABLE_ORDERS', 'PAGE_QUICK_SALE'], 'Quick Sale', 2],
  ])('has tabs only for who may do both: %j', async (user, text, tabs) => {
    await open({ tableCount: 1 }, [], user);
    expect(page.text()).toContain(text);
    expect(page.element().querySelectorAll('[role="tab"]')).toHaveLength(tabs);
  });
});
