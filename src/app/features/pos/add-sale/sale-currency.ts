import { DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { combineLatest } from 'rxjs';

import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { roundTo } from '../../../core/numbers/numbers';
import { convert } from '../../../core/money/conversion';
import type { CurrencyService } from '../../../core/money/currency.service';
import { holdRateWhile } from '../../../core/money/hold-rate';
import type { CurrencyCode } from '../../../core/records/values';
import type { CartState, SaleCart } from './sale-cart';

/**
 * The display currency and its rate, where they meet the cart: what the cashier typed keeps its worth
 * when they change, a new shared rate waits for the end of the sale, and a single sale can be made in
 * the other currency.
 */
export class SaleCurrency {
  /** Where the display goes back to after a sale in another currency; null when it need not. */
  private priorDisplayMode: CurrencyCode | null = null;

  constructor(
    private readonly cart: SaleCart,
    private readonly catalogue: SaleCatalogue,
    private readonly currency: CurrencyService,
    isSending: () => boolean,
  ) {
    combineLatest([currency.mode$, currency.rate$])
      .pipe(takeUntilDestroyed())
      .subscribe(() => cart.restore(this.inDisplayCurrency(cart.snapshot())));

    inject(DestroyRef).onDestroy(() => this.endTransactionCurrency());
    // A cart that is being sent has left the screen, and may come back.
    holdRateWhile('add-sale', () => cart.hasCartLines() || isSending());
  }

  /** Puts a cart that was set aside back on the screen. */
  bringBack(cart: CartState): void {
    // Between two carts is the only moment that a busy till leaves to a waiting rate.
    this.currency.adoptPendingSharedRate();
    this.cart.restore(this.inDisplayCurrency(cart));
  }

  /** Only for the sale at hand. */
  setTransactionCurrency(code: CurrencyCode): void {
    const mode = this.currency.getModeValue();
    if (code === mode) return;
    this.priorDisplayMode ??= mode;
    this.currency.setMode(code, { lasting: false });
  }

  endTransactionCurrency(): void {
    if (this.priorDisplayMode) this.currency.setMode(this.priorDisplayMode);
    this.priorDisplayMode = null;
  }

  /**
   * The cart with its amounts in what the cashier sees now. Prices keep all their decimals: a hundred
   * pounds are less than a cent, and must be a hundred pounds again on the way back.
   */
  private inDisplayCurrency(cart: CartState): CartState {
    const { currencyMode: from, currencyRate: oldRate } = cart;
    const to = this.currency.getModeValue();
    const rate = this.currency.getRateValue();
    if (from === to && oldRate === rate) return cart;

    /** `lasting` is the currency in which the amount is worth the same at either rate. */
    const convertAmount = (amount: number | null, lasting = this.currency.getBaseCurrency()) =>
      amount === null ? null : convert(convert(amount, from, lasting, oldRate), lasting, to, rate);
    const inCoins = (amount: number | null) => {
      const converted = convertAmount(amount);
      return converted === null ? null : roundTo(converted, this.currency.decimalPlaces(to));
    };

    return {
      ...cart,
      currencyMode: to,
      currencyRate: rate,
      lines: cart.lines.map((line) => {
        const product = this.catalogue.product(line.productId);
        const pricing = this.currency.resolvePricingCurrency(product?.pricingCurrency);
        return {
          ...line,
          sellingPriceOverride: convertAmount(line.sellingPriceOverride, pricing),
          confirmedPrice: convertAmount(line.confirmedPrice, pricing),
          costOverride: convertAmount(line.costOverride),
        };
      }),
      discountValue:
        cart.discountType === 'FIXED' ? inCoins(cart.discountValue) : cart.discountValue,
      paidAmountInput: inCoins(cart.paidAmountInput),
      amountToCharge: inCoins(cart.amountToCharge),
    };
  }
}
