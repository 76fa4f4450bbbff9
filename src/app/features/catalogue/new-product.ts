import { signal } from '@angular/core';
import { catchError, forkJoin, map, type Observable, of, switchMap, tap } from 'rxjs';

import type { Product } from '../../core/records/catalogue';
import { EntryKeys } from '../../core/server/entry-keys';

/**
 * A product that is created together with others. Once created it stays so: a second try only sends the
 * prices that could not be stored.
 */
export class NewProduct {
  /** What it has become. From then on only its prices can be missing. */
  readonly product = signal<Product | null>(null);
  readonly isDone = signal(false);
  readonly error = signal('');
  /** Its own: another one without an answer says nothing of it. */
  readonly keys = new EntryKeys();

  /** Answers whether all of it is stored; never fails. */
  store(
    create: Observable<Product>,
    prices: (packagingId: number) => Observable<unknown>[],
    refusal: (failure: unknown) => string,
  ): Observable<boolean> {
    const created = this.product();
    const product = created ? of(created) : create.pipe(tap((reply) => this.product.set(reply)));
    this.error.set('');
    return product.pipe(
      switchMap(({ packagings: [packaging] }) => {
        const requests = packaging ? prices(packaging.id) : [];
        return requests.length ? forkJoin(requests) : of(null);
      }),
      map(() => true),
      catchError((failure: unknown) => {
        this.error.set(refusal(failure));
        return of(false);
      }),
      tap((isStored) => this.isDone.set(isStored)),
    );
  }
}
