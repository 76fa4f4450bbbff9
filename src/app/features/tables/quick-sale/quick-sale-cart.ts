import { computed, DestroyRef, inject, signal } from '@angular/core';

import type { ClientConfigService } from '../../../core/config/client-config.service';
import { isSquareMetreUnit, quantityForArea } from '../../../core/goods/area-goods';
import { resolvePackaging } from '../../../core/goods/packagings';
import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import type { TakenGoods } from '../../../core/goods/stock-limits';
import type { TranslationService } from '../../../core/i18n/translation.service';
import type { CurrencyService } from '../../../core/money/currency.service';
import type { NotificationService } from '../../../core/notifications/notification.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { ProductLookupItem, ProductPackaging } from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import { GoodsNotices } from '../goods-notices';
import { totalBaseAvailable } from '../quick-pick-grid/card-stock';
import type { QuickPickSelection } from '../quick-pick-grid/quick-pick-cards';

const UNDO_MS = 5000;
const FLASH_MS = 900;
const CLEAR_ARMED_MS = 4000;

export interface QuickSaleLine {
  readonly id: number;
  readonly productId: number;
  readonly packagingId: number | null;
  /** As when the line was made. */
  readonly productName: string;
  /** Only for one of several. */
  readonly packagingName: string | null;
  /** What a free item is called. */
  readonly customName: string | null;
  /** Of the packaging. */
  readonly quantity: number;
  /**
   * Of one packaging, in its own currency: 8,000 pounds stay 8,000 pounds, whatever they are worth in
   * the books.
   */
  readonly price: number;
  readonly priceCurrency: CurrencyCode;
}

/** What a new line may say of itself; the rest follows from its product. */
export type LineFields = Partial<
  Pick<QuickSaleLine, 'customName' | 'price' | 'priceCurrency' | 'quantity'>
>;

let lastLineId = 0;

/** The goods of one customer, newest first. */
export class QuickSaleCart {
  readonly cart = signal<readonly QuickSaleLine[]>([]);
  readonly isEmpty = computed(() => this.cart().length === 0);

  /** Of all lines; base. */
  readonly totalBase = computed(() =>
    this.cart().reduce((sum, line) => sum + this.lineTotal(line), 0),
  );

  private readonly linesByProduct = computed(() => {
    const lines = new Map<number, QuickSaleLine[]>();
    for (const line of this.cart()) {
      lines.set(line.productId, [...(lines.get(line.productId) ?? []), line]);
    }
    return lines;
  });

  readonly recentlyRemoved = signal<{ item: QuickSaleLine; index: number } | null>(null);
  readonly justAddedItem = signal<{ id: number; isNew: boolean } | null>(null);
  /** The next tap on "Clear all" clears. */
  readonly clearArmed = signal(false);
  private undoTimer: ReturnType<typeof setTimeout> | undefined;
  private flashTimer: ReturnType<typeof setTimeout> | undefined;
  private clearTimer: ReturnType<typeof setTimeout> | undefined;

  private readonly notices: GoodsNotices;

  /** Who sells, unless another worker is picked. */
  defaultWorkerId: number | null = null;
  readonly saleWorkerId = signal<number | null>(null);

  constructor(
    private readonly catalogue: SaleCatalogue,
    private readonly currency: CurrencyService,
    private readonly config: Pick<ClientConfigService, 'isFeatureEnabled'>,
    texts: TranslationService,
    notifications: Pick<NotificationService, 'showToast'>,
    /** There is nothing left that a discount could be for. */
    private readonly emptied: () => void,
  ) {
    this.notices = new GoodsNotices(currency, texts, notifications);
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.undoTimer);
      clearTimeout(this.flashTimer);
      clearTimeout(this.clearTimer);
    });
  }

  set({ saleWorkerId }: { saleWorkerId: number | null }): void {
    this.saleWorkerId.set(saleWorkerId);
  }

  // What a line is

  line(id: number): QuickSaleLine | undefined {
    return this.cart().find((line) => line.id === id);
  }

  product({ productId }: QuickSaleLine): ProductLookupItem | null {
    return this.catalogue.product(productId);
  }

  packaging(line: QuickSaleLine): ProductPackaging | null {
    const packagings = this.product(line)?.packagings ?? [];
    return packagings.find(({ id }) => id === line.packagingId) ?? packagings[0] ?? null;
  }

  factor(line: QuickSaleLine): number {
    return this.packaging(line)?.conversionFactor || 1;
  }

  nameOf({ customName, productName }: QuickSaleLine): string {
    return customName ?? productName;
  }

  /** Base, with all decimals. */
  pricePerItem({ price, priceCurrency }: QuickSaleLine): number {
    return this.currency.pricingToBase(price, priceCurrency);
  }

  lineTotal(line: QuickSaleLine): number {
    return this.pricePerItem(line) * line.quantity;
  }

  /** The price as a field holds it, in the display currency. */
  shownPrice({ price, priceCurrency }: QuickSaleLine): number {
    return this.currency.roundPriceForField(
      this.currency.productPriceToDisplay(price, priceCurrency),
    );
  }

  /** Base; 0 where none is known. */
  unitCost(line: QuickSaleLine): number {
    const { costPrice = 0, pricingCurrency } = this.product(line) ?? {};
    return this.currency.pricingToBase(costPrice * this.factor(line), pricingCurrency);
  }

  isSoldByArea(line: QuickSaleLine): boolean {
    return !line.customName && isSquareMetreUnit(this.product(line)?.baseUnit);
  }

  /** Parts of a unit can be sold. Weighed goods are never sold by the whole kilo. */
  sellsFractions(line: QuickSaleLine): boolean {
    return this.hasFractions() || !!this.product(line)?.weighed;
  }

  hasFractions(): boolean {
    return this.config.isFeatureEnabled('fractionalQuantity');
  }

  // Stock

  /** For the cards. */
  readonly quantityInCart = (productId: number, packagingId: number | null): number =>
    (this.linesByProduct().get(productId) ?? []).reduce(
      (sum, line) => sum + (line.packagingId === packagingId ? line.quantity : 0),
      0,
    );

  /** What all lines take, for the stock that is left once they are sold. */
  takenGoods(): TakenGoods[] {
    return this.cart().flatMap((line) => {
      const product = this.product(line);
      return product ? { product, baseQuantity: line.quantity * this.factor(line) } : [];
    });
  }

  /** How many base units can still be added; Infinity where nothing limits it. */
  availableBase(product: ProductLookupItem, lines = this.cart()): number {
    const taken = lines
      .filter(({ productId }) => productId === product.id)
      .reduce((sum, line) => sum + line.quantity * this.factor(line), 0);
    return roundTo(totalBaseAvailable(product) - taken, 6);
  }

  private hasStockFor(productId: number, lines: readonly QuickSaleLine[]): boolean {
    const product = this.catalogue.product(productId);
    return !product || this.availableBase(product, lines) >= 0;
  }

  tellMax(product: Pick<ProductLookupItem, 'name'>): void {
    this.notices.tellMax(product);
  }

  hasRateFor(product: ProductLookupItem): boolean {
    return this.notices.hasRateFor(product);
  }

  // Putting goods into the cart. What is refused is for the caller to say.

  /** One more of what a card shows. The card has looked at the stock. */
  onItemPicked({ productId, packagingId }: QuickPickSelection): void {
    const same = this.cart().find(
      (line) => line.productId === productId && line.packagingId === packagingId,
    );
    if (!same) {
      const product = this.catalogue.product(productId);
      if (product && this.hasRateFor(product)) this.add(this.newLine(product, packagingId));
      return;
    }
    this.changeLine(same.id, { quantity: roundTo(same.quantity + 1, 6) });
    this.flashCartLine(same.id, false);
  }

  /** The same for what was scanned. False when there is no more of it. */
  addScanned(product: ProductLookupItem, packaging: ProductPackaging | null): boolean {
    const one = this.newLine(product, packaging?.id ?? null);
    const isThere = this.hasStockFor(product.id, [one, ...this.cart()]);
    if (isThere) this.onItemPicked({ productId: product.id, packagingId: packaging?.id ?? null });
    return isThere;
  }

  /** Always on a line of its own. False when there is not so much of it. */
  addLine(product: ProductLookupItem, packagingId: number | null, fields: LineFields): boolean {
    const line = this.newLine(product, packagingId, fields);
    const isThere = this.hasStockFor(product.id, [line, ...this.cart()]);
    if (isThere) this.add(line);
    return isThere;
  }

  private newLine(
    product: ProductLookupItem,
    packagingId: number | null,
    fields: LineFields = {},
  ): QuickSaleLine {
    const packaging = resolvePackaging(product, packagingId);
    return {
      id: ++lastLineId,
      productId: product.id,
      packagingId: packaging?.id ?? null,
      productName: product.name,
      packagingName: product.packagings.length > 1 ? (packaging?.name ?? null) : null,
      customName: null,
      quantity: 1,
      price: packaging?.retailPrice ?? 0,
      priceCurrency: this.currency.resolvePricingCurrency(packaging?.priceCurrency),
      ...fields,
    };
  }

  private add(line: QuickSaleLine): void {
    this.cart.update((lines) => [line, ...lines]);
    this.flashCartLine(line.id, true);
  }

  /** `isNew` brings the line into sight. */
  private flashCartLine(id: number, isNew: boolean): void {
    clearTimeout(this.flashTimer);
    this.justAddedItem.set({ id, isNew });
    this.flashTimer = setTimeout(() => this.justAddedItem.set(null), FLASH_MS);
    this.disarmClear();
  }

  // Changing a line

  private changeLine(id: number, changes: Partial<QuickSaleLine>): void {
    this.cart.update((lines) =>
      lines.map((line) => (line.id === id ? { ...line, ...changes } : line)),
    );
  }

  /** False when there is not so much of it; the line then stays as it was. */
  private changeQuantity(id: number, quantity: number): boolean {
    const line = this.line(id);
    if (!line || quantity <= 0) return false;
    const lines = this.cart().map((each) => (each.id === id ? { ...each, quantity } : each));
    if (quantity > line.quantity && !this.hasStockFor(line.productId, lines)) {
      this.tellMax({ name: line.productName });
      return false;
    }
    this.cart.set(lines);
    return true;
  }

  incrementItem({ id }: QuickSaleLine): void {
    this.changeQuantity(id, roundTo((this.line(id)?.quantity ?? 0) + 1, 6));
  }

  /** The last one takes the line along. */
  decrementItem({ id }: QuickSaleLine): void {
    const line = this.line(id);
    if (!line) return;
    if (line.quantity <= 1) this.removeItem(line);
    else this.changeQuantity(id, roundTo(line.quantity - 1, 6));
  }

  private readQuantity(line: QuickSaleLine, typed: number | null): number {
    return typed === null ? 0 : roundTo(Math.max(typed, 0), this.sellsFractions(line) ? 3 : 0);
  }

  onQuantityCommit(line: QuickSaleLine, typed: number | null): void {
    // Untouched, a weight in boxes keeps all its decimals.
    if (typed !== this.line(line.id)?.quantity) {
      this.changeQuantity(line.id, this.readQuantity(line, typed));
    }
  }

  /** Covers an area in square metres, rounded up to what can be sold. */
  roundLineToArea(line: QuickSaleLine, area: number): void {
    this.changeQuantity(line.id, quantityForArea(area, this.factor(line)));
  }

  /** So much for a whole line, as the customer wants to spend; in the display currency. */
  sellForTotal(line: QuickSaleLine, quantity: number, total: number): void {
    const sold = this.readQuantity(line, quantity);
    if (sold > 0 && this.changeQuantity(line.id, sold) && total > 0) {
      this.setPrice(line, total / sold);
    }
  }

  /** In the display currency. Nothing above 0, or what stood there before: the price stays as it is. */
  commitEditPrice(line: QuickSaleLine, typed: number | null): void {
    if (typed !== null && typed > 0 && typed !== this.shownPrice(line)) this.setPrice(line, typed);
  }

  private setPrice({ id }: QuickSaleLine, price: number): void {
    this.changeLine(id, { price, priceCurrency: this.currency.getModeValue() });
  }

  // Taking goods out again

  removeItem(item: QuickSaleLine): void {
    const index = this.cart().findIndex(({ id }) => id === item.id);
    if (index < 0) return;
    this.cart.update((lines) => lines.filter(({ id }) => id !== item.id));
    if (this.isEmpty()) this.emptied();
    clearTimeout(this.undoTimer);
    this.recentlyRemoved.set({ item, index });
    this.undoTimer = setTimeout(() => this.recentlyRemoved.set(null), UNDO_MS);
  }

  undoRemove(): void {
    const removed = this.recentlyRemoved();
    if (!removed) return;
    const { item, index } = removed;
    this.cart.update((lines) => [...lines.slice(0, index), item, ...lines.slice(index)]);
    this.dropUndo();
  }

  private dropUndo(): void {
    clearTimeout(this.undoTimer);
    this.recentlyRemoved.set(null);
  }

  /** Once to arm, once more to clear. */
  clearCart(): void {
    if (this.isEmpty()) return;
    if (this.clearArmed()) {
      this.empty();
      this.emptied();
      return;
    }
    this.clearArmed.set(true);
    this.clearTimer = setTimeout(() => this.clearArmed.set(false), CLEAR_ARMED_MS);
  }

  private disarmClear(): void {
    clearTimeout(this.clearTimer);
    this.clearArmed.set(false);
  }

  /** For the next customer. */
  startNew(): void {
    this.empty();
    this.saleWorkerId.set(this.defaultWorkerId);
  }

  private empty(): void {
    this.cart.set([]);
    this.dropUndo();
    this.disarmClear();
  }
}
