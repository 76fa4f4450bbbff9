import { catchError, forkJoin, map, type Observable, of, switchMap, tap } from 'rxjs';

import type { PriceListService } from '../../../../core/data/price-list.service';
import type { ProductService } from '../../../../core/data/product.service';
import type { Product, ProductUpsertRequest } from '../../../../core/records/catalogue';
import type { Revised } from '../../../../core/records/server';
import type { OpeningStockCorrectionRequest } from '../../../../core/records/stock';
import type { PriceChange } from './price-changes';

export interface ProductToSave {
  /** None: a new product. */
  id: number | null;
  request: ProductUpsertRequest & Revised;
  /** Sent first; the product stays as it is when it is refused. */
  correction: (OpeningStockCorrectionRequest & Revised) | null;
  corrected: () => void;
  /** Asked once the packagings have their ids. */
  priceChanges: (saved: Product) => PriceChange[];
  /** The product is saved, but not all of its prices. */
  pricesFailed: () => void;
}

/** Saves a product with its opening stock and selling prices; answers with the product as it is now. */
export function saveProduct(
  { id, request, correction, corrected, priceChanges, pricesFailed }: ProductToSave,
  products: ProductService,
  priceLists: PriceListService,
): Observable<Product> {
  const write = ({ priceListId, packagingId, price, currency }: PriceChange) =>
    (price === null
      ? priceLists.deletePackagingPrice(priceListId, packagingId)
      : priceLists.upsertPackagingPrice(priceListId, { packagingId, price, currency })
    ).pipe(
      map(() => true),
      catchError(() => of(false)),
    );
  const writePrices = (saved: Product): Observable<Product> => {
    const changes = priceChanges(saved);
    if (!changes.length) return of(saved);
    return forkJoin(changes.map(write)).pipe(
      tap((written) => written.every(Boolean) || pricesFailed()),
      switchMap(() => products.getProductById(saved.id).pipe(catchError(() => of(saved)))),
    );
  };
  const correct: Observable<unknown> =
    id && correction ? products.correctOpeningStock(id, correction).pipe(tap(corrected)) : of(null);
  return correct.pipe(
    switchMap(() => (id ? products.updateProduct(id, request) : products.createProduct(request))),
    switchMap(writePrices),
  );
}
