/*
 * Offers a shop the suggested services that it lacks, and creates the chosen ones together with
 * their prices. The names of the existing services arrive first and decide which rows there are.
 * Creating then works through the wanted rows one at a time, and each row remembers how far it
 * got. If every row succeeds the dialog closes with the number created; otherwise the failed rows
 * stay and a further press goes on from there. The default price list, the category and the count
 * are kept across these presses.
 */
import {
  Component,
  computed,
  DestroyRef,
  inject,
  input,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { Sparkles } from 'lucide';
import {
  catchError,
  concatMap,
  from,
  map,
  type Observable,
  of,
  switchMap,
  tap,
  toArray,
} from 'rxjs';

import { CategoryService } from '../../../core/data/category.service';
import { PriceListService } from '../../../core/data/price-list.service';
import { ProductService } from '../../../core/data/product.service';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Category, PriceList } from '../../../core/records/catalogue';
import { changeFailure } from '../../../core/server/error-text';
import { ShopProfileService } from '../../../shell/navigation/shop-profile.service';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { NumberDirective } from '../../../ui/number/number.directive';
import { StateComponent } from '../../../ui/state/state.component';
import { onlyIn } from '../base-units';
import { normalizeName } from '../categories/business-types';
import { SuggestedRow, uncategorisedCategory } from './suggested-row';

const MOST_SERVICES = 1000;

/** A new salon takes over the services that most of them offer, with prices of its own. */
@Component({
  selector: 'app-suggested-services',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    NumberDirective,
    StateComponent,
    TextDirective,
  ],
  templateUrl: './suggested-services.component.html',
  styleUrls: ['../suggestions.css', './suggested-services.component.css'],
})
export class SuggestedServicesComponent implements OnInit {
  readonly categories = input.required<readonly Category[]>();
  /** How many services were created. */
  readonly closed = output<number>();

  private readonly products = inject(ProductService);
  private readonly priceLists = inject(PriceListService);
  private readonly categoryService = inject(CategoryService);
  private readonly money = inject(CurrencyService);
  private readonly profile = inject(ShopProfileService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Sparkles;

  /** Null until it is known what the shop has already. */
  protected readonly rows = signal<readonly SuggestedRow[] | null>(null);
  protected readonly skipped = signal(0);
  protected readonly saving = signal(false);
  protected readonly error = signal('');
  /**
   * Stays null when the price lists could not be loaded or there are none; services are then
   * created without a price.
   */
  private defaultList: PriceList | null = null;
  /**
   * Filled when the first service needs it, then used for all later ones, also after a failed
   * attempt.
   */
  private categoryId: number | null = null;
  /**
   * Counts over all presses of the button, so that closing reports the sum and not just the last
   * round.
   */
  private created = 0;

  /**
   * Empty while the rows are unknown. A row that is ticked but whose cleaned name has fewer than
   * two characters is neither counted nor created.
   */
  private readonly wanted = computed(() => (this.rows() ?? []).filter((row) => row.isWanted()));
  protected readonly selectedCount = computed(() => this.wanted().length);
  protected readonly currencySymbol = computed(() => {
    if (this.money.getModeValue() === 'USD') return '$';
    return this.texts.language() === 'ar' ? 'ل.س' : 'LS';
  });

  constructor() {
    // The row list is read at the time of leaving, so this renews the keys of the rows that are
    // still shown then.
    inject(DestroyRef).onDestroy(() => this.rows()?.forEach((row) => row.keys.renew()));
  }

  ngOnInit(): void {
    // The list marked as default, or else the first one. A failure counts as an empty answer, so
    // it costs the prices but does not keep the dialog from working.
    this.priceLists
      .getAll()
      .pipe(catchError(() => of([])))
      .subscribe((lists) => {
        this.defaultList = lists.find(({ isDefault }) => isDefault) ?? lists[0] ?? null;
      });
    // A failure is treated like a shop without services: everything is offered, rather than rows
    // staying null for good.
    this.products
      .getProducts(0, MOST_SERVICES, null, null, null, 'id', 'asc', null, 'service')
      .pipe(
        map(({ content }) => content.map(({ name }) => name)),
        catchError(() => of([])),
      )
      .subscribe((names) => this.offer(new Set(names.map(normalizeName))));
  }

  protected text(key: 'svcSuggestCreate' | 'svcSuggestSkipped', count: number): string {
    return fillText(this.texts.instant(key), { count });
  }

  protected toggleAll(): void {
    // Rows whose product exists already are left alone, since only their prices are still to be
    // saved.
    const rows = (this.rows() ?? []).filter((row) => !row.product());
    // Clears only if all of them are ticked. With two of three ticked the press selects the third,
    // and the next press clears all three.
    const isOn = !rows.every((row) => row.selected());
    for (const row of rows) row.selected.set(isOn);
  }

  protected create(): void {
    const wanted = this.wanted();
    // A second press during saving must not send the same rows again.
    if (this.saving() || !wanted.length) return;
    this.saving.set(true);
    this.error.set('');
    // One after the other: the first may create the category of all.
    from(wanted)
      .pipe(
        concatMap((row) => this.createOne(row)),
        toArray(),
      )
      .subscribe((answers) => {
        // toArray answers once, after the last row, so the button stays blocked until the whole
        // round is over.
        this.saving.set(false);
        if (answers.every(Boolean)) this.closed.emit(this.created);
        else this.showFailed(wanted.filter((row) => !row.isDone()));
      });
  }

  /**
   * Expects names that have been through normalizeName, as the suggested ones are compared in that
   * form. A match in either language is enough: a shop with " haircut" is not offered Haircut in
   * Arabic either.
   */
  private offer(existing: ReadonlySet<string>): void {
    const all = this.profile.suggestedServices;
    const missing = all.filter(
      ({ name }) => !existing.has(normalizeName(name.ar)) && !existing.has(normalizeName(name.en)),
    );
    this.skipped.set(all.length - missing.length);
    // The name is taken in the language of this moment; a later change of language does not rename
    // the rows.
    this.rows.set(missing.map(({ name }) => new SuggestedRow(name[this.texts.language()])));
  }

  /**
   * Creates the product and then its price, or just what is still missing from an earlier attempt.
   * The answer tells whether the row succeeded.
   */
  private createOne(row: SuggestedRow): Observable<boolean> {
    // Has to be read before store runs, because afterwards a product made now looks the same as
    // one from an earlier round.
    const wasCreated = !!row.product();
    const product = this.category().pipe(
      switchMap((categoryId) =>
        row.keys.once(
          this.products.createProduct({
            name: row.cleanName(),
            categoryId,
            description: '',
            costPrice: 0,
            openingQuantity: 0,
            baseUnit: 'piece',
            packagings: onlyIn('piece'),
            trackStock: false,
          }),
        ),
      ),
    );
    // Gives a list of requests, which is empty without a price list or with a price that is null,
    // 0 or negative. The price was typed in the display currency and is converted and rounded for
    // the base currency here.
    const prices = (packagingId: number) => {
      const price = row.price() ?? 0;
      if (!this.defaultList || price <= 0) return [];
      const body = {
        packagingId,
        price: this.money.roundForBaseStorage(this.money.toBase(price)),
        currency: this.money.getBaseCurrency(),
      };
      return [this.priceLists.upsertPackagingPrice(this.defaultList.id, body)];
    };
    // Once the product exists, only the prices can have failed, and the message must not suggest
    // that the service is missing.
    const refusal = (failure: unknown) =>
      row.product()
        ? this.texts.instant('productPricesNotSaved')
        : changeFailure(failure, this.texts, 'svcSuggestSomeFailed');
    return row.store(product, prices, refusal).pipe(
      tap(() => {
        // Counts a product even if its price was refused, and only in the round that made it. A
        // retry that just saves the price adds nothing.
        if (row.product() && !wasCreated) this.created++;
      }),
    );
  }

  /** Where services go that nobody has sorted. */
  private category(): Observable<number> {
    // Looks among the given categories only until an id is known. If creating the category fails
    // the id stays null, and the next row tries again.
    this.categoryId ??= uncategorisedCategory(this.categories())?.id ?? null;
    if (this.categoryId !== null) return of(this.categoryId);
    return this.categoryService.createCategory({ name: 'غير مصنف' }).pipe(
      map(({ id }) => id),
      tap((id) => (this.categoryId = id)),
    );
  }

  /** What remains is what can be tried again. */
  private showFailed(failed: readonly SuggestedRow[]): void {
    // Replaces all rows by the failed ones: those that are done disappear, and so do those that
    // were not ticked.
    const comma = this.texts.language() === 'ar' ? '، ' : ', ';
    const names = failed.map((row) => row.name()).join(comma);
    this.rows.set(failed);
    // Without an answer it may be there all the same; beside a service that is, the row says what is missing.
    const reason = failed.find((row) => !row.product())?.error();
    this.error.set(`${reason ?? this.texts.instant('svcSuggestSomeFailed')} ${names}`);
  }

  protected dismiss(): void {
    // Services may have been created before the user gives up: with one made and one failed this
    // reports 1, not 0.
    this.closed.emit(this.created);
  }
}
