/*
 * Asks the server for the reports of the books and starts the bookings that close or correct them.
 * Reports are read with GET; writing off, revaluing and closing a period are POSTs with an empty
 * body, their values standing in the query. Replies and failures pass to the caller as ApiService
 * gives them, and no result is kept between calls.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  BadDebtPreview,
  BadDebtWriteOffResult,
  BalanceSheet,
  ChartOfAccounts,
  FxRevaluationResult,
  JournalEntry,
  LastRevaluation,
  PeriodClosePreview,
  PeriodCloseResult,
  ProfitAndLoss,
  ReconciliationReport,
  TrialBalance,
  UnallocatedRetainedEarnings,
} from '../records/accounting';
import type { PagedResult } from '../records/server';
import type { CurrencyCode, Day } from '../records/values';
import { ApiService } from '../server/api.service';
import { path } from './request';

const reports = '/accounting/reports';

/** The shop's double-entry books. What is booked here travels in the address. */
@Service()
export class AccountingReportService {
  private readonly api = inject(ApiService);

  getChartOfAccounts(): Observable<ChartOfAccounts> {
    return this.api.get(`${reports}/chart-of-accounts`);
  }

  getUnallocatedRetainedEarnings(): Observable<UnallocatedRetainedEarnings> {
    return this.api.get(`${reports}/unallocated-retained-earnings`);
  }

  // Days go as they are, also empty ones: the server says what it makes of them.

  getTrialBalance(from: Day | '', to: Day | ''): Observable<TrialBalance> {
    // Both names are sent even without a day: two empty texts give "?from=&to=".
    return this.api.get(`${reports}/trial-balance?from=${from}&to=${to}`);
  }

  getProfitAndLoss(from: Day | '', to: Day | ''): Observable<ProfitAndLoss> {
    return this.api.get(`${reports}/profit-and-loss?from=${from}&to=${to}`);
  }

  getBalanceSheet(asOf: Day | ''): Observable<BalanceSheet> {
    return this.api.get(`${reports}/balance-sheet?asOf=${asOf}`);
  }

  /** Empty filters are left out. */
  getJournalEntries(
    page: number,
    size: number,
    accountCode?: string,
    from?: Day | '',
    to?: Day | '',
    referenceType?: string,
  ): Observable<PagedResult<JournalEntry>> {
    const query = { page, size, accountCode, from, to, referenceType };
    // Unlike the reports with plain templates, this query is built by `path`, because it has
    // optional filters that must vanish when they are not set.
    return this.api.get(`${reports}/journal-entries${path`${query}`}`);
  }

  reconcile(): Observable<ReconciliationReport> {
    return this.api.get(`${reports}/reconciliation`);
  }

  getBadDebtPreview(): Observable<BadDebtPreview> {
    return this.api.get(`${reports}/bad-debt-preview`);
  }

  writeBadDebtOff(): Observable<BadDebtWriteOffResult> {
    // The figures of getBadDebtPreview are not sent along, so the server settles what is written
    // off when this request arrives.
    return this.api.post(`${reports}/write-off-bad-debt`, {});
  }

  /** Null when nothing was ever revalued. */
  getLastRevaluation(): Observable<LastRevaluation | null> {
    return this.api.get(`${reports}/last-revaluation`);
  }

  revalue(
    currency: CurrencyCode,
    newRate: number,
    asOf: Day | '',
  ): Observable<FxRevaluationResult> {
    // An empty day stays in the query here as well: a rate of 1.5 without a day ends in
    // "newRate=1.5&asOf=".
    const query = `currency=${currency}&newRate=${newRate}&asOf=${asOf}`;
    return this.api.post(`${reports}/revalue?${query}`, {});
  }

  previewPeriodClose(year: number): Observable<PeriodClosePreview> {
    return this.api.get(`${reports}/period-close/preview?year=${year}`);
  }

  periodClose(year: number): Observable<PeriodCloseResult> {
    // Nothing ties this to previewPeriodClose: a page that wants the figures seen first has to ask
    // for them first, with the same year.
    return this.api.post(`${reports}/period-close?year=${year}`, {});
  }
}
