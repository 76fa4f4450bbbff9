import { computed } from '@angular/core';

import type { ProductLookupItem } from '../../../core/records/catalogue';
import { LineSearch } from '../../../ui/product-search/line-search';
import type { PurchaseGoods } from '../purchase-goods.service';
import type { PurchaseLine, PurchaseLines } from './purchase-lines';

/** The search for a line's product in a delivery. */
export class PurchaseSearch extends LineSearch<PurchaseLine> {
  readonly line = computed(() => this.lines.line(this.openLineId()));

  /** By category, each where its first match stands. */
  readonly rows = computed<readonly ProductLookupItem[]>(() => {
    if (!this.line()) return [];
    const groups = new Map<string | null, ProductLookupItem[]>();
    for (const product of this.goods.search(this.query())) {
      const group = groups.get(product.categoryName);
      if (group) group.push(product);
      else groups.set(product.categoryName, [product]);
    }
    return [...groups.values()].flat();
  });

  constructor(
    private readonly lines: PurchaseLines,
    private readonly goods: Pick<PurchaseGoods, 'search'>,
  ) {
    super();
  }

  override toggleDropdown(line: PurchaseLine): void {
    // The goods of a line that is being corrected stay.
    if (!line.recorded) super.toggleDropdown(line);
  }

  /** On to the next goods: the first empty line, or one more. */
  addItemSmart(): void {
    const empty = this.lines.lines().find(({ productId }) => productId === null);
    this.openDropdown((empty ?? this.lines.add()).id);
  }
}
