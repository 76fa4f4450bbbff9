/*
 * Writes a directory and parses it back, with sizes on both sides of the four-byte limit.
 */
import { expect, it } from 'vitest';

import { directoryOf, entriesIn, findDirectory } from './zip.ts';

it.each([
  ['a small file', 300, 90],
  ['one above 4 GB that packs well', 5e9, 90],
  ['one above 4 GB that does not', 5e9, 4.9e9],
])('finds %s again in its directory', (_, length, packedLength) => {
  const entry = { name: 'store.db', crc: 7, packedLength, length, at: 0, isPacked: true };
  // Only the last case begins past the limit, at 4900000050, and so needs the long end record.
  const start = packedLength + 50;
  const end = directoryOf([entry], start);
  const { count, at } = findDirectory(Buffer.concat([Buffer.from('packed content'), end]));
  expect(at).toBe(start);
  expect([...entriesIn(end, count)]).toEqual([entry]);
});
