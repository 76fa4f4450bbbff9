import { computed, inject, signal } from '@angular/core';

import { roundTo } from '../../../core/numbers/numbers';
import { CurrencyService } from '../../../core/money/currency.service';
import type { ProductLookupItem } from '../../../core/records/catalogue';

export interface OwnerGoodsLine {
  product: ProductLookupItem;
  /** In base units; null while the field is empty. */
  quantity: number | null;
}

export function quantityOf({ quantity }: OwnerGoodsLine): number {
  return quantity ?? 0;
}

export function exceedsStockOf(line: OwnerGoodsLine): boolean {
  return quantityOf(line) > line.product.quantityInStock;
}

/** What a supplier has left on commission costs nothing before his lot is settled. */
export function isChargedLater({ costPrice, consigned = 0 }: ProductLookupItem): boolean {
  return !((costPrice ?? 0) > 0) && consigned > 0;
}

/** Goods of the shop without a cost cannot be deducted from anybody's capital. */
export function missingCostOf(product: ProductLookupItem): boolean {
  const { costPrice, quantityInStock, consigned = 0 } = product;
  return !((costPrice ?? 0) > 0) && !(isChargedLater(product) && consigned >= quantityInStock);
}

export function stockAfterOf(line: OwnerGoodsLine): number {
  return Math.max(roundTo(line.product.quantityInStock - quantityOf(line), 6), 0);
}

/** At cost, in the product's pricing currency. */
export function lineValue(line: OwnerGoodsLine): number {
  return quantityOf(line) * (line.product.costPrice ?? 0);
}

export function isPickable(product: ProductLookupItem): boolean {
  return product.quantityInStock > 0 && !missingCostOf(product);
}

/** The goods that an owner takes, one line for each product. */
export class GoodsLines {
  private readonly money = inject(CurrencyService);
  private readonly linesSignal = signal<readonly OwnerGoodsLine[]>([]);
  readonly lines = this.linesSignal.asReadonly();

  readonly totalCapitalReductionBase = computed(() =>
    this.lines().reduce(
      (sum, line) => sum + this.money.pricingToBase(lineValue(line), line.product.pricingCurrency),
      0,
    ),
  );
  /** The cost of something is in the other currency, and nobody knows what that is worth. */
  readonly lacksRate = computed(() =>
    this.lines().some(
      ({ product }) =>
        !this.money.isUsable(this.money.resolvePricingCurrency(product.pricingCurrency)),
    ),
  );
  readonly canSubmit = computed(
    () =>
      this.lines().length > 0 &&
      !this.lacksRate() &&
      this.lines().every(
        (line) => !missingCostOf(line.product) && quantityOf(line) > 0 && !exceedsStockOf(line),
      ),
  );

  of(productId: number): OwnerGoodsLine | undefined {
    return this.lines().find(({ product }) => product.id === productId);
  }

  add(product: ProductLookupItem, quantity: number | null): void {
    if (!this.of(product.id)) this.linesSignal.update((lines) => [...lines, { product, quantity }]);
  }

  setQuantity(productId: number, quantity: number | null): void {
    this.linesSignal.update((lines) =>
      lines.map((line) => (line.product.id === productId ? { ...line, quantity } : line)),
    );
  }

  remove(productId: number): void {
    this.linesSignal.update((lines) => lines.filter(({ product }) => product.id !== productId));
  }
}
