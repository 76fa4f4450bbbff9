/*
 * Checks the request log on a real file in a temporary folder: repeats fold into one count, and
 * old lines go once the size limit is passed.
 */
import { mkdtempSync, readdirSync, rmSync, statSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { expect, it, onTestFinished } from 'vitest';

import { RequestLog } from './request-log.ts';

it('counts what repeats and keeps no more than its last 10 MB', () => {
  const folder = mkdtempSync(join(tmpdir(), 'log-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const log = new RequestLog(join(folder, 'store.log'));
  for (let count = 0; count < 3; count++) log.write('GET /a 404');
  // `read` writes out the pending count first; the cut takes off the local time and the space
  // after it, 20 characters.
  const lines = Buffer.from(log.read()!).toString().trimEnd().split('\n');
  expect(lines.map((line) => line.slice(20))).toEqual(['GET /a 404', 'The same 2 times more.']);

  // The leading count keeps the lines distinct. Cut to about 2 kB each, 9000 make some 18 MB,
  // enough for several changes of file.
  for (let count = 0; count < 9000; count++) log.write(`${count} ${'x'.repeat(5000)}`);
  const sizes = readdirSync(folder).map((name) => statSync(join(folder, name)).size);
  const total = sizes.reduce((sum, size) => sum + size);
  expect(total).toBeGreaterThan(5e6);
  expect(total).toBeLessThan(11e6);
  expect(Buffer.from(log.read()!).toString()).toContain(' 8999 x');
});
