import { booleanAttribute, Component, computed, inject, input } from '@angular/core';
import { Users } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { IconDirective } from '../../../ui/icon/icon.directive';
import type { OwnerChoice } from './owner-choice';

/** Asks which partner a movement belongs to; a spinner until it is known whether to ask. */
@Component({
  selector: 'app-owner-picker',
  imports: [IconDirective],
  templateUrl: './owner-picker.component.html',
  styleUrl: './owner-picker.component.css',
})
export class OwnerPickerComponent {
  protected readonly icons = { users: Users };

  readonly choice = input.required<OwnerChoice>();
  readonly heading = input('');
  readonly hint = input.required<string>();
  /** Also offers to divide the amount among all partners. */
  readonly canSplit = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);
  protected readonly offersSplit = computed(
    () => this.canSplit() && this.choice().hasMultiplePartners(),
  );
}
