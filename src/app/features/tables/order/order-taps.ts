import { signal, type WritableSignal } from '@angular/core';
import type { Observable } from 'rxjs';

import type { TableOrderService } from '../../../core/data/table-order.service';
import { roundTo } from '../../../core/numbers/numbers';
import type {
  TableOrder,
  TableOrderItem,
  TableOrderItemRequest,
} from '../../../core/records/table-orders';
import type { OpenOrder } from './open-order';
import { takesOffUnseen } from './order-figures';

/** More or less of some goods. */
interface Tap {
  item: TableOrderItemRequest;
  /** The line on which somebody has pressed, as it stood there; null for a card. */
  line: TableOrderItem | null;
  by: WritableSignal<number>;
  /** What is tapped from now on needs a request of its own. */
  isSent: boolean;
  done: Promise<void>;
}

/**
 * Taps on cards, "+" and "−" that the order does not have yet. They count on the screen at once, and
 * those that have to wait for their turn go out together.
 */
export class OrderTaps {
  private readonly waiting = signal<readonly Tap[]>([]);

  constructor(
    private readonly order: OpenOrder,
    private readonly service: TableOrderService,
    private readonly tellCooked: (line: TableOrderItem) => null,
  ) {}

  ofGoods(productId: number, packagingId: number | null): number {
    return this.sum(({ item }) => item.productId === productId && item.packagingId === packagingId);
  }

  ofLine({ id }: TableOrderItem): number {
    return this.sum(({ line }) => line?.id === id);
  }

  private sum(isMeant: (tap: Tap) => boolean): number {
    return this.waiting().reduce((sum, tap) => sum + (isMeant(tap) ? tap.by() : 0), 0);
  }

  onCard(item: TableOrderItemRequest): Promise<void> {
    return this.take(item, null);
  }

  onLine(line: TableOrderItem, by: 1 | -1): Promise<void> {
    const { productId, packagingId, pricePerItem: unitPrice, customName, notes } = line;
    return this.take({ productId, packagingId, quantity: by, unitPrice, customName, notes }, line);
  }

  private take(item: TableOrderItemRequest, line: TableOrderItem | null): Promise<void> {
    const same = this.waiting().find(
      (tap) => !tap.isSent && tap.line?.id === line?.id && isSame(tap.item, item),
    );
    if (same) {
      same.by.update((by) => roundTo(by + item.quantity, 6));
      return same.done;
    }
    const tap: Tap = {
      item,
      line,
      by: signal(item.quantity),
      isSent: false,
      done: Promise.resolve(),
    };
    this.waiting.update((waiting) => [...waiting, tap]);
    tap.done = this.order
      .change((table, key) => {
        tap.isSent = true;
        return this.request(tap, table, key);
      })
      .finally(() => this.waiting.update((waiting) => waiting.filter((each) => each !== tap)));
    return tap.done;
  }

  private request(
    { item, line: pressed, by }: Tap,
    table: TableOrder,
    key: string,
  ): Observable<TableOrder> | null {
    const line = table.items.find(({ id }) => id === pressed?.id);
    const quantity = roundTo((line?.quantity ?? 0) + by(), 6);
    if (by() === 0 || (!line && quantity <= 0)) return null;
    // One more is one more, also when somebody else has just taken the line off.
    if (!line) return this.service.addItem(table, { ...item, quantity }, key);
    if (takesOffUnseen(pressed!, line, quantity)) return this.tellCooked(line);
    return quantity > 0
      ? this.service.updateItem(table, line.id, { quantity }, key)
      : this.service.removeItem(table, line.id, key);
  }
}

const isSame = (a: TableOrderItemRequest, b: TableOrderItemRequest): boolean =>
  a.productId === b.productId &&
  a.packagingId === b.packagingId &&
  a.unitPrice === b.unitPrice &&
  a.customName === b.customName;
