import { inject, Service } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { TranslationService } from '../core/i18n/translation.service';
import type { Sale } from '../core/records/sales';
import { SaleService } from '../core/sales/sale.service';
import { asPdf } from '../ui/pdf-view/pdf';
import { ReceiptPrintService } from './receipt-print.service';

/** The invoice of a sale as a PDF. Only the desktop shell lays it out itself; else the server does. */
@Service()
export class SaleInvoiceFile {
  private readonly sales = inject(SaleService);
  private readonly printing = inject(ReceiptPrintService);
  private readonly texts = inject(TranslationService);

  /** `sale` is its record, where that is known already. Fails when there is no invoice to be had. */
  async load(saleId: number, sale?: Sale): Promise<Blob> {
    return (await this.render(saleId, sale)) ?? (await this.loadFromServer(saleId));
  }

  private async render(saleId: number, sale?: Sale): Promise<Blob | null> {
    try {
      return await this.printing.renderSaleInvoicePdf(
        sale ?? (await firstValueFrom(this.sales.getById(saleId))),
      );
    } catch {
      return null;
    }
  }

  private async loadFromServer(saleId: number): Promise<Blob> {
    const language = this.texts.getCurrentLanguageValue();
    return asPdf(await firstValueFrom(this.sales.getInvoiceBlob(saleId, language)));
  }
}
