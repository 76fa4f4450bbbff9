import { computed, signal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';

import type { TableOrderService } from '../../../core/data/table-order.service';
import type { TableOrder, TableOrderItem } from '../../../core/records/table-orders';
import { isUnanswered, withPatience } from '../../../core/server/patience';
import { lineTotal } from './order-figures';

const REPAIR_MS = 3000;

/** It has been closed or cancelled. */
export const isNotThere = (failure: unknown): boolean =>
  (failure as { status?: unknown } | null)?.status === 404;

/** Some of a line, for which the kitchen gets a note of its own. */
export interface NotedPart {
  line: Pick<TableOrderItem, 'id'>;
  quantity: number;
  notes: string;
}

/** The same once its turn has come. */
interface PartOfLine extends NotedPart {
  line: TableOrderItem;
}

/**
 * The order of a table. The server has it, and every change answers with all of it. Changes leave one
 * after the other, each counting on from the last: two quick taps are two cups.
 */
export class OpenOrder {
  private readonly tableSignal = signal<TableOrder | null>(null);
  readonly table = this.tableSignal.asReadonly();
  /** Somebody else has closed or cancelled it. */
  readonly isGone = signal(false);

  readonly items = computed(() => this.table()?.items ?? []);
  readonly isEmpty = computed(() => this.items().length === 0);
  /** In the base currency. */
  readonly runningTotal = computed(() =>
    this.items().reduce((sum, item) => sum + lineTotal(item), 0),
  );

  private last: Promise<unknown> = Promise.resolve();

  constructor(
    private readonly id: number,
    private readonly service: TableOrderService,
  ) {}

  /**
   * As the server has it once all changes made here have reached it. Who may have closed it by themselves
   * are not told that somebody else has.
   */
  read({ mayBeClosed = false } = {}): Promise<TableOrder> {
    return this.inTurn(() => (mayBeClosed ? this.take(this.service.get(this.id)) : this.readNow()));
  }

  /**
   * `request` gets the order as it is by then, and may find that there is nothing to change. After a
   * failure the order is read again: nobody knows what became of the change.
   */
  change(request: (table: TableOrder) => Observable<TableOrder> | null): Promise<void> {
    return this.inTurn(async () => {
      const table = this.table();
      const change = table && request(table);
      if (!change) return;
      try {
        await this.take(change);
      } catch (failure) {
        await this.readNow().catch(() => undefined);
        throw failure;
      }
    });
  }

  /**
   * Parts a line: some of it gets a note, on a line of its own. That takes two requests, and what the
   * first has taken off must not be lost with the second: it is put back, and until then nothing else
   * happens to the order.
   */
  partLine(asked: NotedPart): Promise<void> {
    return new Promise((resolve, reject) => {
      void this.inTurn(async () => {
        const items = this.table()?.items ?? [];
        const known = new Set(items.map(({ id }) => id));
        const line = items.find(({ id }) => id === asked.line.id);
        if (!line || line.quantity <= asked.quantity) return reject(new Error('No such part.'));
        const part = { ...asked, line };
        try {
          await this.sendParts(part);
        } catch (failure) {
          const isThere = await this.putBack(part, known, () => reject(failure));
          if (!isThere) reject(failure);
        }
        resolve();
      });
    });
  }

  private async sendParts({ line, quantity, notes }: PartOfLine): Promise<void> {
    const { productId, packagingId, pricePerItem: unitPrice, customName } = line;
    const rest = line.quantity - quantity;
    await this.take(this.service.updateItem(this.id, line.id, { quantity: rest }));
    const item = { productId, packagingId, quantity, unitPrice, notes };
    await this.take(this.service.addItem(this.id, { ...item, ...(customName && { customName }) }));
  }

  /** True when the new line is there after all. `failed` is told while the server does not answer. */
  private async putBack(
    { line, notes }: PartOfLine,
    known: ReadonlySet<number>,
    failed: () => void,
  ): Promise<boolean> {
    for (;;) {
      try {
        const { items } = await this.readNow();
        const isThere = items.some(
          (each) =>
            !known.has(each.id) && each.productId === line.productId && each.notes === notes,
        );
        const { quantity } = line;
        if (!isThere) await this.take(this.service.updateItem(this.id, line.id, { quantity }));
        return isThere;
      } catch (failure) {
        if (!isUnanswered(failure)) return false;
        failed();
        await new Promise((resolve) => setTimeout(resolve, REPAIR_MS));
      }
    }
  }

  private async readNow(): Promise<TableOrder> {
    try {
      return await this.take(this.service.get(this.id));
    } catch (failure) {
      if (isNotThere(failure)) this.isGone.set(true);
      throw failure;
    }
  }

  private async take(request: Observable<TableOrder>): Promise<TableOrder> {
    const table = await firstValueFrom(withPatience(request));
    this.tableSignal.set(table);
    return table;
  }

  private inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const turn = this.last.then(work);
    this.last = turn.catch(() => undefined);
    return turn;
  }
}
