/*
 * Loads the figures of the day and holds them as signals for a page to show. `load` drops its
 * replies still under way, then sends four requests of its own while two `AlertList`s fetch
 * theirs. Each reply fills its own signal on arrival, so for a while new figures can stand beside
 * older ones. The stats alone decide `loading` and `failed`. The owner has to call `end` when it
 * goes.
 */
import { computed, signal } from '@angular/core';
import { Subscription } from 'rxjs';

import type { DashboardService } from '../../core/data/dashboard.service';
import type { CurrencyService } from '../../core/money/currency.service';
import type { CashDrawerRow } from '../../core/records/cash';
import type { Product } from '../../core/records/catalogue';
import type { BusinessMetrics, DashboardStats, ExpiryAlert } from '../../core/records/dashboard';
import type { Sale } from '../../core/records/sales';
import type { CurrencyCode } from '../../core/records/values';
import { AlertList } from './alerts/alert-list';
import { EXPIRY_ALERT_WITHIN_DAYS, LOW_STOCK_THRESHOLD } from './alerts/alert-severity';

/** Figures keep the currency they were asked for in: the till may show another one by now. */
type InCurrency<Figures> = Figures & { currency: CurrencyCode };

/** The figures of the day. Each comes by itself, and only those asked for last count. */
export class DayFigures {
  /**
   * Null until the first reply. `load` doesn't clear it, so earlier figures survive a reload, even
   * one that fails.
   */
  readonly stats = signal<InCurrency<DashboardStats> | null>(null);
  readonly businessMetrics = signal<InCurrency<BusinessMetrics> | null>(null);
  readonly todayTransactions = signal<readonly Sale[]>([]);
  readonly cashDrawer = signal<readonly CashDrawerRow[]>([]);
  readonly lowStock: AlertList<Product>;
  readonly expiryAlerts: AlertList<ExpiryAlert>;

  readonly loading = signal(true);
  readonly failed = signal(false);

  /** Worth a look even before any cash has moved. */
  readonly hasDrawer = computed(() => {
    // Before the metrics arrive both fields are undefined and only the rows count. Later, credit
    // sales of 5 are enough without a single row.
    const { todayCreditSales, todayPurchaseCredit } = this.businessMetrics() ?? {};
    return this.cashDrawer().length > 0 || !!(todayCreditSales || todayPurchaseCredit);
  });
  readonly totalExpiryAlerts = computed(() => {
    // The defaults make the total 0 until the metrics arrive; one expired batch and none expiring
    // soon make 1.
    const { expiredBatchesCount = 0, expiringSoonBatchesCount = 0 } = this.businessMetrics() ?? {};
    return expiredBatchesCount + expiringSoonBatchesCount;
  });
  readonly totalStockAlerts = computed(() => {
    const { lowStockProductsCount = 0, outOfStockProductsCount = 0 } = this.businessMetrics() ?? {};
    return lowStockProductsCount + outOfStockProductsCount;
  });

  /**
   * Starts out empty so that the first `load` has something to unsubscribe.
   */
  private requests = new Subscription();

  constructor(
    private readonly dashboard: DashboardService,
    private readonly money: CurrencyService,
  ) {
    this.lowStock = new AlertList({
      name: 'low stock products',
      fetch: (page) => dashboard.getLowStockProducts(LOW_STOCK_THRESHOLD, page),
      isUrgent: ({ quantityInStock }) => quantityInStock === 0,
    });
    this.expiryAlerts = new AlertList({
      name: 'expiry alerts',
      fetch: (page) => dashboard.getExpiryAlerts(EXPIRY_ALERT_WITHIN_DAYS, page),
      isUrgent: ({ severity }) => severity === 'EXPIRED' || severity === 'CRITICAL',
    });
  }

  load(): void {
    this.requests.unsubscribe();
    // A closed `Subscription` cancels at once whatever is added to it, so each load needs a new
    // one.
    this.requests = new Subscription();
    this.loading.set(true);
    this.failed.set(false);
    // Read once for the whole load. Read inside the callbacks, the mode could already differ from
    // the currency the amounts came in.
    const currency = this.money.getModeValue();
    const rate = this.money.getRateValue();
    const { dashboard, requests } = this;

    requests.add(
      dashboard.getDashboardStats(currency, rate).subscribe({
        next: (stats) => {
          this.stats.set({ ...stats, currency });
          this.loading.set(false);
        },
        error: (error: unknown) => {
          console.error('Error loading stats:', error);
          this.failed.set(true);
          this.loading.set(false);
        },
      }),
    );
    requests.add(
      dashboard.getBusinessMetrics(currency, rate).subscribe({
        next: (metrics) => this.businessMetrics.set({ ...metrics, currency }),
        error: (error: unknown) => console.error('Error loading business metrics:', error),
      }),
    );
    requests.add(
      dashboard.getTodayTransactions().subscribe({
        next: (sales) => this.todayTransactions.set(sales),
        error: (error: unknown) => console.error('Error loading today transactions:', error),
      }),
    );
    requests.add(
      dashboard.getCashDrawer().subscribe({
        next: (rows) => this.cashDrawer.set(rows),
        // Passes silently: the earlier rows stay, and `hasDrawer` can still be true through the
        // metrics.
        error: () => undefined,
      }),
    );
    // The lists run outside `requests`, which is why `end` has to end them separately.
    this.lowStock.load();
    this.expiryAlerts.load();
  }

  /** The page has gone. */
  end(): void {
    this.requests.unsubscribe();
    this.lowStock.end();
    this.expiryAlerts.end();
  }
}
