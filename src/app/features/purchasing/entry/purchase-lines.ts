import { computed, signal } from '@angular/core';

import type { PurchaseDraftLine } from '../../../core/records/purchases';
import type { Day } from '../../../core/records/values';
import { roundTo } from '../../../core/numbers/numbers';

/** A line of a posted purchase as it was when its correction began. */
export interface RecordedLine {
  id: number;
  productName: string;
  quantity: number;
  /** In the base currency. */
  costPerItem: number;
  /** The same as the screen shows it, in the currency that the line is typed in. */
  displayCost: number;
  expiryDate: Day | null;
}

/** Goods received: quantity and amounts are of one packaging, in the currency the line is typed in. */
export interface PurchaseLine extends PurchaseDraftLine {
  /** On this screen only. */
  id: number;
  /** The line that it corrects: its product and packaging stay. */
  recorded: RecordedLine | null;
}

const MIN_QUANTITY = 0.001;

const emptyLine: Omit<PurchaseLine, 'id'> = {
  productId: null,
  quantity: 1,
  costPerItem: 0,
  packagingId: null,
  // Null is the price that the product has.
  sellingPriceOverride: null,
  expiryDate: null,
  recorded: null,
};
let lastLineId = 0;

export function newLine(fields: Partial<PurchaseLine> = {}): PurchaseLine {
  return { ...emptyLine, ...fields, id: ++lastLineId };
}

/** Nothing was entered in it yet. */
export function isBlank({ productId, costPerItem }: PurchaseLine): boolean {
  return productId === null && !costPerItem;
}

/** The field that keeps a line from being booked; null when it can be. */
export function missingIn(line: PurchaseLine): 'product' | 'qty' | 'cost' | null {
  if (line.productId === null) return 'product';
  if (line.quantity === null || line.quantity < MIN_QUANTITY) return 'qty';
  return line.costPerItem === null || line.costPerItem < 0 ? 'cost' : null;
}

/** The lines of the purchase on the screen; there is always one. */
export class PurchaseLines {
  private readonly state = signal<readonly PurchaseLine[]>([newLine()]);
  readonly lines = this.state.asReadonly();
  readonly filled = computed(() => this.lines().filter(({ productId }) => productId !== null));
  /** What was entered can be booked; lines that nobody has touched do not count. */
  readonly areComplete = computed(
    () =>
      this.filled().length > 0 &&
      this.lines().every((line) => isBlank(line) || missingIn(line) === null),
  );

  line(id: number | null): PurchaseLine | null {
    return this.lines().find((line) => line.id === id) ?? null;
  }

  indexOf(id: number): number {
    return this.lines().findIndex((line) => line.id === id);
  }

  add(): PurchaseLine {
    const line = newLine();
    this.state.update((lines) => [...lines, line]);
    return line;
  }

  change(id: number, changes: Partial<Omit<PurchaseLine, 'id'>>): void {
    this.changeAll((line) => (line.id === id ? { ...line, ...changes } : line));
  }

  /** A line that the function returns as it was is not drawn again. */
  changeAll(change: (line: PurchaseLine) => PurchaseLine): void {
    this.state.update((lines) => lines.map(change));
  }

  /** The last one stays. */
  remove(id: number): void {
    const others = this.lines().filter((line) => line.id !== id);
    if (others.length > 0) this.state.set(others);
  }

  removeBlank(): void {
    if (this.filled().length > 0)
      this.state.update((lines) => lines.filter((line) => !isBlank(line)));
  }

  restore(lines: readonly PurchaseLine[]): void {
    this.state.set(lines.length > 0 ? lines : [newLine()]);
  }

  /** One more of goods that a line has in this packaging already; null when none has. */
  raise(productId: number, packagingId: number | null, exceptId?: number): PurchaseLine | null {
    const found = this.lines().find(
      (line) =>
        line.id !== exceptId && line.productId === productId && line.packagingId === packagingId,
    );
    if (!found) return null;
    this.change(found.id, { quantity: roundTo((found.quantity ?? 0) + 1, 6) });
    return this.line(found.id);
  }
}
