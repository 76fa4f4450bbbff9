/*
 * Holds the view that is active and changes it through show, which clears the last saving error
 * first. Going back to the menu also drops the picked invoice.
 */
import { inject, Injectable, signal } from '@angular/core';

import { LedgerInvoices } from './ledger-invoices';
import { LedgerSaving } from './ledger-saving';

export type LedgerView = 'menu' | 'pay' | 'history' | 'adjust' | 'erase';

/** Which part of the account dialog shows. */
@Injectable()
export class LedgerViews {
  private readonly invoices = inject(LedgerInvoices);
  private readonly saving = inject(LedgerSaving);

  private readonly activeTabSignal = signal<LedgerView>('menu');
  readonly activeTab = this.activeTabSignal.asReadonly();

  show(view: LedgerView): void {
    // A failure is told where it happened.
    this.saving.error.set(null);
    this.activeTabSignal.set(view);
  }

  /**
   * Calling show('menu') directly would leave the invoice picked.
   */
  goToMenu(): void {
    this.invoices.dropPicked();
    this.show('menu');
  }
}
