/*
 * Fetches the audit log of one record and prepares its entries for the dialog's template. The two
 * inputs feed a resource, and `entries` derives from its value the time, tone, fields and list
 * sections through the helpers of `audit-rows`. The template then has only to lay them out, asking
 * `fieldLabel` and `formatValue` for the wording.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { History } from 'lucide';
import { map } from 'rxjs';

import { AuditLogService } from '../../../core/data/audit-log.service';
import { dateText } from '../../../core/days/days';
import { addTexts } from '../../../core/i18n/dictionary';
import { salesHistoryTexts } from '../../../core/i18n/sales-history-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { StateComponent } from '../../../ui/state/state.component';
import {
  type ActionTone,
  actionTone,
  entryFields,
  formatValue,
  itemListSections,
} from './audit-rows';

// Runs when the module is loaded, so the texts are registered before the component is first
// created.
addTexts(salesHistoryTexts);

const tones: Record<ActionTone, string> = {
  remove: 'tone-bad',
  create: 'tone-ok',
  update: 'tone-info',
  neutral: '',
};

/** What people did to a record, newest first. */
@Component({
  selector: 'app-history-modal',
  imports: [BannerComponent, DialogComponent, NgTemplateOutlet, StateComponent],
  templateUrl: './history-modal.component.html',
  styleUrl: './history-modal.component.css',
})
export class HistoryModalComponent {
  /** The server's name for the kind of record, such as "Sale". */
  readonly entityType = input.required<string>();
  readonly entityId = input.required<number>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly icon = History;
  private readonly log = inject(AuditLogService);

  protected readonly history = rxResource({
    // Both inputs are read here, so a change of either starts a new fetch.
    params: () => ({ type: this.entityType(), id: this.entityId() }),
    stream: ({ params }) =>
      this.log.getHistory(params.type, params.id).pipe(map(({ content }) => content)),
  });
  /**
   * Empty while loading and after a failure: `hasValue()` is asked first, because reading
   * `value()` of a failed resource can throw. Each entry keeps its own properties and gains the
   * derived ones.
   */
  protected readonly entries = computed(() =>
    (this.history.hasValue() ? this.history.value() : []).map((entry) => ({
      ...entry,
      time: dateText(entry.createdAt, 'mediumTime'),
      tone: tones[actionTone(entry.action)],
      fields: entryFields(entry),
      sections: itemListSections(entry),
    })),
  );

  protected readonly formatValue = formatValue;

  /** A name of the server's: in the user's language where that is known, else as words. */
  protected fieldLabel(key: string): string {
    const known = this.texts.translate(key);
    // `translate` handing back the key itself is taken to mean that no text is known.
    if (known !== key) return known;
    // A space goes before each capital: `customName` becomes `custom Name` and then `Custom Name`.
    // The trim removes the leading space of a key that starts with a capital.
    const words = key.replace(/[A-Z]/g, ' $&').trim();
    return words.charAt(0).toUpperCase() + words.slice(1);
  }
}
