import { computed, inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Payment } from '../../../core/records/accounts';
import { SaleService } from '../../../core/sales/sale.service';
import { NewestReply } from '../../../core/server/newest-reply';
import { InvoiceSettingsService } from '../../../core/settings/invoice-settings.service';
import type { ReceiptBusinessInfo } from '../../../printing/payment-receipt';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { asPdf } from '../../../ui/pdf-view/pdf';

/** The papers behind a payment: the invoice of the sale it paid, else its own receipt. */
@Injectable()
export class LedgerPapers {
  private readonly sales = inject(SaleService);
  private readonly printing = inject(ReceiptPrintService);
  private readonly texts = inject(TranslationService);
  private readonly config = inject(ClientConfigService);
  private readonly contact = inject(InvoiceSettingsService);

  readonly invoicePdf = signal<Blob | null>(null);
  readonly receiptPayment = signal<Payment | null>(null);
  readonly error = signal<string | null>(null);

  readonly receiptBusinessInfo = computed<ReceiptBusinessInfo>(() => ({
    ...this.contact.get(),
    storeName: this.config.get().appName || 'Tavro',
  }));

  private readonly newest = new NewestReply();

  async openPaymentInvoice(payment: Payment): Promise<void> {
    const isCurrent = this.newest.next();
    this.error.set(null);
    if (!payment.saleId) {
      this.receiptPayment.set(payment);
      return;
    }
    try {
      const pdf =
        (await this.renderInvoice(payment.saleId)) ??
        (await this.loadInvoiceFromBackend(payment.saleId));
      if (isCurrent()) this.invoicePdf.set(pdf);
    } catch {
      if (isCurrent()) this.error.set(this.texts.instant('invoiceLoadFailed'));
    }
  }

  /** Only the desktop shell lays out invoices by itself. */
  private async renderInvoice(saleId: number): Promise<Blob | null> {
    try {
      return await this.printing.renderSaleInvoicePdf(
        await firstValueFrom(this.sales.getById(saleId)),
      );
    } catch {
      return null;
    }
  }

  private async loadInvoiceFromBackend(saleId: number): Promise<Blob> {
    const language = this.texts.getCurrentLanguageValue();
    return asPdf(await firstValueFrom(this.sales.getInvoiceBlob(saleId, language)));
  }
}
