/*
 * Drives the sheet for many products with three rows, typing into fields found by their label and
 * playing the server's replies one by one. A row is saved in two steps, the product and then its
 * price, and either can fail by itself. The tests follow what is sent, what gets locked and when
 * the sheet closes, with a rate of 15,000 to the dollar.
 */
import type { Category } from '../../../core/records/catalogue';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { sampleProduct } from '../product-dialog/testing/sample-product';
import { BatchAddComponent } from './batch-add.component';

const CREATE = 'POST /products';
const PRICE = 'PUT /price-lists/1/packagings';

describe('batch add', () => {
  let api: FakeApi;
  let dialog: OpenScreen<BatchAddComponent>;
  let closed: number;

  afterEach(() => dialog.remove());

  beforeEach(async () => {
    api = prepareShop({ rate: 15_000, features: ['barcode', 'multiCurrencyPricing'] });
    const categories = [{ id: 3, name: 'Drinks' }] as Category[];
    dialog = new OpenScreen(BatchAddComponent, { categories });
    // Counts how often the sheet asks to be closed, afresh for each test.
    closed = 0;
    dialog.instance.closed.subscribe(() => closed++);
    api.answer('GET /price-lists', [
      { id: 1, nameEn: 'Retail', nameAr: 'مفرق', isDefault: true },
      { id: 2, nameEn: 'Wholesale', nameAr: 'جملة', isDefault: false },
    ]);
    await dialog.settle();
  });

  /** The fields of one kind, row by row. */
  const fields = (label: string) => [
    ...dialog.element().querySelectorAll<HTMLInputElement>(`[aria-label="${label}"]`),
  ];
  // The first text goes to the first row, the second to the next; rows beyond the texts stay
  // untouched. An empty text still fires an input event.
  const fill = async (label: string, ...texts: string[]) => {
    for (const [row, text] of texts.entries()) {
      const field = fields(label)[row]!;
      field.value = text;
      field.dispatchEvent(new Event('input', { bubbles: true }));
    }
    await dialog.settle();
  };

  it('sends only what is not saved yet', async () => {
    await fill('Product Name', 'Tea', 'Milk', 'Rice');
    await fill('Retail', '3', '2');
    await dialog.press('Save All');
    // The replies follow the rows: Tea is created, Milk refused, Rice created. Then the price of
    // Tea is refused; Rice has none to send.
    api.answer(CREATE, sampleProduct());
    api.refuse(CREATE, { status: 400, error: { message: 'Barcode taken' } });
    api.answer(CREATE, sampleProduct({ id: 3 }));
    api.refuse(PRICE);
    await dialog.settle();
    expect(dialog.text()).toContain('Barcode taken');
    // Tea is locked by name but its price stays open, Milk is open throughout, and Rice is done.
    expect(fields('Product Name').map(({ disabled }) => disabled)).toEqual([true, false, true]);
    expect(fields('Retail').map(({ disabled }) => disabled)).toEqual([false, false, true]);

    const before = api.asked.length;
    await dialog.press('Save All');
    // The second attempt sends just the price of Tea and the product Milk. The price of Milk can
    // only follow once Milk has been created.
    expect(api.asked.slice(before)).toEqual([PRICE, CREATE]);
    api.answer(PRICE, null);
    api.answer(CREATE, sampleProduct({ id: 2 }));
    api.answer(PRICE, null);
    await dialog.settle();
    expect(closed).toBe(1);
  });

  // Blanks and case do not make a name different, so "Tea" and " tea " are both marked, and one
  // bad row holds back the whole sheet.
  it('refuses what cannot be right before anything is sent', async () => {
    await fill('Product Name', 'Tea', ' tea ', 'Rice');
    await fill('Cost Price', '1', '1', '-1');
    await dialog.press('Save All');
    expect(dialog.text().match(/already exists in this category/g)).toHaveLength(2);
    expect(dialog.text()).toContain('cannot be negative');
    expect(api.asked).not.toContain(CREATE);
  });

  // A barcode alone makes a row count as a product, so it cannot be skipped as empty.
  it('closes over no product that was scanned and has no name yet', async () => {
    await fill('Product Name', 'Tea');
    await fill('Barcode', '', '6210001');
    await dialog.press('Save All');
    expect(dialog.text()).toContain('Name is required');
    expect(api.asked).not.toContain(CREATE);
  });

  it('keeps a product in its own currency, typed in either', async () => {
    await fill('Product Name', 'Tea');
    await fill('Pricing Currency', 'SYP');
    await fill('Cost Price', '30000');
    const other = fields('≈ USD')[0]!;
    // 30,000 at 15,000 is 2 dollars; typing 3 on the dollar side sets the cost to 45,000 in the
    // product's own currency.
    expect(other.value).toBe('2');
    await fill('≈ USD', '3');
    await fill('Opening Stock', '5');
    await fill('Opening Stock Expiry Date', '2027-05-01');
    // Setting the stock back to 0 must drop the expiry date typed before, as the body below shows.
    await fill('Opening Stock', '0');
    await dialog.press('Save All');
    expect(api.bodies.get(CREATE)).toMatchObject({
      costPrice: 45_000,
      pricingCurrency: 'SYP',
      openingStockExpiryDate: undefined,
      packagings: [{ name: 'قطعة', conversionFactor: 1, isDefault: true }],
      barcodeType: 'INTERNAL',
    });
  });

  it('takes scans for the row in hand', async () => {
    // Focus alone marks the second row as the one in hand; without it the scan would land in the
    // first.
    fields('Product Name')[1]!.focus();
    await dialog.scan('6210001');
    expect(fields('Barcode').map(({ value }) => value)).toEqual(['', '6210001', '']);
  });
});
