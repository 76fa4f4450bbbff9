/*
 * Runs a sheet on which several products are typed and created together. Rows start empty, save
 * checks those that are begun, and each one not yet done is sent on its own, so one failure does
 * not stop the others. The outcome stands in the rows themselves, as a product or an error, which
 * is why a second save can pick out what is left. If the sheet is closed while saving, the
 * requests go on and failures are told in a notification. It has to be created in an injection
 * context, because its fields and constructor call inject.
 */
import { computed, DestroyRef, inject, signal } from '@angular/core';
import { catchError, forkJoin, type Observable, of, tap } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { PriceListService } from '../../../core/data/price-list.service';
import { ProductService } from '../../../core/data/product.service';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { PriceList } from '../../../core/records/catalogue';
import { errorText } from '../../../core/server/error-text';
import { isUnanswered } from '../../../core/server/patience';
import { asName } from '../../../core/text/direction';
import { BatchRow } from './batch-row';

const FIRST_ROWS = 3;

/** The products of a sheet. What was created stays created: saving again sends only what is missing. */
export class ProductBatch {
  private readonly products = inject(ProductService);
  private readonly priceListService = inject(PriceListService);
  private readonly config = inject(ClientConfigService);
  private readonly money = inject(CurrencyService);
  private readonly texts = inject(TranslationService);
  private readonly notifications = inject(NotificationService);

  readonly rows = signal<readonly BatchRow[]>([]);
  /** Somebody has typed into it: it is not closed by a slip of the hand. */
  readonly isBegun = computed(() => this.rows().some((row) => row.isBegun()));
  readonly savingBatch = signal(false);
  readonly batchSavedCount = signal(0);
  /** The lists that a price is typed for; null until they are known. */
  readonly priceLists = signal<readonly PriceList[] | null>(null);
  /**
   * Set when the owner is destroyed; the answer to a running save looks at it to choose between
   * closing the sheet and showing a notification.
   */
  private isLeft = false;

  constructor(
    private readonly defaultCategory: () => number | undefined,
    private readonly finished: () => void,
  ) {
    inject(DestroyRef).onDestroy(() => {
      this.isLeft = true;
      for (const row of this.rows()) row.keys.renew();
    });
    // Failing to load the lists counts as having none: priceLists becomes an empty array instead
    // of staying null, and products can still be saved without prices.
    this.priceListService
      .getAll()
      .pipe(catchError(() => of([])))
      .subscribe((lists) => {
        // Prices are typed for the default lists. If no list is marked so, the first one stands
        // in, and with no lists at all the result is empty.
        const standard = lists.filter(({ isDefault }) => isDefault);
        this.priceLists.set(standard.length ? standard : lists.slice(0, 1));
      });
  }

  start(): void {
    // Replaces whatever rows there were. The default category is asked for at the creation of each
    // row, so a later change of it shows in rows that are added afterwards.
    this.rows.set(Array.from({ length: FIRST_ROWS }, () => new BatchRow(this.defaultCategory())));
  }

  add(): void {
    this.rows.update((rows) => [...rows, new BatchRow(this.defaultCategory())]);
  }

  remove(row: BatchRow): void {
    // The last row stays, so the sheet has a line to type into.
    this.rows.update((rows) => (rows.length > 1 ? rows.filter((each) => each !== row) : rows));
  }

  generateSku(row: BatchRow): void {
    // One request at a time for a row; other rows can ask for theirs meanwhile.
    if (row.generatingSku()) return;
    row.generatingSku.set(true);
    // The row's own barcode is left out because the answer will replace it. Those of the other
    // rows are sent along, without the empty ones, since the server cannot know codes that are not
    // saved yet.
    const others = this.rows().filter((each) => each !== row);
    this.products
      .generateSku({
        categoryId: Number(row.categoryId()),
        brandHint: row.name() || undefined,
        alreadyUsed: others.map(({ barcode }) => barcode()).filter(Boolean),
      })
      .subscribe({
        next: ({ sku }) => {
          row.generatingSku.set(false);
          row.setBarcode(sku, 'INTERNAL');
        },
        error: () => row.generatingSku.set(false),
      });
  }

  save(): void {
    if (this.savingBatch()) return;
    // Untouched rows are passed over, so they need neither a name nor a category.
    const begun = this.rows().filter((row) => row.isBegun());
    // Old errors have to go before the check, because refuse answers by whether a row has an
    // error; one left from the last attempt would block this one.
    for (const row of begun) row.error.set('');
    const missing = begun.filter((row) => !row.isDone());
    // The check gets the finished rows as well, so that a new row repeating a saved one is
    // noticed. A sheet with nothing begun does nothing and stays open.
    if (this.refuse(begun) || !begun.length) return;
    // Everything begun is already done, so there is nothing to send. It also keeps an empty list
    // from forkJoin, which would complete without a value and leave savingBatch on.
    if (!missing.length) {
      this.finished();
      return;
    }
    this.savingBatch.set(true);
    this.batchSavedCount.set(0);
    // Never unsubscribed: closing the sheet takes nothing back.
    forkJoin(missing.map((row) => this.saveRow(row))).subscribe((answers) => {
      // Reached once the last of the rows has its answer. A single false keeps the sheet open with
      // the errors at their rows; the rows that succeeded are done and are skipped next time.
      this.savingBatch.set(false);
      if (this.isLeft) this.tellFailures(missing);
      else if (answers.every(Boolean)) this.finished();
    });
  }

  /** Says at each row what is wrong with it; nothing is sent then. */
  private refuse(rows: readonly BatchRow[]): boolean {
    // A key is repeated when its first and last places differ. With tea|3, milk|3, tea|3 the first
    // and third rows have places 0 and 2 and are both marked, while milk has 1 and 1. A finished
    // row gets no fault itself but still counts as a namesake.
    const keys = rows.map((row) => row.key());
    for (const [index, row] of rows.entries()) {
      const isRepeated = keys.indexOf(keys[index]!) !== keys.lastIndexOf(keys[index]!);
      const fault = row.isDone() ? null : faultOf(row, isRepeated);
      if (fault) row.error.set(this.texts.instant(fault));
    }
    return rows.some((row) => row.error());
  }

  private saveRow(row: BatchRow): Observable<boolean> {
    // The request and the currency are fixed here, when saving begins, so typing during the save
    // does not alter them.
    const request = row.toRequest(this.config.isFeatureEnabled('productRecipes'));
    const currency = this.money.resolvePricingCurrency(row.pricingCurrency());
    // A function, because the packaging id is handed in by store. It makes one request for each
    // price list with a price above 0; an empty or zero price sends nothing, and neither do lists
    // that are still unknown.
    const prices = (packagingId: number) =>
      (this.priceLists() ?? []).flatMap(({ id }) => {
        const price = row.priceOn(id)() ?? 0;
        if (price <= 0) return [];
        return this.priceListService.upsertPackagingPrice(id, { packagingId, price, currency });
      });
    return row
      .store(row.keys.once(this.products.createProduct(request)), prices, (failure) =>
        this.refusal(row, failure),
      )
      .pipe(
        tap(() => {
          // Counts rows that have a product by now, even if their prices failed, so the count can
          // be higher than the number of rows that are wholly done.
          if (row.product()) this.batchSavedCount.update((count) => count + 1);
        }),
      );
  }

  private refusal(row: BatchRow, error: unknown): string {
    // Comes first on purpose: with a product present the creation has succeeded, so even an
    // unanswered request is reported as prices not saved.
    if (row.product()) return this.texts.instant('productPricesNotSaved');
    if (isUnanswered(error)) return this.texts.instant('sendAgain');
    return errorText(error, this.texts.instant('failedToSaveProduct'));
  }

  /** To somebody who has closed the sheet, believing that all was saved. */
  private tellFailures(rows: readonly BatchRow[]): void {
    const failed = rows.filter((row) => row.error());
    if (!failed.length) return;
    const names = failed.map((row) => asName(row.name().trim())).join(' · ');
    // The reason is that of the first failed row, followed by the names of all failed ones, as in
    // "reason Tea · Milk".
    this.notifications.showToast(`${failed[0].error()} ${names}`, 'critical');
  }
}

/**
 * Returns the first fault found, so a row without name and category is told about the name first.
 * Null means that the row can be sent.
 */
function faultOf(row: BatchRow, isRepeated: boolean): TextKey | null {
  // The sheet closes once all is saved: whatever it left out would be gone.
  if (!row.isFilled()) return 'nameRequired';
  // Needed before toRequest, which would turn the empty id into the number 0.
  if (!row.categoryId()) return 'selectCategory';
  if (row.hasNegative()) return 'negativeNotAllowed';
  return isRepeated ? 'duplicateProductInCategory' : null;
}
