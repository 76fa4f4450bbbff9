import { inject, Service, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';

import { TableOrderService } from '../../../core/data/table-order.service';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import { NotificationService } from '../../../core/notifications/notification.service';
import type { TableOrder } from '../../../core/records/table-orders';
import { EntryKeys } from '../../../core/server/entry-keys';
import { PATIENCE_MS, untilAnswered } from '../../../core/server/patience';
import { ReceiptPrintService } from '../../../printing/receipt-print.service';
import { newlySent } from './order-figures';

const STORAGE_KEY = 'tavro_kitchen_tickets';

/** An order that is being marked as sent, as it was on the screen. */
interface Ticket {
  key: string;
  table: TableOrder;
}

/**
 * Tickets for the kitchen. The server marks what was sent, and whoever gets its answer prints it. Where no
 * answer comes it is asked for again under the same key, also when the page of the table has been left or
 * loaded anew: nothing is marked and never printed.
 */
@Service()
export class KitchenTickets {
  private readonly service = inject(TableOrderService);
  private readonly printing = inject(ReceiptPrintService);
  private readonly notifications = inject(NotificationService);
  private readonly texts = inject(TranslationService);

  private readonly waiting = signal<readonly Ticket[]>(storedTickets());

  constructor() {
    for (const ticket of this.waiting()) {
      this.ask(ticket).catch(() => this.tell('kitchenNotSent', ticket.table));
    }
  }

  isOnItsWay({ id }: Pick<TableOrder, 'id'>): boolean {
    return this.waiting().some(({ table }) => table.id === id);
  }

  /** Refused when the order is no longer as in `table`. Else it is told once it is marked, and printed. */
  send(table: TableOrder): Promise<TableOrder> {
    const ticket = { key: new EntryKeys().keyOf(), table };
    this.keep([...this.waiting(), ticket]);
    return this.ask(ticket);
  }

  tell(text: 'kitchenGotNoTicket' | 'kitchenNotSent', { tableNumber }: TableOrder): void {
    const told = fillText(this.texts.instant(text), { table: tableNumber });
    this.notifications.showToast(told, 'critical');
  }

  private async ask(ticket: Ticket): Promise<TableOrder> {
    const { table, key } = ticket;
    const tellDelay = setTimeout(
      () => this.notifications.showToast(this.texts.instant('kitchenWaits')),
      PATIENCE_MS,
    );
    try {
      const marked = await firstValueFrom(
        untilAnswered(this.service.sendToKitchen(table, key), Infinity),
      );
      void this.print(table, marked);
      return marked;
    } finally {
      clearTimeout(tellDelay);
      this.keep(this.waiting().filter((each) => each !== ticket));
    }
  }

  private async print(table: TableOrder, marked: TableOrder): Promise<void> {
    const lines = newlySent(table, marked);
    if (lines.length === 0) return;
    const isPrinted = await this.printing.printKitchenTicket(table.tableNumber, lines, table.id);
    if (!isPrinted) this.tell('kitchenGotNoTicket', table);
  }

  private keep(tickets: readonly Ticket[]): void {
    this.waiting.set(tickets);
    try {
      sessionStorage.setItem(STORAGE_KEY, JSON.stringify(tickets));
    } catch {
      // Storage can be full or blocked; they then wait for as long as the page lives.
    }
  }
}

function storedTickets(): Ticket[] {
  try {
    const tickets: unknown = JSON.parse(sessionStorage.getItem(STORAGE_KEY) ?? '[]');
    return Array.isArray(tickets) ? tickets : [];
  } catch {
    return [];
  }
}
