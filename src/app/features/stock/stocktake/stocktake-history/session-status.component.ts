/*
 * Renders a session status as a coloured chip with a translated label, falling back to the raw
 * status text when the status is not in the table.
 */
import { Component, inject, input } from '@angular/core';

import type { TextKey } from '../../../../core/i18n/dictionary';
import { TranslationService } from '../../../../core/i18n/translation.service';

const labels: Record<string, { key: TextKey; tone: string }> = {
  OPEN: { key: 'statusOpen', tone: 'tone-info' },
  APPROVED: { key: 'statusApproved', tone: 'tone-ok' },
  CANCELLED: { key: 'statusCancelled', tone: 'tone-muted' },
};

/** Whether a session is still open, and how it ended. */
@Component({
  selector: 'app-session-status',
  template: `
    @let label = labels[status()];
    <span class="chip" [class]="label?.tone">{{
      label ? texts.instant(label.key) : status()
    }}</span>
  `,
})
export class SessionStatusComponent {
  readonly status = input.required<string>();

  protected readonly texts = inject(TranslationService);
  /**
   * `Partial` makes a lookup possibly undefined for the type checker, which is why the template
   * tests `label` before using its key and tone.
   */
  protected readonly labels: Partial<typeof labels> = labels;
}
