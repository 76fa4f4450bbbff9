/*
 * Draws a card with an icon, a heading and a count, around the rows that the parent projects into
 * it. `count` alone decides between the rows and the empty text; the projected rows are not
 * counted, so the parent has to pass a number that fits them.
 */
import { Component, inject, input } from '@angular/core';
import type { IconNode } from 'lucide';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { IconDirective } from '../../../ui/icon/icon.directive';

/** One list of the overview with its count. Takes the rows, and `listLink` for its head. */
@Component({
  selector: 'app-gym-list',
  imports: [IconDirective],
  template: `
    <header>
      <span class="lead tone-{{ tone() }}"><svg [appIcon]="icon()" class="i"></svg></span>
      <h2>{{ texts.instant(heading()) }}</h2>
      <span class="count count--soft">{{ count() }}</span>
      <ng-content select="[listLink]" />
    </header>
    @if (count() > 0) {
      <div class="rows"><ng-content /></div>
    } @else {
      <p>{{ texts.instant(emptyText()) }}</p>
    }
  `,
  styles: `
    header {
      gap: 8px;
      padding: 9px 14px;
    }
    .lead {
      display: grid;
      color: var(--tone-ink, var(--primary-ink));
    }
    .rows {
      max-block-size: 560px;
      overflow-y: auto;
      scrollbar-width: thin;
    }
    p {
      padding: 12px 14px;
      border-block-start: 1px solid var(--border-color-soft);
      color: var(--text-2);
    }
  `,
  host: { class: 'card' },
})
export class GymListComponent {
  readonly icon = input.required<IconNode>();
  /**
   * Ends up in the class `tone-…`; where no `--tone-ink` is set, the icon takes the primary ink.
   */
  readonly tone = input('');
  readonly heading = input.required<TextKey>();
  /**
   * At 0 the projected rows are left out, even if the parent passes some.
   */
  readonly count = input.required<number>();
  readonly emptyText = input<TextKey>('gymNothingHere');

  protected readonly texts = inject(TranslationService);
}
