import { Component, inject, input } from '@angular/core';

import type { TextKey } from '../../core/i18n/dictionary';
import { TranslationService } from '../../core/i18n/translation.service';
import { StateComponent } from '../../ui/state/state.component';
import { RefreshService } from '../top-bar/refresh.service';
import { TerminalServerService } from './terminal-server.service';

/**
 * Covers the page of an Android till without a usable server, or about to change it. Says what is
 * wrong, and goes back to the saved server; the form for another one belongs here.
 */
@Component({
  selector: 'app-terminal-setup',
  imports: [StateComponent],
  template: `
    <app-state
      kind="failed"
      [heading]="texts.instant(reason() ?? 'mobileSetupTitle')"
      [retryText]="hasServer ? texts.instant('retry') : ''"
      (retry)="refresh.refreshApp()"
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
  protected readonly refresh = inject(RefreshService);
  protected readonly hasServer = inject(TerminalServerService).canStart;
}
