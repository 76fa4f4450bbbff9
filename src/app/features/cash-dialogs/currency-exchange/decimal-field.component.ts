/*
 * Shows one number with its label and, if a currency is given, two buttons to switch it. The field
 * keeps no value of its own: `amount` comes in from the parent, and what is typed goes out through
 * `typed`, so the parent can fill the other fields before the new values come back down.
 */
import { Component, inject, input, output } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { CurrencyCode } from '../../../core/records/values';
import { FieldComponent } from '../../../ui/field/field.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import { isAtLeast } from './exchange-entry';

/** An amount or the rate, of the three that fill each other. */
@Component({
  selector: 'app-decimal-field',
  imports: [FieldComponent, NumberDirective],
  template: `
    <app-field required [label]="label()" [hint]="hint()">
      <span class="input" [class.input--money]="currency()">
        <input
          #field="appNumber"
          [placeholder]="placeholder()"
          [appNumber]="amount()"
          [attr.aria-invalid]="(field.touched() && !isAtLeast(amount(), least())) || null"
          (appNumberChange)="typed.emit($event)"
        />
        @if (currency(); as chosen) {
          <span
            class="choice choice--sm"
            dir="ltr"
            role="group"
            [attr.aria-label]="texts.instant('currency')"
          >
            @for (code of currencies; track code) {
              <button
                type="button"
                [attr.aria-pressed]="code === chosen"
                (click)="currencyChange.emit(code)"
              >
                {{ code }}
              </button>
            }
          </span>
        }
      </span>
    </app-field>
  `,
})
export class DecimalFieldComponent {
  readonly label = input.required<string>();
  readonly hint = input('');
  readonly placeholder = input('0.00');
  readonly amount = input.required<number | null>();
  /**
   * Only marks the field as invalid, and only once it was touched; smaller numbers are still
   * emitted. An empty field counts as 0.
   */
  readonly least = input.required<number>();
  readonly typed = output<number | null>();
  /** With a currency, the other one can be chosen. */
  readonly currency = input<CurrencyCode>();
  /**
   * Emitted on every press, also for the currency that is chosen already.
   */
  readonly currencyChange = output<CurrencyCode>();

  protected readonly texts = inject(TranslationService);
  protected readonly currencies: readonly CurrencyCode[] = ['USD', 'SYP'];
  /**
   * A template reaches only members of its class, hence the imported function is repeated here.
   */
  protected readonly isAtLeast = isAtLeast;
}
