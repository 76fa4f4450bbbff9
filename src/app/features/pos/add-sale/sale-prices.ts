import { computed } from '@angular/core';

import { roundTo } from '../../../core/numbers/numbers';
import type { CurrencyService } from '../../../core/money/currency.service';
import { hasRateFor } from '../../../core/money/priced-goods';
import type { ProductLookupItem, ProductPackaging } from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import type { CartLine, SaleCart } from './sale-cart';
import type { SaleStock } from './sale-stock';

/** What the lines cost. "Base" is the shop's currency, "display" the one that the cashier sees. */
export class SalePrices {
  /** Of all lines, before any discount; base. */
  readonly calculateTotal = computed(() =>
    this.cart.lines().reduce((total, line) => total + this.calculateItemTotal(line), 0),
  );

  constructor(
    private readonly cart: SaleCart,
    private readonly stock: SaleStock,
    private readonly currency: CurrencyService,
  ) {}

  // Between the currencies

  usdToDisplay(baseAmount: number): number {
    return this.currency.toDisplay(baseAmount);
  }

  /** A price in its own currency; none is base. */
  pricingToDisplay(price: number, pricingCurrency: CurrencyCode | null): number {
    return this.currency.productPriceToDisplay(price, pricingCurrency);
  }

  /** As the store keeps it. */
  displayToUsd(displayAmount: number): number {
    return this.currency.roundForBaseStorage(this.worthOf(displayAmount));
  }

  /**
   * In the base currency, with all decimals: a thousand times 8,000 pounds would be 6 pounds more at the
   * six that are kept.
   */
  worthOf(displayAmount: number): number {
    return this.currency.toBase(displayAmount);
  }

  /** To the coins of the display currency. */
  roundDisplay(displayAmount: number): number {
    return roundTo(displayAmount, this.displayDecimals());
  }

  displayDecimals(): number {
    return this.currency.decimalPlaces(this.currency.getModeValue());
  }

  /**
   * A price rounded to coins only where that changes nothing: an article of 100 pounds is less than a
   * cent, and must not come back as 150.
   */
  priceToDisplayKeepingPrecision(basePrice: number): number {
    return this.roundKeepingPrecision(this.usdToDisplay(basePrice));
  }

  /** A price in the display currency as a field shows it. */
  roundKeepingPrecision(displayPrice: number): number {
    return this.currency.roundPriceForField(displayPrice);
  }

  /** A price in its own currency (none: base), as text in the display currency. */
  formatCurrency(price: number, pricingCurrency?: CurrencyCode | null): string {
    return this.currency.formatProductPrice(price, pricingCurrency);
  }

  /** Also in the list that is active. */
  hasRateFor(product: ProductLookupItem): boolean {
    const prices = this.cart.priceListPriceMap();
    return hasRateFor(
      this.currency,
      product,
      product.packagings.map(({ id }) => prices.get(id)?.currency),
    );
  }

  // Per packaging

  /** Base; 0 where there is none. The active price list goes before the retail price. */
  catalogPriceForPackaging(packaging: ProductPackaging | null): number {
    if (!packaging) return 0;
    const listed = this.cart.priceListPriceMap().get(packaging.id);
    return listed
      ? this.currency.pricingToBase(listed.price, listed.currency)
      : this.retailPrice(packaging);
  }

  /** Base; whatever list is active. */
  retailPrice(packaging: ProductPackaging | null): number {
    return this.currency.pricingToBase(packaging?.retailPrice ?? 0, packaging?.priceCurrency);
  }

  getCatalogPrice(line: CartLine): number {
    return this.catalogPriceForPackaging(this.stock.getPackagingForItem(line));
  }

  /** What the price field shows, display; null for nothing, when the price is still to be typed. */
  shownPrice(line: CartLine): number | null {
    const own = ownPrice(line);
    if (own !== null) return this.roundKeepingPrecision(own);
    const catalogue = this.getCatalogPrice(line);
    return catalogue > 0 ? this.priceToDisplayKeepingPrecision(catalogue) : null;
  }

  /** What the line is sold at; base. */
  getEffectivePrice(line: CartLine): number {
    const own = ownPrice(line);
    return own === null ? this.getCatalogPrice(line) : this.worthOf(own);
  }

  /** Base. */
  calculateItemTotal(line: CartLine): number {
    return line.productId === null ? 0 : this.getEffectivePrice(line) * this.stock.readQty(line);
  }

  // Cost of one packaging

  /** In the currency that the product is priced in. */
  getItemCostInNativeCurrency(line: CartLine): number {
    const cost = this.stock.getProduct(line)?.costPrice ?? 0;
    return cost * (this.stock.getPackagingForItem(line)?.conversionFactor ?? 1);
  }

  /** Base. */
  getItemCostPrice(line: CartLine): number {
    return this.currency.pricingToBase(
      this.getItemCostInNativeCurrency(line),
      this.stock.getProduct(line)?.pricingCurrency,
    );
  }

  /** In coins of the display currency; 0 where none is known. */
  displayCost(line: CartLine): number {
    return this.roundDisplay(this.usdToDisplay(Math.max(this.getItemCostPrice(line), 0)));
  }

  /** The currency that keeps the price, when it is not the shop's own. */
  getItemPricingCurrency(line: CartLine): CurrencyCode | null {
    const currency = this.stock.getProduct(line)?.pricingCurrency ?? null;
    return currency === this.currency.getBaseCurrency() ? null : currency;
  }

  /** What the catalogue price adds to the cost, in percent; a price of the line's own does not count. */
  getItemMargin(line: CartLine): string {
    const cost = this.getItemCostPrice(line);
    const price = this.getCatalogPrice(line);
    return cost > 0 && price > 0 ? (((price - cost) / cost) * 100).toFixed(1) : '—';
  }

  /** The price in a search: the retail price, whatever list is active. */
  retailPriceLabel({ packagings }: ProductLookupItem): string {
    const usual = packagings.find(({ isDefault }) => isDefault) ?? packagings[0];
    return this.formatCurrency(usual?.retailPrice ?? 0, usual?.priceCurrency);
  }
}

/** Typed or picked, in the display currency; null where the catalogue price applies. */
function ownPrice({ confirmedPrice, sellingPriceOverride }: CartLine): number | null {
  const price = confirmedPrice ?? sellingPriceOverride ?? 0;
  return price > 0 ? price : null;
}
