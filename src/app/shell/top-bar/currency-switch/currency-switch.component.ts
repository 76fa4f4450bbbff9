/*
 * Draws one button per currency and marks the one in use, but never changes the mode itself. A
 * click on the other currency ends in one of two ways: it is emitted for the host to act on, or,
 * when the currency is not usable yet, the question for the exchange rate is opened through
 * FirstRunService.
 */
import { Component, computed, inject, output } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { CurrencyCode } from '../../../core/records/values';
import { PermissionsService } from '../../../core/session/permissions.service';
import { FirstRunService } from '../../first-run/first-run.service';

/** In which of the two currencies amounts are shown and entered. */
@Component({
  selector: 'app-currency-switch',
  host: { class: 'choice choice--sm', dir: 'ltr' },
  template: `
    @for (choice of choices(); track choice.code) {
      <button
        type="button"
        [attr.aria-pressed]="currency.getModeValue() === choice.code"
        [attr.data-label]="choice.label"
        [disabled]="isLocked(choice.code)"
        [title]="isLocked(choice.code) ? texts.instant('exchangeRateUnknownNote') : ''"
        (click)="choose(choice.code)"
      >
        {{ choice.label }}
      </button>
    }
  `,
  styles: `
    /* As wide as when chosen, so that nothing beside the switch moves. */
    button::after {
      content: attr(data-label) / '';
      display: block;
      block-size: 0;
      overflow: hidden;
      visibility: hidden;
      font-weight: var(--heavy);
    }
  `,
})
export class CurrencySwitchComponent {
  /** The other currency; what a change needs beforehand is up to the host. */
  readonly chosen = output<CurrencyCode>();

  protected readonly currency = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  private readonly permissions = inject(PermissionsService);
  private readonly firstRun = inject(FirstRunService);

  protected readonly choices = computed<{ code: CurrencyCode; label: string }[]>(() => [
    { code: 'USD', label: 'USD $' },
    { code: 'SYP', label: this.texts.instant('sypNew') },
  ]);

  /**
   * A currency that is not usable locks its button for everyone but an administrator, who can
   * still press it and so be asked for the rate. A usable one is open to all.
   */
  protected isLocked(code: CurrencyCode): boolean {
    return !this.currency.isUsable(code) && !this.permissions.isAdmin();
  }

  protected choose(code: CurrencyCode): void {
    // Pressing the currency already in use does nothing, so the host is not bothered with a change
    // that is none.
    if (code === this.currency.getModeValue()) return;
    // Since locked buttons are disabled, the other branch is reached by administrators. It emits
    // nothing: the currency has to be chosen again once it is usable.
    if (this.currency.isUsable(code)) this.chosen.emit(code);
    else this.firstRun.rateQuestion.set('FIRST_TIME');
  }
}
