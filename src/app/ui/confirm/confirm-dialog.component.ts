/*
 * Puts a yes-or-no question into an `app-dialog` and reports the answer to the host. It keeps no
 * state of its own: texts, progress and errors come in as inputs, and an answer changes nothing
 * here until the host reacts. `blocked` stops only the confirm button, so the way back stays open,
 * while `busy` stops both.
 */
import { booleanAttribute, Component, input, output } from '@angular/core';
import { TriangleAlert } from 'lucide';

import { BannerComponent } from '../banner/banner.component';
import { BusyComponent } from '../busy/busy.component';
import { DialogComponent } from '../dialog/dialog.component';

/** A question before something that matters. Stays open until the host removes it, so a failure shows here. */
@Component({
  selector: 'app-confirm-dialog',
  imports: [BannerComponent, BusyComponent, DialogComponent],
  template: `
    <app-dialog
      ask
      closeOnEscape
      [closable]="false"
      [heading]="heading()"
      [subtitle]="text()"
      [icon]="danger() ? warning : null"
      [closeOnBackdrop]="closeOnBackdrop()"
      [locked]="busy()"
      (closed)="answered.emit(false)"
    >
      <ng-content />
      <app-banner [text]="error()" />
      <button
        dialogFoot
        type="button"
        class="btn"
        [disabled]="busy()"
        (click)="answered.emit(false)"
      >
        {{ cancelText() }}
      </button>
      <button
        dialogFoot
        type="button"
        class="btn btn--lg"
        [class]="danger() ? 'btn--danger-solid' : 'btn--primary'"
        [appBusy]="busy()"
        [busyText]="busyText()"
        [disabled]="blocked()"
        (click)="answered.emit(true)"
      >
        {{ confirmText() }}
      </button>
    </app-dialog>
  `,
  styles: `
    app-banner {
      margin-block-start: 12px;
    }
  `,
})
export class ConfirmDialogComponent {
  readonly heading = input.required<string>();
  readonly text = input('');
  readonly confirmText = input.required<string>();
  readonly cancelText = input.required<string>();
  /** What follows cannot be undone. */
  readonly danger = input(false, { transform: booleanAttribute });
  /** Something stands in the way; the host says what. */
  readonly blocked = input(false, { transform: booleanAttribute });
  /**
   * Locks the dialog and disables both buttons while the host works on the answer.
   */
  readonly busy = input(false, { transform: booleanAttribute });
  /**
   * When empty, the confirm button keeps its usual text beside the spinner.
   */
  readonly busyText = input('');
  readonly error = input('');
  readonly closeOnBackdrop = input(true, { transform: booleanAttribute });
  /**
   * True comes from the confirm button alone; cancelling and the dialog's own `closed` both give
   * false.
   */
  readonly answered = output<boolean>();

  /**
   * A field, because the template reaches only members of the class.
   */
  protected readonly warning = TriangleAlert;
}
