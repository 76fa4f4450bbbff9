import {
  copyFileSync,
  createReadStream,
  existsSync,
  linkSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  type ReadStream,
} from 'node:fs';
import { mkdtemp, rm, stat, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { basename, dirname, join } from 'node:path';
import { DatabaseSync } from 'node:sqlite';
import { Worker } from 'node:worker_threads';

import { FailedSignIns } from './areas/failed-sign-ins.ts';
import { blankData } from './areas/index.ts';
import { Backups } from './backups.ts';
import { workOutFigures } from './figures.ts';
import { mustFit, newFile } from './files/disk.ts';
import { packFile, unpackFile } from './files/large-zip.ts';
import { forScreens, Refusal } from './refusals.ts';
import { State, type StoreData } from './state.ts';
import { Turns } from './turns.ts';

/** The one file in a backup. */
const content = 'store.db';

interface Beginnings {
  /** What a store without a data file begins with. */
  first(): Uint8Array;
  /** What it begins anew with. */
  anew(withSample: boolean): Uint8Array;
}

/** The store in one piece: copied while it is in use, brought back, or begun anew. */
export class WholeStore {
  state: State;
  /** Null for a store that lives in memory. */
  readonly backups: Backups | null;
  /** Refused and failed requests; null while there were none. */
  readonly log: () => Uint8Array | null;
  readonly failedSignIns = new FailedSignIns();

  private readonly dataFile: string | null;
  private readonly lock: DatabaseSync | null;
  private readonly beginnings: Beginnings;
  /** Whoever reads or replaces all data waits for the one before: a copy holds one store, not two. */
  private readonly turns = new Turns();
  private readonly stopping = new AbortController();
  /** What is being copied, sent or received, each with a folder of its own. */
  private readonly unfinished = new Set<Promise<void>>();

  constructor(
    dataFile: string | null,
    beginnings: Beginnings,
    log: { read: WholeStore['log']; write(line: string): void },
  ) {
    this.dataFile = dataFile;
    this.beginnings = beginnings;
    this.log = log.read;
    this.lock = dataFile ? lockData(dataFile) : null;
    try {
      this.state = this.open(beginnings.first);
    } catch (error) {
      this.lock?.close();
      throw error;
    }
    this.backups = dataFile ? new Backups(dataFile, (file) => this.pack(file), log.write) : null;
    if (dataFile) clearUnfinished(dataFile);
    void this.backups?.clearUnfinished(this.state.data.backupFolder.chosen);
  }

  /** Writes a backup, as people download it and bring it back. The tills go on selling. */
  async pack(archive: string): Promise<void> {
    await this.aside(async (folder) => {
      const copy = join(folder, content);
      await this.turns.take(() => this.copyTo(copy));
      await packFile(copy, content, archive, this.stopping.signal);
    });
  }

  /** The same, to be sent. */
  export(): Promise<{ content: ReadStream; size: number }> {
    return new Promise((resolve, reject) => {
      const sent = this.aside(async (folder) => {
        const archive = join(folder, 'backup.zip');
        await this.pack(archive);
        const { size } = await stat(archive);
        const content = createReadStream(archive, { signal: this.stopping.signal });
        resolve({ content, size });
        await new Promise<void>((closed) => content.once('close', closed));
      });
      sent.catch(reject);
    });
  }

  /** Puts a backup in the place of all data. `receive` writes it into a file. What is none changes nothing. */
  async restore(receive: (file: string) => Promise<void>): Promise<void> {
    await this.aside(async (folder) => {
      const [archive, next] = [join(folder, 'backup.zip'), join(folder, content)];
      await receive(archive);
      await unpackFile(archive, content, next, this.stopping.signal);
      await rm(archive);
      await inspect(next, this.stopping.signal);
      await this.turns.take(() => {
        const { lastIds, idsBeforeReset } = this.state.data;
        // Papers with the latest numbers are in people's hands, whatever the store knows of them.
        this.replace(next, (data) => {
          data.lastIds = highest(data.lastIds, lastIds, idsBeforeReset);
        });
      });
    });
  }

  async reset(withSample: boolean): Promise<void> {
    await this.aside(async (folder) => {
      const next = join(folder, content);
      const anew = this.beginnings.anew(withSample);
      await mustFit(folder, anew.length);
      await writeFile(next, anew, { mode: 0o600, flush: true });
      await this.turns.take(() => {
        const { lastIds, idsBeforeReset } = this.state.data;
        this.replace(next, (data) => {
          data.idsBeforeReset = highest(lastIds, idsBeforeReset);
        });
      });
    });
  }

  /** Copies that are being made or brought back are given up, and nothing is left of them. */
  async stop(): Promise<void> {
    this.stopping.abort(new Refusal(503, forScreens('The store server stops.')));
    await Promise.allSettled(this.unfinished);
    await this.backups?.isDone();
    await this.turns.take(() => this.state.close());
    if (this.lock?.isOpen) this.lock.close();
  }

  private async copyTo(file: string): Promise<void> {
    await mustFit(dirname(file), this.state.size);
    await this.state.copyTo(file, () => this.stopping.signal.throwIfAborted());
  }

  private open(begin: () => Uint8Array): State {
    const state = State.open(this.dataFile, blankData(), begin);
    workOutFigures(state);
    return state;
  }

  /**
   * What was there stays beside the data, for whoever has brought back the wrong backup. What the new data
   * must know of it is in them before they take its place: the power may fail right afterwards.
   */
  private replace(next: string, carryOver: (data: StoreData) => void): void {
    this.stopping.signal.throwIfAborted();
    State.changeCopy(next, blankData(), carryOver);
    const { dataFile } = this;
    if (dataFile === null) {
      this.state.close();
      this.state = this.open(() => readFileSync(next));
      return;
    }
    const before = newFile(`${dataFile.replace(/\.db$/, '')}-before-`, '.db');
    let isReplaced = false;
    this.state.close();
    try {
      if (existsSync(`${dataFile}-wal`)) throw new Error('The newest changes are not in the file.');
      keepAs(before, dataFile);
      renameSync(next, dataFile);
      isReplaced = true;
      this.state = this.open(this.beginnings.first);
    } catch (error) {
      if (isReplaced) renameSync(before, dataFile);
      else rmSync(before, { force: true });
      this.state = this.open(this.beginnings.first);
      throw error;
    }
  }

  /** Works in a folder that is gone afterwards. */
  private async aside(work: (folder: string) => Promise<void>): Promise<void> {
    const done = this.inFolder(work);
    this.unfinished.add(done);
    try {
      await done;
    } finally {
      this.unfinished.delete(done);
    }
  }

  private async inFolder(work: (folder: string) => Promise<void>): Promise<void> {
    this.stopping.signal.throwIfAborted();
    const folder = await mkdtemp(unfinishedBeside(this.dataFile ?? join(tmpdir(), 'store')));
    try {
      await work(folder);
    } catch (error) {
      // Given up halfway is no failure, whatever it looks like.
      this.stopping.signal.throwIfAborted();
      throw error;
    } finally {
      // What cannot be removed now is cleared at the next start, and no reason to call the work failed.
      await rm(folder, { recursive: true, force: true, maxRetries: 3 }).catch(() => undefined);
    }
  }
}

/** Of each range of numbers the last one that any of them has given. */
function highest(...given: Record<string, number>[]): Record<string, number> {
  const all: Record<string, number> = {};
  for (const [range, last] of given.flatMap((ids) => Object.entries(ids))) {
    all[range] = Math.max(last, all[range] ?? 0);
  }
  return all;
}

/**
 * A second server must touch nothing of one that runs. The data file has a lock of its own, but not while
 * another one takes its place.
 */
function lockData(dataFile: string): DatabaseSync {
  mkdirSync(dirname(dataFile), { recursive: true });
  // One that was killed just now may take a moment to go.
  const lock = new DatabaseSync(`${dataFile}-lock`, { timeout: 1000 });
  try {
    lock.exec('PRAGMA journal_mode = MEMORY; BEGIN EXCLUSIVE');
    return lock;
  } catch {
    lock.close();
    throw new Error(`Another store server is running with ${dataFile}.`);
  }
}

const unfinishedBeside = (file: string): string => `${file}-unfinished-`;

/** Left behind when the server was killed. */
function clearUnfinished(dataFile: string): void {
  const folder = dirname(dataFile);
  const start = basename(unfinishedBeside(dataFile));
  for (const name of readdirSync(folder)) {
    if (name.startsWith(start)) rmSync(join(folder, name), { recursive: true, force: true });
  }
}

/** A second name takes no time. Where the disk knows none, it is a copy. */
function keepAs(name: string, file: string): void {
  try {
    linkSync(file, name);
  } catch {
    copyFileSync(file, name);
  }
}

/** Throws on anything that is not a whole store. The tills go on selling meanwhile. */
async function inspect(file: string, signal: AbortSignal): Promise<void> {
  const worker = new Worker(new URL('inspection.ts', import.meta.url), { workerData: file });
  const giveUp = () => void worker.terminate();
  signal.addEventListener('abort', giveUp);
  let failure: unknown = null;
  worker.once('error', (error) => (failure = error));
  // Only now it has let go of the file.
  await new Promise((resolve) => worker.once('exit', resolve));
  signal.removeEventListener('abort', giveUp);
  signal.throwIfAborted();
  if (failure) throw failure;
}
