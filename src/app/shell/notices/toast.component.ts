/*
 * Draws whatever toast NotificationService currently holds, and nothing when it holds none. The
 * close button asks the service to drop it, so showing and clearing both happen there. A critical
 * toast gets the role alert, which screen readers announce at once; the others get the quieter
 * status.
 */
import { Component, inject } from '@angular/core';
import { CircleAlert, X } from 'lucide';

import { TranslationService } from '../../core/i18n/translation.service';
import {
  NotificationService,
  type ToastVariant,
} from '../../core/notifications/notification.service';
import { IconDirective } from '../../ui/icon/icon.directive';

/**
 * Typed as a Record so that a new variant does not compile without a tone; info keeps the plain
 * toast look.
 */
const tones: Record<ToastVariant, string> = {
  info: '',
  warning: 'tone-warn',
  critical: 'tone-bad',
};

/** The one short message that any part of the application may show. */
@Component({
  selector: 'app-toast',
  imports: [IconDirective],
  template: `
    @if (notifications.toast(); as toast) {
      <div class="toast-place">
        <div
          class="toast"
          [class]="tones[toast.variant]"
          [attr.role]="toast.variant === 'critical' ? 'alert' : 'status'"
        >
          <svg [appIcon]="icons.circleAlert" class="i"></svg>
          <bdi>{{ toast.message }}</bdi>
          <button
            type="button"
            class="btn btn--icon"
            [title]="texts.instant('close')"
            (click)="notifications.dismissToast()"
          >
            <svg [appIcon]="icons.x" class="i"></svg>
          </button>
        </div>
      </div>
    }
  `,
  // "شاي: Max in cart" is an English sentence.
  styles: 'bdi { unicode-bidi: plaintext; }',
})
export class ToastComponent {
  protected readonly icons = { circleAlert: CircleAlert, x: X };

  protected readonly notifications = inject(NotificationService);
  protected readonly texts = inject(TranslationService);
  /**
   * A template reaches members of its class, not constants of the module.
   */
  protected readonly tones = tones;
}
