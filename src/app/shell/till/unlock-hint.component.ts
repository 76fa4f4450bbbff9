import { Component, inject } from '@angular/core';
import { LucideKeyboard } from '@lucide/angular';

import { appMode, platformKind } from '../../core/run/run-settings';
import { TillModeService } from '../../core/run/till-mode.service';

/** The keys that open a locked desktop till. The shell around the page listens for them. */
@Component({
  selector: 'app-unlock-hint',
  imports: [LucideKeyboard],
  template: `
    @if (isDesktopTill && tillMode.locked) {
      <span class="n"><svg lucideKeyboard class="i i--s"></svg> Ctrl+Alt+Shift+Q</span>
    }
  `,
  styles: `
    span {
      position: fixed;
      inset-block-end: calc(6px + var(--footer-height));
      inset-inline-end: 84px; /* beside the help launcher */
      z-index: var(--z-hint);
      color: var(--text-3);
      font-size: var(--text-xs);
      pointer-events: none;
    }
    .i {
      vertical-align: -3px;
    }
  `,
})
export class UnlockHintComponent {
  protected readonly tillMode = inject(TillModeService);
  protected readonly isDesktopTill = appMode() === 'pos' && platformKind() !== 'android';
}
