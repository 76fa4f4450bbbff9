/*
 * Fetches the client of a sale and then sets `target`, which holds what the money dialog needs.
 * `loadingPaymentTarget` is raised for the length of the fetch and keeps a second one from
 * starting. Errors go to the page, which is reloaded after the dialog only if a payment was
 * recorded.
 */
import { inject, signal } from '@angular/core';

import { ClientService } from '../../core/data/client.service';
import { TranslationService } from '../../core/i18n/translation.service';
import type { Client } from '../../core/records/accounts';
import type { Sale } from '../../core/records/sales';
import { errorText } from '../../core/server/error-text';
import { type LinkedInvoice, linkedInvoiceOf } from '../accounts/ledger-dialog/ledger-money';
import type { LedgerPaymentClosedEvent } from '../accounts/ledger-dialog/ledger-payment-modal.component';
import type { ListPage } from './dialog-booking';

/** Takes money for a listed sale, in the money dialog of its client. */
export class SalePaying {
  private readonly clients = inject(ClientService);
  private readonly texts = inject(TranslationService);

  readonly target = signal<{ client: Client; linkedSale: LinkedInvoice } | null>(null);
  /** The client is being fetched: one dialog opens at a time. */
  readonly loadingPaymentTarget = signal(false);

  constructor(private readonly page: ListPage) {}

  open(sale: Sale): void {
    // A sale without a client has no account to open.
    if (!sale.clientId || this.loadingPaymentTarget()) return;
    this.loadingPaymentTarget.set(true);
    this.page.report('');
    this.clients.getClientById(sale.clientId).subscribe({
      next: (client) => {
        // Lowered here and in the error callback too; if it stayed raised, `open` would refuse all
        // later sales.
        this.loadingPaymentTarget.set(false);
        // The client is fresh from the service, but the linked invoice is worked out from the sale
        // as it was passed in.
        this.target.set({ client, linkedSale: linkedInvoiceOf(sale) });
      },
      error: (error: unknown) => {
        this.loadingPaymentTarget.set(false);
        this.page.report(errorText(error, this.texts.instant('errorLoadingClients')));
      },
    });
  }

  close({ paymentRecorded }: LedgerPaymentClosedEvent): void {
    this.target.set(null);
    if (paymentRecorded) this.page.reload();
  }
}
