/*
 * Loads clients and suppliers together, shows each as a button and opens the ledger dialog for the
 * one pressed. Both kinds become Party records in one list, and opened holds the chosen one, or
 * null while no dialog is shown. When the dialog closes it reports whether a payment was recorded;
 * only then is the list loaded again, so that the accounts behind the buttons are fresh.
 */
import { Component, inject, signal } from '@angular/core';
import { forkJoin } from 'rxjs';

import { ClientService } from '../../core/data/client.service';
import { SupplierService } from '../../core/data/supplier.service';
import type { Account } from '../../core/records/accounts';
import { AccountLedgerComponent } from '../../features/accounts/ledger-dialog/account-ledger.component';
import type { AccountKind } from '../../features/accounts/ledger-dialog/ledger-money';
import { injectSay } from '../say';

/**
 * The kind travels with the account because the merged list no longer tells clients from
 * suppliers, and the ledger needs both.
 */
interface Party {
  kind: AccountKind;
  account: Account;
}

/** The money dialog over the accounts of the store server; needs a sign-in. */
@Component({
  selector: 'app-gallery-accounts',
  imports: [AccountLedgerComponent],
  template: `
    <section class="card w7">
      <header>
        <h2>{{ say('الحسابات', 'Accounts') }}</h2>
        <code>app-account-ledger</code>
      </header>
      <div class="pad row">
        <button type="button" class="btn" (click)="load()">
          {{ say('عرض الحسابات', 'Show accounts') }}
        </button>
        @for (party of parties(); track $index) {
          <button type="button" class="btn btn--sm" (click)="opened.set(party)">
            {{ party.account.name }}
          </button>
        }
      </div>
    </section>

    @defer (when opened()) {
      @if (opened(); as party) {
        <app-account-ledger
          [kind]="party.kind"
          [account]="party.account"
          (closed)="opened.set(null); $event.paymentRecorded && load()"
        />
      }
    }
  `,
  styleUrl: '../gallery-section.css',
})
export class GalleryAccountsComponent {
  protected readonly say = injectSay();
  private readonly clients = inject(ClientService);
  private readonly suppliers = inject(SupplierService);

  protected readonly parties = signal<readonly Party[]>([]);
  protected readonly opened = signal<Party | null>(null);

  protected load(): void {
    // forkJoin emits once, after both requests have completed, so the list is replaced in one step
    // with clients first. If either fails, the former list stays.
    forkJoin([this.clients.getAllClients(), this.suppliers.getAll()]).subscribe(
      ([clients, suppliers]) =>
        this.parties.set([
          ...clients.map((account) => ({ kind: 'CLIENT' as const, account })),
          ...suppliers.map((account) => ({ kind: 'SUPPLIER' as const, account })),
        ]),
    );
  }
}
