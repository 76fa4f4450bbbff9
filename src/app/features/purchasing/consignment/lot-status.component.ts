/*
 * Shows the status of a lot as a chip with a translated label. Open and cancelled lots add a tone
 * class; a settled one keeps the plain chip.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { ConsignmentLot } from '../../../core/records/consignment';

@Component({
  selector: 'app-lot-status',
  template: `
    <span
      class="chip"
      [class.tone-ok]="status() === 'OPEN'"
      [class.tone-bad]="status() === 'CANCELLED'"
      >{{ texts.instant(labels[status()]) }}</span
    >
  `,
})
export class LotStatusComponent {
  readonly status = input.required<ConsignmentLot['status']>();

  protected readonly texts = inject(TranslationService);
  /**
   * Looked up by status in the template, so each status needs its key here.
   */
  protected readonly labels = {
    OPEN: 'consignmentStatus_OPEN',
    SETTLED: 'consignmentStatus_SETTLED',
    CANCELLED: 'consignmentStatus_CANCELLED',
  } as const;
}
