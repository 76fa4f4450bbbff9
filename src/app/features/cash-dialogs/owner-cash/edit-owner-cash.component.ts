/*
 * Edits a recorded cash movement of an owner: amount, currency, notes, partner and, for a deposit,
 * the day. On init the edit begins with the record handed in and a stream that fetches its present
 * state; records passed to show fill the fields and become the stored one. Saving goes from the
 * dialog's confirmation through the edit, which supplies the revision, to the posting steps, and
 * compares the fields of a deposit with the stored record to decide about the rate.
 */
import {
  Component,
  computed,
  inject,
  input,
  linkedSignal,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { map } from 'rxjs';

import { ShareholderService } from '../../../core/data/shareholder.service';
import { calendarDayKey, UNFINISHED_DAY } from '../../../core/days/days';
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
import { fieldsForm, RecordEdit } from '../../../ui/form/record-edit';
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
      [missing]="missing"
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
  private readonly money = inject(CurrencyService);
  private readonly base = this.money.getBaseCurrency();

  protected readonly entry = new CashEntry();
  /** As text, as a choice has it. */
  protected readonly shareholderId = signal('');
  /** As it is stored by now. */
  private readonly stored = linkedSignal(() => this.moved());
  protected readonly isDeposit = computed(() => this.moved().type === 'CONTRIBUTION');
  /**
   * The first ten characters are the calendar day: 2026-03-05T14:05:09 gives 2026-03-05. It
   * follows stored, so a refreshed record also moves the day that is compared in toRequest.
   */
  protected readonly recordedDay = computed(() => this.stored().transactionDate.slice(0, 10));
  /**
   * The first function turns a record into field values, the second argument ties each of these to
   * its signal and label; the keys of the two have to match. A record without a currency counts as
   * base currency, and the partner is shown by name instead of id.
   */
  private readonly fields = fieldsForm(
    (moved: ShareholderTransaction) => ({
      amount: moved.totalAmount,
      currencyMode: moved.currencyMode ?? this.base,
      notes: moved.notes ?? '',
      day: moved.transactionDate.slice(0, 10),
      shareholderId: String(moved.shareholderId),
    }),
    {
      amount: [this.entry.amount, 'amount'],
      currencyMode: [this.entry.currencyMode, 'currency'],
      notes: [this.entry.notes, 'notes'],
      day: [this.entry.day, 'date'],
      shareholderId: [this.shareholderId, 'partner', (id) => this.partnerName(id)],
    },
    { hasSums: true },
  );
  private readonly edit = new RecordEdit({
    ...this.fields,
    // Has to stand after the spread to replace the show of fields. It sets stored as well, or
    // toRequest would compare with a record that is out of date.
    show: (moved: ShareholderTransaction, typed) => {
      this.stored.set(moved);
      this.fields.show(moved, typed);
    },
  });
  protected readonly posting = new PostingSteps<void>({ saved: () => this.saved.emit() });

  protected readonly canSubmit = () =>
    this.entry.isValid() &&
    this.shareholderId() !== '' &&
    // It would move to today.
    (!this.isDeposit() || this.entry.day() !== '');

  protected readonly missing = (): string => {
    const day = this.entry.day();
    // Days are year-month-day text, so comparing text compares dates: 2026-03-08 is greater than
    // 2026-03-07. An unfinished day is no date and is left out; an empty one is never greater.
    if (day !== UNFINISHED_DAY && day > calendarDayKey(new Date())) {
      return this.texts.instant('depositDateInFuture');
    }
    const hasRate = this.money.isUsable(this.entry.currencyMode());
    return this.texts.instant(hasRate ? 'fieldRequired' : 'exchangeRateUnknownNote');
  };

  /**
   * Waits for init because a required input cannot be read during construction.
   */
  ngOnInit(): void {
    const { id, transactionDate } = this.moved();
    const day = transactionDate.slice(0, 10);
    // Asks for the one day of the record and searches it by id; a record that has meanwhile moved
    // to another day comes out as undefined.
    const present = this.shareholders
      .getCashMovingTransactions(day, day, true)
      .pipe(map((all) => all.find((moved) => moved.id === id)));
    this.edit.begin(this.moved(), present);
  }

  private partnerName(id: string): string {
    // Ids are compared as text, since the select holds text; an unknown partner 7 shows as #7.
    return this.partners().find((partner) => String(partner.id) === id)?.name ?? `#${id}`;
  }

  protected saveEditTx(): void {
    const request = this.edit.save((revision) => {
      // The call names the partner the movement is stored under; the newly chosen one travels in
      // the body.
      const { id, shareholderId } = this.stored();
      const body = { ...this.toRequest(), revision };
      return this.shareholders.editTransaction(shareholderId, id, body);
    });
    this.posting.send(
      request,
      this.texts.instant(this.isDeposit() ? 'errorSavingDepositEdit' : 'errorSavingWithdrawalEdit'),
    );
  }

  private toRequest(): ShareholderTransactionEdit {
    const { totalAmount, currencyMode, currencyRate } = this.stored();
    const entry = this.entry.toRequest();
    const shareholderId = Number(this.shareholderId());
    // It stays on its day, and the server keeps the rate where the money is the same.
    if (!this.isDeposit()) return { ...entry, shareholderId };
    const transactionDate = this.entry.day() || calendarDayKey(new Date());
    // All three have to match for the stored rate to stay. For 100 EUR stored at 1.1, a new note
    // keeps 1.1, while 120 EUR or another day takes the rate of the entry.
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
