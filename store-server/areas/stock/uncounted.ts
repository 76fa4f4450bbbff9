import { addStock } from '../../journals.ts';
import { convertPrice, exact, isNothing, known, sum } from '../../money.ts';
import type { Shop } from '../../shop.ts';
import { byId, type StoreData } from '../../state.ts';
import { ownStock, productOf } from '../../stock-levels.ts';
import { Span } from '../../table.ts';
import { averageCostBase, keepsStock, type StoredProduct } from '../catalogue/data.ts';
import { costAnew } from '../purchases/correcting.ts';
import { bookCorrection } from './corrections.ts';
import { noProduct, type Moved, type UncountedLine } from './uncounted-lines.ts';
import { reasons } from './uncounted-movements.ts';

type Documents = 'sales' | 'purchases';

/** Names what a shelf has taken over since its goods are counted again. */
const takenOver = (documents: Documents, productId: number | string): string =>
  `uncounted:${documents}:${productId}`;

/** By product: what was sold or bought uncounted and has moved no shelf since. */
function uncounted(data: StoreData, documents: Documents): Map<number, Moved> {
  const moved = new Map<number, Moved>();
  const add = (productId: number, quantity: number, value: number) => {
    const before = moved.get(productId) ?? { quantity: 0, value: 0 };
    moved.set(productId, {
      quantity: exact(before.quantity + quantity),
      value: exact(before.value + value),
    });
  };
  const some = { uncounted: new Span(null, null) };
  const texts =
    documents === 'sales'
      ? data.sales.counts('uncounted', some)
      : data.purchases.counts('uncounted', some);
  for (const [text, times] of texts) {
    for (const { productId, quantity, value } of JSON.parse(text!) as UncountedLine[]) {
      add(productId, times * quantity, times * value);
    }
  }
  // Also of products that no document names any more, since it was corrected.
  const document = new Span(takenOver(documents, ''), takenOver(documents, '~'));
  const values = data.stock.totals('document', 'value', { document });
  for (const [name, quantity] of data.stock.totals('document', 'quantity', { document })) {
    add(Number(name.slice(takenOver(documents, '').length)), -quantity, -values.get(name)!);
  }
  return moved;
}

/** The goods are counted from now on: what was sold and bought of them until now moves their shelf. */
export function countAgain(shop: Shop, product: StoredProduct): void {
  const { costOnShelf, pricingCurrency } = product;
  if (costOnShelf && product.shelf.quantity > 0) {
    const { cost, currency } = costOnShelf;
    product.costPrice = known(convertPrice(shop.data, cost, currency, pricingCurrency));
  }
  delete product.costOnShelf;
  catchUp(shop, product);
  costAnew(shop, product);
}

/** What the ledger knows already moves the shelf, too. */
function catchUp(shop: Shop, product: StoredProduct, isReturn = false): void {
  const { data } = shop;
  const { id: productId } = product;
  for (const documents of ['purchases', 'sales'] as const) {
    const { quantity, value } = uncounted(data, documents).get(productId) ?? {
      quantity: 0,
      value: 0,
    };
    if (quantity === 0 && isNothing(value)) continue;
    const unitCostBase = known(averageCostBase(data, product));
    // More was sold than anybody had entered.
    const unknown = exact(-quantity - ownStock(product));
    if (quantity < 0 && unknown > 0) {
      bookCorrection(shop, product, { quantity: unknown, reason: 'FOUND', unitCostBase });
      const before = product.unexplained?.quantity ?? 0;
      product.unexplained = { quantity: exact(before + unknown), date: shop.now };
    }
    const reason = reasons[documents][quantity < 0 ? 'out' : 'in'];
    const row = { productId, reason, quantity, value, unitCostBase };
    addStock(shop, takenOver(documents, productId), row);
    if (!isReturn) explainFound(shop, product, quantity);
  }
}

/** Goods had come, or were never sold, while nobody counted them: so many fewer had turned up. */
function explainFound(shop: Shop, product: StoredProduct, come: number): void {
  const { unexplained } = product;
  const quantity = Math.min(come, unexplained?.quantity ?? 0);
  if (!unexplained || quantity <= 0) return;
  unexplained.quantity = exact(unexplained.quantity - quantity);
  const unitCostBase = known(averageCostBase(shop.data, product));
  bookCorrection(shop, product, { quantity: -quantity, reason: 'FOUND', unitCostBase });
}

/** The same for a delivery that is entered once its goods are counted again. */
export function explainFoundBy(
  shop: Shop,
  date: string,
  goods: { productId: number; quantity: number }[],
): void {
  for (const { productId, quantity } of goods) {
    const product = productOf(shop.data, productId);
    if (date < (product.unexplained?.date ?? '')) explainFound(shop, product, quantity);
  }
}

/** Of some lines that nobody had counted, the products that are counted by now. */
export const countedByNow = (data: StoreData, lines: UncountedLine[]): number[] =>
  [...new Set(lines.map(({ productId }) => productId))].filter(
    (productId) => productId !== noProduct && keepsStock(productOf(data, productId)),
  );

/**
 * After a document was corrected or taken back: goods that nobody counted then may be counted by now. With `isReturn`
 * they have truly come back, or gone, since then.
 */
export function catchUpWith(shop: Shop, lines: UncountedLine[], isReturn = false): void {
  for (const productId of countedByNow(shop.data, lines)) {
    catchUp(shop, productOf(shop.data, productId), isReturn);
    giveUpRemoved(shop, [{ productId }]);
  }
}

/** What the ledger's stock should be worth, by what lies on the shelves and what nobody counts. */
export function stockValue(data: StoreData): number {
  const isOnNoShelf = ([productId]: [number, Moved]) => {
    const product = byId(data.products, productId);
    return !product || !keepsStock(product);
  };
  const moved = [...uncounted(data, 'sales'), ...uncounted(data, 'purchases')];
  const offShelves = sum(moved.filter(isOnNoShelf), ([, { value }]) => value);
  return exact(data.stock.total('value', {}) + offShelves);
}

/** There are some, or were when they stopped being counted and none was sold since. */
export const holdsGoods = (data: StoreData, product: StoredProduct): boolean =>
  product.shelf.quantity > 0 &&
  (keepsStock(product) || !((uncounted(data, 'sales').get(product.id)?.quantity ?? 0) < 0));

/**
 * Goods that have come back, but their product was removed meanwhile: nobody sells them any more. Below 0 there
 * were fewer of them than had been given up.
 */
export function giveUpRemoved(shop: Shop, goods: { productId: number }[]): void {
  for (const productId of new Set(goods.map((each) => each.productId))) {
    const product = productOf(shop.data, productId);
    const own = ownStock(product);
    if (!product.archived || own === 0) continue;
    const unitCostBase = known(averageCostBase(shop.data, product));
    const reason = own > 0 ? 'LOSS' : 'FOUND';
    bookCorrection(shop, product, { quantity: -own, reason, unitCostBase });
  }
}

/** A product is given up: what may be left of goods that nobody counts is worth nothing any more. */
export function clearShelf(shop: Shop, product: StoredProduct): void {
  if (product.shelf.quantity === 0) return;
  countAgain(shop, product);
  const quantity = -product.shelf.quantity;
  const unitCostBase = known(averageCostBase(shop.data, product));
  if (quantity < 0) bookCorrection(shop, product, { quantity, reason: 'LOSS', unitCostBase });
}
