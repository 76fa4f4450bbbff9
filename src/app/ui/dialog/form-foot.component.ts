import { booleanAttribute, Component, inject, input, output } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import { BusyComponent } from '../busy/busy.component';

/** Foot of a dialog that holds a form: leaves without saving, or sends the form. */
@Component({
  selector: 'app-form-foot',
  imports: [BusyComponent],
  template: `
    <button type="button" class="btn" [disabled]="locked()" (click)="cancelled.emit()">
      {{ texts.instant('cancel') }}
    </button>
    <button
      type="submit"
      class="btn btn--primary btn--lg"
      [attr.form]="form()"
      [appBusy]="busy()"
      [busyText]="busyText()"
      [disabled]="disabled()"
    >
      {{ submitText() }}
    </button>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class FormFootComponent {
  /** The form's id. */
  readonly form = input.required<string>();
  readonly submitText = input.required<string>();
  readonly busy = input(false, { transform: booleanAttribute });
  readonly busyText = input('');
  readonly disabled = input(false, { transform: booleanAttribute });
  /** Nobody leaves now: the dialog itself is locked as well. */
  readonly locked = input(false, { transform: booleanAttribute });
  readonly cancelled = output();

  protected readonly texts = inject(TranslationService);
}
