import { Component, inject, input } from '@angular/core';

import type { TextKey } from '../../core/i18n/dictionary';
import { TranslationService } from '../../core/i18n/translation.service';
import { reloadApp } from '../../core/run/run-settings';
import { StateComponent } from '../../ui/state/state.component';

/**
 * Covers the page of an Android till without a usable server. Says what is wrong and tries again;
 * the form for another server belongs here.
 */
@Component({
  selector: 'app-terminal-setup',
  imports: [StateComponent],
  template: `
    <app-state
      kind="failed"
      [heading]="texts.instant(reason() ?? 'mobileSetupTitle')"
      [retryText]="reason() ? texts.instant('retry') : ''"
      (retry)="reload()"
    />
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      z-index: var(--z-setup);
      display: grid;
      place-items: center;
      background: var(--page);
    }
  `,
})
export class TerminalSetupComponent {
  readonly reason = input<TextKey | null>(null);

  protected readonly texts = inject(TranslationService);
  protected readonly reload = reloadApp;
}
