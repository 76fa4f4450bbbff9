/*
 * Runs the consignment page with its dialogs against a fake API, and checks the sold percentage by
 * itself. Actions on the page cause requests, which a case then answers or refuses by method and
 * path before it lets the page settle. `api.bodies` shows what was sent and `api.asked` what was
 * requested, in order. Before each case the page is given one supplier and two lots, one open and
 * one settled.
 */
import type { ConsignmentLot } from '../../../core/records/consignment';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { ConsignmentComponent } from './consignment.component';
import { quantitySoldFraction } from './lot-figures';

const LIST = 'GET /consignment/lots';
const PREVIEW = 'GET /consignment/lots/4/settlement/preview';
const FINALIZE = 'POST /consignment/lots/4/settlement/finalize';
const CREATE = 'POST /consignment/lots';
const UPDATE = 'PUT /consignment/lots/4';

const lot: ConsignmentLot = {
  id: 4,
  lotNumber: 'CL-4',
  supplierName: 'Sami',
  receivedDate: null,
  status: 'OPEN',
  commissionType: 'PERCENTAGE',
  commissionValue: 10,
  notes: 'ripe',
  items: [
    {
      productName: 'Tea',
      quantityReceived: 8,
      quantityRemaining: 7,
      referencePrice: null,
      averageSoldPrice: null,
    },
  ],
};
/**
 * A different id and status, the rest shared with `lot`: enough to be hidden by the filter for
 * open lots.
 */
const settled: ConsignmentLot = { ...lot, id: 3, lotNumber: 'CL-3', status: 'SETTLED' };
/**
 * The sums fit together: 100 sold less 10 commission and no expenses leaves 90, from which the
 * settlement case goes on.
 */
const preview = {
  status: 'OPEN',
  grossSalesAmount: 100,
  commissionAmount: 10,
  totalExpensesAmount: 0,
  netPayableAmount: 90,
  expenses: [],
};

// 1 of 8 sold is 12.5%, rounded up to 13. Nothing received counts as 0%, where a plain division
// would give NaN.
it.each([
  [8, 7, 13],
  [10, 0, 100],
  [0, 0, 0],
])('of %s received with %s left, %s%% has sold', (quantityReceived, quantityRemaining, sold) => {
  const items = [{ ...lot.items[0]!, quantityReceived, quantityRemaining }];
  expect(quantitySoldFraction({ items })).toBe(sold);
});

describe('consignment page', () => {
  let api: FakeApi;
  let page: OpenScreen<ConsignmentComponent>;

  beforeEach(async () => {
    api = prepareShop();
    page = new OpenScreen(ConsignmentComponent);
    api.answer('GET /suppliers', [{ id: 2, name: 'Sami' }]);
    api.answer(LIST, [lot, settled]);
    await page.settle();
  });
  afterEach(() => page.remove());

  it('lists open lots, all on request, and never those of another supplier', async () => {
    expect(page.rows()).toHaveLength(1);
    await page.fill('Status', 'ALL');
    api.answer(LIST, [lot, settled]);
    await page.settle();
    expect(page.rows()).toHaveLength(2);
    // The space at the end matters: without it, a word such as "Settled" would match too.
    expect(page.rows()[1]).not.toContain('Settle ');
    await page.fill('Supplier', '2');
    // The rows of all suppliers are still loaded when this request fails. They must go, or they
    // would pass for those of the chosen supplier.
    api.refuse(`${LIST}?supplierId=2`);
    await page.settle();
    expect(page.text()).toContain('Could not load consignment lots.');
    expect(page.rows()).toHaveLength(0);
  });

  it('settles a lot with what the shop has spent on it', async () => {
    await page.press('Settle');
    api.answer(PREVIEW, preview);
    await page.settle();
    await page.press('Add expense');
    await page.press('Finalize Settlement');
    // The added expense has no amount yet, so finalizing must send nothing.
    expect(api.asked).not.toContain(FINALIZE);
    await page.fill('Amount', '7.5');
    // 90 less the expense of 7.5. The same net amount goes along as `shown` when the settlement is
    // finalized.
    expect(page.text()).toContain('82.50');
    await page.press('Finalize Settlement');
    expect(api.bodies.get(FINALIZE)).toEqual({
      expenses: [{ expenseType: 'LOADING', amount: 7.5 }],
      shown: 82.5,
    });
    const before = api.asked.length;
    api.answer(FINALIZE, {});
    await page.settle();
    // Counted from just before the answer, so exactly one reload of the list may follow.
    expect(api.asked.slice(before)).toEqual([LIST]);
    expect(document.querySelector('.dialog')).toBeNull();
  });

  it('changes the commission of an open lot', async () => {
    await page.press('Details');
    api.answer(PREVIEW, preview);
    await page.settle();
    await page.press('Edit');
    await page.fill('Commission rate', '');
    // An empty rate blocks saving, but 0 is a valid commission and is sent as such.
    expect(page.button('Save').disabled).toBe(true);
    await page.fill('Commission rate', '0');
    await page.fill('Notes', '');
    await page.press('Save');
    // `toEqual` passes over undefined keys, so emptied notes and an unset revision count as
    // absent.
    expect(api.bodies.get(UPDATE)).toEqual({ commissionType: 'PERCENTAGE', commissionValue: 0 });
  });

  it('does not pass off goods that could not be loaded for goods that are not there', async () => {
    await page.press('New Lot');
    api.refuse('GET /products/lookup/catalog');
    await vi.waitFor(() => expect(page.text()).toContain('Failed to load products'));
    // Focus on the search must not bring up the text for an empty catalogue while the products
    // have failed to load. After a retry even an empty answer clears the failure.
    page.element().querySelector<HTMLElement>('[role="combobox"]')!.focus();
    await page.settle();
    expect(document.body.textContent).not.toContain('No products found');
    await page.press('Try Again');
    api.answer('GET /products/lookup/catalog', []);
    await vi.waitFor(() => expect(page.text()).not.toContain('Failed to load products'));
  });

  it('records a lot once its goods are chosen, in the packaging they came in', async () => {
    await page.press('New Lot');
    // The dialog for a new lot asks for the suppliers itself, apart from the page's own request.
    api.answer('GET /suppliers', [{ id: 2, name: 'Sami' }]);
    const packagings = [
      { id: 11, name: 'piece', conversionFactor: 1 },
      { id: 12, name: 'box', conversionFactor: 6 },
    ];
    api.answer('GET /products/lookup/catalog', [
      { id: 5, name: 'Tea', baseUnit: 'piece', packagings },
    ]);
    await page.settle();
    await page.fill('Supplier', '2');
    await page.fill('Quantity', '0.001');
    // Supplier and quantity are there, but no product is chosen yet.
    expect(page.button('Save Lot').disabled).toBe(true);

    const search = page.element().querySelector<HTMLInputElement>('[role="combobox"]')!;
    search.value = 'tea';
    search.dispatchEvent(new Event('input', { bubbles: true }));
    await page.settle();
    // Enter takes the product found for the typed text, after which its packagings can be chosen.
    search.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }),
    );
    await page.settle();
    const packaging = page.element().querySelector<HTMLSelectElement>('.packaging select')!;
    packaging.value = '12';
    packaging.dispatchEvent(new Event('input', { bubbles: true }));
    await page.settle();
    await page.press('Save Lot');
    // The quantity is sent as typed, counted in boxes: the factor of 6 is not applied to it.
    expect(api.bodies.get(CREATE)).toEqual({
      supplierId: 2,
      commissionType: 'PERCENTAGE',
      commissionValue: 0,
      items: [{ productId: 5, packagingId: 12, quantityReceived: 0.001 }],
    });
  });
});
