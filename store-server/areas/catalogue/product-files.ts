import type {
  ProductImportResult,
  ProductUpsertRequest,
} from '../../../src/app/core/records/catalogue';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import { code128 } from '../../files/code128.ts';
import { readSheet, writeSheet, type Cell, type SheetRow } from '../../files/spreadsheet.ts';
import { baseCurrency, convertPrice } from '../../money.ts';
import { badRequest, Refusal } from '../../refusals.ts';
import { Download, route, signedIn, type Right } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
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
import { setPrice } from './price-lists.ts';
import { checkProduct, createProduct, refuseCircle } from './product-saving.ts';
import { shownCost } from './shelves.ts';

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

function typeOf(product: StoredProduct): keyof typeof types {
  if (isRecipe(product)) return isMadeAtSale(product) ? 'Recipe' : 'Recipe made to stock';
  if (!product.trackStock) return 'Service';
  if (product.weighed) return 'Weighed goods';
  return product.canBeIngredient ? 'Raw material' : 'Goods';
}

/** In the product's pricing currency. */
function priceOf(data: StoreData, product: StoredProduct, packaging?: StoredPackaging) {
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

function amountIn(row: SheetRow, column: string): number {
  const text = row.cells[column] ?? '';
  const amount = Number(text);
  if (!Number.isFinite(amount) || amount < 0) throw badRequest(`"${column}" is no amount: ${text}`);
  return amount;
}

function requestFrom(row: SheetRow, categoryId: number): ProductUpsertRequest {
  const cell = (column: string) => row.cells[column] ?? '';
  if (!cell('Name')) throw badRequest('the name is missing.');
  const pricingCurrency = cell('Pricing currency').toUpperCase() || null;
  if (pricingCurrency && !['USD', 'SYP'].includes(pricingCurrency)) {
    throw badRequest(`"${pricingCurrency}" is no currency of this store.`);
  }
  const type = cell('Type') || 'Goods';
  if (!Object.hasOwn(types, type)) throw badRequest(`"${type}" is no type of product.`);
  const baseUnit = cell('Base unit') || 'piece';
  return {
    name: cell('Name'),
    categoryId,
    description: cell('Description'),
    costPrice: amountIn(row, 'Cost price'),
    openingQuantity: amountIn(row, 'Quantity'),
    baseUnit,
    packagings: [{ name: baseUnit, conversionFactor: 1, isDefault: true }],
    barcode: cell('Barcode'),
    pricingCurrency: pricingCurrency as CurrencyCode | null,
    ...types[type as keyof typeof types],
  };
}

/** Creates the product of one row, and its category where that is new; null when it exists already. */
function importRow(shop: Shop, row: SheetRow): StoredProduct | null {
  const { data } = shop;
  const categoryName = row.cells['Category'] || data.categories[0]!.name;
  const category = findCategoryNamed(data, categoryName);
  const request = requestFrom(row, category?.id ?? data.categories[0]!.id);
  const exists = data.products.some(
    (each) =>
      !each.archived &&
      each.categoryId === category?.id &&
      each.name.toLowerCase() === request.name.toLowerCase(),
  );
  if (exists) return null;
  const price = amountIn(row, 'Selling price');
  checkProduct(data, request);

  const categoryId = category?.id ?? createCategory(shop, { name: categoryName }).id;
  const product = createProduct(shop, { ...request, categoryId });
  if (row.cells['Selling price']) {
    setPrice(shop, defaultPriceList(data).id, { packagingId: product.packagings[0]!.id, price });
  }
  return product;
}

function linkRecipe(data: StoreData, product: StoredProduct, text: string): void {
  const lines = text.split('\n').map((line) => /^([\d.]+|makes) (.+)$/.exec(line.trim()));
  const ingredients = lines
    .filter((line) => line?.[1] !== 'makes')
    .map((line) => {
      const found = data.products.find((each) => !each.archived && each.name === line?.[2]);
      if (!found) throw badRequest(`the recipe cannot be read: ${text}`);
      refuseCircle(data, found, product);
      return { ingredientProductId: found.id, quantity: Number(line![1]) };
    });
  product.recipeYield = Number(lines.find((line) => line?.[1] === 'makes')?.[2]) || 1;
  product.ingredients = ingredients.map((each) => ({ id: newId(data, 'ingredient'), ...each }));
}

function importProducts(shop: Shop, file: Uint8Array): ProductImportResult {
  const result = { created: 0, skipped: 0, recipesLinked: 0, errors: 0 };
  const errorMessages: string[] = [];
  /** A bad row is named and counted; the others are still taken. */
  const attempt = (row: SheetRow, action: () => void) => {
    try {
      action();
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      result.errors++;
      errorMessages.push(`Row ${row.line} (${row.cells['Name'] || '?'}): ${error.message}`);
    }
  };
  const recipes: { row: SheetRow; product: StoredProduct; text: string }[] = [];
  for (const row of readSheet(file)) {
    attempt(row, () => {
      const product = importRow(shop, row);
      if (!product) return result.skipped++;
      const text = row.cells['Recipe'];
      if (text) recipes.push({ row, product, text });
      return result.created++;
    });
  }
  // An ingredient may stand further down than the recipe.
  for (const { row, product, text } of recipes) {
    attempt(row, () => {
      linkRecipe(shop.data, product, text);
      result.recipesLinked++;
    });
  }
  return { ...result, errorMessages };
}

/** For the label scale's own program: code, name, price and unit of what it weighs. */
function scaleList(data: StoreData): Download {
  const quoted = (value: string | number | null) =>
    `"${String(value ?? '').replaceAll('"', '""')}"`;
  const rows = activeProducts(data)
    .filter((product) => product.weighed)
    .map((product) => {
      const packaging = product.packagings.find((each) => each.isDefault)!;
      const price = priceOf(data, product, packaging);
      return [product.barcode, product.name, price, packaging.name];
    });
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
  route('POST', '/products/import-excel', { needs, upload: true }, (shop, { file }) =>
    importProducts(shop, file),
  ),
  route('GET', '/products/export-scale-plu', { needs }, ({ data }) => scaleList(data)),
  route('GET', '/barcode/code128', signedIn, (_shop, { query }) => {
    const picture = code128(
      query.text('content') ?? '',
      query.count('width', 280),
      query.count('height', 70),
    );
    return new Download(null, 'image/svg+xml', picture);
  }),
];
