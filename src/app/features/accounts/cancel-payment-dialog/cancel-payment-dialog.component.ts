/*
 * Asks for the reason why a payment is cancelled and hands it to the host, trimmed. The textarea
 * is not bound to a signal: its value is read once, when the danger button calls `confirm`. That
 * either emits the reason or marks the field as missing, and typing clears the mark. Progress and
 * refusal come back from the host through `busy` and `error`.
 */
import { booleanAttribute, Component, inject, input, output, signal } from '@angular/core';

import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';

addTexts(accountsTexts);

/**
 * Why a payment is cancelled. The host asks for the supervisor's PIN first, sends the request and
 * removes the dialog; a refusal keeps what was typed.
 */
@Component({
  selector: 'app-cancel-payment-dialog',
  imports: [BannerComponent, BusyComponent, DialogComponent, FieldComponent, FocusSoonDirective],
  template: `
    <app-dialog
      ask
      holdsScanner
      [heading]="texts.instant('cancelPayment')"
      [subtitle]="texts.instant('confirmCancelPayment')"
      [closeOnBackdrop]="false"
      (closed)="closed.emit()"
    >
      <div class="stack">
        <app-banner [text]="error()" />
        <app-field
          [label]="texts.instant('cancelReasonLabel')"
          [error]="isMissing() ? texts.instant('cancelPaymentReasonRequired') : ''"
        >
          <span class="input">
            <textarea
              #field
              appFocusSoon
              rows="3"
              maxlength="500"
              [placeholder]="texts.instant('cancelReasonPlaceholder')"
              (input)="isMissing.set(false)"
            ></textarea>
          </span>
        </app-field>
      </div>
      <button dialogFoot type="button" class="btn" [disabled]="busy()" (click)="closed.emit()">
        {{ texts.instant('back') }}
      </button>
      <button
        dialogFoot
        type="button"
        class="btn btn--danger-solid btn--lg"
        [appBusy]="busy()"
        [busyText]="texts.instant('processing')"
        (click)="confirm(field.value)"
      >
        {{ texts.instant('cancelPayment') }}
      </button>
    </app-dialog>
  `,
})
export class CancelPaymentDialogComponent {
  /**
   * While true, the back button is disabled and the confirm button shows its busy text.
   */
  readonly busy = input(false, { transform: booleanAttribute });
  /**
   * Shown in the banner above the field. A new error leaves the textarea alone, so the reason can
   * be sent again.
   */
  readonly error = input('');
  /** The reason, trimmed and never empty. */
  readonly confirmed = output<string>();
  /**
   * Comes from the back button and from the dialog's own closing. Closing on the backdrop is off,
   * so a stray click does not lose a typed reason.
   */
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  /**
   * Starts as false, so that the message appears only after an attempt without a reason.
   */
  protected readonly isMissing = signal(false);

  protected confirm(typed: string): void {
    // Three spaces trim to an empty string and emit nothing, while " wrong amount " goes out as
    // "wrong amount". The 500 characters allowed by the field are counted before the trim.
    const reason = typed.trim();
    // Set on both outcomes, so that a valid reason also takes an old message away.
    this.isMissing.set(!reason);
    if (reason) this.confirmed.emit(reason);
  }
}
