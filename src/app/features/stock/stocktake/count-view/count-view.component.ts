/*
 * Runs the screen where products are counted, from finding a row to sending the result. Codes
 * arrive from the scanner service or as keys typed into the search field, and both ways end in
 * `takeCode`, which puts the focus into the matching field. The counts themselves live in the
 * `StocktakeCount` of the `life` input; this class keeps only what concerns the screen. Rows are
 * drawn in blocks, and the product in hand keeps its block drawn. Sending goes through a PIN, then
 * a confirmation, and only then the post.
 */
import {
  afterNextRender,
  ApplicationRef,
  Component,
  computed,
  DOCUMENT,
  type ElementRef,
  inject,
  Injector,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import {
  Check,
  Eye,
  EyeOff,
  PackageSearch,
  Printer,
  RotateCcw,
  ScanBarcode,
  Search,
  X,
} from 'lucide';
import { debounceTime, filter, fromEvent } from 'rxjs';

import { ClientConfigService } from '../../../../core/config/client-config.service';
import { ConnectionStatusService } from '../../../../core/server/connection-status.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { NotificationService } from '../../../../core/notifications/notification.service';
import { formatQty, signedQty, signedText } from '../../../../core/numbers/numbers';
import { PinService } from '../../../../core/pin/pin.service';
import type { Category } from '../../../../core/records/catalogue';
import type { StocktakeSubmitRequest } from '../../../../core/records/stocktake';
import { BarcodeScannerService } from '../../../../core/scanning/barcode-scanner.service';
import { SCAN_ENDED_MS, TypedKeys } from '../../../../core/scanning/typed-keys';
import { PermissionsService } from '../../../../core/session/permissions.service';
import { ReceiptPrintService } from '../../../../printing/receipt-print.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { DialogStack } from '../../../../ui/dialog/dialog-stack';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { StateComponent } from '../../../../ui/state/state.component';
import { ConfirmStocktakeComponent } from '../confirm-stocktake/confirm-stocktake.component';
import { CountCodes, type CountField } from '../count-codes';
import type { StocktakeCountRow } from '../count-rows';
import { InSightDirective } from '../in-sight.directive';
import { PrintSheetComponent } from '../print-sheet/print-sheet.component';
import { BASE } from '../stocktake-count';
import type { StocktakeLife } from '../stocktake-life';

/** Products that are drawn together, once one of them comes near. */
const BLOCK_ROWS = 10;
/** Drawn from the start, before anybody knows what is in sight. */
const FIRST_BLOCKS = 2;

/** The counting itself: a row for each product, with fields for what lies on the shelf. */
@Component({
  selector: 'app-count-view',
  imports: [
    AmountComponent,
    BannerComponent,
    BusyComponent,
    ConfirmStocktakeComponent,
    IconDirective,
    InSightDirective,
    NumberDirective,
    PrintSheetComponent,
    StateComponent,
  ],
  templateUrl: './count-view.component.html',
  styleUrl: './count-view.component.css',
})
export class CountViewComponent {
  protected readonly icons = {
    check: Check,
    eye: Eye,
    eyeOff: EyeOff,
    printer: Printer,
    rotateCcw: RotateCcw,
    scanBarcode: ScanBarcode,
    search: Search,
    x: X,
  };

  readonly life = input.required<StocktakeLife>();
  readonly categories = input.required<readonly Category[]>();

  protected readonly texts = inject(TranslationService);
  private readonly money = inject(CurrencyService);
  private readonly pin = inject(PinService);
  private readonly connection = inject(ConnectionStatusService);
  private readonly notifications = inject(NotificationService);
  private readonly document = inject(DOCUMENT);
  private readonly injector = inject(Injector);
  protected readonly canPrint = inject(ReceiptPrintService).available;
  protected readonly isAdmin = inject(PermissionsService).isAdmin();
  protected readonly hasScanner = inject(ClientConfigService).isFeatureEnabled('barcode');

  protected readonly count = computed(() => this.life().count);
  protected readonly formatQty = formatQty;
  protected readonly signedQty = signedQty;
  protected readonly base = BASE;
  protected readonly noneFound = PackageSearch;

  /** Thousands of rows are drawn only where somebody looks. */
  protected readonly blocks = computed(() => {
    // With 25 visible rows there are three blocks, of 10, 10 and 5 rows. No rows give no blocks.
    const rows = this.count().visibleRows();
    return Array.from({ length: Math.ceil(rows.length / BLOCK_ROWS) }, (_, index) =>
      rows.slice(index * BLOCK_ROWS, (index + 1) * BLOCK_ROWS),
    );
  });
  /**
   * Numbers of the blocks reported as near by `see`. They are positions in the filtered list, not
   * tied to particular products.
   */
  private readonly blocksInSight = signal<ReadonlySet<number>>(new Set());

  protected readonly printSheetOpen = signal(false);
  /** What the confirmation asks about; null while it is closed. */
  protected readonly pendingSubmitItems = signal<StocktakeSubmitRequest['items'] | null>(null);

  private readonly search = viewChild.required<ElementRef<HTMLInputElement>>('search');
  private readonly keys = new TypedKeys();
  /**
   * Made in a field initialiser because `CountCodes` injects services itself. It gets a function
   * and not the count, as the required input `life` cannot be read yet at this point. Without the
   * barcode feature it is null and no code is ever found.
   */
  private readonly codes = this.hasScanner ? new CountCodes(() => this.count()) : null;
  /**
   * An arrow function, since it is handed on as a callback and still has to find `this`.
   */
  private readonly isCounted = (code: string) => !!this.codes?.find(code);

  constructor() {
    const dialogs = inject(DialogStack);
    const scanner = inject(BarcodeScannerService);
    // By its goods it tells a scan from the count that was typed right before it.
    scanner.takeOutOfTexts(this.isCounted);
    scanner.scanned
      .pipe(
        filter(() => !dialogs.isOpen()),
        takeUntilDestroyed(),
      )
      .subscribe(({ barcode }) => this.takeCode(barcode));
    // Some scanners end without Enter.
    toObservable(computed(() => this.count().searchTerm()))
      .pipe(
        debounceTime(SCAN_ENDED_MS),
        filter((term) => term !== '' && this.keys.isScan()),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.takeSearch());
    // The next key is for the goods, also where a timer comes too late. On the window: the scanner has to know
    // where it goes, as it may begin another code.
    const application = inject(ApplicationRef);
    // Capturing on the window comes before the handlers of the field itself, so the finished scan
    // is taken before the new key is dealt with.
    fromEvent<KeyboardEvent>(window, 'keydown', { capture: true })
      .pipe(
        filter((event) => event.target === this.search().nativeElement),
        filter((event) => this.keys.isAfterScan(event)),
        takeUntilDestroyed(),
      )
      .subscribe(() => {
        this.takeSearch();
        // `focusField` waits for the next drawing. Forcing it now moves the focus while the
        // keydown is still under way, so the character lands in the count field and not in the
        // search.
        application.tick();
      });
  }

  // Finding a product

  protected pressInSearch(event: KeyboardEvent): void {
    if (event.key === 'Enter') {
      event.preventDefault();
      this.takeSearch(event);
    } else {
      this.keys.press(event, this.search().nativeElement);
    }
  }

  /** A code leads to its product, a name to the first one found. */
  private takeSearch(enter?: KeyboardEvent): void {
    // Without Enter only a recognised code leads anywhere. With Enter, a term that is no code
    // falls back to the first visible row.
    const code = this.keys.codeAt(this.count().searchTerm(), this.isCounted, enter);
    const first = this.count().visibleRows()[0];
    if (code !== null) this.takeCode(code);
    else if (enter && first) this.focusField({ productId: first.productId, key: null });
  }

  /**
   * The search is cleared first, whether or not the code is known, so the next scan starts from an
   * empty field. An unknown code only brings up a warning.
   */
  private takeCode(code: string): void {
    this.clearSearch();
    const field = this.codes?.find(code);
    if (field) {
      // The row exists, as `CountCodes.find` returns only products that are in the count. It has
      // to be among the visible rows before it can take the focus.
      this.count().bringIntoView(this.count().row(field.productId)!);
      this.focusField(field);
    } else {
      const text = this.texts.instant('productNotFoundByBarcode');
      this.notifications.showToast(`${text}: ${code}`, 'warning');
    }
  }

  protected clearSearch(): void {
    // The term is held in three places: the key tracker, the input element and the signal. All
    // three have to be emptied together, or remains of the old code would mix with the next one.
    this.keys.text = '';
    // By hand: a whole scan can come and go between two drawings, and no binding would see it.
    this.search().nativeElement.value = '';
    this.count().searchTerm.set('');
  }

  protected chooseCategory(id: string): void {
    // The empty text is the choice of all categories and has to become null, because `Number('')`
    // would give category 0.
    this.count().selectedCategoryId.set(id === '' ? null : Number(id));
  }

  // The rows

  protected see(block: number, isInSight: boolean): void {
    this.blocksInSight.update((blocks) => {
      // A signal compares by identity, so changing the old set in place would not cause a new
      // drawing.
      const inSight = new Set(blocks);
      if (isInSight) inSight.add(block);
      else inSight.delete(block);
      return inSight;
    });
  }

  protected isDrawn(block: number, rows: readonly StocktakeCountRow[]): boolean {
    // The first two blocks cover 20 rows. A later one, such as block 7 with rows 70 to 79, is
    // drawn when it is near or holds the product in hand; without the latter, a scan could lead to
    // a field that does not exist.
    const inHand = this.count().inHand();
    return (
      block < FIRST_BLOCKS ||
      this.blocksInSight().has(block) ||
      rows.some(({ productId }) => productId === inHand)
    );
  }

  protected leaveRow(productId: number, event: FocusEvent): void {
    const row = event.currentTarget as HTMLElement;
    // Moving between the fields of one row, from the base unit to a packaging for example, does
    // not leave it. If the focus goes nowhere, `relatedTarget` is null and the row counts as left.
    if (row.contains(event.relatedTarget as Node | null)) return;
    // A scan has taken another one in hand: this one goes from the screen, and that must stay there.
    if (this.count().inHand() === productId) this.count().inHand.set(null);
  }

  protected focusNextRow(productId: number, event: Event): void {
    event.preventDefault();
    const rows = this.count().visibleRows();
    // After the last row there is no next one and the focus stays. If the current product has
    // dropped out of the visible rows, −1 + 1 leads to the first.
    const next = rows[rows.findIndex((row) => row.productId === productId) + 1];
    if (next) this.focusField({ productId: next.productId, key: null });
  }

  private focusField({ productId, key }: CountField): void {
    // Set before the focus is asked for: it makes `isDrawn` true for the block, so the next
    // drawing creates the row that `focus` then looks up.
    this.count().inHand.set(productId);
    const focus = () => {
      const row = this.document.getElementById(`count-${productId}`);
      // Without a key the selector matches the first input of the row; otherwise the one whose
      // `data-count` is the key of the base unit or a packaging.
      const name = key === null ? '' : `[data-count="${key}"]`;
      const field = row?.querySelector<HTMLInputElement>(`input${name}`);
      row?.scrollIntoView?.({ block: 'nearest' });
      // The row has just been scrolled by the shortest way, and a second scroll by the browser
      // would undo that. Selecting the content lets the next typed number replace it.
      field?.focus({ preventScroll: true });
      field?.select();
    };
    // This is also called from event handlers, outside an injection context, so the injector has
    // to be passed along.
    afterNextRender(focus, { injector: this.injector });
  }

  protected formatCost({ costPrice, pricingCurrency }: StocktakeCountRow): string {
    return this.money.formatProductPrice(costPrice, pricingCurrency);
  }

  /**
   * In the product's own pricing currency, whereas `formatTotal` writes the sum over all products
   * through the general money format.
   */
  protected formatImpact(row: StocktakeCountRow): string {
    const format = (size: number) => this.money.formatProductPrice(size, row.pricingCurrency);
    return signedText(this.count().impact(row), format);
  }

  protected formatTotal(): string {
    return signedText(this.count().totalImpact(), (size) => this.money.format(size));
  }

  // What the count leads to

  protected revealExpected(): void {
    // If the PIN is not given, the quantities stay hidden. The empty second handler keeps the
    // rejected promise from surfacing as an unhandled error.
    this.pin.requirePin('pinRequiredRevealExpected').then(
      () => this.count().showExpected.set(true),
      () => undefined,
    );
  }

  protected hideExpected(): void {
    this.count().showExpected.set(false);
  }

  protected resetActuals(): void {
    this.count().resetActuals();
    this.life().submitting.refuse('');
  }

  protected submit(): void {
    if (this.life().submitting.busy()) return;
    this.life().submitting.refuse('');
    // These items serve the check for changes and the confirmation; `answer` builds the list that
    // is posted. With nothing to send, neither the PIN nor the dialog comes up.
    const items = this.count().buildSubmitItems();
    if (items.length === 0) {
      this.life().submitting.refuse(this.texts.instant('stocktakeNoChanges'));
      return;
    }
    // The clock of this device may have been set since it last heard from the store.
    this.connection.checkConnection();
    // The confirmation opens only after the PIN. If that is refused, nothing is pending and the
    // counts stay as they are.
    this.pin.requirePin('pinRequiredStocktake').then(
      () => this.pendingSubmitItems.set(items),
      () => undefined,
    );
  }

  protected answer(isMeant: boolean): void {
    // Read before the dialog is closed, so that a second answer, which finds null here, posts
    // nothing.
    const isAsked = this.pendingSubmitItems() !== null;
    this.pendingSubmitItems.set(null);
    // Made anew: the question may have waited for a while.
    if (isMeant && isAsked) this.life().postReconciliation(this.count().buildSubmitItems());
  }
}
