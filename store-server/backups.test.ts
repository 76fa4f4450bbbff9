import { mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

import { expect, it, onTestFinished, vi } from 'vitest';

import { openStore } from './support/caller.ts';

it('keeps a copy of each day in the folder that was chosen, and says how old it is', async () => {
  const folder = mkdtempSync(join(tmpdir(), 'store-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  const admin = await openStore({ dataFile: join(folder, 'store.db') });
  expect(await admin.get('/backup-settings')).toMatchObject({
    usingDefault: true,
    resolvedDirectory: join(folder, 'backups'),
    lastBackupAt: null,
  });

  const backupDirectory = join(folder, 'usb');
  await admin.put('/backup-settings', { backupDirectory });
  const copy = `tavro-backup-${admin.today()}.zip`;
  await vi.waitFor(() => expect(readdirSync(backupDirectory)).toEqual([copy]));
  expect(await admin.get('/backup-settings')).toMatchObject({
    backupDirectory,
    lastBackupAt: expect.stringContaining(admin.today()),
    lastBackupSizeBytes: expect.any(Number),
  });

  writeFileSync(join(folder, 'file'), '');
  for (const wrong of ['backups', join(folder, 'file')]) {
    const reply = await admin.send('PUT', '/backup-settings', { backupDirectory: wrong });
    expect(reply.status, wrong).toBe(400);
  }
});

it('plays a cloud drive only where that was asked for, and says so', async () => {
  const admin = await openStore();
  const drive = '/backup/google-drive';
  expect((await admin.send('POST', `${drive}/connect`)).status).toBe(409);
  expect(await admin.get(`${drive}/status`)).toMatchObject({ connected: false });

  vi.stubEnv('STORE_DRIVE', 'sample');
  onTestFinished(() => void vi.unstubAllEnvs());
  const { consentUrl } = await admin.post(`${drive}/connect`);
  expect(await (await fetch(consentUrl)).text()).toContain('played');
  expect(await admin.post(`${drive}/backup-now`)).toMatchObject({
    success: true,
    message: expect.stringContaining('played'),
  });
  expect(await admin.get(`${drive}/status`)).toMatchObject({
    connected: true,
    lastBackupStatus: 'SUCCESS',
  });
  await admin.post(`${drive}/disconnect`);
  expect(await admin.get(`${drive}/status`)).toMatchObject({ connected: false });
});
