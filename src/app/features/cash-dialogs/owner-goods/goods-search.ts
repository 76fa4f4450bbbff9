import { computed, signal } from '@angular/core';

import type { ProductLookupItem } from '../../../core/records/catalogue';
import { LineSearch } from '../../../ui/product-search/line-search';
import type { GoodsCatalogue } from './goods-catalogue';
import { type GoodsLines, isPickable } from './goods-lines';

/** The search for the next goods; those that are taken already are not offered again. */
export class GoodsSearch extends LineSearch<{ id: number; productId: null }> {
  /** The one that is still to come. */
  readonly line = signal({ id: 0, productId: null }).asReadonly();

  private readonly found = computed(() => {
    const found = this.catalogue.search(this.query()).filter(({ id }) => !this.taken.of(id));
    return { canTake: found.filter(isPickable), others: found.filter((each) => !isPickable(each)) };
  });
  readonly rows = computed<readonly ProductLookupItem[]>(() => [
    ...this.found().canTake,
    ...this.found().others,
  ]);

  constructor(
    private readonly catalogue: Pick<GoodsCatalogue, 'search'>,
    private readonly taken: Pick<GoodsLines, 'of'>,
  ) {
    super();
  }

  open(): void {
    this.openDropdown(this.line().id);
  }

  override isOutOfStock(index: number): boolean {
    return index >= this.found().canTake.length;
  }
}
