import { catchError, defer, type Observable, of, tap, throwError } from 'rxjs';

import type { ApiService } from '../server/api.service';

/**
 * A settings record of the store, asked for until the server has answered once and then kept for
 * the rest of the run. Changes made on another device show after a reload.
 */
export class CachedSettings<T> {
  private known: T | null = null;

  constructor(
    private readonly api: ApiService,
    private readonly path: string,
  ) {}

  get(): Observable<T> {
    return defer(() =>
      this.known ? of(this.known) : this.api.get<T>(this.path).pipe(tap(this.keep)),
    );
  }

  /** As the store has it now, for whoever is going to change it. */
  present(): Observable<T> {
    return this.api.get<T>(this.path).pipe(
      tap(this.keep),
      catchError((failure: unknown) => (this.known ? of(this.known) : throwError(() => failure))),
    );
  }

  save(settings: T): Observable<T> {
    return this.api.put<T>(this.path, settings).pipe(tap(this.keep));
  }

  /** The next one to ask gets what the store has now. */
  protected forget(): void {
    this.known = null;
  }

  private readonly keep = (settings: T): void => {
    this.known = settings;
  };
}
