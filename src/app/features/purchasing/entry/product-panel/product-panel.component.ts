/*
 * Finds the goods for one purchase line, by code, by picking from the list, or by starting a new
 * product. Each way hands the line's id to the scanning part of the injected PurchaseScreen, which
 * does the placing, and then closes the dropdown. Where a line comes back, the grid moves the
 * focus to its quantity.
 */
import { Component, computed, inject, input } from '@angular/core';
import { Plus } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { formatQty } from '../../../../core/numbers/numbers';
import type { ProductLookupItem } from '../../../../core/records/catalogue';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { ProductRowComponent } from '../../../../ui/product-row/product-row.component';
import { ProductSearchComponent } from '../../../../ui/product-search/product-search.component';
import { PurchaseGrid } from '../purchase-grid';
import { PurchaseScreen } from '../purchase-screen';

/** The list under a line's product, with its search field. */
@Component({
  selector: 'app-product-panel',
  imports: [IconDirective, ProductRowComponent, ProductSearchComponent],
  templateUrl: './product-panel.component.html',
  styles: `
    .btn {
      justify-content: flex-start;
      margin-block-start: 6px;
      color: var(--primary-ink);
    }
  `,
})
export class ProductPanelComponent {
  protected readonly icons = { plus: Plus };

  /** The line's product button. */
  readonly anchor = input.required<HTMLElement>();
  /** The line's place in the list. */
  readonly index = input.required<number>();
  readonly lineId = input.required<number>();
  /**
   * Built from the place in the list, so they change when the line moves; lineId is what names the
   * line to the scanning.
   */
  protected readonly ids = computed(() => ({
    field: `purchase-search-${this.index()}`,
    list: `purchase-drop-${this.index()}`,
  }));

  protected readonly screen = inject(PurchaseScreen);
  protected readonly search = this.screen.search;
  protected readonly texts = inject(TranslationService);
  private readonly grid = inject(PurchaseGrid);

  protected readonly groupOf = ({ categoryName }: ProductLookupItem) =>
    this.texts.categoryLabel(categoryName);
  protected readonly isCode = (text: string) => this.screen.goods.findByCode(text) !== null;

  protected async takeCode(code: string): Promise<void> {
    const line = await this.screen.scanning.handleScan(code, this.lineId());
    // When the scan yields neither a line nor a new product to enter, the dropdown stays open.
    if (line || this.screen.scanning.newProduct()) this.search.closeDropdown();
    if (line) this.grid.focusSoon(line, 'qty');
  }

  protected pickProduct(product: ProductLookupItem): void {
    const line = this.screen.scanning.pickProduct(this.lineId(), product);
    this.search.closeDropdown();
    // The focus follows the line that was returned, not lineId, since the two need not be the
    // same.
    this.grid.focusSoon(line, 'qty');
  }

  protected openQuickAddProduct(): void {
    // A query of spaces alone gives an empty name.
    const name = this.search.query().trim();
    this.screen.scanning.newProduct.set({ name, barcode: '', lineId: this.lineId() });
    this.search.closeDropdown();
  }

  protected formatStock({ quantityInStock, baseUnit }: ProductLookupItem): string {
    // An empty unit label is replaced by the word for a piece, and an unknown stock reads as 0.
    const unit = this.texts.unitLabel(baseUnit) || this.texts.instant('piece');
    return `${formatQty(quantityInStock ?? 0)} ${unit}`;
  }
}
