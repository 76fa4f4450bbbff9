/*
 * These tests drive the purchases screen against a fake API and judge it by its rendered text, its
 * menus and the requests it sends. `open()` comes first in each test: it builds the shop, creates
 * the screen and answers the suppliers and the first list, filling the shared `api` and `page`.
 * From then on a test answers or refuses each request it cares about by its exact name, and lets
 * the page settle before looking. `api.asked` holds the names of the requests in order, and
 * `api.bodies` what was sent with them.
 */
import { TestBed } from '@angular/core/testing';

import type { PurchaseDraftContent } from '../../../core/drafts/purchase-draft';
import { PurchaseDraftService } from '../../../core/drafts/purchase-draft.service';
import { PinService } from '../../../core/pin/pin.service';
import type { Purchase } from '../../../core/records/purchases';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { PurchasesComponent } from './purchases.component';

/**
 * Requests are matched by their whole text, so the order of the parameters counts: filters follow
 * the paging and bring their own leading `&`.
 */
const list = (filters = '') => `GET /purchases?page=0&size=20${filters}`;
/**
 * The supplier stands first here, so it brings a trailing `&`, as in `total('supplierId=4&')`. No
 * dates are part of this request.
 */
const total = (supplier = '') =>
  `GET /purchases/total-amount?${supplier}displayCurrency=USD&todaysRate=140`;
const CANCEL = 'POST /purchases/9/cancel';
const RETURN = 'POST /purchases/9/return';

/**
 * The row the tests vary by spreading over it: 10 in base currency at a rate of 100 makes SYP
 * 1,000, and the 4 paid show as SYP 400, which leaves 6 owed.
 */
const purchase = {
  id: 9,
  type: 'PURCHASE',
  status: 'RECEIVED',
  purchaseDate: '2025-03-14T10:00:00',
  supplierId: 4,
  supplierName: 'Sami',
  currencyMode: 'SYP',
  currencyRate: 100,
  totalAmount: 1000,
  baseAmount: 10,
  paidAmount: 4,
  paymentStatus: 'PARTIAL',
  returnIds: [],
  extraCosts: [],
  editable: true,
  revision: 2,
  items: [{ id: 1, productId: 1, productName: 'Tea', quantity: 4, costPerItem: 2.5 }],
} as unknown as Purchase;

describe('purchases', () => {
  let api: FakeApi;
  let page: OpenScreen<PurchasesComponent>;

  // Months count from 0, so this is 14 March, the day of the sample purchase. Fake time still runs
  // along with real time, so waiting on a timer does not hang.
  beforeEach(() =>
    vi.useFakeTimers({ now: new Date(2025, 2, 14, 14, 5), shouldAdvanceTime: true }),
  );
  // The page goes while the fake clock is in place, so its timers are cleared by the same clock
  // that set them.
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  // `prepare` runs after the shop is configured and before the screen is created, the moment to
  // store what the screen should find when it starts. The request for the total stays unanswered
  // here; a test that needs the sum answers it.
  async function open(
    row: Partial<Purchase> = {},
    shop: Parameters<typeof prepareShop>[0] = { features: ['supplierLedger'] },
    prepare = () => undefined as void,
  ): Promise<void> {
    // The PIN question counts as answered at once, so guarded actions go straight on.
    const pin = { requirePin: () => Promise.resolve() };
    api = prepareShop({ ...shop, providers: [{ provide: PinService, useValue: pin }] });
    prepare();
    page = new OpenScreen(PurchasesComponent);
    api.answer('GET /suppliers', [{ id: 4, name: 'Sami' }]);
    await answerList([{ ...purchase, ...row }]);
  }

  async function answer(name: string, reply: unknown = null): Promise<void> {
    api.answer(name, reply);
    await page.settle();
  }

  const answerList = (content: Purchase[], name = list()) =>
    answer(name, { content, totalElements: content.length, totalPages: 1, page: 0, last: true });

  const refuse = async (name: string, error: object) => {
    api.refuse(name, { status: 409, error });
    await page.settle();
  };

  it('shows what is paid and returned, and a cancellation once', async () => {
    await open({ returnedAmount: 2, returnIds: [11] });
    expect(page.rows()[0]).toMatch(/Partly returned.*#11.*Sami.*−SYP 200.*SYP 400.* \/ SYP 1,000/);
    await page.fill('Start Date', '2025-03-01');
    const refund = { ...purchase, id: 10, type: 'RETURN', items: [] } as Purchase;
    // Two records come back and `totalElements` says 2, yet one row must remain and the count must
    // read 1 / 1.
    await answerList([refund, { ...purchase, status: 'CANCELLED' }], list('&startDate=2025-03-01'));
    expect(page.rows()).toHaveLength(1);
    expect(page.text()).toMatch(/Showing\s+1 \/ 1/);
  });

  it('adds up what was bought from one supplier, whatever the days', async () => {
    await open();
    await answer(total(), 70);
    expect(page.text()).toContain('$70.00');
    // Remembering the count lets the next check see just the requests that the new filter causes.
    const before = api.asked.length;
    await page.fill('End Date', '2025-03-10');
    // The comparison is exact: a change of date asks for the list again and leaves the total
    // alone.
    expect(api.asked.slice(before)).toEqual([list('&endDate=2025-03-10')]);
    await page.fill('Supplier', 'sam');
    [...document.querySelectorAll<HTMLElement>('[role="option"]')].at(-1)!.click();
    await page.settle();
    // A set, because the two requests may go out in either order. The total takes on the supplier
    // but not the end date that is still filled in.
    expect(new Set(api.asked.slice(-2))).toEqual(
      new Set([list('&supplierId=4&endDate=2025-03-10'), total('supplierId=4&')]),
    );
  });

  // An empty array and null differ: `[]` still expects 'Save as PDF' by itself, while null expects
  // no menu entries at all.
  it.each([
    ['a purchase that is owed', {}, ['Pay Supplier', 'Edit Purchase', 'Return Items', 'Cancel']],
    [
      'one that is paid',
      { paidAmount: 10, paymentStatus: 'PAID' },
      ['Edit Purchase', 'Return Items', 'Cancel'],
    ],
    ['a return', { type: 'RETURN', editable: false }, []],
    ['a cancelled one', { status: 'CANCELLED', editable: false }, null],
  ] as const)('offers what can be done with %s', async (_, row, expected) => {
    await open(row as Partial<Purchase>);
    const entries = (await page.openMenu()).map((entry) => entry.textContent.trim());
    expect(entries).toEqual(expected ? ['Save as PDF', ...expected] : []);
  });

  it('moves neither money nor goods without an open shift', async () => {
    // The shop works with shifts, and none has been opened.
    await open({}, { features: ['supplierLedger', 'shifts'] });
    const before = api.asked.length;
    for (const entry of ['Pay Supplier', 'Edit Purchase', 'Return Items', 'Cancel']) {
      await page.choose(entry);
    }
    expect(page.text()).toContain('You must open a shift before proceeding.');
    expect([api.asked.length, document.querySelector('.dialog')]).toEqual([before, null]);
  });

  it('opens the money dialog of the supplier, or says why not', async () => {
    await open();
    await page.choose('Pay Supplier');
    await refuse('GET /suppliers/4', { message: 'Gone' });
    expect(page.text()).toContain('Gone');
    // After the refusal the same entry has to ask for the supplier again, so a failed attempt must
    // not block the next one.
    await page.choose('Pay Supplier');
    await answer('GET /suppliers/4', { id: 4, name: 'Sami', balance: 6 });
    expect(document.querySelector('.dialog')?.textContent).toContain('Sami');
  });

  it('cancels on the day of the purchase, and explains a refusal in the dialog', async () => {
    await open({ purchaseDate: '2025-03-12T10:00:00' });
    await page.choose('Cancel');
    await page.press('Cancel Purchase');
    // The purchase is two days older than the clock, and backdating is expected without anything
    // being ticked. The revision is the one the list delivered.
    expect(api.bodies.get(CANCEL)).toEqual({ revision: 2, backdateToOriginal: true });
    await refuse(CANCEL, { message: 'Already sold' });
    expect(page.text()).toContain('Already sold');
    await page.press('Cancel Purchase');
    // Counted once the second attempt is on its way, so the check below sees what success sets
    // off: list and total, both afresh.
    const before = api.asked.length;
    await answer(CANCEL);
    expect(document.querySelector('.dialog')).toBeNull();
    expect(new Set(api.asked.slice(before))).toEqual(new Set([list(), total()]));
  });

  it('sends back what was chosen', async () => {
    await open();
    await page.choose('Return Items');
    // Of 4 bought 1 has gone back already, which leaves the 3 available on both lines.
    const line = { packaging: null, alreadyReturned: 1, originalQuantity: 4, costPerItem: 2.5 };
    await answer('GET /purchases/9/returnable-items', [
      { ...line, purchaseItemId: 12, productName: 'Tea', availableToReturn: 3 },
      { ...line, purchaseItemId: 13, productName: 'Rice', availableToReturn: 3 },
    ]);
    await page.fill('Quantity to return Tea', '2');
    await page.press('Process Return');
    // Rice was left without a quantity, so its line is missing from the request instead of going
    // out as 0.
    expect(api.bodies.get(RETURN)).toEqual({
      revision: 2,
      items: [{ purchaseItemId: 12, quantity: 2 }],
    });
    await answer(RETURN);
    expect(document.querySelector('.dialog')).toBeNull();
  });

  it('goes on with an unfinished purchase, like a new one before any shift', async () => {
    const draft = {
      supplierId: 4,
      supplierName: 'Sami',
      items: [{ productId: 1, quantity: 3, costPerItem: 2.5 }],
      extraCosts: [],
    } as unknown as PurchaseDraftContent;
    // The draft has to be saved before the screen exists, hence the `prepare` argument.
    await open({}, { features: ['shifts'] }, () =>
      TestBed.inject(PurchaseDraftService).save(draft, {
        entryKey: 'K',
        isSent: false,
        unanswered: [],
      }),
    );
    // The 1 counts the lines of the draft, not the quantity of 3.
    expect(page.text()).toMatch(/Sami\s+·\s+1/);
    // The draft knows its product by id alone; the name shown comes from this lookup.
    await answer('GET /products/lookup/catalog', [{ id: 1, name: 'Green Tea', packagings: [] }]);
    await vi.waitFor(() => expect(page.text()).toContain('Green Tea'));
    await page.press('Resume');
    // No shift is open here either, yet resuming brings up the dialog, unlike the entries of the
    // row menu.
    expect(document.querySelector('.dialog')).not.toBeNull();
    expect(page.text()).not.toContain('Discard');
  });
});
