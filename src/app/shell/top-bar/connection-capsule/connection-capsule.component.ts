/*
 * Shows a dot, a word and, when sales are waiting, their number. Everything comes from the one
 * status signal of ConnectionStatusService: the host's class, the label and the tooltip are
 * derived from it and change with it, with no subscription to clean up. The status role lets
 * screen readers announce a change.
 */
import { Component, computed, inject } from '@angular/core';
import { CloudOff } from 'lucide';

import { TranslationService } from '../../../core/i18n/translation.service';
import { ConnectionStatusService } from '../../../core/server/connection-status.service';
import { IconDirective } from '../../../ui/icon/icon.directive';

/** Whether the store server answers, and how many sales wait for it. */
@Component({
  selector: 'app-connection-capsule',
  imports: [IconDirective],
  host: {
    class: 'cap cap--net',
    role: 'status',
    '[class.is-off]': '!status().isOnline',
    '[title]': 'tooltip()',
  },
  template: `
    <span class="dot" [class.tone-ok]="status().isOnline"></span>
    <svg [appIcon]="icons.cloudOff" class="i"></svg>
    <span>{{ label() }}</span>
    @if (status().pendingSyncCount; as waiting) {
      <span class="count">{{ waiting }}</span>
    }
  `,
})
export class ConnectionCapsuleComponent {
  protected readonly icons = { cloudOff: CloudOff };

  private readonly texts = inject(TranslationService);
  protected readonly status = inject(ConnectionStatusService).status;

  protected readonly label = computed(() =>
    this.texts.instant(this.status().isOnline ? 'online' : 'offline'),
  );
  /**
   * With 3 sales waiting the tooltip is the label followed by "(3 …)" with the word for pending;
   * with 0 it is the bare label, just as the template then drops its count.
   */
  protected readonly tooltip = computed(() => {
    const waiting = this.status().pendingSyncCount;
    return waiting ? `${this.label()} (${waiting} ${this.texts.instant('pending')})` : this.label();
  });
}
