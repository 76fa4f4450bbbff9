/*
 * Puts right stock that is wrong in its quantity, its opening entry or its cost, and keeps the
 * ledger in step. A correction of quantity first moves the goods under a new document name, which
 * returns the change in value, and then posts that value under the same name: against 5250 for
 * losses and finds, against 3300 when the opening stock was wrong. Rewriting an opening entry and
 * changing a cost hand the booking to bookOpeningStock and changeValue. The checks run before
 * anything is written, so a refusal by them leaves stock, ledger and product as they were.
 */
import type {
  CostAdjustmentRequest,
  OpeningStockCorrectionRequest,
  OpeningStockCountRequest,
  StockAdjustmentRequest,
  StockMovementReason,
} from '../../../src/app/core/records/stock';
import { day, id, intFrom, num, numFrom, oneOf, optional, record, text } from '../../fields.ts';
import { addEntry, addStock, changeValue, type StockRow } from '../../journals.ts';
import { credit, debit, type LedgerLine } from '../../ledger-lines.ts';
import { exact, known, sum } from '../../money.ts';
import { badRequest, conflict, type Words } from '../../refusals.ts';
import { route } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { ownStock, productOf, stockOf } from '../../stock-levels.ts';
import {
  averageCostBase,
  findProduct,
  isRecipe,
  keepsStock,
  type StoredProduct,
  unitCostBase,
} from '../catalogue/data.ts';
import { bookOpeningStock, isOpeningCorrectable } from '../catalogue/opening-stock.ts';
import { products } from '../catalogue/product-revisions.ts';
import { openLotsOf } from '../purchases/lots.ts';
import { refuseShortage, usedGoods } from '../sales/goods.ts';

/** A product whose stock is counted, or a refusal. */
export function findCounted(data: StoreData, productId: number): StoredProduct {
  const product = findProduct(data, productId);
  if (product.system || !keepsStock(product)) {
    throw conflict({
      en: `No stock is kept of "${product.name}".`,
      ar: `لا يُتابع مخزون «${product.name}».`,
    });
  }
  return product;
}

/** Nothing takes more than is on hand. */
export function refuseMoreThanThere(
  data: StoreData,
  product: StoredProduct,
  taken: number,
  available = stockOf(data, product.id),
): void {
  // Taking 8 of 8 leaves 0 and passes; taking 9 leaves -1 and is refused. A gain comes in as a
  // negative amount, so 8 on hand and a taken of -1 make 9.
  if (exact(available - taken) >= 0) return;
  const item = { productId: product.id, productName: product.name };
  refuseShortage({ item, missing: product, available });
}

/**
 * The quantity is signed and in base units: above zero goods come in, below zero they go out.
 */
type Move = Pick<StockRow, 'productId' | 'reason' | 'quantity' | 'unitCostBase'> &
  Partial<Pick<StockRow, 'note' | 'referenceId' | 'date'>>;

/** Moves goods otherwise than by a sale. Returns what that did to the value of the stock, in base. */
export function moveGoods(shop: Shop, document: string, move: Move): number {
  const { data } = shop;
  const { productId, quantity, unitCostBase } = move;
  // Goods that come in make one row at the cost given. Zero would go on to the branch for goods
  // that leave, so the callers here sort it out beforehand.
  if (quantity > 0) return addStock(shop, document, move).value;
  const wanted = { product: productOf(data, productId), quantity: -quantity };
  // What leaves can come from several portions. Each gets a row of its own, in which the fields of
  // the portion override those of the move and the quantity turns negative again. The sum of their
  // values is what the ledger has to post, and it need not be quantity times unitCostBase.
  return sum(usedGoods(data, wanted, unitCostBase), (goods) => {
    return addStock(shop, document, { ...move, ...goods, quantity: -goods.quantity }).value;
  });
}

/** Where goods are missing, or turn up. */
const counting: StockMovementReason[] = [
  'DAMAGED',
  'LOSS',
  'FOUND',
  'MANUAL_CORRECTION',
  'MONTHLY_RECONCILIATION',
];

/** What is missing of the goods of each supplier's lot, as long as that is open. */
export const missingOfLots = (data: StoreData, productId: number) =>
  openLotsOf(data, productId)
    .map(({ id: lotId }) => ({
      lotId,
      quantity: -data.stock.total('quantity', { lotId, productId, reason: counting }),
    }))
    .filter(({ quantity }) => quantity > 0);

/** Somebody has counted goods. What had been missing of a supplier's is his again when it turns up. */
export function moveCounted(shop: Shop, document: string, move: Move): number {
  // With 2 missing of one lot and 3 of another, a find of 7 gives back 2 and 3, and the last 2 go
  // to moveGoods as the shop's own. A find of 4 gives back 2 and 2, and the result is 0.
  let left = move.quantity;
  for (const { lotId, quantity: missing } of missingOfLots(shop.data, move.productId)) {
    const quantity = Math.min(missing, left);
    // Ends the loop once everything found is given out. A loss ends it at the first lot, as the
    // smaller of the two numbers is then negative, and goes to moveGoods whole.
    if (quantity <= 0) break;
    // A cost of 0 keeps these goods out of the returned value, so the shop books no gain on them.
    // The row keeps the reason of the move, and as long as that is one of `counting`, the next
    // call finds that much less missing.
    addStock(shop, document, { ...move, quantity, unitCostBase: 0, lotId });
    left = exact(left - quantity);
  }
  return left === 0 ? 0 : moveGoods(shop, document, { ...move, quantity: left });
}

/** The ledger's side of goods that were lost or found: the profit bears it. */
export function lostOrFound(value: number, reason: StockMovementReason): LedgerLine[] {
  // The sign of the value does the work, so the same two lines serve both ways: -6 lowers 1300 by
  // 6 and raises the cost on 5250 by 6, and +2 does the reverse. The key only chooses the wording.
  const key = value < 0 ? 'InventoryLossReason' : 'InventoryGainReason';
  const details = { descriptionParam: reason };
  return [debit('1300', value, key, details), credit('5250', value, key, details)];
}

export function correctStock(shop: Shop, request: StockAdjustmentRequest): void {
  const { data } = shop;
  const { quantityChange, reason, currencyRate } = request;
  // Comes before the test for zero, so even a change of 0 is refused for a product whose stock is
  // not kept.
  const product = findCounted(data, request.productId);
  // The dialog can send it, and nothing is wrong with it.
  if (quantityChange === 0) return;
  refuseMoreThanThere(data, product, -quantityChange);
  // A note of nothing but spaces is stored as null.
  const move = {
    reason,
    quantity: quantityChange,
    unitCostBase: known(unitCostBase(data, product, currencyRate)),
    note: request.note?.trim() || null,
  };
  // With moveCounted, a find first makes up what is missing of suppliers' lots; the default
  // moveGoods would book all of it as the shop's gain.
  bookCorrection(shop, product, move, moveCounted);
}

/** There is more or less than the books say, and the profit bears it. */
export function bookCorrection(
  shop: Shop,
  { id: productId }: StoredProduct,
  move: Omit<Move, 'productId'>,
  moveThem = moveGoods,
): void {
  // Rows and ledger entry share this name, which is what ties them together. The goods have to
  // move first, because the value to post comes out of that step.
  const document = `correction:${newId(shop.data, 'correction')}`;
  const value = moveThem(shop, document, { ...move, productId });
  const lines = lostOrFound(value, move.reason);
  addEntry(shop, document, { referenceType: 'STOCK_ADJUSTMENT', lines });
}

/**
 * Ties each reason to the numbers that go with it, so a refusal without them does not compile.
 */
type OpeningRefusal =
  | { reason: 'NO_OPENING_STOCK' | 'NO_COST_BASIS' }
  | { reason: 'NO_CHANGE'; onHand: number }
  | { reason: 'NEGATIVE_IMPLIED_OPENING'; impliedOpening: number; openingQuantity: number };

/**
 * One code covers these refusals, and the caller tells them apart by the reason. It returns never:
 * whatever follows a call can rely on the condition being settled.
 */
function refuseOpening(words: Words, details: OpeningRefusal): never {
  throw badRequest(words, { code: 'OPENING_STOCK_CORRECTION_REJECTED', ...details });
}

/** The goods never existed, so the owners' capital bears the difference and not the profit. */
function correctOpeningByCount(shop: Shop, request: OpeningStockCountRequest): void {
  const { data } = shop;
  const product = findCounted(data, request.productId);
  // Sales and other movements are in here as well, so the totals below pick their rows by reason.
  const rows = data.stock.where({ productId: product.id });
  const total = (reason: StockRow['reason']) =>
    sum(
      rows.filter((row) => row.reason === reason),
      (row) => row.quantity,
    );
  // Asks for a row and not for a total above zero, so an entry that adds up to 0 still counts as
  // an opening stock.
  if (!rows.some((row) => row.reason === 'OPENING_STOCK')) {
    refuseOpening(
      {
        en: `"${product.name}" has no opening stock.`,
        ar: `لا توجد بضاعة أول المدة لـ«${product.name}».`,
      },
      { reason: 'NO_OPENING_STOCK' },
    );
  }
  const onHand = stockOf(data, product.id);
  // The count is taken against what is on hand now, not against the opening: 10 at the start, 2
  // sold and 5 counted give 5 - 8 = -3.
  const quantity = exact(request.countedQuantity - onHand);
  if (quantity === 0) {
    refuseOpening(
      { en: 'The count matches the stock.', ar: 'المعدود يطابق المخزون.' },
      { reason: 'NO_CHANGE', onHand },
    );
  }
  const openingQuantity = total('OPENING_STOCK');
  // Earlier corrections count too, or several small ones could together push the opening below
  // zero. For the first count in the example above this is 10 + 0 - 3 = 7.
  const impliedOpening = exact(openingQuantity + total('OPENING_STOCK_CORRECTION') + quantity);
  if (impliedOpening < 0) {
    const details = { impliedOpening, openingQuantity };
    refuseOpening(
      {
        en: 'The shop would have begun with less than nothing.',
        ar: 'تصبح كمية أول المدة أقل من الصفر.',
      },
      {
        reason: 'NEGATIVE_IMPLIED_OPENING',
        ...details,
      },
    );
  }
  // At a cost of 0 the goods would move while the ledger entry had no value to show for it, so
  // such a correction is refused.
  const unitCost = known(averageCostBase(data, product, request.currencyRate));
  if (unitCost === 0)
    refuseOpening(
      { en: `"${product.name}" has no cost.`, ar: `لا توجد تكلفة لـ«${product.name}».` },
      { reason: 'NO_COST_BASIS' },
    );

  const document = `correction:${newId(data, 'correction')}`;
  // Uses moveGoods and not moveCounted: goods that were entered wrongly at the start do not make
  // up for a supplier's missing ones.
  const value = moveGoods(shop, document, {
    productId: product.id,
    reason: 'OPENING_STOCK_CORRECTION',
    quantity,
    unitCostBase: unitCost,
    note: request.note?.trim() || null,
  });
  // A count 3 short at a cost of 2 gives -6 on both lines, which lowers the stock and the capital
  // by 6 and leaves 5250 alone.
  addEntry(shop, document, {
    referenceType: 'STOCK_ADJUSTMENT',
    lines: [
      debit('1300', value, 'OpeningStockCorrection'),
      credit('3300', value, 'OpeningStockCorrection'),
    ],
  });
}

/** Writes the opening entry anew, as if it had been right from the start. */
function rewriteOpening(
  shop: Shop,
  product: StoredProduct,
  request: OpeningStockCorrectionRequest,
): void {
  const { data } = shop;
  // Once goods have moved, their bookings rest on the old entry, so this way is closed and a
  // correction by count remains.
  if (!isOpeningCorrectable(data, product)) {
    throw conflict({
      en: `The stock of "${product.name}" has moved since it was first entered.`,
      ar: `تحرّك مخزون «${product.name}» منذ إدخاله أول مرة.`,
    });
  }
  const packaging = product.packagings[request.openingPackagingIndex];
  if (!packaging)
    throw badRequest({
      en: 'The opening stock names a packaging that does not exist.',
      ar: 'تعبئة بضاعة أول المدة غير موجودة.',
    });
  const { costPrice } = request;
  // The quantity is typed in packagings and kept in base units: 2 packs of 6 make 12. The cost is
  // not converted.
  const quantity = exact(request.openingQuantity * packaging.conversionFactor);
  // Undefined for a product that was created without stock, which is why the reads below fall back
  // on 0 and null.
  const [opening] = data.stock.where({ productId: product.id });
  // A request without a date keeps the one of the entry, and so cannot clear it.
  const expiryDate = request.openingStockExpiryDate ?? opening?.expiryDate ?? null;
  const isSame =
    quantity === (opening?.quantity ?? 0) &&
    costPrice === product.costPrice &&
    expiryDate === (opening?.expiryDate ?? null);
  if (isSame) {
    refuseOpening(
      { en: 'Nothing differs from the entry.', ar: 'لا يوجد فرق عن القيد.' },
      { reason: 'NO_CHANGE', onHand: quantity },
    );
  }
  // A cost of 0 passes as long as the quantity is 0 too, since there is nothing to value.
  if (quantity > 0 && costPrice === 0) {
    refuseOpening(
      { en: `"${product.name}" has no cost.`, ar: `لا توجد تكلفة لـ«${product.name}».` },
      { reason: 'NO_COST_BASIS' },
    );
  }
  // bookOpeningStock is handed the product but no separate cost, so the new cost has to stand on
  // the product before the call.
  product.costPrice = costPrice;
  // An entry that exists is booked again even at 0, so that it can be emptied. With no entry and
  // no quantity, the new cost is the whole change.
  if (opening || quantity > 0) {
    // The entry keeps its first date, so the rewritten goods do not seem to have arrived today.
    const date = opening?.date ?? shop.now;
    bookOpeningStock(shop, product, { quantity, expiryDate, date }, request.currencyRate);
  }
}

/** Gives the goods on hand a new cost; the profit bears the difference. */
export function revalue(shop: Shop, product: StoredProduct, request: CostAdjustmentRequest): void {
  const { data } = shop;
  if (isRecipe(product))
    throw conflict({
      en: 'The cost of a recipe follows from its ingredients.',
      ar: 'تُحسب تكلفة الوصفة من مكوّناتها.',
    });
  // Goods on commission are left out, as their cost is not the shop's to change. A product that
  // holds nothing else is refused like an empty one.
  const stock = ownStock(findCounted(data, product.id));
  if (stock <= 0)
    throw conflict({
      en: `There is no stock of "${product.name}" to revalue.`,
      ar: `لا يوجد مخزون من «${product.name}» لتغيير تكلفته.`,
    });
  const { newCostPrice, currencyRate } = request;
  // Works on a copy that differs only in its cost price, so old and new are converted by the same
  // rate and the difference comes from the price alone.
  const costBase = (costPrice: number) =>
    known(averageCostBase(data, { ...product, costPrice }, currencyRate));
  // With 100 on hand and a cost that goes from 0.2 to 0.25 in base, the value is 0.05 × 100 = 5; a
  // lower cost makes it negative. This has to run before costPrice is overwritten below, or both
  // costs would be the same.
  changeValue(shop, `correction:${newId(data, 'correction')}`, {
    productId: product.id,
    unitCostBase: costBase(newCostPrice),
    value: (costBase(newCostPrice) - costBase(product.costPrice)) * stock,
    typedCost: newCostPrice,
    note: request.note?.trim() || null,
  });
  // What was typed stands, to the last decimal.
  product.costPrice = newCostPrice;
}

/**
 * The body checks set limits the functions rely on: counts, costs and opening quantities start at
 * 0, while quantityChange may be negative. MONTHLY_RECONCILIATION is a counting reason that cannot
 * be sent here. Correcting an opening by count asks for ADMIN, the other routes for PAGE_PRODUCTS.
 */
export const correctionRoutes = [
  route(
    'POST',
    '/stock-adjustments',
    {
      needs: ['PAGE_PRODUCTS'],
      body: record<StockAdjustmentRequest>({
        productId: id,
        quantityChange: num,
        reason: oneOf('DAMAGED', 'LOSS', 'FOUND', 'MANUAL_CORRECTION'),
        note: optional(text),
        currencyRate: num,
      }),
    },
    (shop, { body }) => correctStock(shop, body),
  ),
  route(
    'POST',
    '/stock-adjustments/opening-stock-correction',
    {
      needs: ['ADMIN'],
      body: record<OpeningStockCountRequest>({
        productId: id,
        countedQuantity: numFrom(0),
        note: optional(text),
        currencyRate: num,
      }),
    },
    (shop, { body }) => correctOpeningByCount(shop, body),
  ),
  route(
    'POST',
    '/products/:id/correct-opening-stock',
    {
      needs: ['PAGE_PRODUCTS'],
      body: record<OpeningStockCorrectionRequest>({
        costPrice: numFrom(0),
        openingQuantity: numFrom(0),
        openingPackagingIndex: intFrom(0),
        openingStockExpiryDate: optional(day),
        currencyRate: optional(num),
      }),
      // The product itself is saved right after it.
      expects: products,
    },
    (shop, call) => rewriteOpening(shop, findProduct(shop.data, call.id), call.body),
  ),
  route(
    'POST',
    '/products/:id/adjust-cost',
    {
      needs: ['PAGE_PRODUCTS'],
      body: record<CostAdjustmentRequest>({
        newCostPrice: numFrom(0),
        currencyRate: optional(num),
        note: optional(text),
      }),
    },
    (shop, call) => revalue(shop, findProduct(shop.data, call.id), call.body),
  ),
];
