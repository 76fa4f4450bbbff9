import { booleanAttribute, Component, inject, input, output } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { SectionMessageComponent } from './section-message.component';
import type { SectionSaving } from './section-saving';

/** Card of a section that is saved with its button, which is filled while something waits for it. */
@Component({
  selector: 'app-settings-form',
  imports: [BusyComponent, SectionMessageComponent, SubmitDirective],
  template: `
    <form class="card" (appSubmit)="submitted.emit()">
      <ng-content />
      <div class="saves">
        <app-section-message [saving]="saving()" />
        <button
          type="submit"
          class="btn"
          [class.btn--primary]="saving().isChanged()"
          [appBusy]="saving().busy()"
          [disabled]="!saving().isLoaded() || incomplete()"
        >
          {{ saveText() || texts.instant('saveSettings') }}
        </button>
      </div>
    </form>
  `,
})
export class SettingsFormComponent {
  readonly saving = input.required<SectionSaving>();
  readonly saveText = input('');
  readonly incomplete = input(false, { transform: booleanAttribute });
  /** With the button or with Enter, which asks neither whether it is complete nor whether it is read. */
  readonly submitted = output();

  protected readonly texts = inject(TranslationService);
}
