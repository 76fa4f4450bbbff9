import { effect, untracked } from '@angular/core';

import { resolvePackaging } from '../../../core/goods/packagings';
import type { CodedGoods } from '../../../core/goods/product-index';
import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { labelledPack } from '../../../core/goods/scale-barcode';
import type { TranslationService } from '../../../core/i18n/translation.service';
import type { CurrencyService } from '../../../core/money/currency.service';
import { roundTo } from '../../../core/numbers/numbers';
import { TimedText } from '../../../ui/timed-text/timed-text';
import { productsAreThere } from '../../pos/add-sale/sale-scanning';
import type { QuickSaleCart } from './quick-sale-cart';

const MESSAGE_MS = 3000;

/** Turns codes into goods in the cart. */
export class QuickSaleScanning {
  readonly message = new TimedText<'ok' | 'warn' | 'bad'>();
  /** Scanned while a sale was on its way. */
  private readonly waiting: string[] = [];

  constructor(
    private readonly cart: QuickSaleCart,
    private readonly catalogue: SaleCatalogue,
    private readonly currency: CurrencyService,
    private readonly texts: TranslationService,
    private readonly isSending: () => boolean,
    /** The cart on the screen is still that of the customer who pays. */
    isPaying: () => boolean,
  ) {
    effect(() => {
      if (!isPaying()) untracked(() => this.takeWaiting());
    });
  }

  private takeWaiting(): void {
    for (const code of this.waiting.splice(0)) void this.handleScannedBarcode(code);
  }

  find(code: string): CodedGoods | null {
    return this.catalogue.findByCode(code);
  }

  /** True when this scan has put goods into the cart. */
  async handleScannedBarcode(code: string): Promise<boolean> {
    // The goods of the next customer.
    if (this.isSending()) {
      this.waiting.push(code);
      return false;
    }
    const notYet = this.texts.instant('productsNotLoadedYet');
    const tell = () => this.message.show(notYet, 'warn', MESSAGE_MS);
    if (!(await productsAreThere(this.catalogue, this.message, notYet, tell))) return false;
    const goods = this.find(code);
    if (!goods) {
      this.tellNotFound(code);
      return false;
    }
    if (!this.cart.hasRateFor(goods.product)) return false;
    // Somebody may have brought more of it since the stock was last heard of.
    let added = this.add(goods);
    if (!added && (await this.catalogue.recheckStockBeforeRefusing())) added = this.add(goods);
    if (added) this.message.show(added, 'ok', MESSAGE_MS);
    else this.cart.tellMax(goods.product);
    return !!added;
  }

  /** What to say of it; null when there is no more. */
  private add({ product, packaging: coded, label }: CodedGoods): string | null {
    const packaging = coded ?? resolvePackaging(product);
    if (!label) {
      const isAdded = this.cart.addScanned(product, packaging);
      return isAdded ? `${this.texts.instant('productFoundByBarcode')}: ${product.name}` : null;
    }
    const { retailPrice, priceCurrency } = packaging ?? {};
    const priceBase = this.currency.pricingToBase(retailPrice ?? 0, priceCurrency);
    const pack = labelledPack(label, priceBase);
    const isAdded = this.cart.addLine(
      product,
      packaging?.id ?? null,
      label.mode === 'weight'
        ? { quantity: roundTo(pack.quantity / (packaging?.conversionFactor || 1), 6) }
        : {
            quantity: pack.quantity,
            price: pack.priceBase,
            priceCurrency: this.currency.getBaseCurrency(),
          },
    );
    return isAdded ? `${product.name} — ${pack.quantity}` : null;
  }

  tellNotFound(code: string): void {
    const text = `${this.texts.instant('productNotFoundByBarcode')}: ${code}`;
    this.message.show(text, 'bad', MESSAGE_MS);
  }
}
