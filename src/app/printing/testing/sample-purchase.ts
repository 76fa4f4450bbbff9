/*
 * Builds a purchase and its items, with the amounts worked out from quantities and costs, so that
 * changed items carry through to the purchase total.
 */
import type { Purchase, PurchaseItem } from '../../core/records/purchases';

export function samplePurchaseItem(change: Partial<PurchaseItem> = {}): PurchaseItem {
  // Changes are merged before the totals are derived, so a new quantity or cost counts: 24 × 2.5 =
  // 60. Spreading `item` last lets a total given by the caller win over the derived one.
  const item = {
    id: 1,
    productId: 1,
    productName: 'شاي سيلاني فاخر 500 غ',
    quantity: 24,
    packaging: null,
    baseUnit: 'piece',
    costPerItem: 2.5,
    expiryDate: '2028-05-01',
    ...change,
  };
  return {
    landedCostPerItem: item.costPerItem,
    totalCost: item.quantity * item.costPerItem,
    ...item,
  };
}

/** Goods bought on account for $150, of which $40 are paid, unless told otherwise. */
export function samplePurchase(change: Partial<Purchase> = {}): Purchase {
  const items = change.items ?? [
    samplePurchaseItem(),
    samplePurchaseItem({
      id: 2,
      productName: 'Sparkling water 330 ml',
      quantity: 10,
      packaging: { id: 4, name: 'box', barcode: null, conversionFactor: 12 },
      costPerItem: 9.6,
      expiryDate: null,
    }),
  ];
  // 60 + 96 - 6 = 150, where 6 is the discount of 5 and the rounding of 1. It is fixed: another
  // `discountAmount` in `change` does not move the total.
  const baseAmount = items.reduce((sum, item) => sum + item.totalCost, 0) - 6;
  // The supplier's balance fits the default items: 200 + 150 - 40 = 310.
  return {
    id: 214,
    type: 'PURCHASE',
    status: 'RECEIVED',
    purchaseDate: '2027-03-07T08:40:00',
    username: 'admin',
    supplierId: 3,
    supplierName: 'شركة الشام للتوزيع',
    originalPurchaseId: null,
    originalPurchaseStatus: null,
    returnIds: [],
    currencyMode: 'USD',
    currencyRate: 1,
    totalAmount: baseAmount,
    baseAmount,
    discountType: 'FIXED',
    discountValue: 5,
    discountAmount: 5,
    roundingAmount: -1,
    paidAmount: 40,
    paidAmountDisplayTotal: 40,
    creditApplied: 0,
    writeOffs: [],
    paymentStatus: 'PARTIAL',
    returnedAmount: 0,
    returnedDebtReduction: 0,
    extraCosts: [],
    extraCostsAmountDisplay: 0,
    supplierBalanceBefore: 200,
    supplierBalanceAfter: 310,
    notes: null,
    editable: true,
    revisionCount: 0,
    lastRevisedAt: null,
    ...change,
    items,
  };
}
