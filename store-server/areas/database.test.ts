import { existsSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { expect, it, onTestFinished } from 'vitest';

import { zip } from '../files/zip.ts';
import { openStore } from '../support/caller.ts';

const addClient = { name: 'هدى' };

it('brings a store back to its backup, and keeps what was there before', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'store-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const dataFile = join(folder, 'store.db');
  const admin = await openStore({ dataFile });
  await admin.post('/clients', addClient);
  const backup = await admin.download('/admin/database/export');
  await admin.post('/clients', { name: 'سامر' });
  expect((await admin.upload('/admin/database/restore', backup)).status).toBe(200);

  const names = (await admin.get('/clients')).map(({ name }: { name: string }) => name);
  expect(names).toEqual(['هدى']);
  expect(existsSync(`${dataFile}.before`)).toBe(true);
});

it('leaves everything as it is when the backup is none, or the caller no administrator', async () => {
  const admin = await openStore();
  await admin.post('/clients', addClient);
  const backup = await admin.download('/admin/database/export');
  const manager = await admin.withRights('PAGE_SETTINGS');
  expect((await manager.upload('/admin/database/restore', backup)).status).toBe(403);
  expect((await manager.send('POST', '/admin/database/reset')).status).toBe(403);
  const notes = new TextEncoder().encode('notes');
  for (const file of [notes, zip({ 'store.db': notes }), zip({ 'notes.txt': notes })]) {
    const reply = await admin.upload('/admin/database/restore', new Uint8Array(file));
    expect(reply.status).toBe(400);
  }
  expect(await admin.get('/clients')).toHaveLength(1);
});

it('begins anew with an administrator, and without a log', async () => {
  const admin = await openStore();
  await admin.post('/clients', addClient);
  await admin.post('/admin/database/reset?skipDemoReseed=true');
  const again = await admin.signIn('admin', 'admin1234');
  expect(await again.get('/clients')).toEqual([]);
  expect((await again.send('GET', '/admin/database/export-log')).status).toBe(404);
});
