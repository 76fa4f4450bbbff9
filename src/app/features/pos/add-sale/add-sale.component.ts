/*
 * Ties the sale kept in `SaleScreen` to the browser page: keys, scanned codes, focus, scrolling
 * and the address bar. The constructor starts the background work and the subscriptions, and what
 * it starts there is tied to the life of the component. Effects that run after rendering follow
 * the cart, the currency and the lines, then move the focus or the scroll position to match.
 * Finished sales and withdrawn goods are passed on to the parent through `saleCompleted`.
 */
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  DestroyRef,
  ElementRef,
  inject,
  Injector,
  output,
  untracked,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { BanknoteArrowDown, Package, Plus, ScanBarcode, Tag, Wallet, X } from 'lucide';
import { delay, fromEvent } from 'rxjs';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { todayByClock } from '../../../core/days/today';
import { addTexts } from '../../../core/i18n/dictionary';
import { posTexts } from '../../../core/i18n/pos-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { platformKind } from '../../../core/run/run-settings';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { ComingDialogComponent } from '../../../ui/dialog/coming-dialog.component';
import { DialogStack } from '../../../ui/dialog/dialog-stack';
import { DayFieldComponent } from '../../../ui/day-field/day-field.component';
import { CurrencySwitchComponent } from '../../../shell/top-bar/currency-switch/currency-switch.component';
import { QuickActionsService } from '../../quick-actions/quick-actions.service';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ContributeCapitalModalComponent } from '../../cash-dialogs/contribute-capital/contribute-capital-modal.component';
import { ExpenseModalComponent } from '../../cash-dialogs/expense/expense-modal.component';
import { OwnerGoodsWithdrawalModalComponent } from '../../cash-dialogs/owner-goods/owner-goods-withdrawal-modal.component';
import { ClientPickerComponent } from '../client-picker/client-picker.component';
import { ScanMessageComponent } from '../scan-message.component';
import { sellScans } from '../sell-scans';
import { TargetTotalDialogComponent } from '../target-total-dialog/target-total-dialog.component';
import { BarcodeBarComponent } from './barcode-bar/barcode-bar.component';
import { CameraScanComponent } from './camera-scan/camera-scan.component';
import { CartLineComponent } from './cart-line/cart-line.component';
import { CartTabsComponent } from './cart-tabs/cart-tabs.component';
import { ConfirmSaleDialogComponent } from './confirm-sale-dialog/confirm-sale-dialog.component';
import { PriceWarningDialogComponent } from './price-warning-dialog/price-warning-dialog.component';
import { SaleScreen } from './sale-screen';
import { SaleKeys } from './sale-keys';
import { SuccessCardComponent } from './success-card/success-card.component';
import { TotalsColumnComponent } from './totals-column/totals-column.component';
import { WorkerBarComponent } from './worker-bar/worker-bar.component';

addTexts(posTexts);

/** By then a cart that has come back stands on the screen. */
const REDRAWN_MS = 60;

/** The till: a cart is filled, paid and sent. What it does is in `SaleScreen`; here it meets the page. */
@Component({
  selector: 'app-add-sale',
  imports: [
    BannerComponent,
    BarcodeBarComponent,
    CameraScanComponent,
    CartLineComponent,
    CartTabsComponent,
    ClientPickerComponent,
    ComingDialogComponent,
    ConfirmSaleDialogComponent,
    ContributeCapitalModalComponent,
    CurrencySwitchComponent,
    DayFieldComponent,
    ExpenseModalComponent,
    IconDirective,
    OwnerGoodsWithdrawalModalComponent,
    PriceWarningDialogComponent,
    ScanMessageComponent,
    SuccessCardComponent,
    TargetTotalDialogComponent,
    TotalsColumnComponent,
    WorkerBarComponent,
  ],
  providers: [SaleScreen],
  templateUrl: './add-sale.component.html',
  styleUrl: './add-sale.component.css',
})
export class AddSaleComponent {
  protected readonly icons = {
    banknoteArrowDown: BanknoteArrowDown,
    package: Package,
    plus: Plus,
    scanBarcode: ScanBarcode,
    tag: Tag,
    wallet: Wallet,
    x: X,
  };

  /** Money or goods have moved: whoever shows the figures of the day reads them anew. */
  readonly saleCompleted = output();

  /**
   * Provided by this component, so each till has its own, and child components such as the barcode
   * bar inject the same one. A second provider further down would split the sale in two.
   */
  protected readonly sale = inject(SaleScreen);
  protected readonly texts = inject(TranslationService);
  protected readonly today = todayByClock();
  protected readonly config = inject(ClientConfigService);
  protected readonly currency = inject(CurrencyService);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  protected readonly isMobileTill = platformKind() === 'android';

  constructor() {
    const { sale } = this;
    const leaving = inject(DestroyRef);
    // `startStockSync` and `heldCarts.start` both return the function that stops them, which is
    // registered here to run when the till is left. `showConfirmationModal` is handed over
    // uncalled, so the sync can read its value later.
    leaving.onDestroy(sale.catalogue.startStockSync(sale.checkout.showConfirmationModal));
    sale.catalogue.openProducts();
    leaving.onDestroy(sale.heldCarts.start());

    const keys = new SaleKeys(sale, inject(DialogStack));
    // Not as a listener of the component, which would draw it anew for every key.
    fromEvent<KeyboardEvent>(document, 'keydown')
      .pipe(takeUntilDestroyed())
      .subscribe((event) => keys.onGlobalKeydown(event));

    sellScans(sale.scanning);
    this.sellPendingBarcode();

    // A request that came before there was a till waits for this.
    const newSale = inject(QuickActionsService).on('newSale', () => sale.focusProductSearch());
    // Otherwise a later request for a new sale would still reach the search of a till that is
    // gone.
    leaving.onDestroy(() => newSale.unsubscribe());

    // `takeUntilDestroyed()` without an argument needs the injection context, so these
    // subscriptions have to be made directly in the constructor.
    sale.checkout.completed.pipe(takeUntilDestroyed()).subscribe(() => this.saleCompleted.emit());
    // The delay stands before `takeUntilDestroyed`, so a scroll still waiting when the till is
    // left is dropped. The other way round it would run after all.
    sale.checkout.stockRefused
      .pipe(delay(REDRAWN_MS), takeUntilDestroyed())
      .subscribe(() => this.scrollToFirstShortLine());
    // Fetched now because the effect below calls `afterNextRender` outside the injection context.
    const injector = inject(Injector);
    afterRenderEffect(() => {
      // Both values are read only so that the effect runs again when the cart or the currency
      // changes; the results aren't used.
      sale.cart.id();
      this.currency.getModeValue();
      afterNextRender(() => this.letGo(), { injector });
    });
    // One effect for each source: the line filled last and the line opened from the search. In a
    // single effect a change of one would also scroll to the other.
    for (const lineId of [() => sale.lines.lastFilled()?.lineId, sale.search.openLineId]) {
      afterRenderEffect(() => {
        // The only read that is tracked. `showLine` reads the lines of the cart, which would
        // otherwise run this at each change to them.
        const id = lineId();
        // Only then: the list stays where it is while the cashier changes another line.
        untracked(() => this.showLine(id));
      });
    }
  }

  protected onOwnerGoodsWithdrawalSaved(): void {
    // Fetches the new stock now instead of waiting for the regular sync. It isn't awaited, so the
    // parent hears of the withdrawal right away.
    void this.sale.catalogue.pollStockChanges();
    this.saleCompleted.emit();
  }

  /** What was scanned on another page led here. */
  private sellPendingBarcode(): void {
    const barcode = inject(ActivatedRoute).snapshot.queryParamMap.get('barcode');
    // Covers a missing parameter and an empty one; the address is then left alone.
    if (!barcode) return;
    // Must not be awaited: `inject(Router)` below works only while the constructor is still
    // running. Null with 'merge' then takes just `barcode` out of the address and keeps the other
    // parameters.
    void this.sale.scanning.handleScannedBarcode(barcode);
    // Left in the address, a reload would sell it again.
    void inject(Router).navigate([], {
      queryParams: { barcode: null },
      queryParamsHandling: 'merge',
      replaceUrl: true,
    });
  }

  /** The next Enter must not press again what belonged to another cart. */
  private letGo(): void {
    const { activeElement } = document;
    // Focus outside this component, in the surrounding page for instance, is left where it is.
    const isOurs = activeElement instanceof HTMLElement && this.host.contains(activeElement);
    // The barcode field is the exception: it keeps the focus so that the next code can be scanned
    // or typed straight away.
    if (isOurs && activeElement.id !== 'barcode-bar') activeElement.blur();
  }

  private scrollToFirstShortLine(): void {
    const { cart, stock } = this.sale;
    // Takes the first such line in the order of the cart. If none is over its stock any more, the
    // id is undefined and `showLine` does nothing.
    const shortLine = cart.lines().find((line) => stock.isQtyOverStock(line));
    this.showLine(shortLine?.id, { block: 'center', behavior: 'smooth' });
  }

  /** Goods may have come to a line that is out of sight. */
  private showLine(
    lineId: number | null | undefined,
    where: ScrollIntoViewOptions = { block: 'nearest' },
  ): void {
    const index = this.sale.cart.lines().findIndex(({ id }) => id === lineId);
    document.getElementById(`item-row-${index}`)?.scrollIntoView?.(where);
  }
}
