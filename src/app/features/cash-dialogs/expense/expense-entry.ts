import { computed, inject, signal } from '@angular/core';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { ExpenseCategoryService } from '../../../core/data/expense-category.service';
import { ShiftService } from '../../../core/data/shift.service';
import { backdatedDateTime, calendarDayKey, isOtherDay } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Expense, ExpenseRequest } from '../../../core/records/cash';
import type { Day } from '../../../core/records/values';
import type { Fact } from '../../../ui/facts/facts.component';
import { fieldsForm } from '../../../ui/form/record-edit';
import { CashEntry } from '../../../ui/posting/cash-entry';

/** An expense as it is entered, or changed later. */
export class ExpenseEntry {
  private readonly categories = inject(ExpenseCategoryService);
  private readonly shifts = inject(ShiftService);
  private readonly config = inject(ClientConfigService);
  private readonly texts = inject(TranslationService);
  private readonly base = inject(CurrencyService).getBaseCurrency();

  readonly cash = new CashEntry();
  readonly chosenCategory = signal('Other');
  /** As recorded; null for a new one. */
  private readonly recorded = signal<Expense | null>(null);

  /** A type of the shop's own may be deleted after it was chosen; what was recorded under it stays. */
  readonly category = computed(() => {
    const chosen = this.chosenCategory();
    const isOffered = this.categories.operatingCategories().includes(chosen);
    return isOffered || chosen === this.recorded()?.category ? chosen : 'Other';
  });
  /** Empty for a new expense. */
  readonly recordedDay = computed(() => this.recorded()?.expenseDate?.slice(0, 10) ?? '');

  private readonly fields = fieldsForm(
    (expense: Expense) => ({
      category: expense.category,
      amount: expense.amount,
      currencyMode: expense.currencyMode ?? this.base,
      notes: expense.notes ?? '',
      day: expense.expenseDate?.slice(0, 10) || calendarDayKey(new Date()),
    }),
    {
      category: [this.chosenCategory, 'category', (key) => this.categories.categoryLabel(key)],
      amount: [this.cash.amount, 'amount'],
      currencyMode: [this.cash.currencyMode, 'currency'],
      notes: [this.cash.notes, 'notes'],
      day: [this.cash.day, 'expenseDate'],
    },
    { hasSums: true },
  );
  /** An expense that is there already. */
  readonly record: typeof this.fields = {
    ...this.fields,
    show: (expense, typed) => {
      this.recorded.set(expense);
      this.fields.show(expense, typed);
    },
  };

  /** What was spent on another day does not belong into the drawer of an open shift. */
  shiftLocksExpenseToToday(): boolean {
    return this.config.isFeatureEnabled('shifts') && !!this.shifts.activeShift();
  }

  day(): Day | '' {
    if (!this.shiftLocksExpenseToToday()) return this.cash.day();
    return this.recordedDay() || calendarDayKey(new Date());
  }

  facts(): Fact[] {
    const day = this.day();
    return [
      { label: this.texts.instant('amount'), value: this.cash.amountText() },
      {
        label: this.texts.instant('category'),
        value: this.categories.categoryLabel(this.category()),
      },
      { label: this.texts.instant('notes'), value: this.cash.notes() || null },
      { label: this.texts.instant('expenseDate'), value: isOtherDay(day) ? day : null },
    ];
  }

  toRequest(): ExpenseRequest {
    const recorded = this.recorded();
    const entry = { ...this.cash.toRequest(), category: this.category() };
    if (!recorded) return { ...entry, expenseDate: backdatedDateTime(this.day()) };

    const isSameCurrency = entry.currencyMode === (recorded.currencyMode ?? this.base);
    return {
      ...entry,
      // The money went out at the rate of its day.
      currencyRate: isSameCurrency ? (recorded.currencyRate ?? 1) : entry.currencyRate,
      expenseDate: this.movedDate(recorded.expenseDate),
    };
  }

  /** An emptied date is the recorded one; the time of day always is. */
  private movedDate(recorded: string | null): string {
    const [day, time] = (recorded ?? '').split('T');
    return `${this.day() || day || calendarDayKey(new Date())}T${time?.slice(0, 8) || '00:00:00'}`;
  }
}
