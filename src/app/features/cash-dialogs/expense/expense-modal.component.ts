import { Component, computed, DestroyRef, inject, output, signal } from '@angular/core';
import { LucidePlus, LucideReceiptText } from '@lucide/angular';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { ExpenseCategoryService } from '../../../core/data/expense-category.service';
import { ExpenseService } from '../../../core/data/expense.service';
import { ShiftService } from '../../../core/data/shift.service';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { backdatedDateTime, calendarDayKey, isOtherDay } from '../../../core/days/days';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import { PinService } from '../../../core/pin/pin.service';
import type { Expense } from '../../../core/records/cash';
import type { Day } from '../../../core/records/values';
import { DayFieldComponent } from '../../../ui/day-field/day-field.component';
import type { Fact } from '../../../ui/facts/facts.component';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { CashEntry } from '../../../ui/posting/cash-entry';
import { ExpenseTypesManagerComponent } from '../expense-types/expense-types-manager.component';
import { NotesFieldComponent } from '../../../ui/posting/notes-field.component';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { TodayExpenses } from './today-expenses';
import { TodayExpensesComponent } from './today-expenses.component';

addTexts(cashDialogsTexts);

/** Records cash that leaves the drawer as an expense, and shows what has left it today. */
@Component({
  selector: 'app-expense-modal',
  imports: [
    DayFieldComponent,
    ExpenseTypesManagerComponent,
    LucidePlus,
    MoneyEntryComponent,
    NotesFieldComponent,
    PostingDialogComponent,
    TodayExpensesComponent,
  ],
  templateUrl: './expense-modal.component.html',
  styleUrls: ['../pair.css', './expense-modal.component.css'],
})
export class ExpenseModalComponent {
  /** An expense was recorded or cancelled. */
  readonly saved = output();
  readonly closed = output();

  private readonly expenses = inject(ExpenseService);
  protected readonly categories = inject(ExpenseCategoryService);
  private readonly shifts = inject(ShiftService);
  private readonly config = inject(ClientConfigService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = LucideReceiptText;

  protected readonly pinVerified = signal(false);
  protected readonly activeTab = signal<'new' | 'today'>('new');
  protected readonly showTypesManager = signal(false);

  protected readonly entry = new CashEntry();
  protected readonly chosenCategory = signal('Other');
  /** A type of the shop's own may be deleted after it was chosen. */
  protected readonly category = computed(() => {
    const chosen = this.chosenCategory();
    return this.categories.operatingCategories().includes(chosen) ? chosen : 'Other';
  });
  protected readonly today = new TodayExpenses(() => this.saved.emit());
  protected readonly posting = new PostingSteps<Expense>({
    saved: () => this.saved.emit(),
    closed: () => this.closed.emit(),
  });

  constructor() {
    this.categories.load();
    const life = inject(DestroyRef);
    inject(PinService)
      .requirePin('cashOut')
      .then(
        () => {
          if (life.destroyed) return;
          this.pinVerified.set(true);
          this.today.load();
        },
        () => life.destroyed || this.closed.emit(),
      );
  }

  protected switchTab(tab: 'new' | 'today'): void {
    this.activeTab.set(tab);
    if (tab === 'today') this.today.load();
  }

  protected onTypeAdded(name: string): void {
    this.chosenCategory.set(name);
    this.showTypesManager.set(false);
  }

  protected onTypeRenamed({ from, to }: { from: string; to: string }): void {
    if (this.chosenCategory() === from) this.chosenCategory.set(to);
  }

  /** What was spent on another day does not belong into the drawer of an open shift. */
  protected shiftLocksExpenseToToday(): boolean {
    return this.config.isFeatureEnabled('shifts') && !!this.shifts.activeShift();
  }

  protected expenseDay(): Day | '' {
    return this.shiftLocksExpenseToToday() ? calendarDayKey(new Date()) : this.entry.day();
  }

  protected facts(): Fact[] {
    const day = this.expenseDay();
    return [
      { label: this.texts.instant('amount'), value: this.entry.amountText() },
      {
        label: this.texts.instant('category'),
        value: this.categories.categoryLabel(this.category()),
      },
      { label: this.texts.instant('notes'), value: this.entry.notes() || null },
      { label: this.texts.instant('expenseDate'), value: isOtherDay(day) ? day : null },
    ];
  }

  protected confirmAndSave(): void {
    const request = {
      ...this.entry.toRequest(),
      category: this.category(),
      expenseDate: backdatedDateTime(this.expenseDay()),
    };
    this.posting.send(this.expenses.create(request), this.texts.instant('errorSavingExpense'));
  }
}
