import { computed, linkedSignal, signal } from '@angular/core';

import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import { ListCursor } from '../../../ui/list/list-cursor';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { ShopProfileService } from '../../../shell/navigation/shop-profile.service';
import type { CartLine, SaleCart } from './sale-cart';
import type { SaleStock } from './sale-stock';

export type ProductKind = 'all' | 'service' | 'goods';

/** Nobody reads further without typing. */
const DROPDOWN_RENDER_CAP = 80;

/** The search for a line's product. One line at a time has it open. */
export class ProductSearch {
  private readonly openedLineId = signal<number | null>(null);
  readonly openLineId = this.openedLineId.asReadonly();
  readonly query = signal('');
  /** Stays for the next search. */
  readonly dropdownKind = signal<ProductKind>('all');

  readonly line = computed<CartLine | null>(() => {
    const id = this.openLineId();
    return (id !== null && this.cart.line(id)) || null;
  });

  /** What there is before what there is not, each by name. */
  private readonly found = computed(() => {
    const line = this.line();
    const inStock: ProductLookupItem[] = [];
    const outOfStock: ProductLookupItem[] = [];
    if (line) {
      for (const product of this.catalogue.search(this.query())) {
        if (!this.isOfKind(product)) continue;
        (this.stock.isProductOutOfStock(line, product) ? outOfStock : inStock).push(product);
      }
    }
    return { products: [...inStock, ...outOfStock], inStockCount: inStock.length };
  });

  readonly totalCount = computed(() => this.found().products.length);
  readonly isTruncated = computed(
    () => this.query().trim() === '' && this.totalCount() > DROPDOWN_RENDER_CAP,
  );
  readonly rows = computed<readonly ProductLookupItem[]>(() =>
    this.isTruncated()
      ? this.found().products.slice(0, DROPDOWN_RENDER_CAP)
      : this.found().products,
  );
  /** How far the arrow keys go. Up from the first row, the last of thousands would draw them all. */
  private readonly reach = linkedSignal({
    source: this.query,
    computation: () => DROPDOWN_RENDER_CAP,
  });
  readonly cursor = new ListCursor(
    computed(() => this.rows().slice(0, this.reach())),
    ({ id }) => id,
  );

  constructor(
    private readonly cart: SaleCart,
    private readonly catalogue: SaleCatalogue,
    private readonly stock: SaleStock,
    private readonly profile: Pick<ShopProfileService, 'splitServicesAndGoods'>,
  ) {}

  /** Where services are sold beside goods, each can be looked for alone. */
  hasKinds(): boolean {
    return this.profile.splitServicesAndGoods;
  }

  private isOfKind(product: ProductLookupItem): boolean {
    const kind = this.hasKinds() ? this.dropdownKind() : 'all';
    return kind === 'all' || (kind === 'service') === (product.trackStock === false);
  }

  isDropdownOpen(line: CartLine): boolean {
    return this.openLineId() === line.id;
  }

  openDropdown(lineId: number): void {
    this.query.set('');
    this.cursor.clear();
    this.openedLineId.set(lineId);
    // The figures on show should be no older than those that a sale would be refused by.
    void this.catalogue.recheckStockBeforeRefusing();
  }

  /** On to the next goods: the first empty line, or one more. */
  addSaleItemSmart(): void {
    this.openDropdown((this.cart.firstEmptyLine() ?? this.cart.addLine()).id);
  }

  toggleDropdown(line: CartLine): void {
    if (this.isDropdownOpen(line)) this.closeDropdown();
    else this.openDropdown(line.id);
  }

  closeDropdown(): void {
    this.openedLineId.set(null);
  }

  updateSearchQuery(text: string): void {
    this.query.set(text);
    this.cursor.clear();
  }

  /** Moves the mark; false for a key that is none of its own. */
  pressArrow(event: KeyboardEvent): boolean {
    const isAtEnd = this.cursor.index() === this.reach() - 1;
    if (isAtEnd && event.key === 'ArrowDown')
      this.reach.update((count) => count + DROPDOWN_RENDER_CAP);
    return this.cursor.press(event);
  }

  setDropdownKind(kind: ProductKind): void {
    this.dropdownKind.set(kind);
    this.cursor.first();
  }

  /** By its place among `rows`. */
  isOutOfStock(index: number): boolean {
    return index >= this.found().inStockCount;
  }

  /** What Enter takes: the marked row, else the only one; null when there is none left of it. */
  chosen(): ProductLookupItem | null {
    const only = this.rows().length === 1 ? 0 : -1;
    const index = this.cursor.row() ? this.cursor.index() : only;
    return index < 0 || this.isOutOfStock(index) ? null : this.rows()[index]!;
  }
}
