import { computed, signal } from '@angular/core';
import { map, type Observable, of, switchMap, tap } from 'rxjs';

import type { TableOrderService } from '../../../core/data/table-order.service';
import type {
  Reservation,
  TableLayout,
  TableLayoutEntry,
  TableOrder,
  TableSetupRow,
} from '../../../core/records/table-orders';
import type { Revised } from '../../../core/records/server';
import { NewestReply } from '../../../core/server/newest-reply';
import { presentRecord } from '../../../core/server/present-record';
import { amountOf, buildSeats, type Floor, type FloorSeat } from './floor-seats';

/**
 * The floor: its tables, who sits there and who will. A change made here shows as soon as the server has
 * it, also when the dialog that sent it has gone.
 */
export class TableFloor {
  private readonly layout = signal<TableLayout | null>(null);
  private readonly orders = signal<TableOrder[] | null>(null);
  private readonly failureSignal = signal<unknown>(null);
  readonly failure = this.failureSignal.asReadonly();
  private readonly loads = new NewestReply();

  /** Null until all of it is known: a table must not look free because its order is still on its way. */
  private readonly floor = computed<Floor | null>(() => {
    const [layout, orders] = [this.layout(), this.orders()];
    return layout && orders && buildSeats(layout, orders);
  });
  readonly isLoaded = computed(() => this.floor() !== null);
  readonly seats = computed<FloorSeat[]>(() => this.floor()?.seats ?? []);
  readonly extraSeats = computed<FloorSeat[]>(() => this.floor()?.extraSeats ?? []);
  readonly tableCount = computed(() => this.layout()?.tableCount ?? 0);

  readonly allCount = computed(() => this.seats().length + this.extraSeats().length);
  readonly freeCount = computed(() => this.countOf('free'));
  readonly reservedCount = computed(() => this.countOf('reserved'));
  readonly busyCount = computed(() => this.countOf('busy') + this.extraSeats().length);
  /** In the base currency. */
  readonly openTotal = computed(() =>
    [...this.seats(), ...this.extraSeats()].reduce(
      (sum, { state, order }) => sum + (state === 'busy' && order ? amountOf(order) : 0),
      0,
    ),
  );

  constructor(private readonly service: TableOrderService) {}

  /** A floor that is there stays, whatever becomes of a later look at it. */
  load(): void {
    const isNewest = this.loads.next();
    this.failureSignal.set(null);
    const fail = (failure: unknown) =>
      isNewest() && !this.isLoaded() && this.failureSignal.set(failure);
    this.service.getLayout().subscribe({
      next: (layout) => isNewest() && this.applyLayout(layout),
      error: fail,
    });
    this.service.list('OPEN').subscribe({
      next: (orders) => isNewest() && this.orders.set(orders),
      error: fail,
    });
  }

  /** As the server keeps the table. */
  entryOf(label: string): TableLayoutEntry | undefined {
    return this.layout()?.tables.find((entry) => entry.label === label);
  }

  /** The count alone is saved first; `changed` are the tables that look different now. */
  saveSetup(tableCount: number, changed: TableSetupRow[]): Observable<void> {
    return this.service.saveLayout(tableCount).pipe(
      tap((saved) =>
        this.layout.update((layout) => ({
          tables: layout?.tables ?? [],
          tableCount: saved.tableCount,
        })),
      ),
      switchMap(() => (changed.length ? this.service.saveTables(changed) : of(null))),
      tap((layout) => layout && this.applyLayout(layout)),
      map(() => undefined),
    );
  }

  /** The table's entry as it is now. */
  readEntry(label: string): Observable<TableLayoutEntry | undefined> {
    return this.service.getLayout().pipe(
      tap((layout) => this.applyLayout(layout)),
      map(() => this.entryOf(label)),
    );
  }

  reserve(label: string, reservation: Reservation & Revised): Observable<TableLayoutEntry> {
    return this.service.reserve(label, reservation).pipe(
      tap({
        next: (entry) => this.applyEntry(entry),
        error: (failure) => this.applyPresent(failure),
      }),
    );
  }

  cancelReservation(label: string): Observable<unknown> {
    const entry = this.entryOf(label);
    return this.service.cancelReservation({ label, revision: entry?.revision }).pipe(
      tap({
        next: () => entry && this.applyEntry({ ...entry, reservation: null }),
        error: (failure) => this.applyPresent(failure),
      }),
    );
  }

  /** A refusal tells who has the table. */
  private applyPresent(failure: unknown): void {
    const entry = presentRecord<TableLayoutEntry>(failure);
    if (entry) this.applyEntry(entry);
  }

  private applyLayout(layout: Partial<TableLayout> | null): void {
    this.layout.set({ tableCount: layout?.tableCount ?? 0, tables: layout?.tables ?? [] });
  }

  private applyEntry(entry: TableLayoutEntry): void {
    // What was read before is older.
    this.loads.end();
    this.layout.update(
      (layout) =>
        layout && {
          ...layout,
          tables: [...layout.tables.filter(({ label }) => label !== entry.label), entry],
        },
    );
  }

  private countOf(state: FloorSeat['state']): number {
    return this.seats().filter((seat) => seat.state === state).length;
  }
}
