/*
 * Searches the given product index by name and barcode as the user types and hands the chosen
 * product to the parent. The finder writes the typed text into the query signal, the matches are
 * computed from it, and a pick comes back through the output.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';

import type { ProductIndex } from '../../../../core/goods/product-index';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { ProductLookupItem } from '../../../../core/records/catalogue';
import { FinderComponent } from '../../../../ui/list/finder/finder.component';

/** The product of a line that is added to a sale. */
@Component({
  selector: 'app-line-product',
  imports: [FinderComponent],
  template: `
    <app-finder
      [placeholder]="texts.instant('searchProducts')"
      [items]="found()"
      [(query)]="query"
      (picked)="pick($event)"
    >
      <ng-template let-product>
        <b
          ><bdi>{{ product.name }}</bdi></b
        >
        <span class="side n">{{ product.barcode }}</span>
      </ng-template>
    </app-finder>
  `,
})
export class LineProductComponent {
  readonly products = input.required<ProductIndex>();
  readonly picked = output<ProductLookupItem>();

  protected readonly texts = inject(TranslationService);
  protected readonly query = signal('');
  protected readonly found = computed(() =>
    this.products().search(this.query().trim(), 'name', 'barcode'),
  );

  protected pick(product: ProductLookupItem): void {
    // The field then reads as the chosen name, and since the matches depend on the query, they are
    // searched again with that name.
    this.query.set(product.name);
    this.picked.emit(product);
  }
}
