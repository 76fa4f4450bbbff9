/*
 * Finds the products to be repriced, from chosen ids or from a whole category, and counts them by
 * the currency of their prices. Either scan is built as an observable and handed to one private
 * method, which clears the signals and pushes it to a subject. The subscription made in the
 * constructor runs it and stores prices or an error; the counts and the sorted keys follow from
 * the prices.
 */
import { computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  catchError,
  EMPTY,
  expand,
  map,
  type Observable,
  of,
  reduce,
  Subject,
  switchMap,
} from 'rxjs';

import { ProductService } from '../../../core/data/product.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { CurrencyService } from '../../../core/money/currency.service';
import type { CurrencyCode } from '../../../core/records/values';
import { type CurrencyKey, currencyKeyOf, sortCurrencyKeys } from './price-rule';

const SCAN_SIZE = 200;

interface Pricing {
  pricingCurrency: CurrencyCode | null;
}
type Found = { prices: readonly Pricing[] } | { error: TextKey };

/** The products that are to be repriced, by the currency of their prices. */
export class PriceTarget {
  private readonly products = inject(ProductService);
  private readonly money = inject(CurrencyService);

  readonly loadingCurrencies = signal(false);
  readonly error = signal<TextKey | null>(null);
  private readonly prices = signal<readonly Pricing[]>([]);
  private readonly scans = new Subject<Observable<Found> | null>();

  readonly currencyProductCounts = computed(() => {
    const counts = new Map<CurrencyKey, number>();
    for (const { pricingCurrency } of this.prices()) {
      const key = currencyKeyOf(pricingCurrency, this.money.getBaseCurrency());
      counts.set(key, (counts.get(key) ?? 0) + 1);
    }
    return counts;
  });
  readonly currencyKeys = computed(() => sortCurrencyKeys(this.currencyProductCounts().keys()));

  constructor() {
    // A newer scan unsubscribes from the one before, so a late answer cannot overwrite the newer
    // result. takeUntilDestroyed has no argument and therefore needs the injection context of the
    // constructor.
    this.scans
      .pipe(
        switchMap((scan) => scan ?? EMPTY),
        takeUntilDestroyed(),
      )
      .subscribe((found) => {
        this.loadingCurrencies.set(false);
        if ('error' in found) this.error.set(found.error);
        else this.prices.set(found.prices);
      });
  }

  scanSelection(ids: readonly number[]): void {
    const wanted = new Set(ids);
    this.scan(
      this.products.getProductsCatalogForLookup().pipe(
        map((all): Found => {
          // The set drops repeated ids: 4, 4 and 9 want two products. If just 4 is found, 1 < 2
          // gives the error instead of a partial list.
          const prices = all.filter(({ id }) => wanted.has(id));
          return prices.length < wanted.size ? { error: 'bulkPriceSelectionStale' } : { prices };
        }),
      ),
    );
  }

  scanCategory(id: number): void {
    // An empty page also counts as the last one, so the paging ends even if the flag is not set.
    const ask = (page: number) =>
      this.products
        .getProducts(page, SCAN_SIZE, null, id, null, 'id', 'desc')
        .pipe(map(({ content, last }) => ({ page, content, isLast: last || !content.length })));
    // Each page is asked for after the one before has arrived, and the prices come out once, at
    // the end: 450 products take pages 0, 1 and 2.
    this.scan(
      ask(0).pipe(
        expand(({ page, isLast }) => (isLast ? EMPTY : ask(page + 1))),
        reduce<{ content: Pricing[] }, Pricing[]>((all, { content }) => [...all, ...content], []),
        map((prices) => ({ prices })),
      ),
    );
  }

  private scan(scan: Observable<Found>): void {
    // The reset comes before the scan is pushed, since a scan that answers at once would otherwise
    // have its result wiped.
    this.loadingCurrencies.set(true);
    this.error.set(null);
    this.prices.set([]);
    const failed: Found = { error: 'bulkPriceScanFailed' };
    // The failure is caught inside the scan and becomes a value; an error reaching the subject's
    // pipe would end the subscription, and later scans would do nothing.
    this.scans.next(scan.pipe(catchError(() => of(failed))));
  }
}
