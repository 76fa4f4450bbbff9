/*
 * Checks which actions a product row offers and which barcode labels can be printed for it. Both
 * use the sample product, which is counted, has a barcode and has no stock until a case changes
 * that.
 */
import type { Product } from '../../../core/records/catalogue';
import { packaging, sampleProduct } from '../product-dialog/testing/sample-product';
import { type ActionContext, productActions, productBarcodeItemsFor } from './product-actions';

const admin: ActionContext = { isAdmin: true, barcode: true };
/**
 * Offered together in most cases here; a product whose opening stock can still be corrected has
 * just `recordSpoilage`.
 */
const counted = ['adjustStock', 'recordSpoilage'];

// The ids are expected in the order of the action table. Adjusting the cost appears in the first
// case alone: it needs stock, no recipe, and opening stock that can no longer be corrected.
it.each<[string, Partial<Product>, Partial<ActionContext>, string[]]>([
  [
    'goods on the shelf',
    { quantityInStock: 3 },
    {},
    [
      ...counted,
      'correctOpeningQuantity',
      'adjustCostTitle',
      'printBarcodes',
      'viewHistory',
      'deleteProduct',
    ],
  ],
  [
    'for a cashier without barcodes',
    {},
    { isAdmin: false, barcode: false },
    [...counted, 'viewHistory'],
  ],
  [
    'just entered',
    { quantityInStock: 3, openingStockCorrectable: true, barcode: null },
    {},
    ['recordSpoilage', 'correctOpeningQuantity', 'viewHistory', 'deleteProduct'],
  ],
  ['a service', { trackStock: false, barcode: null }, {}, ['viewHistory', 'deleteProduct']],
  [
    'a recipe',
    { recipe: true, quantityInStock: 3 },
    { isAdmin: false },
    [...counted, 'printBarcodes', 'viewHistory'],
  ],
])('offers for %s', (_, change, context, expected) => {
  const actions = productActions(sampleProduct(change), { ...admin, ...context });
  expect(actions.map(({ id }) => id)).toEqual(expected);
});

it('prints a label for the product and for each other packaging with a code', () => {
  const packagings = [
    packaging({ barcode: '1' }),
    packaging({ id: 12, name: 'box', barcode: '2', isDefault: false }),
    packaging({ id: 13, name: 'pack', isDefault: false }),
  ];
  // The default packaging is covered by the product's own label, so its code "1" is not printed;
  // the pack has no code.
  const labels = productBarcodeItemsFor(sampleProduct({ packagings }));
  expect(labels.map(({ name, barcode }) => [name, barcode])).toEqual([
    ['Tea', '6210001'],
    ['Tea — box', '2'],
  ]);
  expect(productBarcodeItemsFor(sampleProduct({ barcode: null }))).toEqual([]);
});
