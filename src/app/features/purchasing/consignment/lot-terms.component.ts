/*
 * Edits the commission type and value of a `LotTerms` object that the parent hands in. The fields
 * bind two-way to that object's own signals, so the parent has what is typed at once and no output
 * is needed.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { commissionTypes, type LotTerms } from './lot-terms';

/**
 * The value is marked invalid only once its field was touched; `|| null` then removes the
 * attribute instead of writing `false`.
 */
@Component({
  selector: 'app-lot-terms',
  imports: [FieldComponent, NumberDirective, TextDirective],
  template: `
    <app-field required [label]="texts.instant('consignmentCommissionType')">
      <span class="input">
        <select [(appText)]="terms().commissionType">
          @for (type of types; track type[0]) {
            <option [value]="type[0]">{{ texts.instant(type[1]) }}</option>
          }
        </select>
      </span>
    </app-field>
    <app-field required [label]="texts.instant('consignmentCommissionValue')">
      <span class="input input--money">
        <input
          #value="appNumber"
          min="0"
          [(appNumber)]="terms().commissionValue"
          [attr.aria-invalid]="(value.touched() && !terms().isValid()) || null"
        />
        @if (terms().commissionType() === 'PERCENTAGE') {
          <span class="cur">%</span>
        }
      </span>
    </app-field>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(220px, 100%), 1fr));
      gap: 14px var(--s3);
    }
  `,
})
export class LotTermsComponent {
  readonly terms = input.required<LotTerms>();

  protected readonly texts = inject(TranslationService);
  /**
   * Pairs of type and text key in the order declared: the template takes the first as option
   * value, the second as label.
   */
  protected readonly types = Object.entries(commissionTypes);
}
