import { defer, finalize, type Observable, Subject, tap } from 'rxjs';

import { isUnanswered } from '../server/patience';

/** Tells pages that this device has changed what they show. */
export class Changes {
  private readonly changed = new Subject<void>();
  readonly changes$ = this.changed.asObservable();

  /**
   * The same request; its success is told to everybody. So is one without an answer: it may be done all
   * the same, and who does not see it would enter it a second time.
   */
  tell<Reply>(request: Observable<Reply>): Observable<Reply> {
    return defer(() => {
      let isSettled = false;
      return request.pipe(
        tap({
          next: () => {
            isSettled = true;
            this.changed.next();
          },
          error: (failure: unknown) => (isSettled = !isUnanswered(failure)),
        }),
        // Also when the page has given up waiting.
        finalize(() => isSettled || this.changed.next()),
      );
    });
  }
}
