/*
 * Lists the recent manufacturing orders, shows the details of a chosen one and opens the dialog
 * that records new batches. The list is loaded on creation and again whenever `CatalogueChanges`
 * reports a change, so saving does not reload it directly. Choosing an order sets `selectedOrder`,
 * from which `facts` builds the labelled lines of the details. Costs are worked out here from unit
 * cost and quantity.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Info, Plus } from 'lucide';
import { map } from 'rxjs';

import { CatalogueChanges } from '../../../core/data/catalogue-changes';
import { ManufacturingService } from '../../../core/data/manufacturing.service';
import { dateText } from '../../../core/days/days';
import { addTexts } from '../../../core/i18n/dictionary';
import { stockTexts } from '../../../core/i18n/stock-texts';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import { formatQty } from '../../../core/numbers/numbers';
import type { ManufacturingOrder } from '../../../core/records/manufacturing';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { type Fact, FactsComponent } from '../../../ui/facts/facts.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { ListFrameComponent } from '../../../ui/list/list-frame/list-frame.component';
import { WholeList } from '../../../ui/list/whole-list';
import { BaseMoneyPipe } from '../../../ui/pipes/money.pipes';
import { ManufacturingModalComponent } from './manufacturing-modal.component';

// Runs when the module is loaded, before a component of it can be made, so that the texts are
// there for its first drawing.
addTexts(stockTexts);

/** What the shop has made lately, and what it cost; new batches are recorded here. */
@Component({
  selector: 'app-manufacturing',
  imports: [
    AmountComponent,
    BaseMoneyPipe,
    DialogComponent,
    FactsComponent,
    IconDirective,
    ListFrameComponent,
    ManufacturingModalComponent,
  ],
  templateUrl: './manufacturing.component.html',
  styles: `
    .note {
      margin-block-start: 12px;
    }
  `,
})
export class ManufacturingComponent {
  protected readonly icons = { info: Info, plus: Plus };

  private readonly manufacturing = inject(ManufacturingService);
  private readonly notifications = inject(NotificationService);
  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly formatQty = formatQty;

  /**
   * A missing answer becomes an empty list. The second function passes on a copy in the order
   * received, without filtering or sorting.
   */
  protected readonly orders = new WholeList(
    () => this.manufacturing.getRecentOrders().pipe(map((orders) => orders ?? [])),
    (orders) => [...orders],
  );
  protected readonly showModal = signal(false);
  /**
   * The order whose details are shown. While it is null, `facts` is empty.
   */
  protected readonly selectedOrder = signal<ManufacturingOrder | null>(null);
  protected readonly facts = computed((): Fact[] => {
    const order = this.selectedOrder();
    if (!order) return [];
    // For 4 pieces at a unit cost of 2.50 the quantity reads "× 4 piece" and the total cost is
    // 10.00. An order without a user name shows a dash, and one without a unit cost counts as 0.
    return [
      { label: this.texts.instant('date'), value: this.formatDate(order) },
      { label: this.texts.instant('manufacturingProduct'), value: order.productName },
      { label: this.texts.instant('manufacturingRecordedBy'), value: order.username || '—' },
      { label: this.texts.instant('unitCost'), value: this.money.formatBase(order.unitCost ?? 0) },
      {
        label: this.texts.instant('manufacturingQuantity'),
        value: `× ${order.quantityProduced} ${this.texts.unitLabel(order.baseUnit)}`,
      },
      {
        label: this.texts.instant('manufacturingTotalCost'),
        value: this.money.formatBase(this.totalCost(order)),
      },
    ];
  });

  /**
   * Both `inject` and `takeUntilDestroyed` without an argument need the injection context, so the
   * subscription has to be made here. It ends with the component.
   */
  constructor() {
    this.orders.load();
    // Also when the dialog was closed before the answer came.
    inject(CatalogueChanges)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => this.orders.load());
  }

  /**
   * Closes the dialog and tells the user, no more. The new order reaches the list through the
   * subscription in the constructor.
   */
  protected onSaved(): void {
    this.showModal.set(false);
    this.notifications.showToast(this.texts.instant('manufacturingSavedToast'), 'info');
  }

  /**
   * The server's record carries the cost of one unit, so the total is derived: 2.5 × 4 = 10. A
   * missing unit cost gives 0 instead of NaN.
   */
  protected totalCost({ unitCost, quantityProduced }: ManufacturingOrder): number {
    return (unitCost ?? 0) * quantityProduced;
  }

  protected formatDate({ productionDate }: ManufacturingOrder): string {
    return dateText(productionDate, 'date', '-');
  }
}
