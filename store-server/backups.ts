import { accessSync, constants, mkdirSync, readdirSync, statSync } from 'node:fs';
import { isAbsolute, join } from 'node:path';

import { packBackup } from './areas/database.ts';
import { localTime } from './money.ts';
import { writeWhole } from './state.ts';

interface Backup {
  /** "2027-01-31T09:05:07" */
  at: string;
  sizeBytes: number;
}

/** One copy of all data a day, in a folder of this computer. */
export class Backups {
  private readonly ownFolder: string;
  private readonly copy: () => Promise<Uint8Array>;
  private readonly log: (line: string) => void;

  constructor(ownFolder: string, copy: () => Promise<Uint8Array>, log: (line: string) => void) {
    this.ownFolder = ownFolder;
    this.copy = copy;
    this.log = log;
  }

  /** Where the copies lie; without a choice beside the data. */
  folder(chosen: string | null): string {
    return chosen ?? this.ownFolder;
  }

  /** Throws when no copy could be written there. */
  check(folder: string): void {
    if (!isAbsolute(folder)) throw new Error('Not a whole path.');
    mkdirSync(folder, { recursive: true });
    accessSync(folder, constants.W_OK);
  }

  last(chosen: string | null): Backup | null {
    const folder = this.folder(chosen);
    const newest = copiesIn(folder).at(-1);
    if (!newest) return null;
    const { mtime, size } = statSync(join(folder, newest));
    return { at: localTime(mtime), sizeBytes: size };
  }

  /** The day's copy. An earlier one of the same day gives way once this one is complete. */
  async take(chosen: string | null): Promise<void> {
    const file = join(this.folder(chosen), nameOf(today()));
    try {
      writeWhole(file, await packBackup(await this.copy()));
    } catch (error) {
      // The settings show how old the last one is.
      this.log(`No backup: ${(error as Error).message}`);
    }
  }

  /** Also after a night in which the computer was off. */
  async takeIfDue(chosen: string | null): Promise<void> {
    if (!copiesIn(this.folder(chosen)).includes(nameOf(today()))) await this.take(chosen);
  }
}

const today = (): string => localTime(new Date()).slice(0, 10);
const nameOf = (day: string): string => `tavro-backup-${day}.zip`;

/** Oldest first. */
function copiesIn(folder: string): string[] {
  try {
    return readdirSync(folder)
      .filter((name) => /^tavro-backup-\d{4}-\d\d-\d\d\.zip$/.test(name))
      .sort();
  } catch {
    // There is no such folder yet, or its drive is not connected.
    return [];
  }
}
