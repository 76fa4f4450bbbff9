import { Component, computed, inject, output } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { CurrencyCode } from '../../../core/records/values';
import { PermissionsService } from '../../../core/session/permissions.service';

/** In which of the two currencies amounts are shown and entered. */
@Component({
  selector: 'app-currency-switch',
  host: { class: 'choice choice--sm', dir: 'ltr' },
  template: `
    @for (choice of choices(); track choice.code) {
      <button
        type="button"
        [attr.aria-pressed]="currency.getModeValue() === choice.code"
        [disabled]="isLocked(choice.code)"
        [title]="isLocked(choice.code) ? texts.instant('exchangeRateUnknownNote') : ''"
        (click)="chosen.emit(choice.code)"
      >
        {{ choice.label }}
      </button>
    }
  `,
})
export class CurrencySwitchComponent {
  readonly chosen = output<CurrencyCode>();

  protected readonly currency = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  private readonly permissions = inject(PermissionsService);

  protected readonly choices = computed<{ code: CurrencyCode; label: string }[]>(() => [
    { code: 'USD', label: 'USD $' },
    { code: 'SYP', label: this.texts.instant('sypNew') },
  ]);

  /** Without a rate only the base currency can be shown; an administrator may set one. */
  protected isLocked(code: CurrencyCode): boolean {
    return (
      code !== this.currency.getBaseCurrency() &&
      !this.currency.isRateKnown() &&
      !this.permissions.isAdmin()
    );
  }
}
