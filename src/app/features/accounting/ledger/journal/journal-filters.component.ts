/*
 * Renders two selects that write into the signals of the given Journal and then have it apply the
 * filters. The chosen values live in that object and not here, so a choice made through its own
 * methods, such as showAccount, appears in the selects too. Each handler sets its signal before it
 * applies, so that the new value is in place when the first page is asked for.
 */
import { Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { LedgerAccount } from '../../../../core/records/accounting';
import { FieldComponent } from '../../../../ui/field/field.component';
import { TextDirective } from '../../../../ui/form/text.directive';
import { LedgerWords } from '../ledger-words.service';
import type { Journal } from './journal';
import { JournalWords } from './journal-words.service';
import { JOURNAL_REFERENCE_TYPES } from './reference-types';

/** Narrows the journal to one account or to one kind of entries. */
@Component({
  selector: 'app-journal-filters',
  imports: [FieldComponent, TextDirective],
  template: `
    <app-field [label]="texts.instant('accJournalAccount')">
      <span class="input">
        <select [appText]="journal().journalAccountCode()" (appTextChange)="chooseAccount($event)">
          <option value="">{{ texts.instant('accJournalAllAccounts') }}</option>
          @if (unlisted(); as code) {
            <option [value]="code">{{ code }}</option>
          }
          @for (account of accounts(); track account.code) {
            <option [value]="account.code">
              {{ account.code }} — {{ names.accountName(account) }}
            </option>
          }
        </select>
      </span>
    </app-field>
    <app-field [label]="texts.instant('accJournalRefType')">
      <span class="input">
        <select [appText]="journal().journalReferenceType()" (appTextChange)="chooseType($event)">
          <option value="">{{ texts.instant('accJournalAllTypes') }}</option>
          @for (code of referenceTypes; track code) {
            <option [value]="code">{{ words.referenceTypeLabel(code) }}</option>
          }
        </select>
      </span>
    </app-field>
  `,
  styles: `
    :host {
      display: contents;
    }
    app-field {
      flex: 1 1 170px;
      grid-template-columns: auto minmax(0, 1fr);
      align-items: center;
      max-inline-size: 260px;
    }
    @media (max-width: 700px) {
      app-field {
        flex-basis: 110px;
        grid-template-columns: minmax(0, 1fr);
      }
    }
  `,
})
export class JournalFiltersComponent {
  /**
   * Not just read: the handlers below change the filters of this very object.
   */
  readonly journal = input.required<Journal>();
  /** Empty until the chart of accounts is there. */
  readonly accounts = input.required<readonly LedgerAccount[]>();

  protected readonly texts = inject(TranslationService);
  protected readonly names = inject(LedgerWords);
  protected readonly words = inject(JournalWords);
  /**
   * A class field, because the template can reach members of the class but not an imported
   * constant.
   */
  protected readonly referenceTypes = JOURNAL_REFERENCE_TYPES;

  /** The account that is shown, while the list does not have it. */
  protected readonly unlisted = computed(() => {
    // While the accounts are still empty and '1100' is shown, this gives '1100' and the template
    // adds a bare option for it; without that the select would have no option for its value. Once
    // the list has the code the result is empty and the named option takes over.
    const shown = this.journal().journalAccountCode();
    return this.accounts().some(({ code }) => code === shown) ? '' : shown;
  });

  /**
   * The first option hands over an empty code, which lifts the account filter. The chosen type
   * stays as it is.
   */
  protected chooseAccount(code: string): void {
    this.journal().journalAccountCode.set(code);
    this.journal().applyJournalFilters();
  }

  /**
   * Leaves the chosen account alone, so that both filters can hold together.
   */
  protected chooseType(code: string): void {
    this.journal().journalReferenceType.set(code);
    this.journal().applyJournalFilters();
  }
}
