/*
 * Fetches the figures, sales, stock warnings and cash rows of an overview page, each with a GET of
 * its own. Nothing is cached or combined here, so the parts can arrive in any order and fail
 * separately. The stock and expiry lists come from the product addresses, the others from those of
 * the dashboard.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { CashDrawerRow } from '../records/cash';
import type { Product } from '../records/catalogue';
import type { BusinessMetrics, DashboardStats, ExpiryAlert } from '../records/dashboard';
import type { Sale } from '../records/sales';
import type { PagedResult } from '../records/server';
import type { CurrencyCode, Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** The day at a glance. Without a display currency the figures come in base. */
@Service()
export class DashboardService {
  private readonly api = inject(ApiService);

  getDashboardStats(
    displayCurrency?: CurrencyCode | null,
    todaysRate?: number | null,
  ): Observable<DashboardStats> {
    return this.api.get(path`/dashboard/stats${{ displayCurrency, todaysRate }}`);
  }

  getBusinessMetrics(
    displayCurrency?: CurrencyCode | null,
    todaysRate?: number | null,
  ): Observable<BusinessMetrics> {
    return this.api.get(path`/dashboard/business-metrics${{ displayCurrency, todaysRate }}`);
  }

  getTodayTransactions(): Observable<Sale[]> {
    // No date is sent, so the server decides which day is today.
    return this.api.get('/dashboard/today-transactions');
  }

  getLowStockProducts(threshold = 10, page = 0, size = 10): Observable<PagedResult<Product>> {
    // Pages count from 0: without arguments this asks for threshold 10 and the first 10 products.
    return this.api.get(path`/products/low-stock${{ threshold, page, size }}`);
  }

  getExpiryAlerts(withinDays = 30, page = 0, size = 10): Observable<PagedResult<ExpiryAlert>> {
    // A call with 7 asks for withinDays 7, page 0 and size 10.
    return this.api.get(path`/products/expiry-alerts${{ withinDays, page, size }}`);
  }

  /** One row per currency; without a date today's. */
  getCashDrawer(
    date?: Day | null,
    businessDayStartHour?: number,
    openHour?: number | null,
  ): Observable<CashDrawerRow[]> {
    // The arguments are positional: to give only an opening hour of 9, pass null, undefined and 9,
    // since the start hour does not take null.
    return this.api.get(path`/dashboard/cash-drawer${{ date, businessDayStartHour, openHour }}`);
  }
}
