import { computed, DestroyRef, inject, Injectable } from '@angular/core';
import { type Observable, of, switchMap } from 'rxjs';

import { utcDay } from '../../../core/days/days';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { AmountAdjustmentRequest, BalanceAdjustment } from '../../../core/records/accounts';
import { askYesNo } from '../../../core/run/ask-yes-no';
import { EntryKeys } from '../../../core/server/entry-keys';
import { LedgerAccount } from './ledger-account';
import { LedgerHistory } from './ledger-history';
import { LedgerInvoices } from './ledger-invoices';
import {
  isExpectedResidue,
  isLargeFxDiff,
  isPureFxResidual,
  linkedInvoiceOf,
  nativeBalance,
  RAISES,
  towardZero,
} from './ledger-money';
import { LedgerParty } from './ledger-party';
import { LedgerRequests } from './ledger-requests';
import { LedgerSaving } from './ledger-saving';
import { LedgerViews } from './ledger-views';

/** What the rates leave of a debt that was paid in its own currency. */
@Injectable()
export class LedgerFx {
  private readonly party = inject(LedgerParty);
  private readonly account = inject(LedgerAccount);
  private readonly invoices = inject(LedgerInvoices);
  private readonly history = inject(LedgerHistory);
  private readonly saving = inject(LedgerSaving);
  private readonly requests = inject(LedgerRequests);
  private readonly views = inject(LedgerViews);
  private readonly currency = inject(CurrencyService);
  private readonly texts = inject(TranslationService);

  private readonly canSettleFx = computed(() => {
    const code = this.invoices.linkedSale()?.currencyMode;
    return !!code && code !== this.account.exchange().base;
  });
  private readonly isPureFxResidual = computed(() =>
    isPureFxResidual(this.account.standing(), this.account.exchange()),
  );
  readonly isLargeFxDiff = computed(() =>
    isLargeFxDiff(this.account.currentBalance(), this.invoices.linkedSale()),
  );
  readonly showFxSettlementPanel = computed(
    () => this.account.sign() !== 0 && (this.canSettleFx() || this.isPureFxResidual()),
  );

  readonly fxSettlementAmountLabel = computed(() => {
    const balance = Math.abs(this.account.currentBalance());
    if (this.isPureFxResidual() && !this.canSettleFx()) return this.currency.format(balance, true);
    const native = nativeBalance(this.account.standing());
    const amount = native && Math.abs(native.amount);
    const { partyPreferredCurrency } = this.party.input();
    return this.currency.formatBalanceExact(
      balance,
      amount,
      native?.currency,
      partyPreferredCurrency,
    );
  });

  /** What followed a payment by itself and was not booked, or nobody knows. */
  private unsettled: (() => void) | null = null;
  /** Other bookings of the dialog must not make it a new one. */
  private readonly keys = new EntryKeys();

  constructor() {
    inject(DestroyRef).onDestroy(() => this.keys.renew());
  }

  /**
   * The panel's button. What does not come from the rates for certain is asked about; what has been tried
   * after a payment is sent once more as it was, so that it is booked once.
   */
  askToSettleFx(): void {
    if (this.unsettled) {
      this.unsettled();
      return;
    }
    const isCertain = this.isPureFxResidual() && !this.isLargeFxDiff();
    const amount = this.currency.formatBase(Math.abs(this.account.currentBalance()), true);
    const question = fillText(this.texts.instant('settleFxDiffConfirm'), { amount });
    if (isCertain || askYesNo(question)) this.settleFx();
  }

  /** Takes the whole balance to zero as a difference of the rates, and closes what is open with it. */
  settleFx(afterPayment = false): void {
    const balance = this.account.currentBalance();
    if (balance === 0) return;
    const request = this.adjust({
      amount: Math.abs(balance),
      direction: towardZero(this.party.kind(), balance),
      currencyRate: this.currency.getEffectiveRate(),
    });
    this.settle(request, afterPayment, (reply) => {
      this.took(reply);
      const invoice = this.invoices.linkedSale();
      if (invoice && reply.balanceAfter === 0) this.invoices.close(invoice.id);
      this.invoices.loadUnpaidInvoices();
      this.views.goToMenu();
    });
  }

  /**
   * Closes an invoice that was paid in its own currency. `gap` is what the payment was short of its
   * booked remainder, below 0 what it was over.
   */
  settleLinkedSaleFx(gap: number, settled: () => void): void {
    const invoice = this.invoices.linkedSale();
    if (!invoice) return;
    const request =
      gap > 0
        ? this.closeRemainder(invoice.id, gap)
        : this.adjust({
            amount: roundTo(-gap, 6),
            direction: RAISES[this.party.kind()],
            currencyRate: 1,
          });
    this.settle(request, true, (reply) => {
      if (reply) {
        this.took(reply);
        this.invoices.close(invoice.id);
      }
      this.invoices.loadUnpaidInvoices();
      settled();
    });
  }

  private settle<Reply>(
    request: Observable<Reply>,
    afterPayment: boolean,
    done: (reply: Reply) => void,
  ): void {
    const send = () =>
      this.saving.send('adjustment', request, {
        fallback: 'errorSavingAdjustment',
        stands: afterPayment ? 'paymentRecorded' : undefined,
        done: (reply) => {
          this.unsettled = null;
          this.keys.renew();
          done(reply);
        },
      });
    if (afterPayment) this.unsettled = send;
    send();
  }

  /** The server takes whatever is open, so nothing may have been opened by others meanwhile. */
  private closeRemainder(invoiceId: number, gap: number): Observable<BalanceAdjustment | null> {
    return this.requests.invoice(invoiceId).pipe(
      switchMap((invoice) => {
        const { remaining } = linkedInvoiceOf(invoice);
        if (!isExpectedResidue(remaining, gap, this.account.exchange())) return of(null);
        return this.keys.once(this.requests.clearInvoice(invoiceId, 'FX_DIFFERENCE'));
      }),
    );
  }

  private adjust(
    difference: Pick<AmountAdjustmentRequest, 'amount' | 'direction' | 'currencyRate'>,
  ): Observable<BalanceAdjustment> {
    return this.keys.once(
      this.requests.adjust({
        type: 'FX_DIFFERENCE',
        note: this.texts.instant('fxDiffNote'),
        effectiveDate: utcDay(),
        currencyMode: this.account.exchange().base,
        ...difference,
      }),
    );
  }

  private took(reply: BalanceAdjustment): void {
    this.account.booked(reply.balanceAfter);
    this.history.addAdjustment(reply);
  }
}
