import { computed, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { catchError, finalize, type Observable, of, Subject, switchMap, timer } from 'rxjs';

import type { Member } from '../../../core/records/gym';

const TYPING_PAUSE_MS = 250;
const SHOWN = 8;

/**
 * Finds who stands at the door. While the results of what is typed are not there yet nobody is meant:
 * an Enter would let in whoever was found before.
 */
export class DoorSearch {
  readonly text = signal('');
  readonly results = signal<readonly Member[]>([]);
  /** The server is being asked. */
  readonly searching = signal(false);
  /** No answer is not nobody: the member would be enrolled a second time. */
  readonly failed = signal(false);
  private readonly isTyping = signal(false);
  private readonly typed = new Subject<string>();

  readonly hasNoMatch = computed(
    () =>
      !this.isTyping() &&
      !this.failed() &&
      this.text().trim() !== '' &&
      this.results().length === 0,
  );
  /** Whom an Enter lets in. */
  readonly first = computed(() => (this.isTyping() ? undefined : this.results()[0]));

  constructor(find: (term: string) => Observable<Member[]>) {
    const ask = (term: string) => {
      this.searching.set(true);
      return find(term).pipe(
        catchError(() => {
          this.failed.set(true);
          return of([]);
        }),
        finalize(() => this.searching.set(false)),
      );
    };
    // The next key also drops what was already asked.
    this.typed
      .pipe(
        switchMap((text) => {
          const term = text.trim();
          return term ? timer(TYPING_PAUSE_MS).pipe(switchMap(() => ask(term))) : of([]);
        }),
        takeUntilDestroyed(),
      )
      .subscribe((members) => {
        this.results.set(members.slice(0, SHOWN));
        this.isTyping.set(false);
      });
  }

  type(text: string): void {
    this.text.set(text);
    this.isTyping.set(true);
    this.failed.set(false);
    this.typed.next(text);
  }
}
