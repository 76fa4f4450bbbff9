/*
 * Fetches the account behind a listed document and publishes it in `target`, with the document as
 * linked invoice, for the money dialog to show. `open` fills `target`; `close` empties it and
 * reloads the list if a payment was recorded. What `LateBookings` announces reloads the list too,
 * whether or not a dialog is open.
 */
import { inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';

import type { TextKey } from '../../core/i18n/dictionary';
import { TranslationService } from '../../core/i18n/translation.service';
import type { Account } from '../../core/records/accounts';
import type { Purchase } from '../../core/records/purchases';
import type { Sale } from '../../core/records/sales';
import { errorText } from '../../core/server/error-text';
import { LateBookings } from '../accounts/ledger-dialog/late-bookings';
import { type LinkedInvoice, linkedInvoiceOf } from '../accounts/ledger-dialog/ledger-money';
import type { LedgerPaymentClosedEvent } from '../accounts/ledger-dialog/ledger-payment-modal.component';
import type { ListPage } from './dialog-booking';

/** Takes or gives money for a listed sale or purchase, in the money dialog of its client or supplier. */
export class DocumentPaying<Document extends Sale | Purchase> {
  private readonly texts = inject(TranslationService);

  readonly target = signal<{ account: Account; linkedSale: LinkedInvoice } | null>(null);
  /** The account is being fetched: one dialog opens at a time. */
  readonly loadingPaymentTarget = signal(false);

  /** `accountOf` has none for a document that nobody owes anything on. */
  constructor(
    private readonly accountOf: (document: Document) => Observable<Account> | null,
    private readonly failure: TextKey,
    private readonly page: ListPage,
  ) {
    // `inject` and the bare `takeUntilDestroyed()` need an injection context, so an instance has
    // to be made in a field initializer or constructor of its owner, with which the subscription
    // ends.
    inject(LateBookings)
      .booked$.pipe(takeUntilDestroyed())
      .subscribe(() => this.page.reload());
  }

  open(document: Document): void {
    // While an account is loading `accountOf` is not even called. Either null ends here, before
    // the banner is emptied.
    const request = this.loadingPaymentTarget() ? null : this.accountOf(document);
    if (!request) return;
    this.loadingPaymentTarget.set(true);
    this.page.report('');
    request.subscribe({
      next: (account) => {
        // Reset on success and on failure alike: left true, it would block every later `open`.
        this.loadingPaymentTarget.set(false);
        this.target.set({ account, linkedSale: linkedInvoiceOf(document) });
      },
      error: (error: unknown) => {
        this.loadingPaymentTarget.set(false);
        this.page.report(errorText(error, this.texts.instant(this.failure)));
      },
    });
  }

  close({ paymentRecorded }: LedgerPaymentClosedEvent): void {
    this.target.set(null);
    if (paymentRecorded) this.page.reload();
  }
}
