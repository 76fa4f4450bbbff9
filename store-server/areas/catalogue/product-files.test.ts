/*
 * Checks the files that products go out and come in by: the workbook for export and import, the
 * list for the label scale, and the barcode picture. Most tests send a workbook through the import
 * route and look at the counts, the messages and the products that result. Some workbooks come
 * from `writeSheet`, others are put together from raw XML to stand for what other programs save.
 * The expected ids and counts include the product and the categories that a new store starts with.
 */
import JsBarcode from 'jsbarcode';
import { expect, it } from 'vitest';

import { readSheet, writeSheet, type Cell } from '../../files/spreadsheet.ts';
import { unzip, zip } from '../../files/zip.ts';
import { openStore } from '../../support/caller.ts';
import { aProduct } from '../../support/catalogue.ts';

it('reads back into another shop what it exported', async () => {
  const admin = await openStore();
  const { id: categoryId } = await admin.post('/categories', { name: 'مخبز & حلويات' });
  const flour = { name: 'طحين <زيرو>', baseUnit: 'kg', costPrice: 0.5, openingQuantity: 40 };
  await admin.post('/products', aProduct({ ...flour, canBeIngredient: true, barcode: '0099' }));
  // Flour is the first product posted and gets id 2, because a new store already has one product.
  const cake = {
    ...aProduct({ name: 'كعك', categoryId, recipeYield: 12 }),
    ingredients: [{ ingredientProductId: 2, quantity: 1.5 }],
  };
  const { packagings } = await admin.post('/products', cake);
  await admin.put('/price-lists/1/packagings', { packagingId: packagings[0].id, price: 0.25 });
  const file = await admin.download('/products/export-excel');

  const other = await openStore();
  const counts = { errors: 0, errorMessages: [] };
  // The file has three rows. The skipped one is the product that each new store starts with, which
  // the other shop has as well.
  expect((await other.upload('/products/import-excel', file)).body).toEqual({
    ...counts,
    created: 2,
    skipped: 1,
    recipesLinked: 1,
  });
  const [, newFlour, newCake] = await other.get('/products/all');
  expect(newFlour).toMatchObject({
    name: 'طحين <زيرو>',
    barcode: '0099',
    quantityInStock: 40,
    canBeIngredient: true,
  });
  // The cost comes from the recipe that was read back: 1.5 kg of flour at 0.5 make 0.75, and
  // divided by a batch of 12 that is 0.0625.
  expect(newCake).toMatchObject({
    category: { name: 'مخبز & حلويات' },
    costPrice: 0.0625,
    recipeYield: 12,
    packagings: [{ retailPrice: 0.25 }],
  });
  // A second import finds all three by name and category. Recipes are counted among created
  // products only, so none is linked.
  expect((await other.upload('/products/import-excel', file)).body).toEqual({
    ...counts,
    created: 0,
    skipped: 3,
    recipesLinked: 0,
  });
});

it('exports the price of a piece where the box stands first', async () => {
  const admin = await openStore();
  const box = { name: 'box', conversionFactor: 12, isDefault: false };
  const piece = { name: 'piece', conversionFactor: 1, isDefault: true };
  const { packagings } = await admin.post('/products', aProduct({ packagings: [box, piece] }));
  // The box gets 20 and the piece 2, in the order in which the packagings were sent. An export
  // that simply took the first packaging would give 20.
  for (const [at, price] of [20, 2].entries()) {
    await admin.put('/price-lists/1/packagings', { packagingId: packagings[at].id, price });
  }
  const { rows } = readSheet(await admin.download('/products/export-excel'));
  expect(rows.at(-1)!.cells['Selling price']).toBe('2');
});

it('takes the good rows of a file and names the bad ones', async () => {
  const admin = await openStore();
  const titles = ['Name', 'Cost price', 'Barcode', 'Category', 'Recipe'];
  // One row for each reason to refuse, around a single good one: no name, a cost that is no
  // number, a barcode taken by the row before, and two recipes that need each other.
  const rows: Cell[][] = [
    ['', 1, '', 'One', ''],
    ['dear', 'much', '', 'Two', ''],
    ['good', 1, '11', 'Three', ''],
    ['twin', 1, '11', 'Four', ''],
    ['first', 1, '', '', '1 second'],
    ['second', 1, '', '', '1 first'],
  ];
  const { bytes } = writeSheet('', titles, rows);
  const { body } = await admin.upload('/products/import-excel', bytes);
  expect(body).toMatchObject({ created: 1, recipesLinked: 0, errors: 5 });
  // The titles are row 1, so the first product stands in row 2. A row without a name is called
  // "?".
  expect(body.errorMessages.map((text: string) => /^Row \d+ \(.+?\)/.exec(text)?.[0])).toEqual([
    'Row 2 (?)',
    'Row 3 (dear)',
    'Row 5 (twin)',
    'Row 6 (first)',
    'Row 7 (second)',
  ]);
  const categories = await admin.get('/categories');
  // The first two categories were there before. Of the new ones only that of the good row may
  // exist, so a refused row must not leave its category behind.
  expect(categories.map(({ name }: { name: string }) => name).slice(2)).toEqual(['Three']);

  // Plain text is no workbook at all, so the whole upload is refused instead of a row.
  const noSheet = new Uint8Array(Buffer.from('Name,Cost\n'));
  expect((await admin.upload('/products/import-excel', noSheet)).status).toBe(400);
});

it('leaves nothing behind of a row that cannot be booked, and takes the rows around it', async () => {
  const admin = await openStore();
  // The first row also tests how numbers are typed: "1,500" is fifteen hundred, and the Arabic
  // digits of the barcode come back as 6210. In the second row cost times quantity comes to
  // 8.1e23, more than can be booked.
  const rows: Cell[][] = [
    ['flour', 'Bakery', 1, '1,500', 1.5, '٦٢١٠'],
    ['far too much', 'Elsewhere', 9e11, 9e11, '', ''],
    ['bread', 'Bakery', '0.5', '', '2', ''],
  ];
  const titles = ['Name', 'Category', 'Cost price', 'Quantity', 'Selling price', 'Barcode'];
  const { bytes } = writeSheet('', titles, rows);
  const { body } = await admin.upload('/products/import-excel', bytes);
  expect(body).toMatchObject({ created: 2, errors: 1 });
  const products = await admin.get('/products/all');
  expect(products.slice(1)).toMatchObject([
    { name: 'flour', quantityInStock: 1500, barcode: '6210', packagings: [{ retailPrice: 1.5 }] },
    { name: 'bread', quantityInStock: 0 },
  ]);
  // The category of the refused row must be gone too, though no other row uses it.
  const categories = await admin.get('/categories');
  expect(categories.map(({ name }: { name: string }) => name)).not.toContain('Elsewhere');
});

it('takes recipes in whatever order they stand, but none that makes less than nothing', async () => {
  const admin = await openStore();
  // Each product stands above what it is made of, so reading from top to bottom would find no
  // ingredient. "1,5" is one and a half here, while three digits after the comma would make
  // thousands.
  const rows: Cell[][] = [
    ['cake', '', 'makes 2\n3 dough'],
    ['dough', '', '1,5 flour'],
    ['flour', 4, ''],
    ['nothing', '', 'makes -2\n1 flour'],
  ];
  const { bytes } = writeSheet('', ['Name', 'Cost price', 'Recipe'], rows);
  const { body } = await admin.upload('/products/import-excel', bytes);
  expect(body).toMatchObject({ created: 3, recipesLinked: 2, errors: 1 });
  const products = await admin.get('/products/all');
  // A dough takes 1.5 flour at 4, which is 6. Three of them are 18, and the batch makes 2, so a
  // cake costs 9.
  expect(products.find(({ name }: { name: string }) => name === 'cake').costPrice).toBe(9);
});

/** A workbook as office programs write it, with the tab "products" moved to the front. */
const workbook = (rows: string) => ({
  'xl/workbook.xml':
    '<x:workbook><x:sheets><x:sheet name="products" r:id="r2"/><x:sheet r:id="r1"/>',
  'xl/_rels/workbook.xml.rels':
    '<Relationships><Relationship Id="r1" Target="worksheets/sheet1.xml"/>' +
    '<Relationship Id="r2" Target="worksheets/sheet2.xml"/></Relationships>',
  'xl/styles.xml':
    '<styleSheet><cellXfs><xf numFmtId="0"/><xf numFmtId="14"/></cellXfs></styleSheet>',
  'xl/worksheets/sheet1.xml':
    '<worksheet><sheetData><row><c t="inlineStr"><is><t>Other</t></is></c>',
  'xl/worksheets/sheet2.xml':
    '<x:worksheet><x:sheetData><x:row><x:c t="inlineStr"><x:is><x:t>Name</x:t></x:is></x:c>' +
    `<x:c t="inlineStr"><x:is><x:t>Cost price</x:t></x:is></x:c></x:row>${rows}</x:sheetData>`,
});

it('refuses a formula without a result and a day where an amount belongs', async () => {
  const admin = await openStore();
  const row = (name: string, cell: string) =>
    `<x:row><x:c t="inlineStr"><x:is><x:t>${name}</x:t></x:is></x:c>${cell}</x:row>`;
  // The formula for tea has its saved result beside it and can be used. The one for rice has none,
  // and the number for oil carries style 1, which `workbook` defines as a date.
  const parts = workbook(
    row('tea', '<x:c><x:f>1+1</x:f><x:v>2</x:v></x:c>') +
      row('rice', '<x:c><x:f>B2*2</x:f></x:c>') +
      row('oil', '<x:c s="1"><x:v>46143</x:v></x:c>'),
  );
  const files = Object.entries(parts).map(([name, text]) => [name, Buffer.from(text)]);
  const { body } = await admin.upload(
    '/products/import-excel',
    new Uint8Array(zip(Object.fromEntries(files))),
  );
  expect(body).toMatchObject({ created: 1, errors: 2 });
  expect((await admin.get('/products/all')).at(-1)).toMatchObject({ name: 'tea', costPrice: 2 });
});

it('names the columns that another list lacks, once', async () => {
  const admin = await openStore();
  const { bytes } = writeSheet(
    '',
    ['Product', 'Cost'],
    [
      ['tea', 1],
      ['rice', 2],
    ],
  );
  // Two rows lack the name, but the missing column is reported once for the file and not again for
  // each row.
  const { body } = await admin.upload('/products/import-excel', bytes);
  expect(body).toMatchObject({ created: 0, errors: 1 });
  expect(body.errorMessages).toEqual(['The first tab lacks these columns: "Name".']);
});

it('reads a spreadsheet that an office program has saved', () => {
  // The titles are numbers that point into the shared texts, B1 is left out, row 2 is missing and
  // row 4 is empty. Cells must therefore be placed by their reference and not by counting.
  const sheet =
    '<worksheet><cols><col/></cols><sheetData><row r="1"><c r="A1" t="s"><v>0</v></c>' +
    '<c r="C1" t="s"><v>1</v></c></row><row r="3" spans="1:3"><c r="A3" s="2"/>' +
    '<c r="C3"><v>4.5</v></c></row><row r="4"/></sheetData></worksheet>';
  // The first text is split into a plain part and a formatted one, which together give "Name".
  const shared =
    '<sst><si><t>Na</t><r><t xml:space="preserve">me</t></r></si><si><t>Cost &amp; more</t></si></sst>';
  const bytes = zip({
    'xl/worksheets/sheet1.xml': Buffer.from(sheet),
    'xl/sharedStrings.xml': Buffer.from(shared),
  });
  // The untitled column B keeps an empty title, the empty row is dropped, and `line` is the row's
  // own number, so messages point to the right place.
  expect(readSheet(bytes).rows).toEqual([
    { line: 3, cells: { Name: '', '': '', 'Cost & more': '4.5' } },
  ]);
  expect(Object.keys(unzip(bytes))).toHaveLength(2);
});

// Each sheet is small to send but costly or impossible to read naively. XFD is column 16384, so
// filling up 20,000 rows to there would make over 300 million cells, and 110000 is one past the
// highest Unicode code point.
it.each([
  ['cells without an end', '<c>'.repeat(2 ** 18)],
  ['a cell far to the right in every row', '<row><c r="XFD1"><v>1</v></c></row>'.repeat(20_000)],
  ['more rows than any list has', '<row/>'.repeat(100_001)],
  ['a tag without an end', `<${'a'.repeat(400_000)}`],
  ['a sign that does not exist', '<row><c><v>&#x110000;</v></c></row>'],
])('is soon done with a spreadsheet that has %s', async (_, sheet) => {
  const admin = await openStore();
  const bytes = zip({ 'xl/worksheets/sheet1.xml': Buffer.from(`<sheetData>${sheet}`) });
  // Looking through the rest of the file for every cell would outlast the test.
  const { status } = await admin.upload('/products/import-excel', new Uint8Array(bytes));
  // Taking the file or refusing it are both fine, but the server must not fail on it.
  expect(status).toBeLessThan(500);
});

it('lists the weighed products for the scale', async () => {
  const admin = await openStore();
  // This product is not weighed and must be missing from the list.
  await admin.post('/products', aProduct());
  const cheese = aProduct({
    name: 'جبنة "عكاوي"',
    weighed: true,
    barcode: '00012',
    baseUnit: 'kg',
  });
  const packagings = [{ name: 'kg', conversionFactor: 1, isDefault: true }];
  const product = await admin.post('/products', { ...cheese, packagings });
  await admin.post(`/products/${product.id}/adjust-price`, {
    packagingId: product.packagings[0].id,
    price: 6.5,
  });
  const list = Buffer.from(await admin.download('/products/export-scale-plu')).toString('utf8');
  // Quotes within a name are doubled, and the zeros in front of the code stay because it is
  // written as text.
  expect(list).toBe('\uFEFF"PLU","Name","Price","Unit"\r\n"00012","جبنة ""عكاوي""","6.5","kg"\r\n');
});

it('draws the bars that scanners expect', async () => {
  const admin = await openStore();
  // In a query %7E is a tilde and the plus sign a space, so the content is "Tea-~ 12".
  const svg = Buffer.from(await admin.download('/barcode/code128?content=Tea-%7E+12')).toString();
  const drawn = [...svg.matchAll(/M(\d+) 0h(\d+)v/g)].map(([, at, size]) => [
    Number(at),
    Number(size),
  ]);

  // Given a plain object, JsBarcode draws nothing and leaves its pattern in `encodings`, as a
  // string with 1 for each dark unit.
  const expected: { encodings?: { data: string }[] } = {};
  JsBarcode(expected, 'Tea-~ 12', { format: 'CODE128B' });
  const bars = [...expected.encodings![0]!.data.matchAll(/1+/g)];
  // Each run of ones is a bar. Its place is shifted by 10 units for the blank margin on the left.
  expect(drawn).toEqual(bars.map((bar) => [bar.index + 10, bar[0].length]));
  // Code 128 has no Arabic letters, so such content is refused instead of being drawn wrongly.
  expect((await admin.send('GET', '/barcode/code128?content=شاي')).status).toBe(400);
});
