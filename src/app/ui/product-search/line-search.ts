import { computed, linkedSignal, type Signal, signal } from '@angular/core';

import type { ProductLookupItem } from '../../core/records/catalogue';
import { ListCursor } from '../list/list-cursor';

/**
 * How far the arrow keys go at once: up from the first row, the last of thousands would draw them all. Nobody
 * reads further without typing either.
 */
export const SEARCH_REACH = 80;

/** The search for a line's product, in a cart or a delivery. One line at a time has it open. */
export abstract class LineSearch<Line extends { id: number; productId: number | null }> {
  private readonly openedLineId = signal<number | null>(null);
  readonly openLineId = this.openedLineId.asReadonly();
  readonly query = signal('');

  abstract readonly line: Signal<Line | null>;
  abstract readonly rows: Signal<readonly ProductLookupItem[]>;

  private readonly reach = linkedSignal({
    source: this.query,
    computation: () => SEARCH_REACH,
  });
  readonly cursor = new ListCursor(
    computed(() => this.rows().slice(0, this.reach())),
    ({ id }) => id,
  );

  isDropdownOpen({ id }: Pick<Line, 'id'>): boolean {
    return this.openLineId() === id;
  }

  openDropdown(lineId: number): void {
    this.updateSearchQuery('');
    this.openedLineId.set(lineId);
  }

  toggleDropdown(line: Line): void {
    if (this.isDropdownOpen(line)) this.closeDropdown();
    else this.openDropdown(line.id);
  }

  closeDropdown(): void {
    this.openedLineId.set(null);
  }

  updateSearchQuery(text: string): void {
    this.query.set(text);
    this.cursor.clear();
  }

  /** Moves the mark; false for a key that is none of its own. */
  pressArrow(event: KeyboardEvent): boolean {
    const isAtEnd = this.cursor.index() === this.reach() - 1;
    if (isAtEnd && event.key === 'ArrowDown') this.reach.update((count) => count + SEARCH_REACH);
    return this.cursor.press(event);
  }

  /** By its place among `rows`. */
  isOutOfStock(_index: number): boolean {
    return false;
  }

  /** What Enter takes: the marked row, else the only one; null when there is none left of it. */
  chosen(): ProductLookupItem | null {
    const only = this.rows().length === 1 ? 0 : -1;
    const index = this.cursor.row() ? this.cursor.index() : only;
    return index < 0 || this.isOutOfStock(index) ? null : this.rows()[index]!;
  }
}
