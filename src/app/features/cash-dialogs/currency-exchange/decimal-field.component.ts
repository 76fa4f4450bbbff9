import { Component, inject, input, output, signal } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { typedNumberText } from '../../../core/numbers/typed-number';
import type { CurrencyCode } from '../../../core/records/values';
import { FieldComponent } from '../../../ui/field/field.component';
import { isAtLeast } from './exchange-entry';

/** A number as text: fields that fill each other must not turn "2." into "2" under the hand. */
@Component({
  selector: 'app-decimal-field',
  imports: [FieldComponent],
  template: `
    <app-field required [label]="label()" [hint]="hint()">
      <span class="input" [class.input--money]="currency()">
        <input
          #field
          class="figures"
          inputmode="decimal"
          autocomplete="off"
          [placeholder]="placeholder()"
          [value]="text()"
          [attr.aria-invalid]="(touched() && !isAtLeast(text(), least())) || null"
          (input)="type(field)"
          (blur)="touched.set(true)"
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
  readonly text = input.required<string>();
  readonly least = input.required<number>();
  readonly typed = output<string>();
  /** With a currency, the other one can be chosen. */
  readonly currency = input<CurrencyCode>();
  readonly currencyChange = output<CurrencyCode>();

  protected readonly texts = inject(TranslationService);
  protected readonly currencies: readonly CurrencyCode[] = ['USD', 'SYP'];
  protected readonly touched = signal(false);
  protected readonly isAtLeast = isAtLeast;

  protected type(field: HTMLInputElement): void {
    const text = typedNumberText(field.value);
    if (text !== field.value) {
      const position = field.selectionStart;
      field.value = text;
      field.setSelectionRange(position, position);
    }
    this.typed.emit(text);
  }
}
