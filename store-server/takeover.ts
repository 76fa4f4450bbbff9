/*
 * Carries a store over from its earlier JSON file into the image of a new database. `earlierStore`
 * fills a blank state within a single change and returns its bytes, or null without such a file,
 * upon which the store begins anew.
 */
import { existsSync, readFileSync } from 'node:fs';

import { answerOnce } from './answers.ts';
import { blankData } from './areas/index.ts';
import { retellSale } from './areas/sales/sales.ts';
import { State, type StoreData } from './state.ts';
import { Table } from './table.ts';

interface EarlierData extends Record<string, unknown> {
  sales?: { id: number; idempotencyKey?: string | null }[];
  stockChangeByProduct?: Record<number, number>;
}

/** The content of the one text file that stores were kept in before, beside the new data file. */
export function earlierStore(dataFile: string | null): Uint8Array | null {
  // `store.db` leads to `store.json`; a name without that ending just gets `.json` added.
  const file = dataFile?.replace(/(\.db)?$/, '.json');
  if (!file || !existsSync(file)) return null;
  const earlier = JSON.parse(readFileSync(file, 'utf8')) as EarlierData;
  const state = State.blank(blankData());
  state.change((data) => fill(data, earlier));
  return state.image();
}

function fill(data: StoreData, earlier: EarlierData): void {
  // The blank data decides what is taken over: parts the old file lacks stay blank, and names
  // unknown here are dropped.
  for (const [name, part] of Object.entries(data)) {
    const stored = earlier[name];
    if (stored === undefined) continue;
    if (part instanceof Table) {
      // Not all of them had numbers.
      (stored as { id?: number }[]).forEach((row, at) => part.append({ id: at + 1, ...row }));
    } else {
      (data as unknown as Record<string, unknown>)[name] = stored;
    }
  }
  // From here on the steps work on the copied data, so they must follow the loop above.
  for (const { id, idempotencyKey } of earlier.sales ?? []) {
    if (idempotencyKey)
      answerOnce(data, `/api/sales ${idempotencyKey}`, () => ({ id }), retellSale);
  }
  for (const product of data.products) {
    product.stockChange = earlier.stockChangeByProduct?.[product.id] ?? 0;
  }
  data.prices = data.prices.map((price, at) => ({ ...price, id: at + 1 }));
  data.tokens = data.tokens.map((token, at) => ({ ...token, id: at + 1 }));
  // Follows the numbering by position: three prices have the ids 1 to 3, so the last one is 3.
  Object.assign(data.lastIds, {
    price: data.prices.length,
    token: data.tokens.length,
    audit: data.audit.count({}),
  });
}
