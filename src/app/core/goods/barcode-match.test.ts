/*
 * Runs tables of codes through both the plain list search and the prepared index, which must give
 * equal answers. The cases fix the order of preference: exact before loose, a product's own code
 * before a packaging's, and no answer where a loose code is ambiguous.
 */
import { BarcodeIndex, type CodedProduct, findProductByBarcode } from './barcode-match';

const box = { name: 'box', barcode: 'BOX-1' };

// The number is the position of the expected product. In the cases about precedence the better
// match stands second, so taking the first hit in the list would fail.
it.each<[string, string, CodedProduct[], number, boolean]>([
  ['letter case and blanks around', ' ABC-123 ', [{ barcode: 'abc-123' }], 0, false],
  ['other separators', 'ABC123', [{ barcode: 'x' }, { barcode: 'abc/1 2\\3' }], 1, true],
  [
    'the exact code before a loose one',
    '1234',
    [{ barcode: '12-34' }, { barcode: '1234' }],
    1,
    false,
  ],
  ['the first of two equal codes', '7', [{ barcode: '7' }, { barcode: '7' }], 0, false],
  [
    "a product's code before an earlier packaging's",
    'box-1',
    [{ barcode: null, packagings: [box] }, { barcode: 'BOX-1' }],
    1,
    false,
  ],
])('finds %s', (_, code, products, index, loose) => {
  const match = findProductByBarcode(products, code);
  expect(match).toEqual({ product: products[index], packaging: null, loose });
  expect(new BarcodeIndex(products).find(code)).toEqual(match);
});

it('names the packaging whose code was scanned', () => {
  const product = { barcode: '1', packagings: [{ name: 'piece', barcode: null }, box] };
  expect(findProductByBarcode([product], 'BOX-1')).toEqual({
    product,
    packaging: box,
    loose: false,
  });
  // No code equals 'box1' exactly; it matches once the hyphen is taken out of 'BOX-1'.
  expect(findProductByBarcode([product], 'box1')).toEqual({ product, packaging: box, loose: true });
  expect(new BarcodeIndex([product]).find('box1')).toEqual({
    product,
    packaging: box,
    loose: true,
  });
});

// Matches are counted, not products, so two codes within one product are ambiguous too. Separators
// alone leave an empty key, which must not meet the products without a code.
it.each<[string, string, CodedProduct[]]>([
  ['two loose matches', '12_34', [{ barcode: '12-34' }, { barcode: '1234' }]],
  ['two within one product', '1234', [{ barcode: '12-34', packagings: [{ barcode: '12.34' }] }]],
  ['nothing scanned, though a product has no code', ' ', [{ barcode: null }, { barcode: '' }]],
  ['separators alone', '--', [{ barcode: '-' }, {}]],
])('finds nothing for %s', (_, code, products) => {
  expect(findProductByBarcode(products, code)).toBeNull();
  expect(new BarcodeIndex(products).find(code)).toBeNull();
});
