import { Component, inject, output } from '@angular/core';
import { X } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { IconDirective } from '../../ui/icon/icon.directive';
import { AppearanceSettingsComponent } from './appearance-settings.component';

/** Floats beside the page, which goes on working: a look is judged by what it does to a real screen. */
@Component({
  selector: 'app-appearance-panel',
  imports: [AppearanceSettingsComponent, IconDirective],
  template: `
    <div class="head">
      <h2 class="grow" id="appearance-heading">{{ texts.instant('appearanceTitle') }}</h2>
      <button
        type="button"
        class="btn btn--quiet btn--icon"
        [title]="texts.instant('close')"
        (click)="closed.emit()"
      >
        <svg [appIcon]="icons.x" class="i"></svg>
      </button>
    </div>
    <app-appearance-settings />
  `,
  styleUrl: './appearance-panel.component.css',
  host: {
    class: 'pop',
    role: 'region',
    'aria-labelledby': 'appearance-heading',
    '(window:keydown.escape)': 'leave($event)',
  },
})
export class AppearancePanelComponent {
  protected readonly icons = { x: X };

  readonly closed = output();

  protected readonly texts = inject(TranslationService);

  protected leave(event: Event): void {
    // A dialog or menu over the page has the key to itself.
    if (!event.defaultPrevented) this.closed.emit();
  }
}
