/*
 * Lets the seller fill a cart line from its product list, either by choosing a product or by
 * selling a typed code as a scan. Both ways go through the sale's scanning, and on success the
 * search closes and the quantity field gets the focus. The search state is shared with the rest of
 * the sale screen, so it can change while a code is being handled.
 */
import { Component, computed, inject, input } from '@angular/core';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { ProductLookupItem } from '../../../../core/records/catalogue';
import { ProductRowComponent } from '../../../../ui/product-row/product-row.component';
import { ProductSearchComponent } from '../../../../ui/product-search/product-search.component';
import { SaleScreen } from '../sale-screen';
import type { ProductKind } from '../product-search';

/** The list under a line's product box, with its search field. */
@Component({
  selector: 'app-product-search-panel',
  imports: [ProductRowComponent, ProductSearchComponent],
  templateUrl: './product-search-panel.component.html',
  styles: `
    .choice {
      display: flex;
      margin-block-start: 6px;
    }
  `,
})
export class ProductSearchPanelComponent {
  /** The product box. */
  readonly anchor = input.required<HTMLElement>();
  /** The line's place in the cart. */
  readonly index = input.required<number>();
  /**
   * Built from the place in the cart, not from the line's id. ItemGrid reads the field's id back:
   * `search-input-2` means the product cell of row 2, so a changed prefix would cut the field off
   * from the arrow keys.
   */
  protected readonly ids = computed(() => ({
    panel: `dropdown-menu-${this.index()}`,
    field: `search-input-${this.index()}`,
    list: `dropdown-list-${this.index()}`,
  }));

  protected readonly sale = inject(SaleScreen);
  protected readonly search = this.sale.search;
  protected readonly texts = inject(TranslationService);

  protected readonly kinds: readonly {
    kind: ProductKind;
    text: 'all' | 'navServices' | 'kindGoods';
  }[] = [
    { kind: 'all', text: 'all' },
    { kind: 'service', text: 'navServices' },
    { kind: 'goods', text: 'kindGoods' },
  ];

  protected readonly isCode = (text: string) => this.sale.scanning.find(text) !== null;

  /** Like any other scan: more of the goods, a box, or a pack with a label of the scale. */
  protected async sell(code: string): Promise<void> {
    // Remembered before the wait. If another line's search is open afterwards, or this one was
    // closed, the late answer must neither close it nor move the focus.
    const lineId = this.search.line()?.id;
    const isSold = await this.sale.scanning.handleScannedBarcode(code);
    if (!isSold || this.search.line()?.id !== lineId) return;
    this.search.closeDropdown();
    // The scan need not have landed on the line whose search was open, so the focus follows the
    // line that was really filled.
    const filled = this.sale.lines.lastFilled();
    if (filled) this.sale.grid.focusSoon(filled.lineId, 'qty');
  }

  protected pickProduct(product: ProductLookupItem): void {
    const line = this.search.line();
    // When the product can't be put on the line, the list stays open for another choice.
    if (!line || !this.sale.scanning.putOnLine(line.id, product)) return;
    this.search.closeDropdown();
    this.sale.grid.focusSoon(line.id, 'qty');
  }
}
