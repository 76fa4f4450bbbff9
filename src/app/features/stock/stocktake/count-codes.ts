import { inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { catchError, map, of } from 'rxjs';

import { ProductService } from '../../../core/data/product.service';
import { findProductByBarcode } from '../../../core/goods/barcode-match';
import { ProductIndex } from '../../../core/goods/product-index';
import { ScaleSettingsService } from '../../../core/settings/scale-settings.service';
import { BASE, type StocktakeCount } from './stocktake-count';

/** The field that a scan leads to. */
export interface CountField {
  productId: number;
  /** As its count is kept; null is the first one of the product. */
  key: string | null;
}

/** Knows the codes of the counted goods, of their packagings and of the scale's labels. */
export class CountCodes {
  private readonly scale = inject(ScaleSettingsService);
  private readonly catalogue = toSignal(
    inject(ProductService)
      .getProductsCatalogForLookup()
      .pipe(
        map((products) => new ProductIndex(products ?? [])),
        catchError(() => of(null)),
      ),
  );

  constructor(private readonly count: () => StocktakeCount) {}

  find(code: string): CountField | null {
    const goods = this.catalogue()?.findByCode(code, this.scale.get());
    const row = goods && this.count().row(goods.product.id);
    if (row) {
      const scanned = row.packagingOptions.find(
        ({ packagingId }) => packagingId === goods.packaging?.id,
      );
      return { productId: row.productId, key: String(scanned?.packagingId ?? BASE) };
    }
    // Without the catalogue the session still knows the codes of the products themselves.
    const match = findProductByBarcode(this.count().rows(), code);
    return match && { productId: match.product.productId, key: BASE };
  }
}
