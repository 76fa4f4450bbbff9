import { computed, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { map } from 'rxjs';

import { CatalogueChanges } from '../../../core/data/catalogue-changes';
import { StockAdjustmentService } from '../../../core/data/stock-adjustment.service';
import type { StockAdjustment } from '../../../core/records/stock';
import type { Day } from '../../../core/records/values';
import { WholeList } from '../../../ui/list/whole-list';

export function isGoodsUndoRow({ reason }: StockAdjustment): boolean {
  return reason === 'OWNER_WITHDRAWAL_UNDO';
}

/** At cost, in the base currency. */
export function goodsRowValue(row: StockAdjustment): number {
  return Math.abs(row.quantityChange) * (row.unitCostBase ?? row.unitCost ?? 0);
}

function totalValue(rows: readonly StockAdjustment[]): number {
  return rows.reduce((total, row) => total + goodsRowValue(row), 0);
}

/** Goods that owners took at cost, and what of them was put back. The days are the page's. */
export class GoodsTaken {
  private readonly adjustments = inject(StockAdjustmentService);

  readonly list = new WholeList<StockAdjustment>(
    () =>
      this.adjustments
        .getOwnerWithdrawals(this.filterFrom(), this.filterTo())
        .pipe(map((rows) => rows ?? [])),
    (rows) => [...rows],
  );
  readonly taken = computed(() => this.list.all().filter((row) => !isGoodsUndoRow(row)));
  readonly returned = computed(() => this.list.all().filter(isGoodsUndoRow));
  readonly totalTaken = computed(() => totalValue(this.taken()));
  readonly totalReturned = computed(() => totalValue(this.returned()));
  private readonly undone = computed(() => new Set(this.returned().map((row) => row.referenceId)));
  private loadedDays = '';

  constructor(
    private readonly filterFrom: () => Day | '',
    private readonly filterTo: () => Day | '',
  ) {
    // Also from the quick actions, and from a dialog that was closed before the reply came.
    inject(CatalogueChanges)
      .changes$.pipe(takeUntilDestroyed())
      .subscribe(() => this.loadedDays && this.load());
  }

  load(): void {
    this.loadedDays = this.days();
    this.list.load();
  }

  /** For days that were changed on the other tab, and for a list that is empty or failed to come. */
  catchUp(): void {
    if (this.days() !== this.loadedDays || this.list.all().length === 0) this.load();
  }

  /** As far as the period shows; the server refuses a second time. */
  isUndone({ id }: StockAdjustment): boolean {
    return this.undone().has(id);
  }

  private days(): string {
    return `${this.filterFrom()} ${this.filterTo()}`;
  }
}
