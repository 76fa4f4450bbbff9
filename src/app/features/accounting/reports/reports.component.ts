/*
 * Holds the chosen period, asks for its report and hands the answer to the view. Each request goes
 * through one subject, whose pipeline drops an older request as soon as a newer one is made, so
 * the report, loading and failed signals follow the latest question. A request is made at the
 * start, through loadReport, and when the currency mode or the rate changes. The safe's balance
 * comes from a separate call and does not hold up the report.
 */
import { Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ChartColumn } from 'lucide';
import { catchError, combineLatest, EMPTY, map, skip, Subject, switchMap } from 'rxjs';

import { DashboardService } from '../../../core/data/dashboard.service';
import { ExpenseCategoryService } from '../../../core/data/expense-category.service';
import { ReportService } from '../../../core/data/report.service';
import { calendarDayKey } from '../../../core/days/days';
import { periodRange } from '../../../core/days/period-range';
import { accountingTexts } from '../../../core/i18n/accounting-texts';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import { purchasingTexts } from '../../../core/i18n/purchasing-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { CategoryRevenue } from '../../../core/records/reports';
import type { Day } from '../../../core/records/values';
import { IconDirective } from '../../../ui/icon/icon.directive';
import {
  DayRangeComponent,
  type PeriodChoice,
} from '../../../ui/list/day-range/day-range.component';
import { StateComponent } from '../../../ui/state/state.component';
import { CategoryDrilldownComponent } from './category-drilldown.component';
import { ReportExportComponent } from './report-export.component';
import type { ReportAsked, ShownReport } from './report-figures';
import { ReportViewComponent } from './report-view.component';
import { StockAdjustmentsModalComponent } from './stock-adjustments-modal.component';

// Runs when the module is loaded, thus before a component is created that looks up these texts.
addTexts(accountingTexts, accountsTexts, cashBookTexts, catalogueTexts, posTexts, purchasingTexts);

/** Did the shop earn, on what, and where is its money: the figures of any period. */
@Component({
  selector: 'app-reports',
  imports: [
    CategoryDrilldownComponent,
    DayRangeComponent,
    IconDirective,
    ReportExportComponent,
    ReportViewComponent,
    StateComponent,
    StockAdjustmentsModalComponent,
  ],
  templateUrl: './reports.component.html',
  styleUrl: './reports.component.css',
})
export class ReportsComponent {
  protected readonly icons = { chart: ChartColumn };
  protected readonly periods: readonly PeriodChoice[] = [
    'today',
    'yesterday',
    'thisMonth',
    'lastMonth',
    'thisWeek',
    'last7Days',
    'last30Days',
    'thisYear',
    'lastYear',
    'allTime',
    'custom',
  ];

  private readonly service = inject(ReportService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  /**
   * Must stand above the two dates, which read it as they are initialised. Today is read once,
   * when the component is created.
   */
  private readonly thisYear = periodRange('thisYear', calendarDayKey(new Date()));
  protected readonly preset = signal<PeriodChoice | null>('thisYear');
  protected readonly startDate = signal<Day | ''>(this.thisYear[0]);
  protected readonly endDate = signal<Day | ''>(this.thisYear[1]);

  private readonly asked = new Subject<ReportAsked>();
  /** With the days it is about: those above may have been changed since. */
  protected readonly report = signal<ShownReport | null>(null);
  /**
   * Stays true when one request replaces another, since the dropped one neither answers nor fails;
   * the last one ends it.
   */
  protected readonly loading = signal(false);
  protected readonly failed = signal(false);
  protected readonly totalSafeBalance = signal<number | null>(null);

  protected readonly showAdjustmentsModal = signal(false);
  protected readonly selectedCategory = signal<CategoryRevenue | null>(null);

  constructor() {
    inject(ExpenseCategoryService).load();
    // Only what was asked last is shown.
    this.asked
      .pipe(
        switchMap((asked) =>
          this.service.getSummary(asked.from, asked.to, asked.currency, asked.rate).pipe(
            map((figures): ShownReport => ({ ...asked, figures })),
            catchError(() => {
              // Caught inside the inner stream, so that only this request ends. Caught further
              // out, the first failure would finish the whole pipeline and later requests would go
              // unanswered.
              this.fail(asked);
              return EMPTY;
            }),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe((report) => {
        this.report.set(report);
        this.loading.set(false);
      });
    // Must come after the subscription above: a Subject keeps nothing for late subscribers, and
    // the first request would be lost.
    this.loadReport();
    inject(DashboardService)
      .getDashboardStats()
      .pipe(takeUntilDestroyed())
      .subscribe({
        next: ({ totalSafeBalance }) => this.totalSafeBalance.set(totalSafeBalance),
        // A failure leaves the balance null, so the worth stays unknown while the report is shown
        // as usual.
        error: () => undefined,
      });
    // The first pair is skipped because loadReport has just asked with the current mode and rate.
    combineLatest([this.money.getMode(), this.money.getRate()])
      .pipe(skip(1), takeUntilDestroyed())
      .subscribe(() => this.loadReport());
  }

  protected loadReport(): void {
    // With either date blank nothing is asked, and the report on show stays as it is.
    const [from, to] = [this.startDate(), this.endDate()];
    if (!from || !to) return;
    this.loading.set(true);
    this.failed.set(false);
    // Currency and rate are read at the moment of asking and travel with the answer, so the report
    // knows what it was made with.
    this.asked.next({
      from,
      to,
      currency: this.money.getModeValue(),
      rate: this.money.getRateValue(),
    });
  }

  /** The report before stays for the same days and currency only: else it would stand under a wrong heading. */
  private fail({ from, to, currency }: ReportAsked): void {
    // Without an earlier report the comparison is false and null is set again, which changes
    // nothing. The rate is not compared: a failed reload after a new rate keeps the earlier
    // figures, together with the rate they were asked with.
    const before = this.report();
    const isSame = before?.from === from && before.to === to && before.currency === currency;
    if (!isSame) this.report.set(null);
    this.failed.set(true);
    this.loading.set(false);
  }
}
