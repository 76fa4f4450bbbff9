import { Service } from '@angular/core';
import { delay, filter, startWith, Subject, type Subscription } from 'rxjs';

import type { QuickActionId } from './quick-actions';

/** Brings a task chosen in the menu to the page that does it, also when that page is yet to open. */
@Service()
export class QuickActionsService {
  /** Asked for and not taken by any page yet; a newer request takes its place. */
  private pending: QuickActionId | null = null;
  private readonly requests = new Subject<QuickActionId>();

  request(id: QuickActionId): void {
    this.pending = id;
    this.requests.next(id);
  }

  /** A page does a task from now on, a waiting one included, until it ends the subscription. */
  on(id: QuickActionId, handler: () => void): Subscription {
    return this.requests
      .pipe(
        startWith(id),
        filter((asked) => asked === id && this.take(id)),
        // A page that is still being set up finishes first.
        delay(0),
      )
      .subscribe(() => handler());
  }

  private take(id: QuickActionId): boolean {
    if (this.pending !== id) return false;
    this.pending = null;
    return true;
  }
}
