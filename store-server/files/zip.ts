import { crc32, deflateRawSync, inflateRawSync } from 'node:zlib';

export type ZipFiles = Record<string, Uint8Array>;

/** More than any list of a shop unpacks to; a small upload must not fill the memory. */
const largestList = 64 * 1024 * 1024;

const startOfFile = 0x04034b50;
const startOfEntry = 0x02014b50;
const startOfEnd = 0x06054b50;
const startOfLongEnd = 0x06064b50;
const startOfLocator = 0x07064b50;

/** Stands in a field of four bytes for a number that is found further on, in eight. */
const elsewhere = 0xffffffff;
/** Packing can make a file a little longer: the long form begins well below the limit. */
const longFrom = elsewhere - 2 ** 24;

/** A file in an archive, as its directory tells of it. */
export interface ZipEntry {
  name: string;
  crc: number;
  packedLength: number;
  length: number;
  /** Where it begins in the archive. */
  at: number;
  isPacked: boolean;
}

const numbers = (...fields: [bytes: 2 | 4 | 8, value: number][]): Buffer => {
  const all = Buffer.alloc(fields.reduce((length, [bytes]) => length + bytes, 0));
  let at = 0;
  for (const [bytes, value] of fields) {
    at = bytes === 8 ? all.writeBigUInt64LE(BigInt(value), at) : all.writeUIntLE(value, at, bytes);
  }
  return all;
};

/** 1 January 1980, the first day a .zip can name: the same content gives the same file. */
const noDate = 0x00210000;

export const zip = (files: ZipFiles): Buffer => {
  const parts: Buffer[] = [];
  const entries: ZipEntry[] = [];
  let at = 0;
  for (const [name, content] of Object.entries(files)) {
    const packed = deflateRawSync(content);
    const [packedLength, length] = [packed.length, content.length];
    const entry = { name, crc: crc32(content), packedLength, length, at, isPacked: true };
    const head = headOf(entry);
    entries.push(entry);
    parts.push(head, packed);
    at += head.length + packed.length;
  }
  return Buffer.concat([...parts, directoryOf(entries, at)]);
};

/** What stands before the content of a file. Its length does not depend on what packing gives. */
export function headOf(entry: ZipEntry): Buffer {
  const { fields, texts } = recordOf(entry);
  return Buffer.concat([numbers([4, startOfFile]), fields, texts]);
}

/** The end of an archive whose files reach up to `at`. */
export function directoryOf(entries: ZipEntry[], at: number): Buffer {
  const directory = Buffer.concat(
    entries.map((entry) => {
      const { version, fields, texts } = recordOf(entry);
      const made = numbers([4, startOfEntry], [2, version]);
      const place = numbers([2, 0], [2, 0], [2, 0], [4, 0], [4, entry.at]);
      return Buffer.concat([made, fields, place, texts]);
    }),
  );
  const count = entries.length;
  const { length } = directory;
  const end = (start: number) =>
    numbers([4, startOfEnd], [4, 0], [2, count], [2, count], [4, length], [4, start], [2, 0]);
  if (at < longFrom) return Buffer.concat([directory, end(at)]);
  return Buffer.concat([
    directory,
    numbers([4, startOfLongEnd], [8, 44], [2, 45], [2, 45], [4, 0], [4, 0]),
    numbers([8, count], [8, count], [8, length], [8, at]),
    numbers([4, startOfLocator], [4, 0], [8, at + length], [4, 1]),
    end(elsewhere),
  ]);
}

/** What the head of a file and the directory both say. */
function recordOf({ name, crc, packedLength, length }: ZipEntry) {
  const isLong = length >= longFrom;
  const version = isLong ? 45 : 20;
  const path = Buffer.from(name);
  const long = isLong ? numbers([2, 1], [2, 16], [8, length], [8, packedLength]) : Buffer.alloc(0);
  // The version needed, names in UTF-8, deflated; date, checksum, sizes, lengths of what follows.
  const fields = numbers(
    ...([
      [2, version],
      [2, 0x0800],
      [2, 8],
      [4, noDate],
      [4, crc],
      [4, isLong ? elsewhere : packedLength],
      [4, isLong ? elsewhere : length],
      [2, path.length],
      [2, long.length],
    ] as [2 | 4, number][]),
  );
  return { version, fields, texts: Buffer.concat([path, long]) };
}

/** How many bytes of an archive's end hold all that says where its directory is. */
export const longestEnd = 2 ** 16 + 100;

/** Finds the directory with the last bytes of an archive. Throws on anything that is no .zip. */
export function findDirectory(end: Buffer): { count: number; at: number } {
  const place = end.lastIndexOf(numbers([4, startOfEnd]));
  if (place < 0) throw new Error('No .zip file.');
  const at = end.readUInt32LE(place + 16);
  if (at !== elsewhere) return { count: end.readUInt16LE(place + 10), at };
  const long = end.lastIndexOf(numbers([4, startOfLongEnd]), place);
  if (long < 0) throw new Error('A damaged .zip file.');
  return { count: long8(end, long + 32), at: long8(end, long + 48) };
}

export function* entriesIn(directory: Buffer, count: number): Generator<ZipEntry> {
  let at = 0;
  for (let left = count; left > 0; left--) {
    if (directory.readUInt32LE(at) !== startOfEntry) throw new Error('A damaged .zip file.');
    const [nameLength, extraLength, noteLength] = [28, 30, 32].map((field) =>
      directory.readUInt16LE(at + field),
    ) as [number, number, number];
    const extras = directory.subarray(at + 46 + nameLength, at + 46 + nameLength + extraLength);
    const [length, packedLength, start] = longer(
      [24, 20, 42].map((field) => directory.readUInt32LE(at + field)),
      extras,
    ) as [number, number, number];
    yield {
      name: directory.toString('utf8', at + 46, at + 46 + nameLength),
      crc: directory.readUInt32LE(at + 16),
      packedLength,
      length,
      at: start,
      isPacked: directory.readUInt16LE(at + 10) !== 0,
    };
    at += 46 + nameLength + extraLength + noteLength;
  }
}

/** Numbers that did not fit into their fields stand among the extras, in the same order. */
function longer(fields: number[], extras: Buffer): number[] {
  let at = 0;
  while (at < extras.length && extras.readUInt16LE(at) !== 1) at += 4 + extras.readUInt16LE(at + 2);
  at += 4;
  return fields.map((field) => {
    if (field !== elsewhere) return field;
    at += 8;
    return long8(extras, at - 8);
  });
}

const long8 = (bytes: Buffer, at: number): number => Number(bytes.readBigUInt64LE(at));

/** How long the fixed part of a file's head is. */
export const shortestHead = 30;

/** Where the content of a file begins, from the fixed part of its head. */
export const afterHead = (head: Buffer): number =>
  shortestHead + head.readUInt16LE(26) + head.readUInt16LE(28);

/** All files, or only the named ones. Throws on anything that is no .zip. */
export function unzip(bytes: Uint8Array, wanted?: string[]): ZipFiles {
  const all = Buffer.from(bytes);
  const { count, at: directory } = findDirectory(all);
  const files: ZipFiles = {};
  for (const { name, at, packedLength, isPacked } of entriesIn(all.subarray(directory), count)) {
    if (files[name] || (wanted && !wanted.includes(name))) continue;
    const start = at + afterHead(all.subarray(at));
    const packed = all.subarray(start, start + packedLength);
    files[name] = isPacked ? inflateRawSync(packed, { maxOutputLength: largestList }) : packed;
  }
  return files;
}
