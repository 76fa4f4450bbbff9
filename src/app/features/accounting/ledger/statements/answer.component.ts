/*
 * Shows one labelled amount in base currency, with room for projected content beside the label.
 * The amount is formatted once for display, and again together with its neighbours to find the
 * longest text, whose length goes to the styles as `--chars`.
 */
import { Component, computed, inject, input } from '@angular/core';

import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';

/** One of the figures that a statement is opened for; they stand in `.answers`. */
@Component({
  selector: 'app-answer',
  imports: [AmountComponent],
  template: `
    <span class="label">{{ label() }} <ng-content /></span>
    <div class="figure-box">
      <app-amount class="figure" [class]="tone()" [style.--chars]="longest()" [text]="text()" />
    </div>
  `,
  styles: `
    @media (max-width: 700px) {
      :host {
        display: flex;
        align-items: baseline;
        justify-content: space-between;
        gap: 12px;
        padding-block: 8px;
        --text-total: 24px;
      }
      .label {
        font-size: var(--text-sm);
      }
      /* As wide in each line, so that long figures shrink alike. */
      .figure-box {
        flex: 0 0 56%;
      }
      .figure {
        text-align: right;
      }
      .figure:dir(rtl) {
        text-align: left;
      }
    }
  `,
})
export class AnswerComponent {
  readonly label = input.required<string>();
  /** In base. */
  readonly amount = input.required<number>();
  /** Amounts that it is read together with: all get the same size. */
  readonly beside = input<readonly number[]>([]);
  /**
   * Set as a class on the figure; the empty default adds none.
   */
  readonly tone = input<'up' | 'down' | ''>('');

  private readonly money = inject(CurrencyService);
  protected readonly text = computed(() => this.money.formatBase(this.amount()));
  /**
   * Figures that get the same group of amounts arrive at the same number: texts of 5, 9 and 7
   * characters give 9 for each of them. The own amount is always in the list, so an empty `beside`
   * still leaves `Math.max` something to compare.
   */
  protected readonly longest = computed(() =>
    Math.max(
      ...[this.amount(), ...this.beside()].map((amount) => this.money.formatBase(amount).length),
    ),
  );
}
