import { defer, Observable, of, switchMap, tap } from 'rxjs';

import type { ApiError, SettledEntry } from '../records/server';
import { isUnanswered, whenLost } from './patience';
import type { LostEntries, SentEntry } from './lost-entries';

export interface EntryRequest {
  path: string;
  body?: unknown;
  /** Sent twice, it would stand there twice. A record that is changed can be changed again. */
  isNew: boolean;
}

/** What an entry goes through. */
export interface EntryWay {
  readonly lost: LostEntries;
  /** What became of an entry; one that has not arrived by now never will. */
  settleEntry(key: string): Observable<SettledEntry>;
}

/**
 * Lets the store server know an entry again. What is sent once more, because no answer came, carries
 * the key of the first time, and is booked once. Before something else is sent in its place, the store is
 * asked what became of the first one.
 */
export class EntryKeys {
  private entries = new Map<string, SentEntry>();
  private way!: EntryWay;

  /** `textOf` tells what makes a request the same entry; that is all of it unless told otherwise. */
  constructor(
    private readonly newKey: () => string = randomKey,
    private readonly textOf = ({ path, body }: EntryRequest) => entryText([path, body]),
  ) {}

  /** The same for the same entry, until it is known to be booked. */
  keyOf(...entry: unknown[]): string {
    return this.entryOf(entryText(entry)).key;
  }

  /** It is booked: the next one like it is another. */
  forget(...entry: unknown[]): void {
    this.entries.delete(entryText(entry));
  }

  /** From now on all is new. What still has no answer is settled without its form. */
  renew(): void {
    const before = this.entries;
    this.entries = new Map();
    for (const entry of before.values()) if (entry.state === 'lost') this.way.lost.leave(entry);
  }

  /** Keys of what got no answer: a form that can be taken up another day keeps them. */
  lostKeys(): string[] {
    return this.lostOnes().map(({ key }) => key);
  }

  /** The form is taken up again; `textOf` has to know its entries by their keys. */
  resume(keys: string[], path: string, way: EntryWay): void {
    this.way = way;
    for (const key of keys) {
      way.lost.takeBack(key);
      const settle = () => way.settleEntry(key);
      this.entries.set(key, { key, path, state: 'lost', settle });
    }
  }

  /**
   * For whoever reads how things stand before going on: finds out about all that got no answer, and
   * refuses nothing because of it.
   */
  settle(): Observable<unknown> {
    const lost = this.lostOnes();
    return lost.length ? this.way.lost.find(lost) : of(null);
  }

  /** Sends a request under its key. Of several, one after the other, each needs it. */
  once<Reply>(request: Observable<Reply>): Observable<Reply> {
    return new Observable((reader) => {
      sending.push(this);
      try {
        return request.subscribe(reader);
      } finally {
        sending.pop();
      }
    });
  }

  /** One of the requests; `send` gets its key. */
  send<Reply>(request: EntryRequest, send: (key: string) => Observable<Reply>, way: EntryWay) {
    this.way = way;
    const { path, isNew } = request;
    const text = this.textOf(request);
    const sent = defer(() => this.follow(this.entryOf(text, path), text, send, isNew));
    if (this.known(text)) return sent;
    if (!isNew) {
      // A change takes the place of the one before, which would count again if it were made once more.
      for (const [other, entry] of this.entries)
        if (entry.path === path) this.entries.delete(other);
      return sent;
    }
    const unsure = [...this.lostOnes(), ...way.lost.leftAt(path)];
    return unsure.length ? way.lost.settle(unsure).pipe(switchMap(() => sent)) : sent;
  }

  private lostOnes(): SentEntry[] {
    return [...this.entries.values()].filter(({ state }) => state === 'lost');
  }

  private follow<Reply>(
    entry: SentEntry,
    text: string,
    send: (key: string) => Observable<Reply>,
    isNew: boolean,
  ): Observable<Reply> {
    entry.state = 'known';
    const { lost } = this.way;
    const answered = () => lost.answered(entry);
    const sent = whenLost(send(entry.key), () => {
      entry.state = 'lost';
      if (this.entries.get(text) !== entry) lost.leave(entry);
    });
    if (!isNew) return sent.pipe(tap(() => this.entries.delete(text)));
    lost.sent(entry);
    return sent.pipe(
      tap({
        next: answered,
        error: (failure: { error?: Partial<ApiError> | null }) => {
          if (!isUnanswered(failure)) answered();
          if (failure.error?.code === 'ENTRY_GIVEN_UP') entry.state = 'spent';
        },
      }),
    );
  }

  private entryOf(text: string, path = ''): SentEntry {
    const known = this.known(text);
    if (known) return known;
    const spent = this.entries.get(text)?.key;
    const key = spent ? keyAfter(spent) : this.newKey();
    const settle = () => this.way.settleEntry(key);
    const entry: SentEntry = { key, path, state: 'known', settle };
    this.entries.set(text, entry);
    return entry;
  }

  /** A spent key is never used again, also when the same is typed once more. */
  private known(text: string): SentEntry | undefined {
    const entry = this.entries.get(text);
    return entry?.state === 'spent' ? undefined : entry;
  }
}

/** In place of a key that is spent: the same in every window that has this entry. */
export const keyAfter = (spent: string): string => `${spent}+`;

/** Whose request is being sent: the last one's. */
const sending: EntryKeys[] = [];

/** A request that changes something: under a key when a form sends it, others need none. */
export function sendEntry<Reply>(
  request: EntryRequest,
  send: (key?: string) => Observable<Reply>,
  way: EntryWay,
): Observable<Reply> {
  return sending.at(-1)?.send(request, send, way) ?? send();
}

/** They belong to the moment of sending, as does the time of day of a date. */
const OF_THE_MOMENT = ['language', 'countedAgo'];

/** What somebody has entered. */
function entryText(entry: unknown[]): string {
  return JSON.stringify(entry, (name, value: unknown) => {
    if (OF_THE_MOMENT.includes(name)) return undefined;
    return name.endsWith('Date') && typeof value === 'string' ? value.slice(0, 10) : value;
  });
}

/** `randomUUID` is missing where the page comes from a shop computer over plain HTTP. */
function randomKey(): string {
  return [...crypto.getRandomValues(new Uint32Array(4))].map((part) => part.toString(36)).join('-');
}
