/*
 * Lists the expenses of the day for the chosen user, with their totals. Both computed values start
 * from the same filtered list in CashBookDay, so a new date, user or entry updates them together.
 */
import { Component, computed, inject, input } from '@angular/core';

import { isPersonalExpenseCategory, shortExpenseIcon } from '../../../core/data/expense-categories';
import { ExpenseCategoryService } from '../../../core/data/expense-category.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Expense } from '../../../core/records/cash';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BaseMoneyPipe, MoneyInPipe } from '../../../ui/pipes/money.pipes';
import type { CashBookDay } from './cash-book-day';
import { formatDateTime } from './day-dates';
import { DayPartComponent } from './day-part.component';
import { expensesTotals } from './day-totals';
import { DayTotalsComponent } from './day-totals.component';

/** The day's expenses, private ones included. */
@Component({
  selector: 'app-day-expenses',
  imports: [AmountComponent, BaseMoneyPipe, DayPartComponent, DayTotalsComponent, MoneyInPipe],
  templateUrl: './day-expenses.component.html',
  styleUrl: './day-table.css',
})
export class DayExpensesComponent {
  readonly day = input.required<CashBookDay>();

  protected readonly texts = inject(TranslationService);
  protected readonly categories = inject(ExpenseCategoryService);
  private readonly money = inject(CurrencyService);

  /**
   * On a calendar day this may be cut to the first rows. The totals below therefore take the
   * filtered list itself; computed from these rows, they would come out too low on a long day.
   */
  protected readonly rows = computed(() => this.day().shown(this.day().filteredExpenses()));
  protected readonly expensesTotals = computed(() =>
    expensesTotals(this.day().filteredExpenses(), this.money.getBaseCurrency()),
  );

  protected readonly isPersonal = isPersonalExpenseCategory;
  protected readonly getCategoryIcon = shortExpenseIcon;
  protected readonly formatDateTime = formatDateTime;

  /**
   * An expense without a currency is treated as one in the base currency, so it is not marked as
   * foreign.
   */
  protected isInOtherCurrency({ currencyMode }: Expense): boolean {
    return !!currencyMode && currencyMode !== this.money.getBaseCurrency();
  }
}
