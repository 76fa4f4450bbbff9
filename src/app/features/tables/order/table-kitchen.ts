import { computed, inject, signal } from '@angular/core';

import { TableOrderService } from '../../../core/data/table-order.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import { roundTo } from '../../../core/numbers/numbers';
import type { TableOrder, TableOrderItem } from '../../../core/records/table-orders';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import type { OpenOrder } from './open-order';
import { missedItems, unsentItems, unsentQuantity } from './order-figures';

/** What the kitchen gets of a table's order. */
export class TableKitchen {
  private readonly service = inject(TableOrderService);
  private readonly printing = inject(ReceiptPrintService);
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  readonly unsentItems = computed(() => {
    const table = this.order.table();
    return table ? unsentItems(table) : [];
  });
  readonly unsentItemCount = computed(() =>
    roundTo(
      this.unsentItems().reduce((sum, item) => sum + unsentQuantity(item), 0),
      3,
    ),
  );
  readonly sendingToKitchen = signal(false);
  readonly sendToKitchenConfirmOpen = signal(false);

  constructor(private readonly order: OpenOrder) {}

  openSendToKitchenConfirm(): void {
    if (!this.sendingToKitchen() && this.unsentItemCount() > 0) {
      this.sendToKitchenConfirmOpen.set(true);
    }
  }

  async confirmSendToKitchen(): Promise<void> {
    this.sendToKitchenConfirmOpen.set(false);
    if (this.sendingToKitchen()) return;
    this.sendingToKitchen.set(true);
    try {
      // Others write on this order too, and the server will mark all of it.
      const table = await this.order.read();
      let isPrinted = await this.printTicket(table, unsentItems(table));
      await this.order
        .change(({ id }) => this.service.sendToKitchen(id))
        .catch((failure: unknown) => {
          // Only the reply was lost when nothing is left to send.
          if (this.unsentItemCount() > 0) throw failure;
        });
      isPrinted =
        (await this.printTicket(table, missedItems(this.order.table()!, table))) && isPrinted;
      if (!isPrinted) this.notifications.showToast(this.texts.instant('kitchenGotNoTicket'));
    } catch {
      this.notifications.showToast(this.texts.instant('sendToKitchenFailed'), 'critical');
    }
    this.sendingToKitchen.set(false);
  }

  private async printTicket({ id, tableNumber }: TableOrder, items: TableOrderItem[]) {
    return items.length === 0 || this.printing.printKitchenTicket(tableNumber, items, id);
  }
}
