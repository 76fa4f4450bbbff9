import { computed, linkedSignal, signal } from '@angular/core';

import type { ProductLookupItem } from '../../../core/records/catalogue';
import { ListCursor } from '../../../ui/list/list-cursor';
import type { PurchaseGoods } from '../purchase-goods.service';
import type { PurchaseLine, PurchaseLines } from './purchase-lines';

/** How far the arrow keys go at once: up from the first row, the last of thousands would draw them all. */
const REACH = 80;

/** The search for a line's product. One line at a time has it open. */
export class PurchaseSearch {
  private readonly openedLineId = signal<number | null>(null);
  readonly query = signal('');
  readonly line = computed(() => this.lines.line(this.openedLineId()));

  /** By category, each where its first match stands. */
  readonly rows = computed<readonly ProductLookupItem[]>(() => {
    if (!this.line()) return [];
    const groups = new Map<string | null, ProductLookupItem[]>();
    for (const product of this.goods.search(this.query())) {
      const group = groups.get(product.categoryName);
      if (group) group.push(product);
      else groups.set(product.categoryName, [product]);
    }
    return [...groups.values()].flat();
  });
  private readonly reach = linkedSignal({ source: this.query, computation: () => REACH });
  readonly cursor = new ListCursor(
    computed(() => this.rows().slice(0, this.reach())),
    ({ id }) => id,
  );

  constructor(
    private readonly lines: PurchaseLines,
    private readonly goods: Pick<PurchaseGoods, 'search'>,
  ) {}

  isDropdownOpen({ id }: PurchaseLine): boolean {
    return this.openedLineId() === id;
  }

  openDropdown(lineId: number): void {
    this.type('');
    this.openedLineId.set(lineId);
  }

  toggleDropdown(line: PurchaseLine): void {
    if (this.isDropdownOpen(line)) this.closeDropdown();
    else if (!line.recorded) this.openDropdown(line.id);
  }

  closeDropdown(): void {
    this.openedLineId.set(null);
  }

  /** On to the next goods: the first empty line, or one more. */
  addItemSmart(): void {
    const empty = this.lines.lines().find(({ productId }) => productId === null);
    this.openDropdown((empty ?? this.lines.add()).id);
  }

  type(text: string): void {
    this.query.set(text);
    this.cursor.clear();
  }

  /** Moves the mark; false for a key that is none of its own. */
  pressArrow(event: KeyboardEvent): boolean {
    const isAtEnd = this.cursor.index() === this.reach() - 1;
    if (isAtEnd && event.key === 'ArrowDown') this.reach.update((count) => count + REACH);
    return this.cursor.press(event);
  }

  /** What Enter takes: the marked row, else the only one. */
  chosen(): ProductLookupItem | null {
    return this.cursor.row() ?? (this.rows().length === 1 ? this.rows()[0]! : null);
  }
}
