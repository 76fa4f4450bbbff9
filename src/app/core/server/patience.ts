import { HttpErrorResponse } from '@angular/common/http';
import { defer, finalize, type Observable, retry, tap, throwError, timeout, timer } from 'rxjs';

import { steadyTime } from '../run/steady-time';

/** A server that has not answered by now may never do so, and the till is needed for selling. */
export const PATIENCE_MS = 15_000;

/** Gives up waiting; the request counts as one without an answer. */
export function withPatience<Reply>(request: Observable<Reply>): Observable<Reply> {
  const giveUp = () => throwError(() => new HttpErrorResponse({ status: 0 }));
  return request.pipe(timeout({ first: PATIENCE_MS, with: giveUp }));
}

/** Tells when a request ends without an answer, also because somebody has given up waiting. */
export function whenLost<Reply>(request: Observable<Reply>, told: () => void): Observable<Reply> {
  return defer(() => {
    let isAnswered = false;
    return request.pipe(
      tap({
        next: () => (isAnswered = true),
        error: (failure: unknown) => (isAnswered = !isUnanswered(failure)),
      }),
      finalize(() => isAnswered || told()),
    );
  });
}

/**
 * The server may have done what was asked all the same. What a gateway says in its place is no answer, nor
 * is a web page where a record belongs, such as the sign-in of a Wi-Fi.
 */
export function isUnanswered(failure: unknown): boolean {
  const { status, error } = Object(failure) as Partial<HttpErrorResponse>;
  if (typeof status !== 'number') return false;
  const isOwnText = typeof error === 'object' && error !== null;
  return status < 300 || isGatewayStatus(status) || (status >= 500 && !isOwnText);
}

/** Of the server's own, or of what lies before it: the request itself may be all right. */
export const isTrouble = (failure: HttpErrorResponse): boolean =>
  isUnanswered(failure) || failure.status >= 500;

export const isGatewayStatus = (status: number): boolean => status >= 502 && status <= 504;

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
