import { createHash } from 'node:crypto';

import type {
  PurchaseEditIssue,
  PurchaseExtraCost,
  PurchaseRequest,
  PurchaseRequestItem,
} from '../../../src/app/core/records/purchases';
import { enteredAmount } from '../../../src/app/core/money/entered-amount.ts';
import { refuseClosedYear, unpost } from '../../journals.ts';
import {
  baseCurrency,
  businessDate,
  cents,
  denomination,
  exact,
  fromBase,
  inCash,
  sum,
  toBase,
  type Denomination,
} from '../../money.ts';
import { conflict, type SaidTwice } from '../../refusals.ts';
import { find } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { ownStock, productOf } from '../../stock-levels.ts';
import { liftWriteOffs } from '../accounts/adjustments.ts';
import { findAccount } from '../accounts/data.ts';
import { clearedOn, lineTotal, Settlements, type Settled } from '../accounts/invoices.ts';
import { beforeEdit } from '../accounts/on-account.ts';
import { takeBackValueChange, valueAnew } from '../accounts/revaluing.ts';
import { shiftAfterEdit } from '../cash/data.ts';
import { cancelExpense, changeExpense } from '../cash/expenses.ts';
import { workOutTotals, type Totals } from '../sales/totals.ts';
import { trustCounts } from '../stock/counts.ts';
import { seenEntry, stockChanges, unseenChanges } from '../stock/mistakes.ts';
import { catchUpWith, giveUpRemoved } from '../stock/uncounted.ts';
import { extraCostExpense, newItem, payExtraCost, postPurchase, totalOf } from './buying.ts';
import { CostCorrection, costedProducts } from './correcting.ts';
import { landCosts, noteCosts } from './costs.ts';
import { chargeAnew, isLatest } from './uncounted-costs.ts';
import {
  baseQuantity,
  boughtUncounted,
  documentOf,
  extraCostsOf,
  goodsOf,
  landedTotal,
  stockedGoods,
  supplierOf,
  type StoredPurchase,
  type StoredPurchaseItem,
} from './data.ts';

export const isEditable = (purchase: StoredPurchase, settled: Settled): boolean =>
  purchase.type === 'PURCHASE' &&
  !purchase.cancelled &&
  settled.returns.length === 0 &&
  settled.tiedPayments === 0;

/**
 * Corrects a purchase: it is taken out of the journals and posted anew under its date. `revision` is the one
 * that the correction began with.
 */
export function editPurchase(
  shop: Shop,
  purchase: StoredPurchase,
  request: PurchaseRequest,
  revision: number | null,
): void {
  const { data, now } = shop;
  const settled = new Settlements(data, 'supplier').of(purchase);
  refuseFixed(purchase, settled);
  // Sent again, the costs of before would be taken for new ones, typed at the corrected rate.
  const sent = createHash('sha256')
    .update(JSON.stringify([revision, request]))
    .digest('hex');
  if (sent === purchase.lastCorrection) return;
  const partyId = request.supplierId ?? null;
  if (partyId !== purchase.partyId) {
    if (partyId !== null) findAccount(data, { side: 'supplier', id: partyId });
    if (settled.writtenOff > 0) {
      throw conflict({
        en: 'Part of this purchase was written off for its supplier, who has to stay.',
        ar: 'لا يمكن تغيير المورد — شُطب جزء من هذه الفاتورة على حسابه.',
      });
    }
  }

  const money = denomination(data, purchase.currencyMode, request.currencyRate);
  const date = request.purchaseDate ? businessDate(shop, request.purchaseDate) : purchase.date;
  const items = request.items.map((item) => editedItem(data, purchase, item, money));
  // Nobody should free payments for a correction that is not possible anyway.
  for (const each of [purchase.date, date]) refuseClosedYear(data, each);
  const stood = { invoice: { ...purchase }, goods: goodsOf(purchase.items) };
  const stands = { invoice: { ...purchase, date }, goods: goodsOf(items) };
  const changes = stockChanges(stockedGoods(items), stockedGoods(purchase.items));
  const seen = seenEntry(shop, stands, stood);
  refuseShortages(data, unseenChanges(data, changes, seen));
  refuseTied(settled);
  const totals = editedTotals(data, purchase, items, request, money);
  const extraCosts = request.extraCosts ?? [];
  const costs = { discount: totals.discountAmount, extraCosts: totalOf(data, extraCosts, money) };
  const typed = request.items.map((item) => ({
    ...item,
    costPerItemNative: nativeCost(data, purchase, item, money),
  }));
  landCosts(data, items, typed, costs, money);
  noteCosts(data, items.filter(isLatest(data, purchase)), purchase.items);

  const costed = costedProducts(data, [...purchase.items, ...items]);
  const isSame = (id: number) =>
    costsIn(items, id) === costsIn(purchase.items, id) &&
    !seen.some(({ item }) => item.productId === id);
  const kept = new Map(costed.filter(isSame).map((id) => [id, productOf(data, id).costPrice]));
  const correction = new CostCorrection(
    shop,
    costed.filter((id) => !kept.has(id)),
  );
  takeBackValueChange(shop, 'supplier', purchase.id);
  const entries = data.ledger.where({ document: documentOf(purchase) });
  const place = unpost(shop, documentOf(purchase));
  const before = { ...purchase };
  const writeOffAgain = liftWriteOffs(shop, 'supplier', purchase, totals);
  Object.assign(purchase, {
    ...money,
    partyId,
    shiftId: shiftAfterEdit(shop, purchase, date),
    date,
    subtotalBase: sum(items, lineTotal),
    discountType: request.discountType,
    discountValue: request.discountType === 'NONE' ? null : (request.discountValue ?? null),
    discountAmount: totals.discountAmount,
    roundingAmount: totals.roundingAmount,
    totalAmount: totals.totalAmount,
    baseAmount: totals.baseAmount,
    cash: totals.cash,
    cashBase: totals.cashBase,
    creditApplied: 0,
    supplierBalanceBefore: null,
    supplierBalanceAfter: null,
    notes: request.notes?.trim() || null,
    revisionCount: purchase.revisionCount + 1,
    lastRevisedAt: now,
    lastCorrection: sent,
    items,
  } satisfies Partial<StoredPurchase>);
  replaceExtraCosts(shop, purchase, extraCosts);
  const asBefore = beforeEdit(data, before, purchase, entries, settled.writtenOff);
  postPurchase(shop, purchase, asBefore, place);
  writeOffAgain();
  valueAnew(shop, supplierOf(before), supplierOf(purchase));
  trustCounts(shop, seen, { isCostedAnew: true });
  giveUpRemoved(shop, changes);
  chargeAnew(shop, before, purchase);
  catchUpWith(shop, [before, purchase].flatMap(boughtUncounted));
  correction.book({ referenceId: purchase.id });
  // Posted anew, the same goods were blended in again.
  for (const [id, costPrice] of kept) productOf(data, id).costPrice = costPrice;
}

/** How much came of a product, and what it cost. */
const costsIn = (items: StoredPurchaseItem[], productId: number): string =>
  items
    .filter((item) => item.productId === productId)
    .map((item) => [baseQuantity(item), landedTotal(item), item.averaged.cost].join())
    .join();

function refuseFixed(purchase: StoredPurchase, settled: Settled): void {
  if (purchase.type === 'RETURN')
    throw conflict({ en: 'A return cannot be changed.', ar: 'لا يمكن تعديل مرتجع.' });
  if (purchase.cancelled)
    throw conflict({
      en: 'A cancelled purchase cannot be changed.',
      ar: 'لا يمكن تعديل فاتورة شراء ملغاة.',
    });
  if (settled.returns.length > 0) {
    throw conflict({
      en: 'Goods of this purchase were sent back; it cannot be changed any more.',
      ar: 'لا يمكن تعديل هذه الفاتورة — أُرجع جزء من بضاعتها.',
    });
  }
}

function refuseTied({ tiedPayments: amount }: Settled): void {
  if (amount > 0) {
    const words = {
      en: 'Payments are tied to this purchase. Free them first.',
      ar: 'توجد دفعات مربوطة بهذه الفاتورة. فك ربطها أولاً.',
    };
    throw conflict(words, { code: 'LINKED_PAYMENT_BLOCK', amount });
  }
}

/** Lines that stay keep their product and packaging, and what they cost unless that was typed anew. */
function editedItem(
  data: StoreData,
  purchase: StoredPurchase,
  item: PurchaseRequestItem,
  money: Denomination,
): StoredPurchaseItem {
  if (!item.id) return newItem(data, item);
  const old = find(purchase.items, item.id, 'Line');
  const unitPrice = isCostKept(data, purchase, item, money)
    ? costAt(data, old.unitPrice, purchase, money)
    : exact(item.costPerItem);
  return { ...old, quantity: item.quantity, unitPrice, expiryDate: item.expiryDate ?? null };
}

/** What was paid in pounds stays; a corrected rate says what it was worth. */
const costAt = (
  data: StoreData,
  costBase: number,
  purchase: StoredPurchase,
  money: Denomination,
): number =>
  money.currencyRate === purchase.currencyRate
    ? costBase
    : toBase(data, enteredCost(data, costBase, purchase), money);

/** In the purchase's currency, as it was typed. */
const enteredCost = (data: StoreData, costBase: number, money: Denomination): number =>
  enteredAmount(
    costBase,
    (kept) => fromBase(data, kept, money),
    (entered) => toBase(data, entered, money),
  );

/** The screen sends the old worth of a cost that nobody touched. */
function isCostKept(
  data: StoreData,
  purchase: StoredPurchase,
  { id, costPerItem, costPerItemNative }: PurchaseRequestItem,
  money: Denomination,
): boolean {
  const old = purchase.items.find((item) => item.id === id);
  if (!old || Math.abs(costPerItem - old.unitPrice) >= 1e-6) return false;
  // Typed anew at another rate, another number of pounds can be worth the same.
  const isRateCorrected = money.currencyRate !== purchase.currencyRate;
  const entered = enteredCost(data, old.unitPrice, purchase);
  return (
    !isRateCorrected ||
    typeof costPerItemNative !== 'number' ||
    Math.abs(costPerItemNative - entered) < 1e-6
  );
}

/**
 * What a line cost in the currency that its product is priced in: for one that was not touched as it was
 * blended in, whatever the rate is by now.
 */
function nativeCost(
  data: StoreData,
  purchase: StoredPurchase,
  item: PurchaseRequestItem,
  money: Denomination,
): number | null {
  const old = purchase.items.find(({ id }) => id === item.id);
  const isKept = old && isCostKept(data, purchase, item, money);
  // In base it was another amount on the day of the purchase than it would be by now.
  const isInBase = item.costPerItemNative == null && money.currencyMode === baseCurrency(data);
  if (!old || !(isKept || isInBase)) return item.costPerItemNative ?? null;
  const { pricingCurrency } = productOf(data, old.productId);
  const { cost, currency } = old.averaged;
  const isForeign = pricingCurrency && pricingCurrency !== baseCurrency(data);
  if (!isForeign || currency !== pricingCurrency || !old.landedCost) return null;
  const unitPrice = isKept ? old.unitPrice : item.costPerItem;
  return (cost * (old.packaging?.conversionFactor ?? 1) * unitPrice) / old.landedCost;
}

/** Goods that were sold meanwhile cannot be taken out of the purchase any more. */
function refuseShortages(data: StoreData, changes: ReturnType<typeof stockChanges>): void {
  const issues = changes
    .filter(({ productId, quantity }) => {
      const own = ownStock(productOf(data, productId));
      return exact(own + quantity) < Math.min(own, 0);
    })
    .map(({ productId }): SaidTwice<PurchaseEditIssue> => {
      const productName = productOf(data, productId).name;
      const message = {
        en: `Too little of "${productName}" is left in stock.`,
        ar: `الباقي في المخزون من «${productName}» لا يكفي.`,
      };
      return { code: 'INSUFFICIENT_STOCK', productName, message };
    });
  if (issues.length > 0) {
    const words = { en: 'This correction is not possible.', ar: 'هذا التصحيح غير ممكن.' };
    throw conflict(words, { code: 'PURCHASE_EDIT_REJECTED', issues });
  }
}

function editedTotals(
  data: StoreData,
  purchase: StoredPurchase,
  items: StoredPurchaseItem[],
  request: PurchaseRequest,
  money: Denomination,
): Totals {
  const charge = {
    subtotalBase: sum(items, lineTotal),
    discountType: request.discountType,
    discountValue: request.discountValue ?? null,
  };
  // A total that was rounded by hand stays as far from that of the lines, in the purchase's own currency.
  const rounding = purchase.totalAmount - netEntered(data, purchase.items, purchase, purchase);
  const total = cents(netEntered(data, items, charge, money) + rounding);
  const totals = workOutTotals(
    data,
    {
      ...charge,
      amountToCharge: Math.max(total, 0),
      paidAmount: request.paidAmount ?? null,
      tolerance: 0,
      settleRemainderAsDiscount: false,
    },
    money,
  );
  // The screen counts used-up credit and what was written off as paid, but neither left the drawer. It says
  // which credit it began with: a correction that is sent again has used up another one by now.
  const credit = request.creditApplied ?? purchase.creditApplied;
  const uncashed = request.supplierId
    ? exact(credit + writtenOff(data, purchase, totals.baseAmount))
    : 0;
  const paid = Math.min(totals.cash, totals.totalAmount);
  const paidBase = Math.min(totals.cashBase, totals.baseAmount);
  if (uncashed === 0) return { ...totals, cash: paid, cashBase: paidBase };
  // Money that has left the drawer stays paid, and credit gives way where there is no room for both.
  const handedOver = cents(totals.cash - fromBase(data, uncashed, money));
  // The screen rounds all of it to coins, which moves none of them.
  const isSame = inCash(handedOver - purchase.cash, money.currencyMode) === 0;
  const cash = Math.min(Math.max(isSame ? purchase.cash : handedOver, 0), totals.totalAmount);
  return { ...totals, cash, cashBase: Math.min(toBase(data, cash, money), paidBase) };
}

/** The lines as they were typed, less the discount; in the purchase's currency. */
function netEntered(
  data: StoreData,
  items: StoredPurchaseItem[],
  { discountType, discountValue }: Pick<StoredPurchase, 'discountType' | 'discountValue'>,
  money: Denomination,
): number {
  const subtotal = sum(items, (item) => item.quantity * enteredCost(data, item.unitPrice, money));
  const value = discountType === 'NONE' ? 0 : (discountValue ?? 0);
  const discount = discountType === 'PERCENTAGE' ? (subtotal * value) / 100 : value;
  return cents(subtotal - Math.min(Math.max(discount, 0), subtotal));
}

/** As far as the new total has room for it beside what was paid. */
function writtenOff(data: StoreData, purchase: StoredPurchase, total: number): number {
  const room = Math.max(total - purchase.cashBase - purchase.creditApplied, 0);
  return Math.min(clearedOn(data, 'supplier', purchase), room);
}

function replaceExtraCosts(shop: Shop, purchase: StoredPurchase, costs: PurchaseExtraCost[]): void {
  const before = extraCostsOf(shop.data, purchase);
  for (const expense of before) {
    if (!costs.some(({ id }) => id === expense.id)) cancelExpense(shop, expense);
  }
  for (const cost of costs) {
    if (!cost.id) payExtraCost(shop, purchase, cost);
    else changeExpense(shop, find(before, cost.id, 'Cost'), extraCostExpense(purchase, cost));
  }
}
