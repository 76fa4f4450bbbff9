import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';

import { ShareholderService } from '../../../core/data/shareholder.service';
import { calendarDayKey } from '../../../core/days/days';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { cashBookTexts } from '../../../core/i18n/cash-book-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type {
  Shareholder,
  ShareholderTransaction,
  ShareholderTransactionEdit,
} from '../../../core/records/equity';
import { DayFieldComponent } from '../../../ui/day-field/day-field.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { CashEntry } from '../../../ui/posting/cash-entry';
import { NotesFieldComponent } from '../../../ui/posting/notes-field.component';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { PostingSteps } from '../../../ui/posting/posting-steps';

addTexts(accountsTexts, cashBookTexts);

/** Corrects what an owner has put in or taken out, also who it was. */
@Component({
  selector: 'app-edit-owner-cash',
  imports: [
    DayFieldComponent,
    FieldComponent,
    MoneyEntryComponent,
    NotesFieldComponent,
    PostingDialogComponent,
    TextDirective,
  ],
  template: `
    <app-posting-dialog
      canLeaveWhileSending
      question=""
      doneText=""
      [posting]="posting"
      [heading]="texts.instant(isDeposit() ? 'editDepositTitle' : 'editWithdrawalTitle')"
      [canSubmit]="canSubmit"
      [submitText]="texts.instant('saveChanges')"
      (confirmed)="saveEditTx()"
      (closed)="closed.emit()"
    >
      <app-money-entry
        [bothAlways]="isDeposit()"
        [label]="texts.instant('amount')"
        [(amount)]="entry.amount"
        [(currency)]="entry.currencyMode"
      />
      @if (isDeposit()) {
        <app-day-field
          [label]="texts.instant('depositDate')"
          [recorded]="recordedDay()"
          [(value)]="entry.day"
        />
      }
      <app-field required [label]="texts.instant('partner')">
        <span class="input">
          <select [(appText)]="shareholderId">
            @for (partner of partners(); track partner.id) {
              <option [value]="partner.id">{{ partner.name }}</option>
            }
          </select>
        </span>
      </app-field>
      <app-notes-field [(notes)]="entry.notes" />
    </app-posting-dialog>
  `,
})
export class EditOwnerCashComponent implements OnInit {
  readonly moved = input.required<ShareholderTransaction>();
  readonly partners = input.required<readonly Shareholder[]>();
  readonly saved = output();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly shareholders = inject(ShareholderService);
  private readonly base = inject(CurrencyService).getBaseCurrency();

  protected readonly entry = new CashEntry();
  /** As text, as a choice has it. */
  protected readonly shareholderId = signal('');
  protected readonly isDeposit = computed(() => this.moved().type === 'CONTRIBUTION');
  protected readonly recordedDay = computed(() => this.moved().transactionDate.slice(0, 10));
  protected readonly posting = new PostingSteps<void>({ saved: () => this.saved.emit() });

  protected readonly canSubmit = () => this.entry.isValid() && this.shareholderId() !== '';

  ngOnInit(): void {
    const { totalAmount, currencyMode, notes, shareholderId } = this.moved();
    this.entry.amount.set(totalAmount);
    this.entry.currencyMode.set(currencyMode ?? this.base);
    this.entry.notes.set(notes ?? '');
    this.entry.day.set(this.recordedDay());
    this.shareholderId.set(String(shareholderId));
  }

  protected saveEditTx(): void {
    const { id, shareholderId } = this.moved();
    this.posting.send(
      this.shareholders.editTransaction(shareholderId, id, this.toRequest()),
      this.texts.instant(this.isDeposit() ? 'errorSavingDepositEdit' : 'errorSavingWithdrawalEdit'),
    );
  }

  private toRequest(): ShareholderTransactionEdit {
    const { totalAmount, currencyMode, currencyRate } = this.moved();
    const entry = this.entry.toRequest();
    const shareholderId = Number(this.shareholderId());
    // It stays on its day, and the server keeps the rate where the money is the same.
    if (!this.isDeposit()) return { ...entry, shareholderId };
    const transactionDate = this.entry.day() || calendarDayKey(new Date());
    const isSameMoney =
      entry.amount === totalAmount &&
      entry.currencyMode === (currencyMode ?? this.base) &&
      transactionDate === this.recordedDay();
    return {
      ...entry,
      // A corrected note or partner does not change what the money was worth.
      currencyRate: isSameMoney ? currencyRate : entry.currencyRate,
      shareholderId,
      transactionDate,
    };
  }
}
