import { inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { ProductService } from '../../../core/data/product.service';
import { type CodedGoods, ProductIndex } from '../../../core/goods/product-index';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import { DialogStack } from '../../../ui/dialog/dialog-stack';
import { isPickable } from './goods-lines';

const MOST_RESULTS = 8;

/** Everything the shop has, with its stock and cost as of now. */
export class GoodsCatalogue {
  private readonly index = signal(new ProductIndex([]));
  readonly failed = signal(false);

  constructor() {
    inject(ProductService)
      .getProductsCatalogForLookup()
      .pipe(takeUntilDestroyed())
      .subscribe({
        // What carries sales without a catalogue entry is no goods.
        next: (products) =>
          this.index.set(new ProductIndex((products ?? []).filter(({ system }) => !system))),
        error: () => this.failed.set(true),
      })
      // Goods that are scanned before would be unknown.
      .add(inject(DialogStack).holdKeys());
  }

  findByCode(code: string): CodedGoods | null {
    return this.index().findByCode(code);
  }

  /** A few products that hold the text, those that can be taken first. */
  search(query: string, isLeftOut: (product: ProductLookupItem) => boolean): ProductLookupItem[] {
    if (!query.trim()) return [];
    const found = this.index()
      .search(query, 'name', 'barcode', 'categoryName')
      .filter((product) => !isLeftOut(product));
    const canTake = found.filter(isPickable);
    const others = found.filter((product) => !isPickable(product));
    return [...canTake, ...others].slice(0, MOST_RESULTS);
  }
}
