/*
 * Describes a stored product to the record form: how to read it, how to read what is typed, how to
 * show both together and what to call each field. Stored and typed forms go through the same
 * `fieldsOf`, so they can be compared field by field. `Levels` and `Recipe` keep whole rows for
 * showing, while their `toJSON` picks what counts as a difference. `show` starts from the product
 * as stored and lays the typed fields over it in a fixed order before the editor takes the result.
 */
import type { TranslationService } from '../../../core/i18n/translation.service';
import type { PackagingPrice, PriceList, Product } from '../../../core/records/catalogue';
import type { RecordForm } from '../../../ui/form/record-edit';
import { changePricingCurrency, withStoredPrices } from './form-changes';
import type { ProductEditor } from './product-editor';
import {
  factorOf,
  formOfProduct,
  NO_PRICE,
  type PackagingRow,
  type PriceEntry,
  priceOn,
  type ProductForm,
  withPriceOn,
} from './product-form';

/** A product with its prices on all lists; none where they could not be had. */
export interface PricedProduct extends Product {
  /**
   * Absent is treated like an empty list when the form is made.
   */
  prices?: PackagingPrice[];
}

/** How it is sold: units, codes and prices belong together. */
class Levels {
  constructor(readonly form: Pick<ProductForm, 'baseUnit' | 'packagings'>) {}

  /** By this it is compared. */
  toJSON(): unknown {
    // Row keys, stored prices and conversion marks are left out, as they differ without anybody
    // having changed the product. The opening quantity is compared as a field of its own.
    const { baseUnit, packagings } = this.form;
    // An entry without an amount says the same as no entry, so an emptied price equals one that
    // was never there.
    const amounts = (row: PackagingRow) =>
      Object.entries(row.extraListPrices).filter(([, { amount }]) => amount !== null);
    // An array, so the order of the rows counts as well.
    return [
      baseUnit,
      ...packagings.map((row) => ({
        ...{ id: row.id, name: row.name, factor: factorOf(row), barcode: row.barcode },
        isDefault: row.isDefault,
        price: row.retailPrice.amount,
        others: amounts(row).map(([list, { amount }]) => [list, amount]),
      })),
    ];
  }
}

/** What the product is made of; rows that look different may say the same. */
class Recipe {
  constructor(
    readonly form: Pick<ProductForm, 'productType' | 'makeToStock' | 'recipeYield' | 'ingredients'>,
  ) {}

  toJSON(): unknown {
    const { productType, makeToStock, recipeYield, ingredients } = this.form;
    // The ids of the rows are left out: an ingredient removed and entered again with the same
    // quantity is no change.
    const rows = ingredients.map(({ ingredientProductId: id, quantity }) => [id, quantity]);
    // For other product types this is false, so recipe values left over in the form do not count.
    return productType === 'RECIPE' && [makeToStock, recipeYield, rows];
  }
}

type Plain = Pick<
  ProductForm,
  | 'name'
  | 'categoryId'
  | 'description'
  | 'costPrice'
  | 'openingStockExpiryDate'
  | 'barcode'
  | 'barcodeType'
  | 'weighed'
  | 'pricingCurrency'
  | 'canBeIngredient'
  | 'trackStock'
>;

type ProductFields = Plain & { levels: Levels; recipe: Recipe; opening: number | null };

/**
 * `show` spreads the fields it does not handle itself straight into the form, so a field added
 * here needs the name it has in `ProductForm`, or a step of its own there.
 */
const fieldsOf = (form: ProductForm): ProductFields => ({
  name: form.name,
  categoryId: form.categoryId,
  description: form.description,
  costPrice: form.costPrice,
  openingStockExpiryDate: form.openingStockExpiryDate,
  barcode: form.barcode,
  barcodeType: form.barcodeType,
  weighed: form.weighed,
  pricingCurrency: form.pricingCurrency,
  canBeIngredient: form.canBeIngredient,
  trackStock: form.trackStock,
  // Of a stored product it is typed in base units.
  opening: form.packagings[0]!.openingQuantity,
  levels: new Levels({ baseUnit: form.baseUnit, packagings: form.packagings }),
  recipe: new Recipe({
    productType: form.productType,
    makeToStock: form.makeToStock,
    recipeYield: form.recipeYield,
    ingredients: form.ingredients,
  }),
});

/** "Carton × 12 · 6210001 · 20": all that people can change about it. */
function rowText(row: PackagingRow, texts: TranslationService): string {
  // A factor of 1 is not worth showing.
  const factor = factorOf(row) === 1 ? '' : ` × ${factorOf(row)}`;
  const prices = [row.retailPrice, ...Object.values(row.extraListPrices)];
  // Missing amounts become empty text and are filtered out below; a price of 0 is a number and
  // stays.
  const known = [row.barcode, ...prices.map(({ amount }) => amount ?? '')];
  return [texts.unitLabel(row.name) + factor, ...known].filter((each) => each !== '').join(' · ');
}

/** The typed rows over what is stored by now: the server tells changed prices from others by that. */
function over(
  typed: readonly PackagingRow[],
  stored: readonly PackagingRow[],
  lists: readonly PriceList[],
): readonly PackagingRow[] {
  return typed.map((row) => {
    // New rows have no id yet and must not match each other by that.
    const now = stored.find(({ id }) => id !== null && id === row.id);
    // Converted and untouched prices follow what is stored now. A typed one keeps its amount but
    // gets the present `stored`: with 5 typed over 3 while somebody else saved 4, it stays 5 and
    // is compared with the 4. `NO_PRICE` is recognised by identity, so a price emptied by hand, an
    // object of its own, stays empty.
    const price = (entry: PriceEntry, known: PriceEntry): PriceEntry =>
      entry.isConverted || entry === NO_PRICE ? known : { ...entry, stored: known.stored };
    return lists.reduce(
      (priced, list) =>
        withPriceOn(priced, list, price(priceOn(row, list), now ? priceOn(now, list) : NO_PRICE)),
      // Taken out meanwhile by somebody else, it is new again.
      { ...row, id: now ? row.id : null },
    );
  });
}

/** The dialog as the form of a stored product, which others may change as well. */
export function productRecord(editor: ProductEditor): RecordForm<PricedProduct, ProductFields> {
  // A function, so each use sees the lists the editor has by then.
  const lists = () => editor.priceLists() ?? [];
  const formOf = (product: PricedProduct) =>
    withStoredPrices(
      formOfProduct(product, editor.shopMoney()),
      product.prices ?? [],
      lists(),
      editor.shopMoney(),
    );
  return {
    read: (product) => fieldsOf(formOf(product)),
    typed: () => fieldsOf(editor.form()),
    show: (product, { levels, recipe, pricingCurrency, opening, ...plain }) => {
      const now = formOf(product);
      // Taken before the editor gets the new form, as these rows hold the keys now on screen.
      const shown = editor.form().packagings;
      // Rows that stay are not drawn anew, with the cursor in them.
      const packagings = now.packagings.map((row) => ({
        ...row,
        key: shown.find(({ id }) => id !== null && id === row.id)?.key ?? row.key,
      }));
      let form: ProductForm = { ...now, packagings };
      // Has to come before the rows: the typed amounts are already in the typed currency, and the
      // stored ones they are laid over must be in it too. Null is a choice here, so only undefined
      // means there is nothing to apply.
      if (pricingCurrency !== undefined) {
        form = changePricingCurrency(form, pricingCurrency, editor.shopMoney());
      }
      if (levels) {
        const typed = over(levels.form.packagings, form.packagings, lists());
        form = { ...form, baseUnit: levels.form.baseUnit, packagings: typed };
      }
      // Null is an emptied field and has to win over the stored quantity, which `??` would not
      // allow.
      const openingQuantity = opening === undefined ? packagings[0]!.openingQuantity : opening;
      const [base, ...others] = form.packagings;
      // Set after the rows, since the typed rows bring along an opening quantity of their own that
      // may not be the one to show.
      form = { ...form, packagings: [{ ...base!, openingQuantity }, ...others] };
      editor.take(product, { ...form, ...recipe?.form, ...plain });
    },
    names: {
      name: 'productName',
      categoryId: [
        'category',
        (id) => editor.localCategories().find((each) => each.id === id)?.name ?? '',
      ],
      description: 'description',
      costPrice: 'cost',
      openingStockExpiryDate: 'openingStockExpiryDate',
      barcode: 'barcode',
      barcodeType: 'barcode',
      weighed: 'weighedScaleItemToggle',
      pricingCurrency: 'pricingCurrency',
      canBeIngredient: 'productCanBeIngredientToggle',
      trackStock: 'trackStockToggle',
      opening: 'openingStock',
      levels: ['packaging', ({ form }, texts) => form.packagings.map((row) => rowText(row, texts))],
      recipe: [
        'productRecipeIngredients',
        ({ form }) =>
          form.ingredients.map(({ ingredientProductId, quantity }) => {
            // A row without a chosen ingredient looks up 0; if nothing is found, a dash stands in
            // for the name.
            const ingredient = editor.ingredientCatalog()?.get(ingredientProductId ?? 0);
            return `${ingredient?.name ?? '—'} × ${quantity ?? 0}`;
          }),
      ],
    },
  };
}
