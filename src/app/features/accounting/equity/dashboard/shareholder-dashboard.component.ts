/*
 * Loads two things side by side: a summary of the partners, which feeds both charts, and the
 * equity statement for a range of days, which feeds the table and the exports. Every notice of
 * changed capital fetches both again, the summary through its own stream and the statement through
 * the subscription in the constructor. Errors of loading and exporting meet in one message.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { rxResource, takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import { Download, FileText, Handshake } from 'lucide';
import { catchError, map, type Observable, of, startWith, switchMap } from 'rxjs';

import { ShareholderService } from '../../../../core/data/shareholder.service';
import { saveFile } from '../../../../core/files/files';
import { accountingTexts } from '../../../../core/i18n/accounting-texts';
import { addTexts } from '../../../../core/i18n/dictionary';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { EquityAmounts } from '../../../../core/records/equity';
import type { Day } from '../../../../core/records/values';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { FormSaving } from '../../../../ui/form/form-saving';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { DayRangeComponent } from '../../../../ui/list/day-range/day-range.component';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../../ui/state/state.component';
import { LastDay } from '../last-day';
import { type BarDatum, SvgBarChartComponent } from './svg-bar-chart.component';
import { type DonutSlice, SvgDonutChartComponent } from './svg-donut-chart.component';

// Runs when the module is loaded, so the accounting texts are registered before the component asks
// for one.
addTexts(accountingTexts);

/**
 * Given out by position in the summary and repeated after the last: with eight colours, the ninth
 * partner gets the first one again.
 */
const SHAREHOLDER_PALETTE = [
  '#4f46e5',
  '#059669',
  '#d97706',
  '#dc2626',
  '#0891b2',
  '#7c3aed',
  '#db2777',
  '#65a30d',
];

/** Who owns how much, what each has in the business, and how it became that. */
@Component({
  selector: 'app-shareholder-dashboard',
  imports: [
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    BusyComponent,
    DayRangeComponent,
    IconDirective,
    RouterLink,
    StateComponent,
    SvgBarChartComponent,
    SvgDonutChartComponent,
  ],
  templateUrl: './shareholder-dashboard.component.html',
  styleUrl: './shareholder-dashboard.component.css',
})
export class ShareholderDashboardComponent {
  protected readonly icons = { download: Download, fileText: FileText, handshake: Handshake };

  private readonly service = inject(ShareholderService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  /** Null when it could not be loaded. */
  private readonly summary = toSignal(
    this.service.capitalChanges$.pipe(
      startWith(undefined),
      switchMap(() => this.service.getDashboardSummary().pipe(catchError(() => of(null)))),
      map((reply) => reply && reply.partners),
    ),
    { initialValue: [] },
  );
  /** Each partner has one colour, in both charts. */
  private readonly partners = computed(() =>
    (this.summary() ?? []).map((partner, index) => ({
      ...partner,
      color: SHAREHOLDER_PALETTE[index % SHAREHOLDER_PALETTE.length]!,
    })),
  );
  /**
   * Inactive partners are left out only here, after the colours were given out. Filtering earlier
   * would shift the colours.
   */
  protected readonly ownershipDonutSlices = computed<DonutSlice[]>(() =>
    this.partners()
      .filter(({ active }) => active)
      .map(({ shareholderName: label, ownershipPercentage: value, color }) => ({
        label,
        value,
        color,
      })),
  );
  /**
   * Inactive partners stay in this chart, since they may still have a balance. The formatted
   * amount is for reading; the height comes from the plain value.
   */
  protected readonly capitalBars = computed<BarDatum[]>(() =>
    this.partners().map(({ shareholderName: label, capitalAccountBalance: value, color }) => ({
      label,
      value,
      color,
      displayValue: this.money.formatBase(value),
    })),
  );

  protected readonly statementFrom = signal<Day | ''>(`${new Date().getFullYear()}-01-01`);
  private readonly lastDay = new LastDay();
  protected readonly statementTo = this.lastDay.day;
  /**
   * Reads both days as signals, so choosing another day fetches the statement again without a
   * call.
   */
  private readonly statement = rxResource({
    params: () => ({ from: this.statementFrom(), to: this.statementTo() }),
    stream: ({ params: { from, to } }) => this.service.getEquityStatement(from, to),
  });
  protected readonly isLoading = this.statement.isLoading;
  /**
   * Asks hasValue first, because reading the value of a failed resource throws.
   */
  protected readonly equity = computed(() =>
    this.statement.hasValue() ? this.statement.value() : null,
  );
  /**
   * The allocation column appears when a row or the total has an amount other than 0 in it. Until
   * a statement is there, the list of rows is empty and the five fixed columns remain.
   */
  protected readonly columns = computed<(keyof EquityAmounts)[]>(() => {
    const equity = this.equity();
    const all = equity ? [...equity.rows, equity.total] : [];
    const hasAllocations = all.some((row) => row.retainedEarningsAllocation !== 0);
    return [
      'openingBalance',
      'contributions',
      'profitShare',
      'withdrawals',
      ...(hasAllocations ? (['retainedEarningsAllocation'] as const) : []),
      'closingBalance',
    ];
  });

  /**
   * One for each export, so that the progress and the error of one file do not mix with the
   * other's.
   */
  protected readonly excel = new FormSaving();
  protected readonly pdf = new FormSaving();

  /**
   * Shows one message at a time, loading errors before those of an export. The summary starts as
   * an empty list, which counts as loaded, so waiting for the first reply shows no error; a failed
   * request turns it into null.
   */
  protected readonly error = computed(() => {
    if (this.statement.error()) return this.texts.instant('shareholderEquityStatementLoadError');
    if (!this.summary()) return this.texts.instant('shareholderDashboardLoadError');
    return this.excel.error() || this.pdf.error();
  });

  constructor() {
    // The summary listens to the same stream by itself, so only the statement is dealt with here.
    // The subscription ends with the component.
    this.service.capitalChanges$.pipe(takeUntilDestroyed()).subscribe(() => {
      // Has to come before the reload, or a page left open over midnight would ask for the
      // statement up to yesterday.
      this.lastDay.catchUp();
      this.statement.reload();
    });
  }

  protected exportExcel(): void {
    const days = [this.statementFrom(), this.statementTo()] as const;
    this.export(this.excel, this.service.exportEquityStatementExcel(...days), 'xlsx');
  }

  protected exportPdf(): void {
    // Unlike the spreadsheet, this request also passes on the language and the base currency.
    const file = this.service.exportEquityStatementPdf(
      this.statementFrom(),
      this.statementTo(),
      this.texts.getCurrentLanguageValue(),
      this.money.getBaseCurrency(),
      1,
    );
    this.export(this.pdf, file, 'pdf');
  }

  private export(saving: FormSaving, file: Observable<Blob>, type: string): void {
    // Read in the same turn as the request was built, so the file name matches its content even if
    // somebody changes the days while it is on its way. An emptied day leaves its place in the
    // name empty.
    const days = `${this.statementFrom()}_to_${this.statementTo()}`;
    const failure = this.texts.instant('shareholderEquityStatementLoadError');
    // The file is saved only once its content has arrived; the failure text is prepared beforehand
    // in the language of that moment.
    saving.send(file, failure, (blob) =>
      saveFile(blob, `partner-equity-statement_${days}.${type}`),
    );
  }
}
