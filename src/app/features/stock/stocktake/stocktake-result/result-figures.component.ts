/*
 * Sums up the rows of a session as a strip of figures. `resultFigures` derives the sums from the
 * rows, and the template shows the number of rows first, then losses, gains and covered rows only
 * where they are not 0. The net impact follows when it is not 0 or when the host sets `netAlways`.
 */
import { booleanAttribute, Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { signedText } from '../../../../core/numbers/numbers';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { resultFigures, type StocktakeResultRow } from '../result-rows';

/** An approved session in a few figures. */
@Component({
  selector: 'app-result-figures',
  imports: [AmountComponent],
  template: `
    @let sums = figures();
    <div class="stat">
      <span class="value n">{{ rows().length }}</span>
      <span class="label">{{ label() }}</span>
    </div>
    @if (sums.losses) {
      <div class="stat">
        <span class="value n down">{{ sums.losses }}</span>
        <span class="label">{{ texts.instant('stocktakeConfirmShortages') }}</span>
      </div>
    }
    @if (sums.gains) {
      <div class="stat">
        <span class="value n up">{{ sums.gains }}</span>
        <span class="label">{{ texts.instant('stocktakeConfirmSurpluses') }}</span>
      </div>
    }
    @if (sums.covered) {
      <div class="stat">
        <span class="value n">{{ sums.covered }}</span>
        <span class="label">{{ texts.instant('stocktakeDetailCovered') }}</span>
      </div>
    }
    @if (sums.netImpact || netAlways()) {
      <div class="stat">
        <app-amount
          class="value"
          [class.up]="sums.netImpact > 0"
          [class.down]="sums.netImpact < 0"
          [text]="netText()"
        />
        <span class="label">{{ texts.instant('financialImpact') }}</span>
      </div>
    } @else if (!sums.losses && !sums.gains && !sums.covered) {
      <div class="stat">
        <span class="value up">✓</span>
        <span class="label">{{ texts.instant('stocktakeResultAllClear') }}</span>
      </div>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      gap: 12px;
      margin-block-end: 12px;
    }
    .stat {
      flex: 1 1 130px;
      min-inline-size: min-content;
    }
    .value {
      justify-self: start;
      font-size: var(--text-2xl);
      line-height: 1.25;
    }
    @media (max-width: 700px) {
      :host {
        gap: 8px;
      }
      .stat {
        display: flex;
        flex: 1 1 40%;
        flex-direction: row-reverse;
        align-items: baseline;
        justify-content: space-between;
        padding-block: 6px;
      }
      .value {
        font-size: var(--text-xl);
      }
    }
  `,
})
export class ResultFiguresComponent {
  /**
   * The length of this list is the first figure and is shown even at 0, unlike the losses and
   * gains.
   */
  readonly rows = input.required<readonly StocktakeResultRow[]>();
  /** What the number of rows counts. */
  readonly label = input.required<string>();
  /** Also while it is 0. */
  readonly netAlways = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  /**
   * The tick for "all clear" needs every sum here to be 0 and `netAlways` to be off, as it sits in
   * the else branch of the net figure. Losses and gains that cancel out to a net of 0 thus show
   * neither tick nor net figure, unless `netAlways` asks for the latter.
   */
  protected readonly figures = computed(() => resultFigures(this.rows()));
  /**
   * The amount is formatted in a callback that gets only what `signedText` passes it, while the
   * template picks the up or down colour from the raw number. At exactly 0 neither colour applies.
   */
  protected readonly netText = computed(() =>
    signedText(this.figures().netImpact, (size) => this.money.format(size)),
  );
}
