import {
  Component,
  computed,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { ScanBarcode, Search } from 'lucide';
import { debounceTime, filter } from 'rxjs';

import { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty } from '../../../core/numbers/numbers';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import { SCAN_ENDED_MS, TypedKeys } from '../../../core/scanning/typed-keys';
import { FieldComponent } from '../../../ui/field/field.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { FoundListComponent } from '../../../ui/list/found-list/found-list.component';
import { ListCursor } from '../../../ui/list/list-cursor';
import { ProductRowComponent } from '../../../ui/product-row/product-row.component';
import type { GoodsCatalogue } from './goods-catalogue';
import { type GoodsLines, isPickable } from './goods-lines';

/** Finds goods by name or code; what is taken already is not offered again. */
@Component({
  selector: 'app-goods-search',
  imports: [FieldComponent, FoundListComponent, IconDirective, ProductRowComponent],
  templateUrl: './goods-search.component.html',
  styleUrl: './goods-search.component.css',
})
export class GoodsSearchComponent {
  protected readonly icons = { scanBarcode: ScanBarcode, search: Search };

  readonly catalogue = input.required<GoodsCatalogue>();
  readonly taken = input.required<GoodsLines>();
  readonly barcodeEnabled = input.required<boolean>();
  readonly picked = output<ProductLookupItem>();
  /** A code of some goods, typed or scanned into the field. */
  readonly coded = output<string>();

  protected readonly texts = inject(TranslationService);
  protected readonly searchTerm = signal('');
  protected readonly searchResults = computed(() =>
    this.catalogue().search(this.searchTerm(), ({ id }) => !!this.taken().of(id)),
  );
  protected readonly cursor = new ListCursor(this.searchResults, ({ id }) => id);
  private readonly keys = new TypedKeys();
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // Some scanners end without Enter.
    toObservable(this.searchTerm)
      .pipe(
        debounceTime(SCAN_ENDED_MS),
        filter((term) => term !== '' && this.keys.isScan()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.submit());
  }

  focus(): void {
    this.field().nativeElement.focus();
  }

  clear(): void {
    // By hand: a whole scan can come and go between two drawings, and no binding would see it.
    this.field().nativeElement.value = '';
    this.keys.text = '';
    this.searchTerm.set('');
  }

  protected press(event: KeyboardEvent): void {
    if (event.key !== 'Enter') {
      if (!this.cursor.press(event)) this.keys.press(event, this.field().nativeElement);
      return;
    }
    // The key never sends the form.
    event.preventDefault();
    const marked = this.cursor.row();
    if (marked) this.pick(marked);
    else this.submit(event);
  }

  protected pick(product: ProductLookupItem): void {
    if (isPickable(product)) this.picked.emit(product);
  }

  private submit(enter?: KeyboardEvent): void {
    const term = this.searchTerm().trim();
    const results = this.searchResults();
    const isKnown = (code: string) => this.catalogue().findByCode(code) !== null;
    const code = this.keys.codeAt(term, isKnown, enter);
    if (code !== null) this.coded.emit(code);
    else if (results.length === 1 && isPickable(results[0]!)) this.picked.emit(results[0]!);
    // A code of a slow scanner, or typed by hand; a name stays, to be corrected.
    else if (results.length === 0 && /^\S*\d\S*$/.test(term)) this.coded.emit(term);
  }

  protected readonly cannotTake = (product: ProductLookupItem) => !isPickable(product);

  /** How much there is, or why none of it can be taken. */
  protected stockOf(product: ProductLookupItem): string {
    const { quantityInStock, baseUnit } = product;
    if (isPickable(product)) {
      return `${formatQty(quantityInStock)} ${this.texts.unitLabel(baseUnit || 'piece')}`;
    }
    return this.texts.instant(quantityInStock > 0 ? 'noCostPrice' : 'outOfStock');
  }
}
