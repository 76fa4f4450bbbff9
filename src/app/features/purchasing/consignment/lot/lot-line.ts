/*
 * Holds one product line of a consignment lot as signals. `search` and `choose` keep text, product
 * and packaging in step; `isValid` must pass before `toRequest` is called.
 */
import { computed, signal } from '@angular/core';

import type { ConsignmentLotRequestItem } from '../../../../core/records/consignment';
import type { ProductLookupItem } from '../../../../core/records/catalogue';

const LEAST_QUANTITY = 0.001;

/** A product of a lot while it is typed. */
export class LotLine {
  readonly query = signal('');
  readonly product = signal<ProductLookupItem | null>(null);
  /** Empty: the base unit. */
  readonly packagingId = signal('');
  readonly quantityReceived = signal<number | null>(null);
  readonly referencePrice = signal<number | null>(null);

  /** The base unit is a choice of its own. */
  readonly packagings = computed(
    () => this.product()?.packagings.filter(({ conversionFactor }) => conversionFactor !== 1) ?? [],
  );

  choose(product: ProductLookupItem): void {
    // The packaging is cleared as well, because its id belongs to the product chosen before.
    this.product.set(product);
    this.query.set(product.name);
    this.packagingId.set('');
  }

  search(text: string): void {
    this.query.set(text);
    // Typing again drops the chosen product, so a line is never valid with a text that no longer
    // names its goods.
    this.product.set(null);
    this.packagingId.set('');
  }

  isValid(): boolean {
    // An empty quantity counts as 0 and fails, an empty price counts as 0 and passes: the price is
    // optional.
    return (
      this.product() !== null &&
      (this.quantityReceived() ?? 0) >= LEAST_QUANTITY &&
      (this.referencePrice() ?? 0) >= 0
    );
  }

  toRequest(): ConsignmentLotRequestItem {
    const referencePrice = this.referencePrice();
    return {
      productId: this.product()!.id,
      ...(this.packagingId() && { packagingId: Number(this.packagingId()) }),
      quantityReceived: this.quantityReceived()!,
      ...(referencePrice !== null && { referencePrice }),
    };
  }
}
