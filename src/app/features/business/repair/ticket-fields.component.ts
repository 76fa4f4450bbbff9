import { booleanAttribute, Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { ACCESSORY_KEYS } from '../../../core/records/repairs';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import type { TicketForm } from './ticket-form';

/** What is written down about a device: at intake, and later with what was found and done. */
@Component({
  selector: 'app-ticket-fields',
  imports: [
    FieldComponent,
    FocusSoonDirective,
    MoneyEntryComponent,
    NumberDirective,
    TextDirective,
  ],
  templateUrl: './ticket-fields.component.html',
  styles: `
    :host {
      display: grid;
      grid-template-columns: 1fr 1fr;
      gap: 8px var(--s3);
    }
    .full {
      grid-column: 1 / -1;
    }
    .accessories {
      display: flex;
      flex-wrap: wrap;
      gap: 0 var(--s4);
    }
    @media (max-width: 560px) {
      :host {
        grid-template-columns: minmax(0, 1fr);
      }
    }
  `,
})
export class TicketFieldsComponent {
  readonly form = input.required<TicketForm>();
  /** The device has been looked at since. */
  readonly withDiagnosis = input(false, { transform: booleanAttribute });
  /** The name was missing when the ticket was to be saved. */
  readonly nameError = input('');

  protected readonly texts = inject(TranslationService);
  protected readonly accessoryKeys = ACCESSORY_KEYS;
}
