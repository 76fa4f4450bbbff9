/*
 * Runs the cash-out dialog: it asks for the PIN, then lets the user record a new expense or look
 * through those of today. The entry, the list of today and the sending steps are separate objects
 * made here, and both the list and the steps report back through the saved output. The PIN is
 * asked for on creation; approval opens the form and loads the list, refusal closes the dialog.
 */
import { Component, DestroyRef, inject, output, signal } from '@angular/core';
import { ReceiptText } from 'lucide';

import { ExpenseService } from '../../../core/data/expense.service';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import { PinService } from '../../../core/pin/pin.service';
import type { Expense } from '../../../core/records/cash';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { ExpenseEntry } from './expense-entry';
import { ExpenseFieldsComponent } from './expense-fields.component';
import { TodayExpenses } from './today-expenses';
import { TodayExpensesComponent } from './today-expenses.component';

addTexts(cashDialogsTexts);

/** Records cash that leaves the drawer as an expense, and shows what has left it today. */
@Component({
  selector: 'app-expense-modal',
  imports: [ExpenseFieldsComponent, PostingDialogComponent, TodayExpensesComponent],
  templateUrl: './expense-modal.component.html',
})
export class ExpenseModalComponent {
  /** An expense was recorded or cancelled. */
  readonly saved = output();
  readonly closed = output();

  private readonly expenses = inject(ExpenseService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = ReceiptText;

  private readonly pin = inject(PinService);
  /** Without a PIN the form is there at once: the amount may be typed already. */
  protected readonly pinVerified = signal(!this.pin.hasPinConfigured());
  protected readonly activeTab = signal<'new' | 'today'>('new');

  protected readonly entry = new ExpenseEntry();
  /**
   * Has to be made during construction, since its own constructor calls inject().
   */
  protected readonly today = new TodayExpenses(() => this.saved.emit());
  protected readonly posting = new PostingSteps<Expense>({
    saved: () => this.saved.emit(),
    closed: () => this.closed.emit(),
  });

  constructor() {
    // Taken before the promise settles, because inject() fails outside construction; both
    // callbacks need it, as the dialog may be gone by the time the PIN is answered.
    const life = inject(DestroyRef);
    this.pin.requirePin('cashOut').then(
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
    // Loads anew on each switch, also when the tab is already the active one.
    if (tab === 'today') this.today.load();
  }

  protected confirmAndSave(): void {
    this.posting.send(
      this.expenses.create(this.entry.toRequest()),
      this.texts.instant('errorSavingExpense'),
    );
  }
}
