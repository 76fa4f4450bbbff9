import {
  closeSync,
  existsSync,
  mkdirSync,
  openSync,
  readSync,
  renameSync,
  rmSync,
  writeFileSync,
} from 'node:fs';
import { open } from 'node:fs/promises';
import { dirname } from 'node:path';
import { backup, DatabaseSync, type StatementSync } from 'node:sqlite';

import { createDraft, enableArrayMethods, finishDraft, freeze } from 'immer';

import type { AnswerData } from './answers.ts';
import type { AccessData } from './areas/access.ts';
import type { AccountsData } from './areas/accounts/data.ts';
import type { AuditData } from './areas/audit.ts';
import type { BackupData } from './areas/backup-settings.ts';
import type { QuotationData } from './areas/business/quotations.ts';
import type { RepairData } from './areas/business/repairs.ts';
import type { WorkersData } from './areas/business/workers.ts';
import type { CashData } from './areas/cash/data.ts';
import type { CatalogueData } from './areas/catalogue/data.ts';
import type { GymData } from './areas/gym/data.ts';
import type { AssetData } from './areas/accounting/fixed-assets.ts';
import type { PartnerData } from './areas/accounting/partners.ts';
import type { RevaluationData } from './areas/accounting/revaluation.ts';
import type { PurchasesData } from './areas/purchases/data.ts';
import type { SalesData } from './areas/sales/data.ts';
import type { SettingsData } from './areas/settings.ts';
import type { StockData } from './areas/stock/data.ts';
import type { FloorData } from './areas/tables/layout.ts';
import type { TableOrderData } from './areas/tables/orders.ts';
import type { PicturesData } from './areas/tables/pictures.ts';
import type { DriveData } from './areas/drive.ts';
import type { JournalData } from './journals.ts';
import { newFile } from './files/disk.ts';
import type { RevisionData } from './revisions.ts';
import { Table } from './table.ts';

/** Everything the store knows. Each area brings its own part. */
export interface StoreData
  extends
    JournalData,
    AnswerData,
    RevisionData,
    AccessData,
    SettingsData,
    BackupData,
    DriveData,
    CatalogueData,
    AccountsData,
    SalesData,
    PurchasesData,
    CashData,
    StockData,
    TableOrderData,
    FloorData,
    PicturesData,
    WorkersData,
    GymData,
    RepairData,
    QuotationData,
    AuditData,
    PartnerData,
    RevaluationData,
    AssetData {
  /** The last id given out in each range of numbers. */
  lastIds: Record<string, number>;
  /** What they were when the store last began anew: a backup from before then may come back. */
  idsBeforeReset: Record<string, number>;
}

/** The next id of a range such as "product". Ids are never given twice, whatever is deleted. */
export function newId(data: StoreData, range: string): number {
  return (data.lastIds[range] = (data.lastIds[range] ?? 0) + 1);
}

/** The record with this id. Most stand at the place of their number, so that nobody has to search. */
export function byId<T extends { id: number }>(records: T[], id: number): T | undefined {
  const likely = records[id - 1];
  return likely?.id === id ? likely : records.find((each) => each.id === id);
}

// Thousands of products are looked through without a draft for each of them.
enableArrayMethods();

type Part = StoreData[keyof StoreData];
type Parts = Record<string, Part>;

/**
 * The data and its one file. What grows lies in tables; the rest is in memory as well, where a request
 * changes a draft of it. Without a file everything lives as long as the server does.
 */
export class State {
  /** For reading. */
  data: StoreData;
  private readonly database: DatabaseSync;
  private readonly tables: Table<{ id: number }>[];
  private readonly put: StatementSync;
  private readonly drop: StatementSync;
  private draft: StoreData | null = null;

  private constructor(database: DatabaseSync, blank: StoreData) {
    this.database = database;
    this.tables = Object.values(blank).filter((part) => part instanceof Table);
    database.exec('BEGIN');
    database.exec(`
      CREATE TABLE IF NOT EXISTS forms (name TEXT PRIMARY KEY, form TEXT NOT NULL);
      CREATE TABLE IF NOT EXISTS parts (
        place INTEGER PRIMARY KEY, name TEXT NOT NULL, id, value TEXT NOT NULL, UNIQUE (name, id)
      )`);
    const forms = new Map(
      database
        .prepare('SELECT name, form FROM forms')
        .all()
        .map(({ name, form }) => [name, form as string]),
    );
    const setForm = database.prepare('INSERT OR REPLACE INTO forms VALUES (?, ?)');
    for (const [name, part] of Object.entries(blank)) {
      if (!(part instanceof Table)) continue;
      part.open(database, name, forms.get(name));
      if (part.form !== forms.get(name)) setForm.run(name, part.form);
    }
    database.exec('COMMIT');
    this.put = database.prepare(
      `INSERT INTO parts (name, id, value) VALUES (?, ?, ?)
       ON CONFLICT (name, id) DO UPDATE SET value = excluded.value`,
    );
    this.drop = database.prepare('DELETE FROM parts WHERE name = ? AND id = ?');
    // A file from before an area existed lacks that area's part.
    this.data = freeze({ ...blank, ...this.readParts() }, true);
  }

  /** `begin` makes what a store without a data file starts with. */
  static open(file: string | null, blank: StoreData, begin: () => Uint8Array): State {
    if (file === null) {
      const database = new DatabaseSync(':memory:');
      database.deserialize(begin());
      return new State(database, blank);
    }
    if (!existsSync(file)) writeWhole(file, begin());
    putAsideForeignLogs(file);
    const database = new DatabaseSync(file, { timeout: 2000 });
    // One server alone works on a file: it has half of it in memory. What was answered is on the disk.
    database.exec(`
      PRAGMA locking_mode = EXCLUSIVE;
      PRAGMA journal_mode = WAL;
      PRAGMA synchronous = FULL;
      PRAGMA cache_size = -32000;`);
    return new State(database, blank);
  }

  /** Changes a copy that no server works with yet. It stays one file. */
  static changeCopy(file: string, blank: StoreData, work: (data: StoreData) => void): void {
    const state = new State(new DatabaseSync(file), blank);
    try {
      state.change(work);
    } finally {
      state.close();
    }
  }

  /** A store in memory with nothing in it. */
  static blank(blank: StoreData): State {
    return new State(new DatabaseSync(':memory:'), blank);
  }

  /** In bytes. */
  get size(): number {
    const read = (what: string) => Object.values(this.database.prepare(`PRAGMA ${what}`).get()!)[0];
    return Number(read('page_count')) * Number(read('page_size'));
  }

  /** All of it, as the content of a data file. */
  image(): Uint8Array {
    return asCopy(this.database.serialize());
  }

  /**
   * The same as a file, made little by little: requests are answered meanwhile. It holds what they have
   * changed until its end. `goOn` is asked after each step and may throw.
   */
  async copyTo(file: string, goOn: () => void): Promise<void> {
    const copy = await open(file, 'w+', 0o600);
    try {
      let isFlushing = false;
      const flushed = () => void (isFlushing = false);
      const progress = () => {
        goOn();
        if (isFlushing) return;
        // Left to the end, all of it would be flushed at once, and the tills would wait for that.
        isFlushing = true;
        void copy.datasync().then(flushed, flushed);
      };
      await this.copyPages(file, progress);
      await copy.write(copyMark, 0, copyMark.length, placeOfMark);
    } finally {
      await copy.close();
    }
  }

  private async copyPages(file: string, progress: () => void): Promise<void> {
    try {
      await backup(this.database, file, { rate: pagesAtOnce, progress });
    } catch (error) {
      // It gives up, without any error, when a request is changing the store at its first step.
      if ((error as { errcode?: number }).errcode !== 0) throw error;
      await this.copyPages(file, progress);
    }
  }

  /** Works on a draft of the data. All that it did is kept, or nothing when something goes wrong. */
  change<T>(work: (data: StoreData) => T): T {
    const data = this.begin();
    try {
      const result = work(data);
      this.save();
      return result;
    } catch (error) {
      this.undo();
      throw error;
    }
  }

  /** From here on everything done to the draft and the tables belongs together. */
  begin(): StoreData {
    this.database.exec('BEGIN IMMEDIATE');
    for (const table of this.tables) table.begin();
    return (this.draft = createDraft(this.data) as StoreData);
  }

  save(): void {
    for (const table of this.tables) table.save();
    const next = finishDraft(this.draft!) as StoreData;
    this.draft = null;
    for (const [name, part] of Object.entries(next)) {
      const before = (this.data as unknown as Parts)[name];
      if (part !== before) this.writePart(name, before, part);
    }
    this.database.exec('COMMIT');
    this.end();
    this.data = next;
  }

  undo(): void {
    this.draft = null;
    this.end();
    if (this.database.isTransaction) this.database.exec('ROLLBACK');
  }

  /** Leaves one file that is whole by itself, and marked as a copy is. */
  close(): void {
    if (!this.database.isOpen) return;
    try {
      this.database.exec('PRAGMA journal_mode = DELETE');
    } catch {
      // The disk is full: the log stays beside the file, and is read at the next start.
    }
    this.database.close();
  }

  private end(): void {
    for (const table of this.tables) table.end();
  }

  private readParts(): Parts {
    const parts: Parts = {};
    for (const { name, id, value } of this.database
      .prepare('SELECT name, id, value FROM parts ORDER BY place')
      .iterate()) {
      const read = JSON.parse(value as string);
      if (id === whole) parts[name as string] = read;
      else ((parts[name as string] ??= [] as unknown as Part) as unknown[]).push(read);
    }
    return parts;
  }

  /** Of a list only the records that are new, changed or gone. */
  private writePart(name: string, before: Part | undefined, after: Part): void {
    const [old, next] = [recordsOf(before), recordsOf(after)];
    const put = (record: StoredRecord) =>
      this.put.run(name, record.id, JSON.stringify(record instanceof Whole ? record.part : record));
    let at = 0;
    for (const record of old) {
      const same = next[at];
      if (same === record) {
        at++;
      } else if (same?.id === record.id) {
        put(same);
        at++;
      } else {
        this.drop.run(name, record.id);
      }
    }
    for (; at < next.length; at++) put(next[at]!);
  }
}

const pagesAtOnce = 100;

/**
 * Two bytes of a data file say how it is written. While it is in use they are 2: its newest changes lie
 * in a log beside it. A copy has none, and could not be opened in memory otherwise.
 */
const copyMark = Buffer.from([1, 1]);
const placeOfMark = 18;

function asCopy(image: Uint8Array): Uint8Array {
  image.set(copyMark, placeOfMark);
  return image;
}

function isCopy(file: string): boolean {
  const mark = Buffer.alloc(copyMark.length);
  const opened = openSync(file, 'r');
  readSync(opened, mark, 0, mark.length, placeOfMark);
  closeSync(opened);
  return mark.equals(copyMark);
}

/**
 * Somebody has put a copy in the place of a file whose server was killed. What lies beside it belongs to
 * the old file, and would mix both.
 */
function putAsideForeignLogs(file: string): void {
  if (!isCopy(file)) return;
  const log = `${file}-wal`;
  if (existsSync(log)) renameSync(log, newFile(`${log}-old-`, ''));
  // Only written while the mark changes: nobody misses it.
  rmSync(`${file}-journal`, { force: true });
}

interface StoredRecord {
  id: number | string;
}

/** Stands for the id of what is stored in one piece. */
const whole = '';

class Whole implements StoredRecord {
  readonly id = whole;
  readonly part: unknown;

  constructor(part: unknown) {
    this.part = part;
  }
}

/** A list of records with ids is stored record by record, everything else in one piece. */
function recordsOf(part: unknown): readonly StoredRecord[] {
  if (part === undefined) return [];
  const isList = Array.isArray(part) && (part.length === 0 || part[0]?.id !== undefined);
  return isList ? part : [new Whole(part)];
}

/** Put in its place when it is complete: a crash leaves no half of a file. */
export function writeWhole(file: string, content: Uint8Array): void {
  mkdirSync(dirname(file), { recursive: true });
  const beside = `${file}.tmp`;
  writeFileSync(beside, content, { mode: 0o600, flush: true });
  renameSync(beside, file);
}
