// Reads a spreadsheet beside the store, which goes on serving the tills.
import { parentPort, workerData } from 'node:worker_threads';

import { Refusal, type Words } from '../refusals.ts';
import { readSheet } from './spreadsheet.ts';

/** The rows are handed over as texts, each of some of them: all at once they would hold the store up. */
export type SheetReading = { titles: string[]; pieces: string[] } | { refused: Words };

const rowsInPiece = 500;

function read(): SheetReading {
  try {
    const { titles, rows } = readSheet(workerData as Uint8Array);
    const pieces: string[] = [];
    while (rows.length > 0) pieces.push(JSON.stringify(rows.splice(0, rowsInPiece)));
    return { titles, pieces };
  } catch (error) {
    if (error instanceof Refusal) return { refused: error.words };
    throw error;
  }
}

parentPort!.postMessage(read());
