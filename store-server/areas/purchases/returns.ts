/*
 * Takes bought goods back out of the shop, either some of them by a return or the rest by
 * cancelling the purchase. Both paths check the goods before they write. They then share giveBack,
 * which values the lines, stores a document of type RETURN that points at the purchase, and has
 * post move stock, cash and ledger. A return takes counted goods off at their present cost, a
 * cancellation at what they were bought for. Records are changed in place, so the steps around
 * giveBack depend on their order.
 */
import type {
  PurchaseCancelRequest,
  PurchaseReturnRequest,
  ReturnablePurchaseItem,
} from '../../../src/app/core/records/purchases';
import { addCash, addEntry, addStock, refuseClosedYear } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import { exact, known, sum } from '../../money.ts';
import { conflict } from '../../refusals.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { ownStock, productOf } from '../../stock-levels.ts';
import { noteSettled, Settlements } from '../accounts/invoices.ts';
import { balanceFor } from '../accounts/on-account.ts';
import {
  availableToReturn,
  chosenLines,
  isAllThatIsLeft,
  linesLeft,
  returnOnAccount,
  valueOfReturn,
  type ReturnLine,
} from '../accounts/returning.ts';
import { takeBackValueChange, valueAnew } from '../accounts/revaluing.ts';
import { shiftFor } from '../cash/data.ts';
import { unitCostBase } from '../catalogue/data.ts';
import { refuseMoreThanThere } from '../stock/corrections.ts';
import { trustCounts } from '../stock/counts.ts';
import { seenCancellation, stockChanges, unseenChanges } from '../stock/mistakes.ts';
import { catchUpWith, giveUpRemoved } from '../stock/uncounted.ts';
import { CostCorrection, costedProducts } from './correcting.ts';
import {
  baseQuantity,
  boughtUncounted,
  documentOf,
  goodsOf,
  stockedGoods,
  landedTotal,
  returnsAgainst,
  supplierOf,
  type StoredPurchase,
  type StoredPurchaseItem,
} from './data.ts';
import { chargeAnew } from './uncounted-costs.ts';

export const returnableItems = (
  data: StoreData,
  purchase: StoredPurchase,
): ReturnablePurchaseItem[] =>
  purchase.items.map((item) => {
    // Worked out from the returns on record. With 10 bought and 7 sent back this is 3, and
    // alreadyReturned follows as 10 - 3.
    const available = availableToReturn(returnsAgainst(data, purchase), item);
    return {
      purchaseItemId: item.id,
      productName: item.productName,
      packaging: item.packaging && { name: item.packaging.name },
      originalQuantity: item.quantity,
      alreadyReturned: exact(item.quantity - available),
      availableToReturn: available,
      costPerItem: item.unitPrice,
    };
  });

function refuseReturned(purchase: StoredPurchase): void {
  // Returns are stored in the same table as purchases, so one of them can be passed in here too.
  if (purchase.type === 'RETURN')
    throw conflict({ en: 'This is a return, not a purchase.', ar: 'هذا مرتجع وليس فاتورة شراء.' });
  if (purchase.cancelled)
    throw conflict({
      en: 'This purchase has already been cancelled.',
      ar: 'فاتورة الشراء ملغاة من قبل.',
    });
}

/** Goods go back to the supplier: their price lowers what is still owed, the rest comes in cash. */
export function sendBack(
  shop: Shop,
  purchase: StoredPurchase,
  request: PurchaseReturnRequest,
): void {
  refuseReturned(purchase);
  const earlier = returnsAgainst(shop.data, purchase);
  const wanted = request.items.map(({ purchaseItemId, quantity }) => ({
    itemId: purchaseItemId,
    quantity,
  }));
  const lines = chosenLines(earlier, purchase, wanted);
  // chosenLines goes by what the purchase still allows, this by what is on the shelf: 3 can be
  // returnable while only 2 are unsold.
  refuseGone(shop.data, goneWith(lines));
  // Counted goods leave at their present unit cost, which keeps their average: 20 worth 50 less 4
  // at 2.5 leaves 16 worth 40, still 2.5 each. So only the lines that are not stocked go into the
  // correction.
  const uncounted = purchase.items.filter(({ isStocked }) => !isStocked);
  const correction = new CostCorrection(shop, costedProducts(shop.data, uncounted));
  const given = giveBack(shop, purchase, lines, { date: shop.now, notes: request.reason });
  catchUpWith(shop, boughtUncounted(given), true);
  correction.book({ referenceId: given.id });
}

/** Undoes all that was not sent back yet, by a document of its own. Extra costs stay spent. */
export function cancelPurchase(
  shop: Shop,
  purchase: StoredPurchase,
  request: PurchaseCancelRequest,
): void {
  const { data, now } = shop;
  refuseReturned(purchase);
  const lines = linesLeft(returnsAgainst(data, purchase), purchase);
  // A backdated cancellation is posted on the purchase's own day, so it is that day's year that
  // must still be open.
  const date = request.backdateToOriginal ? purchase.date : now;
  // Nobody should free payments for a cancellation that is not possible anyway.
  refuseClosedYear(data, date);
  const gone = goneWith(lines);
  // Only the changes that unseenChanges leaves over are held against the shelf. What was seen is
  // kept for trustCounts, once the goods have moved.
  const seen = seenCancellation(data, purchase, goneWith(lines, goodsOf), date);
  refuseGone(data, unseenChanges(data, gone, seen));
  const { tiedPayments: amount } = new Settlements(data, 'supplier').of(purchase);
  if (amount > 0) {
    const words = {
      en: 'Payments are tied to this purchase. Free them first.',
      ar: 'توجد دفعات مربوطة بهذه الفاتورة. فك ربطها أولاً.',
    };
    throw conflict(words, { code: 'LINKED_PAYMENT_BLOCK', amount });
  }
  // Unlike a return, this takes in each line, because leaving at the purchase price moves the
  // average: 20 worth 50 less 10 bought for 30 leaves 10 worth 20, so 2.5 becomes 2.
  const correction = new CostCorrection(shop, costedProducts(data, purchase.items));
  const given = giveBack(shop, purchase, lines, { date, reversal: true });
  trustCounts(shop, seen, { isCostedAnew: true });
  giveUpRemoved(shop, gone);
  // Must come after giveBack, which copies the purchase's fields and would store its own document
  // as cancelled. Must come before chargeAnew, which looks for another delivery to take the cost
  // from and would otherwise find this one.
  purchase.cancelled = true;
  chargeAnew(shop, purchase);
  catchUpWith(shop, boughtUncounted(given));
  correction.book({ referenceId: purchase.id });
  noteSettled(data, 'supplier', purchase.id);
  // These entries stand under the purchase's own document. Those that post has just written stand
  // under the new one and keep their status.
  const entries = data.ledger.where({ document: documentOf(purchase) });
  for (const entry of entries) entry.status = 'REVERSED';
  valueAnew(shop, supplierOf(purchase));
}

/**
 * Each item is copied with only the part that goes back as its quantity, so the stored line stays
 * as it is. The default takes stocked goods alone.
 */
const goneWith = (lines: ReturnLine<StoredPurchaseItem>[], goods = stockedGoods) =>
  stockChanges([], goods(lines.map(({ item, quantity }) => ({ ...item, quantity }))));

/** What another supplier left to be sold is not the shop's to send back. */
function refuseGone(data: StoreData, gone: ReturnType<typeof goneWith>): void {
  for (const { productId, quantity } of gone) {
    const product = productOf(data, productId);
    // Goods that leave have a quantity below 0, hence the minus. With 20 of a supplier's lot on
    // the shelf and none of the shop's own, even 1 is refused.
    refuseMoreThanThere(data, product, -quantity, ownStock(product));
  }
}

interface GivenBack {
  date: string;
  notes?: string | null;
  /** Of a cancelled purchase. */
  reversal?: boolean;
}

/**
 * Checks neither the shelf nor whether the purchase was cancelled before, so callers must do that
 * first.
 */
function giveBack(
  shop: Shop,
  purchase: StoredPurchase,
  lines: ReturnLine<StoredPurchaseItem>[],
  { date, notes, reversal = false }: GivenBack,
): StoredPurchase {
  const { data, now, user } = shop;
  // Comes before the settlement is read, so that the return is valued without that change.
  takeBackValueChange(shop, 'supplier', purchase.id, date);
  const settled = new Settlements(data, 'supplier').of(purchase);
  // Asked while the new document is not yet stored, or its own lines would count as returned
  // already.
  const isRest = isAllThatIsLeft(returnsAgainst(data, purchase), purchase, lines);
  const value = valueOfReturn(data, purchase, settled, lines, { isRest, reversal });
  const { baseAmount, subtotalBase, debtReduction } = value;
  const supplier = supplierOf(purchase);
  // Also read before storing, so it is the balance without this return. A debt of 18 with 12 taken
  // off gives 6 afterwards; null stays null.
  const balance = supplier && balanceFor(data, supplier, purchase);
  // What is not set below, such as the currency and its rate, is carried over from the purchase.
  // The gap between lines and total goes to one side only: 30 against 27 is a discount of 3, 30
  // against 31 a rounding of 1.
  const given: StoredPurchase = {
    ...purchase,
    id: newId(data, 'purchase'),
    type: 'RETURN',
    date,
    createdAt: now,
    username: user.username,
    originalId: purchase.id,
    reversal,
    ...value,
    discountType: 'NONE',
    discountValue: null,
    discountAmount: Math.max(exact(subtotalBase - baseAmount), 0),
    roundingAmount: Math.max(exact(baseAmount - subtotalBase), 0),
    creditApplied: 0,
    supplierBalanceBefore: balance,
    supplierBalanceAfter: balance === null ? null : exact(balance - debtReduction),
    notes: notes?.trim() || null,
    // What is undone on its own day moves no money today.
    shiftId: reversal && date === purchase.date ? purchase.shiftId : shiftFor(shop, date),
    revisionCount: 0,
    lastRevisedAt: null,
    items: lines.map(({ item, quantity }) => ({
      ...item,
      id: newId(data, 'purchaseItem'),
      originalItemId: item.id,
      quantity,
    })),
  };
  data.purchases.add(given);
  post(shop, given);
  noteSettled(data, 'supplier', given.id);
  // The purchase is noted too, since a return can settle it: once its debt is gone it counts as
  // paid.
  noteSettled(data, 'supplier', purchase.id);
  return given;
}

function post(shop: Shop, given: StoredPurchase): void {
  const { data } = shop;
  const { id, date, shiftId, currencyMode, currencyRate, originalId, reversal } = given;
  const { baseAmount, cashBase, writeOffUndone } = given;
  const document = documentOf(given);
  // The movements are below 0, so the sum is turned round to give a positive cost for the ledger.
  // Lines that are not stocked move nothing on the shelf but still count with their landed total.
  const cost = -sum(given.items, (item) => {
    if (!item.isStocked) return -landedTotal(item);
    const product = productOf(data, item.productId);
    const row = { productId: product.id, referenceId: originalId, date };
    // Below 0, as the goods leave. In a reversal the unit cost still comes out positive: 2 units
    // landed at 30 give -30 / -2 = 15, with a value of -30.
    const quantity = -baseQuantity(item);
    // What was entered by mistake leaves as it came.
    const moved = reversal
      ? addStock(shop, document, {
          ...row,
          reason: 'PURCHASE_CANCEL',
          quantity,
          unitCostBase: -landedTotal(item) / quantity,
          value: -landedTotal(item),
        })
      : addStock(shop, document, {
          ...row,
          reason: 'PURCHASE_RETURN',
          quantity,
          unitCostBase: known(unitCostBase(data, product)),
        });
    return moved.value;
  });
  addCash(shop, document, {
    kind: 'PURCHASE',
    date,
    shiftId,
    currency: currencyMode,
    amount: given.cash,
    baseAmount: cashBase,
  });
  const supplier = supplierOf(given);
  // The 5250 line closes the gap between cost and price. Four packets refunded at 12 but worth 10
  // on the shelf debit it with -2, so that 12 off the debt less 2 equals the 10 credited to 1300.
  addEntry(shop, document, {
    entryDate: date,
    referenceType: 'RETURN',
    referenceId: id,
    currencyMode,
    currencyRate,
    lines: [
      ...(supplier ? returnOnAccount(data, supplier, given) : []),
      debit('1100', cashBase, 'CashReceived'),
      debit('5450', writeOffUndone, 'GainOnDebtForgiveness'),
      credit('1300', cost, 'InventoryReduced'),
      // What leaves the stock need not be worth what was paid for it.
      debit('5250', cost - baseAmount, 'InventoryDiscrepancyOffset'),
    ],
  });
}
