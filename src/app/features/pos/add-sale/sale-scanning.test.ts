/*
 * Opens a sale over a small set of made-up products and feeds codes to it by hand, as labels of
 * the scale and through the camera. Each case then reads back the cart's lines and the message,
 * card or total that the cashier would see. The products are shared constants, while each case
 * opens its own sale, so no cart carries over. Scale and camera settings go into the services of
 * the test bed after the sale is open.
 */
import { TestBed } from '@angular/core/testing';

import { CameraScannerService } from '../../../core/scanning/camera-scanner.service';
import { ScaleSettingsService } from '../../../core/settings/scale-settings.service';
import { DEFAULT_SCALE_SETTINGS } from '../../../core/goods/scale-barcode';
import type { SaleScreen } from './sale-screen';
import { addLine, goods, openSale } from './testing/open-sale';

/**
 * Holds six pieces, so a tea stock of 9 is enough for one box but not for two.
 */
const box = { name: 'box', conversionFactor: 6, retailPrice: 10, barcode: '777' };
/**
 * The codes and ids are chosen to collide: lamp oil has id 112 and the category "tea", so a search
 * by number or category would show up in the suggestions.
 */
const products = [
  goods({ id: 1, name: 'tea', barcode: '111-1', price: 2, quantityInStock: 9, packagings: [box] }),
  goods({ id: 2, name: 'cheese', barcode: '00012', price: 5, weighed: true, quantityInStock: 4 }),
  goods({ id: 3, name: 'delivery', barcode: '333', trackStock: false, quantityInStock: 0 }),
  goods({ id: 4, name: 'lamp', barcode: '444', quantityInStock: 0 }),
  goods({
    id: 5,
    name: 'cola',
    barcode: '888',
    packagings: [{ ...box, barcode: '999', isDefault: true }],
  }),
  goods({ id: 112, name: 'lamp oil', barcode: '9111', categoryName: 'tea' }),
];

/**
 * The line that has no product yet is dropped, so an untouched cart reads as an empty list. Each
 * other line reads as product/packaging × quantity, where 1/10 is tea by the piece and 1/11 tea by
 * the box.
 */
const lines = (sale: SaleScreen) =>
  sale.cart
    .lines()
    .filter(({ productId }) => productId !== null)
    .map(({ productId, packagingId, quantity }) => `${productId}/${packagingId} × ${quantity}`);

describe('scanned codes', () => {
  // Columns are the codes in order, the lines afterwards, and a part of the last message. The
  // second box is refused because 2 × 6 = 12 pieces exceed the 9 in stock, so the line stays at 1.
  // Cola's own code sells the piece although its box is the default packaging.
  it.each([
    ['adds up', ['111-1', '1111', '111-1'], ['1/10 × 3'], 'tea (3)'],
    ['a box beside pieces', ['777', '111-1'], ['1/11 × 1', '1/10 × 1'], 'tea'],
    ['no more boxes than there are', ['777', '777'], ['1/11 × 1'], 'بلغت حد المخزون: tea'],
    ['a bottle of what is picked by the box', ['888', '999'], ['5/50 × 1', '5/51 × 1'], 'cola'],
    ['what is not counted', ['333'], ['3/30 × 1'], 'delivery'],
    ['what has run out', ['444'], [], 'نفد المخزون: lamp'],
    ['what nobody knows', ['555'], [], '555'],
  ])('%s', async (_, codes, expected, message) => {
    const { sale } = await openSale({ products });
    // One after the other, because each scan is measured against what the earlier ones put into
    // the cart.
    for (const code of codes) await sale.scanning.handleScannedBarcode(code);
    expect(lines(sale)).toEqual(expected);
    expect(sale.scanning.message.text()).toContain(message);
  });

  it('keeps a refusal readable beside the next goods', async () => {
    const { sale } = await openSale({ products });
    for (const code of ['444', '333']) await sale.scanning.handleScannedBarcode(code);
    expect(sale.scanning.message.text()).toContain('delivery');
    expect(sale.scanning.earlierRefusal.text()).toContain('lamp');
  });

  // "LAMP" finds both lamps, and the one with a stock of 0 moves behind. "112" is only an id and
  // is part of no barcode, so it finds nothing.
  it('suggests by name and barcode, first what is there', async () => {
    const { sale } = await openSale({ products });
    const found = (text: string) => sale.scanning.suggest(text).map(({ name }) => name);
    expect(found('LAMP')).toEqual(['lamp oil', 'lamp']);
    expect(found('tea')).toEqual(['tea']);
    expect(found('112')).toEqual([]);
    expect(found(' ')).toEqual([]);
  });
});

/** A label of the scale: the code of the cheese, and what it weighs or costs. */
function label(value: string): string {
  // Seven fixed digits that end in the cheese's barcode, then five for the value: twelve before
  // the check digit.
  const digits = `2100012${value}`;
  // The weights 1 and 3 alternate from the left, as in EAN-13. For 01250 the sum is 10 + 3 × 4 =
  // 22, which gives the check digit 8.
  const sum = Array.from(digits, (digit, index) => Number(digit) * (index % 2 ? 3 : 1));
  // The outer remainder turns a 10 into 0 when the sum already ends in 0.
  return digits + ((10 - (sum.reduce((total, each) => total + each) % 10)) % 10);
}

describe('labels of the scale', () => {
  async function openWith(mode: 'weight' | 'price', display: 'USD' | 'SYP' = 'USD') {
    const { sale } = await openSale({ products, display });
    // Places the decimal point in the five digits: 01250 is 1.250 as a weight, 00999 is 9.99 as a
    // price.
    const decimalPlaces = mode === 'weight' ? 3 : 2;
    TestBed.inject(ScaleSettingsService).save({
      ...DEFAULT_SCALE_SETTINGS,
      enabled: true,
      mode,
      decimalPlaces,
    });
    return sale;
  }

  // Cheese costs 5 a unit, so a printed 9.99 becomes a quantity of 9.99 / 5 = 1.998. A second pack
  // of 1.5 on top of 3 would pass the stock of 4 and is left out whole. Showing pounds must change
  // neither quantity nor total.
  it.each([
    ['a weight', 'weight', 'USD', ['01250'], 1.25, 6.25],
    ['two weights', 'weight', 'USD', ['01250', '00345'], 1.595, 7.975],
    ['more than there is, added', 'weight', 'USD', ['03000', '01500'], 3, 15],
    ['a price', 'price', 'USD', ['00999'], 1.998, 9.99],
    ['two prices', 'price', 'USD', ['00999', '00250'], 2.498, 12.49],
    ['a price on a till that shows pounds', 'price', 'SYP', ['00999', '00250'], 2.498, 12.49],
  ] as const)('%s', async (_, mode, display, values, quantity, total) => {
    const sale = await openWith(mode, display);
    for (const value of values) await sale.scanning.handleScannedBarcode(label(value));
    expect(sale.cart.lines()).toHaveLength(1);
    expect(sale.cart.lines()[0]!.quantity).toBe(quantity);
    expect(sale.prices.calculateTotal()).toBeCloseTo(total, 5);
  });

  // The first pack is 2 × 4 = 8 and the label adds 5, hence 13. At the catalogue price the three
  // units would come to 15.
  it('keeps what the first pack costs when the second has its price printed', async () => {
    const sale = await openWith('price');
    addLine(sale, 2, { quantity: 2, sellingPriceOverride: 4 });
    await sale.scanning.handleScannedBarcode(label('00500'));
    expect(sale.cart.lines()[0]!.quantity).toBe(3);
    expect(sale.prices.calculateTotal()).toBeCloseTo(13, 5);
  });
});

describe('the camera', () => {
  async function scanWithCamera(
    codes: string | string[],
    settings: Partial<Pick<CameraScannerService, 'keepScanning' | 'priceCheckOnly'>> = {},
  ) {
    const { sale } = await openSale({ products });
    Object.assign(TestBed.inject(CameraScannerService), settings);
    sale.camera.showCameraScanner.set(true);
    // All scans start without waiting for each other, like a code that is reported again while the
    // first report is still being handled.
    await Promise.all([codes].flat().map((code) => sale.camera.onCameraScan(code)));
    return { sale, card: sale.camera.scanResultCard() };
  }

  // The stock of 9 would allow a second piece, so only the camera's own guard keeps the quantity
  // at 1.
  it('sells one thing and closes, however long it was held in view', async () => {
    const { sale } = await scanWithCamera(['111-1', '111-1']);
    expect([sale.camera.showCameraScanner(), lines(sale)]).toEqual([false, ['1/10 × 1']]);
  });

  // The card shows the price of the scanned box, 10, and not the 2 of a single piece.
  it.each([
    ['sold', '777', { added: true, price: '$10.00', unit: '/ صندوق', inStock: true }],
    ['refused', '444', { added: false, note: null, inStock: false }],
  ])('shows what was %s while it goes on scanning', async (_, code, expected) => {
    const { sale, card } = await scanWithCamera(code, { keepScanning: true });
    expect(card).toMatchObject(expected);
    expect(sale.camera.showCameraScanner()).toBe(true);
  });

  it('only tells the price when asked to', async () => {
    const { sale, card } = await scanWithCamera('00012', { priceCheckOnly: true });
    expect(card).toMatchObject({ added: false, price: '$5.00', stock: 'متوفر: 4 قطعة' });
    expect(lines(sale)).toEqual([]);
  });
});
