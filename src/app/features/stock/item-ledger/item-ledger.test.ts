/*
 * Drives the item ledger screen against a fake API with the clock held near 14 March 2025, and
 * checks the sums behind its reason bars once on their own. `open` brings up the screen, picks a
 * period and then a product; `answer` replies to the question this leads to and lets the page
 * settle. `api` and `page` are shared and made anew by `open`, so a test has to call it first, and
 * the cleanup removes the page it made.
 */
import type { ItemLedger } from '../../../core/records/stock';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { ItemLedgerComponent } from './item-ledger.component';
import { bucketize } from './reason-buckets';

/**
 * What the screen asks for after "This Year" with product 5 chosen. Other periods are derived from
 * it by replacing the month and day.
 */
const YEAR = 'GET /reports/item-ledger?productId=5&startDate=2025-01-01&endDate=2025-03-14';
const UNDO = 'POST /stock-adjustments/31/undo-owner-withdrawal';

/**
 * The figures agree with each other: 15 before, less 3, leaves 12. The id 31 is the one that the
 * undo request carries in its path.
 */
const taken = {
  id: 31,
  date: '2025-03-01T09:05:09',
  reason: 'OWNER_WITHDRAWAL',
  quantityChange: -3,
  stockBefore: 15,
  stockAfter: 12,
  valueChange: -6,
};
/**
 * The card closes at 15 + 0 − 3 = 12 while the present stock is 12.5, and this half piece is what
 * brings up the warning.
 */
const ledger = {
  productName: 'Tea',
  baseUnit: 'piece',
  startDate: '2025-01-01',
  endDate: '2025-03-14',
  openingQuantity: 15,
  closingQuantity: 12,
  currentStock: 12.5,
  totalIn: 0,
  totalOut: 3,
  movements: [taken],
} as ItemLedger;

it('shares out what came in by reason', () => {
  // The total is 0 + 10 + 30 = 40, so 30 makes 75 percent and 10 makes 25. The reason with 0 is
  // left out.
  expect(bucketize({ LOSS: 0, DAMAGED: 10, SALE: 30 })).toEqual([
    { reason: 'SALE', quantity: 30, percent: 75 },
    { reason: 'DAMAGED', quantity: 10, percent: 25 },
  ]);
  expect(bucketize(null)).toEqual([]);
});

describe('item ledger', () => {
  let api: FakeApi;
  let page: OpenScreen<ItemLedgerComponent>;

  // Months count from 0, so this is 14 March. The faked clock still moves on with real time, so
  // that timers of the page can run out.
  beforeEach(() => vi.useFakeTimers({ now: new Date(2025, 2, 14, 14), shouldAdvanceTime: true }));
  afterEach(() => {
    page.remove();
    vi.useRealTimers();
  });

  async function open(user: 'ADMIN' | string[] = 'ADMIN'): Promise<void> {
    api = prepareShop({ features: ['itemLedger'], user });
    page = new OpenScreen(ItemLedgerComponent);
    api.answer('GET /products/lookup/catalog', [
      { id: 5, name: 'Tea', quantityInStock: 12.5 },
      { id: 6, name: 'Salt', barcode: '6210002' },
    ]);
    await page.settle();
    // Two periods are chosen before there is a product. The first test relies on this: only the
    // question with the product may have gone out.
    await page.press('Today');
    await page.press('This Year');
    page.field('Product').focus();
    await page.settle();
    document.querySelector<HTMLElement>('[role="option"]')!.click();
    await page.settle();
  }

  async function answer(reply: ItemLedger, name = YEAR): Promise<void> {
    api.answer(name, reply);
    await page.settle();
  }

  it('warns when the card does not end at the present stock', async () => {
    await open();
    expect(api.asked.filter((name) => name.includes('item-ledger'))).toEqual([YEAR]);
    await answer(ledger);
    expect(page.text()).toContain('does not match current stock — 12.5 piece');
    expect(page.rows()[1]).toContain('Taken by owner');
    await page.press('Last Month');
    // The period now ends on 28 February, before today, so its closing quantity need not equal the
    // present stock and the warning has to go.
    await answer(
      { ...ledger, endDate: '2025-02-28' },
      YEAR.replace('01-01', '02-01').replace('03-14', '02-28'),
    );
    expect(page.text()).not.toContain('does not match');
  });

  it('puts back what an owner took, once', async () => {
    await open();
    await answer(ledger);
    await page.press('Undo');
    await page.press('Confirm');
    // A refused undo shows the server's message and leaves the button in place, so that the same
    // withdrawal can be tried again.
    api.refuse(UNDO, { error: { message: 'Too late.' } });
    await page.settle();
    expect(page.text()).toContain('Too late.');
    await page.press('Undo');
    await page.press('Confirm');
    api.answer(UNDO, {});
    await page.settle();
    // Only the id, the reason and the reference to movement 31 differ from the withdrawal. That
    // reference marks it as undone, and no button is left.
    const undo = { ...taken, id: 32, reason: 'OWNER_WITHDRAWAL_UNDO', referenceId: 31 };
    await answer({ ...ledger, movements: [taken, undo] } as ItemLedger);
    expect(() => page.button('Undo')).toThrow('No button');
  });

  it('leaves undoing to administrators', async () => {
    await open(['PAGE_ITEM_LEDGER']);
    await answer(ledger);
    expect(() => page.button('Undo')).toThrow('No button');
  });

  it('finds the product of the next scan though the last one stands in the field', async () => {
    await open();
    const field = page.field('Product');
    const press = (key: string) =>
      field.dispatchEvent(new KeyboardEvent('keydown', { key, cancelable: true }));
    // Each key goes down before its character is added to whatever the field holds, and the input
    // event follows, as in a browser. Nothing is awaited between keys, so they come as fast as
    // from a scanner.
    for (const key of '6210002') {
      press(key);
      field.value += key;
      field.dispatchEvent(new Event('input'));
    }
    press('Enter');
    expect(api.asked.at(-1)).toContain('productId=6');
  });

  it('shows the newest question only, and why there is no answer', async () => {
    await open();
    await page.press('Today');
    // The question for the whole year is still open when this one, from 14 March to 14 March, is
    // refused. "Retry" has to repeat the newer one.
    api.refuse(YEAR.replace('01-01', '03-14'));
    await page.settle();
    expect(page.text()).toContain('Failed to load the item ledger.');
    await page.press('Retry');
    expect(api.asked.at(-1)).toBe(YEAR.replace('01-01', '03-14'));
  });
});
