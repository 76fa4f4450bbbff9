import { computed, signal } from '@angular/core';

/** The mark in the list under a search field, moved by the arrow keys while the focus stays in the field. */
export class ListCursor<T> {
  private readonly marked = signal<T | null>(null);

  /** -1 without a mark. The mark belongs to its row: it never passes to another one that moved there. */
  readonly index = computed(() => {
    const row = this.marked();
    if (row === null) return -1;
    const key = this.keyOf(row);
    return this.rows().findIndex((each) => this.keyOf(each) === key);
  });
  readonly row = computed(() => this.rows()[this.index()] ?? null);

  /** `keyOf` tells a row by what stays the same when the list is loaded anew: its number. */
  constructor(
    private readonly rows: () => readonly T[],
    private readonly keyOf: (row: T) => unknown = (row) => row,
  ) {}

  /** Moves by an arrow key, past the ends too; false for any other key. */
  press(event: KeyboardEvent): boolean {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step) return false;
    event.preventDefault();
    const { length } = this.rows();
    const from = this.index() < 0 && step < 0 ? length : this.index();
    this.marked.set(this.rows()[(from + step + length) % length] ?? null);
    return true;
  }

  first(): void {
    this.marked.set(this.rows()[0] ?? null);
  }

  clear(): void {
    this.marked.set(null);
  }
}
