import { computed, signal } from '@angular/core';
import { firstValueFrom, type Observable } from 'rxjs';

import type { TableOrderService } from '../../../core/data/table-order.service';
import type { TableOrder, TableOrderItem } from '../../../core/records/table-orders';
import { askBeforeLeaving } from '../../../core/run/ask-before-leaving';
import { EntryKeys } from '../../../core/server/entry-keys';
import { untilAnswered, withPatience } from '../../../core/server/patience';
import { presentRecord } from '../../../core/server/present-record';
import { lineTotal } from './order-figures';

/** It has been closed or cancelled. */
export const isNotThere = (failure: unknown): boolean =>
  (failure as { status?: unknown } | null)?.status === 404;

/**
 * A request that changes the order, worked out from what it is by then; null when there is nothing to
 * change. It goes out under the key, so that it can be sent again.
 */
export type OrderChange = (table: TableOrder, key: string) => Observable<TableOrder> | null;

/** Some of a line, for which the kitchen gets a note of its own. */
export interface NotedPart {
  line: Pick<TableOrderItem, 'id'>;
  quantity: number;
  notes: string;
}

/**
 * The order of a table. The server has it, and every change answers with all of it. Changes leave one
 * after the other, each counting on from the last: two quick taps are two cups. What others have changed
 * meanwhile counts too: the change is worked out anew from it.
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

  private isToBeRead = false;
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
    return this.inTurn(() => this.readNow(mayBeClosed));
  }

  /** For a look at what others have done; a read that waits for its turn will do for all. */
  readSoon(): void {
    if (this.isToBeRead) return;
    this.isToBeRead = true;
    this.read()
      .catch(() => undefined)
      .finally(() => (this.isToBeRead = false));
  }

  /** Also without an answer the change may be made; the order is then read again, and the failure told. */
  change(work: OrderChange): Promise<void> {
    return this.inTurn(() => this.send(work)).finally(askBeforeLeaving(() => true));
  }

  /** What a refusal has brought: the order is no longer as it was on the screen. */
  takeOver(table: TableOrder): void {
    this.tableSignal.set(table);
  }

  /**
   * Gives so many of a line a note, on a line of their own. That takes two requests, and what the first
   * has taken off must not be lost with the second, however long the server is away.
   */
  partLine({ line: { id }, quantity, notes }: NotedPart): Promise<void> {
    const parted = this.inTurn(async () => {
      let line: TableOrderItem | undefined;
      await this.send((table, key) => {
        line = table.items.find((each) => each.id === id);
        if (!line || line.quantity <= quantity) throw new Error('No such part.');
        return this.service.updateItem(table, id, { quantity: line.quantity - quantity }, key);
      });
      const { productId, packagingId, pricePerItem: unitPrice, customName } = line!;
      const part = { productId, packagingId, quantity, unitPrice, customName, notes };
      try {
        await this.send((table, key) => this.service.addItem(table, part, key), Infinity);
      } catch (failure) {
        await this.send((table, key) => {
          const rest = table.items.find((each) => each.id === id)?.quantity ?? 0;
          return this.service.updateItem(table, id, { quantity: rest + quantity }, key);
        }, Infinity);
        throw failure;
      }
    });
    return parted.finally(askBeforeLeaving(() => true));
  }

  private async send(work: OrderChange, patienceMs?: number): Promise<void> {
    for (;;) {
      const table = this.table();
      const change = table && work(table, new EntryKeys().keyOf());
      if (!change) return;
      try {
        this.tableSignal.set(await firstValueFrom(untilAnswered(change, patienceMs)));
        return;
      } catch (failure) {
        const present = presentRecord<TableOrder>(failure);
        if (!present) {
          await this.readNow().catch(() => undefined);
          throw failure;
        }
        this.tableSignal.set(present);
      }
    }
  }

  private async readNow(mayBeClosed = false): Promise<TableOrder> {
    try {
      const table = await firstValueFrom(withPatience(this.service.get(this.id)));
      this.tableSignal.set(table);
      return table;
    } catch (failure) {
      if (isNotThere(failure) && !mayBeClosed) this.isGone.set(true);
      throw failure;
    }
  }

  /** Once what was asked before is done; nothing else changes the order here meanwhile. */
  inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    const turn = this.last.then(work);
    this.last = turn.catch(() => undefined);
    return turn;
  }
}
