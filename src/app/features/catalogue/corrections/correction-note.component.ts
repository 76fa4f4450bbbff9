/*
 * Shows a single text field for a note of up to 500 characters. When the note is required, the
 * field is marked so and a hint says why; checking that it is filled is left to the dialog around
 * it.
 */
import { booleanAttribute, Component, inject, input, model } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';

/** Why a product is corrected. */
@Component({
  selector: 'app-correction-note',
  imports: [FieldComponent, TextDirective],
  template: `
    <app-field
      [label]="texts.instant('adjustmentNote')"
      [required]="required()"
      [hint]="required() ? texts.instant('adjustmentNoteRequiredOnDecrease') : ''"
    >
      <span class="input">
        <input maxlength="500" autocomplete="off" [(appText)]="note" />
      </span>
    </app-field>
  `,
})
export class CorrectionNoteComponent {
  /**
   * Bound both ways: what is typed goes straight back to the parent's signal, so the component
   * holds no copy that would have to be handed over on saving.
   */
  readonly note = model.required<string>();
  /** Goods that are gone need a word on where they went. */
  readonly required = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);
}
