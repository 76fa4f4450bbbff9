import { signal } from '@angular/core';

import type { SaleCatalogue } from '../../../core/catalogue/sale-catalogue';
import type { ParkedCartService } from '../../../core/drafts/parked-cart.service';
import type { CurrencyService } from '../../../core/money/currency.service';
import type { ParkedCart } from '../../../core/records/sales';
import { calendarDayKey } from '../../../core/logic/days';
import type { CartState } from './sale-cart';

/** Carts put aside while other customers are served. */
export class HeldCarts {
  private readonly carts = signal<readonly ParkedCart[]>([]);
  /** By slot. */
  readonly parkedCarts = this.carts.asReadonly();

  constructor(
    private readonly storage: ParkedCartService,
    private readonly catalogue: SaleCatalogue,
    private readonly currency: CurrencyService,
  ) {
    this.carts.set(storage.list());
  }

  newId(): string {
    return this.storage.newId();
  }

  /** The lowest slot that neither a held cart nor one of `others` has. */
  freeSlot(...others: number[]): number {
    return this.storage.nextSlot([...this.parkedCarts().map(({ slot }) => slot), ...others]);
  }

  /** False when the device can't keep the cart: it must stay on the screen then. */
  hold(cart: CartState): boolean {
    const isKept = this.storage.save(this.toParkedCart(cart));
    this.carts.set(this.storage.list());
    return isKept;
  }

  private toParkedCart(cart: CartState): ParkedCart {
    return {
      id: cart.id,
      slot: cart.slot,
      savedAt: new Date().toISOString(),
      currencyMode: this.currency.getModeValue(),
      currencyRate: this.currency.getRateValue(),
      clientId: cart.selectedClient?.id ?? null,
      clientName: cart.selectedClient?.name ?? null,
      priceListId: cart.activePriceListId,
      discountType: cart.discountType,
      discountValue: cart.discountValue,
      saleNote: cart.saleNote,
      paidAmountInput: cart.paidAmountInput,
      amountToCharge: cart.amountToCharge,
      saleDate: cart.saleDateInput || calendarDayKey(new Date()),
      lines: cart.lines
        .filter(({ productId }) => productId !== null)
        .map((line) => ({
          productId: String(line.productId),
          quantity: line.quantity,
          packagingId: line.packagingId,
          sellingPriceOverride: line.confirmedPrice ?? line.sellingPriceOverride,
          customName: line.customName,
          costOverride: line.costOverride,
          productName: this.catalogue.product(line.productId)?.name ?? null,
        })),
    };
  }
}
