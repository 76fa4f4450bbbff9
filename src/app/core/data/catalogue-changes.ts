import { Service } from '@angular/core';
import { type Observable, Subject, tap } from 'rxjs';

/** Tells pages that show goods when this device has changed something about them: their stock, cost or prices. */
@Service()
export class CatalogueChanges {
  private readonly changed = new Subject<void>();
  readonly changes$ = this.changed.asObservable();

  /** The same request; its success is told to everybody. */
  tell<Reply>(request: Observable<Reply>): Observable<Reply> {
    return request.pipe(tap(() => this.changed.next()));
  }
}
