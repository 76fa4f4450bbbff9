/*
 * Puts a table's order, its cards and its dialogs on one page, and leaves the work to a
 * `GuestTable` provided here, so that each page has its own. On creation it starts the clock for
 * the guests' stay, watches for an order closed elsewhere and loads the table. When the address
 * asks for the bill, the checkout opens once the loaded order is on the screen. Printing and the
 * PDF both take the sale that the checkout has closed.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  afterRenderEffect,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
  viewChildren,
} from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { ArrowLeft, ChevronUp, Clock, FileDown, Printer } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { addTexts } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { posTexts } from '../../../core/i18n/pos-texts';
import { printingTexts } from '../../../core/i18n/printing-texts';
import { tablesTexts } from '../../../core/i18n/tables-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { TableOrderItem } from '../../../core/records/table-orders';
import { mediaQuery } from '../../../core/run/media-query';
import { PermissionsService } from '../../../core/session/permissions.service';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { ConfirmDialogComponent } from '../../../ui/confirm/confirm-dialog.component';
import { FitViewportDirective } from '../../../ui/fit-viewport/fit-viewport.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { StateComponent } from '../../../ui/state/state.component';
import { MiscItemDialogComponent } from '../../pos/misc-item-dialog/misc-item-dialog.component';
import { OrderPanelComponent } from '../../pos/order-panel/order-panel.component';
import { makeRoomForBar } from '../action-bar';
import { CheckoutDialogComponent } from '../checkout/checkout-dialog.component';
import { QuickPickGridComponent } from '../quick-pick-grid/quick-pick-grid.component';
import { WeighingDialogComponent } from '../weighing-dialog/weighing-dialog.component';
import { GuestTable } from './guest-table';
import { NoteDialogComponent } from './note-dialog/note-dialog.component';
import { lineName, lineTotal, openDurationLabel, unsentQuantity } from './order-figures';
import { OrderLineComponent } from './order-line/order-line.component';

// Runs when the module is loaded, so the texts are there before the page is first created.
addTexts(posTexts, printingTexts, tablesTexts);

/**
 * The label counts whole minutes; with two ticks a minute it lags by about half a minute at most.
 */
const CLOCK_MS = 30_000;

/** The order of one table, beside the cards that fill it. What it does is in `GuestTable`. */
@Component({
  selector: 'app-table-order-detail',
  imports: [
    AmountComponent,
    BannerComponent,
    BusyComponent,
    CheckoutDialogComponent,
    ConfirmDialogComponent,
    FitViewportDirective,
    IconDirective,
    MiscItemDialogComponent,
    NgTemplateOutlet,
    NoteDialogComponent,
    OrderLineComponent,
    OrderPanelComponent,
    QuickPickGridComponent,
    StateComponent,
    WeighingDialogComponent,
  ],
  providers: [GuestTable],
  templateUrl: './table-order-detail.component.html',
  // Laid out like the quick sale.
  styleUrls: [
    '../quick-sale/quick-sale.component.css',
    './ticket.css',
    './table-order-detail.component.css',
  ],
})
export class TableOrderDetailComponent {
  protected readonly icons = {
    arrowLeft: ArrowLeft,
    chevronUp: ChevronUp,
    clock: Clock,
    fileDown: FileDown,
    printer: Printer,
  };

  protected readonly guests = inject(GuestTable);
  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  protected readonly config = inject(ClientConfigService);
  private readonly notifications = inject(NotificationService);
  private readonly printing = inject(ReceiptPrintService);
  protected readonly isAdmin = inject(PermissionsService).isAdmin();

  protected readonly noteItem = signal<TableOrderItem | null>(null);

  /**
   * A signal, so that the label is worked out anew as time passes, also when the order stays the
   * same.
   */
  private readonly nowMs = signal(Date.now());
  /**
   * Empty until the table is loaded, since `openedAt` is undefined till then.
   */
  protected readonly openDurationLabel = computed(() =>
    openDurationLabel(this.guests.table()?.openedAt, this.nowMs(), this.texts),
  );
  protected readonly tableName = computed(
    () => `${this.texts.instant('table')} ${this.guests.table()?.tableNumber ?? ''}`,
  );
  /**
   * Counts lines, not pieces: 3 coffees and 1 cake are 2.
   */
  protected readonly countText = computed(() =>
    fillText(this.texts.instant('itemsCountLabel'), { n: this.guests.displayItems().length }),
  );

  /** On a phone only the newest line lies over the cards; the total opens the others. */
  protected readonly sheetOpen = signal(false);
  private readonly list = viewChild<ElementRef<HTMLElement>>('list');
  private readonly dock = viewChild<ElementRef<HTMLElement>>('dock');
  /**
   * The first line in the order of the template; `read` gives its host element in place of the
   * component.
   */
  private readonly newestLine = viewChild(OrderLineComponent, { read: ElementRef });
  /** The one below the order, and the one of phones. */
  private readonly billButtons = viewChildren('billButton', { read: ElementRef<HTMLElement> });
  private readonly isPhone = mediaQuery('(max-width: 700px)');

  protected readonly lineName = lineName;
  protected readonly unsentQuantity = unsentQuantity;
  /**
   * The total is price times quantity, not rounded here: 2 at 1.25 make 2.5.
   */
  protected readonly checkoutLines = computed(() =>
    this.guests.displayItems().map((line) => ({
      name: lineName(line),
      quantity: line.quantity,
      total: lineTotal(line),
    })),
  );
  /**
   * There is nothing to print before the checkout has closed a sale, even where printing is
   * available.
   */
  protected readonly canPrint = computed(
    () => this.printing.available && !!this.guests.bill.checkout.closedSale(),
  );

  constructor() {
    const life = inject(DestroyRef);
    // The interval would keep running after the page is left, hence the clearing on destroy.
    const clock = setInterval(() => this.nowMs.set(Date.now()), CLOCK_MS);
    life.onDestroy(() => clearInterval(clock));
    // On wide screens the second value is undefined, so the newest line counts as part of the bar
    // on phones alone.
    makeRoomForBar(
      this.dock,
      computed(() => (this.isPhone() ? this.newestLine() : undefined)),
    );
    // Waits for the rendering, as the new line has to be in the list first. A line that has merely
    // grown does not move the list, so the waiter keeps his place.
    afterRenderEffect(() => {
      if (this.guests.justAdded()?.isNew) this.list()?.nativeElement.scrollTo?.({ top: 0 });
    });
    // `isGone` turns true when a read finds the order missing and this page had no reason to
    // expect that; after a bill that may have been booked it stays false.
    effect(() => {
      if (this.guests.order.isGone()) this.leaveClosedTable();
    });

    // Taken now because `inject` works during construction only; the promise below settles later,
    // and `afterNextRender` then needs the injector handed to it.
    const injector = inject(Injector);
    const wantsBill = inject(ActivatedRoute).snapshot.queryParamMap.get('bill') === '1';
    void this.guests.load().then((isThere) => {
      // The page may have been left while the table was loading, and an empty order has nothing to
      // pay.
      if (isThere && wantsBill && !life.destroyed && !this.guests.order.isEmpty()) {
        // The bill buttons must be rendered before one of them can take the focus.
        afterNextRender(() => this.openWantedBill(), { injector });
      }
    });
  }

  private leaveClosedTable(): void {
    this.notifications.showToast(this.texts.instant('tableClosedMeanwhile'));
    this.guests.backToTables();
  }

  private openWantedBill(): void {
    // The dialog gives the focus back to the button that opens it here; the hidden one does not take it.
    for (const { nativeElement: button } of this.billButtons()) button.focus();
    // Straight to the dialog, without the read that `bill.openCheckoutConfirm` does first. Closing
    // the bill still reads the order and refuses when its revision or total has changed.
    this.guests.bill.checkout.openCheckoutConfirm();
  }

  protected openCheckout(): void {
    // The sheet is closed first, so that it is not open behind the dialog or after it.
    this.sheetOpen.set(false);
    // Not awaited: it tells its failures by toast and ignores a second tap while the first is
    // under way.
    void this.guests.bill.openCheckoutConfirm();
  }

  /**
   * Read at the time of printing; the number is undefined when no table is loaded.
   */
  private saleOptions() {
    return { tableNumber: this.guests.table()?.tableNumber };
  }

  protected printInvoice(): void {
    // Null until a sale is closed; the call then does nothing.
    const sale = this.guests.bill.checkout.closedSale();
    if (sale) void this.printing.print(sale, this.saleOptions());
  }

  protected saveAsPdf(): void {
    const sale = this.guests.bill.checkout.closedSale();
    if (sale) void this.printing.saveSaleAsPdf(sale, this.saleOptions());
  }
}
