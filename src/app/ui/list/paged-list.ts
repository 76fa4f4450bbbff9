import { computed, signal } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';

import type { PagedResult } from '../../core/records/server';

/** What to do when the asked page no longer exists; `single` goes back only when one page is left. */
export type LostPage = 'last' | 'single';

/** A list that the server gives out page by page. Only the newest question is answered. */
export class PagedList<T> {
  private readonly result = signal<PagedResult<T> | null>(null);
  private readonly asked = signal(0);
  private readonly loadingSignal = signal(false);
  private readonly failureSignal = signal<unknown>(null);

  readonly rows = computed(() => this.result()?.content ?? []);
  /** Counted from 0. */
  readonly page = this.asked.asReadonly();
  readonly totalPages = computed(() => this.result()?.totalPages ?? 0);
  readonly totalElements = computed(() => this.result()?.totalElements ?? 0);
  readonly loading = this.loadingSignal.asReadonly();
  readonly loadedOnce = computed(() => this.result() !== null);
  /** Why the last load failed; the rows of the load before stay. */
  readonly failure = this.failureSignal.asReadonly();

  private question?: Subscription;
  private shownPage = 0;

  constructor(
    private readonly request: (page: number) => Observable<PagedResult<T>>,
    private readonly lostPage: LostPage = 'last',
  ) {}

  load(): void {
    this.ask(this.asked());
  }

  /** After a changed filter. */
  first(): void {
    this.ask(0);
  }

  go(page: number): void {
    if (page >= 0 && page < this.totalPages()) this.ask(page);
  }

  /** For a row that has changed meanwhile; the others stay where they are. */
  change(update: (row: T) => T): void {
    this.result.update((result) => result && { ...result, content: result.content.map(update) });
    // A list that is on its way may still hold it as it was.
    if (this.loading()) this.load();
  }

  private ask(page: number): void {
    this.question?.unsubscribe();
    this.asked.set(page);
    this.loadingSignal.set(true);
    this.failureSignal.set(null);
    this.question = this.request(page).subscribe({
      next: (result) => this.take(page, result),
      error: (error: unknown) => {
        this.asked.set(this.shownPage);
        this.failureSignal.set(error ?? true);
        this.loadingSignal.set(false);
      },
    });
  }

  private take(page: number, result: PagedResult<T>): void {
    const lastPage = result.totalPages - 1;
    const goesBack = this.lostPage === 'last' || lastPage === 0;
    if (page > lastPage && lastPage >= 0 && goesBack) {
      this.ask(lastPage);
      return;
    }
    this.shownPage = page;
    this.result.set(result);
    this.loadingSignal.set(false);
  }
}

/** What a page shows of a list. */
export type ListState = Pick<
  PagedList<unknown>,
  'rows' | 'page' | 'totalPages' | 'loading' | 'loadedOnce' | 'failure' | 'load' | 'go'
>;
