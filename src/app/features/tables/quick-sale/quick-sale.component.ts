/*
 * Draws the touch till and joins its parts: the cards, the cart, the scanner and the checkout. The
 * cart and its rules live in `QuickSale`, which this component provides, so the rows below it
 * share the same cart. Scans first take the focus out of an edited line and then reach the cart;
 * what the cart reports as just added comes back after rendering as a scroll to the top or a glow
 * on the bar. The only state kept here is whether the cart sheet of a phone is open.
 */
import {
  afterRenderEffect,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ChevronUp, Printer, ScanBarcode } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { posTexts } from '../../../core/i18n/pos-texts';
import { printingTexts } from '../../../core/i18n/printing-texts';
import { tablesTexts } from '../../../core/i18n/tables-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { mediaQuery } from '../../../core/run/media-query';
import { PermissionsService } from '../../../core/session/permissions.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogStack } from '../../../ui/dialog/dialog-stack';
import { FitViewportDirective } from '../../../ui/fit-viewport/fit-viewport.directive';
import { FullscreenToggleComponent } from '../../../ui/fullscreen/fullscreen-toggle.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { CameraScanComponent } from '../../pos/add-sale/camera-scan/camera-scan.component';
import { WorkerBarComponent } from '../../pos/add-sale/worker-bar/worker-bar.component';
import { MiscItemDialogComponent } from '../../pos/misc-item-dialog/misc-item-dialog.component';
import { OrderPanelComponent } from '../../pos/order-panel/order-panel.component';
import { ScanMessageComponent } from '../../pos/scan-message.component';
import { sellScans } from '../../pos/sell-scans';
import { TargetTotalDialogComponent } from '../../pos/target-total-dialog/target-total-dialog.component';
import { CheckoutDialogComponent } from '../checkout/checkout-dialog.component';
import { QuickPickGridComponent } from '../quick-pick-grid/quick-pick-grid.component';
import { WeighingDialogComponent } from '../weighing-dialog/weighing-dialog.component';
import { makeRoomForBar } from '../action-bar';
import { QuickSale } from './quick-sale';
import { QuickSaleLineComponent } from './quick-sale-line/quick-sale-line.component';

// Runs once, when this module is loaded, and so before the component can ask for any of these
// texts.
addTexts(posTexts, printingTexts, tablesTexts);

/** The touch till: cards on one side, the customer's goods on the other. What it does is in `QuickSale`. */
@Component({
  selector: 'app-quick-sale',
  imports: [
    AmountComponent,
    BannerComponent,
    CameraScanComponent,
    CheckoutDialogComponent,
    FitViewportDirective,
    FullscreenToggleComponent,
    IconDirective,
    MiscItemDialogComponent,
    OrderPanelComponent,
    QuickPickGridComponent,
    QuickSaleLineComponent,
    ScanMessageComponent,
    TargetTotalDialogComponent,
    WeighingDialogComponent,
    WorkerBarComponent,
  ],
  providers: [QuickSale],
  templateUrl: './quick-sale.component.html',
  styleUrl: './quick-sale.component.css',
})
export class QuickSaleComponent {
  protected readonly icons = { chevronUp: ChevronUp, printer: Printer, scanBarcode: ScanBarcode };

  /**
   * Comes from this component's own `providers`: each till that is opened starts with a cart of
   * its own, which ends with it.
   */
  protected readonly sale = inject(QuickSale);
  protected readonly lines = this.sale.lines;
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  protected readonly config = inject(ClientConfigService);
  /**
   * Read once, when the till opens; a later change of rights does not show until it is opened
   * again.
   */
  protected readonly isAdmin = inject(PermissionsService).isAdmin();

  /** On a phone the cart lies over the cards, and only when it is asked for. */
  protected readonly cartSheetOpen = signal(false);
  private readonly isPhone = mediaQuery('(max-width: 700px)');

  /**
   * Not required, unlike the three below: the template may be without a list, so its readers have
   * to allow for undefined.
   */
  private readonly list = viewChild<ElementRef<HTMLElement>>('list');
  private readonly dock = viewChild.required<ElementRef<HTMLElement>>('dock');
  private readonly count = viewChild.required<ElementRef<HTMLElement>>('count');
  private readonly sum = viewChild.required<ElementRef<HTMLElement>>('sum');

  constructor() {
    // The sync starts at once; what the call returns is kept to stop it when the till is
    // destroyed.
    inject(DestroyRef).onDestroy(this.sale.catalogue.startStockSync());
    // Before the goods are in the cart: they may be one more of the line that is being edited.
    inject(DialogStack)
      .scansForPage.pipe(takeUntilDestroyed())
      .subscribe(() => this.leaveLine());
    sellScans(this.sale.scanning);

    // Waits for rendering, so a new row is already in the list when it is scrolled to the top,
    // where new lines go. One more of an existing line does not scroll. Closing the sheet while
    // the flash still lasts runs this again, and the bar glows then too.
    afterRenderEffect(() => {
      const added = this.lines.justAddedItem();
      if (added?.isNew) this.list()?.nativeElement.scrollTo?.({ top: 0 });
      if (added && this.isPhone() && !this.cartSheetOpen()) this.nudgeBar();
    });
    // Gets the signal and not the element, which cannot be read yet while the constructor runs.
    makeRoomForBar(this.dock);
  }

  /** What was typed there counts, and what is typed after a scan is not for the line before. */
  private leaveLine(): void {
    // Leaving the field is what makes it hand over its number. With 7 typed over 1, the line first
    // becomes 7 and the scan then makes it 8. A focus outside the list, as in the search, is left
    // alone.
    const focused = document.activeElement as HTMLElement | null;
    if (this.list()?.nativeElement.contains(focused)) focused?.blur();
  }

  /** The cart is out of sight: its bar says that something has arrived there. */
  private nudgeBar(): void {
    const glow = [{ boxShadow: '0 0 0 0 currentColor' }, { boxShadow: '0 0 0 12px transparent' }];
    const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
    const pulse = { duration: 550, easing: 'ease-out' };
    this.count().nativeElement.animate?.(glow, pulse);
    // Only the growing is dropped for those who want less motion; the glow and the colour of the
    // sum still play.
    if (!isCalm) {
      const grown = [{ scale: 1 }, { scale: 1.45, offset: 0.3 }, { scale: 1 }];
      this.count().nativeElement.animate?.(grown, pulse);
    }
    // The empty last frame means the element's own background, so the colour fades back to
    // whatever the styles say.
    this.sum().nativeElement.animate?.([{ background: 'var(--primary)' }, {}], 800);
  }

  protected countText(): string {
    // Counts lines, not pieces: two teas on one line are 1.
    return fillText(this.texts.instant('itemsCountLabel'), { n: this.lines.cart().length });
  }

  /** Empty until it is known, and for those who may not know. */
  protected todayText(): string {
    const today = this.sale.todaySales();
    // A day without sales is 0, which is known and therefore shown; only null stays empty.
    return today === null ? '' : this.currency.format(today);
  }

  protected toggleCartSheet(): void {
    this.cartSheetOpen.update((isOpen) => !isOpen);
  }

  protected closeCartSheet(): void {
    this.cartSheetOpen.set(false);
  }

  protected openCheckout(): void {
    if (this.lines.isEmpty()) return;
    // The sheet is closed first, so that it does not lie open behind the dialog or after the sale.
    this.closeCartSheet();
    this.sale.openCheckout();
  }

  protected checkoutLines() {
    // The totals are in the base currency with all their decimals; rounding is left to whoever
    // shows them.
    return this.lines.cart().map((line) => ({
      name: this.lines.nameOf(line),
      quantity: line.quantity,
      total: this.lines.lineTotal(line),
    }));
  }
}
