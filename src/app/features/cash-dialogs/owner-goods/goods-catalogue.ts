import { inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { ProductService } from '../../../core/data/product.service';
import { type CodedGoods, ProductIndex } from '../../../core/goods/product-index';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import { DialogStack } from '../../../ui/dialog/dialog-stack';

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

  search(query: string): ProductLookupItem[] {
    return this.index().search(query, 'name', 'barcode', 'categoryName');
  }
}
