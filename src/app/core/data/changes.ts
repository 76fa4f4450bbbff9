import { inject } from '@angular/core';
import { merge, type Observable, Subject, tap } from 'rxjs';

import { LostEntries } from '../server/lost-entries';
import { isUnanswered } from '../server/patience';

/** Tells pages that this device has changed what they show, or may have without an answer. */
export class Changes {
  private readonly changed = new Subject<void>();
  readonly changes$: Observable<void> = merge(this.changed, inject(LostEntries).changes$);

  /**
   * The same request; its success is told to everybody. After a refusal the page may show what is no
   * longer so.
   */
  tell<Reply>(request: Observable<Reply>): Observable<Reply> {
    const tell = () => this.changed.next();
    return request.pipe(tap({ next: tell, error: (failure) => isUnanswered(failure) || tell() }));
  }
}
