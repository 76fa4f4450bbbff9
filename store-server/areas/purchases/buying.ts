/*
 * Records a purchase: it reckons the totals, spreads the costs over the goods, stores the document
 * and writes it into the stock, cash and ledger journals. Extra costs such as transport are booked
 * as expenses of their own, tied to the purchase by its id, and are read back when the ledger
 * entry is written. Posting is a separate step that takes how the purchase stood before, so that a
 * corrected purchase can go through it too. The steps share the purchase object, and posting fills
 * in its supplier balances.
 */
import type {
  PurchaseExtraCost,
  PurchaseRequest,
  PurchaseRequestItem,
} from '../../../src/app/core/records/purchases';
import { addCash, addEntry, addStock } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import {
  businessDate,
  denomination,
  exact,
  isNothing,
  sum,
  toBase,
  type Denomination,
} from '../../money.ts';
import { badRequest } from '../../refusals.ts';
import { find } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';
import { findAccount } from '../accounts/data.ts';
import { clearedOn, lineTotal, noteSettled } from '../accounts/invoices.ts';
import { balanceFor, creditFor, invoiceOnAccount, notPosted } from '../accounts/on-account.ts';
import { shiftFor } from '../cash/data.ts';
import { recordExpense } from '../cash/expenses.ts';
import { findProduct, keepsStock } from '../catalogue/data.ts';
import { workOutTotals } from '../sales/totals.ts';
import { placeOfCounts, trustCounts } from '../stock/counts.ts';
import { seenEntry } from '../stock/mistakes.ts';
import { explainFoundBy } from '../stock/uncounted.ts';
import { CostCorrection } from './correcting.ts';
import { landCosts, noteCosts, setSellingPrices } from './costs.ts';
import {
  baseQuantity,
  documentOf,
  extraCostsOf,
  goodsOf,
  landedTotal,
  pricedCost,
  supplierOf,
  type StoredPurchase,
  type StoredPurchaseItem,
} from './data.ts';

export function recordPurchase(shop: Shop, request: PurchaseRequest): StoredPurchase {
  const { data, now, user } = shop;
  const money = denomination(data, request.currencyMode, request.currencyRate);
  const partyId = request.supplierId ?? null;
  if (partyId !== null) findAccount(data, { side: 'supplier', id: partyId });
  const date = businessDate(shop, request.purchaseDate);

  const items = request.items.map((item) => newItem(data, item));
  // A value sent along with the type NONE is dropped, so that none is stored with the purchase.
  const discountValue = request.discountType === 'NONE' ? null : (request.discountValue ?? null);
  const subtotalBase = sum(items, lineTotal);
  // Nothing left unpaid is forgiven here: it stays open and goes onto the supplier's account in
  // postPurchase.
  const totals = workOutTotals(
    data,
    {
      subtotalBase,
      discountType: request.discountType,
      discountValue,
      amountToCharge: request.amountToPay ?? null,
      paidAmount: request.paidAmount ?? null,
      tolerance: 0,
      settleRemainderAsDiscount: false,
    },
    money,
  );
  const extraCosts = request.extraCosts ?? [];
  const costs = { discount: totals.discountAmount, extraCosts: totalOf(data, extraCosts, money) };
  // The discount has to be known by now, so the totals come first. newItem leaves landedCost at 0,
  // and it must be filled in before postPurchase reads it for the stock.
  landCosts(data, items, request.items, costs, money);
  noteCosts(data, items);
  setSellingPrices(shop, items, request.items, money);

  // Cash is capped at the total: 100 handed over for a purchase of 90 is stored as 90. The credit
  // applied and the supplier balances are only starting values, which postPurchase replaces when
  // there is a supplier.
  const purchase: StoredPurchase = {
    id: newId(data, 'purchase'),
    type: 'PURCHASE',
    cancelled: false,
    date,
    createdAt: now,
    username: user.username,
    partyId,
    originalId: null,
    reversal: false,
    ...money,
    subtotalBase,
    discountType: request.discountType,
    discountValue,
    discountAmount: totals.discountAmount,
    roundingAmount: totals.roundingAmount,
    totalAmount: totals.totalAmount,
    baseAmount: totals.baseAmount,
    cash: Math.min(totals.cash, totals.totalAmount),
    cashBase: Math.min(totals.cashBase, totals.baseAmount),
    creditApplied: 0,
    remainder: 0,
    paymentStatus: 'PAID',
    debtReduction: 0,
    writeOffUndone: 0,
    supplierBalanceBefore: null,
    supplierBalanceAfter: null,
    notes: request.notes?.trim() || null,
    shiftId: shiftFor(shop, date),
    revisionCount: 0,
    lastRevisedAt: null,
    items,
  };
  data.purchases.add(purchase);
  // Before postPurchase, which looks up these expenses to reckon what does not belong in the value
  // of the stock.
  for (const cost of extraCosts) payExtraCost(shop, purchase, cost);
  const seen = seenEntry(shop, { invoice: purchase, goods: goodsOf(items) });
  // Goods that were counted, and perhaps sold, before they were entered cost what they would if they had been.
  const correction = new CostCorrection(
    shop,
    seen.map(({ item }) => item.productId),
  );
  // The correction is created before the journals change and booked after them, so this call has
  // to stay between the two. A new purchase stood nowhere before, hence notPosted.
  postPurchase(shop, purchase, notPosted, placeOfCounts(data, seen));
  trustCounts(shop, seen, { isCostedAnew: true });
  explainFoundBy(shop, date, goodsOf(items));
  correction.book({ referenceId: purchase.id });
  return purchase;
}

/** In base. */
export const totalOf = (data: StoreData, costs: PurchaseExtraCost[], money: Denomination): number =>
  sum(costs, ({ amount }) => toBase(data, amount, money));

/** Such as transport: out of the drawer, and never owed to the supplier. */
export function payExtraCost(shop: Shop, purchase: StoredPurchase, cost: PurchaseExtraCost): void {
  const { id: purchaseId, shiftId } = purchase;
  recordExpense(shop, extraCostExpense(purchase, cost), { purchaseId, shiftId });
}

/**
 * The expense takes the currency, rate and date of the purchase, so both are converted alike and
 * fall on the same day.
 */
export const extraCostExpense = (
  { currencyMode, currencyRate, date }: StoredPurchase,
  { label, amount }: PurchaseExtraCost,
) => ({
  category: 'PurchaseCost',
  amount,
  currencyMode,
  currencyRate,
  notes: label,
  expenseDate: date,
});

/**
 * Names, barcode and conversion factor are copied, so the document keeps them when the product is
 * edited later. The quantity counts packagings where one is chosen and base units otherwise. The
 * costs start at 0 and are worked out once the whole purchase is known.
 */
export function newItem(data: StoreData, item: PurchaseRequestItem): StoredPurchaseItem {
  const product = findProduct(data, item.productId);
  const packaging = item.packagingId
    ? find(product.packagings, item.packagingId, 'Packaging', product.name)
    : null;
  return {
    id: newId(data, 'purchaseItem'),
    originalItemId: null,
    productId: product.id,
    productName: product.name,
    customName: null,
    packaging: packaging && {
      id: packaging.id,
      name: packaging.name,
      barcode: packaging.barcode,
      conversionFactor: packaging.conversionFactor,
    },
    baseUnit: product.baseUnit,
    quantity: item.quantity,
    unitPrice: exact(item.costPerItem),
    landedCost: 0,
    averaged: { cost: 0, currency: null },
    isStocked: keepsStock(product),
    expiryDate: item.expiryDate ?? null,
  };
}

/**
 * Writes a purchase into the journals, and what it leaves open onto the supplier's account. `before` is
 * how it stood there until it was corrected.
 */
export function postPurchase(
  shop: Shop,
  purchase: StoredPurchase,
  before = notPosted,
  place?: number,
): void {
  const { data } = shop;
  const { id, date, shiftId, currencyMode, currencyRate, baseAmount, cashBase } = purchase;
  const supplier = supplierOf(purchase);
  // With a total of 100 and 60 paid, 40 stays open. Without a supplier there is no account to put
  // it on, so the purchase must be paid in full.
  const open = exact(baseAmount - cashBase);
  if (!supplier && !isNothing(open)) {
    throw badRequest({
      en: 'What is not paid now needs a supplier who is owed it.',
      ar: 'اختر المورد الذي يُسجَّل له الباقي.',
    });
  }
  if (supplier) {
    // Read before the entry below puts this purchase on the account. A balance of 10 with 40 left
    // open is stored as 10 before and 50 after.
    const balance = exact(
      balanceFor(data, supplier, purchase) + clearedOn(data, 'supplier', purchase),
    );
    purchase.creditApplied = creditFor(open, balance, before);
    purchase.supplierBalanceBefore = balance;
    purchase.supplierBalanceAfter = exact(balance + open);
  }

  const document = documentOf(purchase);
  // Lines that are not stocked, such as services, move no goods. landedCost is for one unit as
  // bought, so a box of 6 that cost 12 enters at 2 for each piece.
  for (const item of purchase.items.filter(({ isStocked }) => isStocked)) {
    addStock(shop, document, {
      productId: item.productId,
      reason: 'PURCHASE',
      referenceId: id,
      date,
      quantity: baseQuantity(item),
      unitCostBase: item.landedCost / (item.packaging?.conversionFactor ?? 1),
      value: landedTotal(item),
      priced: pricedCost(item),
      expiryDate: item.expiryDate,
      place,
    });
  }
  // Negative, because the money leaves the drawer.
  addCash(shop, document, {
    kind: 'PURCHASE',
    date,
    shiftId,
    currency: currencyMode,
    amount: -purchase.cash,
    baseAmount: -cashBase,
  });
  const extraCosts = sum(extraCostsOf(data, purchase), (expense) => expense.baseAmount);
  // Neither a total rounded by hand nor the transport of free goods adds to the value of the stock.
  const unlanded = exact(purchase.roundingAmount + (purchase.subtotalBase === 0 ? extraCosts : 0));
  // Both debits together make the total. For 100 with 2 of rounding and 60 paid, 98 goes to 1300
  // and 2 to 5250 against 60 from cash, and the supplier's lines must carry the other 40. For free
  // goods with 5 of transport, 1300 gets -5 and 5250 gets 5.
  addEntry(shop, document, {
    entryDate: date,
    referenceType: 'PURCHASE',
    referenceId: id,
    currencyMode,
    currencyRate,
    lines: [
      debit('1300', baseAmount - unlanded, 'InventoryReceived'),
      debit('5250', unlanded, 'InventoryDiscrepancyOffset'),
      credit('1100', cashBase, 'CashPaidToSupplier'),
      ...(supplier ? invoiceOnAccount(data, supplier, 'ApCreated', purchase, before) : []),
    ],
  });
  noteSettled(data, 'supplier', id);
}
