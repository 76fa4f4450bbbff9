import { computed, inject, Service, signal } from '@angular/core';
import { distinctUntilChanged, filter, firstValueFrom, map } from 'rxjs';

import { ProductService } from '../data/product.service';
import { whenIdle } from '../run/when-idle';
import { byName } from '../text/by-name';
import { NewestReply } from '../server/newest-reply';
import { type CodedGoods, ProductIndex } from './product-index';
import { ScaleSettingsService } from '../settings/scale-settings.service';
import {
  applyStockChanges,
  shouldPoll,
  shouldRecheckBeforeRefusing,
  STOCK_POLL_MS,
} from './stock-sync';
import type { ProductLookupItem, StockChange } from '../records/catalogue';
import { steadyTime } from '../run/steady-time';
import { ConnectionStatusService } from '../server/connection-status.service';

/** Stock is followed all the time; the whole list, for changed names and prices, this often at most. */
const LIST_FRESH_MS = 60_000;

/** Longer than a page takes to open. */
const JUST_LOADED_MS = 5000;

/**
 * The products that the selling screens sell from, with their stock. Outlives the screens: a till
 * that comes back from another page, or loses the server, goes on with what it has.
 */
@Service()
export class SaleCatalogue {
  private readonly productService = inject(ProductService);
  private readonly connection = inject(ConnectionStatusService);

  private readonly scaleSettings = inject(ScaleSettingsService);

  private readonly index = signal(new ProductIndex([]));
  /** By name, with the stock as last heard of. */
  readonly products = computed(() => this.index().products);

  private readonly loadFailed = signal(false);
  /** There is nothing to sell from, and the last try to change that has failed. */
  readonly failed = computed(() => this.loadFailed() && this.products().length === 0);
  private readonly loadingSignal = signal(false);
  readonly catalogueLoading = this.loadingSignal.asReadonly();

  /** Carries the lines that are in no catalogue; none while the list is not there. */
  readonly miscItemProduct = computed(() => this.products().find(({ system }) => system) ?? null);

  private readonly loads = new NewestReply();
  private firstLoad: Promise<void> | null = null;
  private listLoadedAt = 0;
  /** A product was edited, or got a new price, since the list was loaded. */
  private isOutdated = false;
  private stockCursor: number | null = null;
  private stockPollInFlight = false;
  private stockPoll = Promise.resolve();
  private lastStockPollAt = 0;
  /** Whether each open screen is taking money for what it shows. */
  private readonly screens = new Set<() => boolean>();
  private timer: ReturnType<typeof setInterval> | undefined;

  constructor() {
    this.connection.status$
      .pipe(
        map(({ isOnline }) => isOnline),
        distinctUntilChanged(),
        filter((isOnline) => isOnline && this.screens.size > 0 && this.loadFailed()),
      )
      .subscribe(() => void this.loadProducts());
  }

  product(id: number | null): ProductLookupItem | null {
    return this.index().product(id);
  }

  /** Knows the labels of this shop's scale too. */
  findByCode(code: string): CodedGoods | null {
    return this.index().findByCode(code, this.scaleSettings.get());
  }

  search(...query: Parameters<ProductIndex['search']>): ProductLookupItem[] {
    return this.index().search(...query);
  }

  // The list

  /**
   * For a screen that opens: prices may have been changed on another page. Asked for twice, by the way
   * there and by the screen itself, it loads once.
   */
  openProducts(): void {
    const isFresh = steadyTime() - this.listLoadedAt < JUST_LOADED_MS;
    if (!this.catalogueLoading() && !isFresh) void this.loadProducts();
  }

  /** Done once there is a list, or the present try to get one has failed: a scan must not come too early. */
  async firstLoaded(): Promise<void> {
    await this.firstLoad;
  }

  /** Never fails; what was loaded before stays until there is something newer. */
  loadProducts(): Promise<void> {
    const load = this.load();
    if (this.products().length === 0) this.firstLoad = load;
    return load;
  }

  private async load(): Promise<void> {
    const isNewest = this.loads.next();
    this.loadingSignal.set(true);
    try {
      // The cursor first: what moves while the list is on its way comes with the next poll.
      const cursor = await firstValueFrom(this.productService.getStockChanges()).then(
        ({ serverTime }) => serverTime,
        (failure: { status?: number }) => {
          // A dead line will not bring the long list either.
          if (failure.status === 0) throw failure;
          return null;
        },
      );
      const products = await firstValueFrom(this.productService.getProductsForLookup());
      if (!isNewest()) return;
      this.stockCursor = cursor;
      this.lastStockPollAt = this.listLoadedAt = steadyTime();
      this.isOutdated = false;
      this.list([...products].sort(byName));
      this.loadFailed.set(false);
    } catch (error) {
      if (!isNewest()) return;
      console.error('Error loading products:', error);
      this.loadFailed.set(true);
    }
    this.loadingSignal.set(false);
  }

  private list(products: readonly ProductLookupItem[]): void {
    const index = new ProductIndex(products);
    this.index.set(index);
    // The first scan and the first letter should find everything prepared.
    whenIdle(() => index.findByCode(''));
    whenIdle(() => index.search(''));
    whenIdle(() => index.search('', 'name', 'barcode'));
  }

  // Stock

  /**
   * For as long as a selling screen is open. Returns the function that ends it. While the screen takes
   * money for prices out of the list, these stay as they are.
   */
  startStockSync(isPaying = () => false): () => void {
    // Each screen counts, whatever function it brings.
    const screen = () => isPaying();
    this.screens.add(screen);
    if (this.screens.size === 1) {
      this.timer = setInterval(this.poll, STOCK_POLL_MS);
      document.addEventListener('visibilitychange', this.poll);
    }
    return () => {
      this.screens.delete(screen);
      if (this.screens.size > 0) return;
      clearInterval(this.timer);
      document.removeEventListener('visibilitychange', this.poll);
    };
  }

  private readonly poll = (): void => {
    // A server that is still starting refuses the first list, and counts as there all the same.
    const lacksList = this.failed() && !this.catalogueLoading();
    if (lacksList && this.connection.getCurrentStatus().isOnline) void this.loadProducts();
    else void this.pollStockChanges().then(() => this.followEdits());
  };

  private followEdits(): void {
    const isDue = this.isOutdated && this.isListOld() && this.canPollStockNow();
    if (isDue && ![...this.screens].some((isPaying) => isPaying())) void this.loadProducts();
  }

  private isListOld(): boolean {
    return steadyTime() - this.listLoadedAt >= LIST_FRESH_MS;
  }

  canPollStockNow(): boolean {
    return (
      this.connection.getCurrentStatus().isOnline &&
      shouldPoll({
        documentHidden: document.hidden,
        cursor: this.stockCursor,
        inFlight: this.stockPollInFlight,
        loadingCatalogue: this.catalogueLoading(),
      })
    );
  }

  /** Brings in what moved in the stock; done when it is there or could not be had. */
  async pollStockChanges(): Promise<void> {
    if (!this.canPollStockNow()) return;
    this.stockPoll = this.askForStockChanges();
    await this.stockPoll;
  }

  private async askForStockChanges(): Promise<void> {
    this.stockPollInFlight = true;
    const { listLoadedAt } = this;
    try {
      const feed = await firstValueFrom(this.productService.getStockChanges(this.stockCursor));
      // A list loaded meanwhile is newer than this answer.
      if (listLoadedAt === this.listLoadedAt) {
        this.stockCursor = feed.serverTime;
        this.isOutdated ||= feed.changes.some(({ edited }) => edited);
        this.applyStockChanges(feed.changes);
      }
    } catch {
      // The next poll asks for the same changes.
    }
    this.stockPollInFlight = false;
    this.lastStockPollAt = steadyTime();
  }

  applyStockChanges(changes: readonly StockChange[]): void {
    const { products, needsReload, removedIds } = applyStockChanges(this.products(), changes);
    if (removedIds.length > 0) this.list(products);
    else this.index.update((index) => index.withStock(products));
    if (needsReload) void this.loadProducts();
  }

  /**
   * To be asked before goods are refused for lack of stock: true once there are newer figures, and
   * the question is worth asking again.
   */
  async recheckStockBeforeRefusing(): Promise<boolean> {
    // Two scans at once: the check that runs for the first answers for the second too.
    if (this.stockPollInFlight) {
      await this.stockPoll;
      return true;
    }
    const isWorthwhile = shouldRecheckBeforeRefusing(
      steadyTime(),
      this.lastStockPollAt,
      this.stockPollInFlight,
    );
    if (!isWorthwhile || !this.canPollStockNow()) return false;
    await this.pollStockChanges();
    return true;
  }

  /** After a sale: its stock at once, and now and then the names and prices. */
  async refresh(): Promise<void> {
    const isDue = this.isListOld() || this.stockCursor === null;
    await (isDue ? this.loadProducts() : this.pollStockChanges());
  }
}
