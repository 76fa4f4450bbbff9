/*
 * Drives the whole stocktake page against a fake server: each test presses buttons, fills fields
 * or scans, then answers or refuses the waiting requests by name and checks what is shown. `open`
 * and `startCounting` bring the page to its starting state and share `api` and `page` with the
 * tests. After an answer the page has to settle before its text or fields are read.
 */
import { TestBed } from '@angular/core/testing';

import { PinService } from '../../../core/pin/pin.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { StocktakeSession } from '../../../core/records/stocktake';
import { BarcodeScannerService } from '../../../core/scanning/barcode-scanner.service';
import type { FakeApi } from '../../../core/testing/fake-api';
import { AuthService } from '../../../core/session/auth.service';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { StockReconciliationComponent } from './stock-reconciliation.component';

const ACTIVE = 'GET /stocktake-sessions/active';
const OPEN = 'POST /stocktake-sessions';
const SUBMIT = 'POST /stocktake-sessions/7/submit';
const CANCEL = 'POST /stocktake-sessions/7/cancel';

/**
 * Tea comes with a box of 6 pieces, a barcode and a price in USD; Salt has none of these, which
 * covers the optional fields.
 */
const session = {
  id: 7,
  status: 'OPEN',
  openedAt: '2026-06-05T14:30:00',
  openedBy: 'rana',
  items: [
    {
      productId: 1,
      productName: 'Tea',
      barcode: '6210001',
      categoryId: 1,
      categoryName: 'Drinks',
      baseUnit: 'piece',
      costPrice: 2,
      pricingCurrency: 'USD',
      expectedQty: 10,
      packagingOptions: [{ packagingId: 4, name: 'box', conversionFactor: 6 }],
    },
    { productId: 2, productName: 'Salt', baseUnit: 'kg', costPrice: 1, expectedQty: 3 },
  ],
} as StocktakeSession;

describe('stocktake', () => {
  let api: FakeApi;
  let page: OpenScreen<StockReconciliationComponent>;

  // Removes whatever `page` holds at the end, so a test that opens a second page must remove the
  // first one itself.
  afterEach(() => page.remove());

  // A 404 is how the server says that no session is open; passing a session makes the page offer
  // to resume it.
  async function open(found: StocktakeSession | null = null): Promise<void> {
    api = prepareShop({ features: ['batchStocktake', 'barcode'] });
    page = new OpenScreen(StockReconciliationComponent);
    if (found) api.answer(ACTIVE, found);
    else api.refuse(ACTIVE, { status: 404 });
    await page.settle();
  }

  async function startCounting(): Promise<void> {
    await open();
    await page.press('Start Stocktake');
    api.answer(OPEN, session);
    await page.settle();
  }

  const actual = (name: string) => `Actual Qty — ${name}`;

  it('counts blind, asks, and shows what the server made of it', async () => {
    await open();
    await page.fill('Session note', '  ');
    await page.press('Start Stocktake');
    // A note of blanks is left out of the request altogether, not sent as an empty string.
    expect(api.bodies.get(OPEN)).toEqual({ currencyRate: 140 });
    api.answer(OPEN, session);
    await page.settle();
    // The expected 10 must not be visible while counting.
    expect(page.text()).not.toContain('10 piece');

    await page.fill('box — Tea', '1');
    await page.fill(actual('Tea'), '2');
    // One box of 6 plus 2 loose pieces makes 8.
    expect(page.rows()[0]).toContain('= 8 piece');
    await page.press('Approve Stocktake 1');
    // 8 counted against 10 expected is −2, at a cost of 2 each.
    expect(page.text()).toContain('−$4.00');
    await page.press('Confirm');
    // Salt was left blank, so it is missing from the items and not sent as zero.
    expect(api.bodies.get(SUBMIT)).toEqual({
      items: [{ productId: 1, actualQuantity: 8, countedAgo: expect.any(Number) }],
      currencyRate: 140,
    });

    api.refuse(SUBMIT, { error: { message: 'No.' } });
    await page.settle();
    expect(page.text()).toContain('No.');
    // A refused submit keeps the typed figures, so the same count can be sent again.
    expect(page.field(actual('Tea')).value).toBe('2');

    await page.press('Approve Stocktake 1');
    await page.press('Confirm');
    api.answer(SUBMIT, { sessionId: 7 });
    await page.settle();
    // Stock at approval equals the count of 8, so the 2 missing pieces are explained by movement
    // and the row reads as covered.
    api.answer('GET /stocktake-sessions/7', {
      ...session,
      status: 'APPROVED',
      items: [{ ...session.items[0], actualQty: 8, liveQtyAtApproval: 8 }],
    });
    await page.settle();
    expect(page.rows()[0]).toContain('✓ Covered');
    // Once approved, the page can be left without a question, hence a plain true and no promise.
    expect(page.instance.canDeactivate()).toBe(true);
  });

  it('resumes with empty fields', async () => {
    await open(session);
    expect(page.text()).toContain('Jun 5, 2026, 02:30 PM');
    await page.press('Resume Session');
    api.answer('GET /stocktake-sessions/7', session);
    await page.settle();
    // The expected quantity must not be offered as if it had been counted.
    expect(page.field(actual('Tea')).value).toBe('');
  });

  it('tells of a cancellation that failed, and asks about the session again', async () => {
    await startCounting();
    await page.press('Cancel');
    api.refuse(CANCEL);
    await page.settle();
    expect(page.text()).toContain('It is still open.');
    await page.press('Start Stocktake');
    api.answer(ACTIVE, session);
    await page.settle();
    expect(page.text()).toContain('Session Already Open');
    // The second start led to a new look for an active session; the one opening request is from
    // `startCounting`.
    expect(api.asked.filter((name) => name === OPEN)).toHaveLength(1);
  });

  // A 409 on cancelling means the session is closed already, so the page returns to its start
  // without the warning.
  it('says nothing of a session that another device has closed', async () => {
    await startCounting();
    await page.press('Cancel');
    api.refuse(CANCEL, { status: 409 });
    await page.settle();
    expect(page.text()).toContain('Ready to Count?');
    expect(page.text()).not.toContain('It is still open.');
  });

  // Status 0 stands for a lost answer: the first count of 2 may have been recorded. The second
  // try, with 1, learns that it was, so the page loads the recorded result and tells the user that
  // it dates from before the last changes.
  it('shows what was recorded when counts are changed after their answer was lost', async () => {
    await startCounting();
    const send = async (quantity: string, answered: () => void) => {
      await page.fill(actual('Salt'), quantity);
      await page.press('Approve Stocktake 1');
      await page.press('Confirm');
      answered();
      await page.settle();
    };
    await send('2', () => api.refuse(SUBMIT, { status: 0 }));
    await send('1', () => api.answer('POST settle', { recorded: true }));
    api.answer('GET /stocktake-sessions/7', { ...session, status: 'APPROVED' });
    await page.settle();
    expect(page.text()).toContain('Loading session result');
    expect(TestBed.inject(NotificationService).toast()?.message).toContain('before your last');
  });

  it.each([
    ['the same user', 1, '2'],
    ['somebody else', 7, ''],
  ])('keeps the counts of who is signed out until he signs in again: %s', async (_, id, shown) => {
    await startCounting();
    await page.fill(actual('Salt'), '2');
    TestBed.inject(AuthService).logout();
    // Taken after the logout, so it holds what signing out left behind.
    const waiting = localStorage.getItem('tavro_stocktake_counts')!;
    page.remove();

    TestBed.resetTestingModule();
    api = prepareShop({ features: ['batchStocktake', 'barcode'] });
    // Written after `prepareShop`, so the new page finds the counts whatever that setup does to
    // the storage. The user's id then decides whether they come back.
    localStorage.setItem('tavro_stocktake_counts', waiting);
    localStorage.setItem('current_user', JSON.stringify({ id, username: 'u', role: 'ADMIN' }));
    page = new OpenScreen(StockReconciliationComponent);
    api.answer(ACTIVE, session);
    await page.settle();
    await page.press('Resume Session');
    api.answer('GET /stocktake-sessions/7', session);
    await page.settle();
    expect(page.field(actual('Salt')).value).toBe(shown);
  });

  // The second question replaces the first, which resolves to false at once, so no caller is left
  // waiting. The button then settles the second.
  it('answers everybody who asks to leave', async () => {
    await startCounting();
    await page.fill(actual('Salt'), '2');
    const first = page.instance.canDeactivate();
    const second = page.instance.canDeactivate();
    expect(await first).toBe(false);
    await page.settle();
    await page.press('Stay on page');
    expect(await second).toBe(false);

    await page.press('History');
    await page.press('Leave anyway');
    expect(page.text()).not.toContain('Batch Stocktake');
    await page.press('Count');
    // Leaving for the history hides the count but doesn't discard it.
    expect(page.field(actual('Salt')).value).toBe('2');
  });

  it('leads a scan to its count, whatever is looked at', async () => {
    await startCounting();
    expect(TestBed.inject(BarcodeScannerService).claimed).toBe(true);
    // The box's barcode is known from this catalogue alone; the session's packaging has none.
    api.answer('GET /products/lookup/catalog', [
      { id: 1, name: 'Tea', barcode: '6210001', packagings: [{ id: 4, barcode: '62100002' }] },
    ]);
    // This search hides Tea, so the scan has to bring its row back before it can focus the field.
    await page.fill('Search product', 'salt');
    await page.scan('62100002');
    expect(document.activeElement).toBe(page.field('box — Tea'));
    await page.scan('6210001');
    expect(document.activeElement).toBe(page.field(actual('Tea')));
    // 15 is typed by hand and the code follows in the same field. The 15 must stay with the
    // pieces, and the code must move the focus to the box without leaving its digits behind.
    await page.typeAndScan('15', '62100002');
    expect(document.activeElement).toBe(page.field('box — Tea'));
    expect(page.field(actual('Tea')).value).toBe('15');
    await page.scan('999999');
    expect(TestBed.inject(NotificationService).toast()?.message).toContain('999999');
  });

  it('empties the search after a code that came between two drawings', async () => {
    await startCounting();
    const search = page.field('Search product');
    search.value = '6210001';
    search.dispatchEvent(new Event('input'));
    // Enter follows the input event with no settling in between, so the handler can't rely on a
    // redrawn list.
    search.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', cancelable: true }));
    await page.settle();
    expect(search.value).toBe('');
    expect(document.activeElement).toBe(page.field(actual('Tea')));
  });

  it('gives a figure to the goods that were scanned into the search before it', async () => {
    await startCounting();
    api.answer('GET /products/lookup/catalog', [
      { id: 1, name: 'Tea', packagings: [{ id: 4, barcode: '62100002' }] },
    ]);
    await page.fill('Search product', 'salt');
    const search = page.field('Search product');
    search.focus();
    const press = (key: string, timeStamp: number) => {
      const event = new KeyboardEvent('keydown', { key });
      // A browser event's `timeStamp` is read-only, so it is redefined here to control the pace of
      // the keys.
      Object.defineProperty(event, 'timeStamp', { value: timeStamp });
      search.dispatchEvent(event);
    };
    // Keys come 10 ms apart, from 1000 to 1070, at a scanner's pace and without a closing Enter.
    [...'62100002'].forEach((key, at) => {
      press(key, 1000 + at * 10);
      search.value += key;
      search.dispatchEvent(new Event('input'));
    });
    // This key comes 190 ms after the last digit, so it starts a new figure: the code before it is
    // taken as a scan, the search is emptied and the box gets the focus.
    press('8', 1260);
    expect(search.value).toBe('');
    expect(document.activeElement).toBe(page.field('box — Tea'));
  });

  it('keeps the system quantities hidden without the PIN', async () => {
    await startCounting();
    // The first request for the PIN is refused and the quantities stay masked; the later one
    // resolves and shows them.
    const pin = vi.spyOn(TestBed.inject(PinService), 'requirePin').mockRejectedValueOnce(null);
    await page.press('Reveal system qty');
    expect(page.rows()[0]).toContain('••••');
    pin.mockResolvedValue();
    await page.press('Reveal system qty');
    expect(page.rows()[0]).toContain('10 piece');
  });
});
