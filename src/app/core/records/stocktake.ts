import type { CurrencyCode, DateTime } from './values';

/** A count of the whole stock. Opening it freezes what should be there; approving it corrects the stock. */
export interface StocktakeSession {
  id: number;
  status: 'OPEN' | 'APPROVED' | 'CANCELLED';
  openedAt: DateTime;
  openedBy: string | null;
  approvedBy: string | null;
  closedAt: DateTime | null;
  note: string | null;
  /** By name. */
  items: StocktakeSessionItem[];
  /** Once approved. */
  adjustments?: StocktakeSessionAdjustment[];
}

/** A session as the history lists it. */
export interface StocktakeSummary extends Omit<StocktakeSession, 'items' | 'adjustments'> {
  adjustedProducts: number;
  totalProducts: number;
  /** What the corrections were worth, in the base currency. */
  netImpactBase: number;
}

/** Quantities count base units. */
export interface StocktakeSessionItem {
  productId: number;
  productName: string;
  barcode: string | null;
  categoryId: number | null;
  categoryName: string | null;
  baseUnit: string | null;
  /** Of one base unit, in `pricingCurrency`. */
  costPrice: number;
  pricingCurrency: CurrencyCode | null;
  /** On hand when the session was opened. */
  expectedQty: number;
  packagingOptions?: { packagingId: number; name: string; conversionFactor: number }[];
  /** Null: counted as expected. */
  actualQty: number | null;
  /** On hand at the moment of the count. */
  liveQtyAtApproval: number | null;
}

export interface StocktakeSessionAdjustment {
  productId: number;
  /** Signed. */
  quantityChange: number;
  stockBefore: number;
  unitCostBase: number;
  pricingCurrency: CurrencyCode | null;
}

export interface StocktakeOpenRequest {
  note?: string | null;
  currencyRate: number;
}

export interface StocktakeSubmitRequest {
  items: StocktakeCount[];
  currencyRate: number;
}

/** A product that was counted, whether or not the count differs from `expectedQty`. */
export interface StocktakeCount {
  productId: number;
  /** In base units. */
  actualQuantity: number;
  /** Seconds since the count was typed: no clock but the store's own counts. */
  countedAgo?: number | null;
}
