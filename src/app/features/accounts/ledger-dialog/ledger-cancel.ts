/*
 * Cancels the payments of one receipt, in two steps. `askCancelPayment` turns away receipts that
 * still pay an invoice, asks for the PIN and remembers the receipt; `confirmCancelPayment` then
 * cancels its records one by one with the given reason. Each reply goes into the history at once,
 * and that is what lets a later try find out what is left.
 */
import { inject, Injectable, signal } from '@angular/core';
import { concat, last, tap } from 'rxjs';

import { PaymentService } from '../../../core/data/payment.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { PinService } from '../../../core/pin/pin.service';
import { FormSaving } from '../../../ui/form/form-saving';
import { LedgerAccount } from './ledger-account';
import { isTied, LedgerHistory } from './ledger-history';
import type { PaymentReceiptGroup } from './receipt-groups';

/** Takes a payment back, once none of its records pays an invoice: the supervisor agrees, with a reason. */
@Injectable()
export class LedgerCancel {
  private readonly account = inject(LedgerAccount);
  private readonly history = inject(LedgerHistory);
  private readonly payments = inject(PaymentService);
  private readonly pin = inject(PinService);
  private readonly texts = inject(TranslationService);

  readonly cancellingPayment = signal<PaymentReceiptGroup | null>(null);
  private readonly saving = new FormSaving();
  readonly cancelling = this.saving.busy;
  readonly cancelError = this.saving.error;

  async askCancelPayment(receipt: PaymentReceiptGroup): Promise<void> {
    // One tied record is enough to stop the whole receipt, before any PIN is asked for.
    if (receipt.pieces.some(isTied)) return;
    try {
      await this.pin.requirePin('pinRequiredCancelPayment');
    } catch {
      return;
    }
    this.saving.restart();
    this.cancellingPayment.set(receipt);
  }

  /** A receipt goes as a whole; after a failure half-way, the next try goes on with the rest. */
  confirmCancelPayment(reason: string): void {
    const receipt = this.cancellingPayment();
    if (!receipt || this.cancelling()) return;
    // The status is read from the history, not from the remembered receipt, whose pieces stay as
    // they were when asked. If the second of three records fails, the first is CANCELLED in the
    // history by then, and the next try sends only the other two.
    const standing = this.history
      .payments()
      .filter(
        ({ id, status }) => status !== 'CANCELLED' && receipt.pieces.some((p) => p.id === id),
      );
    // `concat` starts a request only when the one before has completed, and an error keeps the
    // rest from being sent. `last` with its default gives one value at the end, even if no record
    // was left to cancel.
    const cancelled = concat(
      ...standing.map(({ id }) =>
        this.saving.once(this.payments.cancel(id, reason)).pipe(
          tap((payment) => {
            this.history.replace(payment);
            this.account.takeBalance(payment.balanceAfter);
          }),
        ),
      ),
    ).pipe(
      last(null, null),
      tap(() => this.account.booked(null)),
    );
    this.saving.send(cancelled, this.texts.instant('failedToCancelPayment'), () =>
      this.closeCancelModal(),
    );
  }

  closeCancelModal(): void {
    this.cancellingPayment.set(null);
  }
}
