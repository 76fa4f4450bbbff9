/*
 * Shows one quotation as a document in a dialog and prints it through the browser. The record
 * comes in as an input and is never loaded or changed here; `closed` leaves it to the parent to
 * take the paper away. Shop details come from the client configuration and the invoice settings.
 */
import { Component, inject, input, output, signal } from '@angular/core';
import { Printer } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty } from '../../../core/numbers/numbers';
import type { Quotation } from '../../../core/records/quotations';
import { InvoiceSettingsService } from '../../../core/settings/invoice-settings.service';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { QuotationStatusComponent } from './quotation-status.component';

/** An offer as the client gets it, on the screen and on A4. */
@Component({
  selector: 'app-quotation-paper',
  imports: [AmountComponent, DialogComponent, IconDirective, MoneyInPipe, QuotationStatusComponent],
  templateUrl: './quotation-paper.component.html',
  styleUrl: './quotation-paper.component.css',
})
export class QuotationPaperComponent {
  protected readonly icon = Printer;

  readonly quotation = input.required<Quotation>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly config = inject(ClientConfigService).get();
  protected readonly contact = inject(InvoiceSettingsService).get();
  protected readonly canPrint = inject(ReceiptPrintService).available;
  protected readonly hasLogo = signal(true);
  /**
   * Templates reach only members of the class, so the imported function is passed on as a field.
   */
  protected readonly formatQty = formatQty;

  /**
   * Prints the whole browser page, not just this component; what reaches the paper depends on the
   * print styles.
   */
  protected doPrint(): void {
    window.print();
  }
}
