import type { SoldPackaging } from './sales';
import type { Revised } from './server';
import type { CurrencyCode, DateTime, Day, DiscountType, PaymentStatus } from './values';

/**
 * A purchase, or a return to the supplier. Amounts are in the base currency, except `totalAmount`
 * and the fields with "Display", which are in the purchase's own.
 */
export interface Purchase extends Revised {
  /** One number range for purchases and returns. */
  id: number;
  type: 'PURCHASE' | 'RETURN';
  status: PurchaseStatus;
  purchaseDate: DateTime;
  username: string;
  /** None: bought for cash. */
  supplierId: number | null;
  supplierName: string | null;
  originalPurchaseId: number | null;
  /** On a return, fixed when it is made: "CANCELLED" marks the reversal of a cancelled purchase. */
  originalPurchaseStatus: PurchaseStatus | null;
  returnIds: number[];
  currencyMode: CurrencyCode;
  currencyRate: number;
  totalAmount: number;
  /** Owed to the supplier after discount and rounding, without extra costs. */
  baseAmount: number;
  discountType: DiscountType;
  /** As entered: percent, or an amount in the purchase's currency. */
  discountValue: number | null;
  discountAmount: number;
  /** Signed. */
  roundingAmount: number;
  /** Cash, credit applied, payments tied to it and write-offs. */
  paidAmount: number;
  paidAmountDisplayTotal: number;
  creditApplied: number;
  writeOffs: { amount: number; effectiveDate: Day; note: string | null }[];
  paymentStatus: PaymentStatus;
  returnedAmount: number;
  returnedDebtReduction: number;
  /** What other exchange rates have made of the open remainder since, in base. */
  revaluedBy?: number | null;
  extraCosts: PurchaseExtraCost[];
  extraCostsAmountDisplay: number;
  /** The supplier's balance around the purchase, kept with it. */
  supplierBalanceBefore: number | null;
  supplierBalanceAfter: number | null;
  notes: string | null;
  editable: boolean;
  revisionCount: number;
  lastRevisedAt: DateTime | null;
  /** Empty on the reversal of a cancelled purchase. */
  items: PurchaseItem[];
}

export type PurchaseStatus = 'RECEIVED' | 'CANCELLED';

/** A line of a purchase. Quantity and costs are per packaging, costs in the base currency. */
export interface PurchaseItem {
  id: number;
  productId: number;
  productName: string;
  quantity: number;
  /** None: bought in the base unit. */
  packaging: SoldPackaging | null;
  baseUnit: string;
  costPerItem: number;
  /** With its share of discount and extra costs. */
  landedCostPerItem: number;
  totalCost: number;
  expiryDate: Day | null;
}

/** Such as transport: paid in cash, never owed to the supplier. */
export interface PurchaseExtraCost {
  /** None: a new one. */
  id?: number | null;
  label: string;
  /** In the purchase's currency. */
  amount: number;
}

/** A new purchase, or a posted one as it should have been. */
export interface PurchaseRequest {
  supplierId?: number | null;
  notes?: string | null;
  /** Only when back-dated or moved. */
  purchaseDate?: DateTime | null;
  /** The currency of the purchase; the amounts below are in it. */
  currencyMode: CurrencyCode;
  currencyRate: number;
  /** New purchases only. */
  shiftId?: number | null;
  /** Left out: paid in full. */
  paidAmount?: number | null;
  /**
   * Corrections only: the part of it that was credit and no cash when the form was opened. In the base currency,
   * as the purchase had it.
   */
  creditApplied?: number | null;
  discountType: DiscountType;
  discountValue?: number | null;
  /** New purchases only, when the total was rounded by hand. */
  amountToPay?: number | null;
  extraCosts?: PurchaseExtraCost[] | null;
  items: PurchaseRequestItem[];
}

/** Quantity and amounts are per packaging. */
export interface PurchaseRequestItem {
  /** A line that stands already. */
  id?: number | null;
  productId: number;
  quantity: number;
  /** In the base currency. */
  costPerItem: number;
  /** As typed, for a product priced in the other currency. */
  costPerItemNative?: number | null;
  packagingId?: number | null;
  /** Becomes the selling price; in the base currency, new purchases only. */
  sellingPriceOverride?: number | null;
  expiryDate?: Day | null;
}

export interface PurchaseEditIssue {
  code: 'INSUFFICIENT_STOCK' | 'NO_STOCK_HISTORY' | 'STOCK_TOUCHED_SINCE';
  productName: string;
  message: string;
}

export interface PurchaseCancelRequest {
  /** Books the reversal on the purchase's own day. */
  backdateToOriginal?: boolean | null;
}

export interface ReturnablePurchaseItem {
  purchaseItemId: number;
  productName: string;
  packaging: { name: string } | null;
  originalQuantity: number;
  alreadyReturned: number;
  availableToReturn: number;
  /** In the base currency. */
  costPerItem: number;
}

export interface PurchaseReturnRequest {
  items: { purchaseItemId: number; quantity: number }[];
  reason?: string | null;
}

/** The one unfinished purchase kept on the device. */
export interface PurchaseDraft {
  version: 1;
  /** UTC. */
  savedAt: string;
  supplierId: number | null;
  supplierName: string | null;
  items: PurchaseDraftLine[];
  purchaseDate: Day | null;
  paidAmountInput: number | null;
  discountType: DiscountType;
  discountValue: number | null;
  extraCosts: { label: string; amount: number | null }[];
  currencyMode: CurrencyCode | null;
  currencyRate: number | null;
  /** The key that this entry is sent with, whichever window does it: it is booked once. */
  entryKey: string;
  /** It was sent as it stands here, and may be recorded. */
  isSent: boolean;
  /** Keys that it was sent with before it was changed. Without an answer, that may be recorded. */
  unanswered: string[];
}

/** A line as the entry form holds it; amounts in the currency that the line is entered in. */
export interface PurchaseDraftLine {
  productId: number | null;
  quantity: number | null;
  costPerItem: number | null;
  packagingId: number | null;
  sellingPriceOverride: number | null;
  expiryDate: Day | null;
}
