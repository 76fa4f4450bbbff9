/*
 * Puts the products page together: the route's data fixes the kind of product and the headings,
 * and the query parameters start the first load. Rows, filters and ticks live in the product list,
 * while a signal for each dialog says whether it is open and for what. Saved dialogs, imports and
 * reported catalogue changes lead to a reload, which asks again for the rows, the categories and
 * the inventory value. A new stock figure can be written into a loaded row without waiting for
 * that.
 */
import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { Camera, ListPlus, Percent, Plus, Sparkles } from 'lucide';
import { catchError, EMPTY, Subject, switchMap, throttleTime } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { CatalogueChanges } from '../../../core/data/catalogue-changes';
import { CategoryService } from '../../../core/data/category.service';
import { ProductService } from '../../../core/data/product.service';
import { dateText } from '../../../core/days/days';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts, type TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { PinService } from '../../../core/pin/pin.service';
import type {
  BulkPriceUpdateResult,
  Category,
  Product,
  ProductKind,
} from '../../../core/records/catalogue';
import { NotificationService } from '../../../core/notifications/notification.service';
import { PermissionsService } from '../../../core/session/permissions.service';
import { CameraScannerService } from '../../../core/scanning/camera-scanner.service';
import { byName } from '../../../core/text/by-name';
import { ShopProfileService } from '../../../shell/navigation/shop-profile.service';
import { QuickActionsService } from '../../quick-actions/quick-actions.service';
import type { RouteData } from '../../../shell/routing/route-data';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BarcodeCameraModalComponent } from '../../../ui/barcode-camera/barcode-camera-modal.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { TextDirective } from '../../../ui/form/text.directive';
import { PageHelpBannerComponent } from '../../../ui/help-banner/page-help-banner.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ImportResultComponent } from '../../../ui/import-progress/import-result.component';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { MoneyPipe } from '../../../ui/pipes/money.pipes';
import { BatchAddComponent } from '../batch-add/batch-add.component';
import { BulkPriceUpdateModalComponent } from '../bulk-prices/bulk-price-update-modal.component';
import { ProductModalComponent } from '../product-dialog/product-modal.component';
import { displayStock, effectiveStock, isStockShown, stockTone, unitOf } from '../stock-text';
import { SuggestedServicesComponent } from '../suggested-services/suggested-services.component';
import { FileButtonsComponent } from './file-buttons.component';
import type { ProductAction, ProductTask } from './product-actions';
import { ProductFiles } from './product-files';
import { ProductFiltersComponent } from './product-filters.component';
import { ProductList } from './product-list';
import { ProductTaskComponent } from './product-task.component';
import { RowActionsComponent } from './row-actions.component';

// Runs once when the module is loaded, so these texts are registered before the component looks up
// a key.
addTexts(catalogueTexts);

/**
 * Strings, because the page size signal of the list holds strings. Its starting value '10' has to
 * be among them.
 */
const PAGE_SIZES = ['10', '50', '100'] as const;
/** Saving many products at once loads the list only now and then. */
const RELOAD_PAUSE_MS = 500;

/** Title, subtitle and the name of the add button. */
const HEADINGS: Record<ProductKind | 'all', readonly [TextKey, TextKey, TextKey]> = {
  all: ['products', 'manageAndViewProducts', 'addProduct'],
  service: ['navServices', 'servicesSubtitle', 'addService'],
  goods: ['navSalonGoods', 'salonGoodsSubtitle', 'addSalonGood'],
};

/** Everything that the shop sells, and what can be done with it; on some routes only its services or goods. */
@Component({
  selector: 'app-products',
  imports: [
    AmountComponent,
    BannerComponent,
    BarcodeCameraModalComponent,
    BatchAddComponent,
    BulkPriceUpdateModalComponent,
    BusyComponent,
    FileButtonsComponent,
    IconDirective,
    ImportResultComponent,
    ListFrameComponent,
    MoneyPipe,
    PageHelpBannerComponent,
    ProductFiltersComponent,
    ProductModalComponent,
    ProductTaskComponent,
    RowActionsComponent,
    SuggestedServicesComponent,
    TextDirective,
  ],
  templateUrl: './products.component.html',
  styleUrls: ['../suggestion-card.css', './products.component.css'],
})
export class ProductsComponent {
  protected readonly icons = {
    camera: Camera,
    listPlus: ListPlus,
    percent: Percent,
    plus: Plus,
    sparkles: Sparkles,
  };

  protected readonly texts = inject(TranslationService);
  protected readonly money = inject(CurrencyService);
  protected readonly config = inject(ClientConfigService);
  protected readonly camera = inject(CameraScannerService);
  private readonly products = inject(ProductService);
  private readonly categoryService = inject(CategoryService);
  private readonly pin = inject(PinService);
  private readonly notifications = inject(NotificationService);
  private readonly permissions = inject(PermissionsService);
  private readonly route = inject(ActivatedRoute);

  /**
   * Read once from the snapshot: kind, headings and list stay as they are for as long as this
   * instance lives.
   */
  private readonly data: RouteData = this.route.snapshot.data;
  protected readonly productKind = this.data.productKind ?? null;
  protected readonly isServices = this.productKind === 'service';
  private readonly headings = HEADINGS[this.productKind ?? 'all'];
  /**
   * A title or subtitle given by the route wins over the one for the kind. The add button has no
   * such override.
   */
  protected readonly pageTitleKey = this.data.titleKey ?? this.headings[0];
  protected readonly pageSubtitleKey = this.data.subtitleKey ?? this.headings[1];
  protected readonly addButtonKey = this.headings[2];

  /**
   * Needs the kind, so it has to stay below that field: initialisers run from top to bottom. Being
   * one of them also gives the list the injection context it needs.
   */
  protected readonly list = new ProductList(this.productKind);
  protected readonly files = new ProductFiles(() => this.reload());
  protected readonly pageSizes = PAGE_SIZES;

  /**
   * One signal to fetch both the categories and the inventory value. It does not replay, so the
   * two `toSignal` calls below, which subscribe at once, must come before the first `next()` in
   * the constructor.
   */
  private readonly asked = new Subject<void>();
  /** A failure leaves the ones before. */
  private readonly allCategories = toSignal(
    this.asked.pipe(
      switchMap(() => this.categoryService.getAllCategories().pipe(catchError(() => EMPTY))),
    ),
    { initialValue: [] as Category[] },
  );
  /**
   * Sorts a copy, since `sort` works in place and would alter the array that the signal holds.
   */
  protected readonly categories = computed(() => [...this.allCategories()].sort(byName));
  /**
   * Undefined until the first reply. The error is caught inside `switchMap`, so a failed request
   * keeps the last value and the next ask still works. A newer ask drops the reply to an older
   * one.
   */
  protected readonly inventoryValue = toSignal(
    this.asked.pipe(
      switchMap(() => this.products.getInventoryValue().pipe(catchError(() => EMPTY))),
    ),
  );

  /** What the product dialog holds while it is open: a product to edit, or none for a new one. */
  protected readonly productModal = signal<{ product: Product | null } | null>(null);
  /**
   * Null while no dialog from a row's menu is open.
   */
  protected readonly task = signal<ProductTask | null>(null);
  protected readonly showCameraScanner = signal(false);
  protected readonly showBatchModal = signal(false);
  protected readonly showSuggestedServices = signal(false);
  /** What the price dialog is open for: chosen products, or none to choose a category there. */
  protected readonly bulkPriceProductIds = signal<readonly number[] | null>(null);
  /**
   * The shop profile is injected on the services route alone, because `&&` stops before it
   * elsewhere. The answer is taken once and does not follow later changes.
   */
  protected readonly canSuggestServices =
    this.isServices && inject(ShopProfileService).suggestedServices.length > 0;
  /** The shop offers no service yet. */
  protected readonly showSuggestServicesCard = computed(
    () =>
      this.canSuggestServices &&
      this.list.paged.loadedOnce() &&
      !this.list.paged.loading() &&
      !this.list.paged.totalElements() &&
      !this.list.searchQuery().trim(),
  );

  /**
   * A template reaches just the members of its class, so the imported functions are repeated as
   * fields.
   */
  protected readonly displayStock = displayStock;
  protected readonly effectiveStock = effectiveStock;
  protected readonly isStockShown = isStockShown;
  protected readonly stockTone = stockTone;
  protected readonly unitOf = unitOf;

  /**
   * Order matters here: the query is handled first, then categories and value are asked for, then
   * changes are listened to. Reported changes are throttled at both ends, so changes at 0, 100 and
   * 200 ms reload at 0 and at 500 ms. Without the trailing one the last change could stay unseen.
   */
  constructor() {
    // Emits the present parameters on subscribing, so this makes the first load too and no
    // separate one is needed. Later navigation to the same page comes through here again.
    this.route.queryParamMap.pipe(takeUntilDestroyed()).subscribe((query) => {
      const search = query.get('search');
      if (search === null) {
        // Without the parameter the text already in the search box stays and is used for the load.
        this.list.paged.load();
      } else {
        // A plus stands for a space here: 'milk+powder' searches for 'milk powder'. The text is
        // set before the filter change is announced, since the request reads it from the signal.
        this.list.searchQuery.set(search.replaceAll('+', ' '));
        this.list.onFilterChange();
      }
    });
    this.asked.next();
    // Also from dialogs that were closed before the reply came.
    inject(CatalogueChanges)
      .changes$.pipe(
        throttleTime(RELOAD_PAUSE_MS, undefined, { leading: true, trailing: true }),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.reload());
    // This subscription is not bound to the component by an operator like the ones above, so it is
    // ended by hand. Otherwise the quick action would still reach a destroyed page.
    const addProduct = inject(QuickActionsService).on('addProduct', () => this.openAddModal());
    inject(DestroyRef).onDestroy(() => addProduct.unsubscribe());
  }

  protected reload(): void {
    // Filters and ticks are left alone, so a reload after a correction does not lose what was
    // chosen.
    this.list.paged.load();
    this.asked.next();
  }

  protected formatDate(time: string | null): string {
    return dateText(time, 'date', '-');
  }

  /** With the month as a word: nobody shall take the twelfth of January for the first of December. */
  protected expiryText(day: string): string {
    return dateText(day, 'medium');
  }

  /** Of the unit that it is usually sold in. */
  protected sellingPriceFor({ packagings }: Product): { price: string; unit: string } | null {
    // Without a default packaging the first one counts. An empty list gives undefined, which the
    // next line turns into no price.
    const packaging = packagings.find(({ isDefault }) => isDefault) ?? packagings[0];
    // The loose comparison catches a product without packagings as well as a price that is null or
    // undefined. A price of 0 passes and is shown.
    if (packaging?.retailPrice == null) return null;
    const { retailPrice, priceCurrency, name } = packaging;
    return { price: this.money.formatProductPrice(retailPrice, priceCurrency), unit: name };
  }

  protected isPricedApart({ pricingCurrency }: Product): boolean {
    // A product without a currency of its own counts as priced in the base currency.
    return !!pricingCurrency && pricingCurrency !== this.money.getBaseCurrency();
  }

  protected selectAllText(): string {
    return fillText(this.texts.instant('selectAllMatching'), {
      count: this.list.paged.totalElements(),
    });
  }

  protected openAddModal(): void {
    this.productModal.set({ product: null });
  }

  protected openEditProductModal(product: Product): void {
    this.productModal.set({ product });
  }

  protected onProductModalSaved(): void {
    // Closes the dialog at once and does not wait for the reloaded rows.
    this.productModal.set(null);
    this.reload();
  }

  /**
   * Opens the dialog for a menu entry, after the PIN where the action names a title for the
   * prompt. Actions without one open straight away.
   */
  protected async start(action: ProductAction, product: Product): Promise<void> {
    try {
      if (action.pinTitleKey) await this.pin.requirePin(action.pinTitleKey);
    } catch {
      // A rejected PIN request ends here without a message, and the task stays as it was.
      return;
    }
    // Set after the wait, so the dialog does not appear behind the PIN prompt.
    this.task.set({ action, product });
  }

  protected canUpdatePrices(): boolean {
    // Both must hold: the feature is switched on for this client and the user is an admin.
    return this.config.isFeatureEnabled('bulkPriceUpdate') && this.permissions.isAdmin();
  }

  protected onBulkPriceSaved({ productsAffected, priceRowsUpdated }: BulkPriceUpdateResult): void {
    this.bulkPriceProductIds.set(null);
    // Also stops a running request to select everything that matches, which would otherwise tick
    // products again after the update.
    this.list.clearSelection();
    // The number of price rows decides, not the number of products: 3 products with 0 changed rows
    // still give the warning.
    if (priceRowsUpdated > 0) {
      const values = { products: productsAffected, rows: priceRowsUpdated };
      const text = fillText(this.texts.instant('bulkPriceResultToast'), values);
      this.notifications.showToast(text, 'info');
    } else {
      const text = this.texts.instant('bulkPriceZeroUpdatedWarning');
      this.notifications.showToast(text, 'warning', 8000);
    }
  }

  /** Shown before the list comes anew. */
  protected showStock(id: number, quantityInStock: number): void {
    // Replaces the matching row with a copy that has the new quantity and hands the others back
    // unchanged. If the product is not among the loaded rows, nothing changes.
    this.list.paged.change((row) => (row.id === id ? { ...row, quantityInStock } : row));
  }

  protected onCameraScan(code: string): void {
    this.showCameraScanner.set(false);
    // The code becomes the search text. The other filters stay in force, so a scanned product
    // outside the chosen category is not looked for elsewhere.
    this.list.searchQuery.set(code);
    this.list.onFilterChange();
  }
}
