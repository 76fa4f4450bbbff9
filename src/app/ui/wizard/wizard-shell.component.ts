import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';
import { Check } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { BusyComponent } from '../busy/busy.component';
import { DialogComponent } from '../dialog/dialog.component';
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
  protected readonly isLastStep = computed(
    () => this.currentStepIndex() === this.steps().length - 1,
  );
}
