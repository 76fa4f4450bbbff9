import { Component, input, output } from '@angular/core';

import type { Account } from '../../../core/records/accounts';
import type { AccountKind, LinkedInvoice } from './ledger-money';
import {
  type LedgerPaymentClosedEvent,
  LedgerPaymentModalComponent,
} from './ledger-payment-modal.component';

/** The money dialog of a client or supplier, for pages that hold the account's record. */
@Component({
  selector: 'app-account-ledger',
  imports: [LedgerPaymentModalComponent],
  template: `
    @let party = account();
    <app-ledger-payment-modal
      [kind]="kind()"
      [partyId]="party.id"
      [partyName]="party.name"
      [partyPhone]="party.phoneNumber"
      [balance]="party.balance"
      [linkedSale]="linkedSale()"
      [partyPreferredCurrency]="party.preferredCurrency"
      [partyNativeBalanceAmount]="party.nativeBalanceAmount"
      [partyNativeBalanceCurrency]="party.nativeBalanceCurrency"
      [partyBalanceMixed]="party.balanceMixed"
      [partyBalanceByCurrency]="party.balanceByCurrency"
      (closed)="closed.emit($event)"
    />
  `,
})
export class AccountLedgerComponent {
  readonly kind = input.required<AccountKind>();
  readonly account = input.required<Account>();
  /** The invoice to pay, as `linkedInvoiceOf` makes it of a sale or purchase. */
  readonly linkedSale = input<LinkedInvoice | null>(null);
  readonly closed = output<LedgerPaymentClosedEvent>();
}
