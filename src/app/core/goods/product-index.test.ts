/*
 * Builds one index over a few products whose codes nearly collide, then looks them up by code, by
 * scale label and by text. The last test swaps in newer stock and expects both ways of finding to
 * return the new records.
 */
import type { ProductLookupItem } from '../records/catalogue';
import { ProductIndex } from './product-index';
import { DEFAULT_SCALE_SETTINGS } from './scale-barcode';

const piece = { name: 'piece', conversionFactor: 1, isDefault: false };
const box = { name: 'box', conversionFactor: 12, isDefault: true, barcode: 'BOX' };

/**
 * Unless told otherwise a product gets both packagings, so several share the code BOX; Cola
 * answers to it because it stands first.
 */
function goods(id: number, name: string, fields: Record<string, unknown> = {}) {
  return { id, name, packagings: [piece, box], ...fields } as unknown as ProductLookupItem;
}

const cola = goods(7, 'Cola', { barcode: '621', categoryName: 'Drinks', quantityInStock: 5 });
/**
 * Of the three like 42, product 2 has the right digits but is not weighed, and product 3 is
 * weighed but lacks the zeros. Only Cheese fits the label.
 */
const products = [
  cola,
  goods(2, 'A piece', { barcode: '00042', weighed: false }),
  goods(3, 'Another code', { barcode: '42', weighed: true }),
  goods(4, 'Cheese', { barcode: '00042', weighed: true }),
  goods(5, 'Only boxes', { barcode: '500', packagings: [box] }),
  goods(6, 'Free item', { barcode: null, system: true }),
];
const index = new ProductIndex(products);

it.each([
  [
    "the product's own code means one piece, though it is picked by the box",
    '621',
    'Cola',
    'piece',
  ],
  ['the code of a packaging means that packaging', 'box', 'Cola', 'box'],
  ['goods that are recorded only in boxes', '500', 'Only boxes', undefined],
  ['the scale has printed the code, digit for digit', '2100042012509', 'Cheese', 'piece'],
])('%s', (_, code, name, packaging) => {
  const found = index.findByCode(code, { ...DEFAULT_SCALE_SETTINGS, enabled: true });
  expect([found?.product.name, found?.packaging?.name]).toEqual([name, packaging]);
});

it('finds by text in the fields that are asked for', () => {
  const names = (...query: Parameters<ProductIndex['search']>) =>
    index.search(...query).map(({ name }) => name);
  // With no field named, the category is searched too; naming fields leaves it out.
  expect(names('drink')).toEqual(['Cola']);
  expect(names('drink', 'name', 'barcode')).toEqual([]);
  expect(names('7')).toEqual(['Cola']);
  // 'Free item' holds the text but is a system product, which the search skips.
  expect(names('item')).toEqual([]);
});

it('answers with the newest stock', () => {
  const sold = { ...cola, quantityInStock: 4 };
  // The tables are kept and lead to positions in the new list, so its order must stay the same.
  const newer = index.withStock([sold, ...products.slice(1)]);
  expect([newer.findByCode('621')?.product, newer.search('cola')[0]]).toEqual([sold, sold]);
});
