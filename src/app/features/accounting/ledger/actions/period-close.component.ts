/*
 * Closes a fiscal year in two steps: a preview is loaded for the chosen year, and only that
 * preview opens the way to the closing request. Changing the year or cancelling hides the preview
 * again, and a successful closing replaces it with the result. `isPreviewed` ties this together,
 * since both the preview and its error count only while it is set. When a closing request got no
 * answer, the preview is loaded once more to learn what became of it.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { CircleCheck } from 'lucide';

import { AccountingReportService } from '../../../../core/data/accounting-report.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type {
  LedgerAccount,
  PeriodCloseLine,
  PeriodClosePreview,
  PeriodCloseResult,
} from '../../../../core/records/accounting';
import { LostEntries } from '../../../../core/server/lost-entries';
import { withPatience } from '../../../../core/server/patience';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { ignoreHeld } from '../../../../ui/dialog/ignore-held';
import { FieldComponent } from '../../../../ui/field/field.component';
import { FormSaving } from '../../../../ui/form/form-saving';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { BaseMoneyPipe } from '../../../../ui/pipes/money.pipes';
import { ledgerFailures } from '../ledger-failures';
import { LedgerReport } from '../ledger-report';
import { LedgerWords } from '../ledger-words.service';
import { ActionCardComponent } from './action-card.component';

const FIRST_YEAR = 2000;

/** Ends a year for good, once its preview was read. */
@Component({
  selector: 'app-period-close',
  imports: [
    ActionCardComponent,
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    BusyComponent,
    FieldComponent,
    FocusSoonDirective,
    IconDirective,
    NumberDirective,
    SubmitDirective,
  ],
  templateUrl: './period-close.component.html',
  host: { '(keydown.escape)': 'cancelClose()' },
  styleUrls: ['./actions.css', './period-close.component.css'],
})
export class PeriodCloseComponent {
  protected readonly icons = { circleCheck: CircleCheck };

  /** For the names of the accounts in both languages; may be empty. */
  readonly accounts = input.required<readonly LedgerAccount[]>();

  protected readonly texts = inject(TranslationService);
  private readonly words = inject(LedgerWords);
  private readonly service = inject(AccountingReportService);
  protected readonly ignoreHeld = ignoreHeld;
  protected readonly firstYear = FIRST_YEAR;

  /**
   * Starts at the last full year, for instance 2026 at any time in 2027.
   */
  protected readonly closeYear = signal<number | null>(this.maxCloseYear());
  /**
   * The year is read when the report loads, not here. `canPreview` has ruled out null by then.
   */
  protected readonly preview = new LedgerReport<PeriodClosePreview>(
    () => this.service.previewPeriodClose(this.closeYear()!),
    ledgerFailures.periodClosePreview,
  );
  /**
   * Says whether the owner is looking at a preview right now. Clearing it hides the reply without
   * throwing it away.
   */
  private readonly isPreviewed = signal(false);
  /** Only for the year that is asked about. */
  protected readonly closePreview = computed(() => {
    const preview = this.preview.reply();
    const isMeant = this.isPreviewed() && !this.preview.loading() && !this.preview.error();
    // The year is compared too: a reply for 2025 must not be confirmed once the field says 2026.
    return isMeant && preview?.fiscalYear === this.closeYear() ? preview : null;
  });
  protected readonly closePreviewError = computed(() =>
    this.isPreviewed() ? this.preview.error() : '',
  );
  protected readonly closing = new FormSaving();
  protected readonly closeResult = signal<PeriodCloseResult | null>(null);

  /**
   * Only a closing left without an answer leads to another look; other changes among the lost
   * entries are ignored.
   */
  constructor() {
    // Another look at the year says whether it is closed.
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => this.closing.unanswered() && this.loadClosePreview());
  }

  /**
   * A plain function instead of a `computed`, which would keep its answer when only the clock
   * moves on. An empty field counts as 0 and fails; in 2027 the year 2026 passes, while 2027 and
   * 2025.5 do not.
   */
  protected readonly canPreview = () => {
    const year = this.closeYear() ?? 0;
    return Number.isInteger(year) && year >= FIRST_YEAR && year <= this.maxCloseYear();
  };

  /** Worked out each time: the page may stay open across New Year. */
  protected maxCloseYear(): number {
    return new Date().getFullYear() - 1;
  }

  /**
   * Every edit drops the preview, so the new year has to be read before it can be closed.
   */
  protected onCloseYearChange(year: number | null): void {
    this.closeYear.set(year);
    this.isPreviewed.set(false);
  }

  protected loadClosePreview(): void {
    if (!this.canPreview() || this.preview.loading()) return;
    // Clears what an earlier attempt left behind, such as the warning that it may already be
    // recorded.
    this.closing.restart();
    this.isPreviewed.set(true);
    this.preview.load();
  }

  /**
   * Also runs on Escape. While the request is under way the preview stays, because hiding it would
   * not stop the closing.
   */
  protected cancelClose(): void {
    if (!this.closing.busy()) this.isPreviewed.set(false);
  }

  protected runPeriodClose(): void {
    // The year comes from the preview that was read, not from the field. Without a valid preview
    // there is no year and nothing is sent.
    const year = this.closePreview()?.fiscalYear;
    if (!year) return;
    const request = withPatience(this.service.periodClose(year));
    this.closing.send(request, ledgerFailures.periodClose, (result) => {
      this.closeResult.set(result);
      this.isPreviewed.set(false);
    });
  }

  /**
   * The chosen year stays in the field, but its preview has to be loaded anew, as the closing
   * cleared `isPreviewed`.
   */
  protected resetClose(): void {
    this.closeResult.set(null);
  }

  /**
   * Falls back on the name in the preview line when the chart is empty or lacks the code.
   */
  protected accountName({ accountCode, accountName }: PeriodCloseLine): string {
    const account = this.accounts().find(({ code }) => code === accountCode);
    return account ? this.words.accountName(account) : accountName;
  }
}
