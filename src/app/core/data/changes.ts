import { defer, finalize, type Observable, Subject, tap } from 'rxjs';

/** Tells pages that this device has changed what they show. */
export class Changes {
  private readonly changed = new Subject<void>();
  readonly changes$ = this.changed.asObservable();

  /**
   * The same request; its success is told to everybody. So is one without an answer: it may be done all
   * the same, and who does not see it would enter it a second time. After a refusal the page may show
   * what is no longer so.
   */
  tell<Reply>(request: Observable<Reply>): Observable<Reply> {
    return defer(() => {
      let isTold = false;
      return request.pipe(
        tap(() => {
          isTold = true;
          this.changed.next();
        }),
        // Also when the page has given up waiting.
        finalize(() => isTold || this.changed.next()),
      );
    });
  }
}
