/*
 * Lists the unpaid invoices with title, day, remaining amount and a button that hands the invoice
 * to `payment.selectInvoiceToPay`. The rows come from LedgerInvoices in the order it gives them
 * and are tracked by invoice id, so ids have to be unique.
 */
import { booleanAttribute, Component, inject, input } from '@angular/core';

import { dateText } from '../../../../core/days/days';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { LedgerInvoices } from '../ledger-invoices';
import { LedgerPayment } from '../ledger-payment';
import { InvoiceTitleComponent } from './invoice-title.component';

/** The rows of the open invoices, each with its way to be paid. */
@Component({
  selector: 'app-open-invoices',
  imports: [AmountComponent, InvoiceTitleComponent],
  template: `
    <ul class="rows" [class.rows--tight]="compact()">
      @for (invoice of invoices.unpaidInvoices(); track invoice.id) {
        <li>
          <span>
            <b><app-invoice-title [invoiceId]="invoice.id" /></b>
            <small
              ><span class="n">{{ dateText(invoice.date, 'medium') }}</span></small
            >
          </span>
          <app-amount class="num sum" [text]="invoices.unpaidRowRemainingLabel(invoice)" />
          <button
            type="button"
            class="btn"
            [class.btn--sm]="compact()"
            (click)="payment.selectInvoiceToPay(invoice)"
          >
            {{ texts.instant('pay') }}
          </button>
        </li>
      }
    </ul>
  `,
  styleUrl: '../ledger.css',
})
export class OpenInvoicesComponent {
  /**
   * Thanks to the transform a bare `compact` attribute counts as true, though its value is an
   * empty string. It tightens the rows and makes the buttons small.
   */
  readonly compact = input(false, { transform: booleanAttribute });

  protected readonly texts = inject(TranslationService);
  protected readonly invoices = inject(LedgerInvoices);
  protected readonly payment = inject(LedgerPayment);
  /**
   * A template reaches only members of its class, so the imported function is held here.
   */
  protected readonly dateText = dateText;
}
