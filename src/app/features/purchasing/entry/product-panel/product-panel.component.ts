import { Component, type ElementRef, inject, input, viewChild } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { LucidePlus, LucideSearch } from '@lucide/angular';
import { debounceTime } from 'rxjs';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { formatQty } from '../../../../core/numbers/numbers';
import type { ProductLookupItem } from '../../../../core/records/catalogue';
import { SCAN_ENDED_MS, TypedKeys } from '../../../../core/scanning/typed-keys';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { OnTopDirective } from '../../../../ui/layer/on-top.directive';
import { OutsideDirective } from '../../../../ui/layer/outside.directive';
import { UnderDirective } from '../../../../ui/layer/under.directive';
import { FoundListComponent } from '../../../../ui/list/found-list/found-list.component';
import { ProductRowComponent } from '../../../../ui/product-row/product-row.component';
import { PurchaseGrid } from '../purchase-grid';
import { PurchaseScreen } from '../purchase-screen';

/** The list under a line's product, with its search field. */
@Component({
  selector: 'app-product-panel',
  imports: [
    FocusSoonDirective,
    FoundListComponent,
    LucidePlus,
    LucideSearch,
    OnTopDirective,
    ProductRowComponent,
    UnderDirective,
  ],
  templateUrl: './product-panel.component.html',
  styles: `
    .finder {
      z-index: var(--z-dialog-pop);
    }
    .btn {
      justify-content: flex-start;
      margin-block-start: 6px;
      color: var(--primary-ink);
    }
    .none {
      padding-block: 10px;
      font-size: var(--text-md);
      text-align: center;
    }
  `,
  hostDirectives: [OutsideDirective],
})
export class ProductPanelComponent {
  /** The line's product button. */
  readonly anchor = input.required<HTMLElement>();
  /** The line's place in the list. */
  readonly index = input.required<number>();
  readonly lineId = input.required<number>();

  protected readonly screen = inject(PurchaseScreen);
  protected readonly search = this.screen.search;
  protected readonly texts = inject(TranslationService);
  private readonly grid = inject(PurchaseGrid);

  private readonly keys = new TypedKeys();
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  protected readonly groupOf = ({ categoryName }: ProductLookupItem) =>
    categoryName ?? this.texts.instant('uncategorized');
  protected readonly isOnLine = ({ id }: ProductLookupItem) => id === this.search.line()?.productId;

  constructor() {
    // The click may have opened the search of another line.
    inject(OutsideDirective).appOutside.subscribe(() => {
      if (this.search.line()?.id === this.lineId()) this.search.closeDropdown();
    });
    toObservable(this.search.query)
      .pipe(debounceTime(SCAN_ENDED_MS), takeUntilDestroyed())
      .subscribe(() => this.takeScan());
  }

  protected press(event: KeyboardEvent): void {
    if (this.search.pressArrow(event)) return;
    if (event.key === 'Enter') {
      event.preventDefault();
      const code = this.search.cursor.row() ? null : this.codeAt(event);
      const product = this.search.chosen();
      if (code !== null) void this.takeCode(code);
      else if (product) this.pickProduct(product);
    } else if (event.key === 'Escape' || event.key === 'Tab') {
      // Escape is used up. From the product button, Tab leads on as it should.
      if (event.key === 'Escape') event.preventDefault();
      this.anchor().focus();
      this.search.closeDropdown();
    } else {
      this.keys.press(event, this.field().nativeElement);
    }
  }

  /** Some scanners end without Enter. */
  private takeScan(): void {
    const code = this.keys.isScan() ? this.codeAt() : null;
    if (code !== null) void this.takeCode(code);
  }

  private codeAt(enter?: KeyboardEvent): string | null {
    const isKnown = (code: string) => this.screen.goods.findByCode(code) !== null;
    return this.keys.codeAt(this.search.query(), isKnown, enter);
  }

  private async takeCode(code: string): Promise<void> {
    // By hand: the next scan may come before anything is drawn.
    this.field().nativeElement.value = '';
    this.keys.text = '';
    this.search.type('');
    const line = await this.screen.scanning.handleScan(code, this.lineId());
    if (line || this.screen.scanning.newProduct()) this.search.closeDropdown();
    if (line) this.grid.focusSoon(line, 'qty');
  }

  protected pickProduct(product: ProductLookupItem): void {
    const line = this.screen.scanning.pickProduct(this.lineId(), product);
    this.search.closeDropdown();
    this.grid.focusSoon(line, 'qty');
  }

  protected openQuickAddProduct(): void {
    const name = this.search.query().trim();
    this.screen.scanning.newProduct.set({ name, barcode: '', lineId: this.lineId() });
    this.search.closeDropdown();
  }

  protected formatStock({ quantityInStock, baseUnit }: ProductLookupItem): string {
    const unit = this.texts.unitLabel(baseUnit) || this.texts.instant('piece');
    return `${formatQty(quantityInStock ?? 0)} ${unit}`;
  }
}
