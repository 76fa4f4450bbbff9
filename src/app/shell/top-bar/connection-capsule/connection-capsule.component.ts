import { Component, computed, inject } from '@angular/core';
import { LucideCloudOff } from '@lucide/angular';

import { TranslationService } from '../../../core/i18n/translation.service';
import { ConnectionStatusService } from '../../../core/server/connection-status.service';

/** Whether the store server answers, and how many sales wait for it. */
@Component({
  selector: 'app-connection-capsule',
  imports: [LucideCloudOff],
  host: {
    class: 'cap cap--net',
    role: 'status',
    '[class.is-off]': '!status().isOnline',
    '[title]': 'tooltip()',
  },
  template: `
    <span class="dot" [class.tone-ok]="status().isOnline"></span>
    <svg lucideCloudOff class="i"></svg>
    <span>{{ label() }}</span>
    @if (status().pendingSyncCount; as waiting) {
      <span class="count">{{ waiting }}</span>
    }
  `,
})
export class ConnectionCapsuleComponent {
  private readonly texts = inject(TranslationService);
  protected readonly status = inject(ConnectionStatusService).status;

  protected readonly label = computed(() =>
    this.texts.instant(this.status().isOnline ? 'online' : 'offline'),
  );
  protected readonly tooltip = computed(() => {
    const waiting = this.status().pendingSyncCount;
    return waiting ? `${this.label()} (${waiting} ${this.texts.instant('pending')})` : this.label();
  });
}
