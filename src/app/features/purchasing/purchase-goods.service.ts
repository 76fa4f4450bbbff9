import { computed, inject, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { ProductService } from '../../core/data/product.service';
import { type CodedGoods, ProductIndex } from '../../core/goods/product-index';
import { looseBarcode } from '../../core/goods/barcode-match';
import { resolvePackaging } from '../../core/goods/packagings';
import type { Product, ProductLookupItem } from '../../core/records/catalogue';
import { whenIdle } from '../../core/run/when-idle';
import { NewestReply } from '../../core/server/newest-reply';

/** The goods that a shop buys, raw materials too. Outlives the pages: there is a list at once. */
@Service()
export class PurchaseGoods {
  private readonly products = inject(ProductService);
  private readonly index = signal(new ProductIndex([]));
  private readonly loaded = signal(false);
  readonly isLoaded = this.loaded.asReadonly();
  /** There is no list, and the last try to get one has failed. */
  readonly failed = signal(false);
  readonly count = computed(() => this.index().products.length);

  private readonly loads = new NewestReply();
  private loading: Promise<void> | null = null;

  /** Never fails; what was loaded before stays until there is something newer. */
  load(): Promise<void> {
    this.loading ??= this.read().finally(() => (this.loading = null));
    return this.loading;
  }

  /** Done once there is a list, or none could be had. */
  async firstLoaded(): Promise<void> {
    if (!this.loaded()) await this.load();
  }

  private async read(): Promise<void> {
    const isNewest = this.loads.next();
    try {
      const products = await firstValueFrom(this.products.getProductsCatalogForLookup());
      if (!isNewest()) return;
      this.list(products);
      this.loaded.set(true);
      this.failed.set(false);
    } catch {
      this.failed.set(!this.loaded());
    }
  }

  private list(products: readonly ProductLookupItem[]): void {
    const index = new ProductIndex(products);
    this.index.set(index);
    // The first scan and the first letter should find everything prepared.
    whenIdle(() => index.findByCode(''));
    whenIdle(() => index.search('', 'name', 'barcode'));
  }

  product(id: number | null): ProductLookupItem | null {
    return this.index().product(id);
  }

  search(text: string): ProductLookupItem[] {
    return this.index().search(text, 'name', 'barcode');
  }

  /** A delivery comes in the packaging that the goods are usually handled in, unless the code is another's. */
  findByCode(code: string): Pick<CodedGoods, 'product' | 'packaging'> | null {
    const found = this.index().findByCode(code);
    if (!found) return null;
    const { product } = found;
    const isOwnCode = looseBarcode(product.barcode) === looseBarcode(code);
    return { product, packaging: isOwnCode ? resolvePackaging(product) : found.packaging };
  }

  /** A product that was just made; a list that is still on its way may not have it and is left out. */
  add(product: Product): ProductLookupItem {
    const item: ProductLookupItem = {
      ...product,
      categoryName: product.category?.name ?? null,
      recipeIngredients: [],
    };
    this.loads.end();
    this.list([...this.index().products.filter(({ id }) => id !== item.id), item]);
    return item;
  }
}
