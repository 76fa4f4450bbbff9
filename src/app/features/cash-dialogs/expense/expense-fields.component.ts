/*
 * Lets the user fill in an expense entry that is handed in from outside, including picking or
 * managing its type. The entry holds the chosen type by name, so a type that is added or renamed
 * in the manager has to be carried over into it here. The component keeps no copy of the values;
 * its own state is just whether the types manager is open.
 */
import { Component, inject, input, signal } from '@angular/core';
import { Plus } from 'lucide';

import { ExpenseCategoryService } from '../../../core/data/expense-category.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { DayFieldComponent } from '../../../ui/day-field/day-field.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { NotesFieldComponent } from '../../../ui/posting/notes-field.component';
import { ExpenseTypesManagerComponent } from '../expense-types/expense-types-manager.component';
import type { ExpenseEntry } from './expense-entry';

/** The fields of an expense; new types can be added from among them. */
@Component({
  selector: 'app-expense-fields',
  imports: [
    DayFieldComponent,
    ExpenseTypesManagerComponent,
    IconDirective,
    MoneyEntryComponent,
    NotesFieldComponent,
  ],
  templateUrl: './expense-fields.component.html',
  styleUrls: ['../pair.css', './expense-fields.component.css'],
  host: { class: 'stack' },
})
export class ExpenseFieldsComponent {
  protected readonly icons = { plus: Plus };

  readonly entry = input.required<ExpenseEntry>();

  protected readonly categories = inject(ExpenseCategoryService);
  protected readonly texts = inject(TranslationService);
  protected readonly showTypesManager = signal(false);

  constructor() {
    this.categories.load();
  }

  protected onTypeAdded(name: string): void {
    this.entry().chosenCategory.set(name);
    this.showTypesManager.set(false);
  }

  protected onTypeRenamed({ from, to }: { from: string; to: string }): void {
    // Another choice stays untouched: with Fuel renamed to Diesel, a chosen Fuel becomes Diesel
    // while a chosen Rent stays Rent.
    const { chosenCategory } = this.entry();
    if (chosenCategory() === from) chosenCategory.set(to);
  }
}
