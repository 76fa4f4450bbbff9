/*
 * Shows a bar while PwaUpdateService reports that an update is ready. The page is not reloaded
 * from here without a click: one button hands over to applyUpdate(), the other puts the bar away
 * through dismiss(). Both act on the service, which also holds the state the bar depends on.
 */
import { Component, inject } from '@angular/core';
import { X } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import { IconDirective } from '../../ui/icon/icon.directive';
import { PwaUpdateService } from '../updates/pwa-update.service';

/** Offers the new version of a hosted store's page; nobody's sale is cut short for it. */
@Component({
  selector: 'app-update-bar',
  imports: [IconDirective],
  template: `
    @if (updates.updateReady()) {
      <div role="status">
        <span>{{ texts.instant('pwaUpdateReady') }}</span>
        <button type="button" class="btn btn--sm btn--primary" (click)="updates.applyUpdate()">
          {{ texts.instant('pwaUpdateReload') }}
        </button>
        <button
          type="button"
          class="btn btn--quiet btn--icon btn--sm"
          [title]="texts.instant('later')"
          (click)="updates.dismiss()"
        >
          <svg [appIcon]="icons.x" class="i i--s"></svg>
        </button>
      </div>
    }
  `,
  styles: `
    div {
      display: flex;
      align-items: center;
      justify-content: center;
      flex-wrap: wrap;
      gap: var(--s1) var(--s3);
      padding: 6px var(--s3);
      background: var(--info-soft);
      font-weight: var(--medium);
    }
  `,
})
export class UpdateBarComponent {
  protected readonly icons = { x: X };

  /**
   * Protected rather than private, because the template reads updateReady() and calls the
   * service's methods directly.
   */
  protected readonly updates = inject(PwaUpdateService);
  protected readonly texts = inject(TranslationService);
}
