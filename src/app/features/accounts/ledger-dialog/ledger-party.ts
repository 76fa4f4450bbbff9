import { computed, Injectable, signal } from '@angular/core';

import type { Account } from '../../../core/records/accounts';
import type { CurrencyCode } from '../../../core/records/values';
import type { AccountKind, LinkedInvoice } from './ledger-money';

/** What a page opens the account dialog with. */
export interface LedgerPaymentModalInput {
  kind: AccountKind;
  partyId: number;
  partyName: string;
  partyPhone?: string | null;
  /** In the base currency: above 0 it is owed, below 0 it is a credit. */
  balance?: number | null;
  /** The invoice that the payment is for. */
  linkedSale?: LinkedInvoice | null;
  partyPreferredCurrency?: CurrencyCode | null;
  partyNativeBalanceAmount?: number | null;
  partyNativeBalanceCurrency?: CurrencyCode | null;
  partyBalanceMixed?: boolean | null;
  partyBalanceByCurrency?: Account['balanceByCurrency'] | null;
}

/** Whose account the dialog was opened for. */
@Injectable()
export class LedgerParty {
  readonly input = signal<LedgerPaymentModalInput>({ kind: 'CLIENT', partyId: 0, partyName: '' });
  readonly kind = computed(() => this.input().kind);
  readonly isClient = computed(() => this.kind() === 'CLIENT');

  /** One of two things that are said of clients and of suppliers. */
  pick<Thing>(ofClients: Thing, ofSuppliers: Thing): Thing {
    return this.isClient() ? ofClients : ofSuppliers;
  }
}
