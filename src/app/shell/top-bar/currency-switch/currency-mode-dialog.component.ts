/*
 * Asks for a yes or no before the currency mode changes, and carries out the change itself on a
 * yes. The host hands in the currency to change to and takes the dialog away when closed fires.
 */
import { Component, inject, input, output } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { CurrencyCode } from '../../../core/records/values';
import { ConfirmDialogComponent } from '../../../ui/confirm/confirm-dialog.component';

/** Asks before every new sale and purchase is recorded in another currency. */
@Component({
  selector: 'app-currency-mode-dialog',
  imports: [ConfirmDialogComponent],
  template: `
    <app-confirm-dialog
      [heading]="texts.instant('changeCurrencyMode')"
      [text]="texts.instant('changeCurrencyModeHint')"
      [confirmText]="texts.instant('confirm')"
      [cancelText]="texts.instant('cancel')"
      (answered)="answer($event)"
    >
      <p>
        {{ texts.instant('changeCurrencyModeInfoPre') }}
        <b>{{ mode() === 'USD' ? 'USD $' : texts.instant('sypNew') }}</b>.
        {{ texts.instant('changeCurrencyModeInfoPost') }}
      </p>
    </app-confirm-dialog>
  `,
})
export class CurrencyModeDialogComponent {
  readonly mode = input.required<CurrencyCode>();
  /**
   * Fires after a yes and after a no alike and carries no value, so the host cannot tell the two
   * apart by it.
   */
  readonly closed = output();

  private readonly currency = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);

  protected answer(isConfirmed: boolean): void {
    // Set before closed is emitted, so a host that reads the mode on closing already finds the new
    // one.
    if (isConfirmed) this.currency.setMode(this.mode());
    this.closed.emit();
  }
}
