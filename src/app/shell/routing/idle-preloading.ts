import { ApplicationRef, inject, Service } from '@angular/core';
import type { PreloadingStrategy, Route } from '@angular/router';
import { catchError, from, lastValueFrom, type Observable, of } from 'rxjs';

import { whenIdle } from '../../core/run/when-idle';

/** Lets requests of the till go first, also when it seems to have nothing to do. */
const PAUSE_MS = 300;

/**
 * Fetches the pages that nobody has opened, one by one, once the first page stands with all its
 * figures. They then open at once, and also when the server has gone meanwhile.
 */
@Service()
export class IdlePreloading implements PreloadingStrategy {
  private readonly application = inject(ApplicationRef);
  private last?: Promise<unknown>;

  preload(_route: Route, load: () => Observable<unknown>): Observable<unknown> {
    this.last = (this.last ?? this.application.whenStable())
      .then(
        () => new Promise((resolve) => setTimeout(() => whenIdle(() => resolve(null)), PAUSE_MS)),
      )
      // A page that could not be fetched is asked for again when somebody opens it.
      .then(() => lastValueFrom(load().pipe(catchError(() => of(null))), { defaultValue: null }));
    return from(this.last);
  }
}
