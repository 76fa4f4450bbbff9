/*
 * Answers the product requests: pages that are searched and sorted, lookup lists, a feed of stock
 * changes, single products and their saving. For the paged list, findProducts filters the active
 * products and passes the rest to sorted, and both ask the request's Shelves for stock figures
 * that are worked out rather than stored. Changing and deleting look the product up by its id and
 * leave the work to product-saving. Replies are shaped by Shelves, so stored products do not go
 * out as they are.
 */
import type { SkuRequest, StockChangeFeed } from '../../../src/app/core/records/catalogue';
import { id, list, optional, record, text } from '../../fields.ts';
import { convertPrice } from '../../money.ts';
import { notFound } from '../../refusals.ts';
import { paged, route, searched, signedIn, type Query, type Right } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import {
  activeProducts,
  defaultPriceList,
  findPrice,
  findProduct,
  isRecipe,
  type StoredProduct,
} from './data.ts';
import { products } from './product-revisions.ts';
import {
  carries,
  changeProduct,
  createProduct,
  deleteProduct,
  newBarcode,
  productRequest,
} from './product-saving.ts';
import { byText, productReply, Shelves } from './shelves.ts';

/**
 * The ranges overlap: 10 is both in stock and low, 11 is in stock but not low. Zero and negative
 * quantities are out of stock.
 */
const stockFilters = {
  inStock: (stock: number) => stock > 0,
  lowStock: (stock: number) => stock > 0 && stock <= 10,
  outOfStock: (stock: number) => stock <= 0,
};

function findProducts(data: StoreData, query: Query, shelves: Shelves): StoredProduct[] {
  const search = query.text('search');
  const categoryId = query.num('categoryId');
  const stockFilter = query.choice('stockFilter', ['inStock', 'lowStock', 'outOfStock'], 'all');
  const recipeFilter = query.choice('recipeFilter', ['recipe', 'nonRecipe'], 'all');
  const kind = query.choice('kind', ['service', 'goods'], 'all');
  const isService = (product: StoredProduct) => !product.trackStock && !isRecipe(product);

  const all = activeProducts(data);
  // Null when there is no search text, which skips the search test below. A set keeps that test
  // cheap for long lists.
  const meant = search ? new Set(searched(all, search, textsOf)) : null;
  const found = all.filter((product) => {
    // A product also counts as found when its id is exactly the search text: "12" finds product 12
    // even if no name or barcode matches, "012" does not.
    if (meant && !meant.has(product) && String(product.id) !== search) return false;
    if (categoryId !== null && product.categoryId !== categoryId) return false;
    if (recipeFilter !== 'all' && isRecipe(product) !== (recipeFilter === 'recipe')) return false;
    // System products are neither services nor goods here, so both choices hide them. A recipe
    // that tracks no stock still counts as goods.
    if (kind !== 'all' && (product.system || isService(product) !== (kind === 'service'))) {
      return false;
    }
    if (stockFilter === 'all') return true;
    const available = shelves.available(product);
    // Null means that nothing is counted. Such a product drops out under each of the three stock
    // filters, outOfStock included.
    return available !== null && stockFilters[stockFilter](available);
  });
  return sorted(data, found, query, shelves);
}

/**
 * The packagings have barcodes of their own, so scanning a carton finds its product too.
 */
const textsOf = ({ name, barcode, packagings }: StoredProduct) => [
  name,
  barcode,
  ...packagings.map((each) => each.barcode),
];

function sorted(data: StoreData, products: StoredProduct[], query: Query, shelves: Shelves) {
  const sortBy = query.choice('sortBy', ['name', 'price', 'stock', 'category'], 'id');
  // Descending is the fallback: with neither parameter given, the highest ids come first.
  const direction = query.choice('sortOrder', ['asc'], 'desc') === 'asc' ? 1 : -1;
  const categories = new Map(data.categories.map(({ id, name }) => [id, name]));
  const listId = defaultPriceList(data).id;
  const price = (product: StoredProduct) => {
    // Relies on each product having a default packaging; without one, reading packaging.id throws.
    const packaging = product.packagings.find((each) => each.isDefault)!;
    const { price = 0, currency = null } = findPrice(data, listId, packaging.id) ?? {};
    // Prices may be in different currencies, so they are brought to one before they are compared.
    // A missing price sorts as 0, and so does one that cannot be converted.
    return convertPrice(data, price, currency, null) ?? 0;
  };
  const keys: Record<typeof sortBy, (product: StoredProduct) => string | number> = {
    id: (product) => product.id,
    name: (product) => product.name,
    price,
    stock: (product) => shelves.available(product) ?? 0,
    category: (product) => categories.get(product.categoryId)!,
  };
  // Keys are worked out once for each product, because a comparison runs many times and the stock
  // of a recipe means going through its ingredients.
  const rows = products.map((product) => ({ product, key: keys[sortBy](product) }));
  const compare = (a: string | number, b: string | number) =>
    typeof a === 'string' ? byText(a, String(b)) : a - Number(b);
  // The direction turns round the keys alone. Products with equal keys stand by rising id either
  // way, so the order is the same from one page request to the next.
  return rows
    .sort((a, b) => direction * compare(a.key, b.key) || a.product.id - b.product.id)
    .map(({ product }) => product);
}

/**
 * Changes are found by comparing marks: with since at 7, products marked 8 or higher are listed.
 * Without since the list is empty and the reply carries just the present mark. It reads
 * data.products instead of the active ones, because archived products must be reported as deleted.
 */
function stockChanges(data: StoreData, since: number | null): StockChangeFeed {
  const changed = data.products.filter(({ stockChange }) => since !== null && stockChange > since);
  return {
    serverTime: data.stockChanges,
    changes: changed.map((product) => ({
      id: product.id,
      deleted: product.archived,
      created: product.createdChange > since!,
      edited: (product.editedChange ?? 0) > since!,
      quantityInStock: product.shelf.quantity,
      trackStock: product.trackStock,
    })),
  };
}

/**
 * Shared by creating, changing and generating a SKU. Deleting asks for ADMIN instead.
 */
const mayWrite: Right[] = ['PAGE_PRODUCTS', 'PAGE_PURCHASES'];

export const productRoutes = [
  route('GET', '/products', { gives: products }, ({ data }, { query }) => {
    // One instance serves the filter, the sorting and the replies, so its price and category maps
    // are built once.
    const shelves = new Shelves(data);
    return paged(findProducts(data, query, shelves), query, 10, (row) => shelves.product(row));
  }),
  route('GET', '/products/all', signedIn, ({ data }) => {
    const shelves = new Shelves(data);
    return activeProducts(data).map((product) => shelves.product(product));
  }),
  route('GET', '/products/lookup', signedIn, ({ data }) =>
    new Shelves(data).lookup(activeProducts(data)),
  ),
  route('GET', '/products/lookup/catalog', signedIn, ({ data }) =>
    new Shelves(data).lookup(activeProducts(data)),
  ),
  route('GET', '/products/raw-materials', signedIn, ({ data }) => {
    const active = activeProducts(data);
    // A product that an active recipe uses stays in the list even if it is not marked as a
    // possible ingredient.
    const used = new Set(
      active.flatMap(({ ingredients }) => ingredients.map((each) => each.ingredientProductId)),
    );
    return new Shelves(data).lookup(
      active.filter((product) => product.canBeIngredient || used.has(product.id)),
    );
  }),
  route('GET', '/products/stock-changes', signedIn, ({ data }, { query }) =>
    stockChanges(data, query.num('since')),
  ),
  route('GET', '/products/by-barcode/:code', signedIn, ({ data }, call) => {
    const code = call.param('code');
    const product = data.products.find((each) => carries(each, code));
    if (!product) throw notFound('Product');
    return productReply(data, product);
  }),
  route('GET', '/products/:id', { gives: products }, ({ data }, call) =>
    productReply(data, findProduct(data, call.id)),
  ),

  route(
    'POST',
    '/products',
    { needs: mayWrite, body: productRequest, gives: products },
    (shop, { body }) => productReply(shop.data, createProduct(shop, body)),
  ),
  route(
    'PUT',
    '/products/:id',
    { needs: mayWrite, body: productRequest, gives: products, edits: products },
    (shop, call) => {
      // The reply is built from this same object, so it has to come after changeProduct.
      const product = findProduct(shop.data, call.id);
      changeProduct(shop, product, call.body);
      return productReply(shop.data, product);
    },
  ),
  route('DELETE', '/products/:id', { needs: ['ADMIN'], expects: products }, (shop, call) =>
    deleteProduct(shop, findProduct(shop.data, call.id)),
  ),
  route(
    'POST',
    '/products/generate-sku',
    {
      needs: mayWrite,
      body: record<SkuRequest>({
        categoryId: id,
        brandHint: optional(text),
        alreadyUsed: optional(list(text)),
      }),
    },
    ({ data }, { body }) => ({ sku: newBarcode(data, body.alreadyUsed ?? []) }),
  ),
];
