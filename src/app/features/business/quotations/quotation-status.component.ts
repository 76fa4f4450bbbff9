/*
 * Draws a quotation's state as a coloured badge. Label and tone come from one table, which
 * `statusLabel` also opens to code that names a state without a badge.
 */
import { Component, computed, inject, input } from '@angular/core';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { QuotationStatus } from '../../../core/records/quotations';

/** How each state reads, and the tone of its badge. */
const LOOKS: Record<QuotationStatus, { label: TextKey; tone: string }> = {
  DRAFT: { label: 'quotationDraft', tone: 'tone-muted' },
  SENT: { label: 'quotationSent', tone: 'tone-info' },
  ACCEPTED: { label: 'quotationAccepted', tone: 'tone-ok' },
  REJECTED: { label: 'quotationRejected', tone: 'tone-bad' },
  EXPIRED: { label: 'quotationExpired', tone: 'tone-warn' },
};

/**
 * Returns the key, not the text: the caller translates it. The Record type demands an entry for
 * each status, so no fallback is needed.
 */
export const statusLabel = (status: QuotationStatus): TextKey => LOOKS[status].label;

@Component({
  selector: 'app-quotation-status',
  template: `<span class="chip" [class]="look().tone">{{ texts.instant(look().label) }}</span>`,
})
export class QuotationStatusComponent {
  readonly status = input.required<QuotationStatus>();

  protected readonly texts = inject(TranslationService);
  protected readonly look = computed(() => LOOKS[this.status()]);
}
