/*
 * Turns a payment into one of two signals: a payment tied to a sale loads that sale's invoice PDF,
 * and one without a sale is published at once as a receipt. A load that fails leaves a translated
 * message in the error signal instead.
 */
import { computed, inject, Injectable, signal } from '@angular/core';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Payment } from '../../../core/records/accounts';
import { NewestReply } from '../../../core/server/newest-reply';
import { InvoiceSettingsService } from '../../../core/settings/invoice-settings.service';
import type { ReceiptBusinessInfo } from '../../../printing/payment-receipt';
import { SaleInvoiceFile } from '../../../printing/sale-invoice-file.service';

/** The papers behind a payment: the invoice of the sale it paid, else its own receipt. */
@Injectable()
export class LedgerPapers {
  private readonly invoices = inject(SaleInvoiceFile);
  private readonly texts = inject(TranslationService);
  private readonly config = inject(ClientConfigService);
  private readonly contact = inject(InvoiceSettingsService);

  readonly invoicePdf = signal<Blob | null>(null);
  readonly receiptPayment = signal<Payment | null>(null);
  readonly error = signal<string | null>(null);

  /**
   * The app name is spread in last, so it replaces any store name among the contact settings.
   */
  readonly receiptBusinessInfo = computed<ReceiptBusinessInfo>(() => ({
    ...this.contact.get(),
    storeName: this.config.get().appName || 'Tavro',
  }));

  private readonly newest = new NewestReply();

  async openPaymentInvoice(payment: Payment): Promise<void> {
    // Taken before the branch, so that opening a receipt also outdates an invoice still loading;
    // its late PDF or error is then dropped.
    const isCurrent = this.newest.next();
    this.error.set(null);
    if (!payment.saleId) {
      this.receiptPayment.set(payment);
      return;
    }
    try {
      const pdf = await this.invoices.load(payment.saleId);
      if (isCurrent()) this.invoicePdf.set(pdf);
    } catch {
      if (isCurrent()) this.error.set(this.texts.instant('invoiceLoadFailed'));
    }
  }
}
