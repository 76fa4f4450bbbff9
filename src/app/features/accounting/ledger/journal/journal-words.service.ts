/*
 * Finds the words for reference types and for the lines of journal entries. A line with a
 * description key is translated and its parameter filled in, while one without falls back on the
 * text stored with the line or its entry. The expense service steps in for that stored text alone.
 */
import { inject, Service } from '@angular/core';

import { ExpenseCategoryService } from '../../../../core/data/expense-category.service';
import { fillText } from '../../../../core/i18n/fill-text';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { JournalEntry, JournalLine } from '../../../../core/records/accounting';
import { referenceTypeKeys } from './reference-types';

/** Lines whose text names why stock was lost or found. */
const reasonParamKeys: readonly string[] = [
  'journalInventoryLossReason',
  'journalInventoryGainReason',
];

/** What entries and their lines say in the current language. */
@Service()
export class JournalWords {
  private readonly texts = inject(TranslationService);
  private readonly expenses = inject(ExpenseCategoryService);

  /**
   * A code that has no text key, such as CURRENCY_EXCHANGE, is shown as it stands.
   */
  referenceTypeLabel(code: string): string {
    const key = referenceTypeKeys[code];
    return key ? this.texts.instant(key) : code;
  }

  lineDescription(entry: JournalEntry, line: JournalLine): string {
    const { descriptionKey: key, descriptionParam } = line;
    if (!key) return this.plainText(entry, line) || '—';
    const text = this.texts.translate(key);
    if (!descriptionParam) return text;
    // Under these two keys the parameter is itself a code: 'lost' would be looked up as
    // stockReason_lost. Other parameters go into the text unchanged.
    const param = reasonParamKeys.includes(key)
      ? this.texts.translate(`stockReason_${descriptionParam}`)
      : descriptionParam;
    return fillText(text, { param });
  }

  private plainText(entry: JournalEntry, line: JournalLine): string {
    // An empty description counts as missing here, so the entry's own text is used then too.
    const text = line.description || entry.description || '';
    // An expense is described by its category.
    return entry.referenceType === 'EXPENSE' ? this.expenses.categoryLabel(text) : text;
  }
}
