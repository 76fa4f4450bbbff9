/*
 * Renders the title of a payment for one invoice, worded as a sale for a client and as a purchase
 * for a supplier.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { LedgerParty } from '../ledger-party';

/** "Payment for Sale #4808" */
@Component({
  selector: 'app-invoice-title',
  template: `
    {{ texts.instant(party.pick('paymentForSale', 'paymentForPurchase')) }}
    <span class="n">#{{ invoiceId() }}</span>
  `,
})
export class InvoiceTitleComponent {
  readonly invoiceId = input.required<number>();

  protected readonly texts = inject(TranslationService);
  protected readonly party = inject(LedgerParty);
}
