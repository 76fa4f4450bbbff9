/*
 * Draws the invoice a payment is linked to, with its paid, total and remaining amounts, and draws
 * nothing while `linkedSale()` is empty. The class keeps no state of its own: the invoice and its
 * labels come from LedgerInvoices, the open tab from LedgerViews, and a click goes to
 * LedgerPayment. The write-off button needs both the 'pay' tab and a remainder above 0 in the
 * display currency, so a remainder of 0 leaves the three figures without a button.
 */
import { Component, inject } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { LedgerInvoices } from '../ledger-invoices';
import { LedgerPayment } from '../ledger-payment';
import { LedgerSaving } from '../ledger-saving';
import { LedgerViews } from '../ledger-views';
import { InvoiceTitleComponent } from './invoice-title.component';

/** The invoice that is being paid, with the way to forgive what is left of it. */
@Component({
  selector: 'app-linked-invoice',
  imports: [AmountComponent, BusyComponent, InvoiceTitleComponent],
  template: `
    @if (invoices.linkedSale(); as invoice) {
      <section class="bill">
        <h3><app-invoice-title [invoiceId]="invoice.id" /></h3>
        <p class="pair">
          <span class="muted">{{ texts.instant('paid') }}:</span>
          <app-amount [text]="invoices.paidLabel(invoice)" />
        </p>
        <p class="pair">
          <span class="muted">{{ texts.instant('totalAmount') }}:</span>
          <app-amount [text]="invoices.totalLabel(invoice)" />
        </p>
        <p class="pair">
          <b>{{ texts.instant('remainder') }}:</b>
          <b><app-amount [text]="invoices.unpaidRowRemainingLabel(invoice)" /></b>
        </p>
        @if (views.activeTab() === 'pay' && payment.linkedSaleRemainderInDisplay() > 0) {
          <button
            type="button"
            class="btn btn--link"
            [appBusy]="saving.savingAdj()"
            (click)="payment.writeOffRemainder()"
          >
            {{ texts.instant('writeOffRemainder') }}
            <app-amount [text]="currency.formatInMode(payment.linkedSaleRemainderInDisplay())" />
          </button>
        }
      </section>
    }
  `,
  styleUrl: '../ledger.css',
})
export class LinkedInvoiceComponent {
  protected readonly texts = inject(TranslationService);
  /**
   * Formats the number on the button; the three rows above it get finished text from `invoices`.
   */
  protected readonly currency = inject(CurrencyService);
  protected readonly invoices = inject(LedgerInvoices);
  /**
   * The same remainder decides whether the button shows and stands on it as its amount.
   */
  protected readonly payment = inject(LedgerPayment);
  /**
   * `savingAdj()` drives the busy state of the write-off button.
   */
  protected readonly saving = inject(LedgerSaving);
  protected readonly views = inject(LedgerViews);
}
