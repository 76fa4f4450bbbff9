/*
 * Lets the user enter an amount with its currency and notes, bound straight to an entry that the
 * parent owns, so there is no output to listen to. isSettled() is the check that goes with it: an
 * amount that is empty or 0 passes, any other has to be valid.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { MoneyEntryComponent } from '../../../../ui/money-entry/money-entry.component';
import type { CashEntry } from '../../../../ui/posting/cash-entry';
import { NotesFieldComponent } from '../../../../ui/posting/notes-field.component';

/** Nothing has been entered, or something that can be booked. */
export const isSettled = (cash: CashEntry): boolean => !cash.amount() || cash.isValid();

/** Cash that changes hands while a partner joins or leaves, or none. */
@Component({
  selector: 'app-optional-cash',
  imports: [MoneyEntryComponent, NotesFieldComponent],
  template: `
    <p class="hint">{{ hint() }}</p>
    <app-money-entry
      optional
      [label]="texts.instant('amount')"
      [hint]="texts.instant('savedInBaseCurrency')"
      [(amount)]="cash().amount"
      [(currency)]="cash().currencyMode"
    />
    <app-notes-field [(notes)]="cash().notes" />
  `,
  styles: `
    :host {
      display: grid;
      gap: 14px;
    }
  `,
})
export class OptionalCashComponent {
  /**
   * The parent has to hold on to this object: what is typed lives in it, not in the component.
   */
  readonly cash = input.required<CashEntry>();
  readonly hint = input.required<string>();

  protected readonly texts = inject(TranslationService);
}
