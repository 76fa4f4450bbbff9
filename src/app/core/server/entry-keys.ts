import { Observable } from 'rxjs';

/**
 * Lets the store server know an entry again. What is sent once more, because no answer came, carries
 * the key of the first time, and is booked once.
 */
export class EntryKeys {
  private readonly keys = new Map<string, string>();

  constructor(private readonly newKey: () => string = randomKey) {}

  /** The same for the same entry, until it is known to be booked. */
  keyOf(...entry: unknown[]): string {
    const text = entryText(entry);
    const key = this.keys.get(text) ?? this.newKey();
    this.keys.set(text, key);
    return key;
  }

  /** It is booked: the next one like it is another. */
  forget(...entry: unknown[]): void {
    this.keys.delete(entryText(entry));
  }

  /** From now on all is new. */
  renew(): void {
    this.keys.clear();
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
}

/** Whose request is being sent: the last one's. */
const sending: EntryKeys[] = [];

/** The key of a request that a form sends; others need none. */
export function presentEntryKey(path: string, body: unknown): string | undefined {
  return sending.at(-1)?.keyOf(path, body);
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
