import { defer, Observable, switchMap } from 'rxjs';

import { whenLost } from './patience';
import type { SettledEntry } from '../records/server';
import type { LostEntries, SentEntry } from './lost-entries';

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

  constructor(private readonly newKey: () => string = randomKey) {}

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

  /** One of the requests; `post` gets its key. */
  post<Reply>(
    path: string,
    body: unknown,
    post: (key: string) => Observable<Reply>,
    way: EntryWay,
  ): Observable<Reply> {
    this.way = way;
    const text = entryText([path, body]);
    const sent = defer(() => this.follow(this.entryOf(text, path), text, post));
    if (this.known(text)) return sent;
    const own = [...this.entries.values()].filter(({ state }) => state === 'lost');
    const unsure = [...own, ...way.lost.leftAt(path)];
    return unsure.length ? way.lost.settle(unsure).pipe(switchMap(() => sent)) : sent;
  }

  private follow<Reply>(
    entry: SentEntry,
    text: string,
    post: (key: string) => Observable<Reply>,
  ): Observable<Reply> {
    entry.state = 'known';
    return whenLost(post(entry.key), () => {
      entry.state = 'lost';
      if (this.entries.get(text) !== entry) this.way.lost.leave(entry);
    });
  }

  private entryOf(text: string, path = ''): SentEntry {
    const known = this.known(text);
    if (known) return known;
    const key = this.newKey();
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

/** Whose request is being sent: the last one's. */
const sending: EntryKeys[] = [];

/** A request that books something: under a key when a form sends it, others need none. */
export function postEntry<Reply>(
  path: string,
  body: unknown,
  post: (key?: string) => Observable<Reply>,
  way: EntryWay,
): Observable<Reply> {
  return sending.at(-1)?.post(path, body, post, way) ?? post();
}

/** What somebody has entered. The language, and the time of day of a date, belong to the moment of sending. */
function entryText(entry: unknown[]): string {
  return JSON.stringify(entry, (name, value: unknown) => {
    if (name === 'language') return undefined;
    return name.endsWith('Date') && typeof value === 'string' ? value.slice(0, 10) : value;
  });
}

/** `randomUUID` is missing where the page comes from a shop computer over plain HTTP. */
function randomKey(): string {
  return [...crypto.getRandomValues(new Uint32Array(4))].map((part) => part.toString(36)).join('-');
}
