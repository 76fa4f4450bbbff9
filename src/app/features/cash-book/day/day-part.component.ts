import { booleanAttribute, Component, computed, inject, input } from '@angular/core';

import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { DayFailureComponent } from './day-failure.component';
import type { DayPart } from './day-part';

/** Frame of one kind of movement: its name, what it comes to, and its rows, which scroll in their place. */
@Component({
  selector: 'app-day-part',
  imports: [DayFailureComponent],
  template: `
    <header>
      <h2>{{ heading() }}</h2>
      @if (count() > 0) {
        <span class="totals"><ng-content select="[partTotals]" /></span>
      }
      @if (notByUser()) {
        <p>{{ texts.instant('cashBookUserFilterNotTracked') }}</p>
      }
    </header>
    @if (part().loading()) {
      <p class="state" role="status">
        <span class="spin"></span><span class="sr">{{ texts.instant('loading') }}</span>
      </p>
    } @else if (part().failed()) {
      <app-day-failure [part]="part()" />
    } @else if (count() === 0) {
      <p class="state">{{ emptyText() }}</p>
    } @else {
      @if (cut(); as cut) {
        <p class="cut">{{ cut }}</p>
      }
      <div class="table-box" tabindex="0"><ng-content /></div>
    }
  `,
  styleUrl: './day-part.component.css',
  host: { class: 'card' },
})
export class DayPartComponent {
  readonly part = input.required<DayPart<unknown>>();
  readonly heading = input.required<string>();
  readonly emptyText = input('');
  /** Rows there are to show; `shown` when the table stops before them. */
  readonly count = input.required<number>();
  readonly shown = input<number>();
  /** Somebody was chosen, but nobody knows who recorded these. */
  readonly notByUser = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);
  protected readonly cut = computed(() => {
    const [count, total] = [this.shown() ?? this.count(), this.count()];
    return count < total && fillText(this.texts.instant('cashBookShowingFirst'), { count, total });
  });
}
