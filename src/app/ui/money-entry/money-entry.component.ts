import { booleanAttribute, Component, computed, inject, input, model } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import { CurrencyService } from '../../core/money/currency.service';
import { inBase } from '../../core/money/typed-amount';
import type { CurrencyCode } from '../../core/records/values';
import { AmountComponent } from '../amount/amount.component';
import { FieldComponent } from '../field/field.component';
import { NumberDirective } from '../number/number.directive';

/** An amount with a currency of its own. Another currency never converts what is typed. */
@Component({
  selector: 'app-money-entry',
  imports: [AmountComponent, FieldComponent, NumberDirective],
  templateUrl: './money-entry.component.html',
})
export class MoneyEntryComponent {
  readonly label = input.required<string>();
  readonly amount = model.required<number | null>();
  readonly currency = model.required<CurrencyCode>();
  readonly min = input<number | null>(0.01);
  /** It may stay empty. */
  readonly optional = input(false, { transform: booleanAttribute });
  /** Stands behind what the amount is in the base currency. */
  readonly hint = input('');
  /** Both currencies, also in a shop that works with one. */
  readonly bothAlways = input(false, { transform: booleanAttribute });
  /** Nothing is booked, so no rate is needed. */
  readonly onPaper = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);
  protected readonly money = inject(CurrencyService);
  protected readonly currencies: readonly CurrencyCode[] = ['USD', 'SYP'];
  protected readonly isChoice = computed(
    () => this.bothAlways() || this.money.isMultiCurrencyEnabled(),
  );
  protected readonly baseText = computed(() => {
    const amount = this.amount() ?? 0;
    const isOther = this.currency() !== this.money.getBaseCurrency();
    if (!this.hint() || !isOther || amount <= 0) return '';
    return this.money.formatBase(inBase(this.money, amount, this.currency()));
  });
}
