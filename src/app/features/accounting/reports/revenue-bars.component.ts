/*
 * Draws one row for each stretch of time, with its label, revenue and number of transactions. The
 * width of a bar is reckoned against the largest revenue in the list and reaches the styles as a
 * custom property, which sizes the coloured layer behind the amount. After rendering, the list is
 * scrolled to its end, so callers must pass the bars oldest first for the newest to be in view.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  viewChild,
} from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { CurrencyCode } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { barWidth } from './report-figures';

export interface RevenueBar {
  /**
   * Need not be unique: rows are tracked by label and position together.
   */
  label: string;
  revenue: number;
  transactionCount: number;
}

/** Revenue over time. The amount begins in its bar, however short that is; the newest is in view. */
@Component({
  selector: 'app-revenue-bars',
  imports: [AmountComponent, MoneyInPipe],
  template: `
    <header>
      <h2>{{ heading() }}</h2>
    </header>
    <ol #list tabindex="0">
      @for (bar of bars(); track bar.label + $index) {
        <li>
          <span class="n">{{ bar.label }}</span>
          <span class="bar" [style.--at.%]="width(bar)">
            <app-amount [text]="bar.revenue | moneyIn: currency()" />
          </span>
          <span>
            <span class="n">{{ bar.transactionCount }}</span>
            {{ texts.instant('transactionsCount') }}
          </span>
        </li>
      }
    </ol>
  `,
  styles: `
    ol {
      display: grid;
      grid-template-columns: max-content minmax(0, 1fr) max-content;
      gap: 3px 8px;
      /* a year of months */
      max-block-size: 324px;
      margin-block-end: 12px;
      padding: 0 16px;
      overflow-y: auto;
      scrollbar-width: thin;
    }
    li {
      display: grid;
      grid-column: 1 / -1;
      grid-template-columns: subgrid;
      align-items: center;
      font-size: var(--text-sm);
    }
    li > :first-child {
      color: var(--text-2);
    }
    li > :last-child {
      color: var(--text-3);
      font-size: var(--text-xs);
      text-align: end;
    }
    .bar {
      position: relative;
      z-index: 0;
      display: flex;
      align-items: center;
      min-inline-size: max-content;
      min-block-size: 24px;
      padding-inline: 8px;
      border-radius: 3px;
      background: var(--muted-soft);
      font-weight: var(--bold);
    }
    .bar::before {
      content: '';
      position: absolute;
      inset-block: 0;
      inset-inline-start: 0;
      z-index: -1;
      inline-size: var(--at);
      border-radius: inherit;
      background: var(--muted-line);
    }
  `,
  host: { class: 'card' },
})
export class RevenueBarsComponent {
  readonly heading = input.required<string>();
  readonly bars = input.required<readonly RevenueBar[]>();
  readonly currency = input.required<CurrencyCode>();

  protected readonly texts = inject(TranslationService);
  private readonly list = viewChild.required<ElementRef<HTMLElement>>('list');
  /**
   * Gathered once for each new list, not again for every bar that asks for its width.
   */
  private readonly revenues = computed(() => this.bars().map(({ revenue }) => revenue));

  constructor() {
    // Runs after rendering because the full height is known only once the rows are in the page.
    afterRenderEffect(() => {
      // Read only to make the effect depend on the bars; without it, new bars in the same list
      // element would not scroll it again.
      this.bars();
      const { nativeElement } = this.list();
      // More than can be scrolled, but the browser stops at the end.
      nativeElement.scrollTop = nativeElement.scrollHeight;
    });
  }

  /**
   * Revenues of 50 and 200 give 25 and 100 percent. A revenue of 0 or below still gets the least
   * width of 2.
   */
  protected width({ revenue }: RevenueBar): number {
    return barWidth(revenue, this.revenues());
  }
}
