import type {
  PurchaseEditIssue,
  PurchaseExtraCost,
  PurchaseRequest,
  PurchaseRequestItem,
} from '../../../src/app/core/records/purchases';
import { unpost } from '../../journals.ts';
import {
  businessDate,
  cents,
  denomination,
  exact,
  fromBase,
  sum,
  toBase,
  type Denomination,
} from '../../money.ts';
import { conflict } from '../../refusals.ts';
import { find } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import type { StoreData } from '../../state.ts';
import { stockOf } from '../../stock-levels.ts';
import { findAccount } from '../accounts/data.ts';
import { clearedOn, lineTotal, Settlements, type Settled } from '../accounts/invoices.ts';
import { shiftAfterEdit } from '../cash/data.ts';
import { cancelExpense, changeExpense } from '../cash/expenses.ts';
import { discountOf, workOutTotals, type Totals } from '../sales/totals.ts';
import { extraCostExpense, newItem, payExtraCost, postPurchase, totalOf } from './buying.ts';
import { averageCosts, landCosts } from './costs.ts';
import {
  baseQuantity,
  documentOf,
  extraCostsOf,
  type StoredPurchase,
  type StoredPurchaseItem,
} from './data.ts';

export const isEditable = (purchase: StoredPurchase, settled: Settled): boolean =>
  purchase.type === 'PURCHASE' &&
  !purchase.cancelled &&
  settled.returns.length === 0 &&
  settled.tiedPayments === 0;

/** Corrects a purchase: it is taken out of the journals and posted anew under its date. */
export function editPurchase(shop: Shop, purchase: StoredPurchase, request: PurchaseRequest): void {
  const { data, now } = shop;
  const settled = new Settlements(data, 'supplier').of(purchase);
  refuseFixed(purchase, settled);
  const partyId = request.supplierId ?? null;
  if (partyId !== purchase.partyId) {
    if (partyId !== null) findAccount(data, { side: 'supplier', id: partyId });
    if (settled.writtenOff > 0) {
      throw conflict('Part of this purchase was written off for its supplier, who has to stay.');
    }
  }

  const money = denomination(data, purchase.currencyMode, request.currencyRate);
  const date = request.purchaseDate ? businessDate(shop, request.purchaseDate) : purchase.date;
  const items = request.items.map((item) => editedItem(data, purchase, item, money));
  refuseShortages(data, purchase.items, items);
  const totals = editedTotals(data, purchase, items, request, money);
  const extraCosts = request.extraCosts ?? [];
  const costs = { discount: totals.discountAmount, extraCosts: totalOf(data, extraCosts, money) };
  landCosts(data, items, request.items, costs, money);
  averageCosts(data, items, purchase.items);

  unpost(shop, documentOf(purchase));
  const creditBefore = partyId === purchase.partyId ? purchase.creditApplied : 0;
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
    items,
  } satisfies Partial<StoredPurchase>);
  replaceExtraCosts(shop, purchase, extraCosts);
  postPurchase(shop, purchase, creditBefore);
}

function refuseFixed(purchase: StoredPurchase, settled: Settled): void {
  if (purchase.type === 'RETURN') throw conflict('A return cannot be changed.');
  if (purchase.cancelled) throw conflict('A cancelled purchase cannot be changed.');
  if (settled.returns.length > 0) {
    throw conflict('Goods of this purchase were sent back; it cannot be changed any more.');
  }
  if (settled.tiedPayments > 0) {
    const message = 'Payments are tied to this purchase. Free them first.';
    throw conflict(message, { code: 'LINKED_PAYMENT_BLOCK', amount: settled.tiedPayments });
  }
}

/** Lines that stay keep their product and packaging. */
function editedItem(
  data: StoreData,
  purchase: StoredPurchase,
  item: PurchaseRequestItem,
  money: Denomination,
): StoredPurchaseItem {
  if (!item.id) return newItem(data, item);
  const old = find(purchase.items, item.id, 'Line of this purchase');
  const isSameCost = Math.abs(item.costPerItem - old.unitPrice) < 1e-6;
  // What was paid in pounds stays; a corrected rate says what it was worth. The screen sends the old worth.
  const keepsNative = isSameCost && typeof item.costPerItemNative !== 'number';
  const unitPrice =
    keepsNative && money.currencyRate !== purchase.currencyRate
      ? toBase(data, fromBase(data, old.unitPrice, purchase), money)
      : exact(item.costPerItem);
  return { ...old, quantity: item.quantity, unitPrice, expiryDate: item.expiryDate ?? null };
}

/** Goods that were sold meanwhile cannot be taken out of the purchase any more. */
function refuseShortages(
  data: StoreData,
  before: StoredPurchaseItem[],
  after: StoredPurchaseItem[],
): void {
  const levels = new Map<number, number>();
  const move = (items: StoredPurchaseItem[], sign: 1 | -1) => {
    for (const item of items.filter(({ isStocked }) => isStocked)) {
      const level =
        (levels.get(item.productId) ?? stockOf(data, item.productId)) + sign * baseQuantity(item);
      levels.set(item.productId, exact(level));
    }
  };
  move(before, -1);
  move(after, 1);
  const names = new Map(before.map(({ productId, productName }) => [productId, productName]));
  const issues = [...names]
    .filter(([productId]) => (levels.get(productId) ?? 0) < 0)
    .map(([, productName]): PurchaseEditIssue => {
      const message = `Too little of "${productName}" is left in stock.`;
      return { code: 'INSUFFICIENT_STOCK', productName, message };
    });
  if (issues.length > 0) {
    const message = 'This correction is not possible.';
    throw conflict(message, { code: 'PURCHASE_EDIT_REJECTED', issues });
  }
}

function editedTotals(
  data: StoreData,
  purchase: StoredPurchase,
  items: StoredPurchaseItem[],
  request: PurchaseRequest,
  money: Denomination,
): Totals {
  const { roundingAmount } = purchase;
  const charge = {
    subtotalBase: sum(items, lineTotal),
    discountType: request.discountType,
    discountValue: request.discountValue ?? null,
  };
  const rounded = charge.subtotalBase - discountOf(data, charge, money) + roundingAmount;
  const totals = workOutTotals(
    data,
    {
      ...charge,
      amountToCharge:
        roundingAmount === 0 ? null : Math.max(cents(fromBase(data, rounded, money)), 0),
      paidAmount: request.paidAmount ?? null,
      tolerance: 0,
      settleRemainderAsDiscount: false,
    },
    money,
  );
  // The screen counts used-up credit and what was written off as paid, but neither left the drawer.
  const uncashed = request.supplierId
    ? exact(purchase.creditApplied + writtenOff(data, purchase, totals.baseAmount))
    : 0;
  const paid = Math.min(totals.cash, totals.totalAmount);
  const paidBase = Math.min(totals.cashBase, totals.baseAmount);
  return {
    ...totals,
    cash: Math.max(cents(paid - fromBase(data, uncashed, money)), 0),
    cashBase: Math.max(exact(paidBase - uncashed), 0),
  };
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
