/*
 * Shows the one number field of a price rule and fits its label, placeholder and unit to the mode.
 * For a direct price it adds a second field in the other currency. Both fields are bound to the
 * same amount, so typing in either one updates the other and the parent.
 */
import { booleanAttribute, Component, computed, inject, input, model } from '@angular/core';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { CurrencyCode } from '../../../core/records/values';
import { FieldComponent } from '../../../ui/field/field.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import { OtherCurrencyComponent } from '../../../ui/other-currency/other-currency.component';
import type { PriceMode } from './price-rule';

/**
 * Typed as a Record, so a new PriceMode does not compile until it has a label here.
 */
const LABELS: Record<PriceMode, TextKey> = {
  PERCENTAGE: 'bulkPricePercentLabel',
  FIXED: 'bulkPriceAmountLabel',
  SET_TO: 'bulkPriceSetToLabel',
};

/** The number of a price rule: a percentage, an amount or a price. */
@Component({
  selector: 'app-price-amount',
  imports: [FieldComponent, NumberDirective, OtherCurrencyComponent],
  template: `
    <app-field [label]="texts.instant(label())" [optional]="optional()">
      <span class="input input--money input--lg">
        <input
          [placeholder]="placeholder()"
          [disabled]="disabled()"
          [appNumber]="amount()"
          (appNumberChange)="amount.set($event)"
        />
        <span class="cur">{{ mode() === 'PERCENTAGE' ? '%' : currency() }}</span>
      </span>
    </app-field>
    @if (mode() === 'SET_TO' && money.getRateValue() !== 1 && currency()) {
      <app-other-currency
        [title]="texts.instant('bulkPriceSwitchHint')"
        [currency]="currency()!"
        [disabled]="disabled()"
        [(amount)]="amount"
      />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: 3px;
    }
    .input--lg input {
      font-size: var(--text-xl);
      font-weight: var(--heavy);
    }
  `,
})
export class PriceAmountComponent {
  /**
   * Null is an empty field, which is not the same as 0.
   */
  readonly amount = model.required<number | null>();
  readonly mode = input.required<PriceMode>();
  /** Null for a percentage of any. */
  readonly currency = input.required<CurrencyCode | null>();
  /** One of several, of which some can stay empty. */
  readonly optional = input(false, { transform: booleanAttribute });
  readonly disabled = input(false);

  protected readonly texts = inject(TranslationService);
  /**
   * The template reads the rate from it: at a rate of exactly 1 the second field would repeat the
   * first, so it is left out. It is also left out for percentages and fixed amounts, and without a
   * currency.
   */
  protected readonly money = inject(CurrencyService);
  protected readonly label = computed(() => LABELS[this.mode()]);
  /**
   * An example of what to type: 30 for a percentage, 20 for a single direct price. Fixed amounts
   * and prices that may stay empty show 0, so that no example looks like a value already filled
   * in.
   */
  protected readonly placeholder = computed(() => {
    if (this.mode() === 'PERCENTAGE') return '30';
    return this.mode() === 'SET_TO' && !this.optional() ? '20' : '0';
  });
}
