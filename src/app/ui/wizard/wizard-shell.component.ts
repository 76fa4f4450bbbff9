/*
 * Frames the steps of a wizard and tells the host which way the user wants to go. The step index
 * belongs to the host: the outputs only ask, and what is first or last is computed anew from the
 * inputs. The one thing remembered here is the last press on the forward button, by which the
 * second half of a double click is told from a new press.
 */
import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { Check } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { BusyComponent } from '../busy/busy.component';
import { DialogComponent } from '../dialog/dialog.component';
import { isSecondHalf } from '../dialog/double-click';
import { ignoreHeld } from '../dialog/ignore-held';
import { IconDirective } from '../icon/icon.directive';

/** Dialog that leads through several steps. The host moves between them, submits and closes. */
@Component({
  selector: 'app-wizard-shell',
  imports: [BusyComponent, DialogComponent, IconDirective],
  templateUrl: './wizard-shell.component.html',
  styleUrl: './wizard-shell.component.css',
})
export class WizardShellComponent {
  protected readonly icons = { check: Check };

  readonly steps = input<readonly string[]>([]);
  readonly currentStepIndex = input(0);
  readonly canGoNext = input(true, { transform: booleanAttribute });
  readonly saving = input(false, { transform: booleanAttribute });

  readonly back = output();
  readonly next = output();
  readonly cancelled = output();

  protected readonly texts = inject(TranslationService);
  protected readonly isFirstStep = computed(() => this.currentStepIndex() === 0);
  /**
   * With no steps the last index is -1, so index 0 counts as the first step but not as the last.
   */
  protected readonly isLastStep = computed(
    () => this.currentStepIndex() === this.steps().length - 1,
  );
  protected readonly ignoreHeld = ignoreHeld;
  private lastPress?: MouseEvent;

  /** One press, one step: a double click on the first one would go on to the last unread. */
  protected goOn(press: MouseEvent): void {
    // `detail` is 0 for a click made by the keyboard, so such a press goes on each time.
    const isDouble = press.detail > 0 && !!this.lastPress && isSecondHalf(press, this.lastPress);
    // Kept for a swallowed press too: a third click is measured against the second, not the first.
    this.lastPress = press;
    if (!isDouble) this.next.emit();
  }
}
