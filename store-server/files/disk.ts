import { existsSync } from 'node:fs';
import { open, statfs } from 'node:fs/promises';

import { localTime } from '../money.ts';

/** Copies leave it free: what the tills sell must find room, whatever else is kept. */
const reserve = 100 * 1024 * 1024;

/** In bytes. */
export async function roomIn(folder: string): Promise<number> {
  const { bavail, bsize } = await statfs(folder);
  return bavail * bsize - reserve;
}

/** Stops what would fill the disk before it begins. */
export async function mustFit(folder: string, bytes: number): Promise<void> {
  if (bytes > (await roomIn(folder))) {
    throw Object.assign(new Error('The disk is full.'), { code: 'ENOSPC' });
  }
}

/** As the system says it, or the database. */
export function isFull(error: unknown): boolean {
  const { code, errcode } = error as { code?: string; errcode?: number };
  return code === 'ENOSPC' || errcode === 13;
}

const flushedAtOnce = 32 * 1024 * 1024;

/** The end of a pipeline: a new file with what arrives, only for the owner of the computer's account. */
export const writeInto = (path: string) => async (pieces: AsyncIterable<Uint8Array>) => {
  const file = await open(path, 'w', 0o600);
  try {
    let waiting = 0;
    for await (const piece of pieces) {
      await file.writeFile(piece);
      waiting += piece.length;
      if (waiting < flushedAtOnce) continue;
      // Left to the end, the tills would wait for all of it: they keep their sales on the same disk.
      await file.datasync();
      waiting = 0;
    }
    await file.sync();
  } finally {
    await file.close();
  }
};

/** 20270131_090507 */
export const timeStamp = (at = new Date()): string =>
  localTime(at).slice(0, 19).replace(/[-:]/g, '').replace('T', '_');

/** A file named after the present time. None that is there already gives way to it. */
export function newFile(start: string, ending: string): string {
  const at = new Date();
  const name = () => start + timeStamp(at) + ending;
  while (existsSync(name())) at.setSeconds(at.getSeconds() + 1);
  return name();
}
