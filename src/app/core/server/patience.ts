import { HttpErrorResponse } from '@angular/common/http';
import { defer, type Observable, retry, throwError, timeout, timer } from 'rxjs';

import { steadyTime } from '../run/steady-time';

/** A server that has not answered by now may never do so, and the till is needed for selling. */
export const PATIENCE_MS = 15_000;

/** Gives up waiting; the request counts as one without an answer. */
export function withPatience<Reply>(request: Observable<Reply>): Observable<Reply> {
  const giveUp = () => throwError(() => new HttpErrorResponse({ status: 0 }));
  return request.pipe(timeout({ first: PATIENCE_MS, with: giveUp }));
}

/** The server may have done what was asked all the same. */
export function isUnanswered(failure: unknown): boolean {
  return (failure as { status?: unknown } | null)?.status === 0;
}

/**
 * Sends again and again while no answer comes, until `patienceMs` have passed. Only for what carries a
 * key, and so is done once.
 */
export function untilAnswered<Reply>(
  request: Observable<Reply>,
  patienceMs = 60_000,
): Observable<Reply> {
  return defer(() => {
    const giveUpAt = steadyTime() + patienceMs;
    return withPatience(request).pipe(
      retry({
        delay: (failure: unknown, count) => {
          const isTold = !isUnanswered(failure) || steadyTime() > giveUpAt;
          return isTold ? throwError(() => failure) : timer(Math.min(count * 500, 3000));
        },
      }),
    );
  });
}
