import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { filter, fromEvent, merge } from 'rxjs';

import { AuthService } from '../../../core/session/auth.service';
import { lastingStorage } from '../../../core/storage/lasting-storage';
import { isRecord, parseJson } from '../../../core/text/json';
import type { StocktakeCount, TypedCounts } from './stocktake-count';

const STORAGE_KEY = 'tavro_stocktake_counts';

interface Waiting {
  userId: number;
  sessionId: number;
  counts: TypedCounts;
}

/**
 * Counts whose user is signed out in the middle: they wait on the device until the same one has signed in
 * again and goes on with the session.
 */
export class WaitingCounts {
  private readonly auth = inject(AuthService);
  private readonly userId = this.auth.currentUserValue?.id;

  /** `present` is the session that is being counted. */
  constructor(
    private readonly count: StocktakeCount,
    present: () => number | undefined,
  ) {
    const signedOut = this.auth.currentUser$.pipe(filter((user) => user === null));
    // The page is loaded anew when another one has signed this user out.
    const reloaded = fromEvent(window, 'pagehide').pipe(
      filter(() => this.auth.hasChangedElsewhere()),
    );
    merge(signedOut, reloaded)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.putAside(present()));
  }

  private putAside(sessionId?: number): void {
    const { userId, count } = this;
    const counts = count.typed();
    if (userId === undefined || sessionId === undefined || counts.length === 0) return;
    lastingStorage.write(
      STORAGE_KEY,
      JSON.stringify({ userId, sessionId, counts } satisfies Waiting),
    );
  }

  takeUp(sessionId: number): void {
    const waiting = parseJson(lastingStorage.read(STORAGE_KEY)) as Waiting | null;
    if (!isRecord(waiting) || waiting.userId !== this.userId) return;
    if (waiting.sessionId === sessionId) this.count.takeUp(waiting.counts);
    lastingStorage.remove(STORAGE_KEY);
  }
}
