import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';

import type { TextKey } from '../../../core/i18n/dictionary';
import { NewestReply } from '../../../core/server/newest-reply';
import { CurrencyService } from '../../../core/money/currency.service';
import type { CurrencyCode } from '../../../core/records/values';
import {
  type AccountKind,
  balanceSign,
  type Exchange,
  nativeBalance,
  signedBalance,
  type Standing,
} from './ledger-money';
import { LateBookings } from './late-bookings';
import { LedgerParty } from './ledger-party';
import { LedgerRequests } from './ledger-requests';

const FLASH_MS = 900;

const BALANCE_LABELS: Readonly<Record<AccountKind, readonly [TextKey, TextKey, TextKey]>> = {
  CLIENT: ['credit', 'settled', 'owes'],
  SUPPLIER: ['theyOweUs', 'settled', 'weOweThem'],
};

/** The balance of the account in hand, and the currencies it is looked at in. */
@Injectable()
export class LedgerAccount {
  private readonly party = inject(LedgerParty);
  private readonly currency = inject(CurrencyService);
  private readonly requests = inject(LedgerRequests);

  private readonly standingSignal = signal<Standing>({
    balance: 0,
    balanceByCurrency: [],
    balanceMixed: false,
    nativeBalanceAmount: null,
    nativeBalanceCurrency: null,
  });
  readonly standing = this.standingSignal.asReadonly();

  /** What the page behind the dialog shows, and gets back when the dialog goes. */
  readonly priorDisplayMode = this.currency.getModeValue();
  /** Something was booked on the account: lists that show it are out of date. */
  readonly paymentRecorded = signal(false);
  /** Set for a moment after each booking. */
  readonly balanceFlash = signal(false);

  readonly exchange = computed<Exchange>(() => {
    const { currency } = this;
    const [base, display] = [currency.getBaseCurrency(), currency.getModeValue()];
    return {
      base,
      baseDecimals: currency.decimalPlaces(base),
      display,
      displayDecimals: currency.decimalPlaces(display),
      rate: currency.getRateValue(),
    };
  });

  readonly currentBalance = computed(() => this.standing().balance);
  readonly sign = computed(() => balanceSign(this.currentBalance(), this.exchange()));
  readonly hasActionableBalance = computed(() => this.sign() === 1);
  readonly isAdvancePayment = computed(() => !this.hasActionableBalance());
  readonly absBalance = computed(() => (this.sign() === 0 ? 0 : Math.abs(this.currentBalance())));

  /** In the display currency, to the coin where the account is kept in it. */
  readonly signedBalanceInDisplayCurrency = computed(() =>
    signedBalance(this.standing(), this.exchange()),
  );
  readonly exactBalanceInDisplayCurrency = computed(() =>
    Math.abs(this.signedBalanceInDisplayCurrency()),
  );

  /** In the account's own currency, else in that of the page behind. */
  readonly balanceText = computed(() => {
    const native = nativeBalance(this.standing());
    const display = native?.currency ?? this.priorMode();
    const amount = signedBalance(this.standing(), { ...this.exchange(), display });
    return this.currency.formatInCurrency(Math.abs(amount), display, true);
  });
  readonly balanceLabel = computed(() => this.labelOf(this.sign()));

  private readonly lateBookings = inject(LateBookings);
  private readonly newest = new NewestReply();
  private isGone = false;
  private flashTimer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    // A payment is booked at the rate that it was worked out at.
    const releaseRateHold = this.currency.registerRateHold('account', () => true);
    inject(DestroyRef).onDestroy(() => {
      this.isGone = true;
      clearTimeout(this.flashTimer);
      this.currency.setMode(this.priorDisplayMode, { lasting: false });
      releaseRateHold();
      this.currency.adoptPendingSharedRate();
    });
  }

  /** As a page or the server knows it; a record from an older server may lack the parts. */
  take(account: Partial<Standing>): void {
    const { balance = this.currentBalance(), balanceByCurrency, ...native } = account;
    const standing = { ...this.standing(), ...native, balance };
    const { amount, currency: currencyMode } = nativeBalance(standing) ?? {
      amount: balance,
      currency: this.currency.getBaseCurrency(),
    };
    this.standingSignal.set({
      ...standing,
      balanceByCurrency: balanceByCurrency ?? [{ amount, currencyMode }],
    });
  }

  labelOf(sign: number): TextKey {
    return BALANCE_LABELS[this.party.kind()][sign + 1];
  }

  private priorMode(): CurrencyCode {
    const { priorDisplayMode } = this;
    return this.currency.isUsable(priorDisplayMode) ? priorDisplayMode : this.exchange().base;
  }

  /** A base amount as the page behind shows it. */
  inPriorMode(amountBase: number): string {
    const { base, rate } = this.exchange();
    const code = this.priorMode();
    const amount = this.currency.baseToDisplayValue(amountBase, base, code, rate);
    return this.currency.formatInCurrency(amount, code, true);
  }

  /** While no rate is known, nothing can be entered in the other currency. */
  showIn(code: CurrencyCode | null | undefined): void {
    const { base, display } = this.exchange();
    const wanted = code && this.currency.isUsable(code) ? code : display;
    const usable = this.currency.isUsable(wanted) ? wanted : base;
    if (usable !== display) this.currency.setMode(usable, { lasting: false });
  }

  /** Takes the balance that the server gave with a booking. */
  takeBalance(balance: number | null | undefined): void {
    this.paymentRecorded.set(true);
    if (this.isGone) this.lateBookings.tell();
    if (balance != null) this.standingSignal.update((standing) => ({ ...standing, balance }));
  }

  /** Something is done: the new balance shows itself, and the account is read anew. */
  booked(balance: number | null | undefined): void {
    this.takeBalance(balance);
    this.refreshNativeBalance();
    this.flashBalance();
  }

  /** A failure changes nothing: the balance is known from the booking. */
  refreshNativeBalance(): void {
    const isCurrent = this.newest.next();
    this.requests.account().subscribe({
      next: (account) => {
        if (isCurrent()) this.take(account);
      },
      error: () => undefined,
    });
  }

  private flashBalance(): void {
    clearTimeout(this.flashTimer);
    // Off first, so that a second booking flashes in full.
    this.balanceFlash.set(false);
    this.flashTimer = setTimeout(() => {
      this.balanceFlash.set(true);
      this.flashTimer = setTimeout(() => this.balanceFlash.set(false), FLASH_MS);
    });
  }
}
