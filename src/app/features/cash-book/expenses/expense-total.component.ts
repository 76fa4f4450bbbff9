/*
 * Lays out a finished total on one wrapping line: the native amounts in bold, joined by plus
 * signs, then the base amount. Beside native amounts the base is set lighter and after its prefix;
 * without them it stands alone in bold. A null base is left out.
 */
import { Component, input } from '@angular/core';

import { AmountComponent } from '../../../ui/amount/amount.component';
import type { RenderedTotal } from './expense-totals';

/** "SYP 15,000 + $20 = $127". */
@Component({
  selector: 'app-expense-total',
  imports: [AmountComponent],
  template: `
    @let base = total().base;
    @for (amount of total().native; track $index) {
      @if (!$first) {
        <span>+</span>
      }
      <b><app-amount [text]="amount" /></b>
    }
    @if (base && total().native.length > 0) {
      <span class="side">{{ total().basePrefix }} <app-amount [text]="base" /></span>
    } @else if (base) {
      <b><app-amount [text]="base" /></b>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      flex-wrap: wrap;
      align-items: baseline;
      gap: 0 5px;
    }
    b {
      font-weight: var(--heavy);
    }
    .side {
      font-weight: var(--regular);
      white-space: nowrap;
    }
  `,
})
export class ExpenseTotalComponent {
  /**
   * All texts arrive formatted, so currency and rounding are settled before they get here.
   */
  readonly total = input.required<RenderedTotal>();
}
