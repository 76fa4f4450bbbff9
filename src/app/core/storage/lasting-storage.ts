import { deviceStorage } from './device-storage';

/** A text as it was written last, null once it was removed. */
interface Copy {
  text: string | null;
  /** Rises with each write: of two copies, the one with the higher number is the newer. */
  number: number;
}

const STORE = 'copies';
const numberKey = (key: string) => `${key}_number`;

/** Browsers with a broken profile never answer, and the till is needed for selling. */
const PATIENCE_MS = 4000;
/** By then the first copy is on the disk as well, and nobody needs to know what was removed. */
const REMOVED_KNOWN_MS = 7 * 24 * 3_600_000;

let database: Promise<IDBDatabase> | undefined;
let lastCopy: Promise<unknown> = Promise.resolve();

/**
 * For what waits on this device and is nowhere else. The browser brings `deviceStorage` to the disk up to
 * a minute late, which a power cut takes with it; so each text has a second copy in a database that is on the
 * disk at once. The first one answers at once, tells other pages, and is all that a closing page can
 * write to.
 */
export const lastingStorage = {
  read: (key: string): string | null => deviceStorage.read(key),

  /** False when the device has no room for it. */
  write(key: string, text: string): boolean {
    if (!deviceStorage.write(key, text)) return false;
    copy(key, text);
    return true;
  },

  remove(key: string): void {
    deviceStorage.remove(key);
    copy(key, null);
  },

  /** Done once all that was written would outlast a power cut, or as soon as that can't be had. */
  settled: (): Promise<void> => withPatience(lastCopy),

  /** To be done before anything is read: brings back what the first copies lost. */
  recover: (): Promise<void> => withPatience(recoverAll()),
};

function copy(key: string, text: string | null): void {
  // After the text: whoever dies in between finds the second copy newer, and it is the same.
  const number = Math.max(Date.now(), numberOf(key) + 1);
  deviceStorage.write(numberKey(key), String(number));
  lastCopy = change((copies) => {
    const known = copies.get(key);
    known.onsuccess = () => {
      const newest = known.result as Copy | undefined;
      // Another page may have been quicker.
      if (!newest || newest.number <= number) copies.put({ text, number } satisfies Copy, key);
    };
  });
}

function numberOf(key: string): number {
  return Number(deviceStorage.read(numberKey(key))) || 0;
}

async function recoverAll(): Promise<void> {
  await change((copies) => {
    const cursor = copies.openCursor();
    cursor.onsuccess = () => {
      if (!cursor.result) return;
      const key = cursor.result.key as string;
      const { text, number } = cursor.result.value as Copy;
      if (number > numberOf(key)) takeBack(key, text, number);
      else if (text === null && number < Date.now() - REMOVED_KNOWN_MS) {
        cursor.result.delete();
        deviceStorage.remove(numberKey(key));
      }
      cursor.result.continue();
    };
  });
}

function takeBack(key: string, newValue: string | null, number: number): void {
  const oldValue = deviceStorage.read(key);
  if (newValue === null) deviceStorage.remove(key);
  else if (!deviceStorage.write(key, newValue)) return;
  deviceStorage.write(numberKey(key), String(number));
  // After a slow start somebody has read the old one, and learns of it as of another page's.
  dispatchEvent(new StorageEvent('storage', { key, oldValue, newValue }));
}

/** Done when the change is on the disk, or has failed. */
async function change(work: (copies: IDBObjectStore) => void): Promise<void> {
  try {
    const opened = await (database ??= open());
    const transaction = opened.transaction(STORE, 'readwrite', { durability: 'strict' });
    work(transaction.objectStore(STORE));
    await new Promise((done, failed) => {
      transaction.oncomplete = done;
      transaction.onabort = failed;
    });
  } catch {
    // Blocked, full or broken: there is one copy then. The next write tries anew.
    database = undefined;
  }
}

function open(): Promise<IDBDatabase> {
  return new Promise((done, failed) => {
    const request = indexedDB.open('tavro_lasting', 1);
    request.onupgradeneeded = () => request.result.createObjectStore(STORE);
    request.onsuccess = () => done(request.result);
    request.onerror = failed;
  });
}

function withPatience(work: Promise<unknown>): Promise<void> {
  return Promise.race([
    work.then(() => undefined),
    new Promise<void>((give) => setTimeout(give, PATIENCE_MS)),
  ]);
}
