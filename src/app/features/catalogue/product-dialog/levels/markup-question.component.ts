/*
 * Asks for a percentage in a dialog and hands the answer to the parent through `answered`.
 * Cancelling or closing emits null, while submitting emits the number, so the parent can tell a
 * cancelled question from a markup of nothing. The dialog computes no price and does not close
 * itself: it stays until the parent stops rendering it. The submit button sits in the foot,
 * outside the form, and is tied to it by the form's id.
 */
import { Component, inject, output, signal } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';

/** Asks how much is to be earned on the cost. */
@Component({
  selector: 'app-markup-question',
  imports: [DialogComponent, FocusSoonDirective, NumberDirective, SubmitDirective],
  template: `
    <app-dialog
      ask
      closeOnEscape
      [closable]="false"
      [heading]="texts.instant('applyMarginHint')"
      (closed)="answered.emit(null)"
    >
      <form id="markup" class="field" (appSubmit)="answered.emit(percent() ?? 0)">
        <label class="label" for="markup-percent">{{
          texts.instant('applyMarginPromptLabel')
        }}</label>
        <span class="input input--money input--lg">
          <input id="markup-percent" appFocusSoon placeholder="0" [(appNumber)]="percent" />
          <span class="cur">%</span>
        </span>
      </form>
      <button dialogFoot type="button" class="btn" (click)="answered.emit(null)">
        {{ texts.instant('cancel') }}
      </button>
      <button dialogFoot type="submit" form="markup" class="btn btn--primary">
        {{ texts.instant('apply') }}
      </button>
    </app-dialog>
  `,
})
export class MarkupQuestionComponent {
  /** Per cent; null when the user changed their mind. */
  readonly answered = output<number | null>();

  protected readonly texts = inject(TranslationService);
  /**
   * Null is an empty field. It is submitted as 0, as the placeholder suggests, which makes the
   * price equal to the cost.
   */
  protected readonly percent = signal<number | null>(null);
}
