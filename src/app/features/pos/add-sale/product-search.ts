import { computed, signal } from '@angular/core';

import type { SaleCatalogue } from '../../../core/goods/sale-catalogue';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import { LineSearch, SEARCH_REACH } from '../../../ui/product-search/line-search';
import type { ShopProfileService } from '../../../shell/navigation/shop-profile.service';
import type { CartLine, SaleCart } from './sale-cart';
import type { SaleStock } from './sale-stock';

export type ProductKind = 'all' | 'service' | 'goods';

/** The search for a line's product in the cart. */
export class ProductSearch extends LineSearch<CartLine> {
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
    () => this.query().trim() === '' && this.totalCount() > SEARCH_REACH,
  );
  readonly rows = computed<readonly ProductLookupItem[]>(() =>
    this.isTruncated() ? this.found().products.slice(0, SEARCH_REACH) : this.found().products,
  );
  constructor(
    private readonly cart: SaleCart,
    private readonly catalogue: SaleCatalogue,
    private readonly stock: SaleStock,
    private readonly profile: Pick<ShopProfileService, 'splitServicesAndGoods'>,
  ) {
    super();
  }

  /** Where services are sold beside goods, each can be looked for alone. */
  hasKinds(): boolean {
    return this.profile.splitServicesAndGoods;
  }

  private isOfKind(product: ProductLookupItem): boolean {
    const kind = this.hasKinds() ? this.dropdownKind() : 'all';
    return kind === 'all' || (kind === 'service') === (product.trackStock === false);
  }

  override openDropdown(lineId: number): void {
    super.openDropdown(lineId);
    // The figures on show should be no older than those that a sale would be refused by.
    void this.catalogue.recheckStockBeforeRefusing();
  }

  /** On to the next goods: the first empty line, or one more. */
  addSaleItemSmart(): void {
    this.openDropdown((this.cart.firstEmptyLine() ?? this.cart.addLine()).id);
  }

  setDropdownKind(kind: ProductKind): void {
    this.dropdownKind.set(kind);
    this.cursor.first();
  }

  override isOutOfStock(index: number): boolean {
    return index >= this.found().inStockCount;
  }
}
