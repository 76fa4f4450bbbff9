/*
 * Checks the rows of the printed count sheet, the caption naming its products, and the decision
 * about printing system quantities.
 */
import { buildSheetRows, sheetFilterCaption, systemQtyToggleDecision } from './count-sheet';

it('puts system quantities on the sheet only when asked', () => {
  const rows = [
    { name: 'Milk', barcode: ' 123 ', baseUnit: 'piece', systemQty: 1 / 3 },
    { name: 'Salt', barcode: '  ', baseUnit: 'kg', systemQty: 2.5 },
  ];
  // A third is printed as 0.333, and a barcode of blanks only becomes an empty text.
  expect(buildSheetRows(rows, { includeSystemQty: true })).toEqual([
    { no: 1, name: 'Milk', barcode: '123', unit: 'piece', systemQty: '0.333' },
    { no: 2, name: 'Salt', barcode: '', unit: 'kg', systemQty: '2.5' },
  ]);
  expect(buildSheetRows(rows, { includeSystemQty: false })[0]!.systemQty).toBeNull();
});

const labels = {
  allProducts: 'All products',
  category: 'Category',
  search: 'Search',
  changedOnly: 'Counted rows only',
};

// The names are trimmed and wrapped in Unicode isolates, so that their writing direction cannot
// disturb the caption. Without a filter it names all products.
it.each([
  [null, ' ', false, 'All products'],
  [' Dairy ', ' milk', false, 'Category: \u2068Dairy\u2069 · Search: \u2068milk\u2069'],
  [undefined, '', true, 'Counted rows only'],
])('names the products of a sheet: %s, "%s", %s', (categoryName, searchTerm, changedOnly, text) => {
  expect(sheetFilterCaption({ categoryName, searchTerm, changedOnly }, labels)).toBe(text);
});

// The PIN is asked for only when an administrator ticks the box and the quantities are not
// revealed yet.
it.each([
  [false, true, true, 'off'],
  [true, false, true, 'off'],
  [true, true, true, 'on'],
  [true, true, false, 'ask-pin'],
] as const)('ticked %s, admin %s, revealed %s: %s', (ticked, isAdmin, revealed, decision) => {
  expect(systemQtyToggleDecision(ticked, isAdmin, revealed)).toBe(decision);
});
