/*
 * Shows the unlocking keys on a desktop till for as long as it is locked. The kind of device is
 * settled once, at creation, while the lock is read from TillModeService by the template, so the
 * hint follows it. No key is handled here, and clicks pass through the text to whatever lies
 * beneath.
 */
import { Component, inject } from '@angular/core';
import { Keyboard } from 'lucide';

import { appMode, platformKind } from '../../core/run/run-settings';
import { TillModeService } from '../../core/run/till-mode.service';
import { IconDirective } from '../../ui/icon/icon.directive';

/** The keys that open a locked desktop till. The shell around the page listens for them. */
@Component({
  selector: 'app-unlock-hint',
  imports: [IconDirective],
  template: `
    @if (isDesktopTill && tillMode.locked) {
      <span class="n"><svg [appIcon]="icons.keyboard" class="i i--s"></svg> Ctrl+Alt+Shift+Q</span>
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
    /* Without a sidebar it would lie over the till. */
    @media (max-width: 1080px) {
      span {
        position: static;
        display: block;
        padding: 0 16px calc(6px + var(--page-foot, 0px));
        text-align: end;
      }
    }
    .i {
      vertical-align: -3px;
    }
  `,
})
export class UnlockHintComponent {
  protected readonly icons = { keyboard: Keyboard };

  protected readonly tillMode = inject(TillModeService);
  /**
   * Android is left out because its way out is the manager's sheet: mode "pos" on "android" gives
   * false, and the hint stays away even while the till is locked.
   */
  protected readonly isDesktopTill = appMode() === 'pos' && platformKind() !== 'android';
}
