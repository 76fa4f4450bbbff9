/*
 * Draws a dialog over the page for as long as the message input holds text; null and an empty
 * string both draw nothing. The dialog's own closed event and a click on its one button end in the
 * same output. Nothing here resets the message, so the dialog stays until the host does.
 */
import { Component, inject, input, output } from '@angular/core';
import { CircleAlert } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { DialogComponent } from '../dialog/dialog.component';
import { FocusSoonDirective } from '../dialog/focus-soon.directive';
import { ignoreHeld } from '../dialog/ignore-held';

/** A failure that has to be read, over the dialog it happened in. The host clears the text. */
@Component({
  selector: 'app-error-modal',
  imports: [DialogComponent, FocusSoonDirective],
  template: `
    @if (message()) {
      <app-dialog
        ask
        [closable]="false"
        [closeOnEscape]="false"
        [heading]="texts.instant('error')"
        [subtitle]="message()!"
        [icon]="icon"
        (closed)="closed.emit()"
      >
        <button
          dialogFoot
          appFocusSoon
          type="button"
          class="btn btn--primary"
          (keydown.enter)="ignoreHeld($event)"
          (click)="closed.emit()"
        >
          {{ texts.instant('close') }}
        </button>
      </app-dialog>
    }
  `,
})
export class ErrorModalComponent {
  readonly message = input<string | null>(null);
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = CircleAlert;
  /**
   * A template reaches only members of its class, so the imported function is held as one.
   */
  protected readonly ignoreHeld = ignoreHeld;
}
