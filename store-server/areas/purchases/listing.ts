/*
 * Builds the answers that the purchase routes give, out of stored purchases and what has happened
 * to them since. A list first picks its rows with findPurchases and then turns each into a reply
 * with purchaseReply, which joins the stored row with its settlement, its extra costs and its
 * write-offs. Nothing here changes the data.
 */
import type { Purchase } from '../../../src/app/core/records/purchases';
import { cents, exact, fromBase, oldestFirst, sum } from '../../money.ts';
import type { Query } from '../../routes.ts';
import type { StoreData } from '../../state.ts';
import { traded } from '../accounting/trade.ts';
import { adjustmentsOn, lineTotal, Settlements } from '../accounts/invoices.ts';
import { extraCostsOf, type StoredPurchase } from './data.ts';
import { isEditable } from './editing.ts';

/** Purchases as the screens see them. */
export function purchaseReply(
  data: StoreData,
  purchase: StoredPurchase,
  settlements = new Settlements(data, 'supplier'),
): Purchase {
  // What was paid, returned or forgiven is worked out from the settlement, not stored on the
  // purchase. Paid and written-off amounts come separately and are added for the reply: 9 paid and
  // 1 forgiven give a paidAmount of 10. Callers with many rows pass one Settlements in; a single
  // reply makes its own.
  const settled = settlements.of(purchase);
  const extraCosts = extraCostsOf(data, purchase);
  // Write-offs are held in base, while paidNative is in the currency of the purchase, so they are
  // converted before the two are added.
  const writtenOff = fromBase(data, settled.writtenOff, purchase);
  return {
    id: purchase.id,
    type: purchase.type,
    status: purchase.cancelled ? 'CANCELLED' : 'RECEIVED',
    purchaseDate: purchase.date,
    username: purchase.username,
    supplierId: purchase.partyId,
    supplierName: data.suppliers.find(({ id }) => id === purchase.partyId)?.name ?? null,
    originalPurchaseId: purchase.originalId,
    originalPurchaseStatus:
      purchase.originalId === null ? null : purchase.reversal ? 'CANCELLED' : 'RECEIVED',
    returnIds: settled.returns.map(({ id }) => id),
    currencyMode: purchase.currencyMode,
    currencyRate: purchase.currencyRate,
    totalAmount: purchase.totalAmount,
    baseAmount: purchase.baseAmount,
    discountType: purchase.discountType,
    discountValue: purchase.discountValue,
    discountAmount: purchase.discountAmount,
    roundingAmount: purchase.roundingAmount,
    paidAmount: exact(settled.paid + settled.writtenOff),
    paidAmountDisplayTotal: cents(settled.paidNative + writtenOff),
    creditApplied: purchase.creditApplied,
    writeOffs: writeOffs(data, purchase),
    paymentStatus: settled.status,
    returnedAmount: settled.returned,
    returnedDebtReduction: settled.debtReduction,
    revaluedBy: purchase.revalued?.amount ?? null,
    extraCosts: extraCosts.map(({ id, notes, amount }) => ({ id, label: notes ?? '', amount })),
    extraCostsAmountDisplay: sum(extraCosts, (expense) => expense.amount),
    supplierBalanceBefore: purchase.supplierBalanceBefore,
    supplierBalanceAfter: purchase.supplierBalanceAfter,
    notes: purchase.notes,
    editable: isEditable(purchase, settled),
    revisionCount: purchase.revisionCount,
    lastRevisedAt: purchase.lastRevisedAt,
    // The reversal of a cancelled purchase is told by the purchase itself.
    items: (purchase.reversal ? [] : purchase.items).map((item) => ({
      id: item.id,
      productId: item.productId,
      productName: item.productName,
      quantity: item.quantity,
      packaging: item.packaging,
      baseUnit: item.baseUnit,
      costPerItem: item.unitPrice,
      landedCostPerItem: exact(item.landedCost),
      totalCost: lineTotal(item),
      expiryDate: item.expiryDate,
    })),
  };
}

/**
 * Exchange differences are adjustments too, but nobody forgave them, so they stay out of the list.
 * The first ten characters of the date are its day.
 */
const writeOffs = (data: StoreData, purchase: StoredPurchase): Purchase['writeOffs'] =>
  adjustmentsOn(data, 'supplier', purchase)
    .filter(({ type }) => type !== 'FX_DIFFERENCE')
    .map(({ amount, date, note }) => ({ amount, effectiveDate: date.slice(0, 10), note }));

/** The purchases and returns that a list asks for, newest first. */
export function findPurchases(data: StoreData, query: Query): StoredPurchase[] {
  // An undefined criterion leaves that field unfiltered. Without the flag only the reversing
  // entries are hidden; the cancelled purchases themselves stay, marked CANCELLED by their reply.
  return data.purchases
    .where({
      date: query.span('startDate', 'endDate'),
      partyId: query.num('supplierId') ?? undefined,
      reversal: query.flag('includeCancelReversals') ? undefined : false,
    })
    .sort(oldestFirst)
    .reverse();
}

/** What was bought and kept, in base. */
export const totalBought = (data: StoreData, supplierId: number | null): number =>
  traded(data.purchases, data.purchases.where({ partyId: supplierId ?? undefined })).total;
