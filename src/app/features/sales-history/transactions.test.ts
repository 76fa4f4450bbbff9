/*
 * Drives the sales history screen through its visible labels against a fake server, and checks
 * both what the page tells and what it asks for. A test opens the page with one sale, then answers
 * requests by name and lets the page settle, so it decides when a reply comes and can let it
 * arrive late or fail. The fake server and the page are shared variables that open() fills anew,
 * so it has to run before the other helpers are used. The clock is faked because the day of a sale
 * changes what the dialogs ask.
 */
import { TestBed } from '@angular/core/testing';

import { NotificationService } from '../../core/notifications/notification.service';
import type { Sale } from '../../core/records/sales';
import type { FakeApi } from '../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../shell/testing/open-screen';
import { TransactionsComponent } from './transactions.component';

/**
 * The filters go between the page size and the sorting. The payment filter comes after the
 * sorting, so the test that uses it appends it to this name itself.
 */
const list = (filters = '') => `GET /sales?page=0&size=10${filters}&sortBy=date&sortOrder=desc`;
const CANCEL = 'POST /sales/9/cancel';
const RETURNABLE = 'GET /sales/9/returnable-items';
const RETURN = 'POST /sales/9/return';

/**
 * The amounts agree with each other at a rate of 100: four lines of 2.5 make the base amount 10,
 * shown as 1000, and the 4 paid is shown as 400. Tests that override one amount rely on the others
 * staying as they are.
 */
const sale = {
  id: 9,
  type: 'SALE',
  status: 'ACTIVE',
  saleDate: '2025-03-14T10:00:00',
  clientId: 4,
  clientName: 'Rana',
  currencyMode: 'SYP',
  currencyRate: 100,
  totalAmount: 1000,
  baseAmount: 10,
  paidAmount: 4,
  paidAmountDisplay: 400,
  paidAmountDisplayTotal: 400,
  paymentStatus: 'PARTIAL',
  discountAmount: 0,
  returnIds: [],
  editable: true,
  items: [1, 2, 3, 4].map((id) => ({
    id,
    productName: `Tea ${id}`,
    quantity: 1,
    priceAtSale: 2.5,
  })),
} as unknown as Sale;

describe('sales history', () => {
  let api: FakeApi;
  let page: OpenScreen<TransactionsComponent>;

  // Months count from 0, so this is 14 March 2025, 14:05, four hours after the sale. The faked
  // clock still advances with real time, so that waiting on timers can come to an end.
  beforeEach(() =>
    vi.useFakeTimers({ now: new Date(2025, 2, 14, 14, 5), shouldAdvanceTime: true }),
  );
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // The shop is prepared before the page is created, and the first list is answered before a test
  // goes on. The row overrides single fields of the sale; the default shop has the client ledger
  // but no shifts.
  async function open(
    row: Partial<Sale> = {},
    shop: Parameters<typeof prepareShop>[0] = { features: ['clientLedger'] },
  ): Promise<void> {
    api = prepareShop(shop);
    page = new OpenScreen(TransactionsComponent);
    await answerList([{ ...sale, ...row }]);
  }

  // With ten sales to a page, 25 in total make three pages, whatever the number of rows given
  // here.
  async function answerList(content: Sale[], name = list()): Promise<void> {
    api.answer(name, { content, totalElements: 25, totalPages: 3, page: 0, last: false });
    await page.settle();
  }

  const answer = async (name: string, reply: unknown = null) => {
    api.answer(name, reply);
    await page.settle();
  };
  // Stands for a server that answered and said no. A request that got no answer is played with
  // status 0 instead, directly on the fake server.
  const refuse = async (name: string, error: object) => {
    api.refuse(name, { status: 409, error });
    await page.settle();
  };
  // The question mark keeps requests about a single sale, such as the one for its returnable
  // items, out of the count.
  const listsAsked = () => api.asked.filter((name) => name.startsWith('GET /sales?')).length;

  // The sale has two returns, and the search goes for the first, 15; %23 is the encoded number
  // sign. The exact name also proves that the start date and the payment filter are gone, since
  // either could hide the return.
  it('finds the return of a sale whatever the filters say', async () => {
    await open({ returnedAmount: 4, returnIds: [15, 17] });
    expect(page.rows()[0]).toContain('Partly returned');
    await page.fill('Start Date', '2025-03-01');
    await page.fill('Payment', 'PARTIAL');
    await answerList(
      [{ ...sale, returnedAmount: 4, returnIds: [15, 17] }],
      `${list('&startDate=2025-03-01')}&paymentStatus=PARTIAL`,
    );
    await page.press('View the return');
    expect(api.asked.at(-1)).toBe(list('&search=%2315'));
  });

  it('shows three lines of a sale, and the rest when asked', async () => {
    await open();
    expect(page.rows()[0]).toMatch(/Tea 3.*\+ 1 more/);
    expect(page.rows()[0]).not.toContain('Tea 4 SYP');
    const more = [...document.querySelectorAll('button')].find((b) =>
      b.textContent.includes('more'),
    );
    more!.click();
    await page.settle();
    expect(page.rows()[0]).toMatch(/Tea 4 SYP.*Show less/);
  });

  // The shop has shifts but none is open. The four actions must leave the number of requests
  // unchanged and open no dialog, so the notice about the shift is their whole effect.
  it('moves neither money nor goods without an open shift', async () => {
    await open({}, { features: ['clientLedger', 'shifts'] });
    const before = api.asked.length;
    await page.press('Record Payment');
    for (const entry of ['Edit', 'Return Items', 'Cancel Transaction']) await page.choose(entry);
    expect(page.text()).toContain('You must open a shift before proceeding.');
    expect([api.asked.length, document.querySelector('.dialog')]).toEqual([before, null]);
  });

  // The menu is compared as a whole and in order, so an entry too many fails as well as a missing
  // one. Looking up a button that is not there throws, which is how its absence is checked.
  it('offers only what the user may do with the sale', async () => {
    await open({}, { user: ['PAGE_TRANSACTIONS', 'RETURN_SALE'] });
    const entries = await page.openMenu();
    expect(entries.map((entry) => entry.textContent.trim())).toEqual([
      'View Invoice',
      'Save as PDF',
      'Return Items',
    ]);
    expect(page.text()).not.toContain('Profit');
    expect(() => page.button('Record Payment')).toThrow();
  });

  // The sale was made the evening before, so the dialog asks for a reason and the request carries
  // backdateToOriginal. The two payments, 5 and 20, make up the 25 that the refusal names.
  it('cancels a sale with linked payments once they are free', async () => {
    await open({ saleDate: '2025-03-13T23:50:00' });
    await page.choose('Cancel Transaction');
    await page.fill('Reason', ' twice ');
    await page.press('Confirm Cancellation');
    const blocked = { code: 'LINKED_PAYMENT_BLOCK', amount: 25, message: 'no' };
    await refuse(CANCEL, blocked);
    expect(page.text()).toMatch(/Cannot cancel — .?\$25\.00/);
    await answer('GET /payments/sale/9', [
      { id: 1, receiptNumber: 'R1', baseAmount: 5, paymentDate: '2025-03-14T09:00:00' },
      { id: 2, receiptNumber: 'R2', baseAmount: 20, paymentDate: '2025-03-14T09:30:00' },
    ]);
    // This press tries the cancellation again before it touches a payment. Unlinking starts when
    // that try is refused for the linked payments; another refusal, as here, leaves them linked.
    await page.press('Unlink payment(s) and cancel');
    // Somebody has closed the year meanwhile: the payments stay as they are.
    await refuse(CANCEL, { message: 'Closed' });
    expect(page.text()).toContain('Closed');
    await page.press('Unlink payment(s) and cancel');
    await refuse(CANCEL, blocked);
    await answer('POST /payments/1/unlink', {});
    await refuse('POST /payments/2/unlink', { message: 'Locked' });
    expect(page.text()).toContain('Locked');
    // The first payment is already free when the second one is refused, so it leaves the list. The
    // next round has to unlink payment 2 alone before the cancellation is sent again.
    expect(page.text()).not.toContain('R1');

    await page.press('Unlink payment(s) and cancel');
    await refuse(CANCEL, blocked);
    await answer('POST /payments/2/unlink', {});
    expect(api.bodies.get(CANCEL)).toEqual({
      itemIds: [],
      reason: ' twice ',
      backdateToOriginal: true,
    });
    const before = listsAsked();
    await answer(CANCEL);
    expect([document.querySelector('.dialog'), listsAsked()]).toEqual([null, before + 1]);
  });

  // The refusal brings the sale as it now stands, and the dialog shows its new total of 7,000. The
  // second press confirms that state, so it must send revision 3 and no longer 2.
  it('cancels only the sale that the question has shown', async () => {
    await open({ revision: 2 });
    await page.choose('Cancel Transaction');
    await page.press('Confirm Cancellation');
    const current = { ...sale, totalAmount: 7000, revision: 3 };
    await refuse(CANCEL, { code: 'CHANGED_MEANWHILE', message: 'Look again', current });
    expect(page.text()).toMatch(/Look again.*7,000/s);
    await page.press('Confirm Cancellation');
    expect(api.bodies.get(CANCEL)).toMatchObject({ revision: 3 });
  });

  // It is 01:30 on the 15th and the sale was made at 23:50 on the 14th. With a business day that
  // starts at 3, both fall on the same one although the dates differ, so neither a reason nor a
  // backdating flag is sent.
  it('asks for no day when the sale was made in the same business night', async () => {
    vi.setSystemTime(new Date(2025, 2, 15, 1, 30));
    await open({ saleDate: '2025-03-14T23:50:00' });
    await answer('GET /cash-book-settings', { openHour: 18, businessDayStartHour: 3 });
    await page.choose('Cancel Transaction');
    expect(page.text()).not.toContain('different day');
    await page.press('Confirm Cancellation');
    expect(api.bodies.get(CANCEL)).toEqual({ itemIds: [] });
  });

  it('returns what was chosen, and tells a refusal above the dialog', async () => {
    await open();
    await page.choose('Return Items');
    const line = { packaging: null, alreadyReturned: 0, originalQuantity: 5, pricePerItem: 1.5 };
    await answer(RETURNABLE, [
      { ...line, saleItemId: 12, productName: 'Tea', availableToReturn: 5 },
      { ...line, saleItemId: 7, productName: 'Rice', availableToReturn: 2.5 },
      { ...line, saleItemId: 8, productName: 'Milk', availableToReturn: 0 },
    ]);
    // A quantity above what can still be returned is cut down to it, here from 7 to 5. An empty
    // one counts as nothing chosen, which disables the button while no other line is filled.
    await page.fill('Quantity to return Tea', '7');
    expect(page.field('Quantity to return Tea').value).toBe('5');
    await page.fill('Quantity to return Tea', '');
    expect(page.button('Process Return').disabled).toBe(true);
    await page.press('Return Everything');
    // 5 × 1.5 and 2.5 × 1.5 make 11.25 in the base currency, which is 1,125 at the sale's rate of
    // 100.
    expect(page.text()).toContain('1,125');
    await page.press('Process Return');
    // Milk has nothing left to return and is left out. The lines go by ascending id, not in the
    // order the server listed them.
    expect(api.bodies.get(RETURN)).toEqual({
      items: [
        { saleItemId: 7, quantity: 2.5 },
        { saleItemId: 12, quantity: 5 },
      ],
    });
    // The refusal has no message of its own, so the page's general wording is expected. The chosen
    // quantities must survive it, so that the user can try again.
    await refuse(RETURN, {});
    expect(document.querySelector('.over')?.textContent).toContain('Failed to process return');
    expect(page.field('Quantity to return Tea').value).toBe('5');
    await page.press('Cancel');
    expect(page.text()).not.toContain('Failed to process return');
  });

  // The first dialog is closed while its request is still open, and a second one is opened before
  // the reply comes. That reply must not disable the new dialog's button or put its message there.
  // For a success the expected message is empty, which any text contains.
  it.each([
    ['success only reloads the list', null, ''],
    ['refusal is told on the page', { message: 'Too late' }, 'Too late'],
  ])('leaves the next dialog alone: a late %s', async (_, error, told) => {
    await open();
    await page.choose('Cancel Transaction');
    await page.press('Confirm Cancellation');
    await page.press('Close');
    await page.choose('Cancel Transaction');
    const before = listsAsked();
    await (error ? refuse(CANCEL, error) : answer(CANCEL));
    expect(page.button('Confirm Cancellation').disabled).toBe(false);
    expect(page.text()).not.toContain('Too late');
    expect(document.querySelector('.over')?.textContent ?? '').toContain(told);
    expect(listsAsked()).toBe(error ? before : before + 1);
  });

  // Status 0 leaves open whether the sale was cancelled. The list is asked for again when the
  // connection is back, and once more when the server has said that nothing was recorded. If the
  // dialog is already closed by then, a notification has to carry the warning.
  it('asks what has become of a sale when no answer came', async () => {
    await open();
    await page.choose('Cancel Transaction');
    await page.press('Confirm Cancellation');
    api.refuse(CANCEL, { status: 0 });
    await page.settle();
    const before = listsAsked();
    api.comeBack();
    expect(listsAsked()).toBe(before + 1);

    await answerList([sale]);
    await page.press('Close');
    api.answer('POST settle', { recorded: false });
    expect(listsAsked()).toBe(before + 2);

    await answerList([sale]);
    await page.choose('Cancel Transaction');
    await page.press('Confirm Cancellation');
    await page.press('Close');
    api.refuse(CANCEL, { status: 0 });
    const told = TestBed.inject(NotificationService).toast()?.message;
    expect(told).toContain('may already be recorded');
  });

  it('corrects a sale after a question, and explains a refusal line by line', async () => {
    await open();
    await page.choose('Edit');
    await page.fill('Note', ' call first ');
    await page.press('Save');
    // The note is trimmed, and the paid amount goes out in the currency of the sale, 400 and not
    // the base 4. An untouched sale date is left out of the request.
    const body = api.bodies.get('PUT /sales/9') as Record<string, unknown>;
    expect(body).toMatchObject({ clientId: 4, notes: 'call first', paidAmount: 400 });
    expect(Object.keys(body)).not.toContain('saleDate');
    await refuse('PUT /sales/9', {
      code: 'SALE_EDIT_REJECTED',
      issues: [{ productName: 'Tea 1', code: 'INSUFFICIENT_STOCK', message: 'x' }],
    });
    // The wording comes from the issue's code, not from its message "x". The optional characters
    // allow for marks around the product name.
    expect(page.text()).toMatch(/can't be applied safely\s+.?Tea 1.?: Not enough .?Tea 1/);

    // The clock stands at 14 March, so the 15th lies ahead and blocks saving. An empty rate does
    // so too.
    await page.fill('Sale date', '2025-03-15T08:00');
    expect(page.text()).toContain('cannot be in the future');
    expect(page.button('Save').disabled).toBe(true);
    await page.fill('Sale date', '2025-03-12T08:00');
    await page.fill('Currency Rate', '');
    expect(page.button('Save').disabled).toBe(true);
    await page.fill('Currency Rate', '100');
    // A changed quantity moves stock, so saving first asks a question; the earlier change of the
    // note was sent at once.
    await page.fill('Quantity', '2');
    await page.press('Save');
    expect(page.text()).toContain('This will adjust stock for the changed lines.');
    await page.press('Confirm & Save');
    expect(api.bodies.get('PUT /sales/9')).toMatchObject({ saleDate: '2025-03-12T08:00:00' });
    await answer('PUT /sales/9');
    expect(document.querySelector('.dialog')).toBeNull();
  });

  // Without a client nobody can owe the missing 100 of 1000, so the dialog has to ask for one and
  // send nothing.
  it('asks who owes the rest before a walk-in sale is left unpaid', async () => {
    await open({ clientId: null, paidAmountDisplay: 1000 });
    await page.choose('Edit');
    await page.fill('Amount Paid', '900');
    expect(page.text()).toMatch(/short by\s+SYP 100/);
    await page.press('Save');
    expect(page.text()).toContain('Please select a client/supplier to record the debt.');
    expect(api.bodies.has('PUT /sales/9')).toBe(false);
  });
});
