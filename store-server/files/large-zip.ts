import { createReadStream } from 'node:fs';
import { open, stat, type FileHandle } from 'node:fs/promises';
import { dirname } from 'node:path';
import { PassThrough } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { crc32, createDeflateRaw, createInflateRaw } from 'node:zlib';

import { mustFit, writeInto } from './disk.ts';
import {
  afterHead,
  directoryOf,
  entriesIn,
  findDirectory,
  headOf,
  longestEnd,
  shortestHead,
} from './zip.ts';

type Pieces = AsyncIterable<Buffer>;

/** What is read, packed and written at once. */
const pieceSize = 2 ** 18;

/** The archive holds one file, which may be larger than the memory. */
export async function packFile(
  file: string,
  name: string,
  archive: string,
  signal?: AbortSignal,
): Promise<void> {
  const { size: length } = await stat(file);
  const entry = { name, crc: 0, packedLength: 0, length, at: 0, isPacked: true };
  await pipeline(
    createReadStream(file, { highWaterMark: pieceSize }),
    async function* (pieces: Pieces) {
      for await (const piece of pieces) {
        entry.crc = crc32(piece, entry.crc);
        yield piece;
      }
    },
    createDeflateRaw({ chunkSize: pieceSize }),
    async function* (pieces: Pieces) {
      const head = headOf(entry);
      yield head;
      for await (const piece of pieces) {
        entry.packedLength += piece.length;
        yield piece;
      }
      yield directoryOf([entry], head.length + entry.packedLength);
    },
    writeInto(archive),
    { signal },
  );
  // Now the checksum and the size are known.
  const written = await open(archive, 'r+');
  try {
    await written.write(headOf(entry));
    await written.sync();
  } finally {
    await written.close();
  }
}

/** Throws unless the archive holds such a file, undamaged. */
export async function unpackFile(
  archive: string,
  name: string,
  file: string,
  signal?: AbortSignal,
): Promise<void> {
  const source = await open(archive);
  try {
    const { size } = await source.stat();
    const { count, at } = findDirectory(await read(source, size - longestEnd, longestEnd));
    const directory = await read(source, at, longestEnd);
    const entry = [...entriesIn(directory, count)].find((each) => each.name === name);
    if (!entry) throw new Error(`No ${name} in the archive.`);
    const head = headOf(entry);
    const isHeadOurs = head.equals(await read(source, entry.at, head.length));
    // Another program may write both in its own way. Where only one is as ours, the other is damaged.
    if (isHeadOurs !== directoryOf([entry], at).equals(directory)) {
      throw new Error('A damaged archive.');
    }
    await mustFit(dirname(file), entry.length);

    const start = entry.at + afterHead(await read(source, entry.at, shortestHead));
    const end = start + entry.packedLength - 1;
    let [crc, length] = [0, 0];
    await pipeline(
      source.createReadStream({ start, end, highWaterMark: pieceSize, autoClose: false }),
      entry.isPacked ? createInflateRaw({ chunkSize: pieceSize }) : new PassThrough(),
      async function* (pieces: Pieces) {
        for await (const piece of pieces) {
          crc = crc32(piece, crc);
          length += piece.length;
          // A small archive must not fill the disk.
          if (length > entry.length) throw new Error('A damaged archive.');
          yield piece;
        }
      },
      writeInto(file),
      { signal },
    );
    if (crc !== entry.crc || length !== entry.length) throw new Error('A damaged archive.');
  } finally {
    await source.close();
  }
}

/** As much of it as there is. */
async function read(file: FileHandle, from: number, length: number): Promise<Buffer> {
  const at = Math.max(from, 0);
  const { buffer, bytesRead } = await file.read(Buffer.alloc(length), 0, length, at);
  return buffer.subarray(0, bytesRead);
}
