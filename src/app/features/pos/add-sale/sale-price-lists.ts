import { computed, signal } from '@angular/core';

import type { PriceListService } from '../../../core/data/price-list.service';
import type { TranslationService } from '../../../core/i18n/translation.service';
import type { PriceList } from '../../../core/records/catalogue';
import type { CartState, SaleCart } from './sale-cart';

/** Sells the cart at the prices of a list. */
export class SalePriceLists {
  /** Empty until they come. */
  readonly availablePriceLists = signal<readonly PriceList[]>([]);
  readonly activePriceListName = computed(() => {
    const id = this.cart.activePriceListId();
    const list = this.availablePriceLists().find((each) => each.id === id);
    return (this.texts.getCurrentLanguageValue() === 'ar' ? list?.nameAr : list?.nameEn) ?? '';
  });
  /** As last loaded: a held cart comes back at its prices, even while the server is out of reach. */
  private readonly knownPrices = new Map<number, CartState['priceListPriceMap']>();

  constructor(
    private readonly cart: SaleCart,
    private readonly priceLists: Pick<PriceListService, 'getAll' | 'getPackagingPrices'>,
    private readonly texts: Pick<TranslationService, 'getCurrentLanguageValue'>,
  ) {
    priceLists.getAll().subscribe({
      next: (lists) => this.availablePriceLists.set(lists),
      error: () => undefined,
    });
  }

  /**
   * Null goes back to the retail prices. With `reprice` the list also replaces what was typed on the
   * lines. Until its prices come, and when they never did, those of `held` apply, then the retail prices.
   */
  applyPriceList(
    priceListId: number | null,
    reprice = true,
    held: CartState['priceListPriceMap'] = new Map(),
  ): void {
    const known = priceListId === null ? undefined : this.knownPrices.get(priceListId);
    this.cart.set({ activePriceListId: priceListId, priceListPriceMap: known ?? held });
    if (reprice && (priceListId === null || known)) this.repriceLinesWithCurrentList();
    if (priceListId === null) return;

    const cartId = this.cart.id();
    this.priceLists.getPackagingPrices(priceListId).subscribe({
      next: (prices) => {
        const priceListPriceMap = new Map(prices.map((price) => [price.packagingId, price]));
        this.knownPrices.set(priceListId, priceListPriceMap);
        if (cartId !== this.cart.id() || priceListId !== this.cart.activePriceListId()) return;
        this.cart.set({ priceListPriceMap, amountToCharge: null });
        if (reprice && !known) this.repriceLinesWithCurrentList();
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
