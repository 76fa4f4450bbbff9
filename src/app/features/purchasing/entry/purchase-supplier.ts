import { computed, signal } from '@angular/core';

import type { PaymentService } from '../../../core/data/payment.service';
import type { SupplierService } from '../../../core/data/supplier.service';
import type { Supplier } from '../../../core/records/accounts';
import { NewestReply } from '../../../core/server/newest-reply';
import type { PurchaseCurrency } from './purchase-currency';

/** Whom the goods come from, and what that supplier still owes the shop. */
export class PurchaseSupplier {
  readonly suppliers = signal<readonly Supplier[]>([]);
  readonly supplierId = signal<number | null>(null);
  readonly supplier = computed(
    () => this.suppliers().find(({ id }) => id === this.supplierId()) ?? null,
  );
  /** In the base currency. */
  readonly availableSupplierCredit = signal(0);
  private readonly replies = new NewestReply();

  constructor(
    private readonly service: SupplierService,
    private readonly payments: PaymentService,
    private readonly currency: Pick<PurchaseCurrency, 'setTransactionCurrency'>,
  ) {
    service.getAll().subscribe({
      next: (suppliers) =>
        this.suppliers.update((created) => [
          ...suppliers,
          ...created.filter(({ id }) => !suppliers.some((supplier) => supplier.id === id)),
        ]),
      // Goods can be bought without one, and a new one can be entered.
      error: () => undefined,
    });
  }

  choose(id: number | null): void {
    this.take(id);
    this.currency.setTransactionCurrency(this.supplier()?.preferredCurrency);
  }

  /** For a purchase that has a currency already. */
  take(id: number | null): void {
    this.supplierId.set(id);
    this.availableSupplierCredit.set(0);
    const isCurrent = this.replies.next();
    if (id === null) return;
    this.payments.getAvailableCreditForSupplier(id).subscribe({
      next: (credit) => {
        if (!isCurrent()) return;
        this.availableSupplierCredit.set(credit || 0);
        if (credit) this.renew(id);
      },
      error: () => undefined,
    });
  }

  /** The list may be older than the credit; how much of it pays depends on its currency. */
  private renew(id: number): void {
    this.service.getById(id).subscribe({
      next: (supplier) =>
        this.suppliers.update((all) => all.map((each) => (each.id === id ? supplier : each))),
      error: () => undefined,
    });
  }

  add(supplier: Supplier): void {
    this.suppliers.update((suppliers) => [...suppliers, supplier]);
    this.choose(supplier.id);
  }
}
