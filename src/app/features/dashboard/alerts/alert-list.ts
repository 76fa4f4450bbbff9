import { signal } from '@angular/core';
import type { Observable } from 'rxjs';

import { NewestReply } from '../../../core/server/newest-reply';
import type { PagedResult } from '../../../core/records/server';

interface AlertSource<T> {
  /** What the list holds, for the console. */
  name: string;
  /** A page of them, from 0. */
  fetch: (page: number) => Observable<PagedResult<T>>;
  /** Such an alert opens the list by itself. */
  isUrgent: (alert: T) => boolean;
}

/** Warnings that open on demand and grow page by page. */
export class AlertList<T> {
  readonly alerts = signal<readonly T[]>([]);
  readonly total = signal(0);
  readonly hasMore = signal(false);
  readonly loadingMore = signal(false);
  readonly isOpen = signal(false);
  /** Somebody came to the page for these alerts and has not seen them yet. */
  readonly isSought = signal(false);

  private page = 0;
  private readonly replies = new NewestReply();

  constructor(private readonly source: AlertSource<T>) {}

  /** Begins anew. What was shown stays until there is something newer. */
  load(): void {
    const isNewest = this.replies.next();
    this.loadingMore.set(false);
    this.source.fetch(0).subscribe({
      next: (first) => {
        if (!isNewest()) return;
        this.take([], first);
        // Only ever opens: what the user has closed is opened again by the next urgent alert.
        if (first.content.some(this.source.isUrgent)) this.isOpen.set(true);
      },
      error: (error: unknown) => {
        if (!isNewest()) return;
        console.error(`Error loading ${this.source.name}:`, error);
        this.take([], { content: [], totalElements: 0, totalPages: 0, page: 0, last: true });
      },
    });
  }

  loadMore(): void {
    if (this.loadingMore() || !this.hasMore()) return;
    const isNewest = this.replies.next();
    this.loadingMore.set(true);
    this.source.fetch(this.page + 1).subscribe({
      next: (next) => {
        if (!isNewest()) return;
        this.take(this.alerts(), next);
        this.loadingMore.set(false);
      },
      error: (error: unknown) => {
        if (!isNewest()) return;
        console.error(`Error loading more ${this.source.name}:`, error);
        this.loadingMore.set(false);
      },
    });
  }

  show(): void {
    this.isOpen.set(true);
    this.isSought.set(true);
  }

  toggle(): void {
    this.isOpen.update((open) => !open);
  }

  /** The page has gone: no reply counts any more. */
  end(): void {
    this.replies.end();
  }

  private take(before: readonly T[], { content, page, totalElements, last }: PagedResult<T>): void {
    this.alerts.set([...before, ...content]);
    this.page = page;
    this.total.set(totalElements);
    this.hasMore.set(!last);
  }
}
