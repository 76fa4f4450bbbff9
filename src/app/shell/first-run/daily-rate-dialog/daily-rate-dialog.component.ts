import { Component, computed, inject, input, output, signal } from '@angular/core';
import { ArrowLeftRight } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { asFigure } from '../../../core/text/direction';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { ignoreHeld } from '../../../ui/dialog/ignore-held';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import type { RateQuestion } from '../first-run.service';

/** A change by more than this factor is rather a slip of the finger. */
const IMPLAUSIBLE_FACTOR = 3;

const rateFormat = new Intl.NumberFormat('en-US');

const wordings = {
  FIRST_TIME: { title: 'rateFirstTimeTitle', hint: 'rateFirstTimeHint' },
  SERVER_MISSING: { title: 'rateLostTitle', hint: 'rateLostHint' },
  DAILY: { title: 'confirmTodaysRate', hint: 'rateNotSetTodayHint' },
} as const;

/** Asks an administrator for the day's exchange rate, in pounds per dollar. */
@Component({
  selector: 'app-daily-rate-dialog',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    NumberDirective,
    SubmitDirective,
  ],
  templateUrl: './daily-rate-dialog.component.html',
  styleUrl: './daily-rate-dialog.component.css',
})
export class DailyRateDialogComponent {
  readonly question = input.required<RateQuestion>();
  /** A rate was saved, or the question put off. */
  readonly closed = output();

  private readonly currency = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly ignoreHeld = ignoreHeld;
  protected readonly icon = ArrowLeftRight;
  /** Isolated: in an Arabic line the 1 would move to the other end. */
  protected readonly rateLabel = asFigure('1 USD = ? SYP');

  /** The shop's rate may arrive while the first one is asked for; then it only has to be confirmed. */
  protected readonly case = computed(() =>
    this.question() === 'FIRST_TIME' && this.currency.isRateKnown() ? 'DAILY' : this.question(),
  );
  protected readonly wording = computed(() => wordings[this.case()]);
  protected readonly isFirstTimeRate = computed(() => this.case() === 'FIRST_TIME');
  protected readonly lastRate = computed(() => rateFormat.format(this.currency.getRateValue()));

  /** Undefined until something is typed; so long the field follows the known rate. */
  private readonly typedRate = signal<number | null | undefined>(undefined);
  protected readonly rateConfirmInput = computed(() => {
    const typed = this.typedRate();
    if (typed !== undefined) return typed;
    return this.isFirstTimeRate() ? null : this.currency.getRateValue();
  });
  protected readonly isImplausibleRateChange = computed(() => {
    const typed = this.rateConfirmInput();
    const last = this.currency.getRateValue();
    if (this.isFirstTimeRate() || !typed || !last) return false;
    const change = typed / last;
    return change > IMPLAUSIBLE_FACTOR || change < 1 / IMPLAUSIBLE_FACTOR;
  });
  /** The warning has been answered once. */
  private readonly rateConfirmForced = signal(false);
  protected readonly asksAgain = computed(
    () => this.isImplausibleRateChange() && !this.rateConfirmForced(),
  );

  protected readonly saving = new FormSaving();

  protected onRateConfirmInputChange(rate: number | null): void {
    this.typedRate.set(rate);
    this.rateConfirmForced.set(false);
  }

  protected confirmDailyRate(): void {
    const rate = this.rateConfirmInput() ?? 0;
    if (this.saving.busy() || rate <= 0) return;
    if (this.asksAgain()) {
      this.rateConfirmForced.set(true);
      return;
    }
    this.saving.send(this.currency.saveRate(rate), this.texts.instant('rateSaveFailed'), () =>
      this.closed.emit(),
    );
  }

  protected dismissRateConfirmModal(): void {
    this.currency.snoozeRateReminder();
    this.closed.emit();
  }
}
