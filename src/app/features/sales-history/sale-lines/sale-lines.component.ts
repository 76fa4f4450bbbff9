/*
 * Lists the goods of one sale, cut to the first few until the parent says it is expanded. The
 * component keeps no open or closed state: a click on the button emits `toggled`, and the list
 * changes when the parent answers with a new `expanded`. The lines and the count on the button
 * derive from the same items.
 */
import { booleanAttribute, Component, computed, inject, input, output } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { Sale } from '../../../core/records/sales';
import { BaseEquivalentPipe } from '../../../ui/pipes/base-equivalent.pipe';
import { MoneyOfPipe } from '../../../ui/pipes/money.pipes';
import { UnitLabelPipe } from '../../../ui/pipes/unit-label.pipe';

/**
 * Used for both the cut and the count, so that the number on the button matches the lines left
 * out.
 */
const LINES_AT_FIRST = 3;

/** What was sold, in the row of a sale: three lines at first. */
@Component({
  selector: 'app-sale-lines',
  imports: [BaseEquivalentPipe, MoneyOfPipe, UnitLabelPipe],
  template: `
    @for (item of shown(); track item.id) {
      <div class="line">
        <span
          ><bdi>{{ item.customName || item.productName }}</bdi></span
        >&ngsp;
        <span class="side"
          ><span class="n">{{ item.priceAtSale | moneyOf: sale() }} × {{ item.quantity }}</span>
          @if (item.packaging?.name) {
            {{ item.packaging?.name | unitLabel }}{{ item | baseEquivalent }}
          }
        </span>
      </div>
    }
    @if (hiddenCount() > 0) {
      <button
        type="button"
        class="btn btn--link"
        [attr.aria-expanded]="expanded()"
        (click)="toggled.emit()"
      >
        @if (expanded()) {
          {{ texts.instant('showLess') }} ▴
        } @else {
          <span class="n">+ {{ hiddenCount() }}</span> {{ texts.instant('moreItems') }} ▾
        }
      </button>
    }
    @if (sale().notes; as notes) {
      <div class="side">
        {{ texts.instant('receiptNoteLabel') }}: <bdi>{{ notes }}</bdi>
      </div>
    }
  `,
  styles: `
    :host {
      display: block;
      font-size: var(--text-sm);
      line-height: 1.45;
    }
    /* "Pepsi 330" and "6 ×" are no 6,330. */
    .line {
      display: flex;
      flex-wrap: wrap;
      align-items: baseline;
      column-gap: 12px;
    }
    .side {
      color: var(--text-3);
      font-size: var(--text-xs);
    }
    .btn {
      font-size: var(--text-xs);
    }
  `,
})
export class SaleLinesComponent {
  readonly sale = input.required<Sale>();
  /**
   * The transform lets the bare attribute count as true.
   */
  readonly expanded = input(false, { transform: booleanAttribute });
  readonly toggled = output();

  protected readonly texts = inject(TranslationService);
  /**
   * A sale without items is treated as an empty list, so the computed values below need no check
   * of their own.
   */
  private readonly items = computed(() => this.sale().items ?? []);
  protected readonly shown = computed(() =>
    this.expanded() ? this.items() : this.items().slice(0, LINES_AT_FIRST),
  );
  /**
   * Counted from the whole list and not from `shown`, so it stays above 0 when expanded and the
   * button remains for folding back. Five items give 2; two items give -1, for which the template
   * shows no button.
   */
  protected readonly hiddenCount = computed(() => this.items().length - LINES_AT_FIRST);
}
