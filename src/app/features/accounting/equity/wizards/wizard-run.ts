import { computed, inject, signal } from '@angular/core';
import { type Observable, tap } from 'rxjs';

import type { TextKey } from '../../../../core/i18n/dictionary';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { Shareholder } from '../../../../core/records/equity';
import { errorText, hasChangedMeanwhile } from '../../../../core/server/error-text';
import { withPatience } from '../../../../core/server/patience';
import { FormSaving } from '../../../../ui/form/form-saving';

interface Host {
  saved: () => void;
  closed: () => void;
}

/**
 * The steps of a wizard, and at their end its bookings, one after the other. What was booked stays so:
 * pressed again, the wizard goes on where it stopped. The host hears of everything that was stored, or
 * may have been.
 */
export class WizardRun {
  private readonly texts = inject(TranslationService);
  private readonly saving = new FormSaving();

  readonly busy = this.saving.busy;
  readonly error = this.saving.error;
  readonly unanswered = this.saving.unanswered;

  readonly titles = computed(() => this.steps.map((key) => this.texts.instant(key)));
  /** Counted from 0. */
  readonly step = signal(0);

  private hasPartialSuccess = false;

  constructor(
    private readonly steps: readonly TextKey[],
    private readonly host: Host,
  ) {}

  isLastStep(): boolean {
    return this.step() === this.steps.length - 1;
  }

  goOn(): void {
    this.step.update((step) => step + 1);
  }

  back(): void {
    this.step.update((step) => Math.max(step - 1, 0));
  }

  send<Reply>(
    request: Observable<Reply>,
    failure: (error: unknown) => string,
    next: (reply: Reply) => void,
  ): void {
    const refuse = (error: unknown) => {
      if (this.hasPartialSuccess) this.host.saved();
      return failure(error);
    };
    this.saving.send(withPatience(request), refuse, (reply) => {
      this.hasPartialSuccess = true;
      next(reply);
    });
  }

  /** Whoever has seen other partners than there are gets to see them first. */
  sendRoster(
    roster: Observable<Shareholder[]>,
    failure: (error: unknown) => string,
    outdated: { emit: () => void },
    next: (reply: Shareholder[]) => void,
  ): void {
    const error = (failed: unknown) => hasChangedMeanwhile(failed) && outdated.emit();
    this.send(roster.pipe(tap({ error })), failure, next);
  }

  /** For a failure that leaves something else undone: its own words, and the server's reason below. */
  readonly left = (key: TextKey) => (error: unknown) =>
    `${this.texts.instant(key)}\n${errorText(error, '')}`.trim();

  refuse(text: string): void {
    this.saving.refuse(text);
    this.host.saved();
  }

  finish(): void {
    this.host.saved();
    this.host.closed();
  }

  cancel(): void {
    if (this.busy()) return;
    if (this.hasPartialSuccess || this.unanswered()) this.host.saved();
    this.host.closed();
  }
}
