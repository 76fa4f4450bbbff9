/*
 * Asks the server what a bulk price request would do and prepares the answer for display. Each
 * request is turned into a text key; a change of key starts a pause and then a call, and the
 * answer is stored together with the key it was asked for. What is shown is derived from the
 * stored answer only while its key is still the current one, so an outdated preview vanishes at
 * the first change. Skipped products are gathered by reason on the way.
 */
import { computed, inject, type Signal, signal } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { catchError, EMPTY, map, of, switchMap, timer } from 'rxjs';

import { ProductService } from '../../../core/data/product.service';
import { fillText } from '../../../core/i18n/fill-text';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type {
  BulkPricePreview,
  BulkPriceSkip,
  BulkPriceSkipReason,
  BulkPriceUpdateRequest,
} from '../../../core/records/catalogue';
import { errorText } from '../../../core/server/error-text';

/** So long nobody has typed. */
const PREVIEW_PAUSE_MS = 400;
const SHOWN_ROWS = 3;
const SHOWN_NAMES = 3;

const BULK_SKIP_REASON_KEYS: Record<BulkPriceSkipReason, TextKey> = {
  COST_IS_ZERO: 'bulkSkipCostIsZero',
  CURRENCY_MISMATCH: 'bulkSkipCurrencyMismatch',
  NO_PRICE_CONFIGURED: 'bulkSkipNoPrice',
  SYSTEM_PRODUCT: 'bulkSkipSystemProduct',
  WOULD_BE_NON_POSITIVE: 'bulkSkipNonPositive',
  NO_ADJUSTMENT_SUPPLIED: 'bulkSkipNoAdjustment',
  PRICE_CURRENCY_CONFLICT: 'bulkSkipPriceCurrencyConflict',
};

/** Products that are left alone for the same reason. */
export interface BulkSkipGroup {
  label: string;
  count: number;
  /** A few of them. */
  names: string[];
}

/**
 * Groups keep the order in which their reasons first occur, because a Map keeps the order of
 * insertion.
 */
export function groupSkips(
  skipped: readonly BulkPriceSkip[],
  text: (key: TextKey) => string,
): BulkSkipGroup[] {
  const groups = new Map<string, BulkSkipGroup>();
  for (const { skipReason, currency, productName } of skipped) {
    // Each currency without an amount is named.
    const key = skipReason === 'NO_ADJUSTMENT_SUPPLIED' ? `${skipReason}|${currency}` : skipReason;
    // The fallback is for a reason that the server sends but this table does not have.
    const label = text(BULK_SKIP_REASON_KEYS[skipReason] ?? 'bulkSkipUnknown');
    const group = groups.get(key) ?? {
      label: fillText(label, { currency: currency ?? '' }),
      count: 0,
      names: [],
    };
    groups.set(key, group);
    // Counts each skipped entry, while the names are a sample without repeats: five products with
    // zero cost give a count of 5 and three names.
    group.count++;
    if (group.names.length < SHOWN_NAMES && !group.names.includes(productName)) {
      group.names.push(productName);
    }
  }
  return [...groups.values()];
}

/** What a rule would do, as the server says; it belongs to exactly the request that it was asked for. */
export class PricePreview {
  private readonly products = inject(ProductService);
  private readonly texts = inject(TranslationService);

  /**
   * Requests are compared by content. A rebuilt object with the same values gives the same text
   * and so causes no new call.
   */
  private readonly key = computed(() => JSON.stringify(this.request()));
  private readonly answer = signal<{ key: string; preview?: BulkPricePreview; error?: string }>({
    key: '',
  });
  /**
   * Null as long as the stored answer belongs to another request; preview, error and loading all
   * follow from this.
   */
  private readonly current = computed(() =>
    this.answer().key === this.key() ? this.answer() : null,
  );

  readonly preview = computed(() => this.current()?.preview ?? null);
  readonly previewError = computed(() => this.current()?.error ?? '');
  /**
   * Also true during the pause, before anything is sent, so the wait shows from the first key
   * press.
   */
  readonly previewLoading = computed(() => this.request() !== null && !this.current());

  /** First prices come first: they can make a pack sellable. */
  readonly previewRows = computed(() => {
    const rows = this.preview()?.rows ?? [];
    const isNew = (row: (typeof rows)[number]) => row.oldPrice === null;
    // Both filters keep the server's order within their part. Old prices of 1, 1, null, 1, null
    // put the third and fifth rows first, then the first, and the rest is cut off.
    return [...rows.filter(isNew), ...rows.filter((row) => !isNew(row))].slice(0, SHOWN_ROWS);
  });
  /**
   * With 5 rows 2 are left over; with 2 rows the difference would be -1, hence the lower limit of
   * 0.
   */
  readonly previewMoreCount = computed(() =>
    Math.max((this.preview()?.rows.length ?? 0) - SHOWN_ROWS, 0),
  );
  readonly newPriceCount = computed(
    () => this.preview()?.rows.filter(({ oldPrice }) => oldPrice === null).length ?? 0,
  );
  readonly skipGroups = computed(() =>
    groupSkips(this.preview()?.skipped ?? [], (key) => this.texts.instant(key)),
  );

  constructor(private readonly request: Signal<BulkPriceUpdateRequest | null>) {
    toObservable(this.key)
      .pipe(
        switchMap((key) => {
          // A new key makes switchMap drop the pause or call that is still running, so a late
          // answer to an older request cannot arrive.
          const request = this.request();
          // Nothing is asked without a request, nor when the stored preview fits again: going from
          // 30 to 7 and back to 30 within the pause shows the first answer at once. A stored error
          // does not count as a preview, so returning to that request asks again.
          return request && !this.preview() ? this.ask(key, request) : EMPTY;
        }),
        takeUntilDestroyed(),
      )
      .subscribe((answer) => this.answer.set(answer));
  }

  /**
   * The timer makes the pause, since it starts anew with each key. The error is caught in here and
   * becomes an answer of its own; in the outer stream it would end the subscription, and later
   * changes would get no preview.
   */
  private ask(key: string, request: BulkPriceUpdateRequest) {
    return timer(PREVIEW_PAUSE_MS).pipe(
      switchMap(() => this.products.bulkPricePreview(request)),
      map((preview) => ({ key, preview })),
      catchError((error: unknown) =>
        of({ key, error: errorText(error, this.texts.instant('bulkPricePreviewFailed')) }),
      ),
    );
  }
}
