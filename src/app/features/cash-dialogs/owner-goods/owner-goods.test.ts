/*
 * Drives the dialog in which an owner takes goods through its visible fields, buttons and
 * messages, against a fake API. Each test starts with open(), which sets up the shop, creates the
 * dialog, answers the two requests for the catalogue and the shareholders, and waits until the
 * screen has settled. From then on goods arrive by scan or by search, and lines() reads back what
 * the dialog has listed. The last step checked is the request body under the key in take, or the
 * disabled button that stands before it.
 */
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { FakeApi } from '../../../core/testing/fake-api';
import { prepareShop } from '../../../shell/testing/open-screen';
import { OpenDialog } from '../testing/open-dialog';
import { OwnerGoodsWithdrawalModalComponent } from './owner-goods-withdrawal-modal.component';

const take = 'POST /stock-adjustments/owner-withdrawal';

/**
 * Codes follow from the id: product 2 has 002 for a piece and 902 for a box of 12. With 30 in
 * stock, two boxes fit and a third, making 36, does not.
 */
const product = (id: number, name: string, change: Partial<ProductLookupItem> = {}) => ({
  id,
  name,
  barcode: `00${id}`,
  quantityInStock: 30,
  costPrice: 2,
  packagings: [{ barcode: `90${id}`, conversionFactor: 12 }],
  ...change,
});
const find = 'Scan a barcode, or type a name to search';
/**
 * One product for each case: nothing in stock, plain, no cost, no cost but consigned, and priced
 * in SYP.
 */
const catalogue = [
  product(1, 'Teapot', { quantityInStock: 0 }),
  product(2, 'Tea'),
  product(3, 'Gift', { costPrice: 0 }),
  product(5, 'Jam', { costPrice: 0, consigned: 30 }),
  product(4, 'Cup', { pricingCurrency: 'SYP' }),
];

describe('owner takes goods', () => {
  let api: FakeApi;
  let dialog: OpenDialog<OwnerGoodsWithdrawalModalComponent>;

  afterEach(() => dialog.remove());

  // Passing null means a shop without a rate; leaving the argument out gives 140.
  async function open(rate: number | null = 140): Promise<void> {
    api = prepareShop({ features: ['barcode'], rate });
    dialog = new OpenDialog(OwnerGoodsWithdrawalModalComponent);
    api.answer('GET /products/lookup/catalog', catalogue);
    api.answer('GET /accounting/shareholders', [
      { id: 1, name: 'Samir', ownershipPercentage: 100, active: true },
    ]);
    await dialog.settle();
  }

  // Name and quantity of each listed line, such as "Tea 13" for one box and one piece.
  const lines = () =>
    [...document.querySelectorAll('.dialog li[appGoodsLine]')].map(
      (row) => `${row.querySelector('b')!.textContent} ${row.querySelector('input')!.value}`,
    );

  async function searchFor(text: string): Promise<void> {
    await dialog.fill(find, text);
    pressEnter(dialog.field(find));
    await dialog.settle();
  }

  function pressEnter(field: HTMLInputElement): void {
    field.dispatchEvent(
      new KeyboardEvent('keydown', { key: 'Enter', bubbles: true, cancelable: true }),
    );
  }

  it.each<[string, string[], string[], message: string]>([
    ['a product', ['002'], ['Tea 1'], 'Product found: Tea'],
    ['it again', ['002', '002'], ['Tea 2'], 'Tea × 2'],
    ['a box', ['902', '002'], ['Tea 13'], 'Tea × 13'],
    ['more than there is', ['902', '902', '902'], ['Tea 24'], 'Exceeds available stock: Tea'],
    ['what has run out', ['001'], [], 'Out of stock: Teapot'],
    ['what has no cost', ['003'], [], '\u2068Gift\u2069 — This product has no cost price'],
    ['what a supplier left without one', ['005'], ['Jam 1'], 'when the consignment is settled'],
    ['what nobody knows', ['777'], [], 'No product found for this barcode: 777'],
  ])('scanned: %s', async (_, codes, expected, message) => {
    await open();
    await dialog.press('Add Product');
    for (const code of codes) await dialog.scan(code);
    expect(lines()).toEqual(expected);
    expect(dialog.text()).toContain(message);
    // The next digit is for the goods that were scanned, or looks for others.
    const { value, selectionEnd } = document.activeElement as HTMLInputElement;
    // With a line listed, focus must be in its quantity; with none, in a field that is still
    // empty.
    expect(value).toBe(expected[0]?.split(' ')[1] ?? '');
    expect(selectionEnd).toBe(value.length);
  });

  // Teapot comes first in the catalogue but second here, disabled because none is in stock. Enter
  // in the quantity field must leave the 12 of the box as it is.
  it('finds by name what can be taken, and by code a whole box', async () => {
    await open();
    await dialog.fill(find, 'tea');
    const results = [...document.querySelectorAll('.dialog [role=option]')];
    expect(results.map((row) => [row.querySelector('b')!.textContent, row.ariaDisabled])).toEqual([
      ['Tea', null],
      ['Teapot', 'true'],
    ]);
    await searchFor('902');
    pressEnter(dialog.field('Quantity: Tea'));
    await dialog.settle();
    await searchFor('cup');
    expect(lines()).toEqual(['Tea 12', 'Cup 1']);
  });

  it('takes the quantities off the stock of the shop', async () => {
    await open();
    await searchFor('002');
    await dialog.press('Add Product');
    await searchFor('cup');
    // 40 is more than the 30 in stock, so the button locks until 0.5 replaces it.
    await dialog.fill('Quantity: Cup', '40');
    expect(dialog.button('Take Goods').disabled).toBe(true);
    await dialog.fill('Quantity: Cup', '0.5');
    await dialog.fill('Notes', '  ');
    await dialog.press('Take Goods');
    await dialog.press('Confirm');
    // Quantities go out negative, a note of blanks is dropped, and the sole shareholder is used
    // without being picked.
    expect(api.bodies.get(take)).toEqual({
      shareholderId: 1,
      note: undefined,
      currencyRate: 140,
      items: [
        { productId: 2, quantityChange: -1 },
        { productId: 4, quantityChange: -0.5 },
      ],
    });
  });

  it('wants the rate before it takes what is priced in the other currency', async () => {
    await open(null);
    await searchFor('cup');
    expect(dialog.button('Take Goods').disabled).toBe(true);
    expect(dialog.text()).toContain('No exchange rate is set');
  });
});
