import {
  booleanAttribute,
  Component,
  computed,
  DestroyRef,
  ElementRef,
  inject,
  input,
} from '@angular/core';
import { Users } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { DialogStack } from '../../../ui/dialog/dialog-stack';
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
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  constructor() {
    const release = inject(DialogStack).holdKeys((event) => this.isForForm(event));
    inject(DestroyRef).onDestroy(release);
  }

  /** Quick hands type the amount, or scan the goods, before they see that there is a question. */
  private isForForm({ key, ctrlKey, metaKey }: KeyboardEvent): boolean {
    const focused = document.activeElement;
    const isHere = this.host.closest('.dialog')?.contains(focused);
    if (!isHere || key === 'Escape' || ctrlKey || metaKey) return false;
    if (this.choice().loading()) return true;
    const isAnswer = focused?.tagName === 'BUTTON' && (key === 'Enter' || key === ' ');
    return /^(.|Enter|Backspace)$/.test(key) && !isAnswer;
  }
}
