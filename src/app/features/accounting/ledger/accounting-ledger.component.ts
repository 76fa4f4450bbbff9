/*
 * Holds the ledger page together: the open tab, the days asked about and one loader for each
 * report. Choosing a tab sets activeTab and, except for the actions, reportTab, from which
 * content() finds the loader whose state the page shows. The loaders read the day signals when
 * they are called, so a changed day takes effect with the next load(). Clicks on account links
 * arrive through AccountJump and lead to the journal. The chart of accounts is also loaded on the
 * side, because the journal and the actions use its names.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Info, Layers, RefreshCw } from 'lucide';
import { tap } from 'rxjs';

import { AccountingReportService } from '../../../core/data/accounting-report.service';
import { calendarDayKey } from '../../../core/days/days';
import { accountingTexts } from '../../../core/i18n/accounting-texts';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts, type TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { ReconciliationReport } from '../../../core/records/accounting';
import type { Day } from '../../../core/records/values';
import { LostEntries } from '../../../core/server/lost-entries';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { isDayHalfTyped } from '../../../ui/form/half-typed-day';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { DayRangeComponent } from '../../../ui/list/day-range/day-range.component';
import { StateComponent } from '../../../ui/state/state.component';
import { AccountJump } from './account-link.component';
import { LedgerActionsComponent } from './actions/ledger-actions.component';
import { ChartOfAccountsComponent } from './chart/chart-of-accounts.component';
import { Journal } from './journal/journal';
import { JournalFiltersComponent } from './journal/journal-filters.component';
import { type EntrySource, JournalComponent } from './journal/journal.component';
import { ledgerFailures } from './ledger-failures';
import { LedgerReport, type TabContent } from './ledger-report';
import { BadDebts } from './reconciliation/bad-debts';
import { ReconciliationComponent } from './reconciliation/reconciliation.component';
import { SourceDocumentComponent } from './source-document/source-document.component';
import { BalanceSheetComponent } from './statements/balance-sheet.component';
import { ProfitAndLossComponent } from './statements/profit-and-loss.component';
import { TrialBalanceComponent } from './statements/trial-balance.component';

// Runs as the module is loaded, so these words are added before the component is created.
addTexts(accountingTexts, accountsTexts, cashBookTexts, cashDialogsTexts);

/** Tabs that show what the server says. */
type ReportTab =
  'pnl' | 'balance-sheet' | 'trial-balance' | 'reconciliation' | 'chart-of-accounts' | 'journal';
type LedgerTab = ReportTab | 'actions';

/** The shop's double-entry books: to read, to check and to write in by hand. */
@Component({
  selector: 'app-accounting-ledger',
  imports: [
    BalanceSheetComponent,
    BannerComponent,
    ChartOfAccountsComponent,
    DayRangeComponent,
    IconDirective,
    JournalComponent,
    JournalFiltersComponent,
    LedgerActionsComponent,
    ProfitAndLossComponent,
    ReconciliationComponent,
    SourceDocumentComponent,
    StateComponent,
    TrialBalanceComponent,
  ],
  providers: [AccountJump],
  templateUrl: './accounting-ledger.component.html',
  styleUrl: './accounting-ledger.component.css',
})
export class AccountingLedgerComponent {
  protected readonly icons = { info: Info, layers: Layers, refresh: RefreshCw };

  protected readonly texts = inject(TranslationService);
  private readonly service = inject(AccountingReportService);

  protected readonly tabs: readonly { id: LedgerTab; labelKey: TextKey }[] = [
    { id: 'pnl', labelKey: 'accTabPnl' },
    { id: 'balance-sheet', labelKey: 'accTabBalanceSheet' },
    { id: 'trial-balance', labelKey: 'accTabTrialBalance' },
    { id: 'reconciliation', labelKey: 'accTabReconciliation' },
    { id: 'actions', labelKey: 'accTabActions' },
    { id: 'chart-of-accounts', labelKey: 'accChartOfAccounts' },
    { id: 'journal', labelKey: 'accTabJournal' },
  ];
  protected readonly activeTab = signal<LedgerTab>('pnl');
  /** The actions ask for nothing themselves: they stand under what the tab before them waits for. */
  private readonly reportTab = signal<ReportTab>('pnl');
  /**
   * Turns true at the first visit to the actions and stays so: nothing in this class sets it back.
   */
  protected readonly wasActing = signal(false);

  /**
   * Read once, when the page is created, and all three days start from it. On 2026-12-19 the
   * period runs from 2026-01-01 to 2026-12-19, and the balance sheet is asked for as of
   * 2026-12-19.
   */
  private readonly today = calendarDayKey(new Date());
  protected readonly from = signal<Day | ''>(`${this.today.slice(0, 4)}-01-01`);
  protected readonly to = signal<Day | ''>(this.today);
  protected readonly asOf = signal<Day | ''>(this.today);

  protected readonly pnl = new LedgerReport(
    () => this.service.getProfitAndLoss(this.from(), this.to()),
    ledgerFailures.pnl,
  );
  protected readonly balanceSheet = new LedgerReport(
    () => this.service.getBalanceSheet(this.asOf()),
    ledgerFailures.balanceSheet,
  );
  protected readonly trialBalance = new LedgerReport(
    () => this.service.getTrialBalance(this.from(), this.to()),
    ledgerFailures.trialBalance,
  );
  protected readonly chartOfAccounts = new LedgerReport(
    () => this.service.getChartOfAccounts(),
    ledgerFailures.chartOfAccounts,
  );
  /**
   * This and the next field need each other. The arrow function puts off reading reconciliation,
   * which is not assigned yet at this point.
   */
  protected readonly badDebts = new BadDebts(this.service, () => this.reconciliation.load());
  /**
   * Each reconciliation that arrives also makes badDebts look again, so the two are refreshed
   * together. A failed request does not get as far as the tap.
   */
  protected readonly reconciliation = new LedgerReport<ReconciliationReport>(
    () => this.service.reconcile().pipe(tap(() => this.badDebts.look())),
    ledgerFailures.reconciliation,
  );
  /**
   * The days belong to this page, the account and the type to the journal itself. The function
   * reads this.journal, so it can only be called once the assignment is done.
   */
  protected readonly journal: Journal = new Journal((page) =>
    this.service.getJournalEntries(
      page,
      25,
      this.journal.journalAccountCode(),
      this.from(),
      this.to(),
      this.journal.journalReferenceType(),
    ),
  );
  /** Accounts whose parts are folded away; the partners' capital and earnings are at first. */
  protected readonly coaCollapsed = signal<ReadonlySet<string>>(new Set(['3150', '3200']));
  protected readonly source = signal<EntrySource | null>(null);

  private readonly tabRow = viewChild<ElementRef<HTMLElement>>('tabRow');

  /**
   * Takes the loaders themselves, not functions, so it must stand below them. The Record type
   * makes the compiler demand an entry for each new ReportTab.
   */
  private readonly contents: Readonly<Record<ReportTab, TabContent>> = {
    pnl: this.pnl,
    'balance-sheet': this.balanceSheet,
    'trial-balance': this.trialBalance,
    reconciliation: this.reconciliation,
    'chart-of-accounts': this.chartOfAccounts,
    journal: this.journal,
  };
  /**
   * Follows reportTab and not activeTab: on the actions tab it is still the report that was open
   * before.
   */
  private readonly content = computed(() => this.contents[this.reportTab()]);
  protected readonly loading = computed(() => this.content().loading());
  /**
   * An error of the report underneath is not shown over the actions, which have no report of their
   * own.
   */
  protected readonly error = computed(() =>
    this.activeTab() === 'actions' ? '' : this.content().error(),
  );

  constructor() {
    inject(AccountJump)
      .chosen.pipe(takeUntilDestroyed())
      .subscribe((code) => this.viewAccountLedger(code));
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => {
        // A reload in the middle of a posting would disturb it: on the reconciliation tab, load()
        // restarts badDebts. So nothing is reloaded while the actions are open or the bad debts
        // are at any step but their form.
        const isActing = this.activeTab() === 'actions' || this.badDebts.posting.view() !== 'form';
        if (!isActing) this.load();
      });
    this.load();
    // On a phone, some tabs lie outside of the window.
    afterRenderEffect(() => {
      // Reading activeTab() here makes the effect run again at each change of tab. The optional
      // call lets it pass where the DOM has no scrollIntoView.
      const chosen = this.tabRow()?.nativeElement.querySelector(`#tab-${this.activeTab()}`);
      chosen?.scrollIntoView?.({ block: 'nearest', inline: 'center' });
    });
  }

  protected setTab(tab: LedgerTab): void {
    // Set before load() is called, because load() decides by activeTab what else has to be done.
    this.activeTab.set(tab);
    if (tab === 'actions') {
      this.wasActing.set(true);
      this.loadAccountNames();
    } else {
      this.reportTab.set(tab);
      this.load();
    }
  }

  protected load(): void {
    // Comes before the request, so that badDebts is back at its start when the new report arrives
    // and look() runs.
    if (this.activeTab() === 'reconciliation') this.badDebts.restart();
    this.content().load();
    if (this.activeTab() === 'journal') this.loadAccountNames();
  }

  /** The period stays as it is, also for an account of the balance sheet. */
  protected viewAccountLedger(code: string): void {
    // Both signals are set here instead of through setTab(), which would first load the journal
    // with its old filters. showAccount() brings the request for the new account.
    this.activeTab.set('journal');
    this.reportTab.set('journal');
    this.journal.showAccount(code);
    this.loadAccountNames();
  }

  protected setAsOf(field: HTMLInputElement): void {
    // A half-typed day and the day already shown cause no request, so a field that is left
    // unchanged costs nothing.
    if (isDayHalfTyped(field) || field.value === this.asOf()) return;
    this.asOf.set(field.value);
    this.load();
  }

  /** For the filter of the journal and the end of a year, which can do without. */
  private loadAccountNames(): void {
    const chart = this.chartOfAccounts;
    // Asks only if the chart is neither here nor on its way, so going back and forth between tabs
    // does not repeat the request. If an attempt brought no reply, the next visit tries again.
    if (!chart.reply() && !chart.loading()) chart.load();
  }
}
