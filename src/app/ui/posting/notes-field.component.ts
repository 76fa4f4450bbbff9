/*
 * Wraps a two-row text area of at most 500 characters in a labelled field and passes its text both
 * ways between the text directive and the host.
 */
import { booleanAttribute, Component, inject, input, model } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import { FieldComponent } from '../field/field.component';
import { TextDirective } from '../form/text.directive';

@Component({
  selector: 'app-notes-field',
  imports: [FieldComponent, TextDirective],
  template: `
    <app-field [label]="texts.instant('notes')" [optional]="optional()">
      <span class="input">
        <textarea
          #field
          rows="2"
          maxlength="500"
          [placeholder]="placeholder()"
          [(appText)]="notes"
        ></textarea>
      </span>
    </app-field>
  `,
})
export class NotesFieldComponent {
  readonly notes = model.required<string>();
  readonly placeholder = input('');
  /**
   * Can be written as a bare attribute, which `booleanAttribute` turns into true; left out, it is
   * false.
   */
  readonly optional = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);
}
