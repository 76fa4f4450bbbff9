/*
 * Opens the product dialog on a page of its own, set up wholly by the query of the address, and
 * prints what the dialog gives back. The query is read once, while the fields are initialised, and
 * decides mode, variant and whether a product has to be fetched first.
 */
import { Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { of } from 'rxjs';

import { ClientConfigService } from '../../core/config/client-config.service';
import { ProductService } from '../../core/data/product.service';
import type { Product } from '../../core/records/catalogue';
import type {
  DialogMode,
  DialogVariant,
} from '../../features/catalogue/product-dialog/product-editor';
import { ProductModalComponent } from '../../features/catalogue/product-dialog/product-modal.component';

/** The product dialog by itself: `/#/gallery/product?variant=goods`; `?id=3` edits a product. */
@Component({
  selector: 'app-gallery-product',
  imports: [ProductModalComponent],
  template: `
    <button type="button" class="btn" (click)="isOpen.set(true)">+</button>
    <pre>{{ answer() }}</pre>
    @if (isOpen() && product() !== undefined) {
      <app-product-modal
        [mode]="mode"
        [variant]="variant"
        [product]="product()!"
        [defaultName]="query.get('name') ?? ''"
        [initialBarcode]="query.get('code') ?? ''"
        [barcodeEnabled]="hasBarcodes"
        (saved)="close($event)"
        (cancelled)="close(null)"
      />
    }
  `,
})
export class GalleryProductComponent {
  /**
   * A snapshot: a later change of the query does not reach a component that is already shown.
   */
  protected readonly query = inject(ActivatedRoute).snapshot.queryParamMap;
  /**
   * A missing id gives Number(null), which is 0, and a text gives NaN; both are falsy and mean a
   * new product.
   */
  private readonly id = Number(this.query.get('id'));
  /**
   * An id wins over the mode in the query. The casts check nothing, so an unknown mode or variant
   * reaches the dialog as it is.
   */
  protected readonly mode = this.id ? 'edit' : ((this.query.get('mode') ?? 'add') as DialogMode);
  protected readonly variant = (this.query.get('variant') ?? 'full') as DialogVariant;
  protected readonly hasBarcodes = inject(ClientConfigService).isFeatureEnabled('barcode');

  protected readonly isOpen = signal(true);
  protected readonly answer = signal('');
  /**
   * Three states: undefined while the product is still being fetched, null for a new one,
   * otherwise the product. The template waits only for undefined to pass, since null is a valid
   * input.
   */
  protected readonly product = toSignal<Product | null>(
    this.id ? inject(ProductService).getProductById(this.id) : of(null),
  );

  /**
   * Serves both outcomes: a saved product is printed as JSON, a cancelled dialog as the word null.
   */
  protected close(product: Product | null): void {
    this.isOpen.set(false);
    this.answer.set(JSON.stringify(product, null, 2));
  }
}
