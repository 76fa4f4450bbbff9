import { promisify } from 'node:util';
import { crc32, deflateRaw, deflateRawSync, inflateRawSync } from 'node:zlib';

export type ZipFiles = Record<string, Uint8Array>;

/** More than any list of a shop unpacks to; a small upload must not fill the memory. */
const largestList = 64 * 1024 * 1024;

const startOfFile = 0x04034b50;
const startOfEntry = 0x02014b50;
const startOfEnd = 0x06054b50;

const numbers = (...fields: [bytes: 2 | 4, value: number][]): Buffer => {
  const all = Buffer.alloc(fields.reduce((length, [bytes]) => length + bytes, 0));
  let at = 0;
  for (const [bytes, value] of fields) at = all.writeUIntLE(value, at, bytes);
  return all;
};

/** 1 January 1980, the first day a .zip can name: the same content gives the same file. */
const noDate = 0x00210000;

export const zip = (files: ZipFiles): Buffer =>
  assemble(
    Object.entries(files).map(([name, content]) => ({
      name,
      content,
      packed: deflateRawSync(content),
    })),
  );

/** For large files: everything else goes on while they are packed. */
export async function zipAside(files: ZipFiles): Promise<Buffer> {
  const entries = Object.entries(files).map(async ([name, content]) => ({
    name,
    content,
    packed: await promisify(deflateRaw)(content),
  }));
  return assemble(await Promise.all(entries));
}

function assemble(files: { name: string; content: Uint8Array; packed: Buffer }[]): Buffer {
  const parts: Buffer[] = [];
  const directory: Buffer[] = [];
  let at = 0;
  for (const { name, content, packed } of files) {
    const path = Buffer.from(name);
    // Version 2.0, names in UTF-8, deflated; date, checksum, sizes, length of the name, no extras.
    const common = numbers(
      ...([
        [2, 20],
        [2, 0x0800],
        [2, 8],
        [4, noDate],
        [4, crc32(content)],
        [4, packed.length],
        [4, content.length],
        [2, path.length],
        [2, 0],
      ] as [2 | 4, number][]),
    );
    const file = Buffer.concat([numbers([4, startOfFile]), common, path, packed]);
    directory.push(
      Buffer.concat([
        numbers([4, startOfEntry], [2, 20]),
        common,
        numbers([2, 0], [2, 0], [2, 0], [4, 0], [4, at]),
        path,
      ]),
    );
    parts.push(file);
    at += file.length;
  }
  const entries = Buffer.concat(directory);
  const end = numbers(
    [4, startOfEnd],
    [4, 0],
    [2, directory.length],
    [2, directory.length],
    [4, entries.length],
    [4, at],
    [2, 0],
  );
  return Buffer.concat([...parts, entries, end]);
}

/** All files, or only the named ones. Throws on anything that is no .zip. */
export function unzip(
  bytes: Uint8Array,
  wanted?: string[],
  maxOutputLength = largestList,
): ZipFiles {
  const all = Buffer.from(bytes);
  const end = all.lastIndexOf(numbers([4, startOfEnd]));
  if (end < 0) throw new Error('No .zip file.');
  const files: ZipFiles = {};
  let at = all.readUInt32LE(end + 16);
  for (let left = all.readUInt16LE(end + 10); left > 0; left--) {
    if (all.readUInt32LE(at) !== startOfEntry) throw new Error('A damaged .zip file.');
    const method = all.readUInt16LE(at + 10);
    const packedLength = all.readUInt32LE(at + 20);
    const [nameLength, extraLength, noteLength] = [28, 30, 32].map((field) =>
      all.readUInt16LE(at + field),
    ) as [number, number, number];
    const file = all.readUInt32LE(at + 42);
    const name = all.toString('utf8', at + 46, at + 46 + nameLength);
    at += 46 + nameLength + extraLength + noteLength;
    if (files[name] || (wanted && !wanted.includes(name))) continue;
    const start = file + 30 + all.readUInt16LE(file + 26) + all.readUInt16LE(file + 28);
    const packed = all.subarray(start, start + packedLength);
    files[name] = method === 0 ? packed : inflateRawSync(packed, { maxOutputLength });
  }
  return files;
}
