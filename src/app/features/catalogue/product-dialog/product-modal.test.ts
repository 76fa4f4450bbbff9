/*
 * Drives the whole dialog through its labels and buttons against a fake server, and checks what is
 * sent, in which order, and what the host hears. A request stays open until the test answers or
 * refuses it, so the answers have to follow the order in which the dialog asks. The shared helpers
 * open the dialog with its price lists loaded and fill in a plain product; each test then changes
 * only what it is about.
 */
import { TestBed } from '@angular/core/testing';

import type { ProductUpsertRequest } from '../../../core/records/catalogue';
import { NotificationService } from '../../../core/notifications/notification.service';
import { BarcodeScannerService } from '../../../core/scanning/barcode-scanner.service';
import type { FakeApi } from '../../../core/testing/fake-api';
import { OpenScreen, prepareShop } from '../../../shell/testing/open-screen';
import { ProductModalComponent } from './product-modal.component';
import { packaging, retail, sampleProduct, wholesale } from './testing/sample-product';

const drinks = { id: 3, name: 'Drinks' };

/**
 * Listens from the moment the component exists, so no answer to the host is missed. An empty
 * `heard` means that the dialog has not finished.
 */
class OpenProduct extends OpenScreen<ProductModalComponent> {
  /** What the host hears. */
  readonly heard: string[] = [];

  constructor(inputs: Record<string, unknown>) {
    super(ProductModalComponent, inputs);
    this.fixture.componentInstance.saved.subscribe(({ name }) => this.heard.push(name));
  }
}

describe('product dialog', () => {
  let api: FakeApi;
  let dialog: OpenProduct;

  // One test counts the dialogs in the whole document, so none may be left over from the test
  // before.
  afterEach(() => dialog.remove());

  async function open(inputs: Record<string, unknown> = {}): Promise<void> {
    api = prepareShop({ features: ['barcode', 'productRecipes'] });
    dialog = new OpenProduct({
      categories: [drinks],
      barcodeEnabled: true,
      ...inputs,
    });
    // The dialog asks for its lists on start, so it has to settle before they can be answered, and
    // again afterwards to show the price columns. Prices by product are asked for only when
    // editing.
    await dialog.settle();
    api.answer('GET /price-lists', [retail, wholesale]);
    if (inputs['mode'] === 'edit') api.answer('GET /price-lists/by-product/1', []);
    await dialog.settle();
  }

  // The price of 3 lies above the cost of 2, so saving goes ahead without a question about prices.
  async function fillIn(): Promise<void> {
    await dialog.fill('Product Name', 'Tea');
    await dialog.fill('Category', '3');
    await dialog.fill('Cost', '2');
    await dialog.fill('Selling Price', '3');
  }

  const sent = (name: string) => api.bodies.get(name) as ProductUpsertRequest;

  it('creates the product, then its price, and hands over what the server has by then', async () => {
    await open();
    await fillIn();
    await dialog.press('Create');
    expect(sent('POST /products')).toMatchObject({ name: 'Tea', categoryId: 3, costPrice: 2 });
    api.answer('POST /products', sampleProduct());
    // The price can only follow the product, because packaging id 11 comes from the answer to the
    // first request.
    expect(api.bodies.get('PUT /price-lists/1/packagings')).toEqual({
      packagingId: 11,
      price: 3,
      currency: 'USD',
    });
    api.answer('PUT /price-lists/1/packagings', null);
    api.answer('GET /products/1', sampleProduct());
    // The host hears nothing until the product has been read again after its price was stored.
    expect(dialog.heard).toEqual(['Tea']);
  });

  it('says that a price was not stored, and the product all the same', async () => {
    await open();
    await fillIn();
    await dialog.press('Create');
    api.answer('POST /products', sampleProduct());
    // A refused price does not hold up the rest: the product is still read again and handed over,
    // and a notification reports the failure.
    api.refuse('PUT /price-lists/1/packagings');
    api.answer('GET /products/1', sampleProduct());
    expect(dialog.heard).toEqual(['Tea']);
    expect(TestBed.inject(NotificationService).toast()?.variant).toBe('critical');
  });

  it('asks again about prices that look wrong', async () => {
    await open();
    await fillIn();
    // A price of 1 is below the cost of 2, which brings up the question. Going back sends nothing,
    // and the next attempt asks again.
    await dialog.fill('Selling Price', '1');
    await dialog.press('Create');
    await dialog.press('Go back and fix');
    expect(api.bodies.has('POST /products')).toBe(false);
    await dialog.press('Create');
    await dialog.press('Save anyway');
    expect(api.bodies.has('POST /products')).toBe(true);
  });

  it('shows a barcode that is taken at its field until a code is changed', async () => {
    await open({ initialBarcode: '42' });
    await fillIn();
    await dialog.press('Create');
    const error = { message: 'BARCODE_DUPLICATE: The barcode 42 already belongs to "Milk".' };
    api.refuse('POST /products', { status: 409, error });
    await dialog.settle();
    expect(dialog.text()).toContain('The barcode 42 already belongs to "Milk".');
    // Only the dialog itself is open: the refusal is shown inside it and not in an error dialog on
    // top.
    expect(document.querySelectorAll('.dialog')).toHaveLength(1);
    // The editor keeps the refusal together with the codes that were sent. Once 42 becomes 43 they
    // differ, and the message goes.
    await dialog.fill('Barcode', '43');
    expect(dialog.text()).not.toContain('already belongs');
    await dialog.press('Create');
    expect(sent('POST /products').barcode).toBe('43');
  });

  it('takes a scan for the product, and keeps it from the page behind', async () => {
    await open();
    expect(TestBed.inject(BarcodeScannerService).claimed).toBe(true);
    await dialog.scan('6210002');
    await fillIn();
    await dialog.press('Create');
    // A new form starts with the type "INTERNAL"; the scan has to change the type along with the
    // code.
    expect(sent('POST /products')).toMatchObject({
      barcode: '6210002',
      barcodeType: 'MANUFACTURER',
    });
  });

  describe('opening stock of a stored product', () => {
    // The box is stored before the piece on purpose, so that the order on the server differs from
    // the form, which puts the base unit first. Being correctable is what makes the opening stock
    // and its expiry date editable here.
    const product = sampleProduct({
      quantityInStock: 10,
      openingStockCorrectable: true,
      nearestExpiryDate: '2027-09-30',
      packagings: [packaging({ id: 12, conversionFactor: 12 }), packaging()],
    });
    const correction = 'POST /products/1/correct-opening-stock';

    it('is corrected before the product is saved, and only once', async () => {
      await open({ mode: 'edit', product });
      await dialog.fill('Opening Stock', '12');
      await dialog.press('Save Changes');
      // The index 1 is the place of the piece among the stored packagings, box first; in the form
      // the same row is at 0.
      expect(api.bodies.get(correction)).toEqual({
        costPrice: 2,
        openingQuantity: 12,
        openingPackagingIndex: 1,
        openingStockExpiryDate: '2027-09-30',
        currencyRate: 140,
      });
      api.answer(correction, null);
      // The correction has gone through and only the saving fails. The second attempt must
      // therefore send the product alone, or the stock would be corrected twice.
      api.refuse('PUT /products/1');
      await dialog.settle();
      await dialog.press('Close');
      await dialog.press('Save Changes');
      expect(api.asked.filter((name) => name === correction)).toHaveLength(1);
      api.answer('PUT /products/1', product);
      expect(dialog.heard).toEqual(['Tea']);
    });

    const carton = packaging({ id: 13, name: 'Carton', conversionFactor: 48 });

    // Somebody else has counted 25 in the meantime. The refusal carries the current record, and
    // the dialog sends again by itself with revision 2 and that quantity, not with the 10 it was
    // opened with. In the first case the carton added elsewhere has to survive too, which makes
    // three packagings.
    it.each([
      ['Product Name', 'Green tea', [carton]],
      ['Selling Price', '3', []],
    ])('stays as somebody else has counted it when %s is changed', async (field, value, added) => {
      await open({ mode: 'edit', product: { ...product, revision: 1 } });
      await dialog.fill(field, value);
      await dialog.press('Save Changes');
      const packagings = [...product.packagings, ...added];
      const current = { ...product, quantityInStock: 25, packagings, prices: [], revision: 2 };
      const error = { code: 'CHANGED_MEANWHILE', message: 'Look again', current };
      api.refuse('PUT /products/1', { status: 409, error });
      await dialog.settle();
      expect(api.bodies.has(correction)).toBe(false);
      expect(sent('PUT /products/1')).toMatchObject({ revision: 2, openingQuantity: 25 });
      expect(sent('PUT /products/1').packagings).toHaveLength(2 + added.length);
    });

    it('stays as it is when something else was changed', async () => {
      await open({ mode: 'edit', product });
      await dialog.fill('Product Name', 'Green tea');
      await dialog.press('Save Changes');
      expect(api.bodies.has(correction)).toBe(false);
      // The piece with id 11 goes out first although the box was stored before it.
      expect(sent('PUT /products/1').packagings.map(({ id }) => id)).toEqual([11, 12]);
    });
  });

  it('puts a service where nothing is sorted yet', async () => {
    await open({
      variant: 'service',
      barcodeEnabled: false,
      categories: [drinks, { id: 1, name: 'Uncategorized' }],
    });
    await dialog.fill('Service name', 'Haircut');
    await dialog.press('Create');
    // Nobody has chosen a category: the short form takes "Uncategorized" and not the first in the
    // list. Cost 0 and no stock keeping are what a new service begins with.
    expect(sent('POST /products')).toMatchObject({
      categoryId: 1,
      costPrice: 0,
      trackStock: false,
      openingQuantity: 0,
    });
  });
});
