/*
 * Turns requests about products into stored records and keeps packagings, prices, cost and stock
 * in step with them. Creating and changing both go through checkProduct first and then share
 * fieldsOf, which settles defaults, currency and packagings. A new product then gets its opening
 * stock booked, while a changed one is taken through the effects of switched stock tracking,
 * currency and cost in a fixed order. Removal only archives: the product stays in data.products,
 * but its barcodes become free.
 */
import type { Language } from '../../../src/app/core/i18n/dictionary';
import { localizedUnitLabel } from '../../../src/app/core/i18n/units.ts';
import type {
  ProductPackagingRequest,
  ProductUpsertRequest,
  RecipeIngredientRequest,
} from '../../../src/app/core/records/catalogue';
import {
  bool,
  currency,
  day,
  filledText,
  id,
  intFrom,
  list,
  numFrom,
  oneOf,
  optional,
  positive,
  record,
  text,
} from '../../fields.ts';
import { noteStockChange } from '../../journals.ts';
import { baseCurrency, convertPrice, known } from '../../money.ts';
import { badRequest, conflict, forScreens, notFound } from '../../refusals.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { emptyShelf, productOf } from '../../stock-levels.ts';
import { isRecipe, keepsStock, type StoredPackaging, type StoredProduct } from './data.ts';
import { openLotsOf } from '../purchases/lots.ts';
import { clearShelf, countAgain, holdsGoods } from '../stock/uncounted.ts';
import { bookOpeningStock, isOpeningCorrectable } from './opening-stock.ts';

/**
 * The shape of a request before the store data is consulted. Cost and opening quantity may be 0, a
 * conversion factor may not. openingPackagingIndex is a position in packagings as sent, counted
 * from 0.
 */
export const productRequest = record<ProductUpsertRequest>({
  name: filledText,
  categoryId: id,
  description: optional(text),
  costPrice: numFrom(0),
  openingQuantity: numFrom(0),
  openingPackagingIndex: optional(intFrom(0)),
  openingStockExpiryDate: optional(day),
  baseUnit: filledText,
  packagings: list(
    record<ProductPackagingRequest>({
      id: optional(id),
      name: filledText,
      conversionFactor: positive,
      barcode: optional(text),
      isDefault: bool,
    }),
  ),
  barcode: optional(text),
  barcodeType: optional(oneOf('INTERNAL', 'MANUFACTURER')),
  weighed: optional(bool),
  canBeIngredient: optional(bool),
  makeToStock: optional(bool),
  trackStock: optional(bool),
  pricingCurrency: optional(currency),
  recipeYield: optional(positive),
  ingredients: optional(
    list(
      record<RecipeIngredientRequest>({
        id: optional(id),
        ingredientProductId: id,
        quantity: numFrom(0.0001),
      }),
    ),
  ),
});

/** Who has a barcode already. */
type OwnerOf = (code: string) => { name: string } | undefined;

interface CheckOptions {
  /**
   * Absent for a new product. When set, the default barcode lookup skips this product, so it does
   * not clash with itself, and its recipe is checked for circles.
   */
  edited?: StoredProduct;
  /** For whoever checks many: looking through all products takes time. */
  ownerOf?: OwnerOf;
}

/** Refuses whatever `createProduct` would, before anything is written. */
export function checkProduct(
  data: StoreData,
  request: ProductUpsertRequest,
  {
    edited,
    ownerOf = (code) => data.products.find((each) => each !== edited && carries(each, code)),
  }: CheckOptions = {},
): void {
  // An archived category is refused just like an unknown one.
  const category = data.categories.find((each) => each.id === request.categoryId);
  if (!category || category.archived)
    throw badRequest({ en: 'This category does not exist.', ar: 'هذه الفئة غير موجودة.' });
  for (const { ingredientProductId } of request.ingredients ?? []) {
    const ingredient = productOf(data, ingredientProductId) as StoredProduct | undefined;
    if (!ingredient)
      throw badRequest({
        en: 'An ingredient of the recipe does not exist.',
        ar: 'أحد مكوّنات الوصفة غير موجود.',
      });
    // Only an edit can close a circle: no stored recipe can name a product that has no id yet.
    if (edited) refuseCircle(data, ingredient, edited);
  }
  // The result is thrown away; the point is to fail now if the cost cannot be converted for want
  // of an exchange rate. With an opening quantity of 0 nothing is booked, so no rate is needed.
  if (!edited && request.openingQuantity > 0) {
    known(convertPrice(data, request.costPrice, request.pricingCurrency ?? null, null));
  }
  const codes = barcodesOf(request.barcode, request.packagings);
  codes.forEach((code, index) => {
    // Another product's claim comes first; otherwise a code seen earlier in the same request
    // counts as taken by the product itself. With codes 5 and 5, the second has index 1 but
    // indexOf gives 0, so it is refused under the requested name.
    const name = ownerOf(code)?.name ?? (codes.indexOf(code) < index ? request.name : null);
    if (name !== null) {
      throw conflict({
        en: `BARCODE_DUPLICATE: The barcode ${code} already belongs to "${name}".`,
        ar: `BARCODE_DUPLICATE: الباركود ${code} للمادة «${name}».`,
      });
    }
  });
}

/** Whether a product in use has this barcode, itself or on one of its packagings. */
export const carries = ({ archived, barcode, packagings }: StoredProduct, code: string): boolean =>
  !archived && (barcode === code || packagings.some((each) => each.barcode === code));

/** The first packaging repeats the product's own barcode. */
export function barcodesOf(
  barcode: string | null | undefined,
  packagings: { barcode?: string | null }[],
): string[] {
  const own = barcode?.trim();
  // Only the first packaging may repeat the product's barcode. Own code " 6210001 " with
  // packagings 6210001 and 6210002 gives 6210001 and 6210002, whereas a repeat on a later
  // packaging stays in the list and is refused as a duplicate.
  const [base, ...others] = packagings.map((each) => each.barcode?.trim());
  return [own, base === own ? null : base, ...others].filter((code) => !!code) as string[];
}

/** An ingredient that is itself made of the product would never come to an end. */
export function refuseCircle(
  data: StoreData,
  ingredient: StoredProduct,
  product: StoredProduct,
): void {
  // The search starts at the ingredient and looks for the product being edited, since the stored
  // recipe of that product does not have the new ingredient yet.
  if (!contains(data, ingredient, product.id)) return;
  throw conflict(forScreens('A recipe cannot contain itself (circular).'), {
    code: 'CIRCULAR_DEPENDENCY',
  });
}

/**
 * Walks down the recipe depth first, through ingredients of ingredients. The walk ends only
 * because stored recipes hold no circle, which is what refuseCircle preserves.
 */
function contains(data: StoreData, product: StoredProduct, productId: number): boolean {
  // Also catches a product that names itself as its ingredient.
  if (product.id === productId) return true;
  return product.ingredients.some(({ ingredientProductId }) =>
    contains(data, productOf(data, ingredientProductId), productId),
  );
}

/** What a request says about a product, whether it is new or not. */
function fieldsOf(data: StoreData, request: ProductUpsertRequest, old?: StoredProduct) {
  const pricingCurrency = request.pricingCurrency ?? null;
  // What the request leaves out falls back to a default, not to the old value: a missing barcode
  // becomes null, missing ingredients an empty recipe. The exception is trackStock, which keeps
  // the old setting and is true for a new product.
  return {
    name: request.name,
    description: request.description?.trim() || null,
    categoryId: request.categoryId,
    baseUnit: request.baseUnit,
    packagings: packagingsOf(data, request, old),
    // None stands for the base currency, so that both ways of saying it compare as one.
    pricingCurrency: pricingCurrency === baseCurrency(data) ? null : pricingCurrency,
    barcode: request.barcode?.trim() || null,
    barcodeType: request.barcodeType ?? ('INTERNAL' as const),
    weighed: request.weighed ?? false,
    trackStock: request.trackStock ?? old?.trackStock ?? true,
    ingredients: (request.ingredients ?? []).map((each) => ({
      id: each.id ?? newId(data, 'ingredient'),
      ingredientProductId: each.ingredientProductId,
      quantity: each.quantity,
    })),
    recipeYield: request.recipeYield ?? 1,
    makeToStock: request.makeToStock ?? false,
    canBeIngredient: request.canBeIngredient ?? false,
  };
}

/** In the order sent, with exactly one default: the base unit unless another one is flagged. */
function packagingsOf(
  data: StoreData,
  request: ProductUpsertRequest,
  old?: StoredProduct,
): StoredPackaging[] {
  const base = { name: request.baseUnit, conversionFactor: 1, isDefault: true };
  const sent: ProductPackagingRequest[] = request.packagings.length ? request.packagings : [base];
  // The first packaging is left out of the search because it is the default anyway when nothing is
  // found: -1 becomes 0 below. If the packagings at 1 and 2 are both flagged, 1 wins.
  const flagged = sent.findIndex((each, index) => index > 0 && each.isDefault);
  return sent.map((each, index) => {
    // An id has to belong to the product being edited. A new product has no old packagings, so
    // there any id is refused.
    if (each.id && !old?.packagings.some(({ id }) => id === each.id)) throw notFound('Packaging');
    // Blank becomes null. On the first packaging a repeat of the product's barcode is stored as
    // null too; carries still finds that code on the product itself.
    const barcode = each.barcode?.trim() || null;
    return {
      id: each.id || newId(data, 'packaging'),
      name: each.name,
      conversionFactor: each.conversionFactor,
      barcode: index === 0 && barcode === request.barcode?.trim() ? null : barcode,
      isDefault: index === Math.max(flagged, 0),
    };
  });
}

export function createProduct(
  shop: Shop,
  request: ProductUpsertRequest,
  ownerOf?: OwnerOf,
): StoredProduct {
  const { data, now } = shop;
  // If the caller gave no ownerOf, undefined brings in the default search through all products.
  checkProduct(data, request, { ownerOf });
  // createdChange names the next stock change, the one noted right after the push, so no other
  // change should be noted in between.
  const product: StoredProduct = {
    id: newId(data, 'product'),
    system: false,
    archived: false,
    createdAt: now,
    createdChange: data.stockChanges + 1,
    stockChange: 0,
    shelf: emptyShelf(),
    costPrice: request.costPrice,
    typedCost: request.costPrice,
    ...fieldsOf(data, request),
  };
  // The product joins the list first, because noteStockChange is handed only its id.
  data.products.push(product);
  noteStockChange(data, product.id);
  if (keepsStock(product) && request.openingQuantity > 0) {
    // Without an index the opening quantity is in the first packaging.
    const packaging = product.packagings[request.openingPackagingIndex ?? 0];
    if (!packaging)
      throw badRequest({
        en: 'The opening stock names a packaging that does not exist.',
        ar: 'تعبئة بضاعة أول المدة غير موجودة.',
      });
    // Stock is held in base units: 2 boxes of 12 are booked as 24. costPrice is for one base unit
    // as well.
    bookOpeningStock(shop, product, {
      quantity: request.openingQuantity * packaging.conversionFactor,
      expiryDate: request.openingStockExpiryDate ?? null,
    });
  }
  return product;
}

/**
 * The opening quantity of the request is not read here, so an edit form may send any figure
 * without moving stock. The steps below depend on their order, since the old cost must not be
 * paired with the new currency.
 */
export function changeProduct(
  shop: Shop,
  product: StoredProduct,
  request: ProductUpsertRequest,
): void {
  const { data } = shop;
  if (product.system)
    throw conflict({
      en: 'This product is built in and cannot be changed.',
      ar: 'لا يمكن تعديل هذه المادة — هي من أساس النظام.',
    });
  checkProduct(data, request, { edited: product });
  // A shallow copy: the assignment below replaces fields of product and leaves these as they were,
  // but shelf remains the same object in both.
  const before = { ...product };
  // A packaging sent without an id counts as new, so the stored one it was meant to replace is
  // dropped along with its prices.
  const keptPackagings = new Set(request.packagings.map((each) => each.id));
  const dropped = product.packagings.filter((each) => !keptPackagings.has(each.id));
  data.prices = data.prices.filter(
    (price) => !dropped.some((each) => each.id === price.packagingId),
  );
  const fields = fieldsOf(data, request, product);
  // The cost that is kept is still in the currency of before.
  Object.assign(product, fields, { pricingCurrency: before.pricingCurrency });
  if (keepsStock(before) && !keepsStock(product)) {
    refuseOpenLot(data, product);
    // Cost and currency are remembered as a matching pair, which they are only while the old
    // currency is still in place.
    product.costOnShelf = { cost: product.costPrice, currency: product.pricingCurrency };
  }
  // Counting resumes before the new currency is set, so it too finds the cost in the currency it
  // was given in.
  if (!keepsStock(before) && keepsStock(product)) countAgain(shop, product);
  product.pricingCurrency = fields.pricingCurrency;
  if (product.trackStock !== before.trackStock) noteStockChange(data, product.id);
  // Comes last because it compares the final currency with the one in before.
  changeCost(shop, product, request.costPrice, before);
}

/** Its supplier is owed for what is sold of it, so that has to be counted. */
function refuseOpenLot(data: StoreData, { id, name }: StoredProduct): void {
  // The refusal names the first open lot, even if there are several.
  const [lot] = openLotsOf(data, id);
  if (!lot) return;
  throw conflict({
    en: `"${name}" is in the consignment lot ${lot.lotNumber}. Settle it first: until then its stock is tracked.`,
    ar: `«${name}» ضمن إرسالية الأمانة ${lot.lotNumber}. صفِّ حسابها أولاً، فمخزونها يُتابع حتى ذلك الحين.`,
  });
}

/** What goods on hand have cost only changes together with the entry that brought them in. */
function changeCost(
  shop: Shop,
  product: StoredProduct,
  costPrice: number,
  before: StoredProduct,
): void {
  const { data } = shop;
  const isMade = isRecipe(product);
  // With none on the shelf, the cost sent for a recipe is not stored.
  if (isMade && product.shelf.quantity === 0) return;
  const sameCurrency = product.pricingCurrency === before.pricingCurrency;
  // Stays undefined for a recipe and once goods have moved, which rules out correcting the opening
  // entry. Goods on hand then keep their cost: in the same currency the figure sent is ignored,
  // and in a new one the old cost is converted, so 420 SYP at a rate of 140 becomes 3 in the base
  // currency.
  const [opening] =
    isMade || product.shelf.moved ? [] : data.stock.where({ productId: product.id });
  if (opening && isOpeningCorrectable(data, product)) {
    if (sameCurrency && costPrice === before.costPrice) return;
    // Set before booking, because bookOpeningStock gets the product and not the cost. For 10
    // pieces, going from 2 to 3 raises the booked value from 20 to 30.
    product.costPrice = costPrice;
    bookOpeningStock(shop, product, opening);
  } else if (product.shelf.quantity === 0) {
    Object.assign(product, { costPrice, typedCost: costPrice });
  } else if (!sameCurrency) {
    // The screen sends the old figure; read in the new currency it would be another cost.
    product.costPrice = known(
      convertPrice(data, product.costPrice, before.pricingCurrency, product.pricingCurrency),
    );
  }
}

export function deleteProduct(shop: Shop, product: StoredProduct): void {
  if (product.system)
    throw conflict({
      en: 'This product is built in and cannot be deleted.',
      ar: 'لا يمكن حذف هذه المادة — هي من أساس النظام.',
    });
  // holdsGoods decides rather than the quantity alone, as goods that are no longer counted can
  // still stand in the way.
  if (holdsGoods(shop.data, product)) {
    const { quantity } = product.shelf;
    const unit = (language: Language) => localizedUnitLabel(product.baseUnit, language);
    const words = {
      en: `There are still ${quantity} ${unit('en')} of "${product.name}".`,
      ar: `ما زال في المخزون ${quantity} ${unit('ar')} من «${product.name}».`,
    };
    throw conflict(words, {
      code: 'PRODUCT_HAS_STOCK',
      quantity,
    });
  }
  archiveProduct(shop, product);
}

/**
 * Does not ask whether goods are left; deleteProduct does that beforehand. Whatever is on the
 * shelf is cleared before the product is marked.
 */
export function archiveProduct(shop: Shop, product: StoredProduct): void {
  clearShelf(shop, product);
  product.archived = true;
  // Lets the tills learn that the product is gone.
  noteStockChange(shop.data, product.id);
}

/** A running number that no product carries and that was never given before. */
export function newBarcode(data: StoreData, alreadyUsed: string[]): string {
  const used = new Set(alreadyUsed.map((code) => code.trim()));
  // Each round draws a fresh id, so the loop moves past taken codes and does not return to them.
  // Codes have six digits as long as the id stays below 900,000.
  for (;;) {
    const code = String(100_000 + newId(data, 'barcode'));
    if (!used.has(code) && !data.products.some((each) => carries(each, code))) return code;
  }
}
