import {
  copyFileSync,
  createReadStream,
  existsSync,
  linkSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  type ReadStream,
} from 'node:fs';
import { mkdtemp, rm, stat, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { basename, dirname, join } from 'node:path';
import { Worker } from 'node:worker_threads';

import { blankData } from './areas/index.ts';
import { Backups } from './backups.ts';
import { workOutFigures } from './figures.ts';
import { mustFit, newFile } from './files/disk.ts';
import { packFile, unpackFile } from './files/large-zip.ts';
import { State } from './state.ts';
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

  private readonly dataFile: string | null;
  private readonly beginnings: Beginnings;
  /** Whoever reads or replaces all data waits for the one before: a copy holds one store, not two. */
  private readonly turns = new Turns();
  private isStopping = false;

  constructor(
    dataFile: string | null,
    beginnings: Beginnings,
    log: { read: WholeStore['log']; write(line: string): void },
  ) {
    this.dataFile = dataFile;
    this.beginnings = beginnings;
    this.log = log.read;
    this.state = this.open(beginnings.first);
    this.backups = dataFile ? new Backups(dataFile, (file) => this.pack(file), log.write) : null;
    if (dataFile) clearUnfinished(dataFile);
    void this.backups?.clearUnfinished(this.state.data.backupFolder.chosen);
  }

  /** Writes a backup, as people download it and bring it back. The tills go on selling. */
  async pack(archive: string): Promise<void> {
    await this.aside(async (folder) => {
      const copy = join(folder, content);
      await this.turns.take(() => this.copyTo(copy));
      await packFile(copy, content, archive);
    });
  }

  /** The same, to be sent. */
  async export(): Promise<{ content: ReadStream; size: number }> {
    const folder = await this.newFolder();
    const archive = join(folder, 'backup.zip');
    try {
      await this.pack(archive);
      const { size } = await stat(archive);
      const content = createReadStream(archive).once('close', () => void remove(folder));
      return { content, size };
    } catch (error) {
      await remove(folder);
      throw error;
    }
  }

  /** Puts a backup in the place of all data. `receive` writes it into a file. What is none changes nothing. */
  async restore(receive: (file: string) => Promise<void>): Promise<void> {
    await this.aside(async (folder) => {
      const [archive, next] = [join(folder, 'backup.zip'), join(folder, content)];
      await receive(archive);
      await unpackFile(archive, content, next);
      await rm(archive);
      await inspect(next);
      await this.turns.take(() => {
        const { lastIds } = this.state.data;
        this.replace(next);
        // Papers with the latest numbers are in people's hands, whatever the store knows of them.
        this.state.change(({ lastIds: restored }) => {
          for (const [range, last] of Object.entries(lastIds)) {
            restored[range] = Math.max(last, restored[range] ?? 0);
          }
        });
      });
    });
  }

  async reset(withSample: boolean): Promise<void> {
    await this.aside(async (folder) => {
      const next = join(folder, content);
      await writeFile(next, this.beginnings.anew(withSample), { mode: 0o600, flush: true });
      await this.turns.take(() => this.replace(next));
    });
  }

  /** A copy that is being made is given up. */
  async stop(): Promise<void> {
    this.isStopping = true;
    await this.turns.take(() => this.state.close());
  }

  private async copyTo(file: string): Promise<void> {
    await mustFit(dirname(file), this.state.size);
    await this.state.copyTo(file, () => {
      if (this.isStopping) throw new Error('The store server stops.');
    });
  }

  private open(begin: () => Uint8Array): State {
    const state = State.open(this.dataFile, blankData(), begin);
    workOutFigures(state);
    return state;
  }

  /** What was there stays beside the data, for whoever has brought back the wrong backup. */
  private replace(next: string): void {
    const { dataFile } = this;
    if (dataFile === null) {
      this.state.close();
      this.state = this.open(() => readFileSync(next));
      return;
    }
    const before = newFile(`${dataFile.replace(/\.db$/, '')}-before-`, '.db');
    this.state.close();
    try {
      if (existsSync(`${dataFile}-wal`)) throw new Error('The newest changes are not in the file.');
      keepAs(before, dataFile);
      renameSync(next, dataFile);
      this.state = this.open(this.beginnings.first);
    } catch (error) {
      if (existsSync(before)) renameSync(before, dataFile);
      this.state = this.open(this.beginnings.first);
      throw error;
    }
  }

  /** Works in a folder that is gone afterwards. */
  private async aside(work: (folder: string) => Promise<void>): Promise<void> {
    const folder = await this.newFolder();
    try {
      await work(folder);
    } finally {
      await remove(folder);
    }
  }

  private newFolder(): Promise<string> {
    return mkdtemp(unfinishedBeside(this.dataFile ?? join(tmpdir(), 'store')));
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

const remove = (folder: string): Promise<void> => rm(folder, { recursive: true, force: true });

/** A second name takes no time. Where the disk knows none, it is a copy. */
function keepAs(name: string, file: string): void {
  try {
    linkSync(file, name);
  } catch {
    copyFileSync(file, name);
  }
}

/** Throws on anything that is not a whole store. The tills go on selling meanwhile. */
async function inspect(file: string): Promise<void> {
  const worker = new Worker(new URL('inspection.ts', import.meta.url), { workerData: file });
  await new Promise((resolve, reject) => {
    worker.once('error', reject);
    worker.once('exit', resolve);
  });
}
