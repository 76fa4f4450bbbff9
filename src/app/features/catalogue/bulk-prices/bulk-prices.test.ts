/*
 * Drives the price dialog through its fields and buttons against a fake server, with a fake clock
 * for the pause before a preview. Each test opens the dialog, answers the requests by which it
 * learns the currencies, and then checks what is shown or sent. Answers have to be given in the
 * order in which the dialog asks, with settle in between so that the screen catches up.
 */
import type { Category } from '../../../core/records/catalogue';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { sampleProduct } from '../product-dialog/testing/sample-product';
import { BulkPriceUpdateModalComponent } from './bulk-price-update-modal.component';

const PREVIEW = 'POST /products/bulk-price-update/preview';
const COMMIT = 'POST /products/bulk-price-update';
/**
 * The requests are matched by their full text, so the order of the parameters and the page size of
 * 200 count too.
 */
const scan = (page: number) =>
  `GET /products?page=${page}&size=200&categoryId=3&sortBy=id&sortOrder=desc`;

/**
 * An old price of null marks a packaging that gets its first price.
 */
const row = (productName: string, oldPrice: number | null) => ({
  productName,
  packagingName: 'piece',
  currency: 'USD',
  oldPrice,
  newPrice: 2.6,
  costUsed: 2,
});

describe('bulk price update', () => {
  let api: FakeApi;
  let dialog: OpenScreen<BulkPriceUpdateModalComponent>;

  // The clock also moves on with real time, so waiting for the screen does not hang; the tests
  // jump ahead only for the pause.
  beforeEach(() => vi.useFakeTimers({ shouldAdvanceTime: true }));
  afterEach(() => {
    // Goes before the real timers return, because whatever the dialog still has waiting was set on
    // the fake clock.
    dialog.remove();
    vi.useRealTimers();
  });

  async function open(preselectedProductIds: number[] = []): Promise<void> {
    // The rate of 150 is what the conversion between SYP and USD in the second test rests on.
    api = prepareShop({ rate: 150 });
    const categories = [{ id: 3, name: 'Drinks' }] as Category[];
    dialog = new OpenScreen(BulkPriceUpdateModalComponent, { categories, preselectedProductIds });
    await dialog.settle();
  }

  // Lets the pause of 400 ms run out, after which the request must have been made, and answers it.
  // The given answer overrides the defaults of 5 rows to update and none skipped.
  async function previewed(answer: object): Promise<void> {
    await vi.advanceTimersByTimeAsync(400);
    api.answer(PREVIEW, {
      productsAffected: 4,
      priceRowsToUpdate: 5,
      unchanged: 0,
      skipped: [],
      ...answer,
    });
    await dialog.settle();
  }

  it('does what its preview shows, and nothing else', async () => {
    await open();
    await dialog.fill('Category', '3');
    // The first page is not the last, so a second one has to be asked for before the currencies
    // are known.
    api.answer(scan(0), { content: [sampleProduct()], page: 0, last: false });
    api.answer(scan(1), { content: [sampleProduct({ id: 2 })], page: 1, last: true });
    await dialog.settle();
    // Two entries in quick succession: the pause starts anew with the second, so no preview has
    // been asked for yet.
    await dialog.fill('Percentage change', '3');
    await dialog.fill('Percentage change', '30');
    expect(api.asked).not.toContain(PREVIEW);
    await previewed({
      rows: [row('A', 1), row('B', 1), row('C', null), row('D', 1), row('E', null)],
      skipped: ['F', 'G', 'H', 'I', 'J'].map((productName) => ({
        productName,
        skipReason: 'COST_IS_ZERO',
      })),
    });
    // C and E have no old price and come before A. Three of the five rows are shown, which leaves
    // 2 more, and of the five skipped names the first three are listed.
    expect(dialog.text()).toMatch(/C \(piece\).*E \(piece\).*A \(piece\)/s);
    expect(dialog.text()).toMatch(/and .2. more/);
    expect(dialog.text()).toMatch(/\(F, G, H…\)/);

    await dialog.fill('Percentage change', '7');
    // The old preview no longer fits the new percentage, so the count drops to 0 and the button is
    // off. The escapes are the invisible Unicode isolates around the number.
    expect(dialog.button('Update \u20680\u2069 prices').disabled).toBe(true);
    await previewed({ rows: [row('A', 1)] });
    await dialog.press('Update \u20685\u2069 prices');
    expect(api.bodies.get(COMMIT)).toEqual(api.bodies.get(PREVIEW));
    // A 409 is a clear refusal, so the button works again; the 500 that follows leaves the outcome
    // unknown and locks the field and the button.
    api.refuse(COMMIT, { status: 409, error: { message: 'Busy' } });
    await dialog.settle();
    expect(dialog.text()).toContain('Busy');
    await dialog.press('Update \u20685\u2069 prices');
    api.refuse(COMMIT, { status: 500, error: {} });
    await dialog.settle();
    expect(dialog.text()).toContain('Do NOT retry yet');
    expect(dialog.field('Percentage change').disabled).toBe(true);
    expect(dialog.button('Update \u20685\u2069 prices').disabled).toBe(true);
  });

  it('asks for a price in each currency of the chosen products', async () => {
    await open([1, 2]);
    api.answer('GET /products/lookup/catalog', [
      sampleProduct(),
      sampleProduct({ id: 2, pricingCurrency: 'SYP' }),
      sampleProduct({ id: 9 }),
    ]);
    await dialog.settle();
    await dialog.press('Fixed amount');
    expect(dialog.text()).toContain('cannot span more than one currency');
    // The last radio is the one for direct prices, as the mode in the request below confirms.
    [...dialog.element().querySelectorAll<HTMLElement>('[role="radio"]')].at(-1)!.click();
    await dialog.settle();
    // 300 SYP at a rate of 150 is 2 in the base currency, which is what the request must carry
    // under BASE.
    await dialog.fill('≈ SYP', '300');
    await previewed({ rows: [] });
    expect(api.bodies.get(PREVIEW)).toMatchObject({
      productIds: [1, 2],
      mode: 'SET_TO',
      adjustments: { BASE: 2 },
    });
  });

  it('reprices nothing when a chosen product has gone', async () => {
    await open([1, 2]);
    // Two products were chosen and one comes back, which has to end in a message instead of a rule
    // for the remaining one.
    api.answer('GET /products/lookup/catalog', [sampleProduct()]);
    await dialog.settle();
    expect(dialog.text()).toContain('could no longer be found');
  });
});
