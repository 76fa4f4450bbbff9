import { Component, type ElementRef, inject, input, viewChild } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Search } from 'lucide';
import { debounceTime } from 'rxjs';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { ProductLookupItem } from '../../../../core/records/catalogue';
import { SCAN_ENDED_MS, TypedKeys } from '../../../../core/scanning/typed-keys';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { OnTopDirective } from '../../../../ui/layer/on-top.directive';
import { OutsideDirective } from '../../../../ui/layer/outside.directive';
import { UnderDirective } from '../../../../ui/layer/under.directive';
import { FoundListComponent } from '../../../../ui/list/found-list/found-list.component';
import { ProductRowComponent } from '../../../../ui/product-row/product-row.component';
import { SaleScreen } from '../sale-screen';
import type { ProductKind } from '../product-search';

/** The list under a line's product box, with its search field. */
@Component({
  selector: 'app-product-search-panel',
  imports: [
    FocusSoonDirective,
    FoundListComponent,
    IconDirective,
    OnTopDirective,
    ProductRowComponent,
    UnderDirective,
  ],
  hostDirectives: [OutsideDirective],
  templateUrl: './product-search-panel.component.html',
  styleUrl: './product-search-panel.component.css',
})
export class ProductSearchPanelComponent {
  protected readonly icons = { search: Search };

  /** The product box. */
  readonly anchor = input.required<HTMLElement>();
  /** The line's place in the cart. */
  readonly index = input.required<number>();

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

  protected readonly isOutOfStock = (_: ProductLookupItem, place: number) =>
    this.search.isOutOfStock(place);
  protected readonly isOnLine = ({ id }: ProductLookupItem) => id === this.search.line()?.productId;

  private readonly keys = new TypedKeys();
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    const lineId = this.search.line()?.id;
    // The click may have opened the search of another line.
    inject(OutsideDirective).appOutside.subscribe(() => {
      if (this.search.line()?.id === lineId) this.search.closeDropdown();
    });
    toObservable(this.search.query)
      .pipe(debounceTime(SCAN_ENDED_MS), takeUntilDestroyed())
      .subscribe(() => this.takeScan());
  }

  protected press(event: KeyboardEvent): void {
    if (this.keys.isAfterScan(event)) this.takeScan();
    if (this.search.pressArrow(event)) return;
    if (event.key === 'Enter') {
      event.preventDefault();
      const code = this.search.cursor.row() ? null : this.codeAt(event);
      const product = this.search.chosen();
      if (code !== null) void this.sell(code);
      else if (product) this.pickProduct(product);
    } else if (event.key === 'Escape') {
      // The key is used up: nothing else closes with it.
      event.preventDefault();
      this.anchor().focus();
      this.search.closeDropdown();
    } else if (event.key === 'Tab') {
      // The list lies at the end of the page; from the product box the key leads on as it should.
      this.anchor().focus();
      this.search.closeDropdown();
    } else {
      this.keys.press(event, this.field().nativeElement);
    }
  }

  /** Some scanners end without Enter. */
  private takeScan(): void {
    const code = this.keys.isScan() ? this.codeAt() : null;
    if (code !== null) void this.sell(code);
  }

  private codeAt(enter?: KeyboardEvent): string | null {
    const isKnown = (code: string) => this.sale.scanning.find(code) !== null;
    return this.keys.codeAt(this.search.query(), isKnown, enter);
  }

  /** Like any other scan: more of the goods, a box, or a pack with a label of the scale. */
  private async sell(code: string): Promise<void> {
    // By hand: the next scan may come before anything is drawn.
    this.field().nativeElement.value = '';
    this.keys.text = '';
    this.search.updateSearchQuery('');
    const lineId = this.search.line()?.id;
    const isSold = await this.sale.scanning.handleScannedBarcode(code);
    if (!isSold || this.search.line()?.id !== lineId) return;
    this.search.closeDropdown();
    const filled = this.sale.lines.lastFilled();
    if (filled) this.sale.grid.focusSoon(filled.lineId, 'qty');
  }

  protected pickProduct(product: ProductLookupItem): void {
    const line = this.search.line();
    if (!line || !this.sale.scanning.putOnLine(line.id, product)) return;
    this.search.closeDropdown();
    this.sale.grid.focusSoon(line.id, 'qty');
  }
}
