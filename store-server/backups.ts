import { createHash } from 'node:crypto';
import { existsSync } from 'node:fs';
import { mkdir, mkdtemp, readdir, rename, rm, rmdir, stat } from 'node:fs/promises';
import { hostname } from 'node:os';
import { dirname, isAbsolute, join, resolve } from 'node:path';

import { isFull, mustFit, newFile, roomIn, timeStamp } from './files/disk.ts';
import type { Words } from './refusals.ts';
import { Turns } from './turns.ts';

interface Backup {
  /** "2027-01-31T09:05:07" */
  at: string;
  sizeBytes: number;
}

/** With room for fewer more copies than this the owner is told, while there is time. */
const fewCopies = 10;

/** After a failure. Its cause may go by itself, as when a disk is connected again. */
const pauseMs = 10 * 60_000;

/** One copy of all data a day, in a folder of this computer. None gives way to a later one. */
export class Backups {
  private readonly ownFolder: string;
  private readonly ending: string;
  private readonly pack: (file: string) => Promise<void>;
  private readonly log: (line: string) => void;
  private readonly roomIn: (folder: string) => Promise<number>;

  private readonly turns = new Turns();
  private isTaking = false;
  /** Why the last try gave no copy, and when the next one is made. */
  private trouble: { folder: string; words: Words; pausedUntil: number } | null = null;

  constructor(
    dataFile: string,
    pack: (file: string) => Promise<void>,
    log: (line: string) => void,
    room = roomIn,
  ) {
    this.ownFolder = join(dirname(dataFile), 'backups');
    this.ending = `-${nameOf(dataFile)}.zip`;
    this.pack = pack;
    this.log = log;
    this.roomIn = room;
  }

  /** Where the copies lie; without a choice beside the data. */
  folder(chosen: string | null): string {
    return chosen ?? this.ownFolder;
  }

  /** Throws when no copy could be written there. */
  async check(folder: string): Promise<void> {
    if (!isAbsolute(folder)) throw new Error('Not a whole path.');
    await mkdir(folder, { recursive: true });
    await rmdir(await mkdtemp(join(folder, 'tavro-')));
  }

  async last(chosen: string | null): Promise<Backup | null> {
    const folder = this.folder(chosen);
    const newest = (await this.timesIn(folder)).at(-1);
    if (!newest) return null;
    const { size } = await stat(join(folder, beginning + newest + this.ending));
    return { at: newest.replace(timeParts, '$1-$2-$3T$4:$5:$6'), sizeBytes: size };
  }

  /** What the owner should know about them. */
  async note(chosen: string | null): Promise<Words | null> {
    if (this.isTaking) return notes.running;
    const folder = this.folder(chosen);
    if (chosen !== null && !existsSync(folder)) return notes.missing;
    if (this.trouble?.folder === folder) return this.trouble.words;
    const last = await this.last(chosen);
    const left = last && Math.floor((await this.roomIn(folder)) / last.sizeBytes);
    return left !== null && left < fewCopies ? notes.few(Math.max(left, 0)) : null;
  }

  /** A copy of this moment. False when there is none; the note says why. */
  take(chosen: string | null): Promise<boolean> {
    return this.turns.take(async () => {
      this.isTaking = true;
      try {
        await this.write(chosen);
        this.trouble = null;
        return true;
      } catch (error) {
        this.trouble = {
          folder: this.folder(chosen),
          words: troubleWith(error),
          pausedUntil: performance.now() + pauseMs,
        };
        this.log(`No backup: ${(error as Error).message}`);
        return false;
      } finally {
        this.isTaking = false;
      }
    });
  }

  /** The day's copy, also after a night in which the computer was off. True when it is new. */
  async takeIfDue(chosen: string | null): Promise<boolean> {
    const folder = this.folder(chosen);
    const { trouble } = this;
    const isPaused = trouble?.folder === folder && performance.now() < trouble.pausedUntil;
    if (this.isTaking || isPaused) return false;
    const newest = (await this.timesIn(folder)).at(-1);
    return !newest?.startsWith(today()) && this.take(chosen);
  }

  /** Nothing is being written any more. */
  async isDone(): Promise<void> {
    await this.turns.take(() => undefined);
  }

  /** Left behind when the server was killed. */
  async clearUnfinished(chosen: string | null): Promise<void> {
    await this.turns.take(() => rm(this.unfinishedIn(this.folder(chosen)), { force: true }));
  }

  private async write(chosen: string | null): Promise<void> {
    const folder = this.folder(chosen);
    // One that was chosen is there, or its disk is away: the copy must not land elsewhere.
    if (chosen === null) await mkdir(folder, { recursive: true });
    await mustFit(folder, (await this.last(chosen))?.sizeBytes ?? 0);
    const unfinished = this.unfinishedIn(folder);
    try {
      await this.pack(unfinished);
      await rename(unfinished, newFile(join(folder, beginning), this.ending));
    } finally {
      await rm(unfinished, { force: true });
    }
  }

  private unfinishedIn(folder: string): string {
    return join(folder, `${beginning}unfinished${this.ending}.part`);
  }

  /** When the copies there were made, oldest first. Those of a clock that went ahead are left out. */
  private async timesIn(folder: string): Promise<string[]> {
    // There is no such folder yet, or its disk is not connected.
    const names = await readdir(folder).catch(() => []);
    return names
      .filter((name) => name.startsWith(beginning) && name.endsWith(this.ending))
      .map((name) => name.slice(beginning.length, -this.ending.length))
      .filter((time) => timeParts.test(time) && time.slice(0, 8) <= today())
      .sort();
  }
}

const beginning = 'tavro-backup-';
const timeParts = /^(\d{4})(\d\d)(\d\d)_(\d\d)(\d\d)(\d\d)$/;
const today = (): string => timeStamp().slice(0, 8);

/**
 * Several stores may share a folder. The name is not kept in the data: they travel with a backup, and the
 * old computer may still be on.
 */
function nameOf(dataFile: string): string {
  const place = createHash('sha256').update(`${hostname()}\n${resolve(dataFile)}`);
  return `${hostname().replace(/[^\w-]+/g, '-')}-${place.digest('hex').slice(0, 6)}`;
}

const notes = {
  running: {
    en: 'A backup is still being made.',
    ar: 'ما زال أخذ النسخة الاحتياطية جارياً.',
  },
  full: {
    en: 'The latest backup could not be made: the disk is full. Delete old backups or choose another folder.',
    ar: 'تعذّر أخذ آخر نسخة احتياطية: القرص ممتلئ. احذف نسخاً قديمة أو اختر مجلداً آخر.',
  },
  missing: {
    en: 'The backup folder could not be found. It may have been deleted, or its drive or network share is not connected.',
    ar: 'لم يُعثر على مجلد النسخ الاحتياطية. ربما حُذف، أو أن القرص أو المشاركة على الشبكة غير متصلة.',
  },
  failed: {
    en: 'The latest backup could not be made. Check that the backup folder is writable.',
    ar: 'تعذّر أخذ آخر نسخة احتياطية. تأكد من إمكانية الكتابة في مجلد النسخ الاحتياطية.',
  },
  few: (left: number) => ({
    en: `The disk is almost full. Backups that still fit: ${left}. Delete old ones or choose another folder.`,
    ar: `القرص يكاد يمتلئ. عدد النسخ التي ما زال يتسع لها: ${left}. احذف نسخاً قديمة أو اختر مجلداً آخر.`,
  }),
};

function troubleWith(error: unknown): Words {
  if (isFull(error)) return notes.full;
  return (error as NodeJS.ErrnoException).code === 'ENOENT' ? notes.missing : notes.failed;
}
