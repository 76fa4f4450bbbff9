/*
 * Shows the expenses of today from a TodayExpenses object that is handed in; loading, cancelling
 * and errors are that object's work, and this component adds the icon, the texts and the format of
 * the time.
 */
import { Component, inject, input } from '@angular/core';
import { Ban } from 'lucide';

import { ExpenseCategoryService } from '../../../core/data/expense-category.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { DateTime } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { BaseMoneyPipe } from '../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../ui/state/state.component';
import type { TodayExpenses } from './today-expenses';

@Component({
  selector: 'app-today-expenses',
  imports: [
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    BusyComponent,
    IconDirective,
    StateComponent,
  ],
  templateUrl: './today-expenses.component.html',
  styleUrl: './today-expenses.component.css',
})
export class TodayExpensesComponent {
  protected readonly icons = { ban: Ban };

  readonly today = input.required<TodayExpenses>();

  protected readonly categories = inject(ExpenseCategoryService);
  protected readonly texts = inject(TranslationService);

  protected formatTime(time: DateTime): string {
    // The empty locale list takes the runtime's locale, while latn keeps the digits 0 to 9 in
    // every language. A time without offset is read as local: 2026-03-07T10:00:00 gives 10:00,
    // with AM where the locale uses it.
    const options = { hour: '2-digit', minute: '2-digit', numberingSystem: 'latn' } as const;
    return new Date(time).toLocaleTimeString([], options);
  }
}
