/*
 * Books a charge on a client's or supplier's account without an invoice. The form writes into
 * `entry`, from which the resulting balance, the facts to confirm and the request are all worked
 * out. `posting` steers the dialog; once the user confirms, `confirmAndSave` gives it the request,
 * and its callbacks become the `saved` and `closed` outputs. `kind` picks the wording, the service
 * and the direction of the booking.
 */
import { Component, computed, inject, input, type OnInit, output } from '@angular/core';
import { CirclePlus } from 'lucide';
import type { Observable } from 'rxjs';

import { ClientService } from '../../../core/data/client.service';
import { SupplierService } from '../../../core/data/supplier.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type {
  AdjustmentDirection,
  AmountAdjustmentRequest,
  BalanceAdjustment,
} from '../../../core/records/accounts';
import type { CurrencyCode } from '../../../core/records/values';
import { DayFieldComponent } from '../../../ui/day-field/day-field.component';
import type { Fact } from '../../../ui/facts/facts.component';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { CashEntry } from '../../../ui/posting/cash-entry';
import { NotesFieldComponent } from '../../../ui/posting/notes-field.component';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import { type AccountKind, nativeBalance, type Standing } from '../ledger-dialog/ledger-money';

/** Adds to what a client owes, or to what the shop owes a supplier, without an invoice. */
@Component({
  selector: 'app-increase-debit-modal',
  imports: [
    AmountComponent,
    DayFieldComponent,
    MoneyEntryComponent,
    NotesFieldComponent,
    PostingDialogComponent,
  ],
  template: `
    <app-posting-dialog
      [posting]="posting"
      [icon]="icon"
      [heading]="title()"
      [subtitle]="partyName()"
      [canSubmit]="entry.isValid"
      [submitText]="title()"
      [question]="title()"
      [facts]="facts()"
      [doneText]="doneText()"
      (confirmed)="confirmAndSave()"
      (closed)="closed.emit()"
    >
      <app-money-entry
        [label]="texts.instant('amount')"
        [(amount)]="entry.amount"
        [(currency)]="entry.currencyMode"
      />
      @if (resultingBalanceLabel(); as balance) {
        <p>
          {{ texts.instant('adjustmentResultingBalance') }}:
          <b><app-amount [text]="balance" /></b>
        </p>
      }
      <app-day-field [label]="texts.instant('adjustmentEffectiveDate')" [(value)]="entry.day" />
      <app-notes-field optional [(notes)]="entry.notes" />
    </app-posting-dialog>
  `,
})
export class IncreaseDebitModalComponent implements OnInit {
  readonly kind = input.required<AccountKind>();
  readonly partyId = input.required<number>();
  readonly partyName = input.required<string>();
  /** In the base currency. */
  readonly currentBalance = input(0);
  /** The same by the currency that it is kept in. */
  readonly partyStanding = input<Standing>();
  /**
   * Only a first choice for the entry's currency, applied in `ngOnInit`; the user can still change
   * it.
   */
  readonly partyPreferredCurrency = input<CurrencyCode | null>();
  /** At once: the list behind the dialog is out of date. */
  readonly saved = output();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly clients = inject(ClientService);
  private readonly suppliers = inject(SupplierService);
  protected readonly icon = CirclePlus;

  /**
   * Amount, currency, day and notes are bound both ways to the fields, so preview and request read
   * the same values.
   */
  protected readonly entry = new CashEntry();
  /**
   * Wrapped in arrow functions, so the outputs are reached when a step happens and not while the
   * fields are being set up.
   */
  protected readonly posting = new PostingSteps<BalanceAdjustment>({
    saved: () => this.saved.emit(),
    closed: () => this.closed.emit(),
  });

  protected readonly title = computed(() => this.word('increaseDebit', 'increaseWhatWeOwe'));
  protected readonly doneText = computed(() =>
    this.word('increaseDebitSaved', 'increaseWhatWeOweSaved'),
  );
  /** In the currency of the entry; none without an amount. */
  protected readonly resultingBalanceLabel = computed(() => {
    // The base amount serves two ends: it tells whether anything was entered, and it is what gets
    // added when the balance has to be converted.
    const added = this.entry.amountInBase();
    if (added <= 0) return null;
    const currency = this.entry.currencyMode();
    const standing = this.partyStanding();
    // Undefined when no standing was given. The comparison below then fails and the balance is
    // converted from the base amount.
    const kept = standing && nativeBalance(standing);
    // Kept in the currency of the entry, the balance is added up directly, without a rate: 50 kept
    // and 20 typed make 70. Otherwise both sides are added in the base currency and the sum is
    // converted: a base balance of 100 and an entry worth 20 in base give 120, shown in the
    // entry's currency at the present rate.
    const balance =
      kept?.currency === currency
        ? kept.amount + (this.entry.amount() ?? 0)
        : this.money.baseToDisplayValue(
            this.currentBalance() + added,
            this.money.getBaseCurrency(),
            currency,
            this.money.getRateValue(),
          );
    return this.money.formatInCurrency(balance, currency, true);
  });

  ngOnInit(): void {
    // Read here because inputs are not yet set in the constructor. A currency that is not usable
    // is passed over, and the entry keeps the one it started with.
    const preferred = this.partyPreferredCurrency();
    if (preferred && this.money.isUsable(preferred)) this.entry.currencyMode.set(preferred);
  }

  /**
   * Any kind other than `CLIENT` gets the supplier's wording, the same split as in
   * `createAdjustment`.
   */
  private word(ofClients: TextKey, ofSuppliers: TextKey): string {
    return this.texts.instant(this.kind() === 'CLIENT' ? ofClients : ofSuppliers);
  }

  /**
   * What the user confirms before anything is sent. Missing values are given as null, and `||`
   * does the same for empty notes. The day comes from `backdatedDay()`, whereas the request
   * carries `day()`.
   */
  protected facts(): Fact[] {
    return [
      { label: this.texts.instant('amount'), value: this.entry.amountText() },
      {
        label: this.texts.instant('adjustmentResultingBalance'),
        value: this.resultingBalanceLabel(),
      },
      {
        label: this.texts.instant('adjustmentEffectiveDate'),
        value: this.entry.backdatedDay() ?? null,
      },
      { label: this.texts.instant('notes'), value: this.entry.notes() || null },
    ];
  }

  /**
   * The request is built at this moment, from the entry as it stands on confirming. The text is
   * the message for a failed save.
   */
  protected confirmAndSave(): void {
    this.posting.send(this.createAdjustment(), this.texts.instant('errorSavingIncreaseDebit'));
  }

  private createAdjustment(): Observable<BalanceAdjustment> {
    const { amount, currencyMode, currencyRate, notes } = this.entry.toRequest();
    // Only the direction differs between the two bookings, so the rest of the body is written
    // once. An empty day becomes undefined, so that no effective date is given.
    const memo = (direction: AdjustmentDirection): AmountAdjustmentRequest => ({
      amount,
      direction,
      type: 'DEBIT_MEMO',
      currencyMode,
      currencyRate,
      note: notes,
      effectiveDate: this.entry.day() || undefined,
    });
    // Both raise the balance.
    return this.kind() === 'CLIENT'
      ? this.clients.createAdjustment(this.partyId(), memo('DEBIT'))
      : this.suppliers.createAdjustment(this.partyId(), memo('CREDIT'));
  }
}
