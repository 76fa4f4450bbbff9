import { computed } from '@angular/core';
import { map, type Observable } from 'rxjs';

import { type ListState, PagedList } from './paged-list';

/** A list that the server gives out whole and the device searches and sorts: a single page. */
export class WholeList<T> implements ListState {
  private readonly loaded = new PagedList<T>(() =>
    this.request().pipe(
      map((content) => ({
        content,
        totalElements: content.length,
        totalPages: 1,
        page: 0,
        last: true,
      })),
    ),
  );

  /** In the server's order. */
  readonly all = this.loaded.rows;
  /** What is shown of it. */
  readonly rows = computed(() => this.arrange(this.all()));
  readonly page = this.loaded.page;
  readonly totalPages = this.loaded.totalPages;
  readonly loading = this.loaded.loading;
  readonly loadedOnce = this.loaded.loadedOnce;
  readonly failure = this.loaded.failure;

  constructor(
    private readonly request: () => Observable<T[]>,
    private readonly arrange: (rows: readonly T[]) => T[],
  ) {}

  load(): void {
    this.loaded.load();
  }

  go(page: number): void {
    this.loaded.go(page);
  }
}
