/*
 * Prints receipts, saves them as PDF and loads invoices for the page's sales. The outcome of a
 * receipt goes into a signal that names the row, while a failed invoice is reported to the page. A
 * loaded invoice is put in `invoice` until it is closed.
 */
import { inject, signal } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import type { Sale } from '../../core/records/sales';
import { NewestReply } from '../../core/server/newest-reply';
import { ReceiptPrintService } from '../../printing/receipt-print.service';
import { SaleInvoiceFile } from '../../printing/sale-invoice-file.service';
import type { ListPage } from '../documents/dialog-booking';

/** Hands out the papers of listed sales. */
export class SalePapers {
  private readonly printing = inject(ReceiptPrintService);
  private readonly invoices = inject(SaleInvoiceFile);
  private readonly texts = inject(TranslationService);

  /** The row that tells that nothing came out. */
  readonly printReceiptErrorSaleId = signal<number | null>(null);
  readonly invoice = signal<{ sale: Sale; pdf: Blob } | null>(null);
  private readonly newest = new NewestReply();

  constructor(private readonly page: ListPage) {}

  async printReceipt(sale: Sale): Promise<void> {
    // A failure marks this sale, and a success clears the mark even if it belonged to another row.
    this.note(sale, await this.printing.print(sale));
  }

  async saveReceiptAsPdf(sale: Sale): Promise<void> {
    this.note(sale, await this.printing.saveSaleAsPdf(sale));
  }

  private note(sale: Sale, isPrinted: boolean): void {
    this.printReceiptErrorSaleId.set(isPrinted ? null : sale.id);
  }

  async openInvoice(sale: Sale): Promise<void> {
    // Taken before the wait and asked after it, on success and failure alike, so that an overtaken
    // request neither opens its file nor reports its error over a newer one.
    const isCurrent = this.newest.next();
    this.page.report('');
    try {
      const pdf = await this.invoices.load(sale.id, sale);
      if (isCurrent()) this.invoice.set({ sale, pdf });
    } catch {
      if (isCurrent()) this.page.report(this.texts.instant('invoiceLoadFailed'));
    }
  }

  closeInvoiceModal(): void {
    this.invoice.set(null);
  }
}
