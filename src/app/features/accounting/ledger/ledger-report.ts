import { signal } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';

import { errorText } from '../../../core/server/error-text';

/** What the page has to know of a tab that asks the server. */
export interface TabContent {
  loading(): boolean;
  /** Why there is nothing to show; empty when there is. */
  error(): string;
  load(): void;
}

/** One report of the books. Only the newest question is answered. */
export class LedgerReport<T> implements TabContent {
  private readonly replySignal = signal<T | null>(null);
  readonly reply = this.replySignal.asReadonly();
  readonly loading = signal(false);
  readonly error = signal('');
  private question?: Subscription;

  /** `failure` shows when the server does not say what went wrong. */
  constructor(
    private readonly request: () => Observable<T>,
    private readonly failure: string,
  ) {}

  load(): void {
    this.question?.unsubscribe();
    this.loading.set(true);
    this.error.set('');
    this.question = this.request().subscribe({
      next: (reply) => {
        this.replySignal.set(reply);
        this.loading.set(false);
      },
      error: (error: unknown) => {
        this.error.set(errorText(error, this.failure));
        this.loading.set(false);
      },
    });
  }
}
