/*
 * Drives the purchase entry through scans, keys and buttons against a fake server, and checks the
 * requests sent and the texts shown. Much of it concerns deliveries whose answer got lost: they
 * must be booked once, whether sent again, changed, left or taken up later. `open` builds the page
 * and answers its first requests; `scan` and `key` act on it, and `settle` has to follow before
 * anything is checked. `api` and `page` are shared by the tests and replaced on every `open`.
 */
import { TestBed } from '@angular/core/testing';

import { PurchaseDraftService } from '../../../core/drafts/purchase-draft.service';
import type { Purchase } from '../../../core/records/purchases';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { AddPurchaseComponent } from './add-purchase.component';

const piece = { id: 10, name: 'piece', conversionFactor: 1, isDefault: true, retailPrice: 3 };
/**
 * A box holds 12 pieces, so with tea at 2.5 a piece the box is expected to cost 30.
 */
const box = { id: 11, name: 'box', conversionFactor: 12, barcode: '62100012', retailPrice: 33 };
const tea = {
  id: 1,
  name: 'Tea',
  barcode: '6210001',
  baseUnit: 'piece',
  costPrice: 2.5,
  quantityInStock: 10,
  packagings: [piece, box],
};

describe('purchase entry', () => {
  let api: FakeApi;
  let page: OpenScreen<AddPurchaseComponent>;

  afterEach(() => page.remove());

  const settle = async () => {
    // A timer fires after the promises already waiting have run, so their results are in place
    // when the page is settled.
    await new Promise((resolve) => setTimeout(resolve));
    await page.settle();
  };

  async function open(inputs: Record<string, unknown> = {}): Promise<void> {
    api = prepareShop({ features: ['barcode', 'supplierLedger'] });
    page = new OpenScreen(AddPurchaseComponent, inputs);
    await page.settle();
    // Answered after the page was opened, since only then are the requests waiting.
    api.answer('GET /products/lookup/catalog', [tea]);
    api.answer('GET /suppliers', [{ id: 3, name: 'Sami', balance: 0 }]);
    await settle();
  }

  async function key(name: string): Promise<void> {
    // Sent to the body and bubbling, because the entry listens on the document. It is cancelable
    // so that a handler can prevent the default.
    document.body.dispatchEvent(
      new KeyboardEvent('keydown', { key: name, bubbles: true, cancelable: true }),
    );
    await settle();
  }

  it('books a scanned delivery once though its answer got lost', async () => {
    await open();
    // Two pieces and a box: the piece scanned twice becomes one line of 2, the box a line of its
    // own.
    for (const code of ['6210001', '6210001', '62100012']) {
      await page.scan(code);
      await settle();
    }
    await key('F9');
    await key('Enter');
    // Status 0 stands for a request without an answer, so the page cannot know whether the
    // purchase was booked.
    api.refuse('POST /purchases', { status: 0 });
    await settle();
    expect(page.text()).toContain('recorded only once');
    await page.press('Close');
    await key('Enter');
    const [first, second] = api.keys.get('POST /purchases')!;
    // The second sending repeats the key of the first, by which the server can tell that it is the
    // same delivery.
    expect([first, second]).toEqual([expect.any(String), first]);
    expect(api.bodies.get('POST /purchases')).toEqual({
      currencyMode: 'USD',
      currencyRate: 1,
      discountType: 'NONE',
      items: [
        { productId: 1, quantity: 2, costPerItem: 2.5, packagingId: 10, sellingPriceOverride: 3 },
        { productId: 1, quantity: 1, costPerItem: 30, packagingId: 11, sellingPriceOverride: 33 },
      ],
    });
    // 2 pieces at 2.5 and a box at 30 make 35.
    const saved = { id: 7, items: [], extraCosts: [], totalAmount: 35, currencyMode: 'USD' };
    api.answer('POST /purchases', saved);
    await settle();
    expect(page.text()).toContain('Purchase Receipt');
    // Once the answer has come, nothing unfinished may be left to be sent again.
    expect(localStorage.getItem('tavro_purchase_draft_v1')).toBeNull();
  });

  it('books no changed delivery beside one that was recorded without an answer', async () => {
    await open();
    await page.scan('6210001');
    await settle();
    await key('F9');
    await key('Enter');
    api.refuse('POST /purchases', { status: 0 });
    await settle();
    await page.press('Close');
    await key('Escape');
    // The extra box makes this another delivery than the one that may already be recorded.
    await page.scan('62100012');
    await settle();
    await key('F9');
    await key('Enter');
    // The question whether the first one was recorded gets no answer either, so the changed one
    // has to wait.
    api.refuse('POST settle', { status: 0 });
    await settle();
    // Left unsent, it is taken up again later.
    const [draft] = TestBed.inject(PurchaseDraftService).list();
    // Page and injector are both thrown away, so the second opening knows only what the draft
    // carries.
    page.remove();
    TestBed.resetTestingModule();
    await open({ draft });
    await key('F9');
    await key('Enter');
    api.answer('POST settle', { recorded: true });
    await settle();
    // `open` made a new fake server, so this covers what was sent since: with the first delivery
    // recorded, the changed one must not follow.
    expect(api.keys.get('POST /purchases')).toBeUndefined();
    expect(page.text()).toContain('is recorded after all');
  });

  it('takes what is typed after a scan for how many came', async () => {
    await open();
    const inHand = () => {
      // Field, content and end of the selection together show that the focus is in the right
      // quantity, with the selection reaching past its single digit.
      const { id, value, selectionEnd } = document.activeElement as HTMLInputElement;
      return [id, value, selectionEnd];
    };
    await page.scan('6210001');
    await settle();
    expect(inHand()).toEqual(['purchase-qty-0', '1', 1]);
    await page.scan('62100012');
    await settle();
    expect(inHand()).toEqual(['purchase-qty-1', '1', 1]);
    await page.scan('6210001');
    await settle();
    expect(inHand()).toEqual(['purchase-qty-0', '2', 1]);
    expect(page.text()).toContain('Already added — quantity increased: Tea (2)');
  });

  it('keeps a quantity that is typed right before the next scan', async () => {
    await open();
    await page.scan('6210001');
    await settle();
    // Both arrive as key presses. The 15 must stay in the first line and only the code may be
    // taken as a scan.
    await page.typeAndScan('15', '62100012');
    await settle();
    const quantities = [0, 1].map((line) => document.querySelector(`#purchase-qty-${line}`));
    expect(quantities).toMatchObject([{ value: '15' }, { value: '1' }]);
  });

  it('says how much cash to hand over beside a credit', async () => {
    await open();
    const supplier = document.querySelector('select')!;
    supplier.value = '3';
    // Setting `value` by script fires no events, so they are sent by hand.
    for (const type of ['input', 'change']) supplier.dispatchEvent(new Event(type));
    api.answer('GET /payments/supplier/3/available-credit', 2);
    await page.scan('6210001');
    await key('F9');
    // Tea for 2.5 less a credit of 2 leaves 0.5 to pay.
    expect(page.field('Amount Paid Now').value).toBe('0.5');
    expect(document.activeElement!.id).toBe('amount-to-pay');
  });

  it.each([
    ['is recorded, and no longer unfinished', true, []],
    ['never arrived, and can be sent under another key', false, ['new']],
  ])('asks about a delivery that was left without an answer: it %s', async (_, recorded, left) => {
    await open();
    await page.scan('6210001');
    await settle();
    await key('F9');
    // `shouldAdvanceTime` lets the faked clock run on with real time, so that the waiting inside
    // `key` still ends.
    vi.useFakeTimers({ shouldAdvanceTime: true });
    await key('Enter');
    // Twenty seconds pass without an answer to the purchase, and the page is left in that state.
    await vi.advanceTimersByTimeAsync(20_000);
    vi.useRealTimers();
    const drafts = TestBed.inject(PurchaseDraftService);
    // Kept from before the answer, to tell afterwards whether the draft still has its old key.
    const [{ entryKey }] = drafts.list();
    page.remove();
    // The answer comes after the page is gone, so the draft has to be settled without it.
    // Recorded, the draft disappears; not recorded, it stays under a new key.
    api.answer('POST settle', { recorded });
    const kept = drafts.list().map((draft) => (draft.entryKey === entryKey ? 'spent' : 'new'));
    expect(kept).toEqual(left);
  });

  it('sends a purchase in pounds back as it was when nothing was corrected', async () => {
    // Three at 0.666667 at a rate of 12,000 come to 24,000.012, not quite the stored 24,000. The
    // cost must go back as it was, without being rounded or reckoned anew.
    const item = { id: 5, productId: 1, productName: 'Tea', quantity: 3, costPerItem: 0.666667 };
    const purchase = {
      id: 9,
      supplierId: 3,
      purchaseDate: '2026-03-07T10:00:00',
      currencyMode: 'SYP',
      currencyRate: 12_000,
      totalAmount: 24_000,
      paidAmountDisplayTotal: 10_000,
      discountType: 'NONE',
      extraCosts: [],
      items: [{ ...item, packaging: piece, expiryDate: null }],
    } as unknown as Purchase;
    await open({ editSource: purchase });
    await key('F9');
    await key('Enter');
    expect(api.bodies.get('PUT /purchases/9')).toEqual({
      supplierId: 3,
      currencyMode: 'SYP',
      currencyRate: 12_000,
      paidAmount: 10_000,
      discountType: 'NONE',
      extraCosts: [],
      items: [{ id: 5, productId: 1, quantity: 3, costPerItem: 0.666667, packagingId: 10 }],
    });
  });

  it.each([
    ['the same', '', /Purchase Receipt/],
    ['something else', '62100012', /#7.? was recorded after all/],
  ])('is answered with what another window has booked of its draft: %s', async (_, code, text) => {
    // What the other window booked is one piece. Without a scan the draft holds the same and gets
    // the receipt; with a box added it differs, and the entry must say that purchase 7 was
    // recorded.
    const item = { productId: 1, quantity: 1, costPerItem: 2.5 };
    const typed = { supplierId: null, discountType: 'NONE', extraCosts: [] };
    const keys = { entryKey: 'its own', unanswered: [] };
    const draft = { ...typed, ...keys, items: [{ ...item, packagingId: 10 }] };
    await open({ draft });
    if (code) await page.scan(code);
    await settle();
    await key('F9');
    await key('Enter');
    // The draft's own key is used, not a fresh one, which is how the two windows meet in one
    // purchase.
    expect(api.keys.get('POST /purchases')).toEqual(['its own']);
    const items = [{ id: 1, ...item }];
    api.answer('POST /purchases', { id: 7, items, extraCosts: [], totalAmount: 2.5 });
    await settle();
    expect(page.text()).toMatch(text);
  });

  it('names a day that is no longer today, and asks again when midnight passes meanwhile', async () => {
    // Only `Date` is faked; with faked timers as well, the `setTimeout` in `settle` would never
    // fire.
    vi.useFakeTimers({ now: new Date(2026, 2, 7, 23, 59), toFake: ['Date'] });
    // Restores the clock even if an expectation fails, so that later tests do not run on the faked
    // day.
    onTestFinished(() => void vi.useRealTimers());
    await open();
    await page.scan('6210001');
    await settle();
    await key('F9');
    expect(page.text()).not.toContain('Reset to today');
    // Two minutes later it is the next day, while the confirmation is still open.
    vi.setSystemTime(new Date(2026, 2, 8, 0, 1));
    await key('Enter');
    expect(page.text()).toMatch(/Purchase date: 3.7.2026/);
    // The first Enter must only name the old day and send nothing.
    expect(api.asked).not.toContain('POST /purchases');
    await page.press('Reset to today');
    await key('Enter');
    // After the reset the request carries no date at all, where a date left in would book it on
    // the day before.
    expect(api.bodies.get('POST /purchases')).not.toHaveProperty('purchaseDate');
  });
});
