import { computed } from '@angular/core';

import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import type { ClientConfigService } from '../../../core/config/client-config.service';
import type { TranslationService } from '../../../core/i18n/translation.service';
import { roundTo } from '../../../core/numbers/numbers';
import { resolvePackaging } from '../../../core/goods/packagings';
import {
  availableBaseUnits,
  inPackaging,
  isRecipeProduct,
  stockUseOf,
  type TakenGoods,
} from '../../../core/goods/stock-limits';
import type { ProductLookupItem, ProductPackaging } from '../../../core/records/catalogue';
import type { CartLine, SaleCart } from './sale-cart';

/** What the lines of a cart hold, and how much of it there is. */
export class SaleStock {
  readonly fractionalQtyEnabled = computed(() =>
    this.config.isFeatureEnabled('fractionalQuantity'),
  );

  private readonly taken = computed(
    () => new Map(this.cart.lines().map((line) => [line.id, this.takenBy(line)])),
  );
  /** What all lines hold. */
  readonly takenGoods = computed(() =>
    [...this.taken().values()].filter((goods) => goods !== null),
  );
  /** Counted once for all lines: each takes itself out again. */
  private readonly use = computed(() => stockUseOf(this.takenGoods()));

  constructor(
    private readonly cart: SaleCart,
    private readonly catalogue: SaleCatalogue,
    private readonly config: Pick<ClientConfigService, 'isFeatureEnabled'>,
    private readonly texts: TranslationService,
  ) {}

  // The goods on a line

  getProduct(line: CartLine): ProductLookupItem | null {
    return this.catalogue.product(line.productId);
  }

  getPackagingForItem(line: CartLine): ProductPackaging | null {
    return resolvePackaging(this.getProduct(line), line.packagingId);
  }

  /** What is sold, in words; a free line without a name is a general sale. */
  getItemName(line: CartLine): string {
    const product = this.getProduct(line);
    const name = product?.system ? this.texts.instant('generalSale') : product?.name;
    return line.customName || name || '';
  }

  getItemUnitLabel(line: CartLine): string {
    const { name } = this.getPackagingForItem(line) ?? {};
    return name ? this.texts.unitLabel(name) : this.texts.instant('piece');
  }

  isMiscItem(line: CartLine): boolean {
    return !!this.getProduct(line)?.system;
  }

  /** The smallest quantity that can be sold. Weighed goods are never sold by the whole kilo. */
  minQuantity(line: CartLine): number {
    return this.fractionalQtyEnabled() || this.getProduct(line)?.weighed ? 0.001 : 1;
  }

  /** A quantity as it is sold. */
  roundQty(line: CartLine, quantity: number): number {
    return roundTo(quantity, this.minQuantity(line) < 1 ? 3 : 0);
  }

  /** The quantity that stock, totals and the sale itself go by, whatever the field still holds. */
  readQty(line: CartLine): number {
    return Math.max(this.roundQty(line, line.quantity ?? 0), 0);
  }

  // Limits. Quantities are in the line's packaging, Infinity where nothing limits them.

  /** How much of a product the line may hold in all, beside what the other lines hold. */
  getAvailableStockForItem(line: CartLine, product = this.getProduct(line)): number {
    if (!product) return 0;
    const baseUnits = this.getAvailableBaseUnits(line, product);
    const packaging = resolvePackaging(product, line.packagingId);
    return inPackaging(baseUnits, packaging?.conversionFactor || 1);
  }

  /** Nothing of the product is left for the line, not even less than its packaging. */
  isProductOutOfStock(line: CartLine, product: ProductLookupItem): boolean {
    return this.getAvailableBaseUnits(line, product) <= 0;
  }

  isQtyOverStock(line: CartLine): boolean {
    return line.productId !== null && this.readQty(line) > this.getAvailableStockForItem(line);
  }

  hasShortLine(): boolean {
    return this.cart.lines().some((line) => this.isQtyOverStock(line));
  }

  isQtyInvalid(line: CartLine): boolean {
    return line.productId !== null && (line.quantity ?? 0) < this.minQuantity(line);
  }

  /** Null for goods without a limit. */
  getQtyCap(line: CartLine): number | null {
    const available = line.productId === null ? Infinity : this.getAvailableStockForItem(line);
    return available === Infinity ? null : available;
  }

  /** What a search says of a product's stock. */
  getStockDisplayForProduct(line: CartLine, product: ProductLookupItem): string {
    if (this.isProductOutOfStock(line, product)) return this.texts.instant('outOfStock');
    const unit = this.texts.unitLabel(product.baseUnit) || this.texts.instant('piece');
    if (!isRecipeProduct(product)) {
      return product.trackStock === false ? '' : `${product.quantityInStock} ${unit}`;
    }
    const available = this.getAvailableBaseUnits(line, product);
    const origin = this.texts.instant('recipeAvailableFromIngredients');
    return available === Infinity ? origin : `${available} ${unit} ${origin}`;
  }

  private getAvailableBaseUnits(line: CartLine, product: ProductLookupItem): number {
    return availableBaseUnits(product, this.use(), this.taken().get(line.id));
  }

  private takenBy(line: CartLine): TakenGoods | null {
    const product = this.getProduct(line);
    const factor = resolvePackaging(product, line.packagingId)?.conversionFactor || 1;
    return product && { product, baseQuantity: this.readQty(line) * factor };
  }
}
