import {
  booleanAttribute,
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  type OnInit,
  output,
  type TemplateRef,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { Search } from 'lucide';
import { debounceTime } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import type { ProductLookupItem } from '../../core/records/catalogue';
import { SCAN_ENDED_MS, TypedKeys } from '../../core/scanning/typed-keys';
import { FocusSoonDirective } from '../dialog/focus-soon.directive';
import { IconDirective } from '../icon/icon.directive';
import { OnTopDirective } from '../layer/on-top.directive';
import { OutsideDirective } from '../layer/outside.directive';
import { UnderDirective } from '../layer/under.directive';
import { FoundListComponent } from '../list/found-list/found-list.component';
import type { LineSearch } from './line-search';

/**
 * The list under a line's product, with its search field, which also takes scans. `aboveList` comes between
 * the two, everything else below them.
 */
@Component({
  selector: 'app-product-search',
  imports: [FocusSoonDirective, FoundListComponent, IconDirective, OnTopDirective, UnderDirective],
  hostDirectives: [OutsideDirective],
  templateUrl: './product-search.component.html',
  styles: `
    .pop {
      z-index: var(--z-pop);
    }
    .is-in-dialog {
      z-index: var(--z-dialog-pop);
    }
    .none {
      padding-block: 10px;
      font-size: var(--text-md);
      text-align: center;
    }
  `,
})
export class ProductSearchComponent implements OnInit {
  protected readonly icons = { search: Search };

  readonly search = input.required<LineSearch<{ id: number; productId: number | null }>>();
  /** What the list belongs to, and what the focus goes back to. */
  readonly anchor = input.required<HTMLElement>();
  readonly ids = input.required<{ panel?: string; field: string; list: string }>();
  readonly placeholder = input.required<string>();
  readonly inDialog = input(false, { transform: booleanAttribute });
  /** Draws a product, as the content of its row. */
  readonly row = input.required<TemplateRef<{ $implicit: ProductLookupItem }>>();
  /** See the list. */
  readonly groupOf = input<((product: ProductLookupItem) => string) | null>(null);
  /** Tells a code from a text to search by. */
  readonly isCode = input.required<(text: string) => boolean>();

  readonly picked = output<ProductLookupItem>();
  readonly scanned = output<string>();

  protected readonly texts = inject(TranslationService);
  private readonly outside = inject(OutsideDirective);
  private readonly keys = new TypedKeys();
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  protected readonly isOutOfStock = (_: ProductLookupItem, place: number) =>
    this.search().isOutOfStock(place);
  protected readonly isOnLine = ({ id }: ProductLookupItem) =>
    id === this.search().line()?.productId;

  constructor() {
    toObservable(computed(() => this.search().query()))
      .pipe(debounceTime(SCAN_ENDED_MS), takeUntilDestroyed())
      .subscribe(() => this.takeScan());
  }

  ngOnInit(): void {
    const lineId = this.search().openLineId();
    // The click may have opened the search of another line.
    this.outside.appOutside.subscribe(() => {
      if (this.search().openLineId() === lineId) this.search().closeDropdown();
    });
  }

  focus(): void {
    this.field().nativeElement.focus();
  }

  protected press(event: KeyboardEvent): void {
    const search = this.search();
    if (this.keys.isAfterScan(event)) this.takeScan();
    if (search.pressArrow(event)) return;
    if (event.key === 'Enter') {
      event.preventDefault();
      const code = search.cursor.row() ? null : this.codeAt(event);
      const product = search.chosen();
      if (code !== null) this.take(code);
      else if (product) this.picked.emit(product);
    } else if (event.key === 'Escape' || event.key === 'Tab') {
      // Escape is used up: nothing else closes with it. The list lies at the end of the page; from the line
      // Tab leads on as it should.
      if (event.key === 'Escape') event.preventDefault();
      this.anchor().focus();
      search.closeDropdown();
    } else {
      this.keys.press(event, this.field().nativeElement);
    }
  }

  /** Some scanners end without Enter. */
  private takeScan(): void {
    const code = this.keys.isScan() ? this.codeAt() : null;
    if (code !== null) this.take(code);
  }

  private codeAt(enter?: KeyboardEvent): string | null {
    return this.keys.codeAt(this.search().query(), this.isCode(), enter);
  }

  private take(code: string): void {
    // By hand: the next scan may come before anything is drawn.
    this.field().nativeElement.value = '';
    this.keys.text = '';
    this.search().updateSearchQuery('');
    this.scanned.emit(code);
  }
}
