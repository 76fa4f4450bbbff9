/*
 * Manages price lists and the prices that packagings have on them. Lists are read and written
 * directly through the API. Changes to single packaging prices also pass through CatalogueChanges,
 * the same injected service that ProductService uses for product edits.
 */
import { inject, Service } from '@angular/core';
import type { Observable } from 'rxjs';

import type {
  PackagingPrice,
  PackagingPriceRequest,
  PriceList,
  PriceListRequest,
} from '../records/catalogue';
import type { Revised } from '../records/server';
import { ApiService } from '../server/api.service';
import { CatalogueChanges } from './catalogue-changes';
import { path } from './request';

@Service()
export class PriceListService {
  private readonly api = inject(ApiService);
  private readonly changes = inject(CatalogueChanges);

  getAll(): Observable<PriceList[]> {
    return this.api.get('/price-lists');
  }

  getById(id: number): Observable<PriceList> {
    return this.api.get(path`/price-lists/${id}`);
  }

  create(body: PriceListRequest): Observable<void> {
    return this.api.post('/price-lists', body);
  }

  /**
   * The body carries the revision along with the new values, whereas a deletion has to put it into
   * the query.
   */
  update(id: number, body: PriceListRequest & Revised): Observable<void> {
    return this.api.put(path`/price-lists/${id}`, body);
  }

  delete(id: number, revision?: number): Observable<void> {
    return this.api.delete(path`/price-lists/${id}${{ revision }}`);
  }

  getPackagingPrices(listId: number): Observable<PackagingPrice[]> {
    return this.api.get(path`/price-lists/${listId}/packagings`);
  }

  /** The prices of one product on every list. */
  getPackagingPricesForProduct(productId: number): Observable<PackagingPrice[]> {
    return this.api.get(path`/price-lists/by-product/${productId}`);
  }

  /**
   * One call serves for both a new price and a changed one, so callers need not know whether the
   * packaging is already on the list.
   */
  upsertPackagingPrice(listId: number, body: PackagingPriceRequest): Observable<void> {
    return this.changes.tell(this.api.put(path`/price-lists/${listId}/packagings`, body));
  }

  /** `shown` is what the screen showed of it; another price is not deleted. */
  deletePackagingPrice(
    listId: number,
    packagingId: number,
    shown?: Pick<PackagingPrice, 'price' | 'currency'>,
  ): Observable<void> {
    // The price is sent under the name `shown`, beside its currency. A screen that showed 12.5
    // sends shown 12.5 with that currency; without the argument both values are undefined and the
    // request names no expected price.
    const query = { shown: shown?.price, currency: shown?.currency };
    return this.changes.tell(
      this.api.delete(path`/price-lists/${listId}/packagings/${packagingId}${query}`),
    );
  }
}
