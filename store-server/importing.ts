import { Worker } from 'node:worker_threads';

import { original } from 'immer';

import { readNumber } from '../src/app/core/numbers/typed-number.ts';
import type { SheetReading } from './files/read-sheet.ts';
import type { Sheet, SheetRow } from './files/spreadsheet.ts';
import { badRequest, Refusal, type Words } from './refusals.ts';
import type { Call } from './routes.ts';
import type { Shop } from './shop.ts';
import type { StoreData } from './state.ts';

export interface Imported {
  created: number;
  skipped: number;
  errors: number;
  /** One for each bad row, in the language of whoever imports. */
  errorMessages: string[];
}

/**
 * Creates the records of some rows. `prepare` reads one and refuses what is wrong with it; what it returns
 * writes the record, and null means that it is known already.
 */
export interface Importer {
  /** Without them it is another list. */
  needed: string[];
  /** Looks through the records that there are: once for many rows, not once for each. */
  begin(shop: Shop, before: StoreData): (row: SheetRow) => (() => void) | null;
  /** Rows that others need come first. */
  inOrder?(rows: SheetRow[]): SheetRow[];
}

/** For so long rows are taken in one go. The tills wait meanwhile, also on a slow computer. */
const longestHoldMs = 60;
/** Rows that are read quickly still have to be written to the disk, all in one. */
const mostRows = 1000;

/** A bad row is named and leaves nothing behind; the others are taken. Tells which, beside their number. */
export async function importSheet(
  call: Call,
  importer: Importer,
): Promise<{ result: Imported; created: SheetRow[] }> {
  const { titles, rows } = await readAside(call.file);
  const refused: { line: number; message: string }[] = [];
  const refuse = ({ line, cells }: SheetRow, words: Words) => {
    const row = { en: 'Row', ar: 'السطر' }[call.language];
    // What screens look for is nothing to read.
    const said = words[call.language].replace(/^[A-Z_]+: /, '');
    const message = `${row} ${line} (${cells['Name'] || '?'}): ${said}`;
    refused.push({ line, message });
  };
  const created: SheetRow[] = [];

  const missing = importer.needed.filter((title) => !titles.includes(title));
  if (missing.length > 0) {
    const errorMessages = [noList(call, missing)];
    return { result: { created: 0, skipped: 0, errors: 1, errorMessages }, created };
  }

  const left = importer.inOrder?.(rows) ?? [...rows];
  while (left.length > 0) {
    const done = takeRows(call, importer, left.slice(0, mostRows));
    left.splice(0, done.taken);
    for (const [row, words] of done.refused) refuse(row, words);
    created.push(...done.created);
    await letOthersPass();
  }
  const errorMessages = refused.sort((a, b) => a.line - b.line).map(({ message }) => message);
  const [errors, skipped] = [refused.length, rows.length - created.length - refused.length];
  return { result: { created: created.length, skipped, errors, errorMessages }, created };
}

/** As many as there is time for; at least one. */
function takeRows(call: Call, importer: Importer, rows: SheetRow[]) {
  const bad = new Map<SheetRow, Refusal>();
  for (;;) {
    let writing: SheetRow | undefined;
    try {
      return call.change((shop) => {
        const prepare = importer.begin(shop, original(shop.data) ?? shop.data);
        const until = performance.now() + longestHoldMs;
        const refused: [SheetRow, Words][] = [];
        const created: SheetRow[] = [];
        let taken = 0;
        while (taken < rows.length && (taken === 0 || performance.now() < until)) {
          const row = rows[taken++]!;
          writing = undefined;
          const write = bad.get(row) ?? attempt(() => prepare(row));
          if (write instanceof Refusal) refused.push([row, write.words]);
          if (typeof write !== 'function') continue;
          writing = row;
          write();
          created.push(row);
        }
        return { taken, created, refused };
      });
    } catch (error) {
      // What it had written is undone, together with the rows around it: they are taken once more.
      if (!(error instanceof Refusal) || !writing) throw error;
      bad.set(writing, error);
    }
  }
}

function attempt<T>(action: () => T): T | Refusal {
  try {
    return action();
  } catch (error) {
    if (error instanceof Refusal) return error;
    throw error;
  }
}

function noList({ language }: Call, missing: string[]): string {
  const columns = missing.map((title) => `"${title}"`).join(', ');
  return {
    en: `The first tab lacks these columns: ${columns}.`,
    ar: `تنقص الورقة الأولى الأعمدة: ${columns}.`,
  }[language];
}

/** Whoever has waited meanwhile comes first. */
const letOthersPass = () => new Promise((resolve) => setTimeout(resolve));

/** A large file takes seconds to read. */
async function readAside(file: Uint8Array): Promise<Sheet> {
  const reading = await new Promise<SheetReading>((resolve, reject) => {
    const place = new URL('./files/read-sheet.ts', import.meta.url);
    const reader = new Worker(place, { workerData: file });
    reader.once('message', resolve);
    reader.once('error', reject);
  });
  if ('refused' in reading) throw badRequest(reading.refused);
  const rows: SheetRow[] = [];
  for (const piece of reading.pieces) {
    rows.push(...(JSON.parse(piece) as SheetRow[]));
    await letOthersPass();
  }
  return { titles: reading.titles, rows };
}

/** An amount as people write it; empty is none. A day or a failed formula is no amount. */
export function amountIn({ cells, odd }: SheetRow, column: string): number | null {
  const text = cells[column] ?? '';
  if (!odd?.[column] && text === '') return null;
  // A number that a program has stored has its point, and no groups.
  const amount = /^-?\d*\.?\d+(?:e[+-]?\d+)?$/i.test(text) ? Number(text) : readNumber(text);
  if (amount === null || odd?.[column]) {
    throw badRequest({
      en: `"${column}" is no amount: ${text || 'a formula without a result'}`,
      ar: `"${column}" ليس مبلغاً: ${text || 'معادلة بلا نتيجة'}`,
    });
  }
  return amount;
}

/** A text as it stands there; a formula that came to nothing is none. */
export function textIn({ cells, odd }: SheetRow, column: string): string {
  if (odd?.[column] === 'failed') {
    throw badRequest({
      en: `The formula in "${column}" has no result.`,
      ar: `المعادلة في "${column}" بلا نتيجة.`,
    });
  }
  return cells[column] ?? '';
}
