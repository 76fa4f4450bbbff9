/*
 * Keeps the filters, the order and the page size as signals and turns them into product requests.
 * The paged rows and the ticking of everything that matches go through the same private request,
 * so both see the same filters. A filter change drops the ticks and returns to the first page,
 * while a new sort direction returns to the first page and keeps them. Services are injected in
 * field initialisers and in the constructor, so an instance has to be created within an injection
 * context.
 */
import { computed, DestroyRef, inject, signal } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';

import { ProductService } from '../../../core/data/product.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type {
  Product,
  ProductKind,
  ProductRecipeFilter,
  ProductSortBy,
  ProductStockFilter,
} from '../../../core/records/catalogue';
import type { PagedResult } from '../../../core/records/server';
import { PagedList } from '../../../ui/list/paged-list';
import { ProductSelection } from './product-selection';

/** What the products page lists: its filters, the page of rows that fit them, and what is ticked. */
export class ProductList {
  private readonly products = inject(ProductService);
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  readonly searchQuery = signal('');
  /** As the choice holds it; empty for all. */
  readonly selectedCategoryId = signal('');
  readonly stockFilter = signal<string>('all');
  readonly recipeFilter = signal<string>('all');
  readonly sortBy = signal<string>('id');
  readonly sortOrder = signal<'asc' | 'desc'>('desc');
  readonly itemsPerPage = signal('10');

  readonly activeFilterCount = computed(
    () =>
      Number(this.selectedCategoryId() !== '') +
      Number(this.stockFilter() !== 'all') +
      Number(this.recipeFilter() !== 'all'),
  );

  /**
   * The callback reads the signals when a page is asked for, so a filter has to be set before the
   * list is told to load.
   */
  readonly paged = new PagedList((page) => this.request(page, Number(this.itemsPerPage())));
  /** The first and the last row of the page, counted from 1. */
  readonly shownRange = computed(() => {
    // Pages count from 0: page 2 at 10 per page with 7 rows gives 21 and 27. An empty first page
    // gives 1 and 0.
    const first = this.paged.page() * Number(this.itemsPerPage());
    return [first + 1, first + this.paged.rows().length] as const;
  });

  readonly selection = new ProductSelection();
  readonly selectedOnPage = computed(
    () => this.paged.rows().filter(({ id }) => this.selection.has(id)).length,
  );
  readonly selectingAllMatching = signal(false);
  private matching?: Subscription;

  constructor(private readonly kind: ProductKind | null) {
    inject(DestroyRef).onDestroy(() => this.matching?.unsubscribe());
  }

  /** What was ticked among other products is not meant any more. */
  onFilterChange(): void {
    this.clearSelection();
    this.paged.first();
  }

  toggleSortOrder(): void {
    this.sortOrder.update((order) => (order === 'asc' ? 'desc' : 'asc'));
    this.paged.first();
  }

  clearFilters(): void {
    this.searchQuery.set('');
    this.selectedCategoryId.set('');
    this.stockFilter.set('all');
    this.recipeFilter.set('all');
    this.sortBy.set('id');
    this.sortOrder.set('desc');
    this.onFilterChange();
  }

  togglePageSelected(isOn: boolean): void {
    this.selection.set(
      this.paged.rows().map(({ id }) => id),
      isOn,
    );
  }

  selectAllMatching(): void {
    // A second click while a request runs is ignored, and with nothing found there is no request
    // of size 0.
    if (this.selectingAllMatching() || !this.paged.totalElements()) return;
    this.selectingAllMatching.set(true);
    // Fetches the matches as one page as large as the total: with 30 matches it asks for page 0 of
    // size 30.
    this.matching = this.request(0, this.paged.totalElements()).subscribe({
      next: ({ content }) => {
        this.selectingAllMatching.set(false);
        this.selection.set(
          content.map(({ id }) => id),
          true,
        );
      },
      error: () => {
        this.selectingAllMatching.set(false);
        this.notifications.showToast(this.texts.instant('failedToLoadProducts'), 'critical');
      },
    });
  }

  clearSelection(): void {
    // Unsubscribing comes first, or a late reply would tick products again after the clearing.
    // Neither callback runs after that, so the flag is reset here.
    this.matching?.unsubscribe();
    this.selectingAllMatching.set(false);
    this.selection.clear();
  }

  private request(page: number, size: number): Observable<PagedResult<Product>> {
    // An empty category turns into 0 and then into null, which stands for no category.
    return this.products.getProducts(
      page,
      size,
      this.searchQuery().trim(),
      Number(this.selectedCategoryId()) || null,
      this.stockFilter() as ProductStockFilter,
      this.sortBy() as ProductSortBy,
      this.sortOrder(),
      this.recipeFilter() as ProductRecipeFilter,
      this.kind,
    );
  }
}
