import { afterNextRender, computed, DestroyRef, inject, type Signal, signal } from '@angular/core';

/** Drawn until the grid has been laid out. */
const FIRST_TILES = 80;
/** Rows come and go by so many at once, and not with every turn of the wheel. */
const ROWS_AT_ONCE = 3;

interface Layout {
  columns: number;
  /** With the gap below it. */
  rowHeight: number;
  gap: number;
  /** Rows in sight, and as many before and after them: nobody scrolls into blanks. */
  fromRow: number;
  toRow: number;
}

/**
 * Which of thousands of equally high tiles are drawn: those in sight and around it. The rest is empty
 * room. The grid scrolls by itself, or with the page.
 */
export class CardWindow {
  private readonly layout = signal<Layout | null>(null, {
    equal: (a, b) => JSON.stringify(a) === JSON.stringify(b),
  });

  /** The first tile, and the one after the last. */
  readonly range = computed(() => {
    const { columns, fromRow, toRow } = this.layout() ?? { columns: 1, fromRow: 0, toRow: 0 };
    const count = this.count();
    if (toRow === 0) return { from: 0, to: Math.min(FIRST_TILES, count) };
    // A list that has become shorter still shows its end.
    const lastRow = Math.ceil(count / columns);
    const from = Math.min(fromRow, Math.max(lastRow - (toRow - fromRow), 0)) * columns;
    return { from, to: Math.min(Math.max(toRow * columns, from), count) };
  });
  readonly roomBefore = computed(() => this.roomFor(this.range().from));
  readonly roomAfter = computed(() => this.roomFor(this.count() - this.range().to));

  constructor(
    private readonly grid: Signal<HTMLElement>,
    private readonly count: Signal<number>,
  ) {
    const watcher = new ResizeObserver(() => this.measure());
    afterNextRender(() => watcher.observe(this.grid()));
    // Whoever scrolls: the event of an element goes no further up.
    document.addEventListener('scroll', this.measure, { capture: true, passive: true });
    inject(DestroyRef).onDestroy(() => {
      watcher.disconnect();
      document.removeEventListener('scroll', this.measure, { capture: true });
    });
  }

  private roomFor(tiles: number): number {
    const { columns, rowHeight, gap } = this.layout() ?? { columns: 1, rowHeight: 0, gap: 0 };
    return Math.max(Math.ceil(tiles / columns) * rowHeight - gap, 0);
  }

  /** To be called when the tiles have another size or other columns. */
  readonly measure = (): void => {
    const grid = this.grid();
    const tile = grid.querySelector<HTMLElement>('[data-tile]');
    const { gridTemplateColumns, rowGap, overflowY } = getComputedStyle(grid);
    const gap = parseFloat(rowGap) || 0;
    const rowHeight = (tile?.offsetHeight ?? 0) + gap;
    if (rowHeight <= gap) return;
    const scrollsItself = overflowY !== 'visible';
    const top = scrollsItself ? grid.scrollTop : Math.max(-grid.getBoundingClientRect().top, 0);
    const height = scrollsItself ? grid.clientHeight : window.innerHeight;
    const rows = Math.ceil(height / rowHeight / ROWS_AT_ONCE) * ROWS_AT_ONCE;
    const firstRow = Math.floor(top / rowHeight / ROWS_AT_ONCE) * ROWS_AT_ONCE;
    this.layout.set({
      columns: gridTemplateColumns.split(' ').length,
      rowHeight,
      gap,
      fromRow: Math.max(firstRow - rows, 0),
      toRow: firstRow + 2 * rows + ROWS_AT_ONCE,
    });
  };

  /** Another list begins at its top. */
  toTop(): void {
    const grid = this.grid();
    grid.scrollTop = 0;
    if (grid.getBoundingClientRect().top < 0) grid.scrollIntoView?.();
  }
}
