import { signal } from '@angular/core';
import { EMPTY, expand, map, type Observable, reduce, type Subscription } from 'rxjs';

import type { PagedResult } from '../../../core/records/server';

/** One kind of movement on the chosen day. Only what was asked last counts. */
export class DayPart<T> {
  readonly rows = signal<readonly T[]>([]);
  readonly loading = signal(true);
  readonly failed = signal(false);
  private running?: Subscription;

  constructor(private readonly request: () => Observable<readonly T[] | null>) {}

  /** What "try again" does. The day tries everything that failed at once. */
  retry = (): void => this.load();

  /** For another day: nothing of the one before stays. */
  load(): void {
    this.rows.set([]);
    this.loading.set(true);
    this.refresh();
  }

  /** Takes in what has been recorded since; until then the rows stay. */
  refresh(): void {
    this.stop();
    this.running = this.request().subscribe({
      next: (rows) => this.finish(rows ?? [], false),
      error: () => this.finish([], true),
    });
  }

  stop(): void {
    this.running?.unsubscribe();
  }

  private finish(rows: readonly T[], failed: boolean): void {
    this.rows.set(rows);
    this.failed.set(failed);
    this.loading.set(false);
  }
}

/** All rows of a list that the server pages. What moves on to the next page meanwhile counts once. */
export function everyPage<T extends { id: number }>(
  ask: (page: number) => Observable<PagedResult<T>>,
): Observable<T[]> {
  return ask(0).pipe(
    expand(({ totalPages }, index) => (index + 1 < totalPages ? ask(index + 1) : EMPTY)),
    reduce((all, { content }) => {
      for (const row of content) if (!all.has(row.id)) all.set(row.id, row);
      return all;
    }, new Map<number, T>()),
    map((all) => [...all.values()]),
  );
}
