/*
 * Finds the fields that keep a product form from being saved and words them for the user.
 * `formFaults` gives each fault a field and, for packagings and ingredients, the key of its row.
 * `buildValidationErrorMessage` looks these keys up again to name the row, so it must get the same
 * form that the faults were found in.
 */
import type { TextKey } from '../../../../core/i18n/dictionary';
import { hasInvalidBarcodeChars } from '../barcode/barcode-chars';
import type { ProductForm } from '../product-form';

/** A field that keeps the form from being saved. */
export interface Fault {
  field:
    | 'name'
    | 'categoryId'
    | 'costPrice'
    | 'openingQuantity'
    | 'recipeYield'
    | 'barcode'
    | 'packagingName'
    | 'conversionFactor'
    | 'packagingBarcode'
    | 'ingredient';
  /** Key of the packaging's or ingredient's row. */
  row?: number;
}

export interface FaultContext {
  barcodeEnabled: boolean;
  isRecipeMode: boolean;
  /** The cost is typed: neither worked out from a recipe nor locked by stock. */
  isCostTyped: boolean;
  /** The server has refused this barcode. */
  isBarcodeTaken: boolean;
}

const SMALLEST = 0.0001;
/**
 * Null fails whatever the minimum is, so an empty field is a fault even where zero is allowed.
 */
const isAtLeast = (value: number | null, min: number) => value !== null && value >= min;

/** In the order in which they are named to the user. */
export function formFaults(form: ProductForm, context: FaultContext): Fault[] {
  const { barcodeEnabled, isRecipeMode, isCostTyped, isBarcodeTaken } = context;
  const isBadCode = (code: string) => barcodeEnabled && hasInvalidBarcodeChars(code);
  // The form must hold at least one packaging, the base one. Its name and conversion factor are
  // not checked; those checks are for the extra ones.
  const [base, ...extra] = form.packagings;
  // All checks are listed with their outcome and the good ones dropped at the end, so the order
  // here is the order of the message. The opening quantity is checked only while there is no extra
  // packaging.
  const checks: [Fault, boolean][] = [
    [{ field: 'name' }, !form.name.trim()],
    [{ field: 'categoryId' }, form.categoryId === null],
    [{ field: 'costPrice' }, isCostTyped && !isAtLeast(form.costPrice, 0)],
    [{ field: 'openingQuantity' }, !extra.length && !isAtLeast(base.openingQuantity, 0)],
    [{ field: 'recipeYield' }, !isAtLeast(form.recipeYield, SMALLEST)],
    [{ field: 'barcode' }, isBarcodeTaken || isBadCode(form.barcode)],
    ...extra.flatMap(({ key: row, name, conversionFactor, barcode }): [Fault, boolean][] => [
      [{ field: 'packagingName', row }, !name.trim()],
      [{ field: 'conversionFactor', row }, !isAtLeast(conversionFactor, SMALLEST)],
      [{ field: 'packagingBarcode', row }, isBadCode(barcode)],
    ]),
    ...form.ingredients.map((each): [Fault, boolean] => [
      { field: 'ingredient', row: each.key },
      isRecipeMode && (!each.ingredientProductId || !isAtLeast(each.quantity, SMALLEST)),
    ]),
  ];
  return checks.filter(([, isBad]) => isBad).map(([fault]) => fault);
}

/**
 * The record type demands a text for each field. Both barcode fields share one; the packaging's
 * name in front of the label tells them apart.
 */
const FIELD_TEXTS: Record<Fault['field'], TextKey> = {
  name: 'productName',
  categoryId: 'category',
  costPrice: 'costPrice',
  openingQuantity: 'openingQuantity',
  recipeYield: 'productRecipeYieldLabel',
  barcode: 'barcode',
  packagingName: 'packagingNamePlaceholder',
  conversionFactor: 'contains',
  packagingBarcode: 'barcode',
  ingredient: 'productRecipeIngredient',
};

/** What the user reads when the form cannot be saved: one line for each fault. */
export function buildValidationErrorMessage(
  faults: readonly Fault[],
  form: ProductForm,
  text: (key: TextKey) => string,
): string {
  const lines = faults.map(({ field, row }) => {
    const label = text(FIELD_TEXTS[field]);
    if (row === undefined) return label;
    if (field === 'ingredient') {
      // Ingredients are counted from one, so the row at index 0 reads `#1`.
      return `${label} #${form.ingredients.findIndex(({ key }) => key === row) + 1}`;
    }
    // The index is used as it is, because the base packaging takes 0: the first extra one without
    // a name reads `#1`.
    const number = form.packagings.findIndex(({ key }) => key === row);
    const packaging = form.packagings[number].name.trim() || `#${number}`;
    return `${text('extraUnit')} ${packaging} — ${label}`;
  });
  return [`${text('pleaseFillAllFields')}:`, ...lines].join('\n');
}
