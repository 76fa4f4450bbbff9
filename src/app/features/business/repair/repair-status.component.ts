/*
 * Shows a repair status as a translated chip, and shares the functions for its label and its
 * classes with other components, so that they name and colour it alike.
 */
import { Component, inject, input } from '@angular/core';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { RepairStatus } from '../../../core/records/repairs';

/** How far a repair is, in the colour of that state. */
@Component({
  selector: 'app-repair-status',
  template: `<span class="chip" [class]="statusClass(status())">{{
    statusLabel(texts, status())
  }}</span>`,
  styleUrl: './repair-status.css',
})
export class RepairStatusComponent {
  readonly status = input.required<RepairStatus>();

  protected readonly texts = inject(TranslationService);
  protected readonly statusLabel = statusLabel;
  protected readonly statusClass = statusClass;
}

/**
 * READY gives the key repairStatus_READY; a status without such a text does not compile.
 */
export const statusLabel = (texts: TranslationService, status: RepairStatus): string =>
  texts.instant(`repairStatus_${status}` satisfies TextKey);

/**
 * IN_PROGRESS gives rt-status-in_progress: the underscore stays, and the stylesheet has to match
 * it.
 */
export const statusClass = (status: RepairStatus): string =>
  `rt-status rt-status-${status.toLowerCase()}`;
