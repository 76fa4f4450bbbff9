/*
 * Checks the functions that build the dialog's form from a stored or a new product and those that
 * change it. Each change takes a form and returns the next one, so the tests pass the result on
 * from step to step and pick rows out of `packagings`, where the base unit stands first. Expected
 * figures are exact, because conversion and adding up round away binary remainders.
 */
import {
  addPackagingRow,
  changeForm,
  changePricingCurrency,
  removePackagingRow,
  setDefaultPackaging,
} from './form-changes';
import {
  formOfProduct,
  newProductForm,
  openingTotal,
  type PackagingRow,
  type ProductForm,
} from './product-form';
import { packaging, sampleProduct, typeInRow } from './testing/sample-product';

const dollars = { baseCurrency: 'USD', rate: 140 } as const;

const rowsOf = (form: ProductForm) =>
  form.packagings.map(({ id, name, conversionFactor }) => [id, name, conversionFactor]);

const box = packaging({ id: 12, name: 'Box of 12', conversionFactor: 12 });

// The base is the first packaging with a factor of 1, or else simply the first one. Its row takes
// the product's base unit as name and 1 as factor, so a lone box of 12 keeps its id 12 but becomes
// a piece. With no packagings at all a fresh row without an id stands in.
it.each([
  [
    'the piece first',
    [packaging(), box],
    [
      [11, 'piece', 1],
      [12, 'Box of 12', 12],
    ],
  ],
  [
    'a box first',
    [box, packaging()],
    [
      [11, 'piece', 1],
      [12, 'Box of 12', 12],
    ],
  ],
  ['no base unit at all', [box], [[12, 'piece', 1]]],
  ['nothing', [], [[null, 'piece', 1]]],
])('takes the packagings of a product that was stored with %s', (_, packagings, rows) => {
  expect(rowsOf(formOfProduct(sampleProduct({ packagings }), dollars))).toEqual(rows);
});

it('shows a price in another currency converted, and follows the pricing currency', () => {
  const product = sampleProduct({
    packagings: [packaging({ retailPrice: 700, priceCurrency: 'SYP' })],
  });
  const form = formOfProduct(product, dollars);
  expect(form.packagings[0].retailPrice.amount).toBe(5);
  // 700 pounds at 140 per dollar are shown as 5; going back to pounds has to give 700 again. The
  // cost keeps its figure of 2.
  const inPounds = changePricingCurrency(form, 'SYP', dollars);
  expect(inPounds.packagings[0].retailPrice.amount).toBe(700);
  expect(inPounds.costPrice).toBe(2);
});

it('lets the row of the base unit follow unit and barcode', () => {
  const form = changeForm(newProductForm(), { baseUnit: 'box', barcode: '42' });
  expect(form.packagings[0]).toMatchObject({ name: 'box', barcode: '42', isDefault: true });
  const weighed = changeForm(form, { weighed: true });
  expect([weighed.baseUnit, weighed.packagings[0].name]).toEqual(['kg', 'kg']);
  // Weighing forces a weight unit, but ending it does not bring back the earlier "box".
  expect(changeForm(weighed, { weighed: false }).baseUnit).toBe('kg');
});

it('keeps the base unit, and one other packaging that selling begins with', () => {
  let form = addPackagingRow(addPackagingRow(newProductForm()));
  const [base, first, second] = form.packagings;
  // The second choice takes the mark from the first, while the base row keeps its own.
  form = setDefaultPackaging(setDefaultPackaging(form, first.key), second.key);
  expect(form.packagings.map((row) => row.isDefault)).toEqual([true, false, true]);
  // Removing the base row has no effect; only the other one goes.
  form = removePackagingRow(removePackagingRow(form, base.key), first.key);
  expect(form.packagings.map((row) => row.key)).toEqual([base.key, second.key]);
});

// 5 pieces and 2 boxes of 12 make 5 + 24 = 29. Plain adding of 0.1 and 0.2 leaves a tiny
// remainder, which rounding to three places removes. A missing factor counts as 1, so 1 + 2 = 3.
it.each([
  ['pieces and boxes', [5, 1], [2, 12], 29],
  ['half packagings', [0, 1], [3, 0.5], 1.5],
  ['what binary numbers leave behind', [0.1, 1], [0.2, 1], 0.3],
  ['a factor that is still missing', [1, 1], [2, null], 3],
])('adds up the opening stock: %s', (_, [pieces], [boxes, factor], total) => {
  let form = addPackagingRow(newProductForm());
  const [base, extra] = form.packagings;
  form = typeInRow(form, base, { openingQuantity: pieces });
  form = typeInRow(form, extra, { openingQuantity: boxes, conversionFactor: factor });
  expect(openingTotal(form)).toBe(total);
});

describe('goods sold by the square metre', () => {
  const price = (amount: number | null) => ({
    retailPrice: { amount, stored: null, isConverted: false },
  });
  let form: ProductForm;
  let metre: PackagingRow;
  let tiles: PackagingRow;
  // Read from the current form each time, since `tiles` is the row as it was before anything was
  // typed.
  const tilePrice = () => form.packagings[1].retailPrice.amount;

  beforeEach(() => {
    form = addPackagingRow(newProductForm({ baseUnit: 'م²' }));
    [metre, tiles] = form.packagings;
    form = typeInRow(form, metre, price(12.5));
    form = typeInRow(form, tiles, { conversionFactor: 1.44 });
  });

  // 12.5 × 1.44 = 18, and after the change 25 × 1.44 = 36.
  it('lets the price of a box follow that of a square metre', () => {
    expect(tilePrice()).toBe(18);
    form = typeInRow(form, metre, price(25));
    expect(tilePrice()).toBe(36);
  });

  // Once 17 is typed, the new price per metre no longer turns it into 36.
  it('leaves a typed price alone, and an emptied one while it is being typed', () => {
    form = typeInRow(form, tiles, price(null));
    expect(tilePrice()).toBeNull();
    form = typeInRow(form, tiles, price(17));
    form = typeInRow(form, metre, price(25));
    expect(tilePrice()).toBe(17);
  });
});
