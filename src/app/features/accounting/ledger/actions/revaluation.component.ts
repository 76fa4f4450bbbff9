/*
 * Collects a rate and a day, sends the revaluation, and keeps its result next to the last one on
 * record. `posting` carries the booking from form to question to result, and its `saved` callback
 * stores the reply and asks for the last revaluation again. That record is also fetched whenever
 * the tab becomes active.
 */
import { Component, effect, inject, input, signal } from '@angular/core';

import { AccountingReportService } from '../../../../core/data/accounting-report.service';
import { calendarDayKey } from '../../../../core/days/days';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import type { FxRevaluationResult, LastRevaluation } from '../../../../core/records/accounting';
import type { CurrencyCode, Day } from '../../../../core/records/values';
import { FieldComponent } from '../../../../ui/field/field.component';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { PostingSteps } from '../../../../ui/posting/posting-steps';
import { ledgerFailures } from '../ledger-failures';
import { PostingCardComponent } from './posting-card.component';
import { rateText } from './rate-text';
import { RevaluationResultComponent } from './revaluation-result.component';

/** Brings open invoices in the other currency to a new rate. */
@Component({
  selector: 'app-revaluation',
  imports: [FieldComponent, NumberDirective, PostingCardComponent, RevaluationResultComponent],
  templateUrl: './revaluation.component.html',
  styles: `
    .last {
      font-size: var(--text-sm);
    }
  `,
})
export class RevaluationComponent {
  /** The tab is open; the last revaluation is asked for each time. */
  readonly active = input.required<boolean>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly service = inject(AccountingReportService);
  protected readonly rateText = rateText;

  /** The base currency keeps its value. */
  protected readonly fxCurrency: CurrencyCode =
    this.money.getBaseCurrency() === 'USD' ? 'SYP' : 'USD';
  protected readonly fxRate = signal<number | null>(null);
  /**
   * Today as of the moment the card was created; it does not move on by itself at midnight.
   */
  protected readonly fxAsOf = signal<Day | ''>(calendarDayKey(new Date()));
  protected readonly fxResult = signal<FxRevaluationResult | null>(null);
  protected readonly lastRevaluation = signal<LastRevaluation | null>(null);
  protected readonly lastRevLoading = signal(false);

  /**
   * The record is fetched again after saving, because the run just booked may now be the last one.
   */
  protected readonly posting = new PostingSteps<FxRevaluationResult>({
    saved: (result) => {
      this.fxResult.set(result);
      this.loadLastRevaluation();
    },
  });

  /**
   * A function, so the card can ask at the moment of submitting. Empty, zero and negative rates
   * all fail.
   */
  protected readonly canSubmit = () => (this.fxRate() ?? 0) > 0;

  /**
   * The effect runs after the inputs are set and again when `active` changes, so coming back to
   * the tab asks anew.
   */
  constructor() {
    effect(() => {
      if (this.active()) this.loadLastRevaluation();
    });
  }

  /** Where it cannot be had, what is known stays. */
  private loadLastRevaluation(): void {
    this.lastRevLoading.set(true);
    this.service.getLastRevaluation().subscribe({
      next: (last) => {
        // A missing record becomes null, which is not an error: nothing was revalued yet.
        this.lastRevaluation.set(last ?? null);
        this.lastRevLoading.set(false);
      },
      error: () => this.lastRevLoading.set(false),
    });
  }

  protected runFxRevaluation(): void {
    // Read when sending, and checked once more, since an empty rate must not reach the server.
    const rate = this.fxRate();
    if (!rate) return;
    const request = this.service.revalue(this.fxCurrency, rate, this.fxAsOf());
    this.posting.send(request, ledgerFailures.revaluation);
  }

  /**
   * Only the rate is emptied. The day stays as chosen, and the old result stays in its signal
   * until the next one replaces it.
   */
  protected startAgain(): void {
    this.fxRate.set(null);
    this.posting.restart();
  }
}
