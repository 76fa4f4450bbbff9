/*
 * Shows a label and one chip for each currency, or nothing when there are no totals. The host
 * makes no box of its own, so its content takes part in the layout around it.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { CurrencyTotal } from '../../../printing/cash-book-summary';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';

/** What a part of the day comes to, in each currency by itself. */
@Component({
  selector: 'app-day-totals',
  imports: [AmountComponent, MoneyInPipe],
  template: `
    @if (totals().length) {
      {{ texts.instant('total') }}:
      @for (total of totals(); track total.currency) {
        <span class="chip"><app-amount [text]="total.total | moneyIn: total.currency" /></span>
      }
    }
  `,
  styles: `
    :host {
      display: contents;
    }
    .chip {
      font-size: var(--text-sm);
    }
  `,
})
export class DayTotalsComponent {
  /**
   * Chips are tracked by currency, so each should occur once, as `sumByCurrency` ensures.
   */
  readonly totals = input.required<readonly CurrencyTotal[]>();
  protected readonly texts = inject(TranslationService);
}
