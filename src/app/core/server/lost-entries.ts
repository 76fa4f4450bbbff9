import { HttpErrorResponse } from '@angular/common/http';
import { DestroyRef, inject, Injector, Service } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  catchError,
  defer,
  EMPTY,
  filter,
  forkJoin,
  map,
  type Observable,
  of,
  retry,
  skip,
  Subject,
  switchMap,
  take,
  tap,
  throwError,
  timer,
} from 'rxjs';

import { TranslationService } from '../i18n/translation.service';
import type { ApiError, SettledEntry } from '../records/server';
import { lastingStorage } from '../storage/lasting-storage';
import { parseJson } from '../text/json';
import { ConnectionStatusService } from './connection-status.service';

const STORAGE_KEY = 'tavro_unanswered_entries';

/** For a server that answers some requests and not this one. */
const ASK_AGAIN_MS = 3000;

/** What is typed can stand in the query. */
const addressOf = (path: string): string => path.split('?')[0];

/** Something that was sent to be booked. */
export interface SentEntry {
  key: string;
  path: string;
  /** "lost" without an answer: nobody knows whether it is recorded. "spent": it never will be. */
  state: 'known' | 'lost' | 'spent';
  /** Asks the store what became of it. */
  settle: () => Observable<SettledEntry>;
}

/** What became of one of them. */
export interface Outcome {
  key: string;
  isRecorded: boolean;
}

type Settle = (key: string) => Observable<SettledEntry>;

/**
 * Finds out what became of entries that got no answer. The device keeps each until it is answered: the
 * page may be reloaded, or the power may go, while it is on its way.
 */
@Service()
export class LostEntries {
  /** What is asked for late is seldom needed. */
  private readonly injector = inject(Injector);
  private readonly destroyed = inject(DestroyRef);
  /** Those whose form has gone. */
  private readonly left = new Set<SentEntry>();

  private readonly changed = new Subject<void>();
  /** Something may have been recorded of which no answer told. Whoever shows such things reads them again. */
  readonly changes$ = this.changed.asObservable();

  private readonly settled = new Subject<Outcome>();
  /** Of every entry that the store was asked about. */
  readonly settled$ = this.settled.asObservable();

  private readonly outcomes = new Subject<boolean>();
  /** Whether an entry whose form has gone is recorded. */
  readonly outcomes$ = this.outcomes.asObservable();

  /** On its way: from now on it may be recorded. */
  sent({ key, path }: SentEntry): void {
    this.write([...this.stored().filter((other) => other.key !== key), { key, path }]);
  }

  answered({ key }: SentEntry): void {
    this.write(this.stored().filter((other) => other.key !== key));
  }

  /** What an earlier run of the page left without an answer; asked about once somebody is signed in. */
  takeUp(settle: Settle): void {
    const known = new Set([...this.left].map(({ key }) => key));
    for (const { key, path } of this.stored()) {
      if (!known.has(key)) this.leave({ key, path, state: 'lost', settle: () => settle(key) });
    }
  }

  /** The form of this entry is open again, and sees to it. */
  takeBack(key: string): void {
    for (const entry of this.left) if (entry.key === key) this.left.delete(entry);
  }

  leftAt(path: string): SentEntry[] {
    return [...this.left].filter((entry) => addressOf(entry.path) === addressOf(path));
  }

  /** Nobody will send it again: the store is asked as soon as it can be reached. */
  leave(entry: SentEntry): void {
    this.left.add(entry);
    // Whoever entered the same anew may have asked by then, and was told.
    defer(() => (this.left.has(entry) ? this.ask(entry) : EMPTY))
      .pipe(
        retry({
          delay: ({ status }: HttpErrorResponse) => {
            // Asked again with the next sign-in.
            if (status === 401) this.left.delete(entry);
            return timer(ASK_AGAIN_MS).pipe(switchMap(() => this.connection.whenOnline()));
          },
        }),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe((isRecorded) => isRecorded !== null && this.outcomes.next(isRecorded));
  }

  /** To be done before anything is sent in their place; a recorded one refuses it. */
  settle(entries: readonly SentEntry[]): Observable<unknown> {
    return this.find(entries).pipe(
      tap((recorded) => {
        if (!recorded.includes(true)) return;
        const message = this.injector.get(TranslationService).instant('recordedBefore');
        const error: ApiError = { message, code: 'RECORDED_BEFORE' };
        throw new HttpErrorResponse({ status: 409, error });
      }),
    );
  }

  /** Whether each is recorded; from now on none will be. */
  find(entries: readonly SentEntry[]): Observable<(boolean | null)[]> {
    return entries.length ? forkJoin(entries.map((entry) => this.ask(entry))) : of([]);
  }

  /** A change got no answer: once there is a new sign of life, all is read again. */
  lookAgain(): void {
    const { status$ } = this.connection;
    status$
      .pipe(
        skip(1),
        filter(({ isOnline }) => isOnline),
        take(1),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe(() => this.changed.next());
  }

  private get connection(): ConnectionStatusService {
    return this.injector.get(ConnectionStatusService);
  }

  /** Null when the server doesn't know the question, as others don't. */
  private ask(entry: SentEntry): Observable<boolean | null> {
    return entry.settle().pipe(
      map(({ recorded }) => {
        entry.state = recorded ? 'known' : 'spent';
        this.settled.next({ key: entry.key, isRecorded: recorded });
        return recorded;
      }),
      catchError((failure: HttpErrorResponse) =>
        failure.status === 404 ? of(null) : throwError(() => failure),
      ),
      tap(() => {
        this.left.delete(entry);
        this.answered(entry);
        this.changed.next();
      }),
    );
  }

  private stored(): Pick<SentEntry, 'key' | 'path'>[] {
    const stored = parseJson(lastingStorage.read(STORAGE_KEY));
    return Array.isArray(stored) ? stored : [];
  }

  private write(entries: Pick<SentEntry, 'key' | 'path'>[]): void {
    if (entries.length) lastingStorage.write(STORAGE_KEY, JSON.stringify(entries));
    else lastingStorage.remove(STORAGE_KEY);
  }
}
