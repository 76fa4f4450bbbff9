/*
 * Shows the counts of a finished import in a banner, followed by a scrollable list of row messages
 * if there are any. One error is enough to turn the tone from good to bad. The component keeps no
 * state beyond its input.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { X } from 'lucide';

import type { TextKey } from '../../core/i18n/dictionary';
import { TranslationService } from '../../core/i18n/translation.service';
import type { AccountImportResult } from '../../core/records/accounts';
import type { ProductImportResult } from '../../core/records/catalogue';
import { IconDirective } from '../icon/icon.directive';

/** What became of the last import, with the server's words on each row that it could not read. */
@Component({
  selector: 'app-import-result',
  imports: [IconDirective],
  template: `
    <div role="status" class="banner" [class]="result().errors > 0 ? 'tone-bad' : 'tone-ok'">
      <div class="grow">
        <b>{{ texts.instant('importComplete') }}</b>
        {{ counts() }}
        @if (result().errorMessages.length) {
          <ul tabindex="0" [attr.aria-label]="texts.instant('importErrors')">
            @for (message of result().errorMessages; track $index) {
              <li>
                <bdi>{{ message }}</bdi>
              </li>
            }
          </ul>
        }
      </div>
      <button
        type="button"
        class="btn btn--quiet btn--icon btn--sm"
        [title]="texts.instant('close')"
        (click)="closed.emit()"
      >
        <svg [appIcon]="icons.x" class="i i--s"></svg>
      </button>
    </div>
  `,
  styles: `
    ul {
      max-block-size: 180px;
      margin-block-start: 6px;
      padding-inline-start: 18px;
      overflow-y: auto;
    }
  `,
})
export class ImportResultComponent {
  protected readonly icons = { x: X };

  readonly result = input.required<AccountImportResult | ProductImportResult>();
  /**
   * Closing only emits: the banner stays until the parent stops rendering it.
   */
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly counts = computed(() => {
    const result = this.result();
    const counts: (readonly [TextKey, number])[] = [
      ['importCreated', result.created],
      ['importSkipped', result.skipped],
      ['importErrors', result.errors],
    ];
    // Tests for the key and not its value, so a count of 0 is still listed. Index 2 puts it before
    // the errors: created, skipped, recipes linked, errors.
    if ('recipesLinked' in result)
      counts.splice(2, 0, ['importRecipesLinked', result.recipesLinked]);
    // With 3 created, 1 skipped and 0 errors, this gives three "label: number" parts joined by
    // dashes.
    return counts.map(([key, count]) => `${this.texts.instant(key)}: ${count}`).join(' — ');
  });
}
