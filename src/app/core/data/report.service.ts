import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type { Language } from '../i18n/dictionary';
import type { CategoryProductStat, ReportSummary } from '../records/reports';
import type { CurrencyCode, Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

/** How the business did over some days, both ends included. */
@Service()
export class ReportService {
  private readonly api = inject(ApiService);

  getSummary(
    startDate: Day,
    endDate: Day,
    displayCurrency?: CurrencyCode | null,
    todaysRate?: number | null,
  ): Observable<ReportSummary> {
    const query = { startDate, endDate, displayCurrency, todaysRate };
    return this.api.get(path`/reports/summary${query}`);
  }

  /** `rate` is 1 for the base currency, else pounds per dollar. */
  exportPdf(
    startDate: Day,
    endDate: Day,
    lang: Language,
    currency: CurrencyCode,
    rate: number,
    storeName?: string | null,
  ): Observable<Blob> {
    const query = { startDate, endDate, lang, currency, rate, storeName };
    return this.api.getBlob(path`/reports/export-pdf${query}`);
  }

  /** Without an id the products that have no category. */
  getCategoryProducts(
    startDate: Day,
    endDate: Day,
    categoryId: number | null,
    displayCurrency: CurrencyCode,
    todaysRate: number,
  ): Observable<CategoryProductStat[] | null> {
    const query = { startDate, endDate, categoryId, displayCurrency, todaysRate };
    return this.api.get(path`/reports/category-products${query}`);
  }
}
