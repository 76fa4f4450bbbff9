/*
 * Shows the tables of the shop, the day's revenue and the quick sale, depending on feature and
 * permissions. One `TableFloor` belongs to this page and holds the tables. The page itself keeps
 * what is going on around them: the filter, the open dialogs, the order being opened and the
 * cancellation waiting for a second tap. `load` runs at the start and again through `readAnew`,
 * and actions on a seat lead to another route, to a dialog or to a request whose failure becomes a
 * toast.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { Pencil } from 'lucide';

import { ClientConfigService } from '../../../core/config/client-config.service';
import { DashboardService } from '../../../core/data/dashboard.service';
import { TableOrderService } from '../../../core/data/table-order.service';
import { addTexts, type TextKey } from '../../../core/i18n/dictionary';
import { tablesTexts } from '../../../core/i18n/tables-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import { errorText } from '../../../core/server/error-text';
import { withPatience } from '../../../core/server/patience';
import { PermissionsService } from '../../../core/session/permissions.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { FullscreenToggleComponent } from '../../../ui/fullscreen/fullscreen-toggle.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { MoneyPipe } from '../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../ui/state/state.component';
import { KitchenTickets } from '../order/kitchen-tickets';
import { QuickSaleComponent } from '../quick-sale/quick-sale.component';
import { readAnew } from '../read-anew';
import { parseTableCount } from '../table-count';
import type { FloorSeat, SeatState } from './floor-seats';
import { FirstSetupComponent } from './floor-setup/first-setup.component';
import { SetupDialogComponent } from './floor-setup/setup-dialog.component';
import { ReservationDialogComponent } from './reservation-dialog/reservation-dialog.component';
import { SeatCardComponent } from './seat-card/seat-card.component';
import { TableFloor } from './table-floor';

// Runs when the module is loaded, so the texts are there before the page is created.
addTexts(tablesTexts);

type Tab = 'tables' | 'quickSale';

/** The front page of a café: its tables, with the touch till beside them. */
@Component({
  selector: 'app-table-orders',
  imports: [
    AmountComponent,
    FirstSetupComponent,
    FullscreenToggleComponent,
    IconDirective,
    MoneyPipe,
    QuickSaleComponent,
    ReservationDialogComponent,
    SeatCardComponent,
    SetupDialogComponent,
    StateComponent,
  ],
  templateUrl: './table-orders.component.html',
  styleUrl: './table-orders.component.css',
})
export class TableOrdersComponent {
  protected readonly icons = { pencil: Pencil };

  private readonly service = inject(TableOrderService);
  private readonly dashboard = inject(DashboardService);
  private readonly notifications = inject(NotificationService);
  private readonly router = inject(Router);
  private readonly life = inject(DestroyRef);
  private readonly permissions = inject(PermissionsService);
  protected readonly texts = inject(TranslationService);

  protected readonly canQuickSale = this.permissions.hasPermission('PAGE_QUICK_SALE');
  /**
   * Needs both the shop's feature and the user's permission. Without either, the page starts on
   * the quick sale and never asks for the floor.
   */
  protected readonly tableOrdersEnabled =
    inject(ClientConfigService).isFeatureEnabled('tableOrders') &&
    this.permissions.hasPermission('PAGE_TABLE_ORDERS');
  protected readonly showTabBar = this.tableOrdersEnabled && this.canQuickSale;
  protected readonly activeTab = signal<Tab>(this.tableOrdersEnabled ? 'tables' : 'quickSale');

  /**
   * Created here and not injected, so its state begins anew with each visit to the page.
   */
  protected readonly floor = new TableFloor(this.service);
  /** In the base currency; null until known. */
  protected readonly todayRevenue = signal<number | null>(null);
  protected readonly filter = signal<SeatState | 'all'>('all');
  protected readonly filters: { state: SeatState; text: TextKey; tone: string }[] = [
    { state: 'free', text: 'tablesFree', tone: 'tone-ok' },
    { state: 'busy', text: 'tablesBusy', tone: 'tone-warn' },
    { state: 'reserved', text: 'tablesReserved', tone: 'tone-info' },
  ];

  /** The table whose new order is on the way. */
  protected readonly opening = signal<string | null>(null);
  /**
   * Keeps the seat as it was when tapped, so a later reading of the floor does not swap it under
   * an open dialog.
   */
  protected readonly reserveFor = signal<FloorSeat | null>(null);
  /** The table whose booking the next tap cancels. */
  protected readonly confirmCancel = signal<string | null>(null);
  /**
   * Guards `cancelReservation` alone and is not shown, so a plain set will do instead of a signal.
   */
  private readonly cancelling = new Set<string>();
  /** The number of tables that the open setup begins with. */
  protected readonly setupFrom = signal<number | null>(null);

  constructor() {
    // A ticket that waits for its answer is printed from here as well.
    if (this.tableOrdersEnabled) inject(KitchenTickets);
    this.load();
    // While the quick sale is open, neither the floor nor the revenue is read again.
    readAnew(() => {
      if (this.activeTab() === 'tables') this.load();
    });
  }

  private load(): void {
    if (this.tableOrdersEnabled) this.floor.load();
    this.dashboard.getBusinessMetrics().subscribe({
      // An answer without a figure counts as 0, which differs from null, the state before any
      // answer.
      next: (metrics) => this.todayRevenue.set(metrics.todayRevenue ?? 0),
      // Then the figure stays as it was.
      error: () => undefined,
    });
  }

  protected selectTab(tab: Tab): void {
    this.activeTab.set(tab);
  }

  /**
   * Choosing the active filter again removes it: "free" twice leads back to "all".
   */
  protected setFilter(state: SeatState | 'all'): void {
    this.filter.update((filter) => (filter === state ? 'all' : state));
  }

  protected visible(seats: FloorSeat[]): FloorSeat[] {
    const filter = this.filter();
    return filter === 'all' ? seats : seats.filter(({ state }) => state === filter);
  }

  /**
   * The map holds the signals themselves, and only the chosen one is read. The busy count includes
   * the extra seats beyond the floor.
   */
  protected countOf(state: SeatState): number {
    const { freeCount, busyCount, reservedCount } = this.floor;
    return { free: freeCount, busy: busyCount, reserved: reservedCount }[state]();
  }

  /** Only the tables of the floor can be kept for somebody. */
  protected canReserve({ label }: FloorSeat): boolean {
    // The label must be exactly the number's own spelling. With 3 tables, "3" passes and "4" does
    // not; "03" would fail even if it parsed to 3, because it is compared with "3". Names that are
    // no number are refused as well.
    const number = parseTableCount(label);
    return number !== null && String(number) === label && number <= this.floor.tableCount();
  }

  /**
   * A reserved table opens its booking first, so that a tap does not start an order for guests who
   * are still to come.
   */
  protected tapSeat(seat: FloorSeat): void {
    if (seat.state === 'reserved') this.reserveFor.set(seat);
    else this.openSeat(seat);
  }

  /**
   * A table with an order leads straight to it. A free or reserved one gets a new order, and the
   * page moves on once the server has given its id.
   */
  protected openSeat(seat: FloorSeat): void {
    if (seat.order && seat.state !== 'reserved') {
      this.goToOrder(seat.order.id);
      return;
    }
    // The lock covers the whole floor, not just this table: while table 1 is being opened, a tap
    // on table 3 does nothing. Both outcomes below must clear `opening`, or no further order could
    // be started.
    if (this.opening() !== null) return;
    this.opening.set(seat.label);
    withPatience(this.service.open({ tableNumber: seat.label })).subscribe({
      next: ({ id }) => {
        this.opening.set(null);
        // Whoever has gone elsewhere meanwhile stays there.
        if (!this.life.destroyed) this.goToOrder(id);
      },
      error: (failure: unknown) => {
        this.opening.set(null);
        this.tellFailure(failure);
      },
    });
  }

  protected openBill({ order }: FloorSeat): void {
    if (order) void this.router.navigate(['/table-orders', order.id], { queryParams: { bill: 1 } });
  }

  /** The first tap asks, the second one does it. */
  protected cancelReservation({ label }: FloorSeat): void {
    if (this.cancelling.has(label)) return;
    // Only one table can wait for its second tap. Arming table 2 after table 1 disarms table 1,
    // which then needs two taps again.
    if (this.confirmCancel() !== label) {
      this.confirmCancel.set(label);
      return;
    }
    // The confirmation is used up before the request goes out, and the label stays in `cancelling`
    // until the answer, so further taps neither arm nor send. After a failure it is removed again,
    // and cancelling starts over with the first tap.
    this.confirmCancel.set(null);
    this.cancelling.add(label);
    this.floor.cancelReservation(label).subscribe({
      next: () => {
        this.cancelling.delete(label);
        // Another table's dialog may have been opened while the answer was on its way, and that
        // one has to stay open.
        if (this.reserveFor()?.label === label) this.reserveFor.set(null);
      },
      error: (failure: unknown) => {
        this.cancelling.delete(label);
        this.tellFailure(failure);
      },
    });
  }

  private goToOrder(id: number): void {
    void this.router.navigate(['/table-orders', id]);
  }

  private tellFailure(failure: unknown): void {
    // The general text is the fallback for failures that `errorText` has no better words for.
    const text = errorText(failure, this.texts.instant('tableChangeFailed'));
    this.notifications.showToast(text, 'critical');
  }
}
