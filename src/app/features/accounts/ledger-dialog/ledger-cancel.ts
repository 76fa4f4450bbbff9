import { inject, Injectable, signal } from '@angular/core';
import { concat, tap } from 'rxjs';

import { PaymentService } from '../../../core/data/payment.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { PinService } from '../../../core/pin/pin.service';
import { errorText } from '../../../core/server/error-text';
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
  readonly cancelling = signal(false);
  readonly cancelError = signal('');

  async askCancelPayment(receipt: PaymentReceiptGroup): Promise<void> {
    if (receipt.pieces.some(isTied)) return;
    try {
      await this.pin.requirePin('pinRequiredCancelPayment');
    } catch {
      return;
    }
    this.cancelError.set('');
    this.cancellingPayment.set(receipt);
  }

  /** A receipt goes as a whole; after a failure half-way, the next try goes on with the rest. */
  confirmCancelPayment(reason: string): void {
    const receipt = this.cancellingPayment();
    if (!receipt || this.cancelling()) return;
    this.cancelling.set(true);
    this.cancelError.set('');
    const standing = this.history
      .payments()
      .filter(
        ({ id, status }) => status !== 'CANCELLED' && receipt.pieces.some((p) => p.id === id),
      );
    concat(
      ...standing.map(({ id }) =>
        this.payments.cancel(id, reason).pipe(
          tap((payment) => {
            this.history.replace(payment);
            this.account.takeBalance(payment.balanceAfter);
          }),
        ),
      ),
    ).subscribe({
      error: (error: unknown) => {
        this.cancelling.set(false);
        this.cancelError.set(errorText(error, this.texts.instant('failedToCancelPayment')));
      },
      complete: () => {
        this.cancelling.set(false);
        this.account.booked(null);
        if (this.cancellingPayment() === receipt) this.closeCancelModal();
      },
    });
  }

  closeCancelModal(): void {
    this.cancellingPayment.set(null);
  }
}
