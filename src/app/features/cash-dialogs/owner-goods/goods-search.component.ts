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
import { LucideScanBarcode, LucideSearch } from '@lucide/angular';

import { TranslationService } from '../../../core/i18n/translation.service';
import { formatQty } from '../../../core/numbers/numbers';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import { FieldComponent } from '../../../ui/field/field.component';
import type { GoodsCatalogue } from './goods-catalogue';
import { type GoodsLines, isPickable } from './goods-lines';

/** Finds goods by name or code; what is taken already is not offered again. */
@Component({
  selector: 'app-goods-search',
  imports: [FieldComponent, LucideScanBarcode, LucideSearch],
  templateUrl: './goods-search.component.html',
  styleUrl: './goods-search.component.css',
})
export class GoodsSearchComponent {
  readonly catalogue = input.required<GoodsCatalogue>();
  readonly taken = input.required<GoodsLines>();
  readonly barcodeEnabled = input.required<boolean>();
  readonly picked = output<ProductLookupItem>();
  /** A code of some goods, typed or scanned into the field. */
  readonly coded = output<string>();

  protected readonly texts = inject(TranslationService);
  protected readonly isPickable = isPickable;
  protected readonly formatQty = formatQty;
  protected readonly searchTerm = signal('');
  protected readonly searchResults = computed(() =>
    this.catalogue().search(this.searchTerm(), ({ id }) => !!this.taken().of(id)),
  );
  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');

  focus(): void {
    this.field().nativeElement.focus();
  }

  clear(): void {
    this.searchTerm.set('');
  }

  protected onSearchEnter(event: Event): void {
    // The key never sends the form.
    event.preventDefault();
    const term = this.searchTerm().trim();
    const results = this.searchResults();
    if (this.catalogue().findByCode(term)) this.coded.emit(term);
    else if (results.length === 1 && isPickable(results[0]!)) this.picked.emit(results[0]!);
  }

  protected whyNot({ quantityInStock }: ProductLookupItem): string {
    return this.texts.instant(quantityInStock > 0 ? 'noCostPrice' : 'outOfStock');
  }
}
