/*
 * Draws a card with one bar for each reason that moved stock, either in or out. The quantities by
 * reason pass through `bucketize`, which drops what is not above zero, sorts the rest and works
 * out the percentages. The template hands each percentage to the style sheet as `--share`, which
 * sets the width of the filled part. Direction changes only the sign and the colours, not the
 * figures.
 */
import { booleanAttribute, Component, computed, inject, input } from '@angular/core';

import { reasonClass, reasonLabel } from '../../../core/goods/stock-reasons';
import { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty } from '../../../core/numbers/numbers';
import { bucketize } from './reason-buckets';

/** What came in or went out, by reason. */
@Component({
  selector: 'app-reason-bars',
  template: `
    <h2><span class="dot" [class]="incoming() ? 'tone-ok' : 'tone-bad'"></span>{{ heading() }}</h2>
    @for (bucket of buckets(); track bucket.reason) {
      <div class="part">
        <span class="chip" [class]="reasonClass(bucket.reason)">{{ label(bucket.reason) }}</span>
        <span [class]="incoming() ? 'up' : 'down'"
          ><b class="n">{{ incoming() ? '+' : '−' }}{{ formatQty(bucket.quantity) }}</b>
          {{ texts.unitLabel(unit()) }}</span
        >
        <i [class]="incoming() ? 'tone-ok' : 'tone-bad'" [style.--share.%]="bucket.percent"></i>
      </div>
    } @empty {
      <p class="hint">{{ emptyText() }}</p>
    }
  `,
  host: { class: 'card' },
  styles: `
    :host {
      display: block;
      padding: 12px 16px;
    }
    h2 {
      display: flex;
      align-items: center;
      gap: 8px;
      margin-block-end: 10px;
      font-size: var(--text-md);
    }
    .part {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: space-between;
      gap: 4px 10px;
      padding-block: 5px;
    }
    i {
      flex: 1 1 100%;
      block-size: 6px;
      overflow: clip;
      border-radius: 3px;
      background: var(--sunken);
    }
    i::before {
      content: '';
      display: block;
      inline-size: var(--share);
      block-size: 100%;
      border-radius: inherit;
      background: var(--tone-solid);
    }
  `,
})
export class ReasonBarsComponent {
  readonly heading = input.required<string>();
  readonly emptyText = input.required<string>();
  /**
   * Has to be bound, but may be null or undefined, for instance before there is an answer. Both
   * give no buckets, and the card shows `emptyText`.
   */
  readonly byReason = input.required<Partial<Record<string, number>> | null | undefined>();
  readonly unit = input.required<string>();
  /**
   * The bare attribute counts as true; left out, the card is about what went out. The sign comes
   * from here alone, as the buckets hold positive quantities.
   */
  readonly incoming = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);
  /**
   * Worked out again when `byReason` changes. With SALE 30 and DAMAGED 10 the bars are 75 and 25
   * percent wide, SALE first.
   */
  protected readonly buckets = computed(() => bucketize(this.byReason()));
  protected readonly formatQty = formatQty;
  protected readonly reasonClass = reasonClass;

  protected label(reason: string): string {
    return reasonLabel(reason, this.texts);
  }
}
