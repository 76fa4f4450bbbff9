import type { AccountImportResult } from './accounts';
import type { CurrencyCode, Day } from './values';

/** What the shop keeps and uses for years: a fridge, shelves, a van. */
export interface FixedAsset {
  id: number;
  name: string;
  /** One of the known categories or the user's own words. */
  category: string | null;
  purchaseDate: Day;
  /** In `currencyMode`. */
  purchaseCost: number | null;
  basePurchaseCost: number;
  /** None means the base currency. */
  currencyMode: CurrencyCode | null;
  currencyRate: number | null;
  /** Charged so far, in the base currency. */
  accumulatedDepreciation: number;
  /** What it is still worth in the books, in the base currency. */
  netBookValue: number | null;
  status: 'ACTIVE' | 'DISPOSED';
  /** It was the shop's already, so no cash was paid for it. */
  openingBalance: boolean | null;
}

/** Amounts in `currencyMode`. */
export interface FixedAssetRequest {
  name: string;
  category?: string | null;
  purchaseDate: Day;
  amount: number;
  usefulLifeMonths: number;
  /** What it is expected to fetch in the end. */
  residualValue?: number | null;
  openingBalance?: boolean | null;
  currencyMode: CurrencyCode;
  currencyRate: number;
}

/** Depreciation of one month in the base currency. */
export interface DepreciationScheduleEntry {
  /** "2026-03". */
  month: string;
  amount: number;
}

export interface FixedAssetDetail {
  asset: FixedAsset;
  /** The months charged so far. */
  schedule: DepreciationScheduleEntry[];
}

export interface DepreciationRun {
  assetsCharged: number;
  /** In the base currency. */
  totalPosted: number;
}

export interface Disposal {
  disposalDate: Day;
  /** What the shop received, in the base currency. */
  disposalProceeds: number;
  /** The money as it came in; without it the drawer counts the base currency. */
  amount?: number | null;
  currencyMode?: CurrencyCode | null;
  currencyRate?: number | null;
}

export type FixedAssetImportResult = AccountImportResult;
