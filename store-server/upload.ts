import type { IncomingMessage } from 'node:http';
import { dirname } from 'node:path';
import { pipeline } from 'node:stream/promises';

import { mustFit, writeInto } from './files/disk.ts';

const endOfHead = '\r\n\r\n';

/** Writes the one file of a form to the disk as it arrives: it may be larger than the memory. */
export async function saveUpload(request: IncomingMessage, path: string): Promise<void> {
  await mustFit(dirname(path), Number(request.headers['content-length'] ?? 0));
  const [, boundary] = /boundary="?([^";]+)/.exec(request.headers['content-type'] ?? '') ?? [];
  if (!boundary) throw new Error('No form.');
  await pipeline(request, fileIn(`\r\n--${boundary}`), writeInto(path));
}

const fileIn = (boundary: string) =>
  async function* (form: AsyncIterable<Buffer>): AsyncGenerator<Buffer> {
    let part: 'head' | 'file' | 'rest' = 'head';
    let waiting = Buffer.alloc(0);
    for await (const piece of form) {
      // What follows is read all the same: the sender listens only afterwards.
      if (part === 'rest') continue;
      waiting = Buffer.concat([waiting, piece]);
      if (part === 'head') {
        const end = waiting.indexOf(endOfHead);
        if (end < 0) continue;
        waiting = waiting.subarray(end + endOfHead.length);
        part = 'file';
      }
      const end = waiting.indexOf(boundary);
      if (end >= 0) part = 'rest';
      // The boundary may have arrived in part.
      const sure = end >= 0 ? end : Math.max(waiting.length - boundary.length, 0);
      yield waiting.subarray(0, sure);
      waiting = waiting.subarray(sure);
    }
    if (part !== 'rest') throw new Error('The file has not arrived in full.');
  };
