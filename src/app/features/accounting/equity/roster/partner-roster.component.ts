/*
 * Shows the partners' names and shares for editing. The rows, the checks and the saving live in
 * the roster object that the parent hands in, so this component keeps no edits of its own, and
 * they last as long as that object does.
 */
import { Component, inject, input, output } from '@angular/core';
import { Handshake, UserPlus, X } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { StateComponent } from '../../../../ui/state/state.component';
import type { PartnerRoster } from './partner-roster';

/** Who owns how much of the business; changed once in years. */
@Component({
  selector: 'app-partner-roster',
  imports: [
    BusyComponent,
    IconDirective,
    NumberDirective,
    StateComponent,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './partner-roster.component.html',
  styleUrl: './partner-roster.component.css',
  host: { class: 'card' },
})
export class PartnerRosterComponent {
  protected readonly icons = { handshake: Handshake, userPlus: UserPlus, x: X };

  /**
   * Required, so it cannot be read in the constructor, before the parent has bound it.
   */
  readonly roster = input.required<PartnerRoster>();
  /**
   * Carries no value; what happens on it is up to the parent.
   */
  readonly adding = output();

  protected readonly texts = inject(TranslationService);
}
