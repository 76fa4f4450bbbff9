import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';

import { ProductService } from '../../../core/data/product.service';
import { type BarcodeMatch, findProductByBarcode } from '../../../core/goods/barcode-match';
import { foldText } from '../../../core/text/fold-text';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import { isPickable } from './goods-lines';

const MOST_RESULTS = 8;

/** Everything the shop has, with its stock and cost as of now. */
export class GoodsCatalogue {
  private readonly allProducts = signal<readonly ProductLookupItem[]>([]);
  private readonly texts = computed(() =>
    this.allProducts().map(({ name, barcode, categoryName }) =>
      foldText([name, barcode, categoryName].join('\n')),
    ),
  );
  readonly failed = signal(false);

  constructor() {
    inject(ProductService)
      .getProductsCatalogForLookup()
      .pipe(takeUntilDestroyed())
      .subscribe({
        // What carries sales without a catalogue entry is no goods.
        next: (products) => this.allProducts.set((products ?? []).filter(({ system }) => !system)),
        error: () => this.failed.set(true),
      });
  }

  findByBarcode(code: string): BarcodeMatch<ProductLookupItem> | null {
    return findProductByBarcode(this.allProducts(), code);
  }

  /** A few products that hold the text, those that can be taken first. */
  search(query: string, isLeftOut: (product: ProductLookupItem) => boolean): ProductLookupItem[] {
    const text = foldText(query);
    if (!text) return [];
    const texts = this.texts();
    const found = this.allProducts().filter(
      (product, position) => texts[position]!.includes(text) && !isLeftOut(product),
    );
    const canTake = found.filter(isPickable);
    const others = found.filter((product) => !isPickable(product));
    return [...canTake, ...others].slice(0, MOST_RESULTS);
  }
}
