/*
 * Works out how much, in which direction and for what reason a balance is to be corrected, then
 * books it with one request. Two modes feed the same derived values: a target balance, from which
 * amount and direction follow, or an amount with a chosen direction and reason. `saveAdjustment`
 * reads only those derived values, so it needs to know little of the mode. A success updates the
 * account and the history and returns to the menu. An amount proposed to clear a credit is marked
 * as such, because it hangs on the balance and must be worked out again when that or the currency
 * changes.
 */
import { computed, inject, Injectable, signal } from '@angular/core';

import { utcDay } from '../../../core/days/days';
import type { TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type {
  Account,
  AdjustmentDirection,
  AdjustmentEntryType,
} from '../../../core/records/accounts';
import type { Day } from '../../../core/records/values';
import { askYesNo } from '../../../core/run/ask-yes-no';
import { takePresent } from '../../../core/server/error-text';
import { LedgerAccount } from './ledger-account';
import { LedgerHistory } from './ledger-history';
import { LedgerInvoices } from './ledger-invoices';
import { changeToTarget, inCoins, LOWERS, RAISES } from './ledger-money';
import { LedgerParty } from './ledger-party';
import { LedgerRequests } from './ledger-requests';
import { LedgerSaving } from './ledger-saving';
import { LedgerViews } from './ledger-views';

/** The reasons that can be given, with the texts that name and explain them. */
export const ADJUSTMENT_REASONS: Readonly<
  Record<Exclude<AdjustmentEntryType, 'FX_DIFFERENCE'>, { label: TextKey; hint: TextKey }>
> = {
  DEBIT_MEMO: { label: 'adjustmentDebitMemo', hint: 'adjustmentDebitMemoHint' },
  CREDIT_MEMO: { label: 'adjustmentCreditMemo', hint: 'adjustmentCreditMemoHint' },
  OPENING_BALANCE: { label: 'adjustmentOpeningBalance', hint: 'adjustmentOpeningBalanceHint' },
  CORRECTION: { label: 'adjustmentCorrection', hint: 'adjustmentCorrectionHint' },
};
/**
 * Taken from the keys of the table, which leaves out FX_DIFFERENCE, so that type cannot be chosen
 * as a reason here. A new entry type does not compile until it has its texts above.
 */
export type AdjustmentReason = keyof typeof ADJUSTMENT_REASONS;

/** What raising and lowering a balance means: [it is owed, it is a credit] of each kind of account. */
const RAISE_HINTS = [
  ['adjustmentDebitHint', 'weOweLessHint'],
  ['supplierAdjCreditHint', 'supplierOwesLessHint'],
] as const;
const LOWER_HINTS = [
  ['adjustmentCreditHint', 'weOweMoreHint'],
  ['supplierAdjDebitHint', 'supplierOwesMoreHint'],
] as const;

/** A correction of the balance without cash: to a balance, or by an amount. */
@Injectable()
export class LedgerAdjustment {
  private readonly party = inject(LedgerParty);
  private readonly account = inject(LedgerAccount);
  private readonly invoices = inject(LedgerInvoices);
  private readonly history = inject(LedgerHistory);
  private readonly saving = inject(LedgerSaving);
  private readonly requests = inject(LedgerRequests);
  private readonly views = inject(LedgerViews);
  private readonly currency = inject(CurrencyService);
  private readonly texts = inject(TranslationService);

  readonly setExactBalanceMode = signal(true);
  /** As typed, signed, in the display currency; null leaves the balance as it is. */
  readonly targetBalance = signal<number | null>(null);
  /**
   * Direction, reason and amount chosen in the by-amount mode. With an exact balance they are
   * ignored: direction and amount come from `change`, and the reason is CORRECTION.
   */
  private readonly raises = signal(true);
  private readonly typedType = signal<AdjustmentReason>('DEBIT_MEMO');
  private readonly typedAmount = signal<number | null>(null);
  /** The amount clears a credit, and does so in every currency. */
  private readonly clearsCredit = signal(false);
  readonly adjNote = signal('');
  readonly adjDate = signal<Day | ''>(utcDay());

  private readonly change = computed(() => {
    const target = this.targetBalance();
    return target === null
      ? null
      : changeToTarget(this.account.signedBalanceInDisplayCurrency(), target);
  });

  /** Above 0, in the display currency; null when there is nothing to book. */
  readonly adjAmount = computed(() => {
    if (!this.setExactBalanceMode()) return this.typedAmount();
    const change = this.change();
    // Null and 0 pass through as they are, and `canSave` refuses both. The sign dropped here lives
    // on in `isAddBalanceDirection`.
    return change && Math.abs(change);
  });
  /**
   * Without a target, or with no change, this is false, so direction and hint then read as
   * lowering.
   */
  readonly isAddBalanceDirection = computed(() =>
    this.setExactBalanceMode() ? (this.change() ?? 0) > 0 : this.raises(),
  );
  readonly adjType = computed<AdjustmentReason>(() =>
    this.setExactBalanceMode() ? 'CORRECTION' : this.typedType(),
  );
  readonly adjDirection = computed<AdjustmentDirection>(
    () => (this.isAddBalanceDirection() ? RAISES : LOWERS)[this.party.kind()],
  );

  readonly directionHint = computed<TextKey>(() => {
    const hints = this.isAddBalanceDirection() ? RAISE_HINTS : LOWER_HINTS;
    // The kind of account picks the row, the sign of the balance the column. A balance of exactly
    // 0 counts as owed, not as a credit.
    return hints[this.party.pick(0, 1)][this.account.currentBalance() >= 0 ? 0 : 1];
  });

  /** Null while there is no amount. */
  readonly adjResultingBalanceLabel = computed(() => {
    const amount = this.adjAmount() ?? 0;
    if (amount <= 0) return null;
    const balance = this.account.signedBalanceInDisplayCurrency();
    // The balance keeps its sign: a credit of -30 raised by 50 ends at 20, lowered by 50 at -80.
    const after = balance + (this.isAddBalanceDirection() ? amount : -amount);
    return this.currency.formatInMode(after, true);
  });

  enterExactBalanceMode(): void {
    this.setExactBalanceMode.set(true);
    this.targetBalance.set(null);
  }

  toggleSetExactBalanceMode(isExact: boolean): void {
    if (isExact) {
      this.enterExactBalanceMode();
    } else {
      this.setExactBalanceMode.set(false);
      this.selectAddDirection();
    }
  }

  /** A credit is proposed to be cleared. */
  selectAddDirection(): void {
    const isCredit = this.account.currentBalance() < 0;
    this.raises.set(true);
    this.typedType.set('DEBIT_MEMO');
    this.clearsCredit.set(isCredit);
    // A credit that `inCoins` brings to 0 leaves the field empty instead of proposing 0.
    this.typedAmount.set(
      isCredit ? inCoins(this.account.exactBalanceInDisplayCurrency()) || null : null,
    );
  }

  selectDecreaseDirection(): void {
    this.raises.set(false);
    this.typedType.set('CREDIT_MEMO');
    this.clearsCredit.set(false);
    this.typedAmount.set(null);
  }

  selectType(type: AdjustmentReason): void {
    this.typedType.set(type);
  }

  /**
   * A typed amount no longer depends on the balance. Dropping the mark keeps a change of currency
   * from replacing it with the whole credit, and keeps `shown` out of the request in this mode.
   */
  typeAmount(amount: number | null): void {
    this.typedAmount.set(amount);
    this.clearsCredit.set(false);
  }

  /** The display currency has changed. */
  changeCurrency(carryOver: (amount: number | null) => number | null): void {
    this.targetBalance.update(carryOver);
    // A proposal that clears a credit is worked out afresh from the balance in the new currency;
    // carrying over the rounded amount could miss the credit slightly. Only an amount of the
    // user's own is carried over.
    if (this.clearsCredit()) this.selectAddDirection();
    else this.typedAmount.update(carryOver);
  }

  readonly canSave = (): boolean =>
    !this.saving.busy() &&
    (this.adjAmount() ?? 0) > 0 &&
    this.currency.isUsable(this.currency.getModeValue());

  saveAdjustment(): void {
    // The order matters: the question about open invoices comes up only when there is something
    // that can be saved.
    if (!this.canSave() || !this.confirmAdjustmentLeavesInvoicesOpen()) return;
    const isExact = this.setExactBalanceMode();
    const adjustment = this.requests.adjust({
      amount: this.adjAmount()!,
      direction: this.adjDirection(),
      type: this.adjType(),
      note: this.adjNote() || undefined,
      effectiveDate: this.adjDate() || undefined,
      currencyMode: this.currency.getModeValue(),
      currencyRate: this.currency.getEffectiveRate(),
      // The amount was worked out from it.
      ...((isExact || this.clearsCredit()) && { shown: this.account.currentBalance() }),
    });
    const request = adjustment.pipe(
      takePresent((account: Account) => {
        // The account goes in first, since `selectAddDirection` reads the balance to propose the
        // amount that clears the credit now.
        this.account.take(account);
        this.invoices.loadUnpaidInvoices();
        if (this.clearsCredit()) this.selectAddDirection();
      }),
    );
    this.saving.send('adjustment', request, {
      fallback: 'errorSavingAdjustment',
      done: (reply) => {
        this.account.booked(reply.balanceAfter);
        this.history.addAdjustment(reply);
        // Empties the amount and, through `typeAmount`, also drops the mark of a cleared credit,
        // which would otherwise outlive the booking.
        this.typeAmount(null);
        this.adjNote.set('');
        this.views.goToMenu();
      },
    });
  }

  private confirmAdjustmentLeavesInvoicesOpen(): boolean {
    const open = this.invoices.unpaidInvoices();
    const list = open
      .map((invoice) => `#${invoice.id} — ${this.invoices.unpaidRowRemainingLabel(invoice)}`)
      .join('\n');
    const question = fillText(this.texts.instant('adjustmentOrphansInvoicesConfirm'), { list });
    // Without open invoices the answer is yes and nobody is asked.
    return open.length === 0 || askYesNo(question);
  }
}
