/*
 * Builds the cart of one sale screen and the helpers that work on it, handing each the same cart
 * instance, so a change made through one is seen by the others. Field initialisers run from top to
 * bottom, so the order of the fields is part of the wiring.
 */
import { inject, Injectable } from '@angular/core';

import { SaleCatalogue } from '../../../core/catalogue/sale-catalogue';
import { ClientConfigService } from '../../../core/config/client-config.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { SaleCart } from './sale-cart';
import { SaleLines } from './sale-lines';
import { SalePrices } from './sale-prices';
import { SaleStock } from './sale-stock';

/** One sale screen's cart with everything that works on it. The screen provides it to its parts. */
@Injectable()
export class Sale {
  readonly catalogue = inject(SaleCatalogue);
  private readonly config = inject(ClientConfigService);
  private readonly texts = inject(TranslationService);
  private readonly currency = inject(CurrencyService);

  readonly cart = new SaleCart();
  readonly stock = new SaleStock(this.cart, this.catalogue, this.config, this.texts);
  readonly prices = new SalePrices(this.cart, this.stock, this.currency);
  /**
   * Must come last: it takes the cart, catalogue, stock and prices made above, and a field read
   * before its turn would still be undefined.
   */
  readonly lines = new SaleLines(this.cart, this.catalogue, this.stock, this.prices);
}
