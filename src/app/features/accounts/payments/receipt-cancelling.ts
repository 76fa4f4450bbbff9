import { inject, signal } from '@angular/core';
import { concat, finalize, last, map, type Observable, of, switchMap } from 'rxjs';

import { PaymentService } from '../../../core/data/payment.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { PinService } from '../../../core/pin/pin.service';
import type { Payment } from '../../../core/records/accounts';
import { FormSaving } from '../../../ui/form/form-saving';
import { isTied } from '../ledger-dialog/ledger-history';
import type { PaymentReceiptGroup } from '../ledger-dialog/receipt-groups';

/** Takes a receipt back as a whole: the supervisor agrees, with a reason. Its invoices are open again. */
export class ReceiptCancelling {
  private readonly payments = inject(PaymentService);
  private readonly pin = inject(PinService);
  private readonly texts = inject(TranslationService);

  readonly cancellingPayment = signal<PaymentReceiptGroup | null>(null);
  readonly saving = new FormSaving();

  constructor(private readonly reload: () => void) {}

  async askCancelPayment(receipt: PaymentReceiptGroup): Promise<void> {
    try {
      await this.pin.requirePin('pinRequiredCancelPayment');
    } catch {
      return;
    }
    this.saving.restart();
    this.cancellingPayment.set(receipt);
  }

  confirmCancelPayment(reason: string): void {
    const receipt = this.cancellingPayment();
    if (!receipt) return;
    const request = this.wholeReceipt(receipt).pipe(
      switchMap((records) => this.cancel(records, reason)),
      // Also after a failure half-way, and for a dialog that was closed meanwhile.
      finalize(() => this.reload()),
    );
    this.saving.send(request, this.texts.instant('failedToCancelPayment'), () =>
      this.closeCancelModal(),
    );
  }

  closeCancelModal(): void {
    this.cancellingPayment.set(null);
  }

  /** The list may have some of its records on another page. */
  private wholeReceipt({ groupId, lead, pieces }: PaymentReceiptGroup): Observable<Payment[]> {
    if (!groupId) return of(pieces);
    const ofParty = lead.clientId
      ? this.payments.getClientPayments(lead.clientId)
      : this.payments.getSupplierPayments(lead.supplierId!);
    return ofParty.pipe(
      map((payments) => payments.filter(({ paymentGroupId }) => paymentGroupId === groupId)),
    );
  }

  private cancel(records: Payment[], reason: string): Observable<unknown> {
    const standing = records.filter(({ status }) => status !== 'CANCELLED');
    // The server takes the others back with one that paid an invoice.
    const tied = standing.find(isTied);
    const asked = tied ? [tied] : standing;
    return concat(
      ...asked.map(({ id }) => this.saving.once(this.payments.cancel(id, reason))),
    ).pipe(last(null, null));
  }
}
