import type { CurrencyCode, DateTime, Day } from './values';

/** Why stock moved. The dictionary names each under `stockReason_` and the code. */
export type StockMovementReason =
  | 'OPENING_STOCK'
  | 'OPENING_STOCK_CORRECTION'
  | 'PURCHASE'
  | 'PURCHASE_RETURN'
  | 'PURCHASE_CANCEL'
  | 'SALE'
  | 'SALE_RETURN'
  | 'SALE_CANCEL'
  | 'FOUND'
  | 'DAMAGED'
  | 'LOSS'
  | 'MONTHLY_RECONCILIATION'
  | 'MANUFACTURING_PRODUCTION'
  | 'MANUFACTURING_CONSUMPTION'
  | 'COST_REVALUATION'
  | 'OWNER_WITHDRAWAL'
  | 'OWNER_WITHDRAWAL_UNDO'
  | 'MANUAL_CORRECTION'
  | 'OTHER';

/** One movement of a product's stock, in base units. Nothing edits it afterwards. */
export interface StockAdjustment {
  id: number;
  productName: string;
  /** Signed. */
  quantityChange: number;
  reason: StockMovementReason;
  note: string | null;
  createdAt: DateTime;
  stockAfter: number;
  /** Of one base unit, in `pricingCurrency`. */
  unitCost: number | null;
  pricingCurrency: CurrencyCode | null;
  /** The same in the base currency; readers without it take `unitCost`. */
  unitCostBase: number | null;
  /** The partner who took the goods. */
  shareholderName: string | null;
  /** On an undo: the movement it undoes. */
  referenceId: number | null;
}

export interface StockAdjustmentRequest {
  productId: number;
  /** Signed, in base units. */
  quantityChange: number;
  /** "MANUAL_CORRECTION" where nobody chose a reason. */
  reason: 'DAMAGED' | 'LOSS' | 'FOUND' | 'MANUAL_CORRECTION';
  note?: string | null;
  currencyRate: number;
}

/** Corrects the opening stock by what was counted, on top of later movements. */
export interface OpeningStockCountRequest {
  productId: number;
  countedQuantity: number;
  note?: string | null;
  currencyRate: number;
}

/** Rewrites the opening stock of a product that has not moved since. */
export interface OpeningStockCorrectionRequest {
  /** In the product's pricing currency. */
  costPrice: number;
  openingQuantity: number;
  /** Index of the packaging that `openingQuantity` counts. */
  openingPackagingIndex: number;
  /** Null keeps the stored one. */
  openingStockExpiryDate?: Day | null;
  currencyRate?: number | null;
}

/** Gives the stock on hand a new cost. */
export interface CostAdjustmentRequest {
  /** Of one base unit, in the product's pricing currency. */
  newCostPrice: number;
  currencyRate?: number | null;
  note?: string | null;
}

/** Goods that a partner takes at cost. */
export interface OwnerGoodsWithdrawalRequest {
  shareholderId: number;
  note?: string | null;
  currencyRate: number;
  /** Quantities negative, in base units. */
  items: { productId: number; quantityChange: number }[];
}

/** The stock card of one product over some days. Values are in the base currency; sums in and out have no sign. */
export interface ItemLedger {
  productName: string;
  barcode: string | null;
  baseUnit: string;
  startDate: Day;
  endDate: Day;
  openingQuantity: number;
  openingValue: number;
  totalIn: number;
  totalValueIn: number;
  totalOut: number;
  totalValueOut: number;
  closingQuantity: number;
  closingValue: number;
  /** The stock right now. */
  currentStock: number;
  inByReason: Partial<Record<StockMovementReason, number>> | null;
  outByReason: Partial<Record<StockMovementReason, number>> | null;
  /** Oldest first. */
  movements: ItemLedgerEntry[];
}

export interface ItemLedgerEntry {
  id: number;
  date: DateTime;
  reason: StockMovementReason;
  note: string | null;
  quantityChange: number;
  stockBefore: number;
  stockAfter: number;
  valueChange: number;
  /** The document that moved the stock; on an undo the movement it undoes. */
  referenceId: number | null;
}
