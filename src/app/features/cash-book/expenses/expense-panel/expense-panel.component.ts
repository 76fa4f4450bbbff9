/*
 * Holds the form for one expense and sends it as a new record or as a change, depending on the
 * input. For a change, the known expense and a request for it by id are handed to the edit helper
 * when the panel starts. Saving obtains its request from that same helper, then passes it to the
 * posting steps, which report through the closed output.
 */
import { Component, inject, input, type OnInit, output } from '@angular/core';
import { ReceiptText } from 'lucide';

import { ExpenseService } from '../../../../core/data/expense.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { Expense } from '../../../../core/records/cash';
import { PostingDialogComponent } from '../../../../ui/posting/posting-dialog.component';
import { RecordEdit } from '../../../../ui/form/record-edit';
import { PostingSteps } from '../../../../ui/posting/posting-steps';
import { ExpenseEntry } from '../../../cash-dialogs/expense/expense-entry';
import { ExpenseFieldsComponent } from '../../../cash-dialogs/expense/expense-fields.component';

/** Records an expense, or changes one; a change is saved without being asked about. */
@Component({
  selector: 'app-expense-panel',
  imports: [ExpenseFieldsComponent, PostingDialogComponent],
  templateUrl: './expense-panel.component.html',
})
export class ExpensePanelComponent implements OnInit {
  /** The one to change; null for a new one. */
  readonly expense = input.required<Expense | null>();
  readonly closed = output();

  private readonly expenses = inject(ExpenseService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = ReceiptText;

  protected readonly entry = new ExpenseEntry();
  /**
   * Works on the record inside entry, so entry has to be initialised first.
   */
  private readonly edit = new RecordEdit(this.entry.record);
  protected readonly posting = new PostingSteps<Expense>({
    closed: () => this.closed.emit(),
    closeAfterMs: 1200,
  });

  ngOnInit(): void {
    // Required inputs cannot be read in the constructor or a field initialiser, hence the work is
    // done here.
    const expense = this.expense();
    if (expense) this.edit.begin(expense, this.expenses.getById(expense.id));
  }

  protected save(): void {
    const expense = this.expense();
    // The helper supplies the revision; it goes along with a change, while a new expense has none
    // to send.
    const request = this.edit.save((revision) =>
      expense
        ? this.expenses.edit(expense.id, { ...this.entry.toRequest(), revision })
        : this.expenses.create(this.entry.toRequest()),
    );
    this.posting.send(
      request,
      this.texts.instant(expense ? 'expenseEditFailed' : 'errorSavingExpense'),
    );
  }
}
