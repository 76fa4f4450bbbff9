/*
 * Leads a stocktake through its requests: open a session, read it, then submit or cancel it by id.
 * Submitting is the one step told to CatalogueChanges; opening and cancelling go straight to
 * ApiService. The session is not kept here, so a page that starts up asks `getActiveSession`
 * whether a count is under way.
 */
import { inject, Service } from '@angular/core';
import { catchError, type Observable, of, throwError } from 'rxjs';

import type { PagedResult } from '../records/server';
import type {
  StocktakeOpenRequest,
  StocktakeSession,
  StocktakeSubmitRequest,
  StocktakeSummary,
} from '../records/stocktake';
import { ApiService } from '../server/api.service';
import { CatalogueChanges } from './catalogue-changes';
import { path } from './request';

/** Counts of the whole stock; the server holds what should be there. */
@Service()
export class StocktakeSessionService {
  private readonly api = inject(ApiService);
  private readonly changes = inject(CatalogueChanges);

  /** Pages count from 0. */
  listSessions(page: number, size: number): Observable<PagedResult<StocktakeSummary>> {
    return this.api.get(path`/stocktake-sessions${{ page, size }}`);
  }

  /** Null while none is open. */
  getActiveSession(): Observable<StocktakeSession | null> {
    // The server answers 404 when no session is open, which is an ordinary state and becomes null.
    // Other errors are thrown again unchanged; turned into null as well, a lost connection would
    // look as if no count were open.
    return this.api
      .get<StocktakeSession>('/stocktake-sessions/active')
      .pipe(
        catchError((error: { status?: number }) =>
          error.status === 404 ? of(null) : throwError(() => error),
        ),
      );
  }

  openSession(body: StocktakeOpenRequest): Observable<StocktakeSession> {
    return this.api.post('/stocktake-sessions', body);
  }

  getSession(id: number): Observable<StocktakeSession> {
    return this.api.get(path`/stocktake-sessions/${id}`);
  }

  submitSession(id: number, request: StocktakeSubmitRequest): Observable<{ sessionId: number }> {
    // The request goes through `tell`, so those who show products or stock learn that their
    // figures may be out of date.
    return this.changes.tell(this.api.post(path`/stocktake-sessions/${id}/submit`, request));
  }

  cancelSession(id: number): Observable<unknown> {
    return this.api.post(path`/stocktake-sessions/${id}/cancel`, {});
  }
}
