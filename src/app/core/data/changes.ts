import { inject } from '@angular/core';
import { merge, type Observable, Subject, tap } from 'rxjs';

import { LostEntries } from '../server/lost-entries';

/** Tells pages that this device has changed what they show, or may have without an answer. */
export class Changes {
  private readonly changed = new Subject<void>();
  readonly changes$: Observable<void> = merge(this.changed, inject(LostEntries).changes$);

  /** The same request; its success is told to everybody. */
  tell<Reply>(request: Observable<Reply>): Observable<Reply> {
    return request.pipe(tap(() => this.changed.next()));
  }
}
