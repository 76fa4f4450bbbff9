// Reads a spreadsheet beside the store, which goes on serving the tills.
import { parentPort, workerData } from 'node:worker_threads';

import { Refusal, type Words } from '../refusals.ts';
import { readSheet, type Sheet } from './spreadsheet.ts';

export type SheetReading = { sheet: Sheet } | { refused: Words };

function read(): SheetReading {
  try {
    return { sheet: readSheet(workerData as Uint8Array) };
  } catch (error) {
    if (error instanceof Refusal) return { refused: error.words };
    throw error;
  }
}

parentPort!.postMessage(read());
