import { computed, DestroyRef, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';

import { PaymentService } from '../../../core/data/payment.service';
import { utcDay } from '../../../core/days/days';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { EntryKeys } from '../../../core/server/entry-keys';
import { changeFailure } from '../../../core/server/error-text';
import { LedgerAccount } from './ledger-account';
import { LedgerHistory } from './ledger-history';
import { LedgerInvoices } from './ledger-invoices';
import {
  correctionToZero,
  isCleared,
  isStandingPayment,
  nativeBalance,
  paymentsWithin,
  RAISES,
  towardZero,
} from './ledger-money';
import { LedgerParty } from './ledger-party';
import { LedgerRequests } from './ledger-requests';

/** Brings an account to exactly zero: open invoices are written off, a credit is kept or paid out. */
@Injectable()
export class LedgerErase {
  private readonly party = inject(LedgerParty);
  private readonly account = inject(LedgerAccount);
  private readonly invoices = inject(LedgerInvoices);
  private readonly history = inject(LedgerHistory);
  private readonly requests = inject(LedgerRequests);
  private readonly payments = inject(PaymentService);
  private readonly currency = inject(CurrencyService);
  private readonly texts = inject(TranslationService);

  readonly erasing = signal(false);
  readonly eraseError = signal<string | null>(null);
  readonly eraseDone = signal(false);
  readonly eraseCreditMode = signal<'keep' | 'refund'>('keep');

  readonly eraseHasAnything = computed(
    () => this.invoices.unpaidInvoices().length > 0 || !isCleared(this.account.currentBalance()),
  );
  readonly eraseTotalInvoicesRemaining = computed(() =>
    this.invoices.unpaidInvoices().reduce((sum, { remaining }) => sum + remaining, 0),
  );
  /** What the account still shows once its invoices are written off. */
  readonly eraseResidualPreview = computed(
    () => this.account.currentBalance() - this.eraseTotalInvoicesRemaining(),
  );
  readonly eraseIsCreditCase = computed(
    () => this.eraseResidualPreview() < 0 && !isCleared(this.eraseResidualPreview()),
  );
  readonly eraseRefundablePayments = computed(() =>
    paymentsWithin(-this.eraseResidualPreview(), this.history.payments()),
  );

  /** What the account stands at by now, as far as the screen has shown it; in the base currency. */
  private expected = 0;

  /** The rest after the write-offs, without its sign. */
  readonly eraseAmountLabel = computed(() => {
    const native = nativeBalance(this.account.standing());
    return native && this.invoices.unpaidInvoices().length === 0
      ? this.currency.formatInCurrency(Math.abs(native.amount), native.currency, true)
      : this.account.inPriorMode(Math.abs(this.eraseResidualPreview()));
  });

  private readonly keys = new EntryKeys();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.keys.renew());
  }

  start(): void {
    this.eraseError.set(null);
    this.eraseDone.set(false);
    this.eraseCreditMode.set('keep');
  }

  /** One request after the other; a failure ends the run, and the next press goes on from there. */
  async eraseBalance(): Promise<void> {
    if (this.erasing()) return;
    this.erasing.set(true);
    this.eraseError.set(null);
    const isRefund = this.eraseIsCreditCase() && this.eraseCreditMode() === 'refund';
    this.expected = this.account.currentBalance();
    try {
      await firstValueFrom(this.keys.settle());
      await this.writeOffInvoices();
      if (isRefund) await this.refundStandingPayments();
      await this.postFinalCorrection(isRefund);
      this.eraseDone.set(true);
      this.keys.renew();
    } catch (error) {
      this.eraseError.set(changeFailure(error, this.texts, 'errorErasingBalance'));
      this.account.refreshNativeBalance();
    }
    this.erasing.set(false);
    this.history.loadHistory();
    this.invoices.loadUnpaidInvoices();
  }

  /** Pressed again because no answer came, it is booked once. */
  private once<Reply>(request: Observable<Reply>): Promise<Reply> {
    return firstValueFrom(this.keys.once(request));
  }

  /** The list names only the newest; the older ones show when these are closed. */
  private async writeOffInvoices(): Promise<void> {
    const closed = new Set<number>();
    let open = this.invoices.unpaidInvoices();
    let isTruncated = this.invoices.unpaidInvoicesTruncated();
    while (open.length > 0) {
      for (const { id, remaining } of open) {
        this.expected -= remaining;
        const reply = await this.once(this.requests.clearInvoice(id));
        this.account.takeBalance(reply.balanceAfter);
        this.invoices.close(id);
        closed.add(id);
      }
      if (!isTruncated) return;
      const next = await firstValueFrom(this.requests.openInvoices());
      open = next.rows.filter(({ id }) => !closed.has(id));
      isTruncated = next.truncated;
    }
  }

  /** Takes payments back as far as they fit into the credit; the rest goes out in cash. */
  private async refundStandingPayments(): Promise<void> {
    let credit = await this.readCredit();
    const payments = await firstValueFrom(this.requests.payments());
    for (const payment of payments.filter(isStandingPayment)) {
      if (paymentsWithin(credit, [payment]).length === 0) continue;
      try {
        const reason = this.texts.instant('eraseBalanceRefundReason');
        this.expected += payment.baseAmount;
        const reply = await this.once(this.payments.cancel(payment.id, reason));
        credit = reply.balanceAfter == null ? credit - payment.baseAmount : -reply.balanceAfter;
        this.account.takeBalance(reply.balanceAfter);
      } catch (error) {
        // Somebody else has taken it back meanwhile.
        if ((error as { status?: number }).status !== 409) throw error;
        credit = await this.readCredit();
      }
    }
  }

  private async readCredit(): Promise<number> {
    const { balance } = await firstValueFrom(this.requests.account());
    return -(balance ?? 0);
  }

  private async postFinalCorrection(isRefund: boolean): Promise<void> {
    const account = await firstValueFrom(this.requests.account());
    const correction = correctionToZero(account, this.currency.getBaseCurrency());
    if (correction) {
      const direction = towardZero(this.party.kind(), account.balance);
      const request = this.requests.adjust({
        ...correction,
        direction,
        type: 'CORRECTION',
        note: this.texts.instant('eraseBalanceCorrectionNote'),
        effectiveDate: utcDay(),
        cashRefund: isRefund && direction === RAISES[this.party.kind()],
        // What was sold or bought on account meanwhile is not forgiven with the rest.
        shown: this.expected,
      });
      const { balanceAfter } = await this.once(request);
      this.account.booked(balanceAfter);
    } else {
      this.account.booked(account.balance);
    }
  }
}
