import { signal } from '@angular/core';

import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { quantityForArea } from '../../../core/goods/area-goods';
import { basePackaging, resolvePackaging } from '../../../core/goods/packagings';
import { addPack, labelledPack, type ScaleBarcode } from '../../../core/goods/scale-barcode';
import type { ProductLookupItem, ProductPackaging } from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import { type CartLine, newLine, type SaleCart } from './sale-cart';
import type { SalePrices } from './sale-prices';
import type { SaleStock } from './sale-stock';

/** Why goods did not get into the cart; the key of the text that says it. */
export type Refusal = 'outOfStock' | 'stockLimitReached' | 'noExchangeRateYet';

/** Puts goods into the cart and changes what lines hold. */
export class SaleLines {
  /** The line that goods were last put on, a new value each time. */
  readonly lastFilled = signal<{ lineId: number } | null>(null);

  constructor(
    private readonly cart: SaleCart,
    private readonly catalogue: SaleCatalogue,
    private readonly stock: SaleStock,
    private readonly prices: SalePrices,
  ) {}

  // Putting goods into the cart

  /**
   * Scanned or suggested goods: one more on the line that has them, else a line of their own. Null
   * when they are in the cart; they are refused only by fresh stock figures.
   */
  async addProduct(
    product: ProductLookupItem,
    packaging?: ProductPackaging | null,
  ): Promise<Refusal | null> {
    return this.addWhileInStock(product, (fresh) => this.tryToAdd(fresh, packaging));
  }

  /** A pack with a label of the scale; weights of the same goods add up on one line. */
  async addLabelledPack(product: ProductLookupItem, label: ScaleBarcode): Promise<Refusal | null> {
    return this.addWhileInStock(product, (fresh) => this.tryToAddPack(fresh, label));
  }

  private async addWhileInStock(
    product: ProductLookupItem,
    tryToAdd: (product: ProductLookupItem) => Refusal | null,
  ): Promise<Refusal | null> {
    if (!this.prices.hasRateFor(product)) return 'noExchangeRateYet';
    const cartId = this.cart.id();
    const refusal = tryToAdd(product);
    if (!refusal || !(await this.catalogue.recheckStockBeforeRefusing())) return refusal;
    // Another customer's cart may have come up meanwhile.
    if (cartId !== this.cart.id()) return refusal;
    return tryToAdd(this.catalogue.product(product.id) ?? product);
  }

  private tryToAdd(
    product: ProductLookupItem,
    packaging = resolvePackaging(product),
  ): Refusal | null {
    const same = this.findMergeableLine(product, packaging);
    if (same) {
      const quantity = same.quantity ?? 0;
      if (quantity >= this.stock.getAvailableStockForItem(same)) return 'stockLimitReached';
      this.cart.changeLine(same.id, { quantity: this.stock.roundQty(same, quantity + 1) });
      this.lastFilled.set({ lineId: same.id });
      return null;
    }
    return this.addOnNewLine(product, packaging);
  }

  private addOnNewLine(
    product: ProductLookupItem,
    packaging: ProductPackaging | null,
    changes?: Partial<CartLine>,
  ): Refusal | null {
    const line = this.cart.firstEmptyLine() ?? newLine();
    if (this.stock.isProductOutOfStock(line, product)) return 'outOfStock';
    if (!this.cart.line(line.id)) this.cart.addLine(line);
    this.selectProduct(line.id, product, packaging);
    if (changes) this.cart.changeLine(line.id, changes);
    return null;
  }

  private tryToAddPack(product: ProductLookupItem, label: ScaleBarcode): Refusal | null {
    const packaging = basePackaging(product) ?? resolvePackaging(product);
    const pack = labelledPack(label, this.prices.retailPrice(packaging));
    const same = this.findMergeableLine(product, packaging);
    const goods = same
      ? addPack(
          { quantity: this.stock.readQty(same), priceBase: this.prices.getEffectivePrice(same) },
          pack,
        )
      : pack;
    const changes = {
      quantity: goods.quantity,
      // A weight is sold at whatever the line costs; a printed price is what the client pays.
      ...(label.mode === 'price' && {
        sellingPriceOverride: this.prices.usdToDisplay(goods.priceBase),
        confirmedPrice: null,
      }),
    };
    if (!same) return this.addOnNewLine(product, packaging, changes);
    if (goods.quantity > this.stock.getAvailableStockForItem(same)) return 'stockLimitReached';
    this.cart.changeLine(same.id, changes);
    this.lastFilled.set({ lineId: same.id });
    return null;
  }

  /** The line with the same goods in the same packaging. */
  findMergeableLine(
    product: ProductLookupItem,
    packaging: ProductPackaging | null,
  ): CartLine | undefined {
    return this.cart
      .lines()
      .find(
        (line) =>
          line.productId === product.id &&
          resolvePackaging(product, line.packagingId)?.id === packaging?.id,
      );
  }

  /** Puts a product on a line, in place of what it held. False when there is none left for it. */
  selectProduct(
    lineId: number,
    product: ProductLookupItem,
    packaging = resolvePackaging(product),
  ): boolean {
    const line = this.cart.line(lineId);
    if (!line || this.stock.isProductOutOfStock(line, product)) return false;
    const filled = { ...line, productId: product.id, packagingId: packaging?.id ?? null };
    this.cart.changeLine(lineId, {
      productId: filled.productId,
      packagingId: filled.packagingId,
      ...this.startAfresh(filled),
    });
    this.lastFilled.set({ lineId });
    return true;
  }

  /** A line for something that is in no catalogue. Null while the product that carries it is missing. */
  addMiscItem(): CartLine | null {
    const product = this.catalogue.miscItemProduct();
    if (!product) return null;
    const packagingId = resolvePackaging(product)?.id ?? null;
    const line = this.cart.addLine(newLine({ productId: product.id, packagingId }));
    this.cart.purgeEmptyRows();
    return line;
  }

  // Changing a line. The screen may still hold the line as it was before the last key.

  onPackagingChange(lineId: number, packagingId: number): void {
    this.change(lineId, (line) => ({ packagingId, ...this.startAfresh({ ...line, packagingId }) }));
  }

  /** Quantity and price belong to a packaging: another one starts with one unit at the catalogue price. */
  private startAfresh(line: CartLine): Partial<CartLine> {
    const available = this.stock.getAvailableStockForItem(line);
    return {
      quantity: Math.max(this.stock.minQuantity(line), Math.min(available, 1)),
      sellingPriceOverride: null,
      confirmedPrice: null,
    };
  }

  stepQty(lineId: number, delta: number): void {
    this.change(lineId, (line) => {
      const next = this.stock.roundQty(line, (line.quantity || 1) + delta);
      // Where nothing is left at all, one can still step down.
      const cap = this.stock.getQtyCap(line) || Infinity;
      return next > 0 && { quantity: cap > 0 ? Math.min(next, cap) : next };
    });
  }

  /** Follows the keys: more than there is becomes what there is. */
  typeQuantity(lineId: number, quantity: number | null): void {
    this.change(lineId, (line) => {
      const cap = Math.max(this.stock.getQtyCap(line) ?? Infinity, 0);
      return { quantity: quantity === null ? null : Math.min(quantity, cap) };
    });
  }

  /** What will be sold stands in the field once it is left. */
  commitQuantity(lineId: number): void {
    this.change(
      lineId,
      (line) => line.quantity !== null && { quantity: this.stock.roundQty(line, line.quantity) },
    );
  }

  /** Covers an area in square metres, rounded up to what can be sold. */
  roundLineToArea(line: CartLine, area: number): void {
    const factor = this.stock.getPackagingForItem(line)?.conversionFactor ?? 1;
    this.typeQuantity(line.id, quantityForArea(area, factor));
  }

  typePrice(lineId: number, price: number | null): void {
    this.cart.changeLine(lineId, { sellingPriceOverride: price, confirmedPrice: null });
  }

  /** Takes the price of a list for this line alone. */
  pickPrice(lineId: number, price: number, currency: CurrencyCode | null): void {
    this.typePrice(lineId, this.prices.pricingToDisplay(price, currency));
    this.commitPrice(lineId);
  }

  /** A price that is the catalogue's is none of the line's own, and goes on following the catalogue. */
  commitPrice(lineId: number): void {
    this.change(lineId, (line) => {
      const typed = this.prices.roundKeepingPrecision(line.sellingPriceOverride ?? 0);
      const catalogue = this.prices.shownPrice({ ...line, sellingPriceOverride: null });
      return (typed <= 0 || typed === catalogue) && { sellingPriceOverride: null };
    });
  }

  private change(
    lineId: number,
    changes: (line: CartLine) => Partial<Omit<CartLine, 'id'>> | false,
  ): void {
    const line = this.cart.line(lineId);
    const changed = line && changes(line);
    if (changed) this.cart.changeLine(lineId, changed);
  }
}
