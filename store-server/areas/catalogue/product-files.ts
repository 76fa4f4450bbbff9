/*
 * Writes the products to a workbook and reads such a workbook back in, and also gives out the list
 * for a label scale and barcode pictures. Export and import share the column titles, the type
 * names and the form of a recipe, so a change to one side has to be made on the other. An import
 * puts the rows in order, then checks each row against `KnownProducts` before anything is written,
 * and the function it returns for that row creates the category, the product and the price. What
 * was created is noted at once, so later rows can use it as an ingredient or clash with it.
 */
import type {
  ProductImportResult,
  ProductUpsertRequest,
} from '../../../src/app/core/records/catalogue';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import { latinDigits } from '../../../src/app/core/numbers/latin-digits.ts';
import { readNumber } from '../../../src/app/core/numbers/typed-number.ts';
import { numFrom, positive } from '../../fields.ts';
import { code128 } from '../../files/code128.ts';
import { writeSheet, type Cell, type SheetRow } from '../../files/spreadsheet.ts';
import { amountIn, importSheet, textIn, type Importer } from '../../importing.ts';
import { baseCurrency, convertPrice } from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { Download, route, signedIn, type Call, type Right } from '../../routes.ts';
import { newId, type StoreData } from '../../state.ts';
import { productOf } from '../../stock-levels.ts';
import { createCategory, findCategoryNamed } from './categories.ts';
import {
  activeProducts,
  defaultPriceList,
  findPrice,
  isMadeAtSale,
  isRecipe,
  type StoredPackaging,
  type StoredProduct,
} from './data.ts';
import { checkProduct, createProduct, productRequest } from './product-saving.ts';
import { shownCost } from './shelves.ts';

/**
 * The cells in `exportProducts` follow this order, and the import looks its cells up by these
 * titles. Renaming one makes files exported earlier lose that column.
 */
const columns = [
  'Name',
  'Category',
  'Description',
  'Base unit',
  'Pricing currency',
  'Cost price',
  'Selling price',
  'Quantity',
  'Barcode',
  'Type',
  'Recipe',
];

/** What the column "Type" says, and what it means for a product that is imported. */
const types = {
  Goods: { trackStock: true },
  'Weighed goods': { trackStock: true, weighed: true },
  'Raw material': { trackStock: true, canBeIngredient: true },
  Service: { trackStock: false },
  Recipe: { trackStock: true },
  'Recipe made to stock': { trackStock: true, makeToStock: true },
};

/**
 * The first match wins: a recipe is named as one whatever else is set, and a weighed product that
 * is also an ingredient goes out as "Weighed goods".
 */
function typeOf(product: StoredProduct): keyof typeof types {
  if (isRecipe(product)) return isMadeAtSale(product) ? 'Recipe' : 'Recipe made to stock';
  if (!product.trackStock) return 'Service';
  if (product.weighed) return 'Weighed goods';
  return product.canBeIngredient ? 'Raw material' : 'Goods';
}

/** In the product's pricing currency. */
function priceOf(data: StoreData, product: StoredProduct, packaging?: StoredPackaging) {
  // Null leaves the cell empty, which the import reads as no price, while 0 would be a price.
  if (!packaging) return null;
  const price = findPrice(data, defaultPriceList(data).id, packaging.id);
  return price ? convertPrice(data, price.price, price.currency, product.pricingCurrency) : null;
}

/** One ingredient a line, after the batch size: "makes 12", "1.5 Flour", "0.4 Sugar". */
function recipeText(data: StoreData, product: StoredProduct): string | null {
  if (!isRecipe(product)) return null;
  const ingredients = product.ingredients.map(({ ingredientProductId, quantity }) => {
    const ingredient = productOf(data, ingredientProductId);
    return `${quantity} ${ingredient.name}`;
  });
  return [`makes ${product.recipeYield}`, ...ingredients].join('\n');
}

function exportProducts(data: StoreData): Download {
  const rows = activeProducts(data).map((product): Cell[] => [
    product.name,
    data.categories.find((each) => each.id === product.categoryId)!.name,
    product.description,
    product.baseUnit,
    product.pricingCurrency ?? baseCurrency(data),
    shownCost(data, product),
    // The box may stand first, and its price is not that of a piece.
    priceOf(
      data,
      product,
      product.packagings.find((each) => each.conversionFactor === 1),
    ),
    product.shelf.quantity,
    product.barcode,
    typeOf(product),
    recipeText(data, product),
  ]);
  return writeSheet('products.xlsx', columns, rows);
}

function requestFrom(row: SheetRow, categoryId: number): ProductUpsertRequest {
  const cell = (column: string) => textIn(row, column);
  // An empty cell means the store's base currency, which a product holds as null.
  const pricingCurrency = cell('Pricing currency').toUpperCase() || null;
  if (pricingCurrency && !['USD', 'SYP'].includes(pricingCurrency)) {
    throw badRequest({
      en: `"${pricingCurrency}" is no currency of this store.`,
      ar: `"${pricingCurrency}" ليست من عملات هذا المحل.`,
    });
  }
  const type = cell('Type') || 'Goods';
  // Only the table's own keys count. A plain lookup or `in` would also accept words such as
  // "toString", which every object inherits.
  if (!Object.hasOwn(types, type)) {
    throw badRequest({
      en: `"${type}" is no type of product.`,
      ar: `"${type}" ليس نوعاً من المواد.`,
    });
  }
  // The base unit also names the one packaging that an imported product gets, with a factor of 1.
  const baseUnit = cell('Base unit') || 'piece';
  // The rules of the product form hold here as well.
  return productRequest(
    {
      name: cell('Name'),
      categoryId,
      description: cell('Description'),
      costPrice: amountIn(row, 'Cost price') ?? 0,
      openingQuantity: amountIn(row, 'Quantity') ?? 0,
      baseUnit,
      packagings: [{ name: baseUnit, conversionFactor: 1, isDefault: true }],
      barcode: latinDigits(cell('Barcode')),
      pricingCurrency: pricingCurrency as CurrencyCode | null,
      ...types[type as keyof typeof types],
    },
    'row',
  );
}

interface RecipeRow {
  makes: number;
  ingredients: { name: string; quantity: number }[];
}

/** As `recipeText` writes it. */
function recipeIn(row: SheetRow): RecipeRow | null {
  const text = textIn(row, 'Recipe');
  if (!text) return null;
  // A recipe that does not say what it makes is for one piece.
  const recipe: RecipeRow = { makes: 1, ingredients: [] };
  for (const line of text.split('\n')) {
    // The line is split at the first gap, so names may contain blanks: "1.5 Brown sugar" gives 1.5
    // and "Brown sugar". A line that does not fit leaves both parts empty.
    const [, first = '', rest = ''] = /^(\S+)\s+(.+)$/.exec(line.trim()) ?? [];
    const makes = first === 'makes' ? readNumber(rest) : null;
    // "makes" counts as the batch size only if a number follows. Otherwise the word itself is
    // tried as a quantity, is none, and the recipe is refused.
    const quantity = makes === null ? readNumber(first) : null;
    if (makes !== null) recipe.makes = makes;
    else if (quantity !== null) recipe.ingredients.push({ name: rest, quantity });
    else {
      throw badRequest({
        en: `the recipe cannot be read: ${text}`,
        ar: `تعذّرت قراءة الوصفة: ${text}`,
      });
    }
  }
  return recipe;
}

/** What an import asks of each row, looked up in the products that there are. */
class KnownProducts {
  /**
   * Keys are the category id and the name in small letters, so the same name may stand in two
   * categories.
   */
  private readonly names = new Set<string>();
  private readonly owners = new Map<string, { name: string }>();
  /**
   * By the exact name, with no category, because a recipe gives nothing else to go by.
   */
  private readonly ids = new Map<string, number>();
  private products: StoredProduct[] = [];
  private readonly earlier: KnownProducts | null;

  /** Beside what `earlier` knows. */
  constructor(earlier: KnownProducts | null = null) {
    this.earlier = earlier;
  }

  /** The same with what was added since; anew when something else has changed. Sales change only stock. */
  with(products: StoredProduct[]): KnownProducts {
    // Compares place by place with the products of last time. If one was renamed, moved, archived
    // or removed, its old entries cannot be taken out singly, so everything is noted again. The
    // new object has nothing to compare and goes straight on to the loop.
    const isAsBefore = this.products.every((known, at) => isFoundAlike(known, products[at]));
    if (!isAsBefore) return new KnownProducts().with(products);
    // Only products added since the last call are noted. Archived ones are left out, so their
    // names and barcodes can be used again.
    for (let at = this.products.length; at < products.length; at++) {
      if (!products[at]!.archived) this.note(products[at]!);
    }
    this.products = products;
    return this;
  }

  note(product: StoredProduct): void {
    const { id, name, categoryId, barcode, packagings } = product;
    this.names.add(`${categoryId} ${name.toLowerCase()}`);
    for (const code of [barcode, ...packagings.map((each) => each.barcode)]) {
      if (code) this.owners.set(code, product);
    }
    // Where products share a name, the first one noted is the one that recipes mean.
    if (!this.ids.has(name)) this.ids.set(name, id);
  }

  has(name: string, categoryId?: number): boolean {
    // A category that does not exist yet has no id. The key then matches nothing, as there can be
    // no product in it.
    const isHere = this.names.has(`${categoryId} ${name.toLowerCase()}`);
    return isHere || !!this.earlier?.has(name, categoryId);
  }

  /**
   * A field with an arrow function, because it is handed on as a bare function and would lose
   * `this` as a method.
   */
  ownerOf = (code: string): { name: string } | undefined =>
    this.earlier?.ownerOf(code) ?? this.owners.get(code);

  private idOf(name: string): number | undefined {
    return this.earlier?.idOf(name) ?? this.ids.get(name);
  }

  ingredientsOf({ ingredients }: RecipeRow) {
    return ingredients.map(({ name, quantity }) => {
      const ingredientProductId = this.idOf(name);
      // A product is noted only after it was created. One that contains itself, directly or
      // through others, is therefore not found here either.
      if (ingredientProductId === undefined) {
        throw badRequest({
          en: `the recipe needs "${name}", which is not there or contains the product itself.`,
          ar: `تحتاج الوصفة إلى "${name}"، وهو غير موجود أو يحتوي المنتج نفسه.`,
        });
      }
      return { ingredientProductId, quantity };
    });
  }
}

function isFoundAlike(a: StoredProduct, b: StoredProduct | undefined): boolean {
  const fields = ['name', 'categoryId', 'barcode', 'packagings', 'archived'] as const;
  // Packagings are compared as the same array and not by content. A changed list counts as
  // different, which at worst costs a fresh start.
  return a === b || fields.every((field) => a[field] === b?.[field]);
}

/** Creates products, and their categories where those are new. */
const importer = (saved = new KnownProducts()): Importer => ({
  needed: ['Name'],

  begin(shop, before) {
    const { data } = shop;
    saved = saved.with(before.products);
    // What this import adds goes into a layer of its own. `saved` then holds only what was read
    // from the store's products, and takes in the new ones from there the next time.
    const known = new KnownProducts(saved);
    const priceListId = defaultPriceList(data).id;
    return (row) => {
      const categoryName = textIn(row, 'Category') || data.categories[0]!.name;
      const category = findCategoryNamed(data, categoryName);
      // If the category is new, the request borrows the id of the first one so that it can be
      // checked. The true id is put in when the product is created.
      const request = requestFrom(row, category?.id ?? data.categories[0]!.id);
      // A product of this name in this category is there already. The row is skipped and the
      // existing product stays as it is.
      if (known.has(request.name, category?.id)) return null;
      const price = amountIn(row, 'Selling price');
      // The price is not part of the product request, so its lower limit of 0 has to be checked
      // here.
      if (price !== null) numFrom(0)(price, 'Selling price');
      const recipe = recipeIn(row);
      if (recipe) {
        request.recipeYield = positive(recipe.makes, 'Recipe');
        request.ingredients = known
          .ingredientsOf(recipe)
          .map((each) => ({ ...each, quantity: numFrom(0.0001)(each.quantity, 'Recipe') }));
      }
      // All checks run before the function below is returned, so a row refused here has not
      // created a category or anything else.
      checkProduct(data, request, { ownerOf: known.ownerOf });
      return () => {
        // Another row may have brought the category meanwhile.
        const { id: categoryId } =
          findCategoryNamed(data, categoryName) ?? createCategory(shop, { name: categoryName });
        const product = createProduct(shop, { ...request, categoryId }, known.ownerOf);
        // From here on the following rows can find it, as an ingredient or as the owner of a
        // barcode.
        known.note(product);
        if (price === null) return;
        const { packagings, pricingCurrency } = product;
        const packagingId = packagings[0]!.id;
        const id = newId(data, 'price');
        // The product is new and has no price yet, so a row can be added without looking for an
        // old one. The amount is in the product's pricing currency, as the export writes it.
        data.prices.push({ id, priceListId, packagingId, price, currency: pricingCurrency });
      };
    };
  },

  /** An ingredient may stand further down than the recipe, and be made of others itself. */
  inOrder(rows) {
    const made = new Map<string, SheetRow>();
    for (const row of rows) if (row.cells['Recipe']) made.set(row.cells['Name'] ?? '', row);
    // Rows without a recipe go first, as they need nothing. Cake made of dough, dough made of
    // flour, and flour come out as flour, dough, cake.
    const ordered = new Set(rows.filter((row) => !row.cells['Recipe']));
    const visited = new Set<SheetRow>();
    const add = (row: SheetRow): void => {
      if (visited.has(row)) return;
      // Marked before its ingredients are followed, so two recipes that need each other end the
      // search instead of calling each other forever. Both still come out, and the one taken first
      // fails for lack of its ingredient.
      visited.add(row);
      for (const line of row.cells['Recipe']!.split('\n')) {
        // Takes off the first word, so "3 dough" looks for "dough". Names that no row makes are
        // passed over here and looked up later among the known products.
        const ingredient = made.get(line.trim().replace(/^\S+\s+/, ''));
        if (ingredient) add(ingredient);
      }
      ordered.add(row);
    };
    for (const row of rows) if (row.cells['Recipe']) add(row);
    return [...ordered];
  },
});

async function importProducts(call: Call): Promise<ProductImportResult> {
  const { result, created } = await importSheet(call, importer());
  // Counts created rows only, so a recipe in a skipped or refused row is not reported as linked.
  return { ...result, recipesLinked: created.filter(({ cells }) => cells['Recipe']).length };
}

/** Office programs would take such a name for a formula. */
const plainName = (name: string): string => (/^[=+\-@]/.test(name) ? ` ${name}` : name);

/**
 * For the label scale's own program: code, name and unit of what it weighs, and the price of one unit in the
 * base currency, as the tills read its labels.
 */
function scaleList(data: StoreData): Download {
  // Every cell is put in quotes, and quotes within it are doubled, so a comma or a quote in a name
  // does not shift the columns.
  const quoted = (value: string | number) => `"${String(value).replaceAll('"', '""')}"`;
  const rows = activeProducts(data).flatMap((product) => {
    const { barcode, name, packagings, pricingCurrency } = product;
    const unit = packagings.find((each) => each.conversionFactor === 1);
    const own = priceOf(data, product, unit);
    // `priceOf` answers in the product's pricing currency. The last null asks for the base
    // currency, which the list is written in.
    const price = own === null ? null : convertPrice(data, own, pricingCurrency, null);
    // A product without a code, a unit of factor 1 or a price is left out, because its line would
    // have an empty field.
    if (!product.weighed || !barcode || !unit || price === null) return [];
    return [[barcode, plainName(name), price, unit.name]];
  });
  // The file starts with a byte order mark, by which office programs recognise UTF-8 and show
  // Arabic names correctly, and its lines end in CRLF.
  const lines = [['PLU', 'Name', 'Price', 'Unit'], ...rows].map((row) => row.map(quoted).join(','));
  return new Download(
    'scale-plu.csv',
    'text/csv; charset=utf-8',
    `\uFEFF${lines.join('\r\n')}\r\n`,
  );
}

const needs: Right[] = ['PAGE_PRODUCTS'];

export const productFileRoutes = [
  route('GET', '/products/export-excel', { needs }, ({ data }) => exportProducts(data)),
  route('POST', '/products/import-excel', { needs, upload: true, whole: true }, (_shop, call) =>
    importProducts(call),
  ),
  route('GET', '/products/export-scale-plu', { needs }, ({ data }) => scaleList(data)),
  route('GET', '/barcode/code128', signedIn, (_shop, { query }) => {
    // Missing content is passed on as an empty text, and a missing width or height becomes 280 or
    // 70.
    const picture = code128(
      query.text('content') ?? '',
      query.count('width', 280),
      query.count('height', 70),
    );
    return new Download(null, 'image/svg+xml', picture);
  }),
];
