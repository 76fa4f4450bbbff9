import { HttpErrorResponse } from '@angular/common/http';
import { type Observable, throwError, timeout } from 'rxjs';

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
