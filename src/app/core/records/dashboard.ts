import type { CurrencyCode, Day } from './values';

/** The cash the shop should have, all days together. */
export interface DashboardStats {
  /** In the display currency asked for; null for whoever may not read it. */
  totalSafeBalance: number | null;
  /** Each in its own currency; may be negative. */
  safeBalanceByCurrency: { currency: CurrencyCode; amount: number }[];
}

/**
 * Today's figures, in the display currency asked for, except those that say base. Null for whoever may
 * not read them.
 */
export interface BusinessMetrics {
  todayRevenue: number;
  /** Before expenses. */
  todayProfit: number;
  /** After expenses, stock lost and found, and exchange results. */
  todayNetProfit: number;
  todayOperatingExpenses: number;
  todayWastageCost: number;
  todayInventoryGain: number;
  /** Above 0 a gain. */
  todayFxGainLoss: number;
  todayPurchases: number;
  todayCashCollected: number;
  /** Base currency: left owing today, by clients and to suppliers. */
  todayCreditSales: number;
  todayPurchaseCredit: number;
  /** Base currency: owed in all, by clients and to suppliers. */
  outstandingClientDebt: number;
  outstandingSupplierDebt: number;
  todayItemsSold: number;
  todayTransactions: number;
  todayPurchasesCount: number;
  lowStockProductsCount: number;
  outOfStockProductsCount: number;
  expiredBatchesCount: number;
  expiringSoonBatchesCount: number;
}

export type ExpirySeverity = 'EXPIRED' | 'CRITICAL' | 'WARNING' | 'SOON';

/** A batch with stock left that has expired or soon will. */
export interface ExpiryAlert {
  productName: string;
  categoryName: string | null;
  quantity: number;
  baseUnit: string;
  expiryDate: Day;
  /** 0 today, negative once expired. */
  daysUntilExpiry: number;
  severity: ExpirySeverity;
}

/** What the bell in the top bar tells. */
export interface NotificationSummary {
  expiredBatchesCount: number;
  criticalBatchesCount: number;
  outOfStockCount: number;
  /** The most urgent ones, fewer than counted above. */
  recentAlerts: NotificationAlert[];
}

export interface NotificationAlert {
  type: 'OUT_OF_STOCK' | ExpirySeverity;
  /** The product's name. */
  title: string;
  /** Quantity and expiry in English, "12 kg · 3 days left (2026-12-22)". */
  subtitle: string;
  color: 'red' | 'yellow' | 'blue';
  /** JSON text that may hold `expiryDate`. */
  actionPayload: string;
}
