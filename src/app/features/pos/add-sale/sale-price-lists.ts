import type { PriceListService } from '../../../core/data/price-list.service';
import type { SaleCart } from './sale-cart';

/** Sells the cart at the prices of a list. */
export class SalePriceLists {
  constructor(
    private readonly cart: SaleCart,
    private readonly priceLists: Pick<PriceListService, 'getPackagingPrices'>,
  ) {}

  /**
   * Null goes back to the retail prices. With `reprice` the list also replaces what was typed on the
   * lines. Until its prices come, and when they don't, the retail prices apply.
   */
  applyPriceList(priceListId: number | null, reprice = true): void {
    this.cart.set({ activePriceListId: priceListId, priceListPriceMap: new Map() });
    if (priceListId === null) {
      if (reprice) this.repriceLinesWithCurrentList();
      return;
    }
    const cartId = this.cart.id();
    this.priceLists.getPackagingPrices(priceListId).subscribe({
      next: (prices) => {
        if (cartId !== this.cart.id() || priceListId !== this.cart.activePriceListId()) return;
        const priceListPriceMap = new Map(prices.map((price) => [price.packagingId, price]));
        this.cart.set({ priceListPriceMap, amountToCharge: null });
        if (reprice) this.repriceLinesWithCurrentList();
      },
      error: () => undefined,
    });
  }

  clearPriceList(): void {
    this.applyPriceList(null);
  }

  private repriceLinesWithCurrentList(): void {
    this.cart.changeLines((line) => ({
      ...line,
      sellingPriceOverride: null,
      confirmedPrice: null,
    }));
  }
}
