/*
 * Checks the steps between the product form and the server without a dialog or network: building
 * the request, finding changed prices, questioning odd prices and naming what is missing. Forms
 * start from `tea` or a stored sample product and are changed through the same functions the form
 * module exports, so rows get real keys. The results are compared as plain values, and the texts
 * come from the English dictionary, so a changed wording there fails the last group.
 */
import { translations } from '../../../../core/i18n/dictionary';
import { addPackagingRow, changeForm, changePricingCurrency } from '../form-changes';
import {
  formOfProduct,
  newProductForm,
  type PackagingRow,
  type ProductForm,
  withPriceOn,
} from '../product-form';
import { newIngredientRow } from '../recipe/ingredient-rows';
import { packaging, retail, sampleProduct, typeInRow, wholesale } from '../testing/sample-product';
import { buildValidationErrorMessage, formFaults } from './form-faults';
import { priceChanges } from './price-changes';
import { detectPricingOutliers } from './price-warnings';
import { buildUpsertRequest, type UpsertContext } from './upsert-request';

const lists = [retail, wholesale];
/**
 * The rate turns the 4200 SYP of the sample box into 30 USD (4200 / 140).
 */
const money = { baseCurrency: 'USD', rate: 140 } as const;
/**
 * An amount as if typed by hand: not converted from another currency, and with nothing stored
 * before it.
 */
const typed = (amount: number | null) => ({ amount, stored: null, isConverted: false });

/**
 * The spaces around the name are there to show that the request trims it.
 */
const tea = (change: Partial<ProductForm> = {}) =>
  changeForm(newProductForm({ name: ' Tea ', categoryId: 3, costPrice: 2 }), change);

/** With a second packaging. */
function withBox(form: ProductForm, change: Partial<PackagingRow>): ProductForm {
  // The row has to be looked up in the returned form, because its key is given out while it is
  // added; it stands at the end.
  const next = addPackagingRow(form);
  return typeInRow(next, next.packagings.at(-1)!, { name: 'Box', ...change });
}

describe('request', () => {
  const context: UpsertContext = {
    isRecipeMode: false,
    costPrice: 2,
    showOpeningQty: true,
    hiddenRecipe: null,
  };
  // Going through JSON drops keys whose value is undefined, as sending does. Without it
  // `not.toHaveProperty` would still find a key that is present but undefined.
  const sent = (form: ProductForm, change: Partial<UpsertContext> = {}) =>
    JSON.parse(JSON.stringify(buildUpsertRequest(form, { ...context, ...change })));

  it('says what a plain product needs and leaves out the rest', () => {
    // Two typed values must not come through: the expiry date, since no opening stock goes with
    // it, and `makeToStock`, since the product has no recipe.
    expect(sent(tea({ openingStockExpiryDate: '2027-09-30', makeToStock: true }))).toEqual({
      name: 'Tea',
      categoryId: 3,
      description: '',
      costPrice: 2,
      openingQuantity: 0,
      openingPackagingIndex: 0,
      baseUnit: 'قطعة',
      packagings: [{ name: 'قطعة', conversionFactor: 1, isDefault: true }],
      barcodeType: 'INTERNAL',
      weighed: false,
      pricingCurrency: null,
      canBeIngredient: false,
      makeToStock: false,
      trackStock: true,
    });
  });

  it('sends opening stock and its expiry only while they are offered', () => {
    const form = withBox(tea({ openingStockExpiryDate: '2027-09-30' }), {
      conversionFactor: 12,
      openingQuantity: 2,
    });
    // Two boxes of 12 are sent as 24 base units.
    expect(sent(form)).toMatchObject({
      openingQuantity: 24,
      openingStockExpiryDate: '2027-09-30',
    });
    // The quantity is still in the form; hiding the field is enough to send 0, and the date goes
    // with it.
    const hidden = sent(form, { showOpeningQty: false });
    expect(hidden.openingQuantity).toBe(0);
    expect(hidden).not.toHaveProperty('openingStockExpiryDate');
  });

  it('leaves a recipe as it is where the dialog does not show it', () => {
    const recipe = {
      ingredients: [{ id: 5, ingredientProductId: 7, quantity: 0.25 }],
      recipeYield: 10,
      makeToStock: true,
    };
    const product = sampleProduct({ recipe: true, ...recipe });
    const form = formOfProduct(product, money);
    // The same recipe is expected from two sources: first copied from the stored product, then
    // read from the form. With neither, the ingredients are left out altogether.
    expect(sent(form, { hiddenRecipe: product })).toMatchObject(recipe);
    expect(sent(form, { isRecipeMode: true })).toMatchObject(recipe);
    expect(sent(form)).not.toHaveProperty('ingredients');
  });
});

describe('prices', () => {
  // One price is stored in the pricing currency and one in the other, so that converted prices can
  // be told from typed ones.
  const product = sampleProduct({
    packagings: [
      packaging({ retailPrice: 3, priceCurrency: 'USD' }),
      packaging({ id: 12, conversionFactor: 12, retailPrice: 4200, priceCurrency: 'SYP' }),
    ],
  });
  const form = formOfProduct(product, money);
  const [piece, box] = form.packagings;
  // Clearing `isConverted` is what makes the amount count as typed.
  const price = (row: PackagingRow, amount: number | null) =>
    typeInRow(form, row, { retailPrice: { ...row.retailPrice, amount, isConverted: false } });

  // An unchanged form writes nothing, although the box is shown in a currency it is not stored in.
  // A price of 0 is written as a price, while null takes it away. Switching to SYP writes the
  // piece as 3 SYP, but not the box, which is stored in SYP already.
  it.each([
    ['nothing', form, []],
    ['a new price', price(piece, 0), [[11, 0, 'USD']]],
    ['a price taken away', price(piece, null), [[11, null, 'USD']]],
    ['a price in the other currency', price(box, 35), [[12, 35, 'USD']]],
    ['the pricing currency', changePricingCurrency(form, 'SYP', money), [[11, 3, 'SYP']]],
  ])('writes what was changed: %s', (_, changed, expected) => {
    const changes = priceChanges(changed, product, lists, changed.pricingCurrency ?? 'USD');
    expect(changes.map((each) => [each.packagingId, each.price, each.currency])).toEqual(expected);
  });

  it('finds the packaging that was just created', () => {
    let added = withBox(form, {});
    const row = added.packagings[2];
    added = typeInRow(added, row, withPriceOn(row, wholesale, typed(30)));
    // The new packaging stands third in the form and in the answer, but is called "Box" in one and
    // "piece" in the other, so a match by name would miss it.
    const saved = { ...product, packagings: [...product.packagings, packaging({ id: 99 })] };
    expect(priceChanges(added, saved, lists, 'USD')).toEqual([
      { priceListId: 2, packagingId: 99, price: 30, currency: 'USD' },
    ]);
  });
});

// The box holds 6, so a cost of 10 makes 60: a price of 50 is below it, 300 is exactly 5 times as
// much and is questioned, 299 is not. The cost handed in counts, not the 2 in the form.
it.each([
  ['at a loss', 10, 50, 'loss', 50 / 60],
  ['far above cost', 10, 300, 'highMarkup', 5],
  ['just below that', 10, 299, undefined, undefined],
  ['without a cost', 0, 50, 'zeroCost', Infinity],
  ['without a price', 10, null, undefined, undefined],
])('questions a price %s', (_, cost, amount, kind, multiplier) => {
  const form = withBox(tea(), { conversionFactor: 6, retailPrice: typed(amount) });
  const [found] = detectPricingOutliers(form, cost, lists);
  expect([found?.kind, found?.multiplier]).toEqual([kind, multiplier]);
});

describe('what is missing', () => {
  const context = {
    barcodeEnabled: true,
    isRecipeMode: false,
    isCostTyped: true,
    isBarcodeTaken: false,
  };
  // The first line of the message is its heading; the rest name one fault each.
  const lines = (form: ProductForm, change: Partial<typeof context> = {}) => {
    const faults = formFaults(form, { ...context, ...change });
    const text = buildValidationErrorMessage(faults, form, (key) => translations.en[key]);
    return text.split('\n').slice(1);
  };

  // A cost of 0 counts as given. Extra units are numbered from 1 without the base row, and the
  // number is used where the name is empty.
  it.each([
    ['nothing', tea(), []],
    ['name and category', newProductForm({ costPrice: 0 }), ['Product Name', 'Category']],
    [
      'the name of a packaging',
      withBox(tea(), { name: '' }),
      ['Extra Unit #1 — e.g. Piece, Box of 12, Carton'],
    ],
    [
      'what a packaging holds',
      withBox(tea(), { conversionFactor: null }),
      ['Extra Unit Box — Contains'],
    ],
    [
      'a barcode',
      withBox(tea({ barcode: 'a/b' }), { barcode: 'ä' }),
      ['Barcode', 'Extra Unit Box — Barcode'],
    ],
  ])('names %s', (_, form, expected) => {
    expect(lines(form)).toEqual(expected);
  });

  it('asks only for what the dialog shows', () => {
    const form = tea({ barcode: 'a/b', costPrice: null, ingredients: [newIngredientRow()] });
    // The bad barcode, the empty cost and the empty ingredient row are all still in the form, yet
    // none is reported while its field is not in use.
    expect(lines(form, { barcodeEnabled: false, isCostTyped: false })).toEqual([]);
    expect(lines(form, { barcodeEnabled: false, isRecipeMode: true })).toEqual([
      'Cost Price',
      'Raw material #1',
    ]);
  });
});
