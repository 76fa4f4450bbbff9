/*
 * Finds a product, loads its stock movements for a period and shows them in portions. Picking a
 * product, a change reported by `LostEntries` and an undone withdrawal all lead to `loadLedger`,
 * which drops an unfinished request and starts afresh. The visible rows and the set of undone
 * withdrawals derive from the `ledger` signal, so replacing it updates both. Printing first draws
 * every row.
 */
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  inject,
  Injector,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { History, Printer, X } from 'lucide';
import { catchError, EMPTY, map, of, type Subscription } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { LedgerService } from '../../../core/data/ledger.service';
import { ProductService } from '../../../core/data/product.service';
import { StockAdjustmentService } from '../../../core/data/stock-adjustment.service';
import { calendarDayKey, dateText } from '../../../core/days/days';
import { periodRange } from '../../../core/days/period-range';
import { ProductIndex } from '../../../core/goods/product-index';
import { reasonClass, reasonLabel } from '../../../core/goods/stock-reasons';
import { accountsTexts } from '../../../core/i18n/accounts-texts';
import { addTexts } from '../../../core/i18n/dictionary';
import { stockTexts } from '../../../core/i18n/stock-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { formatQty, signedQty, signedText } from '../../../core/numbers/numbers';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { ItemLedger, ItemLedgerEntry } from '../../../core/records/stock';
import type { DateTime, Day } from '../../../core/records/values';
import { LostEntries } from '../../../core/server/lost-entries';
import { PermissionsService } from '../../../core/session/permissions.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { InlineQuestionComponent } from '../../../ui/inline-question/inline-question.component';
import { SeenDirective } from '../../../ui/layer/seen.directive';
import {
  DayRangeComponent,
  type PeriodChoice,
} from '../../../ui/list/day-range/day-range.component';
import { FinderComponent } from '../../../ui/list/finder/finder.component';
import { BaseMoneyPipe } from '../../../ui/pipes/money.pipes';
import { ProductRowComponent } from '../../../ui/product-row/product-row.component';
import { StateComponent } from '../../../ui/state/state.component';
import { ReasonBarsComponent } from './reason-bars.component';

addTexts(stockTexts, accountsTexts);

/**
 * Limits the hits that are shown, not the search: all products are searched and the first 50
 * matches kept.
 */
const MOST_PRODUCTS = 50;
/** Movements drawn at first, and more each time the page is scrolled to their end. */
const ROWS_AT_ONCE = 100;

/** The stock card of one product: what it began with, every movement with its reason, and what is left. */
@Component({
  selector: 'app-item-ledger',
  imports: [
    AmountComponent,
    BannerComponent,
    BaseMoneyPipe,
    BusyComponent,
    DayRangeComponent,
    FieldComponent,
    FinderComponent,
    IconDirective,
    InlineQuestionComponent,
    ProductRowComponent,
    ReasonBarsComponent,
    SeenDirective,
    StateComponent,
  ],
  templateUrl: './item-ledger.component.html',
  styleUrl: './item-ledger.component.css',
})
export class ItemLedgerComponent {
  protected readonly icons = { printer: Printer, x: X };

  private readonly ledgers = inject(LedgerService);
  private readonly adjustments = inject(StockAdjustmentService);
  private readonly money = inject(CurrencyService);
  private readonly injector = inject(Injector);
  protected readonly texts = inject(TranslationService);
  private readonly isAdmin = inject(PermissionsService).isAdmin();
  /**
   * Read once on creation. When it is off, the products are not requested at all.
   */
  protected readonly hasItemLedger = inject(ClientConfigService).isFeatureEnabled('itemLedger');

  protected readonly productSearchTerm = signal('');
  /** Undefined while it is on its way. */
  private readonly allProducts = toSignal(
    this.hasItemLedger
      ? inject(ProductService)
          .getProductsCatalogForLookup()
          .pipe(
            catchError(() => of([])),
            map((products) => new ProductIndex(products ?? [])),
          )
      : EMPTY,
  );
  /**
   * A failed request becomes an empty index, so this still turns false and the search then finds
   * nothing.
   */
  protected readonly productsLoading = computed(() => !this.allProducts());
  protected readonly filteredProducts = computed(
    () =>
      this.allProducts()
        ?.search(this.productSearchTerm(), 'name', 'barcode')
        .slice(0, MOST_PRODUCTS) ?? [],
  );
  protected readonly selectedProduct = signal<ProductLookupItem | null>(null);

  protected readonly periods: readonly PeriodChoice[] = [
    'today',
    'thisWeek',
    'thisMonth',
    'lastMonth',
    'last30Days',
    'thisYear',
    'allTime',
    'custom',
  ];
  /**
   * First and last day of the range, worked out when the component is created. The preset and both
   * dates below start from it and so agree with each other.
   */
  private readonly thisYear = periodRange('thisYear', calendarDayKey(new Date()));
  protected readonly preset = signal<PeriodChoice | null>('thisYear');
  protected readonly startDate = signal<Day | ''>(this.thisYear[0]);
  protected readonly endDate = signal<Day | ''>(this.thisYear[1]);

  protected readonly ledger = signal<ItemLedger | null>(null);
  protected readonly loading = signal(false);
  protected readonly error = signal('');
  /**
   * The request under way, kept so that a newer one or a cleared product can cancel it.
   */
  private load?: Subscription;

  /**
   * Grows by scrolling or printing and returns to 100 with each load.
   */
  private readonly drawnRows = signal(ROWS_AT_ONCE);
  protected readonly movements = computed(
    () => this.ledger()?.movements.slice(0, this.drawnRows()) ?? [],
  );
  /** Movements whose goods were put back again. */
  private readonly undone = computed(
    () =>
      new Set(
        this.ledger()
          ?.movements.filter(({ reason }) => reason === 'OWNER_WITHDRAWAL_UNDO')
          .map(({ referenceId }) => referenceId),
      ),
  );

  protected readonly undoing = new FormSaving({ inList: true });
  protected readonly pendingUndoId = signal<number | null>(null);
  protected readonly undoingId = signal<number | null>(null);

  protected readonly icon = History;
  protected readonly formatQty = formatQty;
  protected readonly signedQty = signedQty;
  protected readonly reasonClass = reasonClass;

  constructor() {
    // `load` is replaced again and again, so the latest one is cancelled here by hand. The
    // function reads the field only when the component goes.
    inject(DestroyRef).onDestroy(() => this.load?.unsubscribe());
    // `takeUntilDestroyed` needs no argument here because a constructor is an injection context.
    // If no product is chosen, `loadLedger` returns without doing anything.
    inject(LostEntries)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => this.loadLedger());
  }

  // Which product

  protected pickProduct(product: ProductLookupItem): void {
    this.selectedProduct.set(product);
    // The search field shows the chosen name in place of what was typed.
    this.productSearchTerm.set(product.name);
    this.loadLedger();
  }

  protected clearProduct(): void {
    // After unsubscribing, neither callback of the request runs, so `loading` has to be set back
    // here or it would stay true.
    this.load?.unsubscribe();
    this.loading.set(false);
    this.error.set('');
    this.selectedProduct.set(null);
    this.productSearchTerm.set('');
    this.ledger.set(null);
  }

  protected stockOf({ quantityInStock, baseUnit }: ProductLookupItem): string {
    // A missing or unreadable quantity counts as 0, and a missing unit as "piece".
    return this.withUnit(formatQty(Number(quantityInStock) || 0), baseUnit || 'piece');
  }

  protected withUnit(quantity: string, unit: string): string {
    return `${quantity} ${this.texts.unitLabel(unit)}`;
  }

  // Its movements

  protected loadLedger(): void {
    const product = this.selectedProduct();
    const [from, to] = [this.startDate(), this.endDate()];
    // While a date is empty, as it may be in a half-filled range, nothing is loaded and what is on
    // the screen stays.
    if (!product || !from || !to) return;
    // An earlier product or period must not come in over this one.
    this.load?.unsubscribe();
    this.loading.set(true);
    this.error.set('');
    // Emptied at once, so the movements of the previous product do not stand under the new one
    // while it loads.
    this.ledger.set(null);
    this.drawnRows.set(ROWS_AT_ONCE);
    this.load = this.ledgers.getItemLedger(product.id, from, to).subscribe({
      next: (ledger) => {
        this.ledger.set(ledger);
        this.loading.set(false);
      },
      error: () => {
        this.error.set(this.texts.instant('errorLoadingLedger'));
        this.loading.set(false);
      },
    });
  }

  protected drawMore(): void {
    // From 100 to 200, then 300. Going past the last movement does no harm, since `slice` stops at
    // the end.
    this.drawnRows.update((rows) => rows + ROWS_AT_ONCE);
  }

  /**
   * The closing quantity can be held against the present stock only if the period ends today.
   * Closing 12 with 10 in stock is a mismatch for a period up to today, but not for one that ended
   * yesterday, as goods may have moved since.
   */
  protected reconciliationMismatch({
    endDate,
    closingQuantity,
    currentStock,
  }: ItemLedger): boolean {
    // Today is worked out at each call, so a page left open past midnight compares with the new
    // day.
    const isToday = endDate === calendarDayKey(new Date());
    // Converted first, so that "12.0" and "12" count as equal.
    return isToday && Number(closingQuantity) !== Number(currentStock);
  }

  protected reasonLabel(code: string): string {
    return reasonLabel(code, this.texts);
  }

  protected formatDateTime(time: DateTime): string {
    return dateText(time, 'dateTime');
  }

  protected formatValue(value: number): string {
    // Zero shows a dash instead of an amount. Other values go to `signedText`, which gets the
    // formatter for the base currency.
    return value ? signedText(value, (size) => this.money.formatBase(size)) : '—';
  }

  protected printLedger(): void {
    // `slice` up to Infinity takes all rows. Adding another 100 changes nothing, so all stay drawn
    // until the next load.
    this.drawnRows.set(Infinity);
    // Printing waits for the render that adds the rows; called directly, it would print only those
    // drawn before. The injector is passed because this runs outside an injection context.
    afterNextRender(() => window.print(), { injector: this.injector });
  }

  // Goods that an owner puts back

  protected canUndoOwnerWithdrawal({ id, reason }: ItemLedgerEntry): boolean {
    // An undo movement carries the id of its withdrawal as `referenceId`. Once one with
    // `referenceId` 7 is loaded, withdrawal 7 can no longer be undone. The set is built from all
    // loaded movements, not only from those drawn.
    return this.isAdmin && reason === 'OWNER_WITHDRAWAL' && !this.undone().has(id);
  }

  protected askUndo(id: number): void {
    this.undoing.refuse('');
    // There is one id for the whole list, so asking about another row closes the question on the
    // first.
    this.pendingUndoId.set(id);
  }

  protected confirmUndo(id: number): void {
    // Checked before the ids change, so a second click cannot move `undoingId` away from the row
    // being sent.
    if (this.undoing.busy()) return;
    this.pendingUndoId.set(null);
    // Kept apart from `pendingUndoId`: that one marks the row with an open question, this one the
    // row whose undo was sent.
    this.undoingId.set(id);
    this.undoing.send(
      this.adjustments.undoOwnerWithdrawal(id),
      this.texts.instant('errorUndoingOwnerWithdrawal'),
      () => this.loadLedger(),
    );
  }
}
