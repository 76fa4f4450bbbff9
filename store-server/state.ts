import { mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';

import type { AccessData } from './areas/access.ts';
import type { AccountsData } from './areas/accounts/data.ts';
import type { AuditData } from './areas/audit.ts';
import type { CashData } from './areas/cash/data.ts';
import type { CatalogueData } from './areas/catalogue/data.ts';
import type { PartnerData } from './areas/partners.ts';
import type { PurchasesData } from './areas/purchases/data.ts';
import type { SalesData } from './areas/sales/data.ts';
import type { SettingsData } from './areas/settings.ts';
import type { StockData } from './areas/stock/data.ts';
import type { WorkersData } from './areas/workers.ts';
import type { JournalData } from './journals.ts';

/** Everything the store knows. Each area brings its own part. */
export interface StoreData
  extends
    JournalData,
    AccessData,
    SettingsData,
    CatalogueData,
    AccountsData,
    SalesData,
    PurchasesData,
    CashData,
    StockData,
    WorkersData,
    AuditData,
    PartnerData {
  /** The last id given out in each range of numbers. */
  lastIds: Record<string, number>;
}

/** The next id of a range such as "product". Ids are never given twice, whatever is deleted. */
export function newId(data: StoreData, range: string): number {
  return (data.lastIds[range] = (data.lastIds[range] ?? 0) + 1);
}

/** The data in memory, and its one file. Without a file it lives as long as the server does. */
export class State {
  data: StoreData;
  private readonly file: string | null;
  private saved: string;

  private constructor(file: string | null, data: StoreData) {
    this.file = file;
    this.data = data;
    this.saved = JSON.stringify(data);
  }

  /** `begin` makes the text that a store without a data file starts with. */
  static open(file: string | null, blank: StoreData, begin: () => string): State {
    const stored = file === null ? undefined : readIfThere(file);
    // A file from before an area existed lacks that area's part.
    const state = new State(file, { ...blank, ...JSON.parse(stored ?? begin()) });
    if (stored === undefined) state.save();
    return state;
  }

  save(): void {
    const text = JSON.stringify(this.data);
    if (this.file !== null) {
      // Written beside the file and then put in its place: a crash leaves the old or the new one whole.
      mkdirSync(dirname(this.file), { recursive: true });
      writeFileSync(`${this.file}.tmp`, text, { mode: 0o600 });
      renameSync(`${this.file}.tmp`, this.file);
    }
    this.saved = text;
  }

  /** Back to the last save. */
  undo(): void {
    this.data = JSON.parse(this.saved);
  }
}

function readIfThere(file: string): string | undefined {
  try {
    return readFileSync(file, 'utf8');
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return undefined;
    throw error;
  }
}
