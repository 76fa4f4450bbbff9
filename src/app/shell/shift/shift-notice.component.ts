/*
 * Decides whether an action may begin while no shift is open, and shows a toast when it may not. A
 * page calls `stops()` first and gives up when the answer is true. The method fills the same
 * `TimedText` that the template reads, so the page has to render this component for the reason to
 * be seen.
 */
import { Component, inject } from '@angular/core';
import { Lock, X } from 'lucide';

import { ClientConfigService } from '../../core/config/client-config.service';
import { ShiftService } from '../../core/data/shift.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { IconDirective } from '../../ui/icon/icon.directive';
import { TimedText } from '../../ui/timed-text/timed-text';

const SHOWN_MS = 4000;

/** On a page whose actions move money or goods: without an open shift it stops them and says why. */
@Component({
  selector: 'app-shift-notice',
  imports: [IconDirective],
  template: `
    @if (notice.text(); as text) {
      <div class="toast-place">
        <div class="toast tone-warn" role="alert">
          <svg [appIcon]="icons.lock" class="i"></svg>
          <span>{{ text }}</span>
          <button
            type="button"
            class="btn btn--icon"
            [title]="texts.instant('close')"
            (click)="notice.clear()"
          >
            <svg [appIcon]="icons.x" class="i"></svg>
          </button>
        </div>
      </div>
    }
  `,
})
export class ShiftNoticeComponent {
  protected readonly icons = { lock: Lock, x: X };

  protected readonly texts = inject(TranslationService);
  private readonly config = inject(ClientConfigService);
  private readonly shifts = inject(ShiftService);
  protected readonly notice = new TimedText();

  /** Called as an action begins; true when it must not go on. */
  stops(): boolean {
    // A shop without the shifts feature is not stopped, with or without an open shift.
    const isStopped = this.config.isFeatureEnabled('shifts') && !this.shifts.activeShift();
    if (isStopped) this.notice.show(this.texts.instant('noOpenShiftError'), 'warn', SHOWN_MS);
    // The answer does not depend on the toast: closing it lets nothing through, and the next call
    // checks the shift again.
    return isStopped;
  }
}
