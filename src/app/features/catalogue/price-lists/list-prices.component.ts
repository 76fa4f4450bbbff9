/*
 * Lists the prices of one price list page by page and lets the user add, change or remove them.
 * `packagingPrices` holds the rows; the pages, the currency and the stored price of the chosen
 * packaging are derived from it. Searching or taking a row chooses a product, and `save` sends the
 * packaging and the typed price. After a save or removal the rows are loaded again, so that the
 * page follows the server.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Pencil, Tag, Trash2 } from 'lucide';
import { catchError, map, of } from 'rxjs';

import { PriceListService } from '../../../core/data/price-list.service';
import { ProductService } from '../../../core/data/product.service';
import { ProductIndex } from '../../../core/goods/product-index';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { PackagingPrice, PriceList, ProductLookupItem } from '../../../core/records/catalogue';
import type { CurrencyCode } from '../../../core/records/values';
import { takePresent } from '../../../core/server/error-text';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { RecordEdit } from '../../../ui/form/record-edit';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { FinderComponent } from '../../../ui/list/finder/finder.component';
import { PagerComponent } from '../../../ui/list/pager/pager.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import { StateComponent } from '../../../ui/state/state.component';
import { priceListName } from './price-list-name';

const MOST_FOUND = 50;
const PAGE_SIZE = 50;

/**
 * A price together with its currency; the price is null when the list has none for the packaging.
 */
interface ShownPrice {
  price: number | null;
  currency: CurrencyCode;
}

/** The prices of one list, packaging by packaging. */
@Component({
  selector: 'app-list-prices',
  imports: [
    BannerComponent,
    BusyComponent,
    DialogComponent,
    FieldComponent,
    FinderComponent,
    IconDirective,
    NumberDirective,
    PagerComponent,
    StateComponent,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './list-prices.component.html',
  styleUrl: './list-prices.component.css',
})
export class ListPricesComponent implements OnInit {
  protected readonly icons = { pencil: Pencil, trash2: Trash2 };

  readonly list = input.required<PriceList>();
  readonly closed = output();

  private readonly priceLists = inject(PriceListService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Tag;

  protected readonly heading = computed(
    () =>
      `${this.texts.instant('managePrices')} — ${priceListName(this.list(), this.texts.language())}`,
  );
  /** Null while they load for the first time. */
  protected readonly packagingPrices = signal<readonly PackagingPrice[] | null>(null);

  /**
   * Empty until the products arrive. The error is caught before the mapping, so a failed request
   * also ends in an empty index; uncaught, it would be thrown wherever the signal is read.
   */
  private readonly index = toSignal(
    inject(ProductService)
      .getProductsForLookup()
      .pipe(
        catchError(() => of([])),
        map((products) => new ProductIndex(products)),
      ),
    { initialValue: new ProductIndex([]) },
  );
  protected readonly query = signal('');
  protected readonly found = computed(() => this.index().search(this.query()).slice(0, MOST_FOUND));
  protected readonly product = signal<ProductLookupItem | null>(null);
  /**
   * The id as text, empty while nothing is chosen; `chosenIn` and `save` turn it back into a
   * number.
   */
  protected readonly packagingId = signal('');
  protected readonly price = signal<number | null>(null);
  /** As the page shows it. */
  private readonly shown = computed(() => this.chosenIn(this.packagingPrices() ?? []));
  protected readonly currency = computed(() => this.shown().currency);
  /** An amount says nothing without its currency, and so they are one field. */
  private readonly edit = new RecordEdit<readonly PackagingPrice[], { price: ShownPrice }>({
    read: (prices) => ({ price: this.chosenIn(prices) }),
    typed: () => ({ price: { price: this.price(), currency: this.currency() } }),
    show: (prices, { price }) => {
      // The rows must be set first: `shown` is derived from them, and the line below would
      // otherwise put the old price into the field.
      this.packagingPrices.set(prices);
      if (!price) this.price.set(this.shown().price);
    },
    names: {
      // What is typed counts in the currency that the price has by now.
      price: [
        'price',
        ({ price }) => (price === null ? [] : this.money.formatInCurrency(price, this.currency())),
      ],
    },
  });
  protected readonly saving = new FormSaving();

  /** Those of the chosen product, else all. */
  private readonly wantedPrices = computed(() => {
    const id = this.product()?.id;
    const all = this.packagingPrices() ?? [];
    return id === undefined ? all : all.filter(({ productId }) => productId === id);
  });
  protected readonly page = signal(0);
  /**
   * 120 prices make 3 pages, no prices make 0.
   */
  protected readonly totalPages = computed(() => Math.ceil(this.wantedPrices().length / PAGE_SIZE));
  protected readonly shownPrices = computed(() => {
    // Keeps the page within what exists when the rows become fewer: with 3 pages, page 5 starts at
    // row 100; with none, the index -1 is raised to 0.
    const first = Math.max(Math.min(this.page(), this.totalPages() - 1), 0) * PAGE_SIZE;
    return this.wantedPrices().slice(first, first + PAGE_SIZE);
  });

  ngOnInit(): void {
    this.loadPrices();
  }

  protected search(query: string): void {
    this.query.set(query);
    // Text equal to the chosen name keeps the choice; other text drops it, so no packaging stays
    // chosen behind a different search.
    if (query !== this.product()?.name) this.choose(null);
  }

  /** Goods that are sold in one way only leave nothing to choose. */
  protected choose(product: ProductLookupItem | null): void {
    this.product.set(product);
    this.page.set(0);
    if (product) this.query.set(product.name);
    const packagings = product?.packagings ?? [];
    this.packagingId.set(packagings.length === 1 ? String(packagings[0]!.id) : '');
  }

  protected take(row: PackagingPrice): void {
    // Goes first because `choose` resets the packaging; set earlier, the row's id would be lost
    // for a product with several packagings.
    this.choose(this.index().product(row.productId));
    this.packagingId.set(String(row.packagingId));
    this.price.set(row.price);
  }

  protected isValid(): boolean {
    // An empty price counts as -1 and fails, while 0 is a valid price.
    return !!this.packagingId() && (this.price() ?? -1) >= 0;
  }

  protected save(): void {
    if (!this.isValid()) return;
    // Hands the edit the rows as they are now, since `loadPrices` replaces them without telling
    // it.
    this.edit.follow(this.packagingPrices() ?? []);
    // Besides the new price the request carries `shown`, the stored price and currency on the
    // page, with a null price for a first one.
    const request = this.edit.save(() =>
      this.priceLists.upsertPackagingPrice(this.list().id, {
        packagingId: Number(this.packagingId()),
        price: this.price()!,
        shown: this.shown(),
      }),
    );
    this.saving.send(request, this.texts.instant('priceNotSaved'), () => {
      // Cleared here because `choose` with null resets the packaging but leaves the query alone.
      this.query.set('');
      this.choose(null);
      this.price.set(null);
      this.loadPrices();
    });
  }

  protected remove(row: PackagingPrice): void {
    // The row itself goes along with the ids, and rows handed back through `takePresent` replace
    // those on the page.
    const request = this.priceLists
      .deletePackagingPrice(this.list().id, row.packagingId, row)
      .pipe(takePresent((now: PackagingPrice[]) => this.packagingPrices.set(now)));
    this.saving.send(request, this.texts.instant('priceNotSaved'), () => this.loadPrices());
  }

  protected priceText({ price, currency }: PackagingPrice): string {
    return this.money.formatInCurrency(price, this.money.resolvePricingCurrency(currency));
  }

  /** The server keeps the currency of a price; a first one takes the product's. */
  private chosenIn(prices: readonly PackagingPrice[]): ShownPrice {
    const id = Number(this.packagingId());
    const stored = prices.find(({ packagingId }) => packagingId === id);
    // A stored price keeps its own currency even when the product's differs; the product's serves
    // only where no row exists.
    const own = stored ? stored.currency : this.product()?.pricingCurrency;
    return { price: stored?.price ?? null, currency: this.money.resolvePricingCurrency(own) };
  }

  private loadPrices(): void {
    this.priceLists.getPackagingPrices(this.list().id).subscribe({
      next: (prices) => this.packagingPrices.set(prices),
      // A failed first load yields an empty array and so ends the null state; a failed reload
      // keeps the rows already there.
      error: () => this.packagingPrices.update((prices) => prices ?? []),
    });
  }
}
