/*
 * Lets the user choose an owner or a split among partners, enter an amount and post it as a
 * withdrawal. The choice feeds the figures, and the figures with the entry decide the full amount
 * on offer, the warning and the facts to confirm. Balances are kept in base currency and converted
 * to the currency of the entry before they are compared with the typed amount. Saving goes through
 * the posting steps, which report back by the two outputs.
 */
import { Component, computed, inject, output } from '@angular/core';
import { BanknoteArrowUp } from 'lucide';

import { ShareholderService } from '../../../core/data/shareholder.service';
import { cashDialogsTexts } from '../../../core/i18n/cash-dialogs-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { roundTo } from '../../../core/numbers/numbers';
import { PostingSteps } from '../../../ui/posting/posting-steps';
import { CurrencyService } from '../../../core/money/currency.service';
import { entryRate } from '../../../core/money/typed-amount';
import type { OwnerWithdrawalRequest } from '../../../core/records/equity';
import type { CurrencyCode } from '../../../core/records/values';
import { asName } from '../../../core/text/direction';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { type Fact, FactsComponent } from '../../../ui/facts/facts.component';
import { MoneyEntryComponent } from '../../../ui/money-entry/money-entry.component';
import { CashEntry } from '../../../ui/posting/cash-entry';
import { cashOnHand } from '../cash-on-hand';
import { MovementDayComponent } from '../../../ui/posting/movement-day.component';
import { NotesFieldComponent } from '../../../ui/posting/notes-field.component';
import { OwnerChoice } from '../owner-choice/owner-choice';
import { OwnerPickerComponent } from '../owner-choice/owner-picker.component';
import { PostingDialogComponent } from '../../../ui/posting/posting-dialog.component';
import { OwnerStandingComponent } from './owner-standing.component';
import { WithdrawalFigures } from './withdrawal-figures';

// Runs when the module loads, so the texts are there before a component looks one up while its
// fields are being set.
addTexts(cashDialogsTexts);

/** Records cash that an owner takes out of the business, or all partners by their shares. */
@Component({
  selector: 'app-owner-withdrawal-modal',
  imports: [
    AmountComponent,
    BannerComponent,
    FactsComponent,
    MoneyEntryComponent,
    MovementDayComponent,
    NotesFieldComponent,
    OwnerPickerComponent,
    OwnerStandingComponent,
    PostingDialogComponent,
  ],
  templateUrl: './owner-withdrawal-modal.component.html',
  styleUrls: ['../pair.css', './owner-withdrawal-modal.component.css'],
})
export class OwnerWithdrawalModalComponent {
  readonly saved = output();
  readonly closed = output();

  private readonly shareholders = inject(ShareholderService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = BanknoteArrowUp;

  /**
   * The order of these fields matters: the choice reads a text at once, and the figures take the
   * choice in their constructor.
   */
  protected readonly choice = new OwnerChoice(this.texts.instant('errorLoadingWithdrawProfit'));
  protected readonly figures = new WithdrawalFigures(this.choice);
  protected readonly entry = new CashEntry();
  protected readonly posting = new PostingSteps<void>({
    saved: () => this.saved.emit(),
    closed: () => this.closed.emit(),
  });

  /**
   * A chosen owner wins; without one the line tells a split from a choice still to be made.
   */
  protected readonly subtitle = computed(() => {
    const owner = this.choice.owner();
    if (owner) return `${this.texts.instant('withdrawProfitForOwner')}: ${owner.name}`;
    return this.texts.instant(
      this.choice.splitMode() ? 'withdrawProfitForAllPartners' : 'ownerWithdrawalSubtitle',
    );
  });

  // What there is to take

  /** The owner's balance in the currency of the entry; null where none is shown. */
  private readonly heroInSelectedCurrency = computed(() => {
    const balance = this.figures.account()?.balance;
    return balance === undefined ? null : this.inSelectedCurrency(balance);
  });

  /**
   * Reads the currency of the entry, so computed values that call this are worked out again when
   * the user switches it.
   */
  private inSelectedCurrency(amountBase: number): number {
    const { money } = this;
    const currency = this.entry.currencyMode();
    return money.toDocument(amountBase, {
      currencyMode: currency,
      currencyRate: entryRate(money, currency),
    });
  }

  /**
   * False as well while the balance is unknown, and for an owner who has nothing left or already
   * owes.
   */
  protected readonly canTakeAll = computed(() => (this.heroInSelectedCurrency() ?? 0) > 0);

  protected useFullAmount(): void {
    // Never more than there is; without the rounding before, 0.29 would come out as 0.28.
    const cents = Math.floor(roundTo((this.heroInSelectedCurrency() ?? 0) * 100, 4));
    this.entry.amount.set(cents / 100);
  }

  private readonly safeBalance = cashOnHand();
  /** Each currency in its own units; without an amount while it is not known. */
  protected readonly cashBoxes = computed(() => {
    const currencies: CurrencyCode[] = this.money.isMultiCurrencyEnabled()
      ? ['USD', 'SYP']
      : [this.money.getBaseCurrency()];
    return currencies.map((currency) => ({ currency, amount: this.cashIn(currency) }));
  });

  private cashIn(currency: CurrencyCode): number | null {
    const balances = this.safeBalance();
    // Null means the balances are not known. Once they are, a currency that is not among them
    // counts as 0, so a withdrawal in it does raise the cash warning.
    return balances && (balances.find((balance) => balance.currency === currency)?.amount ?? 0);
  }

  protected inCurrency(amount: number, currency = this.entry.currencyMode()): string {
    return this.money.formatInCurrency(amount, currency, true);
  }

  /** For a sentence, where the currency must not part from its figure at the end of a line. */
  private inSentence(amount: number): string {
    // Replaces the first ordinary space only.
    return this.inCurrency(amount).replace(' ', '\u00a0');
  }

  /** At most one, and neither keeps the owner from taking the money. */
  protected readonly warning = computed(() => {
    const amount = this.entry.amount() ?? 0;
    const currency = this.entry.currencyMode();
    const cash = this.cashIn(currency);
    if (amount > 0 && cash !== null && amount > cash) {
      return fillText(this.texts.instant('withdrawProfitCashShortWarning'), {
        currency,
        amount: this.inSentence(cash),
      });
    }
    // With no balance to compare, the amount is set against itself and nothing is missing. A
    // negative balance adds to the gap: taking 30 at −20 leaves 50 owed.
    const missing = amount - (this.heroInSelectedCurrency() ?? amount);
    // Half a cent of tolerance keeps remainders of the conversion from raising a warning.
    if (amount > 0 && missing > 0.005) {
      return fillText(this.texts.instant('personalWithdrawalWillOweWarning'), {
        amount: this.inSentence(missing),
      });
    }
    return null;
  });

  // Recording it

  protected readonly canSubmit = () => this.choice.isSettled() && this.entry.isValid();

  protected facts(): Fact[] {
    const balance = this.figures.account()?.balance;
    // Subtracted in base currency and converted afterwards, so both sides are in one unit whatever
    // currency was typed. Without a balance the row has a null value.
    const left = balance === undefined ? null : balance - this.entry.amountInBase();
    return [
      { label: this.texts.instant('amount'), value: this.entry.amountText(true) },
      {
        label: this.texts.instant('withdrawalDateLabel'),
        value: this.entry.backdatedDay() ?? null,
      },
      {
        label: this.texts.instant('withdrawProfitRemainingAfter'),
        value: left === null ? null : this.inCurrency(this.inSelectedCurrency(left)),
      },
      { label: this.texts.instant('notes'), value: this.entry.notes() || null },
    ];
  }

  /**
   * A preview from the typed amount: 200 at a share of 60% shows 120. The request carries the
   * total, not these parts.
   */
  protected splitPreviewRows(): Fact[] {
    const amount = this.entry.amount() ?? 0;
    return this.choice.activePartners().map(({ name, ownershipPercentage: share }) => ({
      label: `${asName(name)} (${share}%)`,
      value: this.inCurrency((amount * share) / 100),
    }));
  }

  /**
   * A split is checked before the owner and needs none. With neither a split nor an owner nothing
   * is sent.
   */
  protected confirmAndSave(): void {
    const owner = this.choice.owner();
    // The day is set after the spread, so it replaces any date the entry itself may have put in.
    const body: OwnerWithdrawalRequest = {
      ...this.entry.toRequest(),
      transactionDate: this.entry.backdatedDay(),
    };
    const failed = this.texts.instant('errorSavingWithdrawProfit');
    if (this.choice.splitMode()) this.posting.send(this.shareholders.withdrawSplit(body), failed);
    else if (owner) this.posting.send(this.shareholders.withdraw(owner.id, body), failed);
  }
}
