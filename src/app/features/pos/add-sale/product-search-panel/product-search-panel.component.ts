import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  linkedSignal,
  viewChild,
} from '@angular/core';
import { LucideSearch } from '@lucide/angular';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { ProductLookupItem } from '../../../../core/records/catalogue';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { OnTopDirective } from '../../../../ui/layer/on-top.directive';
import { OutsideDirective } from '../../../../ui/layer/outside.directive';
import { SeenDirective } from '../../../../ui/layer/seen.directive';
import { UnderDirective } from '../../../../ui/layer/under.directive';
import { SaleScreen } from '../sale-screen';
import type { ProductKind } from '../product-search';

/** Rows drawn at first, and more each time the list is scrolled to their end. */
const ROWS_AT_ONCE = 30;

/** The list under a line's product box, with its search field. */
@Component({
  selector: 'app-product-search-panel',
  imports: [
    AmountComponent,
    FocusSoonDirective,
    LucideSearch,
    OnTopDirective,
    SeenDirective,
    UnderDirective,
  ],
  hostDirectives: [OutsideDirective],
  templateUrl: './product-search-panel.component.html',
  styleUrl: './product-search-panel.component.css',
})
export class ProductSearchPanelComponent {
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

  /** Starts anew with each text; the mark can be beyond what was scrolled to. */
  private readonly scrolledTo = linkedSignal({
    source: this.search.query,
    computation: () => ROWS_AT_ONCE,
  });
  protected readonly drawn = computed(() =>
    this.search.rows().slice(0, Math.max(this.scrolledTo(), this.search.cursor.index() + 1)),
  );

  private readonly list = viewChild<ElementRef<HTMLElement>>('list');

  constructor() {
    const lineId = this.search.line()?.id;
    // The click may have opened the search of another line.
    inject(OutsideDirective).appOutside.subscribe(() => {
      if (this.search.line()?.id === lineId) this.search.closeDropdown();
    });
    afterRenderEffect(() => {
      const row = this.list()?.nativeElement.children[this.search.cursor.index()];
      row?.scrollIntoView?.({ block: 'nearest' });
    });
  }

  protected drawMore(): void {
    this.scrolledTo.update((count) => count + ROWS_AT_ONCE);
  }

  protected press(event: KeyboardEvent): void {
    if (this.search.pressArrow(event)) return;
    if (event.key === 'Enter') {
      event.preventDefault();
      const product = this.search.chosen();
      if (product) this.pickProduct(product);
    } else if (event.key === 'Escape') {
      // The key is used up: nothing else closes with it.
      event.preventDefault();
      this.anchor().focus();
      this.search.closeDropdown();
    } else if (event.key === 'Tab') {
      // The list lies at the end of the page; from the product box the key leads on as it should.
      this.anchor().focus();
      this.search.closeDropdown();
    }
  }

  protected pickProduct(product: ProductLookupItem): void {
    const line = this.search.line();
    if (!line || !this.sale.scanning.putOnLine(line.id, product)) return;
    this.search.closeDropdown();
    this.sale.grid.focusSoon(line.id, 'qty');
  }
}
