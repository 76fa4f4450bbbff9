import { booleanAttribute, Component, inject, input } from '@angular/core';

import { TranslationService } from '../../core/i18n/translation.service';
import type { ProductLookupItem } from '../../core/records/catalogue';
import { AmountComponent } from '../amount/amount.component';

/** A product in the list under a search field. */
@Component({
  selector: 'app-product-row',
  imports: [AmountComponent],
  template: `
    <b
      ><bdi>{{ product().name }}</bdi></b
    >
    <app-amount class="price" [text]="price()" />
    <span class="side">
      @if (byCode()) {
        <span class="n">{{ product().barcode }}</span>
      } @else if (product().categoryName; as category) {
        <bdi>{{ texts.categoryLabel(category) }}</bdi>
      }
    </span>
    <span class="stock">{{ stock() }}</span>
  `,
  // Its parts stand in the grid of the list.
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class ProductRowComponent {
  protected readonly texts = inject(TranslationService);

  readonly product = input.required<Pick<ProductLookupItem, 'name' | 'barcode' | 'categoryName'>>();
  readonly price = input('');
  /** What there is of it, or why it can't be had. */
  readonly stock = input('');
  /** Where codes are typed, the code tells more than the category. */
  readonly byCode = input(false, { transform: booleanAttribute });
}
